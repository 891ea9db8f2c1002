// The ground of the road, measured where it was painted.
import { expect, test } from 'vitest'
import { roadFrom, toJunction } from '../../../map/road/drives.fixture'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import type { Segment } from '../../../world/segments'
import { World } from '../../../world/world'
import { colors } from '../../look/colors'
import { ASPHALT } from '../../look/shaders/asphalt'
import { createChunk } from '../builder'
import { Chunk } from '../chunk'
import { painted, roadOf, seenAt, triangles } from '../ground.fixture'
import { terrainMask } from '../terrain-mask'

/**
 * The tests read `inters[0]` and `last()` straight from the result, so the world is extended here,
 * before they get it.
 */
const city = (seed: number): World => {
  const world = new World(seed, 1, 4, 1, 1, 2)
  world.ensure(420)
  return world
}

/**
 * The origin is zero, so tests can compare painted corners with places in the world without
 * shifting them. `createChunk` is passed by, and the world is put on the chunk by hand.
 */
const chunkOf = (world: World): Chunk => Object.assign(new Chunk([0, 0, 0]), { world })

/**
 * Widths in metres of the lines side by side. Multiplied by a length they give the painted area:
 * the one-way row expects 200 * 0.3 + 70 * 0.32 = 82.4 square metres.
 */
const LANES = 2 * 0.16
const EDGES = 2 * 0.15
/**
 * Of 200 m, a dashed line paints the length of 14 segments, 70 m.
 */
const DASHED = 14 * C.SEG

// A row changes some fields of a plain segment and names just the colours it cares about. Asphalt
// of 2100 square metres means a road 10.5 m wide; `ow: 7` adds 7 m, hence 3500.
test.each<[string, Partial<Segment>, Record<string, number>]>([
  ['one-way', {}, { asphalt: 2100, line: 200 * EDGES + DASHED * LANES, yellow: 0 }],
  ['two-way', { ow: 7 }, { asphalt: 3500, line: 200 * EDGES + DASHED * (LANES + 0.16), yellow: 56 }],
  ['before a stop line', { ow: 7, solid: true }, { line: 200 * (EDGES + LANES) + DASHED * 0.16, yellow: 56 }],
  ['behind a junction', { ow: 7, solidO: true }, { line: 200 * (EDGES + 0.16) + DASHED * LANES }],
  [
    'one-way over all lanes',
    { ow: 7, one: true },
    { asphalt: 3500, line: 200 * EDGES + DASHED * 2 * LANES, yellow: 0 },
  ],
  ['without sidewalks', { openL: 1, openR: 1 }, { walk: 0, curb: 0, line: 200 * EDGES + DASHED * LANES }],
])('200 m of road, %s', (_, like, expected) => {
  const chunk = chunkOf(roadOf(40, like))
  chunk.build(0, 40)
  // A colour that was not painted has no entry, so the zeros let a row expect `yellow: 0`.
  const { road = 0, road2 = 0, line = 0, yellow = 0, walk = 0, curb = 0 } = painted(chunk.B)
  const found: Record<string, number> = { asphalt: road + road2, line, yellow, walk, curb }
  for (const [color, area] of Object.entries(expected)) expect(found[color]).toBeCloseTo(area, 1)
})

test('asphalt says where its lanes and joints are, and never so loudly that it shines', () => {
  const chunk = chunkOf(roadOf(40, { ow: 7 }))
  chunk.build(0, 40)
  const { p, c, e, nv } = chunk.B
  // The buffer holds colours in single precision, so the shades are rounded likewise; otherwise
  // the exact comparison below could miss them.
  const shades = [colors.road, colors.road2].map(([red]) => Math.fround(red))
  const corners = Array.from({ length: nv }, (_, k) => 3 * k).filter(at => shades.includes(c[at]))
  // One quad a segment, drawn as two triangles with six corners.
  expect(corners).toHaveLength(40 * 6)
  for (const at of corners) {
    expect(e![at] * ASPHALT.share).toBeCloseTo(p[at] - ASPHALT.zero, 3)
    // Joints lie at every tenth metre. A corner at 10 m leaves no remainder and carries a
    // segment's length; one at 5 m carries 0. Both segments that meet at a corner must agree on
    // this.
    expect(e![at + 1] * ASPHALT.share).toBeCloseTo(Math.round(-p[at + 2]) % 10 ? 0 : C.SEG, 3)
    expect(Math.max(...e!.subarray(at, at + 3))).toBeLessThan(0.0003)
  }
})

