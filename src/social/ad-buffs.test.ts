/*
 * Follows the blessings that adverts earn from claim to payment, on plain career and shift
 * records. A claim without a shift is stored in the career, and starting or resuming a shift moves
 * it over. `settle` then pays by how far the totals have grown since. The last cases cover damaged
 * records and the totals of a taxi shift.
 */
import { expect, test } from 'vitest'
import type { Career, Shift, TaxiShift } from '../career/record'
import { activeKinds, claim, ensure, resumeShift, settle, shiftState, startShift, status, taxiTotals } from './ad-buffs'

const owner = (adBuff?: unknown) => ({ adBuff }) as Pick<Career, 'adBuff'>
const shift = (more = {}) => ({ kind: 'day', ...more }) as Shift
/**
 * Fixed days in a row, so the daily count starts afresh without the real clock.
 */
const TODAY = new Date(2026, 5, 1)
const TOMORROW = new Date(2026, 5, 2)

test('three adverts a day, and three shifts that wait', () => {
  const career = owner()
  // A refused claim has no mode and shows up as undefined.
  const ask = (now = TODAY) => claim(career, null, 'taxi', 'income', {}, now)?.mode
  expect([ask(), ask(), ask(), ask()]).toEqual(['stored', 'stored', 'stored', undefined])
  expect(status(career, null, 'taxi', 'income', TODAY)).toMatchObject({ left: 0, reason: 'daily' })
  expect(status(career, null, 'taxi', 'income', TOMORROW)).toMatchObject({ left: 3, stored: 3, reason: 'full' })
  const running = shift()
  // A full store doesn't matter to a running shift, as the blessing begins at once. The same kind
  // is then refused a second time, although views are left that day.
  expect(claim(career, running, 'taxi', 'income', { income: 100 }, TOMORROW)?.mode).toBe('now')
  expect(claim(career, running, 'taxi', 'income', { income: 100 }, TOMORROW)).toBeNull()
})

test.each([
  ['bus', 'tip'],
  ['freight', 'tip'],
  ['delivery', 'rescue'],
] as const)('%s has no use for %s', (career, id) => {
  expect(status(owner(), null, career, id).reason).toBe('na')
})

test('what waits begins with the shift, and is paid for what the shift earned since', () => {
  const career = owner({ day: 0, views: {}, stored: { income: 2, tip: 1 } })
  const running = shift()
  expect(startShift(career, running, 'taxi')).toEqual(['income', 'tip'])
  // One of each kind is used up; a kind that reaches zero loses its key.
  expect(career.adBuff?.stored).toEqual({ income: 1 })
  // Income is already active, so the one still stored stays for a later shift.
  expect(resumeShift(career, running, 'taxi', { income: 50 })).toEqual([])
  career.adBuff!.stored = { energy: 1 }
  expect(resumeShift(career, running, 'taxi', { energy: 30 })).toEqual(['energy'])
  // Income counts from zero, and 150.4 brings 15. Energy began at 30, so only the 50 since then
  // count and bring 10. A negative tip pays 0 and takes nothing from the total.
  expect(settle(running, { income: 150.4, tip: -5, energy: 80 })).toEqual({
    lines: [
      { id: 'income', name: '招财', amount: 15, saved: false },
      { id: 'energy', name: '节流', amount: 10, saved: true },
      { id: 'tip', name: '人缘', amount: 0, saved: false },
    ],
    total: 25,
  })
  expect(running.adBuff?.paid).toEqual({ income: 15, energy: 10, tip: 0 })
})

test('nothing is written where there are no blessings', () => {
  const [career, running] = [owner(), shift()]
  startShift(career, running, 'taxi')
  // Neither starting nor settling may leave an empty record behind.
  expect([settle(running, { income: 9 }).lines, running.adBuff, career.adBuff]).toEqual([[], undefined, undefined])
})

test('damaged records are mended', () => {
  // An unreadable day becomes 0, views are capped at 3, unknown kinds vanish and a list is no
  // store.
  expect(ensure(owner({ day: 'x', views: { income: 7.9, other: 2 }, stored: [] }))).toEqual({
    day: 0,
    views: { income: 3 },
    stored: {},
  })
  const running = shift({
    adBuff: { active: { income: { snap: -1 }, tip: { snap: 5 }, other: { snap: 1 } }, told: true },
  })
  // A negative snapshot drops its blessing, since growth can't be measured from it.
  expect(shiftState(running)).toEqual({ active: { tip: { snap: 5 } }, told: true })
  expect(activeKinds(running)).toEqual(['tip'])
})

test('a rescue on the road counts as rescue, not as fuel', () => {
  const today = { gross: 200, comm: 20, tips: 8, energy: 90, tow: 50 }
  // Income is 200 less 20. Of the energy, 30 moves to rescue: 90 becomes 60, and the tow's 50
  // becomes 80.
  expect(taxiTotals({ today, energy: { rescueMinor: 300 } } as unknown as TaxiShift)).toEqual({
    income: 180,
    tip: 8,
    energy: 60,
    rescue: 80,
  })
})
