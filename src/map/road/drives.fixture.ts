// Roads of the map for tests.
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { World } from '../../world/world'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import type { StartSpot } from '../network/types'
import { install } from './install'
import { type Run, runAlong } from './traversal'

/** A world with everything that today's shifts have. */
export const freshWorld = (seed = 1): World => new World(seed, 1, 4, 1, 1, 2)

export function roadFrom(start: StartSpot, fields: Partial<World> = {}): World {
  return install(Object.assign(freshWorld(), fields), start)
}

export const roadAlong = ({ from, leg }: Run, fields?: Partial<World>): World =>
  roadFrom({ node: from, leg, s: 20 }, fields)

/** Both directions of every edge; a scenic road has only one. */
export const allRuns = (): Run[] => [...new Set(network().edges.flatMap(e => [runAlong(e, true), runAlong(e, false)]))]

export const runsOutOfCities = (): Run[] =>
  allRuns().filter(run => isIntercity(run.edge) && network().node(run.from)!.city)

/** Lays road up to the next junction that is not decided yet. */
export function toJunction(w: World): Intersection {
  while (w.inters.at(-1)?.dir !== null) w.block()
  return w.inters.at(-1)!
}

/** Drives to the next city. `takes` decides at every fork; after `most` of them all are passed by. */
export function toCity(w: World, takes: (kind: string, index: number) => boolean, most = 3): Intersection {
  for (let forks = 0, hubs = 0; !w.inters.length; w.block()) {
    const g = w.gores.find(({ dir }) => !dir)
    if (!g) continue
    if (takes(g.kind, forks++) && (!g.hub || hubs++ < most)) g.dir = 'R'
    else w.goreMiss(g)
    if (w.last() * C.SEG > 150_000) throw new Error('The road leads to no city')
  }
  return w.inters[0]
}
