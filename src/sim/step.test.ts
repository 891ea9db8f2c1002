/*
 * Runs whole drives step by step and holds them to rules. `play` feeds seeded, erratic controls to
 * a car and calls back after each step, where `beyond` and `numbers` tell whether it is still
 * within bounds and finite. The later tests put a car at a chosen place and check backing, a long
 * body's turn and a speed limit.
 */
import { describe, expect, it } from 'vitest'
import type { Career } from '../career/record'
import { rng } from '../core/random'
import { C } from '../world/constants'
import { OUTER } from './car/movement'
import { MARGIN } from './edges/boundary-slide'
import { junctionOutside } from './edges/junction-area'
import type { Sim } from './sim'
import { dayShift, drive, gas, straightDrive, TICK, testDrive } from './test-drive.fixture'

const modern = {
  bridgeVersion: 1,
  tunnelVersion: 4,
  energyVersion: 1,
  energyStationVersion: 1,
  taxiStationLayoutVersion: 2,
}

/** Somebody's child plays with wheel, pedals and lever. */
function play(sim: Sim, seed: number, steps: number, check: () => void): void {
  const R = rng(seed)
  let input = gas
  for (let i = 0; i < steps; i++) {
    if (i % 40 === 0) {
      // Held for 40 steps, two thirds of a second. The cube keeps the sign but favours gentle
      // steering: 0.5 becomes 0.125. The draws depend on the seed alone, so a rerun gets the same
      // controls.
      input = { steer: (R() * 2 - 1) ** 3, gas: R() < 0.75, brake: R() < 0.15 }
      if (R() < 0.1) sim.setGear(R() < 0.35 ? 'R' : 'D')
    }
    sim.step(TICK, input)
    check()
  }
}

/** Metres by which the car is further out than anyone may get, and the width of road that this refers to. */
function beyond(sim: Sim): { out: number; road: string } {
  const { junction, p, world } = sim
  const left = world.owAt(p.z)
  if (junction)
    return { out: junctionOutside(junction.it, sim.playerPose(), MARGIN), road: `junction ${junction.it.id}` }
  const right = world.energyCityStationAt(p.z, p.x)?.bounds.u1 ?? OUTER
  // 0 within bounds. With `left` = 3 and `x` = -OUTER - 5 the car is 2 m out. The label names the
  // limits used, since distances from different ones can't be compared.
  return { out: Math.max(0, p.x - right, -OUTER - left - p.x), road: `street ${left}` }
}

const numbers = (sim: Sim): number[] => [
  ...Object.values(sim.p).filter(v => typeof v === 'number'),
  sim.shake,
  sim.roll,
]

describe.each([
  ['entertainment', false],
  ['real', true],
])('in the %s handling', (_, steerReal) => {
  const career = { steerReal } as Career

  it.each([1, 2, 3, 4])('nothing that a player does breaks road %i', seed => {
    const sim = testDrive(seed, { career, shift: dayShift(modern) })
    let before = beyond(sim)
    play(sim, seed, 10_000, () => {
      const { p } = sim
      // This comes first because NaN fails every comparison and would slip through the checks
      // below.
      if (!numbers(sim).every(Number.isFinite)) throw new Error(`not a number at ${p.z}`)
      if (p.gear === 'D' ? p.v < 0 : p.v > 0) throw new Error(`${p.v} m/s in ${p.gear} at ${p.z}`)
      // Who is outside comes back, and nobody gets out.
      const now = beyond(sim)
      // Being outside is allowed if it doesn't grow, apart from rounding. The step on which the
      // limits change is not judged.
      if (now.road === before.road && now.out > before.out + 1e-6) throw new Error(`${now.out} m outside at ${p.z}`)
      before = now
    })
    expect(sim.maxFront).toBeGreaterThan(200)
  })

  it('the same drive ends the same', () => {
    const [first, second] = [0, 1].map(() => {
      const sim = testDrive(7, { career, shift: dayShift(modern) })
      play(sim, 7, 9000, () => {})
      const { p, t, shift } = sim
      return { p, t, shift, way: sim.maxFront }
    })
    expect(second).toEqual(first)
  })
})

it('a car never backs into road that was trimmed away', () => {
  const sim = testDrive(2)
  while (sim.world.first === 0) drive(sim, 10, { ...gas, steer: -sim.p.x / 20 })
  // `first` counts segments, so `C.SEG` turns it into metres. The car has 20 m to back up and must
  // stop between 8 and 9 m from the edge.
  sim.p.z = sim.world.first * C.SEG + 20
  sim.p.v = 0
  sim.setGear('R')
  drive(sim, 20, gas)
  expect(sim.p.z).toBeGreaterThanOrEqual(sim.world.first * C.SEG + 8)
  expect(sim.p.z).toBeLessThan(sim.world.first * C.SEG + 9)
})

it('a truck keeps its lane through a turn, and a bus its limit', () => {
  const truck = { front: 2.2, rear: 6, width: 2.4, wheelbase: 4.8 }
  const sim = testDrive(3, { body: truck, bodyJunction: true })
  sim.world.ensure(200)
  const it = sim.world.inters[0]
  Object.assign(sim.p, { z: it.zStop - 20, v: 4 })
  sim.decide(it, 'R')
  // Set by hand, as the car is put down in mid-approach; `Object.assign` gets past the readonly
  // types.
  Object.assign(sim, { turnIt: it })
  Object.assign(sim.turnState, { bodyLane: C.LANE })
  const heading = sim.worldHeading()
  while (sim.p.z < it.zEnd + 20) {
    drive(sim, TICK, { steer: 0, gas: sim.p.v < 4, brake: false })
    expect(Math.abs(sim.p.x - C.LANE)).toBeLessThan(1)
  }
  expect(sim.worldHeading() - heading).toBeCloseTo(Math.PI / 2, 1)

  const bus = { front: 7.5, rear: 2, width: 2.5, wheelbase: 5.5 }
  const loaded = straightDrive({ body: bus, physics: { topKph: 55, load: 1, loadAccelerationReduction: 0.3 } })
  let way = 0
  for (let i = 0; i < 60 / TICK; i++) {
    drive(loaded, TICK, gas)
    // `distance` covers one step only, so each `drive` call here must be exactly one step long.
    way += loaded.moveState.distance
  }
  expect(loaded.p.v * 3.6).toBeCloseTo(55 * 1.05, 0)
  expect(way).toBeCloseTo(loaded.p.z - 30, 3)
})
