/*
 * Drives the simulated car with fixed pedal input and checks speed, way, throttle, brake and
 * sideways load against ranges or exact limits. The small factories prepare a car by speed, gear,
 * cruise control or real handling, and `drive` then runs it for some seconds. Each case builds its
 * own cars, since a drive changes them.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import type { TaxiOrder } from '../../taxi/types'
import type { Sim } from '../sim'
import type { DriveInput } from '../state'
import { brake, coast, dayShift, drive, gas, StraightWorld, straightDrive } from '../test-drive.fixture'
import { deltaToWheel, wheelToDelta } from './handling'

const KMH = 1 / 3.6
const at = (kmh: number, sim = straightDrive()): Sim => {
  sim.p.v = kmh * KMH
  return sim
}
/**
 * The gear goes in at a standstill, and `at` sets the speed afterwards: at -10 km/h the lever
 * would only note a wish.
 */
const inReverse = (): Sim => {
  const sim = straightDrive()
  sim.setGear('R')
  return sim
}
const cruising = { driverAssist: { version: 1, vehicles: { 'taxi:c1': { cruise: true } } } } as unknown as Career
const holding = (kmh: number): Sim => Object.assign(straightDrive({ career: cruising }), { cruiseKmh: kmh })
const real = (): Sim => straightDrive({ career: { steerReal: true } as Career })

/** On the level: seconds with a pedal, then the speed in km/h and the way in metres, each from and to. */
it.each<[string, Sim, number, DriveInput, kmh: [number, number], way: [number, number]]>([
  ['starts briskly', straightDrive(), 5, gas, [41, 45], [26, 31]],
  ['goes a little beyond its top speed of 94 km/h', straightDrive(), 60, gas, [97, 98.6], [1300, 1500]],
  ['stops from 80 km/h', at(80), 4, brake, [0, 0], [27, 33]],
  ['rolls on without pedals', at(50), 5, coast, [36, 39], [58, 63]],
  ['backs slowly', inReverse(), 8, gas, [-11.6, -10], [-24, -18]],
  ['brakes in reverse', at(-10, inReverse()), 2, brake, [0, 0], [-1, -0.3]],
  ['keeps 60 km/h from below', at(40, holding(60)), 20, coast, [59.5, 60.5], [300, 335]],
  ['keeps 60 km/h from above', at(90, holding(60)), 20, coast, [59.5, 60.5], [330, 370]],
])('a car %s', (_, sim, seconds, input, kmh, way) => {
  const from = sim.p.z
  drive(sim, seconds, input)
  expect(sim.p.v / KMH).toBeGreaterThanOrEqual(kmh[0])
  expect(sim.p.v / KMH).toBeLessThanOrEqual(kmh[1])
  expect(sim.p.z - from).toBeGreaterThanOrEqual(way[0])
  expect(sim.p.z - from).toBeLessThanOrEqual(way[1])
})

// The normal handling lets the throttle fade at 8 per second, so after 0.1 s a bit under half is
// left.
it('released, the accelerator lets go at once in the real handling only', () => {
  const throttle = [real(), straightDrive()].map(sim => {
    drive(sim, 3, gas)
    drive(sim, 0.1, coast)
    return sim.p.thr
  })
  expect(throttle[0]).toBe(0)
  expect(throttle[1]).toBeGreaterThan(0.3)
})

// The automatic stop works only from the right lane. Its reach grows with speed: 22.2 m/s gives
// 22.2² / 15 - 5, about 28 m, and slow cars get at least 12 m. From the middle the car drives on
// until the loop ends at 300.
it.each([
  [80, 3.5, 200],
  [30, 3.5, 200],
  [80, 0, 300],
])('from %i km/h and %f m beside the middle the car drives to about %i with a pickup at 200', (kmh, x, end) => {
  const toasts: string[] = []
  const sim = at(kmh, straightDrive({ emit: (type, ...values) => type === 'toast' && toasts.push(String(values[0])) }))
  sim.p.x = x
  sim.order = { stage: 'pickup', z: 200 } as TaxiOrder
  while (sim.p.v > 0.05 && sim.p.z < 300) drive(sim, 0.1, gas)
  expect(Math.abs(sim.p.z - end)).toBeLessThan(5)
  expect(toasts).toEqual(x > 1.55 ? ['到上车点了，自动停车'] : [])
})

it('a short press of the brake stays gentle, a long one is full', () => {
  const sim = at(60)
  drive(sim, 0.3, brake)
  // The brake bites at 0.35 and gains 1.3 per second: 0.35 + 0.3 * 1.3 = 0.74, and 0.2 s more
  // fills it to 1.
  expect(sim.p.brk).toBeCloseTo(0.74, 1)
  drive(sim, 0.2, brake)
  expect(sim.p.brk).toBe(1)
})

it('on a slope the car waits for the driver, then feels it', () => {
  class Uphill extends StraightWorld {
    override block(): void {
      for (let i = 0; i < 40; i++) this.add(0, this.lastY + 0.5, 0, true)
    }
  }
  const sim = straightDrive({ world: new Uphill(1) })
  sim.p.z = 300
  // Without throttle a standing car gets no slope acceleration, so it can't roll back.
  drive(sim, 5, coast)
  expect(sim.p.z).toBe(300)
  drive(sim, 5, gas)
  const level = straightDrive()
  drive(level, 5, gas)
  expect(sim.p.v).toBeLessThan(level.p.v - 3)
  expect(sim.p.v).toBeGreaterThan(2)
})

it('the tyres bound a sharp turn, less on snow', () => {
  const snow = dayShift({ rain: { a: 400, b: 900, kind: 'snow' } })
  const sideways = [straightDrive(), straightDrive({ shift: snow })].map(sim => {
    drive(at(90, sim), 0.5, { ...gas, steer: 1 })
    return sim.p.alat
  })
  // Beyond the grip the yaw rate is scaled down until speed times yaw equals it, hence exactly 8.5
  // on a dry road.
  expect(sideways[0]).toBeCloseTo(8.5, 5)
  expect(sideways[1] / 8.5).toBeCloseTo(1 - 0.035 - 0.14, 2)
})

it('the wheel position for a front-wheel angle is the one that gives it', () => {
  expect((wheelToDelta(1) * 180) / Math.PI).toBeCloseTo(30)
  // Worked for 0.5: the angle's share is 0.35 * 0.5 + 0.65 * 0.25 = 0.3375, and back (√(0.1225 +
  // 2.6 * 0.3375) - 0.35) / 1.3 = 0.5.
  for (const s of [-1, -0.4, 0, 0.1, 0.5, 1]) expect(deltaToWheel(wheelToDelta(s))).toBeCloseTo(s)
})
