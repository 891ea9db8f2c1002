/*
 * Pins the daily challenge of two dates to fixed values, and checks what a shift leaves after its
 * costs.
 */
import { expect, test } from 'vitest'
import { netOf, newToday } from '../career/today'
import { dailyOf, kindText } from './daily'

test('a date gives every player the same challenge', () => {
  expect(dailyOf(20261220)).toEqual({ key: 20261220, seed: 998356299, start: 420, name: '早高峰' })
  expect(dailyOf(20270101)).toEqual({ key: 20270101, seed: 821705599, start: 1020, name: '晚高峰' })
  expect(kindText({ kind: 'daily', daily: dailyOf(20270101) })).toBe('今日挑战 · 1月1日晚高峰')
})

test('what a shift brings home counts what it cost, also what only some shifts have', () => {
  const today = newToday([])
  expect(netOf(today)).toBe(0)
  // 100 - 10 + 5 - 150 gives -55, so meterCost and grow stay out of the sum.
  expect(netOf({ ...today, gross: 100, comm: 10, tips: 5, hotel: 150, meterCost: 40, grow: 3 })).toBe(-55)
})
