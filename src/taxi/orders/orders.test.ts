/*
 * Drives a simulated taxi along an empty straight road and checks what the player would hear and
 * read, and what the shift and the career record. Every test builds its own sim, whose emitted
 * events land in one list in the order they happen. Orders move on either through the player's
 * calls or through their timers, so the tests mostly alternate between letting seconds pass and
 * making a choice. The first offer has to ring before anything can be accepted, which is why most
 * of them begin with 1.6 s of braking.
 */
import { describe, expect, test } from 'vitest'
import type { Career } from '../../career/record'
import { newToday } from '../../career/today'
import type { Sim } from '../../sim/sim'
import {
  brake,
  coast,
  dayShift,
  drive,
  EmptyRoadSim,
  gas,
  StraightWorld,
  TICK,
  testOptions,
} from '../../sim/test-drive.fixture'
import type { TaxiBill, TaxiOrder } from '../types'

type Heard = [type: string, ...values: unknown[]]

/** A taxi on an empty road, in a challenge: so chance is the same each time. */
function atWork(career: Partial<Career> = {}): { sim: Sim; heard: Heard[]; told(type: string): unknown[] } {
  const heard: Heard[] = []
  // The clock of 660 min is the same 11:00 as h0, and an end of 900 leaves four hours, so closing
  // time comes only where a test moves the clock.
  const daily = { key: 1, seed: 5, name: '午间', h0: 11, n: 0, e: 0, today: true }
  const sim = new EmptyRoadSim(
    testOptions(3, {
      world: new StraightWorld(1),
      career: { score: 4.8, days: 1, ...career } as Career,
      shift: dayShift({ daily, clock: 660, end: 900, today: newToday([]) }),
      emit: (type, ...values) => void heard.push([type, ...values]),
    }),
  )
  // Keeps just the first value of each event: a toast gives its text and not its colour.
  return { sim, heard, told: type => heard.filter(([kind]) => kind === type).map(([, value]) => value) }
}

/** Drives on until something holds, with care for the speed limit; and stops at the destination. */
function until(sim: Sim, holds: (order: TaxiOrder | null) => boolean): void {
  for (let steps = 0; !holds(sim.order); steps++) {
    // An order that gets stuck fails here with the name of its stage, after 36000 steps, where the
    // loop would otherwise run on for good.
    if (steps > 60 * 600) throw new Error(`still in stage ${sim.order?.stage}`)
    const { p, order } = sim
    const ahead = order?.stage === 'trip' ? order.destZ - p.z : Number.POSITIVE_INFINITY
    // v²/10 is the way to a halt at 5 m/s², and 4 m are spare: at 20 m/s the brake goes on 44 m
    // before the destination.
    if (!order || ahead < p.v ** 2 / 10 + 4) sim.step(TICK, brake)
    else sim.step(TICK, p.v < 20 ? gas : coast)
  }
}

const stage = (wanted: TaxiOrder['stage']) => (order: TaxiOrder | null) => order?.stage === wanted

/** Takes the first order, and brings it to the kerb of the destination. */
function carry(sim: Sim, start = () => {}): void {
  drive(sim, 1.6, brake)
  sim.primary()
  until(sim, stage('ready'))
  start()
  // With the default start nothing is pressed, and the trip begins when the 9 s of the ready stage
  // are over.
  until(sim, stage('arrive'))
}

