/*
 * Sets single cars around a player who mostly stands at 200 m, runs the simulation and checks
 * where they end up. Most tests build the scene with `standing`, change a field or two, let
 * `drive` run for some seconds and then read the same car objects, which the traffic moves in
 * place. Two tests ask `leader` directly and take no step. Positions are compared from the back of
 * a car, its front being `z + len`.
 */
import { expect, it } from 'vitest'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { Sim } from '../sim'
import { brake, coast, dayShift, drive, StraightWorld, TICK, testOptions, trafficCar } from '../test-drive.fixture'
import type { TrafficCar } from './car'
import { BUS_BODY } from './city-tour.fixture'

/** The player stands at 200 m in the middle lane, with these cars around him. */
function standing(...cars: TrafficCar[]): Sim {
  // Each scene gets a world of its own, because tests overwrite its `inters` and `obst`.
  const sim = new Sim(testOptions(1, { world: new StraightWorld(1), shift: dayShift() }))
  sim.density = () => 0
  sim.cars = cars
  Object.assign(sim.p, { z: 200, x: 0 })
  return sim
}
const behind = (more: Partial<TrafficCar> = {}) => trafficCar({ z: 185, x: 0, v: 5, v6: 12, ...more })

it('who is stuck behind the player looks for a way around him, but not when a light is red', () => {
  const unlucky = () => 0.999
  const free = behind()
  const sim = standing(free)
  sim.chance = unlucky
  drive(sim, 12, brake)
  expect(free.z).toBeGreaterThan(210)

  const waiting = behind()
  const queue = standing(waiting)
  queue.chance = unlucky
  const red = { off: 10, g: 1, cycle: 1000 }
  queue.world.inters = [{ ...red, zStop: 205, zStart: 210, zEnd: 235, cross: [] } as never as Intersection]
  drive(queue, 12, brake)
  expect(waiting.tx).toBe(0)
  // The red light alone would let the front come up to 203.5 m, 1.5 m before the line at 205, so
  // this bound shows that the car still waits behind the player.
  expect(waiting.z + waiting.len).toBeLessThan(197.4)
})

it('a nose in the next lane stops those behind it while the car creeps, not when it drives', () => {
  const sim = standing()
  const car = trafficCar({ z: 180, x: 3.5 })
  Object.assign(sim.p, { x: 1.2, psi: 0.3 })
  sim.p.v = 2
  expect(sim.leader(car, 3.5)).toBeLessThan(20)
  // No step runs between the two looks, so `leader` has to judge the player's speed at the call
  // itself.
  sim.p.v = 5
  expect(sim.leader(car, 3.5)).toBeGreaterThan(20)
})

it('a bus between two lanes holds up both', () => {
  const sim = standing(trafficCar({ z: 260, x: 1.75, len: 11, w: 2.5, type: 'bus' }))
  // The bus covers 0.5 to 3.0 m across. The player at 200 m is behind the askers at 230 m and
  // doesn't count.
  const gaps = [-3.5, 0, 3.5].map(x => sim.leader(trafficCar({ z: 230, x }), x))
  expect(gaps.map(gap => gap < 90)).toEqual([false, true, true])
})

it('a car half-way into the lane of a standing player gives up, and drives on in its own', () => {
  const car = trafficCar({ z: 197, x: 2.2, tx: 0, v6: 12 })
  // Unlocking needs 4 s below 0.3 m/s, which would leave 1 s for more than 8 m, so the car has to
  // give up sooner.
  drive(standing(car), 5, brake)
  expect(car.x).toBe(3.5)
  expect(car.z).toBeGreaterThan(205)
})

it('a car that has to leave its lane does so before the standing player who waits for it', () => {
  const car = trafficCar({ z: 208, x: 3.5, v6: 12 })
  const sim = standing(car)
  sim.world.obst = [{ kind: 'car', z: 215, x: 3.5, v: 0, len: 6, w: 1.8, parked: true }]
  Object.assign(sim.p, { x: 1.7, psi: -0.2 })
  drive(sim, 25, brake)
  // The parked car reaches from 215 to 221 m, so the whole car is past it.
  expect(car.z).toBeGreaterThan(222)
})

it('it does so too when another one stands close behind it', () => {
  const car = trafficCar({ z: 197, x: 1.96, tx: 0, v6: 12 })
  const next = trafficCar({ z: 191.5, x: 3.5, v6: 12 })
  const sim = standing(car, next)
  drive(sim, 3.5, brake)
  // 3.5 s is less than `PLAYER_LOCK_SEC`, so `playerUnlock` has not yet turned the car back.
  expect(car.tx).toBe(0)
  drive(sim, 9, brake)
  expect(car.x).toBe(3.5)
  expect(next.z).toBeGreaterThan(205)
})

