/*
 * Checks fares against totals worked out by hand for the old and the newer fare rules, and the
 * hourly factor on and around its borders.
 */
import { expect, test } from 'vitest'
import type { FareSnapshot } from '../types'
import { surgeAt, taxiFare } from './fare'

const v2: Partial<FareSnapshot> = { fareVersion: 2 }
const rushInRain = { surge: 1.4, rain: 1.2 }

// At 0.5 a minute the 5 km rows cost 33 before factors: 15 + 3 × 4 + 12 × 0.5. The old long ride
// goes 55.44 → 55.4, then × 1.8 → 99.7; rounded once it would be 99.8.
test.each([
  ['nothing extra', 0.5, 1, 1, v2, 15.5],
  ['factors that add up', 5, 12, 1, { ...v2, ...rushInRain }, 52.8],
  ['factors that multiply in old orders', 5, 12, 1, rushInRain, 55.4],
  ['a long ride', 5, 12, 1, { ...v2, ...rushInRain, big: true }, 62.7],
  ['a long old ride, rounded twice', 5, 12, 1, { ...rushInRain, big: true }, 99.7],
  ['dearer minutes', 5, 12, 1, { fareVersion: 3, ...rushInRain }, 63],
  ['a group', 5, 12, 1.8, { ...v2, serviceMultiplier: 1.2 }, 71.3],
  ['a group that old orders ignore', 5, 12, 1.8, { serviceMultiplier: 1.2 }, 59.4],
])('a fare with %s', (_, km, mins, mult, ride, yuan) => {
  expect(taxiFare(km, mins, { mult }, ride)).toBe(yuan)
})

test('the hours that cost more', () => {
  expect([6.99, 7, 9.5, 17, 19.49, 19.5, 23, 4.99, 5].map(surgeAt)).toEqual([1, 1.4, 1, 1.4, 1.4, 1, 1.2, 1.2, 1])
})
