/*
 * Checks how cars behave after the player has hit them: in his lane, behind him, on a cross street
 * and parked. The loops call the yield methods themselves before `sim.step`, so a contact found in
 * one step takes effect in the next. Most of the tests run past the end of a hold, to see both the
 * waiting and the leaving.
 */
import { expect, it } from 'vitest'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'
import { coast, gas, straightDrive, TICK, testDrive, trafficCar } from '../test-drive.fixture'
import type { CrossCar, TrafficCar } from '../traffic/car'
import { overlapDepth } from './boxes'

/** Moves cars that drive on at 5 m/s unless a contact holds them, and the player. */
function pass(sim: Sim, seconds: number, input = coast, each = () => {}): void {
  for (let i = Math.round(seconds / TICK); i > 0; i--) {
    for (const car of sim.cars) {
      // While `unlockUntil` lies ahead the yield isn't even asked for, so a player who keeps
      // pushing can't stop the car again.
      if ((car.unlockUntil ?? 0) <= sim.t && sim.yieldCollisionCar(car, TICK)) continue
      car.v = 5
      car.z += car.v * TICK
    }
    sim.step(TICK, input)
    each()
  }
}

it('a car that was run into stands for two seconds, however long one pushes, and then gets away', () => {
  const sim = straightDrive()
  const car = trafficCar({ z: 32.2, v: 5 })
  sim.cars.push(car)
  sim.p.v = 12
  pass(sim, 0.2, gas)
  expect(car.crashed).toBe(true)
  const { z } = car
  // Together with the 0.2 s above this stays under the two seconds from first contact. Pushing
  // renews `playerContactUntil` but not `playerContactFrom`, which ends the hold.
  pass(sim, 1.7, gas)
  expect(car.z).toBeCloseTo(z, 1)
  pass(sim, 4, gas)
  expect(car.z).toBeGreaterThan(z + 15)
})

it('cars behind make room for a player who backs out, from the end of the queue on', () => {
  const sim = straightDrive()
  const [first, second] = [trafficCar({ z: 22.8 }), trafficCar({ z: 17.8 })]
  sim.cars.push(first!, second!)
  sim.setGear('R')
  const starts = [first!.z, second!.z]
  for (let i = 0; i < 360; i++) {
    for (const car of sim.cars) sim.yieldCollisionCar(car, TICK)
    sim.step(TICK, gas)
    expect(overlapDepth(sim.playerBox(), sim.roadBox(first!))).toBeLessThan(0.01)
    expect(first!.z).toBeGreaterThanOrEqual(second!.z + 4.5)
  }
  const moved = [first!, second!].map((car, i) => starts[i] - car.z)
  // The cars start with a 0.5 m gap between them. For the first to move more than that, the second
  // must have been asked to back off too.
  expect(Math.min(...moved)).toBeGreaterThan(0.5)
  expect(sim.p.z).toBeLessThan(29.5)
})

/** A junction with the player on the line of a car from the left. */
function crossing(): {
  sim: Sim
  it: Intersection
  car: CrossCar
  wait: (seconds: number, input?: typeof gas) => void
} {
  const sim = testDrive(3)
  sim.world.ensure(200)
  const junction = sim.world.inters[0]
  const car: CrossCar = {
    ...{ kind: 'xcar', dir: 1, u: -2, z: junction.zStop + 11.4, v: 8, v0: 14, col: 0, honk: false, dead: 0 },
  }
  junction.cross = [car]
  Object.assign(sim.p, { z: junction.zStop + 5, x: 0, v: 8 })
  const wait = (seconds: number, input = coast) => {
    for (let i = Math.round(seconds / TICK); i > 0; i--) {
      // Without a contact the car stays put here, for nothing else in this loop drives it.
      if (car.playerCrossContact) sim.yieldCrossCollision(junction, car, TICK)
      sim.step(TICK, input)
      expect(overlapDepth(sim.playerBox(), sim.crossBox(junction, car))).toBeLessThan(0.01)
    }
  }
  return { sim, it: junction, car, wait }
}

it('a car on a cross street waits three seconds, pushed or not, and then leaves on its own way', () => {
  const { car, wait } = crossing()
  wait(0.5)
  expect(car.playerCrossContact).toBeDefined()
  const { u } = car
  wait(2.6, gas)
  // The wait returns before any move, so `u` is exactly equal; `??=` keeps the end of the first
  // contact however long the gas is held.
  expect(car.u).toBe(u)
  wait(2)
  expect(car.u).toBeGreaterThan(u + 1)
  expect(car.v).toBeCloseTo(1.5, 5)
})

it('with no way ahead it backs off, and with none at all it stands', () => {
  const { sim, it: junction, car, wait } = crossing()
  wait(0.5)
  const blocker = (u: number): CrossCar => ({ ...car, u, playerCrossContact: { until: 1e9, backLimit: 0 } })
  // Leaves about 2 cm ahead, less than one 4 cm step of `contactPath`.
  junction.cross.push(blocker(car.u + 4.52))
  const { u } = car
  wait(12)
  // `backLimit` is 4 m behind the place of contact. At 0.75 m/s that takes over five seconds after
  // the wait, so 12 s are enough.
  expect(car.u).toBeCloseTo(u - 4, 1)
  junction.cross.push(blocker(car.u - 4.51))
  wait(1)
  expect(car.playerCrossContact).toMatchObject({ blocked: true, direction: 0, speed: 0 })
  expect(sim.shift.today.crashes).toBe(1)
})

it('a parked car that was hit leaves after two seconds, as soon as the lane is free', () => {
  const sim = straightDrive()
  const parked = { ...trafficCar({ z: 32.1, x: C.LANE + 0.3 }), v: 0 as const, parked: true as const }
  sim.world.obst.push(parked)
  const beside = trafficCar({ z: 34, x: C.LANE, tx: C.LANE, len: 2 })
  const wait = (seconds: number) => {
    for (let i = Math.round(seconds / TICK); i > 0; i--) {
      sim.parkedLeaveTick()
      sim.step(TICK, coast)
    }
  }
  sim.p.v = 5
  wait(1.9)
  expect(sim.cars).toEqual([])
  sim.cars.push(beside)
  // The two seconds are over by now, but the car beside still takes up the lane, so the parked one
  // must stay.
  wait(2)
  expect(sim.cars).toEqual([beside])
  sim.cars = []
  wait(0.6)
  const car = sim.cars[0] as TrafficCar
  // The same object moves from `obst` to `cars`; a copy would fail here.
  expect(car).toBe(parked)
  expect(sim.world.obst).not.toContain(parked)
  expect(car).toMatchObject({ parked: false, tx: parked.x, v: 0 })
  expect(car.hazardUntil).toBeCloseTo(sim.t + 5, 0)
  expect(sim.parkedLeaving).toEqual([])
})
