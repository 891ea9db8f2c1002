/*
 * Carries a car along a hand-made line, tick by tick, until it is let go, then replaces turnSlowIn
 * to see how a demanded slowdown acts on throttle and brake.
 */
import { expect, it } from 'vitest'
import { ease } from '../../core/math'
import { brake, coast, drive, gas, straightDrive, TICK } from '../test-drive.fixture'
import { type TurnLine, turnPathAt } from './turn-line'

/** A line on a straight road that swings 3.5 m to the right between 60 and 100 m. */
function swing(): TurnLine {
  const at = (z: number) => 3.5 * ease((z - 60) / 40)
  // 61 points a metre apart, from 50 to 110, in step with z0 and z1 below.
  const zs = Array.from({ length: 61 }, (_, i) => 50 + i)
  // Central difference. Taking the change of this slope as the curvature is close enough only
  // while the swing is shallow.
  const slope = (z: number) => (at(z + 0.01) - at(z - 0.01)) / 0.02
  return {
    zs,
    xs: zs.map(at),
    ths: zs.map(z => Math.atan(slope(z))),
    ks: zs.map(z => (slope(z + 0.1) - slope(z - 0.1)) / 0.2),
    ss: zs.map(z => z - 50),
    z0: 50,
    z1: 110,
    i: 0,
    fromCar: false,
    need: 0,
    late: false,
    rank: 0,
    unsafe: 0,
  }
}

it('a car is carried along the line, drifts a little towards it and is let go behind it', () => {
  const sim = straightDrive()
  const line = swing()
  Object.assign(sim.p, { z: 45, x: 0, v: 14 })
  Object.assign(sim.turnState, { line, sign: 1, v0: 14 })
  const point = { x: 0, th: 0, k: 0 }
  let drifted = 0
  // Ends because lineHere drops the line once the car is more than 2 m beyond z1, so past 112.
  while (sim.turnState.line) {
    drive(sim, TICK, { ...coast, gas: sim.p.v < 14 })
    if (turnPathAt(line, sim.p.z, point)) expect(Math.abs(sim.p.x - point.x)).toBeLessThan(0.4)
    expect(sim.drift).toBeGreaterThanOrEqual(0)
    drifted = Math.max(drifted, sim.drift)
  }
  expect(sim.p.z).toBeGreaterThan(112)
  expect(drifted).toBeGreaterThan(0.01)
  // calmZ lies max(12, 2 * v) ahead: 28 m at 14 m/s. The precision of -1 allows 5 m either way.
  expect(sim.turnState.calmZ).toBeCloseTo(sim.p.z + 28, -1)
  drive(sim, 2, gas)
  expect(sim.drift).toBe(0)
})

it.each([
  ['the accelerator yields to the turn ahead', { cap: 5, decel: 0, max: 3 }, 0, 0],
  ['the brake adds what coasting lacks', { cap: Infinity, decel: 2.5, max: 3 }, 0, 2.5],
])('%s', (_, slowIn, throttle, decel) => {
  const sim = straightDrive()
  sim.p.v = 15
  sim.turnSlowIn = () => slowIn
  drive(sim, 1, gas)
  expect(sim.p.thr).toBe(throttle)
  expect(-sim.p.acc).toBeGreaterThan(decel - 0.1)
  expect(-sim.p.acc).toBeLessThan(Math.max(decel, 0.9) + 0.1)
  sim.turnSlowIn = () => null
  drive(sim, 0.5, brake)
  expect(-sim.p.acc).toBeGreaterThan(6)
})
