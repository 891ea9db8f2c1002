/*
 * Takes the haulier's lasting record and his shift in one sweep.
 */
import { expect, test } from 'vitest'
import { whatHolds } from './sweep.fixture'

test('no damaged field of a haulier’s record or run holds its player', async () => {
  expect(await whatHolds('freight', /^(shift|career\.freight)\b/)).toEqual([])
})
