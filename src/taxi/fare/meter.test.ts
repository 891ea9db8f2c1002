/*
 * Drives a simulated car straight ahead and checks what the ledger of the ride charges for way and
 * time. A helper puts an order into the sim and starts its route; another moves the car, the time
 * and the clock together and syncs the ledger after each small step. The tests mix such drives
 * with pauses, resumed legs and missed destinations, then read the ledger, the meter view or the
 * toasts that were heard.
 */
import { describe, expect, test } from 'vitest'
import { CLOCK_RATE } from '../../sim/moment'
import type { Sim } from '../../sim/sim'
import { straightDrive } from '../../sim/test-drive.fixture'
import type { Gore } from '../../world/highway/route'
import type { TaxiOrder } from '../types'

const START = 100
/** The way is 1000 m long, and takes 100 s. */
const LENGTH = 1000

/**
 * The order must be complete before `startTripRoute`, which derives the legs from `startZ`,
 * `destZ` and `hw`. It also has to be `sim.order`, as `pass` syncs that one. `heard` keeps the
 * text of toasts only.
 */
function ride(more: Partial<TaxiOrder> = {}): { sim: Sim; order: TaxiOrder; heard: string[] } {
  const heard: string[] = []
  const sim = straightDrive({ emit: (type, ...values) => void (type === 'toast' && heard.push(values[0] as string)) })
  const order = {
    stage: 'trip',
    startZ: START,
    startClock: sim.shift.clock,
    startT: sim.t,
    destZ: START + LENGTH,
    expect: 112,
    flags: {},
    meterStop: null,
    missedDest: 0,
    missedFeeBase: null,
    serviceFees: 0,
    surge: 1,
    rain: 1,
    big: false,
    fareVersion: 2,
    ...more,
  } as TaxiOrder
  sim.order = order
  sim.p.z = START
  sim.startTripRoute(order)
  return { sim, order, heard }
}

/** Lets `seconds` pass while the car moves by `metres`, in steps as the game makes them. */
function pass(sim: Sim, metres: number, seconds: number): void {
  const steps = 100
  for (let i = 0; i < steps; i++) {
    sim.p.z += metres / steps
    // Both times have to advance: the ledger charges by the shift's clock, while `tripEarning`
    // compares `t` with `earnUntil`.
    sim.t += seconds / steps
    sim.shift.clock += (seconds / steps) * CLOCK_RATE
    sim.syncTripRoute(sim.order)
  }
}

type Leg = [metres: number, seconds: number]

describe('the meter charges', () => {
  // Standing is charged for 60 s at first, and driving wins allowance back. In the row with two
  // stops, 60 s + 10 s of driving + 20 s make 90 s.
  test.each<[string, Leg[], metres: number, seconds: number]>([
    ['the way as it is driven', [[1000, 90]], 1000, 90],
    // 10 m backwards and forwards again, all of it in time that the driver took
    [
      'no metre twice',
      [
        [500, 50],
        [-10, 5],
        [10, 5],
        [200, 20],
      ],
      700,
      80,
    ],
    ['a red light in full', [[0, 40]], 0, 40],
    ['a stop up to its allowance', [[0, 100]], 0, 60],
    [
      'a stop again after some driving',
      [
        [0, 100],
        [100, 10],
        [0, 100],
      ],
      100,
      90,
    ],
    [
      'nothing beyond the planned way',
      [
        [1000, 100],
        [200, 20],
        [0, 30],
      ],
      1000,
      100,
    ],
  ])('%s', (_, legs, metres, seconds) => {
    const { sim, order } = ride()
    for (const [way, time] of legs) pass(sim, way, time)
    expect(order.fareRoute!.meters).toBeCloseTo(metres)
    expect(order.fareRoute!.minutes / CLOCK_RATE).toBeCloseTo(seconds, 0)
  })

  test('nothing for a detour, and tips pause with it', () => {
    const { sim, order } = ride()
    pass(sim, 300, 31)
    // The debt is set by hand. The next 200 m only pay it down to 200, so the meter stays at 300 m
    // and 31 s, shown as 15 min. Of the 400 m after that, half clear the debt and half are
    // charged: 500 m and 51 s.
    Object.assign(order.fareRoute!, { debt: 400, detoured: true })
    expect(sim.tripEarning(order)).toBe(false)
    pass(sim, 200, 20)
    expect(sim.tripMeter(order)).toMatchObject({ km: expect.closeTo(1.2), mins: 15, paused: true, detoured: true })
    pass(sim, 400, 40)
    expect(order.fareRoute!.meters).toBeCloseTo(500)
    expect(order.fareRoute!.minutes / CLOCK_RATE).toBeCloseTo(51, 0)
    expect(sim.tripEarning(order)).toBe(true)
  })
})

