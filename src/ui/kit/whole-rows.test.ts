import { expect, test } from 'vitest'
import { wholeAbove, wholeBelow } from './whole-rows'

const rows = [0, 50, 100].map(top => ({ top, bottom: top + 45 }))

test.each([
  ['two whole rows', 0, 98, [0, 98]],
  ['the one between two that are cut', 20, 120, [45, 100]],
  ['two halves', 20, 80, [45, 50]],
])('%s', (_, from, to, edges) => {
  expect([wholeBelow(rows, from), wholeAbove(rows, to)]).toEqual(edges)
})
