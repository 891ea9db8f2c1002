/*
 * Checks that both edges move inward to uncut rows, and whether a row remains between them.
 */
import { expect, test } from 'vitest'
import { holdsRow, wholeAbove, wholeBelow } from './whole-rows'

/**
 * Rows span 0–45, 50–95 and 100–145, with gaps of 5 px.
 */
const rows = [0, 50, 100].map(top => ({ top, bottom: top + 45 }))

test.each([
  ['two whole rows', 0, 98, [0, 98], true],
  ['the one between two that are cut', 20, 120, [45, 100], true],
  ['two halves', 20, 80, [45, 50], false],
])('%s', (_, from, to, [first, last], isHeld) => {
  expect([wholeBelow(rows, from), wholeAbove(rows, to)]).toEqual([first, last])
  expect(holdsRow(rows, first!, last!)).toBe(isHeld)
})