describe('an order from the ringing offer to the money', () => {
  test('comes to the same, whether the player slides or lets every timer run out', () => {
    const quick = atWork()
    carry(quick.sim, () => quick.sim.startTrip())
    // The meter runs until the passenger gets out: only a slide at the last moment costs as much as none.
    drive(quick.sim, 6.95, brake)
    quick.sim.endTrip()
    until(quick.sim, stage('bill'))
    quick.sim.collect()
    quick.sim.ratePax(5)
    // Must be ignored, as the first rating stands. That one also cut the 6 s of the paid stage to
    // 1.6, so the 1.7 s below are enough to clear the order.
    quick.sim.ratePax(1)
    drive(quick.sim, 1.7, brake)

    const slow = atWork()
    carry(slow.sim)
    until(slow.sim, order => !order)

    const [one, other] = [quick, slow].map(({ told }) => told('trip') as TaxiBill[])
    expect(one).toHaveLength(1)
    // Chance that no rule depends on has moved on: it picks the comment.
    const { comment, fastR, speedBonus: bonus } = one![0]
    // Nobody rated in the slow run, so the 5 is filled in before comparing. Pressing at 6.95 s
    // instead of 7 shifts the time a little, hence the tolerance: under 0.005 for fastR, under 0.5
    // for the bonus.
    expect({ ...other![0], rated: 5, comment }).toEqual({
      ...one![0],
      fastR: expect.closeTo(fastR),
      speedBonus: expect.closeTo(bonus, 0),
    })
    for (const { sim, told } of [quick, slow]) {
      const [{ fare, income, tip, speedBonus, lawBonus, stars }] = told('trip') as [TaxiBill]
      expect(sim.order).toBeNull()
      expect(sim.shift.today).toMatchObject({ gross: fare, trips: 1, stars: [stars], tips: tip })
      // A list of exactly one sum: the money is paid out once, whether by the player's call or by
      // the timer.
      expect(told('coins')).toEqual([expect.closeTo(income + tip + speedBonus + lawBonus)])
    }
  })

  test('is heard: the phone, the doors, the money', () => {
    const { sim, told } = atWork()
    carry(sim)
    until(sim, order => !order)
    const sounds = told('sfx').filter(sound => sound !== 'combo')
    expect(sounds).toEqual([
      ...['order', 'ok', 'car_unlock', 'car_door_open', 'car_door_close', 'ok', 'car_lock'],
      ...['tick', 'car_unlock', 'car_door_open', 'car_door_close', 'coin'],
    ])
  })

  test('luggage goes into the boot first', () => {
    const { sim, heard } = atWork()
    const order = { stage: 'board', timer: 4.5, pax: { tag: { id: 'bags' } } } as TaxiOrder
    Object.assign(sim, { order, car: { ...sim.car, id: 'c6' } })
    const at: [sound: unknown, s: number][] = []
    while (order.stage === 'board') {
      const before = heard.length
      sim.orders(TICK)
      // The timer is lowered before the door cues are looked at, so 4.5 minus what is left is the
      // time since boarding began, this tick included.
      for (const [type, sound] of heard.slice(before)) if (type === 'sfx') at.push([sound, 4.5 - order.timer])
    }
    const seconds = (s: number) => expect.closeTo(s, 1)
    expect(at.slice(0, 3)).toEqual([
      ['trunk_open', seconds(0.35)],
      ['trunk_close', seconds(2.9)],
      ['slide_open', seconds(3.5)],
    ])
    // Only the name is checked: the step that closes the door also sets the timer to the 9 s of
    // the next stage, so the time noted would be 4.5 - 9 = -4.5.
    expect(at[3][0]).toBe('slide_close')
  })
})

describe('a passenger at the kerb', () => {
  function waiting() {
    const { sim, told } = atWork()
    drive(sim, 1.6, brake)
    sim.accept()
    return { sim, told, order: sim.order! }
  }

  test('complains, hears from the driver, and gives up in the end', () => {
    const { sim, told, order } = waiting()
    // Copied as a number, since the messages below raise the order's own patience.
    const { patience } = order
    expect(patience).toBeCloseTo((order.z - sim.p.z) / 6 + 55)
    // Just beyond the 0.6 of his patience at which he complains.
    drive(sim, patience * 0.61, brake)
    expect(told('toast')).toContainEqual(expect.stringContaining(`${order.pax.name}：`))
    for (const way of ['msg', 'call', 'msg'] as const) sim.contact(way)
    // 15 s for the message and 15 for the call; the second message adds nothing.
    expect(order.patience).toBeCloseTo(patience + 30)
    drive(sim, order.patience - order.wait + 0.1, brake)
    expect(sim.order).toBeNull()
    expect([sim.career.score, sim.shift.today.cancels]).toEqual([4.78, 1])
    expect(told('toast').at(-1)).toBe('乘客等太久，取消了订单')
  })

  test('walks on when the car drives past, and remembers it', () => {
    const { sim, order } = waiting()
    // One metre more than the 20 at which a pickup counts as missed. He then walks to a spot 110
    // to 170 m ahead of the car.
    sim.p.z = order.z + 21
    sim.orders(TICK)
    expect(order.z - sim.p.z).toBeGreaterThan(109)
    expect([order.pen, sim.marker!.z]).toEqual([6, order.z])
  })

  test('can be told that nobody comes', () => {
    const { sim, told } = waiting()
    sim.cancel()
    expect([sim.order, sim.marker, sim.career.score]).toEqual([null, null, 4.77])
    expect(told('toast')).toEqual(['已取消订单，服务分 -0.03'])
  })
})

