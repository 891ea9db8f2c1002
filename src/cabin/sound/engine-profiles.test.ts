/*
 * Pins the playback rate of the family car's engine on both sides of its gear changes and at its
 * cap, and the profile used for unknown vehicles.
 */
import { expect, test } from 'vitest'
import { type Combustion, engineRate, profileOf } from './engine-profiles'

const family = profileOf('c1') as Combustion

test.each([
  ['at rest', 0, 0, 1],
  ['at rest with the pedal down', 0, 1, 1.169],
  ['still idling', 1.9, 0, 1.032],
  ['in first gear', 2, 0, 0.832],
  ['at the end of first gear', 17.9, 0, 1.286],
  ['in second gear', 18, 0, 1.006],
  ['faster than any car', 300, 0, 2.8],
])('the engine turns %s', (_, kmh, throttle, rate) => {
  expect(engineRate(family, kmh, throttle)).toBeCloseTo(rate, 3)
})

test('an unknown vehicle sounds like the family car', () => {
  // "constructor" is a name that plain objects inherit, so a bare index into the table would find
  // a function here.
  expect(profileOf('constructor')).toBe(family)
  expect(profileOf(undefined)).toBe(family)
})
