// The two boards behind the plaza of a motorway that leaves a city.
import { type CityId, cityName } from '../../../atlas/cities'
import { C } from '../../../world/constants'
import { network } from '../../network/build'
import { HW_OFF } from '../../network/measures'
import type { BoardRow } from '../records'
import { along, type Run, runAlong } from '../traversal'
import { mainStart } from './cross-section'
import { mainEvents, onward } from './main-events'

/** m into the main line */
export const BOARD_AFTER = 200
export const NOEXIT_AT = 450

const ROWS = 3
/** motorway junctions: a ring has no city straight ahead */
const FURTHEST = 8

const signKm = (metres: number): number => (metres * C.SCALE) / 1000

/** Centre-line metres: where on `run` a part of a drive begins, and how far the drive has come by then. */
interface Part {
  run: Run
  from: number
  covered: number
}

function runToCity(first: Run, start: number): { city: CityId | null; distance: number; parts: Part[] } {
  const parts: Part[] = []
  let distance = 0
  let from = start
  for (let run: Run | null = first; run && parts.length <= FURTHEST; run = onward(run)) {
    parts.push({ run, from, covered: distance })
    distance += run.edge.len - from
    from = 0
  }
  return { city: network().node(parts.at(-1)!.run.to)!.city, distance, parts }
}

/** The nearest cities, straight on or over one interchange, from the main line's start plus `BOARD_AFTER`. */
export function boardRows(run: Run): BoardRow[] {
  const map = network()
  if (!map.node(run.from)!.city) return []
  const straight = runToCity(run, mainStart() + BOARD_AFTER)
  const overHubs = straight.parts.flatMap(({ run, from, covered }) =>
    map
      .hubsFrom(run.edge.id, run.fwd)
      .filter(hub => hub.from.c >= from)
      .map(({ from: fork, to, len }) => {
        const { city, distance } = runToCity(runAlong(map.edge(to.edge)!, to.fwd), to.c)
        return { city, distance: covered + fork.c - from + len + distance }
      }),
  )
  return [straight, ...overHubs]
    .sort((a, b) => a.distance - b.distance)
    .filter(({ city }, k, all) => city && all.findIndex(other => other.city === city) === k)
    .slice(0, ROWS)
    .map(({ city, distance }) => ({ name: cityName(city!), km: `${Math.max(1, Math.round(signKm(distance)))} km` }))
}

/** How far it is to the first way off, where that is worth a board. */
export function noExitKm(run: Run): string | undefined {
  const nearest = Math.min(...mainEvents(run).map(event => event.at))
  const km = Math.floor(signKm(nearest - along(run, mainStart() + NOEXIT_AT, HW_OFF)))
  return km >= 3 ? `${km} km` : undefined
}
