// Beside a provincial road: villages, a power line, hills, and what grows. The order of the draws is part of the result.

import { strHash } from '../../core/hash'
import { type Random, rng } from '../../core/random'
import type { Sliced } from '../../core/sliced'
import { C } from '../../world/constants'
import type { RoadsideObject } from '../../world/roadside-objects'
import { network } from '../network/build'
import { CARRIAGE } from '../network/measures'
import type { MapEdge } from '../network/types'
import { CITY } from '../road/intercity/cross-section'
import { type Countryside, occupied } from './countryside'
import { itemOf, overlaps, type Side, type StreetLayout, wire } from './items'
import { PYLON_WIRE } from './motorway'
import { roadFlora } from './plants'
import { roadTrees } from './trees'
import { roadWoods } from './woods'

/** m from both junctions without country, and before and behind a station */
const TOWN = CITY + 20
const STATION_CLEAR = 60
/**
 * m from one pylon to the next. It stays below `PYLON_WIRE`, the 260 that `wire` gets.
 */
const PYLON_SPAN = 250

/**
 * A distance without a sign, larger by `C.OW` on the left. `pylons` multiplies it by the side,
 * while a house carries its side in a field of its own.
 */
const roadEdge = (side: Side): number => (side > 0 ? C.HALF : C.HALF + C.OW)
const drawSide = (R: Random): Side => (R() < 0.5 ? -1 : 1)

export function* ruralLayout(out: StreetLayout, edge: MapEdge): Sliced {
  const R = rng(strHash(`rural:${edge.id}`))
  const c0 = TOWN
  const c1 = edge.len - TOWN
  skipRows(R, c0, c1)
  // All four share the stream `R`, and each spread runs to its end before the next begins. One
  // draw more or less in `villages` therefore moves the pylons and the hills too.
  const built = [...villages(R, c0, c1), ...pylons(R, c0, c1), ...hills(R, c0, c1)].map(o => itemOf(o))
  yield
  const land: Countryside = {
    edge,
    c0,
    c1,
    right: roadEdge(1),
    left: roadEdge(-1),
    off: CARRIAGE,
    blocked: occupied(built),
  }
  const stations = network().stationsOn(edge.id)
  const items = built
    .concat(yield* roadTrees(land), yield* roadFlora(land, true), yield* roadWoods(land))
    .filter(
      item =>
        !stations.some(({ c, side }) => side === item.side && overlaps(item, c - STATION_CLEAR, c + STATION_CLEAR)),
    )
  // Wired only after the stations have cleared their side, so that a pylon dropped there is not
  // among those linked.
  wire(
    items.filter(({ o }) => o.t === 'pyl'),
    PYLON_WIRE,
  )
  out.items = out.items.concat(items)
}

/** Rows of trees once drew here. The draws remain, so that villages and hills stay where they are. */
function skipRows(R: Random, c0: number, c1: number): void {
  const skip = (draws: number): void => {
    for (let k = 0; k < draws; k++) R()
  }
  // A pass with a length of 90 takes 40 draws: one skipped, one for the length, 1 + 3 * 12
  // skipped, and one for the step.
  for (let c = c0 + R() * 40; c < c1 - 60; c += 70 + R() * 110) {
    skip(1)
    const length = 40 + R() * 90
    skip(1 + 3 * Math.ceil(Math.min(length, c1 - c) / 8))
  }
}

function* villages(R: Random, c0: number, c1: number): Iterable<RoadsideObject> {
  // Five houses of 12 m with four gaps of 14 m make 116 m at most. So a village ends before `c1`,
  // and before the next one, at least 380 m on.
  for (let c = c0 + 80 + R() * 200; c < c1 - 120; c += 380 + R() * 420) {
    const side = drawSide(R)
    const front = roadEdge(side) + 12 + R() * 14
    for (let z = c, left = 3 + Math.floor(R() * 3); left > 0; left--) {
      const z1 = z + 7 + R() * 5
      // 5.5, 8.3 or 11.1 m high. The fields draw in the order in which they are written.
      const size = { u0: front + R() * 6, d: 7 + R() * 4, h0: 0, h: 5.5 + Math.floor(R() * 3) * 2.8 }
      yield {
        t: 'box',
        st: 'house',
        side,
        z,
        z0: z,
        z1,
        ...size,
        L: 1,
        seed: Math.floor(R() * 1e9),
        col: Math.floor(R() * 4),
      }
      z = z1 + 4 + R() * 10
    }
  }
}

/**
 * Side and distance are drawn once, so the whole line runs parallel to the road.
 */
function* pylons(R: Random, c0: number, c1: number): Iterable<RoadsideObject> {
  const side = drawSide(R)
  const u = side * (roadEdge(side) + 40 + R() * 15)
  for (let z = c0 + 30; z < c1 - 30; z += PYLON_SPAN) yield { t: 'pyl', z, u }
}

function* hills(R: Random, c0: number, c1: number): Iterable<RoadsideObject> {
  for (let z = c0 + R() * 100; z < c1; z += 160 + R() * 140) {
    const u = drawSide(R) * (120 + R() * 110)
    yield { t: 'hill', z, u, w: 45 + R() * 80, h: 10 + R() * 22, d: 35 + R() * 45, k: R(), wood: 1 }
  }
}
