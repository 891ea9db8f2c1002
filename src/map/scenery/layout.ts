// Every edge has one fixed layout of scenery, made from the edge alone: so a street looks the same from either side and
// after a restart. All worlds of the page share the cache.
import { once } from '../../core/memo'
import type { Sliced } from '../../core/sliced'
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import { MEASURES } from '../network/measures'
import type { MapEdge } from '../network/types'
import { CITY } from '../road/intercity/cross-section'
import { canon, type Run } from '../road/traversal'
import { emptyLayout, type LayoutItem, type StreetLayout } from './items'
import { loopLayout, openView, spurLayout } from './landmark-places'
import { hwLayout } from './motorway'
import { placeLayout } from './places'
import { ruralLayout } from './provincial'
import { streetLayout } from './street-layout'

/** m from a junction's centre: what begins nearer belongs to the junction's scenery, not to the road that leaves it */
export const NEAR = 100

/** objects and entries of ground: some forty streets, or the longest road and a small city; 7 MB */
const LAYOUT_BUDGET = 20_000
/** the street under the car and the one it turned into stay, whatever they weigh */
const ALWAYS_KEPT = 2
/** segments of a city stretch, with room for what reaches over its end */
const CITY_SEGMENTS = Math.ceil((CITY + 40) / C.SEG)

/** m of shore that are looked for in one slice */
const SURVEYED = 20 * MEASURES.SHORE.step

/** All that stands within a city, and after it the open country of a long road. */
type Part = 'city' | 'country'

/** The layout, and what is left to do of each part. */
interface Entry extends Record<Part, Sliced | null> {
  layout: StreetLayout
}

/** in the order of their last use */
const cache = new Map<MapEdge, Entry>()
/** roads that a junction ahead leads to, the nearest first */
const wanted: Record<Part, Set<MapEdge>> = { city: new Set(), country: new Set() }

function entryOf(edge: MapEdge): Entry {
  const entry = cache.get(edge) ?? begin(edge)
  cache.delete(edge)
  cache.set(edge, entry)
  return entry
}

function begin(edge: MapEdge): Entry {
  const layout = emptyLayout()
  return { layout, city: cityLayout(layout, edge), country: isIntercity(edge) ? countryLayout(layout, edge) : null }
}

function* countryLayout(out: StreetLayout, edge: MapEdge): Sliced {
  yield* edge.kind === 'corridor' ? hwLayout(out, edge) : ruralLayout(out, edge)
  yield* survey(edge)
}

/** Finds the water along a road before that is laid: the map remembers it. */
function* survey({ id, len }: MapEdge): Sliced {
  yield
  network().waterCrossings(id)
  for (let c = 0; c <= len; c += MEASURES.SHORE.step) {
    if (c % SURVEYED === 0) yield
    network().shore(id, c)
  }
}

function* cityLayout(out: StreetLayout, edge: MapEdge): Sliced {
  if (isIntercity(edge)) {
    const map = network()
    if (map.node(edge.a)!.city) yield* streetLayout(out, edge, 0, CITY_SEGMENTS, 'a')
    if (map.node(edge.b)!.city) yield* streetLayout(out, edge, edge.len - CITY_SEGMENTS * C.SEG, CITY_SEGMENTS, 'b')
  } else if (edge.kind === 'spur') yield* spurLayout(out, edge)
  else if (edge.mark) yield* loopLayout(out, edge)
  else {
    yield* streetLayout(out, edge, 0, Math.ceil(edge.len / C.SEG))
    openView(out, edge)
    yield* placeLayout(out, edge)
  }
  if (!isIntercity(edge)) yield* survey(edge)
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
    wanted.city.delete(edge)
    wanted.country.delete(edge)
  }
}

/** Does a slice of what is left of a part. True once that is whole. */
function advance(edge: MapEdge, part: Part): boolean {
  if (part === 'country' && !advance(edge, 'city')) return false
  const entry = entryOf(edge)
  const work = entry[part]
  if (!work) return true
  if (!work.next().done) return false
  entry[part] = null
  evict()
  return true
}

function finish(edge: MapEdge, part: Part): StreetLayout {
  while (!advance(edge, part));
  return entryOf(edge).layout
}

/** The whole layout. */
export const layout = (edge: MapEdge): StreetLayout => finish(edge, 'country')

/** All that stands within a city; of a road between cities, the country may be missing yet. */
export const cityItems = (edge: MapEdge): readonly LayoutItem[] => finish(edge, 'city').items

/** The road may be driven soon. */
export function prepare(edge: MapEdge): void {
  wanted.city.add(edge)
  if (isIntercity(edge)) wanted.country.add(edge)
}

/** Whoever looks for a free kerb asks for the bridges of all streets around. */
const streetBridges = once(function* (): Sliced {
  for (const { id, kind } of network().edges) {
    if (kind !== 'street') continue
    network().waterCrossings(id)
    yield
  }
})

/** the part that was worked at last */
let latest: Part = 'country'

/** About a millisecond of work, for both parts in turn: neither keeps the other waiting. */
export function workAhead(): void {
  const other = latest === 'city' ? 'country' : 'city'
  if (wanted[other].size) latest = other
  const waiting = wanted[latest]
  if (!waiting.size) {
    streetBridges().next()
    return
  }
  const [edge] = waiting
  if (advance(edge!, latest)) waiting.delete(edge!)
}

/** A slice for roads that are waited for. True once their layouts are there. */
export const prepared = (edges: readonly MapEdge[], part: Part): boolean => edges.every(edge => advance(edge, part))

/** Gives a segment the ground and the manhole that lie at a lane metre. */
export function ground(s: Segment, run: Run, laneS: number): void {
  const { gL, gR, mh } = finish(run.edge, 'city')
  const i = Math.floor(canon(run, laneS) / C.SEG)
  if (gL[i] === undefined) return
  s.gL = (run.fwd ? gL : gR)[i]
  s.gR = (run.fwd ? gR : gL)[i]
  s.mh = mh[i] ? (run.fwd ? mh[i] : -mh[i]) : 0
}

/** For checks. */
export const layoutCache = () => ({
  size: cache.size,
  weight: weight(),
  budget: LAYOUT_BUDGET,
  ids: [...cache.keys()].map(edge => edge.id),
})
