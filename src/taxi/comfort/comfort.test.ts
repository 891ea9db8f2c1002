/*
 * Measures what driving does to a passenger's comfort, tips and sickness. `ride` puts a hand-made
 * order in its trip stage on an empty straight road, and `feel` holds one moment of motion by
 * calling `sim.comfort` step after step, without `sim.step`. Clock, order and the day's counters
 * carry over between `feel` calls, so later expectations within a case build on earlier ones.
 */
import { describe, expect, it } from 'vitest'
import type { Sim } from '../../sim/sim'
import { dayShift, EmptyRoadSim, StraightWorld, TICK, testOptions } from '../../sim/test-drive.fixture'
import { carById } from '../garage/cars'
import { TAGS } from '../passengers/passenger-kinds'
import type { TaxiOrder } from '../types'

interface Ride {
  kind?: string
  car?: string
  charm?: string
  steerReal?: boolean
  roofOpen?: boolean
}

function ride({ kind = 'normal', car = 'c1', charm = '', steerReal = false, roofOpen = false }: Ride = {}) {
  const said: string[] = []
  const sim = new EmptyRoadSim({
    ...testOptions(1, { charm, car: carById(car), world: new StraightWorld(1), shift: dayShift({ roofOpen }) }),
    emit: (type, ...values) => {
      if (type === 'toast' || type === 'say') said.push(String(values[0]))
    },
  })
  sim.career.steerReal = steerReal
  // Only part of an order, which the cast hides from the type checker: a method that needs another
  // field finds it undefined. `kind` must be a key of `TAGS`, as `handlingLoss` reads the tag's
  // `id`.
  const order = {
    ...{ stage: 'trip', comfort: 80, calm: 0, cd: {}, flags: {}, startT: 0, fareRoute: null, racerMeters: 0 },
    pax: { name: '', sex: 'male', tag: TAGS[kind] },
  } as unknown as TaxiOrder
  sim.order = order
  return { sim, order, said }
}

interface Moment {
  kmh?: number
  /** m/s²: speeding up, and to the side */
  acc?: number
  side?: number
  pedal?: boolean
  aeb?: boolean
  walk?: boolean
}

/** Lets a passenger feel the same for some seconds. */
function feel(sim: Sim, seconds: number, { kmh = 50, acc = 0, side = 0, pedal = false, aeb = false, walk }: Moment) {
  for (let i = Math.round(seconds / TICK); i > 0; i--) {
    // The clock has to be moved by hand, since the notices about rain are spaced by `sim.t` and
    // not by `dt`.
    sim.t += TICK
    Object.assign(sim.p, { v: kmh / 3.6, acc })
    Object.assign(sim.moveState, { pressing: pedal, v0: kmh / 3.6 })
    sim.aebHolds = () => aeb
    sim.comfort(TICK, walk ?? false, side)
  }
}

describe('a second of driving', () => {
  // Losses are per second. Accelerating at 5.8 is 1 above the bound of 4.8, times 4, so 4. Turning
  // at 8 is 2 above 6, times 1.5, so 3. On the sidewalk 12.5 km/h lies half-way from 5 to 20, so
  // half of 10 is lost: 5 with the bear, which sets the kid's factor to 1, and 7 without.
  it.each<[string, Ride, Moment, lost: number]>([
    ['braking at 9 m/s²', {}, { kmh: 80, acc: -9, pedal: true }, 3.6],
    ['the same, backwards', {}, { kmh: -80, acc: 9, pedal: true }, 3.6],
    [
      'the same, for who gets sick, on hard springs',
      { kind: 'sick', car: 'c4' },
      { kmh: 80, acc: -9, pedal: true },
      11.37,
    ],
    ['braking at 7 m/s²', {}, { kmh: 80, acc: -7, pedal: true }, 0],
    ['braking hard from walking pace', {}, { kmh: 20, acc: -9, pedal: true }, 0],
    ['accelerating at 5.8 m/s²', {}, { acc: 5.8 }, 4],
    ['turning at 8 m/s²', { steerReal: true }, { side: 8 }, 3],
    ['the same, carried by the assisted turn', {}, { side: 8 }, 3],
    ['speeding', {}, { kmh: 150 }, 0],
    ['12.5 km/h on the sidewalk', { kind: 'kid' }, { kmh: 12.5, walk: true }, 7],
    ['the same, with the bear', { kind: 'kid', charm: 'bear' }, { kmh: 12.5, walk: true }, 5],
    ['standing on the sidewalk', {}, { kmh: 0, walk: true }, 0],
  ])('%s', (_, who, moment, lost) => {
    const { sim, order } = ride(who)
    feel(sim, 1, moment)
    expect(80 - order.comfort).toBeCloseTo(lost, 1)
    expect(order.calm > 0).toBe(lost === 0)
  })

  it('calm driving makes good again after three seconds', () => {
    const { sim, order } = ride()
    // Recovery starts once `calm` exceeds 3 s, so about 2 of the 5 seconds count: 2 × 1.2 = 2.4 on
    // top of 80.
    feel(sim, 5, {})
    expect(order.comfort).toBeCloseTo(82.4, 1)
    feel(sim, 60, {})
    expect(order.comfort).toBe(100)
  })
})

