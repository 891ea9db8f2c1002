/*
 * Checks the fixed layouts on the real map. The first three tests drive roads, then turn what
 * stands in the resulting worlds into labels and map points, because lane positions from different
 * drives cannot be compared directly. The last test skips the worlds and reads the layouts in edge
 * metres. All of them share one network and one layout cache.
 */
import { expect, test } from 'vitest'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { World } from '../../world/world'
import { beside, distance, type MapPoint, type Sample, samples } from '../geometry/pieces'
import { type Chunk, chunked, inBox, nearLine } from '../geometry/shapes'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import { CARRIAGE } from '../network/measures'
import { roadAlong, toJunction } from '../road/drives.fixture'
import { install } from '../road/install'
import { exitsAt } from '../road/junctions'
import { runAlong } from '../road/traversal'
import { objectsOf } from './items'
import { landmarks } from './landmark-places'
import { layout, layoutCache } from './layout'

const map = network()
/** They circle once more, through the town. The junctions that they pass there are a kilometre away along the road, and not drawn. */
const CURLED = ['lc-loop-N2N3', 'lc-loop-N4N5', 'lc-loop-S8S7', 'qh-loop-N2N3']
/** m from the centre line to the kerb */
const ROAD = CARRIAGE + C.HALF

/** Houses, trees and lamps with their middles on the map. */
function standing(w: World): { what: string; at: MapPoint }[] {
  return objectsOf(w).flatMap(o => {
    if (o.t !== 'box' && o.t !== 'tree' && o.t !== 'lamp') return []
    // A box carries an unsigned distance to its near face plus a side, while trees and lamps carry
    // a signed `u`. With side -1, `u0` 6 and `d` 10, the middle lies at -11.
    const [z, u] = o.t === 'box' ? [(o.z0 + o.z1) / 2, o.side * (o.u0 + o.d / 2)] : [o.z, o.u]
    const f = w.frame(z, emptyFrame())
    // Only a house's label contains spaces, and the junction test picks out houses by that. The
    // minus sign is there because the map's y runs against the world's z.
    return { what: o.t === 'box' ? `${o.st} ${o.seed} ${o.h}` : o.t, at: [f.x + f.rx * u, -(f.z + f.rz * u)] as const }
  })
}

test.each(['lc-r4c6-lc-r4c7', 'lc-r5c7-lc-r5c8', 'hz-r1c1-hz-r2c1', 'lc-loop-S1W8', 'S105'])(
  '%s looks the same from both ends, with energy or without',
  id => {
    const edge = map.edge(id)!
    const there = roadAlong(runAlong(edge, true))
    const back = install(new World(77), { node: edge.b, leg: edge.kb, s: 20 })
    for (const w of [there, back]) toJunction(w)
    const others = standing(back)
    const ends = [edge.a, edge.b].map(node => [map.node(node)!.x, map.node(node)!.y] as const)
    const stations = map.stationsOn(id).map(({ c }) => map.centreTrack(edge)(c))
    // What begins within 100 m of a junction belongs to that junction's scenery, so 110 leaves a
    // margin. A thing has to be clear of both ends and of every station to count.
    const middle = standing(there).filter(({ at }) => [...ends, ...stations].every(place => distance(at, place) > 110))
    // Without enough things to compare, the next check would pass on an empty list.
    expect(middle.length).toBeGreaterThan(20)
    expect(
      middle.filter(({ what, at }) => !others.some(other => other.what === what && distance(other.at, at) < 1.5)),
    ).toEqual([])
  },
)

