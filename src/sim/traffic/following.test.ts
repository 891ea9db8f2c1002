/*
 * Checks the car-following speed law as plain numbers first, then inside a simulation. The table
 * and the queue cases call the pure functions directly. The stop line cases ask a sim with a
 * single junction for the gap to its line, and the last test drives a car up to it through a
 * change of light.
 */
import { describe, expect, it } from 'vitest'
import type { Intersection } from '../../world/junction'
import { Sim } from '../sim'
import { brake, drive, StraightWorld, straightDrive, testOptions, trafficCar } from '../test-drive.fixture'
import { allowSpeed, trafficFollowSpeed, UNLIMITED } from './following'
import { rightLane } from './lanes'

it.each([
  [91, 5, UNLIMITED],
  [10, 0, 7.25],
  [2.5, 5, 5],
  [1.5, 5, 2.5],
  [0.4, 5, 0],
  [-2, 5, 0],
])('%f m behind someone who drives %f m/s one may drive %f', (gap, v, allowed) => {
  // Past 2.5 m the braking curve counts: 10 m behind a standing car gives sqrt(2 * 3.5 * 7.5) =
  // 7.25.
  expect(allowSpeed(gap, v)).toBeCloseTo(allowed, 2)
})

it('a queue starts together, but never closes up', () => {
  const waiting = trafficCar({ v: 0 })
  expect(allowSpeed(1.5, 2)).toBe(1)
  // At 1.5 m the plain law gives 2 * 1 / 2 = 1, but a standing car takes the leader's full 2.
  expect(trafficFollowSpeed(waiting, 1.5, 2)).toBe(2)
  expect(trafficFollowSpeed(waiting, 0.5, 2)).toBe(0)
  expect(trafficFollowSpeed({ ...waiting, target: true }, 1.5, 2)).toBe(1)
})

it('moving over from between two lanes leads to the next one, not further', () => {
  expect([-3.5, 0, 2.75, 3.5].map(rightLane)).toEqual([0, 3.5, 3.5, 3.5])
})

/** A straight road with a stop line 200 m ahead. */
function atLight(t: number) {
  const sim = straightDrive()
  // Hides vitest's `it` in here; the cast lets the junction carry just these fields.
  const it = { zStop: 200, zStart: 205, zEnd: 230, off: 0, cross: [], dir: 'S' } as unknown as Intersection
  sim.world.inters = [it]
  sim.t = t
  return { sim, it }
}
const [GREEN, YELLOW, RED] = [10, 45.5, 50]

describe('the stop line', () => {
  // A finite gap ends 1.5 m before the line: 200 - 160 - 1.5 = 38.5.
  it.each([
    ['red', RED, 160, 12, {}, 38.5],
    ['red, 81 m away', RED, 119, 12, {}, UNLIMITED],
    ['red, over the line', RED, 200.2, 5, {}, UNLIMITED],
    ['red, turning right', RED, 160, 12, { dir: 'R' }, UNLIMITED],
    ['green', GREEN, 160, 12, {}, UNLIMITED],
    ['yellow, room to stop', YELLOW, 168.5, 12, {}, 30],
    ['yellow, too near', YELLOW, 186.5, 12, {}, UNLIMITED],
    ['yellow, bold and in time', YELLOW, 178.5, 10, { bold: true }, UNLIMITED],
    ['yellow, bold but late', YELLOW, 158.5, 10, { bold: true }, 40],
  ] as const)('%s', (_, t, front, v, { bold, dir }: { bold?: boolean; dir?: 'R' }, gap) => {
    expect(atLight(t).sim.lightGap(front, v, bold, dir)).toBeCloseTo(gap, 5)
  })
})

it('a car stops 1.5 m before a red line, and goes on at green', () => {
  const sim = new Sim(testOptions(1, { world: new StraightWorld(1) }))
  sim.world.inters = [atLight(0).it]
  const car = trafficCar({ z: 135, x: 0, v: 12, vd: 12 })
  sim.cars = [car]
  sim.t = RED - 4
  sim.density = () => 1
  drive(sim, 9, brake)
  expect(car.z + car.len).toBeCloseTo(198.5, 0)
  expect(car.v).toBeLessThan(0.2)
  drive(sim, 10, brake)
  // `z` is the rear, so the whole car is past `zStart`.
  expect(car.z).toBeGreaterThan(205)
})
