/*
 * Lets a random driver loose among traffic and crossing cars for five minutes, once in each
 * handling. The seed drives the moods, lanes and crossings, so a run can be repeated. On the way
 * it watches for long overlaps and for cars pushed off the road; at the end it compares the repair
 * cost told to the player with the one booked.
 */
import { expect, it } from 'vitest'
import type { Career } from '../career/record'
import { clamp } from '../core/math'
import { type Random, rng } from '../core/random'
import { C } from '../world/constants'
import type { Intersection } from '../world/junction'
import { Sim } from './sim'
import type { DriveInput } from './state'
import { coast, dayShift, gas, TICK, testOptions } from './test-drive.fixture'
import type { CrossCar } from './traffic/car'

const lane = (R: Random): number => (Math.floor(R() * 3) - 1) * C.LANE

/** One car at a time crosses, blindly. */
function cross(sim: Sim, it: Intersection, R: Random): void {
  if (!it.cross.length) {
    const car: CrossCar = {
      kind: 'xcar',
      dir: 1,
      u: -40,
      z: it.zStop + 11.4,
      v: 9,
      v0: 9,
      col: 0,
      honk: false,
      dead: 0,
    }
    it.cross.push(R() < 0.5 ? car : { ...car, dir: -1, u: 40, z: it.zStop + 18.4 })
  }
  const car = it.cross[0]
  const contact = car.playerCrossContact
  if (contact) sim.yieldCrossCollision(it, car, TICK)
  else car.u += car.dir * car.v * TICK
  // A car still in contact 20 s after its wait ended is taken away, which frees the junction for
  // the next.
  if (contact && contact.until < sim.t - 20) it.cross = []
  if (Math.abs(car.u) > 45) it.cross = []
}

/** Drives like most people, but now and then like mad; backs out where it gets stuck. */
function driver(sim: Sim, R: Random): () => DriveInput {
  const { p } = sim
  // `back` starts at minus infinity because 0 would count as a backing just begun and put the
  // first three seconds in reverse.
  let [mad, to, moved, back, z] = [false, 0, 0, Number.NEGATIVE_INFINITY, 0]
  let input = gas
  return () => {
    const tick = Math.round(sim.t / TICK)
    if (tick % 900 === 0) {
      mad = R() < 0.4
      to = lane(R)
    }
    if (Math.abs(p.z - z) > 1) {
      z = p.z
      moved = sim.t
    }
    if (mad) {
      // The cube keeps the sign but favours small angles: 0.5 becomes 0.125.
      if (tick % 60 === 0) input = { steer: (R() * 2 - 1) ** 3, gas: R() < 0.85, brake: R() < 0.1 }
      if (tick % 600 === 0) sim.setGear(R() < 0.35 ? 'R' : 'D')
      return input
    }
    // Stuck means less than about a metre gained in 8 s. The 12 s leave at least nine going
    // forward after three in reverse.
    if (sim.t - moved > 8 && sim.t > back + 12) {
      back = sim.t
      to = lane(R)
    }
    const gear = sim.t < back + 3 ? 'R' : 'D'
    sim.setGear(gear)
    if (p.gear !== gear) return { ...coast, brake: true }
    // Steers towards the lane and against the heading: 3 m off and straight gives 0.3.
    return { ...gas, steer: gear === 'R' ? 0 : clamp((to - p.x) * 0.1 - p.psi, -1, 1) }
  }
}

it.each([
  ['entertainment', 1, false],
  ['real', 2, true],
])('five minutes among others in the %s handling', (_, seed, steerReal) => {
  const R = rng(seed)
  let told = 0
  const emit = (...[type, text]: unknown[]) => {
    if (type === 'toast') told += Number(/修车.* ¥(\d+)/.exec(String(text))?.[1] ?? 0)
  }
  const versions = { bridgeVersion: 1, tunnelVersion: 4, energyVersion: 1, energyStationVersion: 1 }
  const shift = dayShift({ ...versions, taxiStationLayoutVersion: 2 })
  const sim = new Sim(testOptions(seed, { career: { steerReal } as Career, shift, emit }))
  sim.verdictSettle = (...accident) => {
    Sim.prototype.verdictSettle.apply(sim, accident)
    const [, [money]] = sim.verdicts[0].model.lines as [unknown, [string]]
    // No fallback to 0 here: a line without the amount gives NaN, and the last check fails.
    told += Number(/自付修车 ¥(\d+)/.exec(money)?.[1])
  }
  const input = driver(sim, R)
  let inside = 0
  for (let i = 0; i < 18_000; i++) {
    for (const it of sim.world.inters) if (Math.abs(it.zStop - sim.p.z) < 60) cross(sim, it, R)
    sim.step(TICK, input())
    if (i % 6) continue
    // Looked at on every sixth tick, so each hit adds 0.1 s; one clear look starts the count
    // again.
    inside = sim.contactDepth(sim.collisionTargets(30)) > 0.01 ? inside + 6 * TICK : 0
    if (inside > 6) throw new Error(`inside somebody at ${sim.p.z}`)
    // A car may hang 0.3 m over the edge: at 1.8 m wide, its centre may reach 0.6 m short of
    // `C.HALF`.
    const away = sim.cars.find(car => Math.abs(car.x) > C.HALF - car.w / 2 + 0.3)
    if (away) throw new Error(`pushed off the road at ${away.z}`)
  }
  expect(sim.p.z).toBeGreaterThan(1000)
  expect(shift.today.crashes).toBeGreaterThan(3)
  expect(shift.today.repair).toBe(told)
})
