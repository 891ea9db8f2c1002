import { expect, test } from 'vitest'
import { PATIENCE, whatHolds } from './sweep.fixture'

test('no damaged field of a rider’s record or shift holds its player', PATIENCE, async () => {
  expect(await whatHolds('delivery', /^(shift|career\.delivery)\b/)).toEqual([])
})
