/*
 * Checks which pool a passenger's next remark comes from, and when small talk has to wait. Orders
 * are bare stubs on a simulated drive, and the tests move time, position and weather by hand.
 * Choosing a topic marks the order as having spoken of it, so the sequence of calls on one order
 * matters.
 */
import { expect, test, vi } from 'vitest'
import type { Career } from '../../career/record'
import type { Sim } from '../../sim/sim'
import { dayShift, straightDrive } from '../../sim/test-drive.fixture'
import type { WeatherState } from '../../sim/weather-state'
import { carById } from '../garage/cars'
import type { TaxiOrder } from '../types'
import type { Line } from './line-picker'
import { L } from './lines'

const ride = (id: string, more: Partial<TaxiOrder> = {}) =>
  ({ stage: 'trip', pax: { tag: { id } }, ep: null, startT: 0, expect: 100, ...more }) as TaxiOrder

/**
 * At 14:00 `timeOfDay` gives neither night nor morning, so no remark on the hour displaces the
 * topic under test.
 */
function drive(weather: Partial<WeatherState> = {}, career: Partial<Career> = {}): Sim {
  const sim = straightDrive({ career: career as Career, shift: dayShift({ clock: 14 * 60 }) })
  Object.assign(sim.weatherState, weather)
  return sim
}

// The storm row needs `wet` too: `greetPool` looks for a storm only once it has found rain.
test.each<[string, Partial<WeatherState>, string, readonly Line[] | undefined, car?: string]>([
  ['the weather', { wet: 1 }, 'normal', L.rainGreet],
  ['a storm', { wet: 1, storm: 1 }, 'normal', L.stormGreet],
  ['snow', { snow: 1 }, 'normal', L.snowGreet],
  ['the way on a dry day', {}, 'normal', L.greet],
  ['a sports car, whatever the weather', { wet: 1 }, 'kid', L.kidSport, 'c4'],
])('the first words are about %s', (_, weather, id, pool, car = 'c1') => {
  const sim = Object.assign(drive(weather), { car: carById(car) })
  expect(sim.greetPool(ride(id))).toBe(pool)
})

test('who has greeted with the rain does not speak of it again', () => {
  const sim = drive({ wet: 1 })
  const order = ride('normal')
  sim.greetPool(order)
  expect(sim.rideTopic(order)).toEqual({ key: 'chat', pool: L.chat })
})

test('passengers talk of what is new, and then of their own matters', () => {
  const sim = drive({ wet: 1, storm: 1 })
  const order = ride('boss')
  const topics = [sim.rideTopic(order), sim.rideTopic(order)]
  expect(topics).toEqual([
    { key: 'storm', pool: L.storm },
    { key: 'chat', pool: L.boss },
  ])
  // A new order carries no marks, so the storm is news again on the same drive.
  expect(sim.rideTopic(ride('hurry'))).toMatchObject({ key: 'storm' })
})

test('of roadworks one passenger speaks, and the next one does not say it again', () => {
  L.work = ['又修路呢。']
  const sim = drive()
  // From 50 to 80 m ahead lies within the 2 to 120 m that `worksTopic` looks at. The drive itself
  // is remembered there, which silences the second order too.
  sim.world.obst = [{ kind: 'work', z: sim.p.z + 50, len: 30 }] as typeof sim.world.obst
  const [first, next] = [sim.rideTopic(ride('boss')), sim.rideTopic(ride('boss'))]
  expect([first.pool, next.pool]).toEqual([L.work, L.boss])
})

test('who is late grows nervous in the second half of the way', () => {
  const sim = drive()
  const order = ride('hurry')
  const early = sim.rideTopic(order).pool
  // Half of the expected 100 s is 50, so 51 is just past the calm half.
  sim.t = 51
  expect([early, sim.rideTopic(order).pool]).toEqual([L.chat, L.hurry])
})

test('a regular tells his story once, over the whole way, and in between has an eye for the weather', () => {
  const sim = drive({ wet: 1 })
  const say = vi.spyOn(sim, 'say')
  const lines = ['从前……', '后来……', '现在……']
  const order = ride('normal', { ep: { dest: '', km: [1, 2], lines }, chatT: 0, destZ: 4000 })
  const heard = () => {
    for (const end = sim.p.z + 1000; sim.p.z < end; sim.t++) {
      sim.p.z += 10
      sim.chatter(order, 1)
    }
    // Emptying the record leaves each stretch of 1000 m only its own remarks.
    return say.mock.calls.splice(0).map(([text]) => (lines.includes(text) ? text : '雨'))
  }
  expect([heard(), heard(), heard(), heard(), heard()]).toEqual([[lines[0], '雨'], [lines[1]], [], [lines[2]], []])
})

test('the player may ask for less talk during the ride', () => {
  const sim = drive()
  const order = ride('chatty', { chatT: 0 })
  // With no time passing, `chatT` afterwards is exactly the pause just drawn.
  sim.chatter(order, 0)
  expect(order.chatT).toBeLessThanOrEqual(10)
  sim.career.chatFrequency = 'less'
  sim.chatter(order, 0)
  expect(order.chatT).toBeGreaterThanOrEqual(120)
})

test('what was said can be read before small talk goes on', () => {
  const sim = drive()
  const say = vi.spyOn(sim, 'say')
  const order = ride('chatty', { chatT: 1, carSay: { t: 2, text: '换车了？' } })
  sim.order = order
  const chat = (seconds: number) => {
    for (let s = 0; s < seconds; s++) {
      sim.t++
      sim.chatter(order, 1)
    }
    return say.mock.calls.length
  }
  // The warning lifts `chatT` from 1 to 5 and puts off the car remark as well. Four seconds stay
  // silent, then the remark comes in the fifth and holds small talk back beyond the seventh. Both
  // totals include the warning.
  sim.say('小心，电动车！')
  expect([chat(4), chat(3)]).toEqual([1, 2])
})
