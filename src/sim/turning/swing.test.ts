/*
 * Sets a bus alone before a junction and checks its danger zone, the gap that traffic keeps behind
 * it, and the tips to its driver.
 */
import { expect, it } from 'vitest'
import { coast, drive, trafficCar } from '../test-drive.fixture'
import { aloneAtJunction, BUS_BODY } from '../traffic/city-tour.fixture'

function bus(before: number, x: number, blink: -1 | 0 | 1) {
  const made = aloneAtJunction({ before, x, phase: 5 }, { body: BUS_BODY })
  Object.assign(made.sim, { blink })
  return made
}

// Each row after the first changes one value: 121 m is beyond the 120 m reach, x 0 is another
// lane, the signal points left or is off.
it.each<[before: number, x: number, blink: -1 | 0 | 1, shows: boolean]>([
  [100, 3.5, 1, true],
  [121, 3.5, 1, false],
  [100, 0, 1, false],
  [100, 3.5, -1, false],
  [100, 3.5, 0, false],
])('the danger zone %d m before the line, at %d, signal %d: %s', (before, x, blink, shows) => {
  expect(bus(before, x, blink).sim.dangerZone() !== null).toBe(shows)
})

it('the zone leads round the corner, and holds from the line on without the signal', () => {
  const { sim } = bus(10, 3.5, 1)
  const zone = sim.dangerZone()!
  expect(zone.rear[0][0]).toBeCloseTo(3.5 + 1.25)
  expect(zone.rear.at(-1)![1]).toBeCloseTo(14.91 - 3.5 - 1.25, 0)
  // That leaves 1 m to the line; under 2 m the last zone is returned before the signal is read,
  // hence the same object.
  sim.p.z += 9
  Object.assign(sim, { blink: 0 })
  expect(sim.dangerZone()).toBe(zone)
})

it('cars keep behind the tail of a bus that signals, also in the next lane', () => {
  const gap = (blink: 0 | 1) => {
    const { sim } = bus(20, 3.5, blink)
    return sim.leader(trafficCar({ z: sim.p.z - 20, x: 0, w: 2.5 }), 0)
  }
  expect([gap(0) < 20, gap(1) < 20]).toEqual([false, true])
})

it('each tip comes once', () => {
  const { sim, told } = bus(25, 3.5, 1)
  sim.blinkTick = () => {}
  sim.cars.push(trafficCar({ z: sim.p.z, x: 0, w: 2.5, vd: 0 }))
  // At 25 m both tips are due, but the lane tip returns early, so the car alongside waits for a
  // later call.
  drive(sim, 2, coast)
  expect(told).toEqual(['大车右转有内轮差，请减速并留足转角空间', '左侧有车并排，拐弯时车身会扫过去，等它过去再拐'])
})