// At 1 m beyond, the budget of the leg is used up, so only `arrived` keeps the tip alive.
test.each([-1, 1])('a perfect stop %i m beyond the destination earns its tip', beyond => {
  const { sim, order } = ride()
  pass(sim, LENGTH + beyond, 100)
  Object.assign(sim.p, { v: 0, x: 3.5 })
  expect([sim.perfect(order.destZ), order.styleTip]).toEqual([true, 3])
})

test('a long stop is told once, and on the bill', () => {
  const { sim, order, heard } = ride()
  pass(sim, 0, 100)
  pass(sim, 500, 50)
  pass(sim, 0, 200)
  expect(heard).toEqual(['长时间停留，时长费减免中，行驶后逐步恢复'])
  const { waivedMins, timeReduced, mins } = sim.tripMeter(order, true)
  // Charged are 60 s, 50 s and 60 s again, 170 s or 85 min; the other 180 s are the 90 min waived.
  expect([waivedMins, timeReduced, mins]).toEqual([90, true, 85])
})

test('a bill is rounded, and charges half a kilometre at least', () => {
  const { sim, order } = ride()
  pass(sim, 100, 25.8)
  expect(sim.tripMeter(order)).toMatchObject({ km: expect.closeTo(0.4), mins: 12 })
  // 25.8 s are 12.9 min: the running meter shows 12, the bill 13. The fare is 15 + 13 × 0.5, as
  // 0.5 km lies within the base.
  expect(sim.tripMeter(order, true)).toMatchObject({ km: 0.5, mins: 13, fare: 21.5 })
})

test('a destination that is missed stops the meter, and each time costs a share of the fare', () => {
  const { sim, order, heard } = ride()
  pass(sim, 1021, 100)
  sim.missDestination(order)
  const { fare } = sim.tripMeter(order)
  expect(fare).toBe(47.5)
  pass(sim, 500, 50)
  // With the first miss these make 51, at 2% each. The 50th reaches the whole fare, so the last
  // one costs nothing and says so.
  for (let i = 0; i < 50; i++) sim.missDestination(order)
  expect(sim.tripMeter(order)).toMatchObject({ fare, stopped: true })
  expect(sim.shift.today.serviceFees).toBe(fare)
  expect([heard[0], heard[1], heard[2], heard.at(-1)]).toEqual([
    '本单停止计费，请尽快送达',
    '错过终点，扣费 ¥1.0',
    '错过终点，扣费 ¥0.9',
    '错过终点 · 本单扣费已达上限',
  ])
})

describe('by highway', () => {
  const fork = (z: number) => ({ kind: 'on', z }) as Gore
  /** Legs of 170, 300 and 530 m: a fork's nose is 70 m long. */
  const hw = { gOn: fork(START + 100), gOff: fork(START + 400) } as TaxiOrder['hw']

  test('the way past an exit is free, and the next leg has its own budget', () => {
    const { sim, order, heard } = ride({ hw })
    expect(order.fareRoute!.legs).toEqual([170, 300, 530])
    pass(sim, 170, 10)
    sim.resumeTripRoute(order, 'on')
    pass(sim, 250, 10)
    sim.pauseTripRoute(order, 'off')
    sim.pauseTripRoute(order, 'off')
    pass(sim, 2000, 80)
    // The wrong ramp for leg 1, so this changes nothing. The right one drops the 50 m left of that
    // leg, and of the 600 m that follow only 530 fit the last budget.
    sim.resumeTripRoute(order, 'on')
    expect(order.fareRoute).toMatchObject({ paused: 'off', leg: 1 })
    sim.resumeTripRoute(order, 'off')
    pass(sim, 600, 50)
    expect(order.fareRoute!.meters).toBeCloseTo(170 + 250 + 530)
    expect(heard).toEqual(['已错过出口，绕行路段不加价', '已回到送达路线，恢复计费，绕行费用不补收'])
  })

  test('who gives it up pays no more than was left, and no more than the way', () => {
    const { sim, order } = ride({ hw })
    pass(sim, 70, 10)
    sim.pauseTripRoute(order, 'on')
    order.destZ = sim.p.z + 5000
    sim.resumeTripRoute(order, 'city')
    // 70 of 1000 m are used, so 930 are left although the destination is 5000 m away. The second
    // time the way itself, 200 m, is the smaller bound.
    expect(order.fareRoute!.legs).toEqual([expect.closeTo(930)])
    order.destZ = sim.p.z + 200
    sim.resumeTripRoute(order, 'city')
    expect(order.fareRoute!.legs).toEqual([expect.closeTo(200)])
  })
})
