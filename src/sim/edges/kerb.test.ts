import { expect, it } from 'vitest'
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import type { Sim } from '../sim'
import { gas, straightDrive, TICK, testDrive } from '../test-drive.fixture'

const bus = { front: 7.5, rear: 2, width: 2.5, wheelbase: 5.5 }

/** Drives on, and answers the furthest that the body reached to the right. */
function reach(sim: Sim, seconds: number, steer: () => number): number {
  let out = 0
  for (let i = Math.round(seconds / TICK); i > 0; i--) {
    sim.step(TICK, { ...gas, gas: sim.p.v < 5, steer: steer() })
    out = Math.max(out, sim.playerBounds()!.x1)
  }
  return out
}

it('a bus that leans on the kerb drives on along it', () => {
  const sim = straightDrive({ body: bus })
  expect(reach(sim, 10, () => 0.5)).toBeCloseTo(C.HALF, 3)
  expect(sim.p.z).toBeGreaterThan(60)
  // One that is found outside is not thrown back, but gets no further out.
  sim.p.x += 0.5
  expect(reach(sim, 1, () => 0.5)).toBeLessThan(C.HALF + 0.5 + 1e-3)
  expect(reach(sim, 0.1, () => -1)).toBeGreaterThan(C.HALF + 0.3)
})

it('its rear wheels may cut the corner of a right turn, and the kerb closes behind it', () => {
  const sim = testDrive(3, { body: bus })
  sim.world.ensure(200)
  const it = sim.world.inters[0]
  Object.assign(sim.p, { z: it.zStop - 20, v: 5 })
  sim.decide(it, 'R')
  const keepLane = () =>
    clamp((C.LANE - sim.p.x) * 0.5 - sim.p.psi * 2, -1, 1) + 0.35 * Number(sim.bodyTurnAt() !== null)
  const cut = reach(sim, 11, keepLane)
  expect(cut).toBeGreaterThan(C.HALF + 0.3)
  // The sweep of its turn, and a little grace.
  expect(cut).toBeLessThan(6.23 + 0.21)
  expect(sim.p.z).toBeGreaterThan(it.zEnd)
  expect(reach(sim, 4, keepLane)).toBeLessThan(C.HALF + 1e-3)
})
