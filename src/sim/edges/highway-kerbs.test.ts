/*
 * Steps a car along a highway route against its rails, into a toll lane and beside a neighbour,
 * judging it by position, toasts and contact depth. The tests share one world and route, but `at`
 * gives each run its own sim and toast list.
 */
import { expect, it } from 'vitest'
import type { Sim } from '../sim'
import { coast, drive, gas, highwayRoad, TICK, testDrive, trafficCar } from '../test-drive.fixture'

const { world, route } = highwayRoad()

function at(z: number, x: number, v: number, psi = 0): { sim: Sim; toasts: unknown[] } {
  const toasts: unknown[] = []
  const emit = (...[type, text]: unknown[]) => void (type === 'toast' && toasts.push(text))
  const sim = testDrive(1, { world, charm: '', chance: () => 0, emit })
  // Only scrapes are of interest.
  sim.leaveRoad = () => {}
  Object.assign(sim.p, { z, x, v, psi })
  return { sim, toasts }
}

it('leaning on the rail of a highway keeps the car on it, and only driving into it is a scrape', () => {
  const z = route.zSec0! + 50
  const leaning = at(z, 7, 30)
  for (let i = 0; i < 120; i++) {
    leaning.sim.step(TICK, { ...gas, steer: 0.05 })
    expect(leaning.sim.p.x).toBeLessThanOrEqual(7.5)
  }
  expect(leaning.sim.p.v).toBeGreaterThan(28)
  expect(leaning.toasts).toEqual([])

  // At 20 m/s, 0.12 rad is about 2.4 m/s sideways, above the 1.6 of a scrape; the touch cuts the
  // heading to 0.3 of that, about 0.7 m/s, so one toast follows.
  const driving = at(z, 7, 20, 0.12)
  drive(driving.sim, 1, coast)
  expect(driving.toasts).toEqual(['剐蹭了！修车 ¥11'])
})

it('a car is led into a toll lane', () => {
  const barrier = route.zTollIn!
  const { sim, toasts } = at(barrier - 60, 9, 8)
  while (sim.p.z < barrier - 2) drive(sim, TICK, { ...coast, gas: sim.p.v < 8 })
  // The funnel leaves 0.4 m on either side of the lane's middle; 0.01 is tolerance.
  expect(Math.abs(sim.p.x - 7.9)).toBeLessThan(0.41)
  expect(toasts).toEqual([])
})

it('where the plaza closes in, a neighbour holds the car, and it can back out', () => {
  const barrier = route.zTollIn!
  const { sim } = at(barrier + 9, 12.3, 5)
  // Its right side lies at 11.25, just left of the car's at about 11.4.
  const neighbour = trafficCar({ z: barrier + 12, x: 10, len: 18, w: 2.5 })
  sim.cars.push(neighbour)
  for (let i = 0; i < 360; i++) {
    sim.step(TICK, { ...gas, gas: sim.p.v < 5 })
    expect(sim.contactDepth(sim.collisionTargets())).toBeLessThan(1e-6)
  }
  expect(sim.contactState.isPinned).toBe(true)
  const { z } = sim.p
  sim.setGear('R')
  drive(sim, 3, gas)
  expect(sim.p.z).toBeLessThan(z - 2)
})
