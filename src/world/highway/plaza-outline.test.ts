/*
 * Checks the kerbs, lane centres, rumble bars and segment membership of a toll plaza against
 * positions worked out by hand.
 */
import { expect, test } from 'vitest'
import { PLAZA } from './plaza-outline'

// At 43 m the plaza is open by (14 + 58 - 43) / 58 = 0.5, so the right kerb stands halfway between
// 6.05 and 16.55, at 11.3.
test.each([
  [72, 0, 6.05, -6.05],
  [43, 0.5, 11.3, -11.3],
  [14, 1, 16.55, -16.55],
  [-9, 1, 16.55, -16.55],
  [-67, 0, 6.05, -6.05],
])('%i m before the barrier the plaza is open to %f', (d, flare, right, left) => {
  expect(PLAZA.flare(d)).toBeCloseTo(flare)
  expect(PLAZA.edgeR(d)).toBeCloseTo(right)
  expect(PLAZA.edgeL(d, -5.25)).toBeCloseTo(left)
})

test('outer lanes spread with the plaza, the road keeps its own', () => {
  const lanes = (d: number): number[] => PLAZA.LANES.map((_, j) => PLAZA.laneX(j, d))
  expect(lanes(0)).toEqual(PLAZA.LANES)
  expect(lanes(100)).toEqual([-3.5, 0, 3.5, -5.7, 5.7, -5.7, 5.7])
})

// 57.8 lies 0.2 m into the group that begins at 58, and 0.2 / 0.45 = 0.444; 57.4 falls in the gap
// between the first two bars.
test.each([
  [58, 0],
  [57.8, 0.444],
  [57.4, -1],
  [57.3, 0],
  [30, -1],
  [28, 0],
  [0, -1],
])('a wheel %f m before the barrier is at %f of a rumble bar', (d, across) => {
  expect(PLAZA.markAt(d)).toBeCloseTo(across, 2)
})

test('a plaza covers its own segments, and the link road until it has closed', () => {
  expect(PLAZA.covers({ z: 60, zb: 100, hw: 'wid' })).toBe(true)
  expect(PLAZA.covers({ z: 120, zb: 100 })).toBe(true)
  expect(PLAZA.covers({ z: 170, zb: 100 })).toBe(false)
  expect(PLAZA.covers({ z: 100 })).toBe(false)
  expect(PLAZA.covers(null)).toBe(false)
})
