/*
 * Checks the steps from growth to level and tier, and what the garage makes of them.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import { CARS, carAccess, carById, topKmh } from '../garage/cars'
import { growOf, level } from './tiers'

// NaN meets no need, so the index of -1 is raised to 0. 5000 lies beyond the last need, so no next
// level is left and hi is null.
it.each([
  [Number.NaN, [0, 0, '铜牌车主 Ⅰ', 0, 1]],
  [3.9, [2, 0, '铜牌车主 Ⅲ', 2, 4]],
  [4, [3, 1, '银牌车主 Ⅰ', 4, 8]],
  [5000, [17, 5, '星耀车主 Ⅲ', 1000, null]],
])('growth %f gives its level', (growth, expected) => {
  const { i, t, name, lo, hi } = level(growth)
  expect([i, t, name, lo, hi]).toEqual(expected)
})

it('an old career has grown by one for each trip', () => {
  const careers = [{ grow: 3, trips: 12 }, { grow: Number.NaN, trips: 12 }, {}, undefined]
  expect(careers.map(growOf)).toEqual([3, 12, 0, 0])
})

it('the garage names true top speeds and knows who may buy', () => {
  expect(CARS.map(topKmh)).toEqual([94, 113, 123, 137, 112, 110, 124, 130])
  expect(carById('c99').id).toBe('c1')
  const access = (grow: number) => CARS.filter(car => carAccess(car, { grow } as Career).allowed).length
  // Growth 80 is level index 9 and so tier 3, where the eighth car opens; 79 is still tier 2.
  expect([access(0), access(79), access(80)]).toEqual([7, 7, 8])
  expect(carAccess(carById('c8'))).toEqual({ allowed: false, minTier: 3, tierName: '白金车主' })
})
