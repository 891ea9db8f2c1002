/*
 * Checks how ground is cut away around roads by measuring the area that is left. Most cases send
 * one large triangle through a mask and compare the remainder with a figure worked out by hand.
 * The slope test instead draws through a chunk that carries the mask and measures what was
 * painted. The last test compares only signatures, without cutting anything.
 */
import { expect, test } from 'vitest'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import type { Point } from '../geometry'
import { colors } from '../look/colors'
import { Chunk } from './chunk'
import { painted, roadOf } from './ground.fixture'
import { type TerrainMask, terrainMask } from './terrain-mask'

const ORIGIN = new Chunk([0, 0, 0])

/** m² of a polygon seen from above. */
function area(points: readonly Point[]): number {
  // Sums the cross products of neighbouring corners, which gives twice the area with a sign that
  // depends on the winding; the sign is dropped at the end.
  let twice = 0
  points.forEach(([x, , z], i) => {
    const [nextX, , nextZ] = points[(i + 1) % points.length]
    twice += x * nextZ - nextX * z
  })
  return Math.abs(twice) / 2
}

/** What is left of 4000 m² of ground at height `y` that lie across a road of 19.5 m. */
function left(y: number, mask: TerrainMask): number {
  const triangle: Point[] = [
    [-100, y, 0],
    [100, y, 0],
    [100, y, -40],
  ]
  // Adding up is right only because the pieces do not overlap: each plane splits off what lies
  // beyond it and passes on the rest.
  return mask(triangle).reduce((sum, piece) => sum + area(piece), 0)
}

const road = (n = 40): World => roadOf(n)

test('ground makes way for a road that it would cover, not for one that lies higher', () => {
  const mask = terrainMask(road(), [road(1)], ORIGIN)
  const under = terrainMask(road(), [road(1)], ORIGIN, true)
  // The triangle's depth grows evenly from 0 to 40 m and is 20 m at the centre line, so the road
  // takes 19.5 * 20 = 390 m² and leaves 3610.
  const cut = 4000 - 19.5 * 20
  expect(left(0.1, mask)).toBeCloseTo(cut, 3)
  // The mask tolerates 0.025 m: ground 0.02 below the road still goes, ground 0.03 below stays
  // unless `under` is set.
  expect(left(-0.02, mask)).toBeCloseTo(cut, 3)
  expect(left(-0.03, mask)).toBeCloseTo(4000, 3)
  expect(left(-0.03, under)).toBeCloseTo(cut, 3)
  // The road meets the tip of a triangle whose chunk counts from elsewhere.
  expect(left(0.1, terrainMask(road(), [road(1)], new Chunk([100, 0, 0])))).toBeCloseTo(4000 - 9.75 ** 2 / 10, 3)
})

test('only roads around the scenery take part, and none that stands for a missing one', () => {
  // Without branches the box around their starts is empty, so not even the main road is near.
  expect(left(0.1, terrainMask(road(), [], ORIGIN))).toBeCloseTo(4000, 3)
  const far = roadOf(1, { X: 400 })
  expect(left(0.1, terrainMask(road(), [far], ORIGIN))).toBeCloseTo(4000, 3)
  expect(left(0.1, terrainMask(roadOf(40, { dead: true }), [roadOf(1, { dead: true })], ORIGIN))).toBeCloseTo(4000, 3)
})

test('the slope at the edge of a road stays, also where two scenes hold a copy of that road', () => {
  const world = roadOf(4)
  const slope = (own?: Segment): number => {
    const chunk = Object.assign(new Chunk([0, 0, 0]), { world })
    // The main road and the branch are separate objects with equal fields, so the slope's own road
    // has to be recognised by its shape. By identity alone, the branch's copy would still cut the
    // slope's upper part.
    chunk.terrainMask = terrainMask(world, [roadOf(4)], ORIGIN, true)
    chunk.slope(5, 10, 6, 0, 7, -0.1, colors.grass2, own)
    return painted(chunk.B).grass2 ?? 0
  }
  expect(slope()).toBeCloseTo(0, 5)
  expect(slope(world.segs[1])).toBeCloseTo(5, 5)
})

test('two masks are equal when their roads are', () => {
  const signature = (like: Partial<Segment>) => terrainMask(roadOf(5, like), [road(1)], ORIGIN).signature()
  // `i` and `sp` do not shape a road's footprint and stay out of the signature.
  expect(signature({})).toBe(signature({ i: 9, sp: [] }))
  for (const change of [{ ow: 7 }, { th: 0.1 }, { y2: 1 }, { X: 2 }]) expect(signature(change)).not.toBe(signature({}))
})
