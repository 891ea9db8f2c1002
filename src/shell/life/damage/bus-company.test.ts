import { expect, test } from 'vitest'
import { PATIENCE, whatHolds } from './sweep.fixture'

test('no damaged field of a bus company holds its player', PATIENCE, async () => {
  expect(await whatHolds('bus', /^career\.bus\b/)).toEqual([])
})