it('a lorry that pulls out behind the player goes back when the next lane is taken: its queue could not pass either', () => {
  const lorry = { type: 'truck', len: 6.2, w: 2.1, v6: 12 } as const
  // The lorries overlap from 190.3 to 192.7 m. The player is not on the side this one moves to, so
  // `playerUnlock` returns it to lane 0 only because `alongside` finds the other.
  const pullsOut = trafficCar({ z: 190.3, x: 1.2, tx: 3.5, ...lorry })
  const next = trafficCar({ z: 186.5, x: 3.5, ...lorry })
  drive(standing(pullsOut, next), 20, brake)
  expect(next.z).toBeGreaterThan(205)
})

it.each([
  ['stops', 0, 0],
  ['drives on while it frees itself from him', 9, 2],
])('a car that a bus driver runs into %s', (_, unlockUntil, v) => {
  // While `t` is below `unlockUntil`, `driveCar` skips `yieldCollisionCar`, and the car keeps its
  // speed.
  const car = trafficCar({ z: 208, x: 0, v: 2, vd: 2, unlockUntil })
  const sim = new Sim(testOptions(1, { world: new StraightWorld(1), shift: dayShift(), body: BUS_BODY }))
  Object.assign(sim, { cars: [car], onc: [], density: () => 0 })
  Object.assign(sim.p, { z: 200, x: 0, v: 8 })
  drive(sim, 0.5, coast)
  expect([car.crashed, car.v]).toEqual([true, expect.closeTo(v)])
})

it.each([
  ['', 286, 293],
  [', and back first when it stands close behind them', 289.4, 294.9],
])('who pulls out from behind roadworks, or from their queue, rolls while it does%s', (_, ...places) => {
  const cars = places.map(z => trafficCar({ z, v6: 12 }))
  const sim = standing(...cars)
  sim.world.obst = [{ kind: 'work', z: 300, x: C.LANE, v: 0, len: 300, w: 2.4, parked: true }]
  let slides = 0
  for (let i = 0; i < 40 / TICK; i++) {
    const before = cars.map(car => car.z)
    sim.step(TICK, brake)
    cars.forEach((car, k) => {
      // Counts the time a car moves aside at under 0.1 m/s along the road; rolling back is rolling
      // too.
      if (car.xv && Math.abs(car.z - before[k]) < 0.1 * TICK) slides += TICK
    })
  }
  expect(cars.map(car => car.x)).toEqual([0, 0])
  expect(slides).toBeLessThan(0.3)
})

it('a new car is no faster than it can stop behind a parked one', () => {
  // Until `chaseLeaveAt`, `driveCar` returns at once, so this car stays where it is.
  const parked = trafficCar({ z: 400, parked: true, chaseLeaveAt: 1e9 })
  const sim = standing(parked)
  sim.spawnTrafficCar(383.4, 383.4, () => 0.999, false)
  const car = sim.cars[1]
  // It must not get out of the way.
  sim.chance = () => 0.999
  // Otherwise `driveCar` would set the speed to 0 just before the parked car and hide a start that
  // was too fast.
  sim.runsInto = () => false
  drive(sim, 5, brake)
  expect(parked.z - car.z - car.len).toBeGreaterThan(0.4)
})

it('a car with the player before its nose backs off, and no more than 3 m', () => {
  // They fill both side lanes from 190 to 210 m, so `leaveLane` fails and only backing off
  // remains.
  const walls = [-3.5, 3.5].map(x => trafficCar({ z: 190, x, len: 20, parked: true, chaseLeaveAt: 1e9 }))
  const car = trafficCar({ z: 192.8, x: 0, v6: 12, playerContactUntil: 0.1 })
  const sim = standing(car, ...walls)
  drive(sim, 3.9, brake)
  expect(car.z).toBeCloseTo(192.8, 1)
  drive(sim, 8, brake)
  expect(192.8 - car.z).toBeGreaterThan(0.5)
  expect(192.8 - car.z).toBeLessThan(3.01)
})

it('two cars that close in from both sides do not meet in the middle lane', () => {
  const [left, right] = [-3.5, 3.5].map(x => trafficCar({ z: 300, x, tx: 0, v: 10, v6: 12 })) as [
    TrafficCar,
    TrafficCar,
  ]
  const sim = standing(left, right)
  for (let i = 0; i < 20; i++) {
    drive(sim, 0.5, brake)
    // Looked at every 0.5 s, as an overlap on the way would not show at the end.
    expect(Math.abs(left.z - right.z) > 4.5 || Math.abs(left.x - right.x) > 1.8).toBe(true)
  }
})
