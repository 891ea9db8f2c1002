/*
 * Checks what settling a shift does to the career, the save and the receipt. `begun` prepares a
 * save with a shift in progress and `settled` also closes it, handing back the same career object
 * that the settlement changed. Since a settlement removes the shift, tests with several runs begin
 * a new one on the same save each time. The expected sums mostly start from `DAY`, whose net is
 * 200 - 20 + 12.5 - 7.5 = 185.
 */
import { expect, test } from 'vitest'
import type { Career, Save, TaxiShift, Today } from '../career/record'
import { netOf } from '../career/today'
import { newGame } from '../shell/save/defaults'
import { settleTaxi } from './settlement'
import { beginTaxiShift } from './shift'

/**
 * The ratings straddle the limit of a good ride: 5 and 4.5 count, 3 doesn't. The distance has two
 * decimals to show the rounding to 12.3.
 */
const DAY = { gross: 200, comm: 20, tips: 12.5, energy: 7.5, trips: 3, stars: [5, 4.5, 3], km: 12.34, grow: 1 }

/**
 * What a test changes from the usual start. `career` and `shift` are laid over the defaults field
 * by field, but `today` takes the place of `DAY` as a whole.
 */
interface Begun {
  kind?: TaxiShift['kind']
  career?: Partial<Career>
  shift?: Partial<TaxiShift>
  today?: Partial<Today>
}

/**
 * A test that passes its own `today` must spread `DAY` to keep the usual figures; otherwise there
 * are no trips and no fares. The assignment is shallow, so a given `taxiMap` replaces any other.
 */
function begun({ kind = 'day', career = {}, shift = {}, today = DAY }: Begun): Save {
  const save = newGame()
  Object.assign(save.career, { cash: 100 }, career)
  save.shift = Object.assign(
    beginTaxiShift(kind, save.career, () => 0.5),
    shift,
  )
  Object.assign(save.shift.today, today)
  return save
}

const settled = (parts: Begun) => {
  // `career` is read before the settlement but is the same object, so the tests see its changed
  // state.
  const save = begun(parts)
  return { save, career: save.career, summary: settleTaxi(save)! }
}

test('what a shift earned is in the savings, the ledger and the counts', () => {
  const { save, career, summary } = settled({ today: { ...DAY, bonus: 4.2, bk: { king: 4.2 }, tow: 22 } })
  // 185 plus the bonus of 4.2, less 22 for towing. Added to the 100 in hand it makes 267.2.
  const net = 167.2
  expect(summary).toMatchObject({ net, trips: 3, beat: false, newTitle: true, hotelCity: '' })
  expect(career).toMatchObject({ cash: 267.2, net, km: 12.3, stN: 3, stGood: 2, trips: 3, grow: 1 })
  expect(career.led).toMatchObject({
    shifts: 1,
    gross: 200,
    comm: 20,
    tips: 12.5,
    energy: 7.5,
    tow: 22,
    bonus: 4.2,
    net,
  })
  // The source of the bonus is booked beside the total, not in place of it.
  expect(career.led!.bk.king).toBe(4.2)
  expect(career.best).toMatchObject({ net, trips: 3 })
  expect(career.fam).toMatchObject({ day: 1, got: net })
  expect(save.shift).toBeNull()
})

test('sums of tenths stay tenths', () => {
  const save = begun({ career: { cash: 0.1 } })
  // Each shift nets 10.1 - 1 + 0.2 = 9.3, so thirty make 279, and 279.1 with the starting 0.1.
  // Without rounding at each step, binary fractions would drift and the exact comparison would
  // fail.
  for (let shift = 0; shift < 30; shift++) {
    save.shift = beginTaxiShift('day', save.career, () => 0.5)
    Object.assign(save.shift.today, { gross: 10.1, comm: 1, tips: 0.2 })
    settleTaxi(save)
  }
  expect([save.career.cash, save.career.net, save.career.led!.gross]).toEqual([279.1, 279, 303])
})

test('a shift that lost money takes all of it from the savings, and is no best one', () => {
  // This day replaces `DAY`, so there are no trips, and a shift without trips can't become the
  // best. The savings go from 100 to -150, while the family's week stays at 0 instead of falling
  // below it.
  const { career, summary } = settled({ today: { fines: 200, repair: 50 } })
  expect([career.cash, career.best, summary.title.id]).toEqual([-150, null, 'fish'])
  expect(career.fam.got).toBe(0)
})

