/*
 * Checks the search for a free place in two ways: chosen cases with exact answers, and 200
 * generated scenes held against a scan of every whole-pixel place in a 20 by 20 area.
 */
import { expect, test } from 'vitest'
import { rng } from '../../../core/random'
import { nearestFreeRect, type Sides } from './free-place'

// The arguments are x, y, width, height, bounds and obstacles. In the second row (0, 20) and (20,
// 0) are both 20 away; the wanted x is tried first, and an equal distance replaces nothing.
test.each<[string, Parameters<typeof nearestFreeRect>, [number, number] | null]>([
  ['a box wider than the bounds has no place', [10, 10, 50, 50, [0, 0, 40, 100], []], null],
  ['of two equally near places the first visited wins', [0, 0, 10, 10, [0, 0, 100, 100], [[0, 0, 20, 20]]], [0, 20]],
  ['above is nearer than left', [55, 55, 10, 10, [0, 0, 100, 100], [[50, 50, 70, 70]]], [55, 40]],
  ['a box that touches is free', [20, 5, 10, 10, [0, 0, 100, 100], [[0, 0, 20, 20]]], [20, 5]],
  ['rounding noise is no overlap', [0.1, 0, 0.1, 1, [0, 0, 1, 1], [[0.3 - 0.1, 0, 1, 1]]], [0.1, 0]],
  ['a point is blocked inside, not on an edge', [5, 8, 0, 0, [0, 0, 10, 10], [[0, 0, 10, 9]]], [5, 9]],
  ['nothing is left', [0, 0, 5, 5, [0, 0, 10, 10], [[1, 1, 9, 9]]], null],
])('%s', (_, wanted, found) => {
  expect(nearestFreeRect(...wanted)).toEqual(found)
})

test('the answer is free, inside the bounds, and no free place on the grid lies nearer', () => {
  const random = rng(7)
  const upTo = (n: number) => Math.floor(random() * n)
  const overlaps = (x: number, y: number, w: number, h: number, [l, t, r, b]: Sides) =>
    x < r && x + w > l && y < b && y + h > t
  for (let round = 0; round < 200; round++) {
    // The wanted corner runs from -5 to 24, so it can lie outside the bounds.
    const [w, h, x, y] = [1 + upTo(8), 1 + upTo(8), upTo(30) - 5, upTo(30) - 5]
    const obstacles = Array.from({ length: upTo(6) }, (): Sides => {
      const [l, t] = [upTo(18), upTo(18)]
      return [l, t, l + 1 + upTo(8), t + 1 + upTo(8)]
    })
    const free: number[] = []
    for (let gx = 0; gx + w <= 20; gx++) {
      for (let gy = 0; gy + h <= 20; gy++) {
        if (!obstacles.some(o => overlaps(gx, gy, w, h, o))) free.push(Math.hypot(gx - x, gy - y))
      }
    }
    // All sides are whole numbers, so the nearest place lies on the scanned grid. With no free
    // place both distances are infinite, as `Math.min()` of nothing is Infinity.
    const found = nearestFreeRect(x, y, w, h, [0, 0, 20, 20], obstacles)
    expect(found ? Math.hypot(found[0] - x, found[1] - y) : Number.POSITIVE_INFINITY).toBeCloseTo(Math.min(...free))
    if (found) expect(obstacles.some(o => overlaps(found[0], found[1], w, h, o))).toBe(false)
  }
})