test('a choice that comes too early or too late does nothing', () => {
  const { sim, heard } = atWork()
  const choices = {
    reject: () => sim.reject(),
    cancel: () => sim.cancel(),
    message: () => sim.contact('msg'),
    start: () => sim.startTrip(),
    end: () => sim.endTrip(),
    bill: () => sim.finish(),
    collect: () => sim.collect(),
    rate: () => sim.ratePax(5),
    listen: () => sim.startListen(),
  }
  for (const choose of Object.values(choices)) choose()
  expect(heard).toEqual([])
  drive(sim, 1.6, brake)
  sim.accept()
  const before = heard.length
  // Cancel and message are left out, because at the pickup stage they do have an effect.
  for (const name of ['start', 'end', 'bill', 'collect', 'rate', 'listen'] as const) choices[name]()
  expect([heard.length, sim.order!.stage, sim.stopListen()]).toEqual([before, 'pickup', false])
})

test('offers ring until the driver has had enough, and sooner in bad weather', () => {
  const { sim, told } = atWork()
  // The first offer rings for its 15 s and runs out, and the next follows within 1 to 2 s.
  drive(sim, 1.6 + 15 + 2.1, brake)
  expect(told('sfx')).toEqual(['order', 'order'])
  expect(sim.stopListen()).toBe(true)
  drive(sim, 10, brake)
  expect([sim.offer, told('sfx').length]).toEqual([null, 2])
  expect(sim.startListen()).toBe(true)
  Object.assign(sim.rideState, { offerIn: 2 })
  Object.assign(sim.weatherState, { storm: 1 })
  // In a storm the wait shrinks 2.5 times as fast: 0.7 s takes 1.75 off the 2, and 0.2 s takes the
  // last 0.25. At the rate for mere rain, 2, the same 0.9 s would take only 1.8 and nothing would
  // ring.
  sim.listenForOrders(0.7)
  sim.listenForOrders(0.2)
  expect(told('sfx')).toHaveLength(3)
})

test('at closing time the last ride is finished first', () => {
  const { sim, told } = atWork()
  carry(sim)
  sim.shift.clock = sim.shift.end
  until(sim, order => !order)
  // Long enough for another offer to ring, or for the end to be announced twice, if either could
  // happen.
  drive(sim, 5, brake)
  expect(told('toast')).toContain('到收车时间了，送完这单就收车')
  expect([told('over').length, told('trip').length, sim.offer]).toEqual([1, 1, null])
})

test('who drives past the destination pays, and finds it again ahead', () => {
  const { sim, told } = atWork()
  drive(sim, 1.6, brake)
  sim.accept()
  until(sim, stage('trip'))
  const { order } = sim
  const missed = order!.destZ
  while (order!.destZ === missed) sim.step(TICK, gas)
  // The new destination is drawn 80 to 130 m ahead of the car; one metre is left as slack.
  expect(order!.destZ).toBeGreaterThan(sim.p.z + 79)
  expect(order).toMatchObject({ missedDest: 1, flags: { overshoot: true } })
  expect(told('service-fee')).toEqual([order!.serviceFees])
  until(sim, stage('bill'))
  expect(order!.result).toMatchObject({ missedDest: 1, serviceFees: order!.serviceFees })
})
