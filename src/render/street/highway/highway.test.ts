// Highways and their structures, measured where they were drawn.
import { expect, test } from 'vitest'
import { plazaSpan } from '../../../sim/edges/road-edge'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import { PLAZA } from '../../../world/highway/plaza-outline'
import type { RoadsideObject } from '../../../world/roadside-objects'
import type { Segment } from '../../../world/segments'
import type { Shore } from '../../../world/structures/records'
import { World } from '../../../world/world'
import type { Buf } from '../../geometry'
import { Chunk } from '../chunk'
import { painted, roadOf, seenAt, triangles } from '../ground.fixture'
import { sprite } from '../objects'
import { road } from '../roadway/road'
import { cableHeight, rigOf } from '../structures/bridges'
import { terrainMask } from '../terrain-mask'
import { STATIONS, sampleRun } from './highway.fixture'
import { LANDMARK, themeOf } from './toll-landmarks'
import { plazaEdges } from './toll-plaza'

/**
 * With its origin at zero, what the chunk draws can be compared directly with places in the world.
 */
const chunkOf = (world: World): Chunk => Object.assign(new Chunk([0, 0, 0]), { world })
/**
 * Only the first `nv` vertices count, as the arrays may be longer than what was drawn. An empty
 * buffer passes, so a test that needs something drawn must check that separately.
 */
const isSound = ({ p, n, nv }: Buf): boolean =>
  [p, n].every(values => values.subarray(0, 3 * nv).every(Number.isFinite))

function run(seed: number) {
  const world = new World(seed, 1, 4, 1, 1, 2)
  return { world, route: sampleRun(world, seed) }
}

/**
 * Surfaces are told apart by the name of their colour alone. A new paving colour on the lanes has
 * to be added here.
 */
const PAVING = ['hwRoad', 'hwRoad2', 'road', 'road2', 'line', 'yellow']

/** What one sees from above at a place of a road. */
function lookDown(world: World, drawn: ReturnType<typeof triangles>, z: number, u: number) {
  // Goes `u` metres along the frame's right axis from the centre line. The result is undefined
  // where no triangle lies below, which is how the tests find holes.
  const f = world.frame(z, emptyFrame())
  return seenAt(drawn, f.x + f.rx * u, f.z + f.rz * u)
}

test.each([1, 2])('along a whole run the ground has no hole, and the lanes lie on top (%i)', seed => {
  const { world, route } = run(seed)
  // Drawing must leave the world's records as they were; this copy is compared with them after the
  // loop.
  const before = JSON.stringify(world.segs.filter(s => s.hw))
  for (const s of world.segs.filter(s => s.z > route.gOn!.z && s.z < route.zCity! && s.i % 3 === 0)) {
    const chunk = chunkOf(world)
    road(chunk, s)
    const drawn = triangles(chunk.B)
    const z = s.z + 2.4
    // Left of a ramp the scenery of its fork takes over.
    for (let u = s.eL === 'wall' ? -20.01 : -100.01; u < 100; u += Math.abs(u) < 24 ? 0.11 : 7) {
      // Near the road, where strips are narrow, the samples are 0.11 m apart; from 24 m on they
      // are 7 m apart.
      expect(lookDown(world, drawn, z, u), `${s.hw} at ${z}, ${u}`).toBeDefined()
    }
    if (!s.tunnel && !s.bridge && !s.zb) expect(PAVING, `${s.hw} at ${z}`).toContain(lookDown(world, drawn, z, 4.4))
    // Objects come after the looks from above, so that a sign or a tree cannot pass for ground.
    for (const object of s.sp) sprite(chunk, s, object)
    expect([chunk.B, chunk.Dt].every(isSound)).toBe(true)
  }
  expect(JSON.stringify(world.segs.filter(s => s.hw))).toBe(before)
})

