/*
 * Checks which lamps a driver is given for his growth, and how the perks of a tier read.
 */
import { expect, test } from 'vitest'
import { newGame } from '../../shell/save/defaults'
import { lvGifts, tPerks } from './tier-perks'

// Growth 1000 is tier 5 and growth 5 is tier 1. A lamp that is owned already is not given again.
test.each([
  [0, ['none'], 0, ['none'], 0],
  [1000, ['none', 'blue'], 0, ['none', 'blue', 'ag', 'au', 'pt', 'dia', 'xing'], 5],
  // The family has spoken of a higher tier than that of the missing lamp.
  [1000, ['ag', 'au', 'dia', 'xing'], 5, ['ag', 'au', 'dia', 'xing', 'pt'], 5],
  [5, ['none', 'ag'], 0, ['none', 'ag'], 0],
])('a driver with growth %d who owns %o', (grow, glows, lvNew, owned, told) => {
  const career = { ...newGame().career, grow, glows, lvNew }
  lvGifts(career)
  expect([career.glows, career.lvNew]).toEqual([owned, told])
})

test('perks are told with the lamp of the tier', () => {
  expect(tPerks(0)).toBe('每班高速单最多 1 单')
  expect(tPerks(5)).toMatch(/星耀车主，车库里多一盏星耀蓝氛围灯$/)
})
