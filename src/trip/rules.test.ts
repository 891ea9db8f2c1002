/*
 * Follows road trips through the save: departure and its price, tolls and settlement, renewal,
 * repair after damage, and the weather on the way. `departed` supplies a save whose shift is
 * already under way; the journey functions change that shift in place, then `settle` closes it and
 * writes cash, ledger, totals and footprint. The order counts, because a renewal needs an expired
 * receipt and recovery acts on what `inspect` refuses. Expected amounts mix yuan (cash, ledger,
 * the day's costs) with minor units of 0.1 yuan (tolls, receipt, totals).
 */
import { expect, test } from 'vitest'
import type { Save, TripShift } from '../career/record'
import { newGame } from '../shell/save/defaults'
import { parseSave } from '../shell/save/parse'
import { rainOf, snowCoverOf, snowOf } from '../sim/weather-plan'
import { check, renew, renewCheck, start } from './departure'
import { inspect, recoverable } from './inspect'
import { arrive, tollEnter, tollPay } from './journey'
import { defaults } from './options'
import { recover, settle } from './settle'
import { departed } from './traveller.fixture'
import { weatherWindow } from './weather'

const wish = (weather: string, traffic: string) => ({ ...defaults({}), weather, traffic })

test('the first trip is free; later ones take the money, or say what is missing and change nothing', () => {
  const { save } = departed({ weather: 'storm', traffic: 'empty' })
  expect([save.career.cash, save.v]).toEqual([newGame().career.cash, 8])
  settle(save)
  // Clear weather in rush traffic costs ¥73, so this is one minor unit short.
  save.career.cash = 72.9
  const before = JSON.stringify(save)
  expect(() => start(save, wish('clear', 'rush'), 1)).toThrow('钱不够，差 ¥0.1。')
  // As origin `normalize` takes only home or the last stop, and the first trip ended without an
  // arrival in haizhou.
  expect(() => start(save, { ...wish('fate', 'rush'), origin: 'haizhou' }, 1)).toThrow('出发选项无法识别')
  expect(JSON.stringify(save)).toBe(before)
  // This choice costs nothing, so even a debt of ¥5 does not stop the departure.
  expect(check({ ...save, career: { ...save.career, cash: -5 } }, wish('fate', 'rush')).ok).toBe(true)
  save.career.cash = 73
  start(save, wish('clear', 'rush'), 1)
  // The ledger holds 73 and no more, since the free first trip added nothing.
  expect([save.career.cash, save.career.led!.sp.trip]).toEqual([0, 73])
})

// Costs are in yuan, totals in minor units. Second row: 12.5 + 20 + 33 + 3 + 22 = 90.5 yuan, or
// 905, and 210 of tolls make 1115. Third row: 35 + 210 - 300 = -55.
test.each([
  [{}, 210],
  [{ energy: 12.5, fines: 20, repair: 33, store: 3, tow: 22 }, 1115],
  [{ energy: 3.5, bk: { ins: 30 } }, -55],
])('cash, ledger and totals agree with the receipt: %o', (today, total) => {
  const { save, shift } = departed()
  const { cash, days } = save.career
  Object.assign(shift.today, today)
  tollEnter(shift, 'linhai:hw')
  tollEnter(shift, 'haijiang:hw')
  // A motorway entered again in the same open passage is not listed twice, so 210 covers two
  // motorways, not three.
  tollEnter(shift, 'linhai:hw')
  const receipt = settle(save)
  const { career } = parseSave(JSON.stringify(save))
  expect([receipt.lateToll, receipt.spentMinor, career.trip!.totals.spentMinor]).toEqual([210, total, total])
  // A negative total pays out: -55 raises the cash by ¥5.5.
  expect([career.cash, career.led!.sp.trip, career.days]).toEqual([cash - total / 10, total / 10, days])
  // `settle` has closed the open passage, so nothing is left to pay.
  expect([tollPay(shift), inspect(save).ok]).toEqual([null, true])
})

