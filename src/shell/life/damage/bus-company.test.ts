/*
 * Sweeps the bus career's record alone, beside a shift under way.
 */
import { expect, test } from 'vitest'
import { whatHolds } from './sweep.fixture'

test('no damaged field of a bus company holds its player', async () => {
  expect(await whatHolds('bus', /^career\.bus\b/)).toEqual([])
})