test.each(['lc-r4c5', 'lc-r5c2', 'lc-r8c4', 'hz-r1c1'])(
  'around %s nothing comes, goes or doubles with a turn',
  node => {
    const centre = [map.node(node)!.x, map.node(node)!.y] as const
    const views = map.node(node)!.legs.flatMap((id, leg) => {
      const out = map.traverse(node, leg)
      if (!id || !out || isIntercity(out.edge) || out.edge.kind === 'spur') return []
      const w = roadAlong(runAlong(out.edge, !out.fwd))
      // The leg leads away from the node, so the run is reversed to arrive there.
      const it = toJunction(w)
      const { plaza, stubs } = w.interScene(it)
      expect(stubs.map(stub => stub.segs.length > 0)).toEqual(Object.values(exitsAt(node, leg)).map(Boolean))
      const houses = [w, plaza, ...stubs]
        .flatMap(standing)
        .filter(({ what, at }) => what.includes(' ') && distance(at, centre) < 85)
      // The extra brackets keep one list per view, since `flatMap` removes one level.
      return [houses]
    })
    expect(views.length).toBeGreaterThan(1)
    // A laid road lies a metre or two off: a house on the rim counts in all views, or in none.
    const near = new Set(views.flat().flatMap(({ what, at }) => (distance(at, centre) < 80 ? what : [])))
    // Repeats stay in the sorted lists, so a house laid by both the road and a stub makes its list
    // longer and fails the comparison.
    const lists = views.map(houses => houses.flatMap(({ what }) => (near.has(what) ? what : [])).sort())
    for (const list of lists) expect(list).toEqual(lists[0])
  },
)

test.each([
  ['lc-loop-S1W8', ['lc-r7c1-lc-r8c1', 'lc-r8c1-lc-r8c2']],
  ['qh-loop-S1W3', ['qh-r2c1-qh-r3c1', 'qh-r3c1-qh-r3c2']],
])('who comes to %s sees its landmark over the last street', (loop, streets) => {
  const { x, y } = landmarks().find(({ id }) => id === loop)!
  for (const id of streets) {
    const edge = map.edge(id)!
    // A street that ends where the loop starts is driven forwards, any other backwards. On 500 m,
    // the eye 200 m before the junction is at metre 300 or 200 accordingly.
    const leadsThere = edge.b === map.edge(loop)!.a
    const w = roadAlong(runAlong(edge, leadsThere))
    toJunction(w)
    const things = standing(w).filter(({ what }) => what !== 'lamp')
    expect(things.length).toBeGreaterThan(20)
    for (const before of [200, 150]) {
      const [eyeX, eyeY] = map.centreTrack(edge)(leadsThere ? edge.len - before : before)
      const sight: MapPoint[] = [
        [eyeX, eyeY],
        [x, y],
      ]
      expect(things.filter(({ at }) => nearLine(sight, ...at, 8))).toEqual([])
    }
  }
})

test('no building reaches into a road, and a layout is the same after it was dropped', () => {
  const first = map.edges[0]
  const before = layout(first)
  const roads = map.edges.map(edge => ({
    edge,
    chunks: chunked(samples(map.centreTrack(edge), edge.len, C.SEG), ROAD),
  }))
  const faults = roads.flatMap(({ edge }) => {
    // An edge shares its ends with itself, so its own road is tested too.
    const near = roads.filter(
      road =>
        !CURLED.includes(road.edge.id) && [road.edge.a, road.edge.b].some(end => end === edge.a || end === edge.b),
    )
    return layout(edge).items.flatMap(({ o }) => {
      if (o.t !== 'box' || o.d < 4) return []
      // `u0` counts from the middle of the a-to-b lanes, so `CARRIAGE` is added to count from the
      // centre line.
      const corners = [o.z0, o.z1].flatMap(c =>
        [o.u0, o.u0 + o.d].map(u => beside(map.centreTrack(edge)(c), CARRIAGE + o.side * u)),
      )
      const covers = ({ box, pts }: Chunk<Sample>) =>
        corners.some(corner => inBox(box, corner[0], corner[1]) && pts.some(point => distance(point, corner) < ROAD))
      const hit = near.find(road => road.chunks.some(covers))
      return hit ? `${o.st} of ${edge.id} on ${hit.edge.id}` : []
    })
  })
  expect(faults).toEqual([])
  expect(layoutCache().weight).toBeLessThanOrEqual(layoutCache().budget)
  // A new object proves that the entry was evicted: the loop above laid out every edge, and the
  // first was the least recently used. Equal content then shows that laying it again gives the
  // same result.
  expect(layout(first)).not.toBe(before)
  expect(layout(first)).toEqual(before)
})