test('only a ticket that ran out is renewed: in the last city, at the hour where it ended', () => {
  const { save, shift } = departed({ weather: 'fate', traffic: 'rush' })
  arrive(shift, 'haizhou', ['linhai:hw'])
  // Moved on after the arrival, so that the hour of the end differs from the hour kept in the
  // milestone.
  shift.clock = 2475
  expect(settle(save, { expired: true }).newCities).toEqual(['linchuan', 'haizhou'])
  const next = renew(save, 2)
  expect([next.start, next.trip.runId, next.trip.milestone.city]).toEqual([2475, 'trip-2', 'haizhou'])
  expect(renewCheck(save)).toMatchObject({ code: 'ACTIVE_SHIFT' })
  // Haizhou entered the footprint with the first settlement, so ending there again adds no city.
  expect(settle(save).newCities).toEqual([])
  expect(renewCheck(save)).toMatchObject({ code: 'RENEW' })
})

type Damage = (record: NonNullable<Save['career']['trip']>, shift: TripShift) => unknown

// The flag tells whether the career's trip record must go too; damage to the shift alone leaves
// it. 'constructor' is a name that plain objects inherit, so a careless lookup would find it.
// Passage ids count from 1, which rules out 'trip-1-0'.
test.each<[string, boolean, Damage]>([
  ['旅程记录无法识别', true, record => Object.assign(record, { more: 1 })],
  ['旅程足迹超出记录', true, record => Object.assign(record.totals, { trips: 2 })],
  ['旅程小票无法识别', true, record => Object.assign(record, { lastReceipt: {} })],
  ['旅程进度无法识别', false, (_, shift) => Object.assign(shift, { trip: null })],
  ['旅程车辆无法识别', false, (_, { trip }) => Object.assign(trip, { car: 'constructor' })],
  ['旅程价格无法识别', false, (_, { trip }) => trip.price.payMinor++],
  ['旅程里程无法识别', false, (_, { trip }) => trip.milestone.km++],
  [
    '旅程过路费无法识别',
    false,
    (_, { trip }) => Object.assign(trip.toll, { open: { id: 'trip-1-0', roads: ['linhai:hw'] } }),
  ],
  ['旅程足迹无法识别', false, (_, { trip }) => trip.visited.cities.pop()],
  ['旅程费用无法识别', false, (_, { today }) => Object.assign(today, { fines: 'x' })],
  ['旅程费用无法识别', false, (_, { today }) => Object.assign(today, { bk: { ins: -1 } })],
  ['旅程钟点无法识别', false, (_, shift) => shift.clock--],
])('%s: the trip can be ended, and a sound record stays', (reason, cleared, damage) => {
  const { save, shift } = departed()
  damage(save.career.trip!, shift)
  expect(inspect(save)).toEqual({ ok: false, code: 'TRIP_INVALID', reason })
  expect(recover(save)).toEqual({ ended: true, cleared })
  expect([save.shift, !save.career.trip]).toEqual([null, cleared])
})

test('what a newer game wrote is never ended', () => {
  const { save, shift } = departed()
  // One above SCHEMA.
  shift.trip.schemaVersion = 2
  expect([inspect(save), recoverable(save)]).toMatchObject([{ code: 'TRIP_FUTURE' }, false])
})

test('bought rain and snow fall from the first minute to the last', () => {
  for (const [weather, strength] of [['drizzle', rainOf] as const, ['snow', snowOf] as const]) {
    const { rain, start } = departed({ weather }).shift
    expect([strength(rain, start), strength(rain, start + 1500)]).toEqual([1, 1])
  }
})

test.each(['fate', 'changeable'])('%s: no window cuts a fall short or begins in the middle of one', weather => {
  for (let seed = 0; seed < 40; seed++) {
    const { trip, start } = departed({ weather }, seed).shift
    // The loop steps by `now = next`; asking at `now.to` must already give the following window.
    for (let now = weatherWindow(trip, start, start); now.to < start + 1500; ) {
      const next = weatherWindow(trip, start, now.to)
      expect([next.index, next.from]).toEqual([now.index + 1, now.to])
      // Both plans must be dry at the border, with no snow left lying, or the change of window
      // would show.
      for (const { plan } of [now, next]) expect(rainOf(plan, now.to) + snowCoverOf(plan, now.to)).toBe(0)
      if (weather === 'changeable') expect(next.kind).not.toBe(now.kind)
      now = next
    }
  }
})
