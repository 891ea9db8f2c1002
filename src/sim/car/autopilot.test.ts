import { expect, it } from 'vitest'
import { light } from '../../world/signals'
import { Sim } from '../sim'
import type { DriveInput } from '../state'
import { dayShift, TICK, testOptions } from '../test-drive.fixture'

it.each([1, 8])('the car behind the home screen drives down road %i, stops at red lights and hits nobody', seed => {
  const sim = new Sim(testOptions(seed, { demo: true, shift: dayShift({ clock: 480, end: 1e9 }) }))
  let crashes = 0
  sim.crash = () => void crashes++
  let stops = 0
  const input: DriveInput = { steer: 0, gas: false, brake: false }
  for (let i = 0; i < 36_000; i++) {
    const { z, v } = sim.p
    // Once a frame, at 30 frames a second.
    if (i % 2 === 0) sim.autoInput(input)
    sim.step(TICK, input)
    const it = sim.world.nextInter(z + 2)
    if (it && sim.p.z + 2 >= it.zStop) expect(light(it, sim.t - 1)).not.toBe('r')
    if (v > 0.05 && sim.p.v <= 0.05) stops++
  }
  expect(sim.p.z).toBeGreaterThan(4000)
  expect(stops).toBeGreaterThan(0)
  expect(crashes).toBe(0)
})
