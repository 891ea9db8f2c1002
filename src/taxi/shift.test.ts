/*
 * Begins shifts of the three kinds on fresh careers and checks both what `beginTaxiShift` returns
 * and the counters it raises in the career passed in. `begin` hands back the two together, since
 * the checks need the very career that was used. The date is passed in each time, so the real
 * calendar has no say.
 */
import { expect, test } from 'vitest'
import { rng } from '../core/random'
import { newGame } from '../shell/save/defaults'
import { beginTaxiShift, headStart } from './shift'

const TODAY = 20261226

function begin(kind: 'day' | 'night' | 'daily', key?: number) {
  const { career } = newGame()
  return { career, shift: beginTaxiShift(kind, career, rng(1), key, TODAY) }
}

test.each([
  ['day', 420, 1020, 1.1],
  ['night', 1080, 1680, 1.1],
] as const)('a %s shift lasts ten hours', (kind, start, end, priceK) => {
  const { career, shift } = begin(kind)
  expect(shift).toMatchObject({ day: 1, kind, clock: start, start, end, priceK, bridgeVersion: 1, tunnelVersion: 4 })
  expect(shift).not.toHaveProperty('daily')
  expect(shift.today.tasks).toHaveLength(3)
  expect([career.days, career.taxiShifts]).toEqual([1, 1])
})

test("everyone drives the same challenge, and it doesn't count as a shift", () => {
  const first = begin('daily')
  const { career } = newGame()
  // Charm and random stream both differ from those of the first shift, so equality shows that
  // neither reaches a challenge.
  const second = beginTaxiShift('daily', { ...career, charm: 'rainbell' }, rng(2), undefined, TODAY)
  expect(second).toEqual(first.shift)
  expect(second.end - second.start).toBe(240)
  expect(second).toMatchObject({ priceK: 1, daily: { key: TODAY, h0: second.start / 60, n: 0, e: 0, today: true } })
  expect([first.career.days, first.career.taxiShifts]).toEqual([1, 0])
})

test('a family that reached its goal cheers the driver on, but not in a challenge', () => {
  const { career, shift } = begin('day')
  expect(headStart(career, shift)).toBe(0)
  career.fam.full = true
  expect([headStart(career, shift), headStart(career, begin('daily').shift)]).toEqual([2, 0])
})

// Day 99 of month 12 and NaN are no dates, so `validKey` turns them down and today's key is used;
// a valid key of another day stays and gives `today: false`.
test.each([
  [20261201, 20261201, false],
  [TODAY, TODAY, true],
  [20261299, TODAY, true],
  [Number.NaN, TODAY, true],
])('the challenge of date %i is that of %i', (key, date, today) => {
  expect(begin('daily', key).shift.daily).toMatchObject({ key: date, today })
})
