/*
 * Checks which offers a driver gets, by drawing them in bulk from a simulated straight road.
 * `working` builds a driver with a given car, career and shift, and each test then calls
 * `makeOffer` up to 400 times and judges the whole list. The challenge tests compare two drivers
 * draw by draw, while those for an ordinary shift look at limits and counts. Offers change the
 * state of the shift, so the order of the calls matters within a test.
 */
import { describe, expect, test } from 'vitest'
import type { Career, DailyRun } from '../../career/record'
import type { Sim } from '../../sim/sim'
import type { DrivenShift } from '../../sim/state'
import { dayShift, straightDrive } from '../../sim/test-drive.fixture'
import { carById } from '../garage/cars'
import type { TaxiOffer } from '../types'
import { newPax } from './destinations'

const BEST = 1000

const challenge = (n = 0): DailyRun => ({ key: 20_260_301, seed: 4711, name: '晚高峰', h0: 17, n, e: 0, today: true })

/**
 * The cast lets a test give only the career fields that offers depend on.
 */
const driver = (more: Partial<Career> = {}): Career =>
  ({ days: 3, grow: 0, listen: 'all', regs: {}, roads: {}, ...more }) as Career

function working(car: string, career: Partial<Career>, shift: Partial<DrivenShift> = {}): Sim {
  const sim = straightDrive({ car: carById(car), career: driver(career), shift: dayShift(shift) })
  // One trip is already done, because the first order of a shift follows rules of its own.
  sim.shift.today.trips = 1
  return sim
}

/** All that the passenger and the way decide; fare and pickup text depend on car and street. */
function drawn({ pax, est: _est, income: _income, ...ride }: TaxiOffer) {
  // `from` reads "road · place", and only the part behind the dot is drawn. The road is where the
  // car happens to be, so it is dropped.
  return { ...ride, pax: { ...pax, from: pax.from.split(' · ')[1] } }
}

describe('in a daily challenge', () => {
  test('the twelve offers are the same for everyone', () => {
    const beginner = working('c2', {}, { daily: challenge() })
    const expert = working('c6', { grow: BEST, listen: 'near', roads: { 人民路: 9 } }, { daily: challenge() })
    expert.world.road = '人民路'
    const seen = Array.from({ length: 12 }, () => {
      const offers = [beginner, expert].map(sim => sim.makeOffer()!)
      // One takes every order and is fast, the other lets them pass.
      beginner.shift.today.trips++
      // Clock and trips of the beginner run ahead of the expert's, which shows that neither has an
      // influence on the draw.
      beginner.shift.clock += 7
      return offers.map(drawn)
    })
    for (const [one, other] of seen) expect(one).toEqual(other)
    // Equal lists alone would also pass if one passenger came twelve times.
    expect(new Set(seen.map(([offer]) => offer!.pax.name)).size).toBeGreaterThan(6)
  })

  test('business people order an ordinary ride where there is only the cheapest class', () => {
    const kinds = (car: string) => {
      const sim = working(car, {}, { daily: challenge() })
      return Array.from({ length: 300 }, () => sim.makeOffer()!.pax.tag.id)
    }
    // Both cars go through the same 300 draws. Comparing by position shows that turning `boss`
    // into `normal` uses no draw of its own, or every later passenger would differ.
    const [plain, better] = [kinds('c1'), kinds('c2')]
    expect(better).toContain('boss')
    expect(plain).toEqual(better.map(kind => (kind === 'boss' ? 'normal' : kind)))
  })

  test('the number of an offer sets its hour', () => {
    const hourOf = (n: number) => working('c1', {}, { daily: challenge(n) }).offerTime().h
    // Each offer comes half an hour after the one before. The ninth would be at 17 + 8 × 0.5 = 21,
    // but the hour stops at 20.8.
    expect([1, 2, 9, 12].map(hourOf)).toEqual([17, 17.5, 20.8, 20.8])
  })
})