test('all there is to draw on real roads lies at real places, in small steps', () => {
  for (const seed of [1, 4]) {
    const world = city(seed)
    // Remembered before any chunk is built: drawing must not make the world grow, which the
    // comparison after the loop checks.
    const last = world.last()
    for (let ci = 0; ci < 10; ci++) {
      const chunk = createChunk(world, ci)
      const steps = chunk.buildSteps(() => {})
      expect(steps).toHaveLength(48)
      for (const step of steps.slice(0, 8)) step()
      for (const { p, n, nv } of [chunk.B, chunk.T, chunk.F, chunk.Dt]) {
        expect(p.subarray(0, nv * 3).every(Number.isFinite)).toBe(true)
        expect(n.subarray(0, nv * 3).every(Number.isFinite)).toBe(true)
      }
    }
    expect(world.last()).toBe(last)
  }
})

test('the land inside the neck of a scenic road is level and has no hole', () => {
  const world = roadFrom({ node: 'lc-r8c5', leg: 2, s: 20 }, { lite: true })
  toJunction(world)
  // The first neck of any kind, and the first that also has `under`. If the road has none, the
  // test fails on reading `neck.i`.
  for (const neck of [world.segs.find(s => s.flatR)!, world.segs.find(s => s.flatR && s.under)!]) {
    const chunk = chunkOf(world)
    chunk.build(neck.i - 10, neck.i + 18)
    // A triangle counts only if all its corners are higher than 0.1, so land that sinks below that
    // shows up as a hole.
    const level = triangles(chunk.B).filter(({ corners }) => corners.every(([, y]) => y > 0.1))
    for (let z = neck.z + 0.3; z < neck.z + 40; z += 1.3) {
      const f = world.frame(z, emptyFrame())
      for (let u = 10.1; u < 45; u += 1.7)
        expect(seenAt(level, f.x + f.rx * u, f.z + f.rz * u), `${z}, ${u}`).toBeDefined()
    }
  }
})

test('the road draws the stop line of a junction and leaves the rest to the junction', () => {
  const world = city(1)
  const { i0 } = world.inters[0]
  // The same chunk is built twice from scratch, with the stop line alone and with all six segments
  // of the junction: stop line, four of the square, far crosswalk. Equal vertex counts mean that
  // the other five added nothing.
  const [stopLine, all] = [1, 6].map(n => {
    const chunk = createChunk(world, Math.floor(i0 / 40))
    chunk.build(i0, i0 + n)
    return chunk.B.nv
  })
  // Without this, two empty chunks would pass as equal.
  expect(stopLine).toBeGreaterThan(0)
  expect(all).toBe(stopLine)
})

test('a junction is paved without a hole, whichever way the road goes on', () => {
  for (const way of ['S', 'R', 'L'] as const) {
    const world = city(2)
    const it = world.inters[0]
    world.turn(it, way)
    world.ensure(it.i0 + 60)
    const { plaza, stubs } = world.interScene(it)
    const chunk = chunkOf(world)
    chunk.build(it.i0 - 10, it.i0 + 30)
    // These must be set before the plaza is built: the cross street's asphalt reaches `crossW` to
    // both sides, and `crossMarks` decides whether its lines are drawn.
    Object.assign(chunk, {
      crossW: 19.94,
      crossMarks: false,
      terrainMask: terrainMask(world, stubs, chunk),
    })
    chunk.buildAll(plaza, 0)
    for (const stub of stubs) chunk.buildAll(stub, 0.02, 0, 10)
    // Things higher above the junction are left out, lest they cover a hole in the ground.
    const ground = triangles(chunk.B).filter(({ corners }) => corners.every(([, y]) => y < it.IF.y + 0.2))
    const { IF } = it
    for (let x = -29; x < 30; x += 2) {
      for (let y = -18; y < 50; y += 2) {
        // `x` goes to the right and `y` ahead, whose direction is (rz, -rx). With right at (1, 0),
        // a point 2 m ahead lies at z - 2.
        const at = [IF.x + IF.rx * x + IF.rz * y, IF.z + IF.rz * x - IF.rx * y] as const
        expect(seenAt(ground, ...at), `${way}: ${x}, ${y}`).toBeDefined()
      }
    }
  }
})