it.each<[string, [seconds: number, moment: Moment][], hard: number]>([
  ['one long braking is one', [[1, { kmh: 80, acc: -9, pedal: true }]], 1],
  [
    'two are two, when the car was let go between them',
    [
      [0.5, { kmh: 80, acc: -9, pedal: true }],
      [0.2, { kmh: 60 }],
      [0.5, { kmh: 60, acc: -9, pedal: true }],
    ],
    2,
  ],
  ['what the emergency brake does at 50 km/h is forgiven', [[1, { kmh: 50, acc: -9, aeb: true }]], 0],
  ['at 65 km/h it is not', [[1, { kmh: 65, acc: -9, aeb: true }]], 1],
  [
    'nor is it when the driver joins in',
    [
      [0.2, { kmh: 50, acc: -9, aeb: true }],
      [0.2, { kmh: 45, acc: -9, aeb: true, pedal: true }],
    ],
    1,
  ],
  ['from 35 km/h it takes a while', [[0.25, { kmh: 35, acc: -8.6, pedal: true }]], 0],
  ['and then it is hard', [[0.4, { kmh: 35, acc: -8.6, pedal: true }]], 1],
])('hard braking: %s', (_, film, hard) => {
  // One sim for the whole film, so that a braking may go on from one moment into the next.
  const { sim } = ride()
  for (const [seconds, moment] of film) feel(sim, seconds, moment)
  expect(sim.shift.today.hardBrakes ?? 0).toBe(hard)
})

it('a racer pays for speed up to the limit, and for a drift that broke no rule', () => {
  const { sim, order, said } = ride({ kind: 'racer', car: 'c4' })
  const limit = sim.limit()
  feel(sim, 2, { kmh: limit + 1 })
  expect(order.racerTip).toBeUndefined()
  feel(sim, 2, { kmh: limit * 0.95 })
  expect(order.racerTip).toBeCloseTo(4.5, 5)
  const drifts = (peak: number, kmh: number, more = {}) => {
    Object.assign(sim.turnState, { driftPeak: peak, isDriftSpoilt: false, v0: kmh / 3.6, limit: 60, ...more })
    sim.driftTip()
    return order.racerDrift ?? 0
  }
  expect([drifts(0.25, 61), drifts(0.05, 50), drifts(0.25, 50, { isDriftSpoilt: true })]).toEqual([0, 0, 0])
  // `racerDrift` is a running total. Each full drift adds 6 until 30 is reached, so the sixth adds
  // nothing, and the notice below comes five times, not six.
  expect(Array.from({ length: 6 }, () => drifts(0.25, 60))).toEqual([6, 12, 18, 24, 30, 30])
  expect(said.filter(text => text === '漂移过弯 · 疾驰打赏 +¥6')).toHaveLength(5)
  feel(sim, 90, { kmh: limit })
  expect(order.racerTip).toBe(120)
})

it('who gets sick says so once, and is sick in the car when nothing changes; it costs once', () => {
  const { sim, order, said } = ride({ kind: 'sick', steerReal: true })
  const rough = { side: 8 }
  feel(sim, 6.5, rough)
  // Expecting `false` rather than a missing value also proves that nausea is already being
  // tracked.
  expect(order.nausea?.warned).toBe(false)
  feel(sim, 0.4, rough)
  expect(order.nausea?.warned).toBe(true)
  feel(sim, 9.5, rough)
  expect(order.cleaningFee).toBeUndefined()
  feel(sim, 20, rough)
  expect(order.cleaningFee).toBe(30)
  expect(sim.shift.today.serviceFees).toBe(30)
  expect(said.filter(text => text.includes('清洁费'))).toHaveLength(2)
})

it('rain through the open roof is told of after three seconds, and again every half minute', () => {
  const { sim, order, said } = ride({ car: 'c8', roofOpen: true })
  expect(sim.car.convertible).toBe(true)
  Object.assign(sim.weatherState, { wet: 1 })
  feel(sim, 2.9, {})
  expect(said.filter(text => text.startsWith('雨落进'))).toHaveLength(0)
  // Brings the total to 33.9 s: the first notice is due after 3 s and the second 30 s later, at
  // about 33 s. Soaking costs 0.8 a second throughout.
  feel(sim, 31, {})
  expect(said.filter(text => text.startsWith('雨落进'))).toHaveLength(2)
  expect(order.comfort).toBeCloseTo(80 - 33.9 * 0.8, 1)
  Object.assign(sim.weatherState, { wet: 0 })
  // Two dry seconds stay below the 3 s that recovery needs, so only the open roof's 0.15 a second
  // is gained.
  feel(sim, 2, {})
  expect(order.comfort).toBeCloseTo(80 - 33.9 * 0.8 + 0.3, 1)
})