test('the lamps of a tunnel light its road, and leave it the colours by which asphalt is known', () => {
  const { world } = run(1)
  // The slice below starts six segments on from the tunnel's first one and takes six, so that the
  // samples come from inside.
  const first = world.segs.findIndex(s => s.hw && s.tunnel)
  const seen = world.segs.slice(first + 6, first + 12).map(s => {
    const chunk = Object.assign(chunkOf(world), { coverTunnel: s.tunnel })
    road(chunk, s)
    // Keeps triangles that lie wholly less than 0.5 m above the road's height, or the vault would
    // hide the road from above.
    const low = triangles(chunk.B).filter(({ corners }) => corners.every(([, y]) => y < s.y1 + 0.5))
    return lookDown(world, low, s.z + 2.4, 4.4)
  })
  // As sets, the order along the road does not matter, but both colours must occur and no third
  // one may.
  expect(new Set(seen)).toEqual(new Set(['shoulder', 'hwRoad2']))
})

test('the guard rail runs on without a gap from a ramp to the main line, and back', () => {
  const like = (eR: 'hw' | 'rail'): Partial<Segment> => ({ hw: eR === 'hw' ? 'hw' : 'ramp', eL: 'wall', eR })
  const world = roadOf(16, like('hw'))
  // Segments 2 to 13 become ramp, with two of main line left at each end. Twelve are enough for
  // the rail to swing in over four, run straight, and swing out over four.
  for (const s of world.segs.slice(2, 14)) Object.assign(s, like('rail'))
  const tops = world.segs.map(s => {
    const chunk = chunkOf(world)
    road(chunk, s)
    const corners = triangles(chunk.B).flatMap(({ corners, color }) => (color === 'rail' ? corners : []))
    // The road is straight, so the smallest x at either end of a segment is the lateral position
    // of the rail's face. World z runs against the road's, hence the minus.
    return [s.z, s.z + C.SEG].map(z => Math.min(...corners.flatMap(([x, , Z]) => (Z === -z ? x : []))))
  })
  // Each segment works out its own share of the swing, and neighbours must agree exactly. Segment
  // 2 goes from 3.15 to 2.6125 beyond C.HALF, and segment 3 must start at 2.6125.
  expect(tops.slice(1).map(([start]) => start)).toEqual(tops.slice(0, -1).map(([, end]) => end))
  // Equal ends alone would also fit a rail that never moves, so one place on the main line and one
  // in mid-ramp are fixed.
  expect([tops[0][0], tops[8][0]]).toEqual([expect.closeTo(C.HALF + 3.15), C.HALF + 1])
})

test('both branches of every fork are free of ground, whichever is taken', () => {
  const { world } = run(1)
  for (const fork of world.gores) {
    for (const dir of [null, 'S'] as const) {
      const { ws, lower } = world.goreScene({ ...fork, dir })
      const chunk = chunkOf(world)
      // The mask must be on the chunk before the branches are built, as it is what they are drawn
      // with.
      chunk.terrainMask = terrainMask(world, ws, chunk)
      // Both branches go into one chunk, so that ground from either one could show up over the
      // other's lanes.
      for (const [k, branch] of ws.entries()) chunk.buildAll(branch, lower[k], 0, 30)
      // Leaves out what rises over the road, so that only surfaces near the fork's own height are
      // judged.
      const ground = triangles(chunk.B).filter(({ corners }) => corners.every(([, y]) => y < fork.GF.y + 0.2))
      for (const branch of ws) {
        for (let z = fork.z + 1; z < fork.z + 75; z += 7) {
          expect(PAVING, `${fork.kind} ${dir} at ${z}`).toContain(lookDown(branch, ground, z, 3.3))
        }
      }
    }
  }
})

test('the kerbs of a plaza are drawn where they are driven', () => {
  const { world } = run(1)
  const plazas = world.segs.filter(s => PLAZA.covers(s))
  // Without enough plaza segments the loop below would pass while checking little or nothing.
  expect(plazas.length).toBeGreaterThan(50)
  for (const s of plazas) {
    const { lo, hi } = plazaSpan(world, s.z + 2.5)!
    const { left, right } = plazaEdges(world, s, s.z + 2.5)
    // The worse of the two sides counts, so a plaza drawn merely shifted fails as well.
    expect(Math.max(Math.abs(left - lo), Math.abs(right - hi))).toBeLessThan(0.12)
  }
})

