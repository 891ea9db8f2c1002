// Every edge has one fixed layout of scenery, made from the edge alone: so a street looks the same from either side and
// after a restart. All worlds of the page share the cache.
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import type { MapEdge } from '../network/types'
import { CITY } from '../road/intercity/cross-section'
import { canon, type Run } from '../road/traversal'
import { emptyLayout, type LayoutItem, type Sliced, type StreetLayout } from './items'
import { loopLayout, spurLayout } from './landmark-places'
import { hwLayout } from './motorway'
import { placeLayout } from './places'
import { ruralLayout } from './provincial'
import { streetLayout } from './street-layout'

/** m from a junction's centre: what begins nearer belongs to the junction's scenery, not to the road that leaves it */
export const NEAR = 100

/** objects and entries of ground: all of the home city, and the longest road */
const LAYOUT_BUDGET = 60_000
/** the street under the car and the one it turned into stay, whatever they weigh */
const ALWAYS_KEPT = 2
/** segments of a city stretch, with room for what reaches over its end */
const CITY_SEGMENTS = Math.ceil((CITY + 40) / C.SEG)

interface Entry {
  layout: StreetLayout
  /** what is left to do: the open country of a long road */
  rest: Sliced | null
}

/** in the order of their last use */
const cache = new Map<MapEdge, Entry>()
/** roads that a junction ahead leads to, the nearest first */
const wanted = new Set<MapEdge>()

function entryOf(edge: MapEdge): Entry {
  const known = cache.get(edge)
  const entry = known ?? begin(edge)
  cache.delete(edge)
  cache.set(edge, entry)
  if (!known) evict()
  return entry
}

function begin(edge: MapEdge): Entry {
  const layout = emptyLayout()
  if (isIntercity(edge)) {
    const map = network()
    if (map.node(edge.a)!.city) streetLayout(layout, edge, 0, CITY_SEGMENTS, 'a')
    if (map.node(edge.b)!.city) streetLayout(layout, edge, edge.len - CITY_SEGMENTS * C.SEG, CITY_SEGMENTS, 'b')
    return { layout, rest: (edge.kind === 'corridor' ? hwLayout : ruralLayout)(layout, edge) }
  }
  if (edge.kind === 'spur') spurLayout(layout, edge)
  else if (edge.mark) loopLayout(layout, edge)
  else {
    streetLayout(layout, edge, 0, Math.ceil(edge.len / C.SEG))
    placeLayout(layout, edge)
  }
  return { layout, rest: null }
}

function weight(): number {
  let sum = 0
  for (const { layout } of cache.values()) sum += layout.items.length + layout.hw.length + layout.gL.length
  return sum
}

function evict(): void {
  for (const edge of cache.keys()) {
    if (cache.size <= ALWAYS_KEPT || weight() <= LAYOUT_BUDGET) return
    cache.delete(edge)
    wanted.delete(edge)
  }
}

/** Does one slice of what is left. True once the layout is whole. */
function advance(entry: Entry): boolean {
  if (entry.rest?.next().done) {
    entry.rest = null
    evict()
  }
  return !entry.rest
}

/** The whole layout. */
export function layout(edge: MapEdge): StreetLayout {
  const entry = entryOf(edge)
  while (!advance(entry));
  return entry.layout
}

/** All that stands within a city; of a road between cities, the country may be missing yet. */
export const cityItems = (edge: MapEdge): readonly LayoutItem[] => entryOf(edge).layout.items

/** A long road may be driven soon: `workAhead` will see to its layout. */
export function prepare(edge: MapEdge): void {
  if (isIntercity(edge)) wanted.add(edge)
}

/** About a millisecond of work, if there is any. */
export function workAhead(): void {
  if (!wanted.size) return
  const [edge] = wanted
  if (advance(entryOf(edge!))) wanted.delete(edge!)
}

/** Gives a segment the ground and the manhole that lie at a lane metre. */
export function ground(s: Segment, run: Run, laneS: number): void {
  const { gL, gR, mh } = entryOf(run.edge).layout
  const i = Math.floor(canon(run, laneS) / C.SEG)
  if (gL[i] === undefined) return
  s.gL = (run.fwd ? gL : gR)[i]!
  s.gR = (run.fwd ? gR : gL)[i]!
  s.mh = mh[i] ? (run.fwd ? mh[i] : -mh[i]) : 0
}

/** For checks. */
export const layoutCache = () => ({
  size: cache.size,
  weight: weight(),
  budget: LAYOUT_BUDGET,
  ids: [...cache.keys()].map(edge => edge.id),
})
