// Beside a motorway's main line: hills, a power line, noise walls with villages, and what grows. Service areas and the
// ramps of interchanges stay free.

import { strHash } from '../../core/hash'
import { memo, once } from '../../core/memo'
import type { Sliced } from '../../core/sliced'
import { C } from '../../world/constants'
import type { RoadsideObject } from '../../world/roadside-objects'
import { beside, type Located, samples } from '../geometry/pieces'
import { network } from '../network/build'
import { HW_OFF } from '../network/measures'
import type { MapEdge } from '../network/types'
import { mainStart } from '../road/intercity/cross-section'
import { NOWHERE, scratch } from '../road/scratch'
import { type Countryside, occupied } from './countryside'
import { itemOf, type LayoutItem, overlaps, type StreetLayout, wire } from './items'
import { roadFlora } from './plants'
import { roadTrees } from './trees'
import { roadWoods } from './woods'

/** m free on both sides of a service area's middle, and beside a ramp */
const SA_CLEAR = 420
const HUB_CLEAR = 9
/** m: ramps are looked for so far from a motorway, every `HUB_LOOK`, in a grid of such cells */
const HUB_NEAR = 160
const HUB_LOOK = 10
const HUB_CELL = 40
/** segments: the shortest main line with scenery, and its bare beginning */
const SHORTEST = 40
const BARE = 20
/** m: pylons stand a little closer */
export const PYLON_WIRE = 260

export function* hwLayout(out: StreetLayout, edge: MapEdge): Sliced {
  const map = network()
  const c0 = map.node(edge.a)!.city ? mainStart() : 0
  const c1 = edge.len - (map.node(edge.b)!.city ? mainStart() : 0)
  const n = Math.floor((c1 - c0) / C.SEG)
  if (n < SHORTEST) return
  const built = builtThings(edge, c0, n).filter(
    item => !edge.sa.some(({ s }) => overlaps(item, s - SA_CLEAR, s + SA_CLEAR)),
  )
  wire(
    built.filter(({ o }) => o.t === 'pyl'),
    PYLON_WIRE,
  )
  yield
  const isBuiltOn = occupied(built)
  const land: Countryside = {
    edge,
    c0,
    c1,
    right: 5.75,
    left: 18.5,
    off: HW_OFF,
    blocked: (c, u, radius) =>
      edge.sa.some(({ s }) => Math.abs(c - s) < SA_CLEAR) || isBuiltOn(c, u, radius) || onHubRamp(edge, c, u, radius),
  }
  const trees = yield* roadTrees(land, { forest: 0.7, clumpEvery: [95, 210] })
  out.hw = built.concat(trees, yield* roadFlora(land, false), yield* roadWoods(land))
}

/** The scenery of a generated main line, without its signs and its rows of trees. */
function builtThings(edge: MapEdge, c0: number, n: number): LayoutItem[] {
  const w = scratch(NOWHERE, edge.name, 0, strHash(`hw:${edge.id}`), edge.dist)
  // The list of what is made is enough: it needs no segments to stand on.
  const made: RoadsideObject[] = []
  w.made = made
  w.hwScene(0, n, BARE)
  return made.filter(o => o.t !== 'sign' && o.t !== 'tree').map(o => itemOf(o.t === 'hill' ? { ...o, wood: 1 } : o, c0))
}

const cellOf = (metres: number): number => Math.floor(metres / HUB_CELL)
const cellKey = (column: number, row: number): number => column * 4096 + row

const hubCells = once(() => {
  const map = network()
  const cells = new Map<number, Located[]>()
  for (const point of map.hubs.flatMap(hub => samples(map.rampTrack(hub), hub.len, C.SEG))) {
    const key = cellKey(cellOf(point[0]), cellOf(point[1]))
    if (!cells.get(key)?.push(point)) cells.set(key, [point])
  }
  return cells
})

function isRampWithin([x, y]: Located, reach: number): boolean {
  for (let column = cellOf(x - reach); column <= cellOf(x + reach); column++) {
    for (let row = cellOf(y - reach); row <= cellOf(y + reach); row++) {
      const points = hubCells().get(cellKey(column, row))
      if (points?.some(point => Math.hypot(point[0] - x, point[1] - y) <= reach)) return true
    }
  }
  return false
}

const hasRampNear = memo((edge: MapEdge) =>
  memo((look: number) => isRampWithin(network().centreTrack(edge)(look * HUB_LOOK), HUB_NEAR)),
)

const onHubRamp = (edge: MapEdge, c: number, u: number, radius: number): boolean =>
  hasRampNear(edge)(Math.round(c / HUB_LOOK)) &&
  isRampWithin(beside(network().centreTrack(edge)(c), HW_OFF + u), HUB_CLEAR + radius)