test('a fork’s hatching gives the lowering back, and one of a single point draws nothing', () => {
  const hatch = (...pts: [number, number][]) => {
    // The ramp's edge is fixed, and the lowering is not zero, so that a lost value can be told
    // from a restored one.
    const chunk = Object.assign(chunkOf(Object.assign(roadOf(40), { pLAt: () => -C.HALF })), { lower: 0.03 })
    sprite(chunk, { i: 0 } as Segment, { t: 'gorea', pts } as RoadsideObject)
    return [(painted(chunk.B).line ?? 0) > 0, chunk.lower]
  }
  // The hatching ends three cushion blocks before the last point, at 40 - 2.1 = 37.9. The first
  // stripe starts at 11.5 and fits in well before that.
  expect(hatch([10, -5.25], [20, -6], [40, -8])).toEqual([true, 0.03])
  expect(hatch([10, -5.25])).toEqual([false, 0.03])
})

test('every station has its landmark, also under a former name; an unknown one has none', () => {
  // Comparing sorted lists shows that no station lacks a landmark, no two share one and no
  // landmark is left over.
  expect(STATIONS.map(themeOf).sort()).toEqual(Object.keys(LANDMARK).sort())
  // 'constructor' is a name that plain objects inherit, so a careless lookup would find something
  // under it.
  expect(['临川城际收费站', '云湖城际收费站', '城区收费站', 'constructor'].map(themeOf)).toEqual([
    'old',
    'lake',
    '',
    '',
  ])
  for (const draw of Object.values(LANDMARK)) {
    const chunk = chunkOf(roadOf(40))
    draw(chunk, chunk.frameAt(0, 0), 0)
    expect(isSound(chunk.B)).toBe(true)
    // None reaches the road.
    expect(Math.min(...triangles(chunk.B).flatMap(({ corners }) => corners.map(([x]) => x)))).toBeGreaterThan(35)
  }
})

test('cables rise to the towers and sag between them', () => {
  const rig = rigOf({ from: 100, to: 250 })
  // The towers stand 35 m in from either end, so 175 is the middle of the span between them.
  expect(rig.towers).toEqual([135, 215])
  expect([100, 135, 175, 215, 250].map(z => cableHeight(rig, z).toFixed(1))).toEqual([
    '1.2',
    '13.4',
    '1.2',
    '13.4',
    '1.2',
  ])
  expect(cableHeight(rigOf({ from: 0, to: 2000, style: 'sea' }), 300)).toBe(1.2)
})

test.each<[string, Partial<Segment>, boolean]>([
  ['beside a straight road', {}, true],
  ['inside a tight bend', { dth: 0.1 }, false],
  ['outside it', { dth: -0.1 }, true],
])('a shore %s', (_, like, hasWater) => {
  const wR: Shore = { k: 'sea', a: [35, 300, 20, 0], b: [35, 300, 20, 0] }
  const chunk = chunkOf(roadOf(4, { ...like, wR }))
  chunk.build(0, 4)
  // W gets vertices only when water is drawn. On the inner side of a tight bend wide strips would
  // fold over each other, so none is expected there.
  expect(chunk.W.nv > 0).toBe(hasWater)
  expect([chunk.B, chunk.W].every(isSound)).toBe(true)
})

test('beside the road of an underpass and under a bridge there is always something to see', () => {
  const world = new World(1, 1, 4, 1, 1, 2)
  for (const kind of ['tunnelApproach', 'bridge'] as const) {
    let i = 0
    // The search ends only at a match, so the seed must give a world that has both kinds.
    while (!world.seg(i)[kind]) i++
    // Takes every fourth segment for as long as the structure lasts.
    for (; world.seg(i)[kind]; i += 4) {
      const chunk = chunkOf(world)
      road(chunk, world.seg(i))
      const drawn = triangles(chunk.B)
      for (let u = -30.01; u < 30; u += 0.13)
        expect(lookDown(world, drawn, i * C.SEG + 2.4, u), `${kind} ${i}, ${u}`).toBeDefined()
    }
  }
})