describe('in an ordinary shift', () => {
  const many = (sim: Sim, count = 400) => Array.from({ length: count }, () => sim.makeOffer()!)

  test('who wants near rides gets no long ones, but still exams, weddings and VIPs', () => {
    // At 8:30 the hours of exams (6.5 to 9.5), weddings (8 to 12) and VIPs (7 to 22) overlap.
    // Their rides are at most 7 km long, so they fit the limit for near rides.
    const sim = working('c3', { listen: 'near', grow: BEST }, { clock: 8.5 * 60 })
    const offers = many(sim)
    expect(offers.filter(({ big, km }) => big || km > 7)).toEqual([])
    expect(offers.map(({ pax }) => pax.tag.id)).toEqual(expect.arrayContaining(['exam', 'bride', 'vip']))
  })

  test('big ones need a tier, and the wait for one begins anew when they are chosen', () => {
    const beginner = working('c1', { grow: 0 })
    expect([beginner.listenFor('big'), beginner.listenFor('near'), beginner.career.listen]).toEqual([
      false,
      true,
      'near',
    ])
    const expert = working('c1', { grow: BEST })
    // Set to 1 so that the reset to 0 can be seen. The second call for `big` returns false because
    // that choice already holds.
    expert.shift.today.bigK = 1
    expect([expert.listenFor('big'), expert.listenFor('big'), expert.shift.today.bigK]).toEqual([true, false, 0])
  })

  test('the offer after a missed big one is surely big, until the guarantee is used up', () => {
    // At 14:00 neither exams nor weddings are ordered, so they can't come between the big rides.
    const sim = working('c1', { listen: 'big', grow: BEST }, { clock: 14 * 60 })
    // The first order of a shift is never one behind another car.
    sim.shift.today.trips = 0
    let waited = 0
    for (const { big, bp } of many(sim)) {
      expect(bp).toBe(big)
      waited = big ? 0 : waited + 1
      // At most one ordinary offer may stand between two big ones.
      expect(waited).toBeLessThan(2)
    }
    // With both counts at the tier's number the guarantee is gone, and big rides become rare:
    // fewer than 60 in 400.
    Object.assign(sim.shift.today, { bigN: sim.lv.tier.big, hwN: sim.lv.tier.hw })
    expect(many(sim).filter(({ big }) => big).length).toBeLessThan(60)
  })

  test('rides by highway come until the tier’s number of them is taken', () => {
    const sim = working('c1', {})
    const byHighway = () => many(sim).filter(({ hwy }) => hwy)
    expect(byHighway().length).toBeGreaterThan(20)
    expect(byHighway().filter(({ big, km }) => !big || km < 11)).toEqual([])
    sim.shift.today.hwN = sim.lv.tier.hw
    expect(byHighway()).toEqual([])
  })

  test('groups pay more in a car with room, and only there', () => {
    const groups = (car: string) => many(working(car, {})).filter(({ serviceMultiplier }) => serviceMultiplier)
    expect(groups('c5')).toEqual([])
    for (const { serviceLabel, serviceMultiplier, pax } of groups('c6')) {
      expect([serviceLabel, serviceMultiplier]).toEqual([expect.stringContaining('多人'), 1.2])
      // The party size follows from the tail of the phone number and lies between 3 and 5: 2024
      // leaves 2 when divided by 3, which makes 5.
      expect(pax.partySize).toBe(3 + (Number(pax.tail) % 3))
    }
  })
})

test('newer kinds of passengers leave room for the others', () => {
  // At 8 o'clock the raw weights add up to 6.1, so each is scaled by 3.4 / 6.1, and `elder` falls
  // from 1.6 to about 0.89.
  const park = newPax({ n: '人民公园', km: [2, 5], pet: 1, old: 1, fun: 1, lake: 1 }, 8)
  expect(park.map(([kind]) => kind)).toEqual(['elder', 'student', 'bags', 'tourist', 'tired', 'fish', 'gym'])
  expect(park.reduce((sum, [, weight]) => sum + weight, 0)).toBeCloseTo(3.4)
})
