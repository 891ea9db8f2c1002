/*
 * Takes the rider's shift and his lasting record in one sweep.
 */
import { expect, test } from 'vitest'
import { whatHolds } from './sweep.fixture'

test('no damaged field of a rider’s record or shift holds its player', async () => {
  expect(await whatHolds('delivery', /^(shift|career\.delivery)\b/)).toEqual([])
})
