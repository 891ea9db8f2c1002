/*
 * Checks which values count as readable or newer versions, how raise treats what a save holds, and
 * which stored fields lift a save to version 9.
 */
import { expect, test } from 'vitest'
import { saveVersion } from './save-version'

test('only known versions are read, and a newer one is told apart from a damaged one', () => {
  for (const v of [undefined, 1, 2, 3, 9]) expect(saveVersion.readable(v)).toBe(true)
  for (const v of [0, 10, 3.5, '3', null]) expect(saveVersion.readable(v)).toBe(false)
  for (const v of [9.5, 10, 1e9]) expect(saveVersion.newer(v)).toBe(true)
  for (const v of [Number.POSITIVE_INFINITY, Number.NaN, '10', 9]) expect(saveVersion.newer(v)).toBe(false)
})

// A writable version is not lowered: 9 stays 9 when raised to 4, while 2 and '7' are not writable
// and are replaced.
test.each([
  [{ v: 9 }, 4, 9],
  [{ v: 2 }, 4, 4],
  [{ v: '7' }, 4, 4],
])('%j raised to %i becomes %i', (save, to, v) => {
  saveVersion.raise(save, to)
  expect(save.v).toBe(v)
})

test('an unknown version can not be raised to', () => {
  expect(() => saveVersion.raise({ v: 3 }, 10)).toThrow('未知存档版本 10')
})

// Only undefined counts as absent, so a meterCost of 0 raises the save and a priceK of undefined
// does not.
test.each([
  [{ career: { homeEstate: { mortgage: { principalMinor: 165000 } } }, shift: null }, 9],
  [{ career: { homeEstate: { mortgage: { principalMinor: 150000 } } }, shift: {} }, 3],
  [{ shift: { today: { meterCost: 0 } } }, 9],
  [{ shift: { energy: { profile: { priceK: undefined } } } }, 3],
  [{ shift: { delivery: { priceK: 1.1 } } }, 9],
])('what pays today’s prices needs the newest version: %j', (content, v) => {
  const save = { v: 3, ...content }
  saveVersion.raisePriceVersion(save)
  expect(save.v).toBe(v)
})
