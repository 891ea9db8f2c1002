/*
 * Sweeps the whole shift once part of the run is served.
 */
import { expect, test } from 'vitest'
import { whatHolds } from './sweep.fixture'

test('no damaged field of a bus run holds its player', async () => {
  expect(await whatHolds('bus', /^shift\b/)).toEqual([])
})
