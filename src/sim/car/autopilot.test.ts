/*
 * Lets the autopilot drive simulations without a player. autoInput fills one reused input record,
 * then step moves the car by a tick with what it finds there; the tests judge how far it gets,
 * which lights it passes and whether it crashes.
 */
import { expect, it } from 'vitest'
import { light } from '../../world/signals'
import { Sim } from '../sim'
import type { DriveInput } from '../state'
import { dayShift, StraightWorld, TICK, testOptions, trafficCar } from '../test-drive.fixture'
import { aloneAtJunction } from '../traffic/city-tour.fixture'

function drive(seed: number) {
  const sim = new Sim(testOptions(seed, { demo: true, shift: dayShift({ clock: 480, end: 1e9 }) }))
  let crashes = 0
  // Only counts, in place of the real crash, so the drive runs on and reports a total.
  sim.crash = () => void crashes++
  let stops = 0
  const input: DriveInput = { steer: 0, gas: false, brake: false }
  for (let i = 0; i < 36_000; i++) {
    const { z, v } = sim.p
    // Once a frame, at 30 frames a second.
    if (i % 2 === 0) sim.autoInput(input)
    sim.step(TICK, input)
    const it = sim.world.nextInter(z + 2)
    // The light is read one second back, so crossing the line within the first second of red still
    // passes.
    if (it && sim.p.z + 2 >= it.zStop) expect(light(it, sim.t - 1)).not.toBe('r')
    if (v > 0.05 && sim.p.v <= 0.05) stops++
  }
  expect(sim.p.z).toBeGreaterThan(4000)
  return { stops, crashes }
}

it('the car behind the home screen drives on, stops at red lights and hits nobody', () => {
  // On one road all lights may happen to be green.
  const drives = [1, 3, 8].map(drive)
  expect(drives.some(({ stops }) => stops > 0)).toBe(true)
  expect(drives.map(({ crashes }) => crashes)).toEqual([0, 0, 0])
})

it('wherever the light turns yellow before it, it stops or is through before red', () => {
  const input: DriveInput = { steer: 0, gas: false, brake: false }
  const ranRed = Array.from({ length: 60 }, (_, i) => i + 5).filter(before => {
    const { sim, it } = aloneAtJunction({ before, x: 0, phase: 45, v: 11.6 }, { demo: true })
    // Ends when the front reaches the line or after 10 s, so a car still waiting before it has not
    // run red.
    while (sim.t < 10 && sim.frontZ() < it.zStop) {
      sim.autoInput(input)
      sim.step(TICK, input)
    }
    return sim.frontZ() >= it.zStop && light(it, sim.t) === 'r'
  })
  expect(ranRed).toEqual([])
})

it('before roadworks it waits for a gap where it can still steer out', () => {
  const sim = new Sim(testOptions(1, { demo: true, world: new StraightWorld(1), shift: dayShift() }))
  sim.density = () => 0
  // The two blocks fill 150 to 180 m and leave the lane at -3.5, which the queue below occupies
  // from 0 to 168 m for the first 25 s.
  sim.world.obst = [0, 3.5].map(x => ({ kind: 'work', z: 150, x, v: 0, len: 30, w: 2.7, parked: true }))
  const queue = Array.from({ length: 25 }, (_, i) => trafficCar({ z: 7 * i, x: -3.5, vd: 0 }))
  Object.assign(sim.p, { z: 50, x: 0 })
  const input: DriveInput = { steer: 0, gas: false, brake: false }
  for (let t = 0; t < 50; t += TICK) {
    sim.cars = t < 25 ? queue : []
    sim.autoInput(input)
    sim.step(TICK, input)
  }
  expect(sim.p.z).toBeGreaterThan(180)
})
