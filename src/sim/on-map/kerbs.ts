// Places at the kerb of a city street: where a passenger waits or gets out, and where a truck loads that has missed its bay.
import { clamp } from '../../core/math'
import { memo } from '../../core/memo'
import { distance, type MapLine, walk } from '../../map/geometry/pieces'
import type { MapPosition } from '../../map/loaded'
import { network } from '../../map/network/build'
import { entryOf } from '../../map/network/legs'
import { MEASURES } from '../../map/network/measures'
import { SIDES } from '../../map/network/sites'
import type { MapEdge } from '../../map/network/types'
import { incidentClear } from '../../map/road/incidents'
import { canonAt, laneAt } from '../../map/road/positions'
import { aheadTo, approach, curbPose, KERB_AHEAD, line } from '../../map/routes/lines'
import { plan, planLength } from '../../map/routes/plan'
import { driveAlong } from '../../map/routes/trips'
import type { CurbTarget, NodeLeg, RoutePlan } from '../../map/routes/types'
import type { Side } from '../../map/tables/rows'
import { cameBy, locateCar, type MapCar, navPosition } from './position'

/** m that a stop keeps from a street's ends, a station's centre and a bridge */
export const CLEAR = { junction: 70, station: MEASURES.STATION_HALF + 20, bridge: 30 }
/**
 * m: beyond the wanted distance that streets are looked at; of the shortest way, and of one that is never too long; by which
 * a way is near enough to the wanted one; between the places that are tried along a street
 */
const SEARCH = { around: 700, shortest: 60, longest: 500, goodEnough: 40, step: 20 }
/** No way is longer than so many times the wanted one. */
const DETOUR = 2.5

/** Null on an edge that the map doesn't have. */
export function curbTarget(
  edgeId: string,
  c: number,
  side: Side,
  name?: string,
  place: string | null = null,
  tag = 'taxi',
): CurbTarget | null {
  const edge = network().edge(edgeId)
  if (!edge) return null
  const at = { edge: edgeId, c, name: name ?? edge.name }
  const id = `${tag}:${edgeId}:${Math.round(c)}:${side}`
  return {
    ...at,
    side,
    s: laneAt(edgeId, c, side)!,
    place,
    dest: { id, kind: 'depot', ...at, ...entryOf(edge, side > 0) },
  }
}

export function curbOk({ id, len }: MapEdge, c: number): boolean {
  const map = network()
  if (c < CLEAR.junction || c > len - CLEAR.junction || map.bridgeNear(id, c, CLEAR.bridge)) return false
  return map.stationsOn(id).every(station => Math.abs(station.c - c) >= CLEAR.station)
}

/** What the length of a way depends on. */
type KerbPlace = Pick<CurbTarget, 's'> & { dest: NodeLeg }

export const isAhead = (loc: MapPosition | null, target: KerbPlace): boolean =>
  cameBy(loc, target.dest) && loc.s < target.s - KERB_AHEAD

/** To where its street begins. */
function wayFrom(car: MapCar, entry: NodeLeg): Pick<RoutePlan, 'meters'> | null {
  const at = navPosition(car)
  return at && planLength(at, entry)
}

/** m that the car has to drive; null without a way. */
export function curbLeft(car: MapCar, target: KerbPlace): number | null {
  const loc = locateCar(car)
  if (loc && isAhead(loc, target)) return target.s - loc.s
  const way = wayFrom(car, target.dest)
  return way && way.meters + target.s
}

/** The whole way there. */
export function pathTo(car: MapCar, target: CurbTarget, spacing?: number): MapLine | null {
  const loc = locateCar(car)
  if (!loc) return null
  if (isAhead(loc, target)) return aheadTo(loc, target, spacing)
  const at = navPosition(car)
  const route = at && plan(at, target.dest)
  return route && [...approach(loc, route, spacing), ...line(route, 0, spacing, Infinity, target), curbPose(target)]
}

const streetsIn = memo((city: string | null) =>
  network().edges.filter(({ kind, a }) => kind === 'street' && network().node(a)!.city === city),
)

/** The streets of the car's city within reach, the nearest first. */
function streetsAround(loc: MapPosition, reach: number): MapEdge[] {
  const map = network()
  const { start, pieces } = driveAlong(loc.edge, loc.fwd)
  const car = walk(start, pieces, loc.s)
  const { city } = map.node(loc.from)!
  const away = (id: string) => distance(car, [map.node(id)!.x, map.node(id)!.y])
  return streetsIn(city)
    .map(edge => ({ edge, metres: Math.min(away(edge.a), away(edge.b)) }))
    .filter(({ metres }) => metres <= reach)
    .sort((p, q) => p.metres - q.metres)
    .map(({ edge }) => edge)
}

/** A kerb about `want` m of driving away; null outside a city, or when none is free. */
export function curbSpot(car: MapCar & { shift: { day?: number } }, want: number, tag?: string): CurbTarget | null {
  const map = network()
  const loc = locateCar(car)
  const own = map.edge(loc?.edge)
  if (!loc || (own?.kind !== 'street' && own?.kind !== 'loop')) return null
  const isFree = (edge: MapEdge, c: number) => curbOk(edge, c) && incidentClear(edge.id, c, car.shift.day ?? 0)
  const target = (edge: MapEdge, c: number, side: Side) => curbTarget(edge.id, c, side, edge.name, null, tag)!
  const lastOnOwn = driveAlong(own.id, loc.fwd).len - CLEAR.junction

  if (own.kind === 'street' && loc.s + want < lastOnOwn) {
    const side = loc.fwd ? 1 : -1
    const c = canonAt(own.id, loc.s + want, side)!
    if (isFree(own, c)) return target(own, c, side)
  }

  /** Where on a side of a street the way would be as long as wanted, in lane metres. */
  function idealOn(entry: NodeLeg): number | null {
    if (cameBy(loc, entry)) {
      const ideal = Math.min(loc.s + want, lastOnOwn)
      return ideal - loc.s < SEARCH.shortest ? null : ideal
    }
    const way = wayFrom(car, entry)
    return way && Math.max(0, want - way.meters)
  }

  function freeNear(edge: MapEdge, ideal: number): number | null {
    const [first, last] = [CLEAR.junction, edge.len - CLEAR.junction]
    const wish = clamp(ideal, first, last)
    if (isFree(edge, wish)) return wish
    let nearest: number | null = null
    for (let c = first; c <= last; c += SEARCH.step) {
      if (isFree(edge, c) && (nearest === null || Math.abs(c - wish) < Math.abs(nearest - wish))) nearest = c
    }
    return nearest
  }

  const longest = Math.max(want * DETOUR, SEARCH.longest)
  let best: Parameters<typeof target> | null = null
  let miss = Infinity
  for (const edge of streetsAround(loc, want + SEARCH.around)) {
    for (const side of SIDES) {
      const entry = entryOf(edge, side > 0)
      const ideal = edge.one === -side ? null : idealOn(entry)
      const c = ideal === null ? null : freeNear(edge, canonAt(edge.id, ideal, side)!)
      if (c === null) continue
      const left = curbLeft(car, { dest: entry, s: laneAt(edge.id, c, side)! })
      if (left === null || left < SEARCH.shortest || left > longest || Math.abs(left - want) >= miss) continue
      best = [edge, c, side]
      miss = Math.abs(left - want)
    }
    if (miss <= SEARCH.goodEnough) break
  }
  return best && target(...best)
}
