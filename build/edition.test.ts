/*
 * Checks that a wrong channel or profile stops the build with a message that names what is wrong.
 */
import { expect, test } from 'vitest'
import { checkProfile, edition } from './edition'

test('an unknown channel stops the build with the list of the four', () => {
  expect(() => edition({ CHANNEL: 'pim' })).toThrow('oxa, nembla, pimbo, sorvik')
})

// A misspelt field, a text for a number, an incomplete build and a list.
test.each([
  [{ initialCsah: 5 }, 'initialCsah'],
  [{ vehiclePrice: '300' }, 'vehiclePrice'],
  [{ build: { date: 1 } }, 'build'],
  [[], 'JSON object'],
])('the profile %j stops the build', (profile, named) => {
  expect(() => checkProfile(profile)).toThrow(named)
})
