/*
 * Drives simulated vehicles against parked cars, fences and a pump, and checks when a wedged one
 * is put down further back. The cage is built around the vehicle's present position, so the
 * vehicle must be placed first. Steady throttle then lets the pushing time build up inside the
 * sim, and the outcome is read from the emitted event, the position or the contact state.
 * Counterexamples hold the same push or cage but change one condition.
 */
import { expect, it } from 'vitest'
import { saveWithRun, TestRide } from '../../bus/drive/bus-driver.fixture'
import { hauling, TestHaulier } from '../../freight/haulier.fixture'
import type { Obstacle } from '../../world/segments'
import type { Sim } from '../sim'
import type { DriveInput } from '../state'
import { coast, dayShift, drive, gas, straightDrive, TICK, testDrive } from '../test-drive.fixture'
import { overlapDepth } from './boxes'

/**
 * `z` is the rear end: the car reaches from `z` to `z + 4.5`.
 */
const parked = (z: number, x: number, kind: Obstacle['kind'] = 'car'): Obstacle => ({
  ...{ kind, z, x, len: 4.5, w: 1.8, v: 0, parked: true },
})

/** Four cars stand `gap` metres from the vehicle. */
function cage({ p, body, world }: Sim, gap = 0.05, kind?: Obstacle['kind']): void {
  const { front, rear, width } = body ?? { front: 2, rear: 2.6, width: 1.8 }
  // Half of both widths plus the gap: 0.9 + 0.9 + 0.05 = 1.85 m for the taxi. The sides are
  // measured from x = 0, so the vehicle has to stand there.
  const beside = width / 2 + 0.9 + gap
  world.obst = [
    parked(p.z + front + gap, 0, kind),
    parked(p.z - rear - gap - 4.5, 0, kind),
    parked(p.z - 2.5, beside, kind),
    parked(p.z - 2.5, -beside, kind),
  ]
}

/** A caged car; its front is at 102 m. */
function caged(gap?: number, kind?: Obstacle['kind']): { sim: Sim; escapes: () => number } {
  let escapes = 0
  const emit = (...[event]: unknown[]) => {
    if (event === 'vehicle-escaped') escapes++
  }
  const sim = straightDrive({ emit })
  Object.assign(sim.p, { z: 100, x: 0 })
  cage(sim, gap, kind)
  return { sim, escapes: () => escapes }
}

it('six seconds of pushing free a car that has no way out, for nothing', () => {
  const { sim, escapes } = caged()
  drive(sim, 5.9, gas)
  expect(escapes()).toBe(0)
  // Read only after the pushing, so that a scrape against the cage doesn't count as a cost of the
  // escape.
  const { repair } = sim.shift.today
  while (!escapes() && sim.t < 7) drive(sim, TICK, gas)
  expect(escapes()).toBe(1)
  expect(sim.p.z).toBeLessThan(96)
  expect(sim.collisionTargets().every(({ box }) => overlapDepth(sim.playerBox(), box) === 0)).toBe(true)
  expect(sim.p).toMatchObject({ v: 0, gear: 'D', psi: 0 })
  expect([sim.shift.today.repair, sim.shift.today.tow]).toEqual([repair, undefined])
})

const onTheWay = (sim: Sim) => sim.p.v > 5 && sim.p.z > 60
it.each<[string, begin: () => Sim, uphill: number]>([
  ['bus', () => new TestRide(saveWithRun({ large: true })).until(onTheWay).sim, 0],
  ['truck', () => new TestHaulier(hauling()).until(onTheWay).sim, 0],
  [
    'truck on the steepest road',
    () => new TestHaulier(hauling({ selected: 'freight_heavy' })).until(onTheWay).sim,
    0.7,
  ],
])('a %s gets free as well, unless it has room to back out', (_, begin, uphill) => {
  const sim = begin()
  // Without moving traffic only the cage can hold the vehicle; a positive `uphill` pulls it back
  // between two touches.
  Object.assign(sim, { cars: [], onc: [], traffic() {}, slopeAcceleration: () => -uphill })
  Object.assign(sim.p, { x: 0, psi: 0, v: 0 })
  const { z } = sim.p
  cage(sim)
  // Index 1 is the car behind; without it a short way back is open, so even 8 s of pushing must
  // not move the vehicle.
  const [behind] = sim.world.obst.splice(1, 1)
  drive(sim, 8, gas)
  expect(sim.p.z).toBeCloseTo(z, 0)
  sim.world.obst.push(behind)
  // Three seconds are enough: the 6 s of patience are already used up, and looks for a way out
  // come 2 s apart.
  drive(sim, 3, gas)
  expect(sim.p.z).toBeLessThan(z - 4)
})

it.each<[why: string, seconds: number, prepare: (sim: Sim) => void, input?: DriveInput]>([
  ['has room to back out', 8, sim => sim.world.obst.splice(1, 1)],
  ['only waits', 8, () => {}, coast],
  ['brakes', 8, () => {}, { ...gas, brake: true }],
  ['was freed a moment ago', 9.5, sim => Object.assign(sim.contactState, { escapeAfter: 10 })],
  ['has fences around it', 9, sim => sim.world.obst.splice(0, 4, ...caged(0.05, 'work').sim.world.obst)],
])('a car is not moved that %s', (_, seconds, prepare, input = gas) => {
  const { sim, escapes } = caged()
  prepare(sim)
  drive(sim, seconds, input)
  expect(escapes()).toBe(0)
  expect(sim.p.z).toBeGreaterThan(99)
})

it('a car that is wedged at a station comes out through the mouth of its kerb', () => {
  const modern = { energyVersion: 1, energyStationVersion: 1, taxiStationLayoutVersion: 2 }
  for (const seed of [1, 2, 3, 4]) {
    const sim = testDrive(seed, { shift: dayShift(modern) })
    sim.world.ensure(1500)
    const { z, bays, entrances } = sim.world.segs.find(s => s.energyCityStation)!.energyCityStation!
    // Odd seeds take bay 1, even ones bay 0.
    const { u0, u1 } = bays[seed % 2].zone
    // Slanted against a pump.
    Object.assign(sim.p, { z: z - 6, x: (u0 + u1) / 2, psi: 0.5 })
    drive(sim, 3, gas)
    expect(sim.p.v).toBe(0)
    // `escapeAfter` stays 0 until the car is put down, which makes it the sign of an escape here;
    // 12 s bounds the wait.
    while (sim.contactState.escapeAfter === 0 && sim.t < 12) drive(sim, TICK, gas)
    expect([sim.p.z, sim.p.x]).toEqual([expect.closeTo(entrances[0].road, 3), expect.closeTo(3.5, 3)])
  }
})

it('a car that is wedged just past a stop line may be put down where it stands', () => {
  const sim = testDrive(3)
  sim.world.ensure(300)
  Object.assign(sim.p, { z: sim.world.inters[0].zStop + 0.05, x: 1.7 })
  // With no targets, as for a tow, the spot 5 cm past the line must itself be accepted; a null
  // landing would fail too.
  expect(sim.nearbyLanding([], true)?.z).toBe(sim.p.z)
})
