/*
 * Checks how many cars the road gets, of which kind, where they appear and when they vanish.
 * Several tests replace a method of the sim, such as `density` or `world.distAt`, so that a single
 * rule decides the result. The streams from `rng` are seeded, so the draws made with them repeat.
 */
import { expect, it, vi } from 'vitest'
import { rng } from '../../core/random'
import { Sim } from '../sim'
import {
  coast,
  dayShift,
  drive,
  StraightWorld,
  straightDrive,
  TICK,
  testOptions,
  trafficCar,
} from '../test-drive.fixture'
import type { VehicleType } from './car'

const HOURS = [8, 12, 23]

// Base number times the quarter's factor, rounded: in quarter 0, 26 * 0.75 = 19.5 gives 20, and 11
// * 0.75 = 8.25 gives 8.
it.each([
  [0, [20, 15, 8]],
  [1, [23, 18, 10]],
  [2, [34, 26, 14]],
  [3, [27, 21, 12]],
] as const)('in quarter %i as many cars are wanted in the rush hour, at noon and at night: %j', (dist, wanted) => {
  const sim = straightDrive()
  sim.world.distAt = () => dist
  expect(
    HOURS.map(hour => {
      sim.shift.clock = hour * 60
      return sim.density()
    }),
  ).toEqual(wanted)
})

it('business people take taxis at night', () => {
  const sim = straightDrive({ shift: dayShift({ clock: 23 * 60 }) })
  sim.world.distAt = () => 2
  const R = rng(4)
  const seen: Partial<Record<VehicleType, number>> = {}
  for (let i = 0; i < 10_000; i++) {
    const type = sim.carType(0, R)
    seen[type] = (seen[type] ?? 0) + 1
  }
  // At night the taxi share doubles from 0.18 and the bus share halves from 0.1; saloons get what
  // is left.
  expect(seen.taxi! / 10_000).toBeCloseTo(0.36, 1)
  expect(seen.bus! / 10_000).toBeCloseTo(0.05, 1)
  expect(seen.car! / 10_000).toBeCloseTo(0.27, 1)
})

it('a stored stream makes the same cars again, however many draws nobody needs', () => {
  const sim = straightDrive()
  const draws = (type: VehicleType) => {
    // An empty road lets the first try succeed; each further try would add draws.
    sim.cars = []
    sim.carType = (_, R) => {
      R?.()
      return type
    }
    const R = vi.fn(rng(1))
    expect(sim.spawnTrafficCar(100, 200, R, false)).toBe(true)
    return R.mock.calls.length
  }
  // A bus has one lane and draws none, but makes a second unused draw at the end.
  expect((['car', 'truck', 'bus'] as const).map(draws)).toEqual([7, 7, 7])
})

it('there is no room in a queue', () => {
  const sim = straightDrive()
  sim.cars = [-3.5, 0, 3.5].flatMap(x => Array.from({ length: 20 }, (_, i) => trafficCar({ x, z: 60 + i * 7 })))
  expect(sim.spawnTrafficCar(80, 160, rng(2), false)).toBe(false)
  expect(sim.cars).toHaveLength(60)
})

it('cars vanish out of sight only, and those far behind count while they catch up', () => {
  const sim = straightDrive()
  sim.p.z = 1000
  // With none wanted, `tendCars` returns before it refills.
  sim.density = () => 0
  const at = (ahead: number, more = {}) => trafficCar({ z: 1000 + ahead, ...more })
  const kept = [at(-199), at(949), at(-400, { target: true }), at(-130, { back: true }), at(-89, { back: true })]
  sim.cars = [at(-201), ...kept, at(951)]
  sim.tendCars(TICK)
  expect(sim.cars).toEqual(kept)
  // The mark goes once a car is within 90 m behind the player.
  expect(kept.map(car => !!car.back)).toEqual([false, false, false, true, false])
})

it('the road is busy from the start, but for the place where the player stands', () => {
  const sim = new Sim(testOptions(2, { world: new StraightWorld(1), shift: dayShift({ clock: 420 }) }))
  expect(sim.cars.length).toBeGreaterThan(15)
  expect(sim.cars.length).toBeLessThanOrEqual(sim.density())
  for (const { z } of sim.cars) expect(z > 55 && z < 680).toBe(true)
  drive(sim, 1, coast)
  expect(sim.cars.every(car => car.v > 0)).toBe(true)
})
