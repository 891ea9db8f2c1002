/*
 * Checks the horizon's pure shape functions over made-up land, then the ring that samples them
 * frame by frame. Angles follow the map's convention, so -π/2 looks towards positive y. The last
 * test drives a single skyline throughout, so each expectation builds on the position and sweep
 * left by the one before.
 */
import { type Mesh, Vector3 } from 'three'
import { expect, test, vi } from 'vitest'
import { createSkyline } from './skyline'
import { cityAt, hillAt, wetAt } from './skyline-shape'

const EAST = 0
const WEST = Math.PI
const HERE = { x: 0, y: 0, height: 0 }
const PLAIN = { terrain: () => 0, waterAt: () => null }

test('a city shows only in its own direction, or all around from inside', () => {
  const seen = (y: number, a: number) => cityAt([{ x: 0, y, k: 1 }], HERE, a)
  expect(seen(5000, -Math.PI / 2)).toBeGreaterThan(0.3)
  // Behind, just aside, and too far. At 5000 m a city's half width is atan(350 / 5000) = 0.07 rad,
  // so 0.1 rad misses even its soft edge.
  expect([seen(5000, Math.PI / 2), seen(5000, 0.1 - Math.PI / 2), seen(9100, -Math.PI / 2)]).toEqual([0, 0, 0])
  expect(seen(300, Math.PI / 2)).toBe(1)
})

test('mountains rise where the land has them, under a cap, and not for who stands as high', () => {
  const range = (top: number) => ({ ...PLAIN, terrain: (x: number) => (x > 2000 ? top : 0) })
  // At angle 0 the bare ridge is about 26 m, land of 300 m gives about 31, and 9000 m reaches the
  // cap of 38.
  const [ridge, hill, mountain] = [0, 300, 9000].map(top => hillAt(range(top), HERE, EAST, 0, 627))
  expect(ridge < hill && hill < mountain && mountain <= 38).toBe(true)
  expect(hillAt(range(300), HERE, WEST, 0, 627)).toBe(hillAt(PLAIN, HERE, WEST, 0, 627))
  expect(hillAt(range(300), { ...HERE, height: 300 }, EAST, 0, 627)).toBe(ridge)
})

// Water is sampled at 1300, 3100 and 5800 m. A shore at 5000 wets one of the three, which leaves
// 2/3 of the ridge, lowered again by 0.6 / 3.
test.each([
  [9000, 1],
  [5000, 0.8 * (2 / 3)],
  [1000, 0],
])('a sea that begins %i m away leaves %f of the ridge', (shore, share) => {
  const coast = { ...PLAIN, waterAt: (x: number) => x > shore }
  expect(hillAt(coast, HERE, EAST, wetAt(coast, HERE, EAST), 627)).toBeCloseTo(
    share * hillAt(PLAIN, HERE, EAST, 0, 627),
  )
})

test('the horizon is worked out at once after a jump, in twelve frames after 25 m, and never for a standing car', () => {
  const waterAt = vi.fn(() => null)
  const { node, update } = createSkyline({ terrain: x => Math.max(0, x / 20), waterAt }, [])
  const hills = (node.children[0] as Mesh).geometry.attributes.position as { version: number }
  let t = 0
  /** Directions that were looked at in each frame. */
  const frames = (n: number, x: number) =>
    Array.from({ length: n }, () => {
      waterAt.mockClear()
      update(new Vector3(x, 1, 0), ++t, { scale: 1, flat: 0, roadY: 0, night: 0, level: 0 })
      // Every direction asks for water at three distances.
      return waterAt.mock.calls.length / 3
    })
  expect(frames(2, 0)).toEqual([144, 0])
  expect(frames(1, 20)).toEqual([0])
  // The distance counts from where the last sweep began, at 0, and not from the stop at 20.
  expect(frames(14, 30)).toEqual([...Array(12).fill(12), 0, 0])
  expect(frames(1, 530)).toEqual([144])
  // A jump puts the drawn heights on their targets at once, so the frames after it find no gap and
  // upload nothing.
  const uploads = hills.version
  frames(5, 530)
  expect(hills.version).toBe(uploads)
})