test.each([
  ['haizhou', 180, '海州', 'haizhou'],
  ['linchuan', 0, '', undefined],
])('a taxi that stops in %s', (city, hotel, name, parked) => {
  // A night that an earlier attempt had booked already.
  const { career, summary } = settled({ shift: { taxiMap: { city } }, today: { ...DAY, hotel: 999 } })
  // In haizhou the price of 180 replaces the 999 instead of adding to it, leaving 185 - 180 = 5.
  // In linchuan there is no price, so the old amount is removed and the full 185 remains.
  expect(summary).toMatchObject({ hotel, hotelCity: name, net: 185 - hotel })
  expect([career.taxiCity, career.led!.hotel]).toEqual([parked, hotel])
})

test('a daily challenge knows no hotel and leaves the taxi where it was', () => {
  // The same city costs a night in an ordinary shift; here the kind of shift alone makes the
  // difference.
  const shift = { taxiMap: { city: 'haizhou' } }
  const { career, summary } = settled({ kind: 'daily', career: { taxiCity: 'qinghe' }, shift })
  expect([summary.hotel, career.taxiCity]).toEqual([0, 'qinghe'])
})

test('the best of the day rises, and only a better run with passengers is a record', () => {
  const save = begun({ kind: 'daily' })
  // Begins and settles one more run on the same save, so the day's record carries over between
  // calls.
  const run = (today: Partial<Today>) => {
    save.shift = beginTaxiShift('daily', save.career, () => 0.5)
    Object.assign(save.shift.today, today)
    const { dailyNew, dailyBest, dailyN } = settleTaxi(save)!
    return [dailyNew, dailyBest, dailyN]
  }
  expect(run({ gross: 50, trips: 1 })).toEqual([true, 50, 1])
  expect(run({ gross: 40, trips: 1 })).toEqual([false, 50, 2])
  // Without a trip, 60 raises the best but isn't announced as a record. The next run therefore has
  // to beat 60, not 50.
  expect(run({ bonus: 60 })).toEqual([false, 60, 3])
  expect(run({ gross: 61, trips: 1 })).toEqual([true, 61, 4])

  // A challenge with another key isn't today's: it gets no daily fields and leaves the best of 61
  // and the count of 4 alone.
  save.shift = beginTaxiShift('daily', save.career, () => 0.5, 20260101)
  expect(settleTaxi(save)).not.toHaveProperty('dailyN')
  expect(save.career.daily).toMatchObject({ best: 61, n: 4 })
})

// The shift nets 185. Beating takes strictly more, so 184 is beaten and cleared, while 185 is only
// compared and stays. A `dd` that doesn't match the shift, or an `n` that isn't a number, keeps
// the challenge out of the receipt and untouched in the save.
test.each([
  ['is beaten and goes', { n: 184, t: 1, s: 5, d: 1 }, true, true],
  ['of the same net is not beaten', { n: 185, t: 1, s: 5, d: 1 }, true, false],
  ['of another shift waits for that one', { n: 1, t: 1, s: 5, d: 1, dd: 20260101 }, false, false],
  ['without a figure is none', { n: null as never, t: 1, s: 5, d: 1 }, false, false],
])("a friend's challenge %s", (_, challenge, fair, beat) => {
  const save = begun({})
  save.challenge = challenge
  const summary = settleTaxi(save)!
  expect([summary.challenge, summary.beat, save.challenge]).toEqual([
    fair ? challenge : null,
    beat,
    beat ? null : challenge,
  ])
})

test('a new tier brings its lamp, and the family has a word for it', () => {
  // Growth goes from 3.5 to 4.5 and crosses into tier 1.
  const { career, summary } = settled({ career: { grow: 3.5 } })
  expect([summary.lv.from.t, summary.lv.to.t, career.lvNew, career.glows]).toEqual([0, 1, 1, ['none', 'ag']])
  // The commission shown is that of the level before the rise, as the shift was driven under it;
  // the settlement reads it before adding the growth.
  expect(summary.commR).toBe(0.1)
})

test('blessings are paid with the shift', () => {
  const shift = { adBuff: { active: { income: { snap: 80 } } } }
  const { career, summary } = settled({ shift })
  expect(summary.adBuff).toMatchObject({ total: 10, lines: [{ id: 'income', amount: 10 }] })
  // The extra 10 is part of the net, 185 + 10, and has its own entry in the ledger.
  expect([summary.net, career.led!.adBuff]).toEqual([195, 10])
})

test('energy that can not be read stops everything', () => {
  const save = begun({ shift: { energyVersion: 1 } })
  // The energy record is swapped after the shift has begun, so that only the settlement meets it.
  Object.assign(save.shift!, { energy: { version: 2 } })
  expect(() => settleTaxi(save)).toThrow('补能进度')
  // The throw has to come before the money is booked: the savings still hold 100 and the shift is
  // still there with its net of 185.
  expect([save.career.cash, netOf((save.shift as TaxiShift).today)]).toEqual([100, 185])
})
