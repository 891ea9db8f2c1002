/*
 * Drives a simulated car on a straight road and checks what the emergency brake, cruise control,
 * energy recovery and mirror lamps do to it. `equipped` builds the drive from a career record,
 * then a test places traffic or sets state directly and advances the time. Some tests run whole
 * steps, so that the driver's input passes through the assists; others call one tick method alone
 * to keep the rest of the simulation out of the result.
 */
import { describe, expect, it } from 'vitest'
import type { Career } from '../../career/record'
import { carById } from '../../taxi/garage/cars'
import type { Sim } from '../sim'
import type { DriveInput, Ebike } from '../state'
import { brake, coast, dayShift, drive, gas, straightDrive, TICK, trafficCar, walkerAt } from '../test-drive.fixture'
import type { GhostCar } from '../traffic/car'
import type { Equipment } from './assist-records'

const KMH = 1 / 3.6

/** A drive in a car with these assists. */
function equipped(bought: Equipment, kmh = 0, car = 'c1'): Sim {
  const vehicles = { [`taxi:${car}`]: bought }
  // The mirror is bought and switched on in each such drive, so the lamp tests can pass an empty
  // equipment.
  const career = {
    driverAssist: { version: 1, vehicles },
    eMirror: { version: 1, vehicles: { [`taxi:${car}`]: true } },
  }
  const shift = dayShift({ energyVersion: 1 })
  const sim = straightDrive({ career: career as unknown as Career, car: carById(car), shift })
  sim.p.v = kmh * KMH
  return sim
}

describe('the emergency brake', () => {
  // The player's front is at 32 m.
  const standing =
    (z: number, x = 3.5) =>
    (sim: Sim) =>
      sim.cars.push(trafficCar({ z, x }))
  // The ghost starts beside the player's lane, so what counts is where it is foreseen to be:
  // moving sideways at 8 m/s, it enters the path or leaves it by the sign of `th`.
  const crossing = (th: number) => (sim: Sim) =>
    sim.ghosts.push({ x: -2, y: 0, z: -43, th, v: 8, vd: 8, len: 4.5, w: 1.8, type: 'car' } as GhostCar)
  const walker = (u: number) => (sim: Sim) => Object.assign(sim, { assistPedestrians: [walkerAt(sim.world, 42, u)] })
  const parkedBike = (sim: Sim) =>
    Object.assign(sim, {
      ebike: { z: 41, x: 5.9, tx: 5.9, v: 0, len: 1.8, w: 0.7, phase: 'out', done: true, yaw: 0 } as Ebike,
    })
  /** He steers towards the sidewalk, or is on it already. */
  const swerves = { x: 3.5, psi: 0.2 }
  const isOff = { x: 5.9, psi: 0 }

  // At 50 km/h, or 13.9 m/s, the brake waits until contact is less than 1 s away: 8 m to the car
  // at 40 take 0.6 s, 16 m to the one at 48 take 1.15 s. The swerving player points at what stands
  // on the sidewalk, yet it is ignored while he is on the road himself; from the sidewalk it
  // counts.
  it.each<[name: string, kmh: number, put: (sim: Sim) => unknown, brakes: boolean, at?: typeof isOff]>([
    ['a car that stands', 50, standing(40), true],
    ['a car that can be avoided yet', 50, standing(48), false],
    ['a car in the next lane', 50, standing(40, 0), false],
    ['a car, at 9 km/h', 9, standing(33), false],
    ['a car, at 10.5 km/h', 10.5, standing(33), true],
    ['a car that will be there', 50, crossing(Math.PI / 2), true],
    ['a car that drives away to the side', 50, crossing(-Math.PI / 2), false],
    ['someone on the road', 50, walker(3.5), true],
    ['someone on the sidewalk', 50, walker(5.9), false, swerves],
    ['someone on the sidewalk, from there', 50, walker(5.9), true, isOff],
    ['an e-bike that was parked there', 50, parkedBike, false, swerves],
    ['an e-bike that was parked there, from there', 50, parkedBike, true, isOff],
  ])('before %s at %f km/h', (_, kmh, put, brakes, at) => {
    const sim = equipped({ aeb: true }, kmh)
    Object.assign(sim.p, at)
    put(sim)
    sim.step(TICK, gas)
    expect(sim.aebHolds()).toBe(brakes)
  })

  it.each([{ aeb: false }, { cruise: true }])('does nothing with %o', bought => {
    const sim = equipped(bought, 50)
    standing(40)(sim)
    sim.step(TICK, gas)
    expect(sim.aebHolds()).toBe(false)
  })

  /** Driven at a car with the accelerator down, and stopped. */
  function stopped(): Sim {
    const sim = equipped({ aeb: true }, 40)
    standing(60)(sim)
    for (let i = 0; sim.p.v > 0 && i < 600; i++) sim.step(TICK, gas)
    return sim
  }

  it('stops before the car, and keeps the driver from pushing on for a second', () => {
    const sim = stopped()
    const { z } = sim.p
    expect(z).toBeLessThan(58)
    expect(sim.crashCd).toBe(0)
    // The accelerator has been down all along, so the car is held for 1 s: 0.9 s is too early, 1.5
    // s is past it. He can then creep on, since below 10 km/h the brake takes no new hold.
    drive(sim, 0.9, gas)
    expect(sim.p.z).toBe(z)
    drive(sim, 0.6, gas)
    expect(sim.p.z).toBeGreaterThan(z)
    expect(sim.aebHolds()).toBe(false)
  })

  it('gives the car back at once to who presses the accelerator anew', () => {
    const sim = stopped()
    drive(sim, 0.1, coast)
    // Letting go doesn't release the brake, it just lets the next press do so. Only 0.2 s have
    // passed, so the one-second rule can't explain the release.
    expect(sim.aebHolds()).toBe(true)
    drive(sim, 0.1, gas)
    expect(sim.aebHolds()).toBe(false)
    expect(sim.p.v).toBeGreaterThan(0)
  })

  it("leaves the driver's controls as they are", () => {
    const sim = equipped({ aeb: true }, 50)
    standing(40)(sim)
    // Frozen, so that a write to the driver's input would throw instead of passing unnoticed.
    const driver: DriveInput = Object.freeze({ steer: 0.1, gas: true, brake: false })
    sim.step(TICK, driver)
    expect(sim.p.brk).toBe(1)
  })
})

describe('the cruise control', () => {
  // Switching on rounds down to a multiple of 5, so 57 gives 55. A change while it is off is
  // refused; while it is on, the result is kept within 20 and 200, and 20 − 5 stays 20 but still
  // reports success.
  it.each<[kmh: number, presses: number[], set: number, done: boolean]>([
    [57, [0], 55, true],
    [19, [0], 0, false],
    [57, [5], 0, false],
    [57, [0, 5, -5, -5], 50, true],
    [22, [0, -5], 20, true],
    [57, [0, ...Array(40).fill(5)], 200, true],
    [57, [0, 0], 0, true],
  ])('at %i km/h, pressed %o', (kmh, presses, set, done) => {
    const sim = equipped({ cruise: true }, kmh)
    expect(presses.map(change => sim.setCruise(change)).at(-1)).toBe(done)
    expect(sim.cruiseShown()).toBe(set)
  })

  it.each<[string, Equipment, (sim: Sim) => unknown]>([
    ['is not bought', {}, () => {}],
    ['is off', { cruise: false }, () => {}],
    ['is braked', { cruise: true }, sim => drive(sim, 0.2, brake)],
    ['waits for the other gear', { cruise: true }, sim => sim.setGear('R')],
  ])('refuses a car that %s', (_, bought, before) => {
    const sim = equipped(bought, 60)
    before(sim)
    expect(sim.setCruise(0)).toBe(false)
  })

  it('holds its speed until someone brakes, and through the accelerator', () => {
    const sim = equipped({ cruise: true }, 60)
    sim.setCruise(0)
    drive(sim, 3, gas)
    drive(sim, 15, coast)
    expect(sim.p.v / KMH).toBeCloseTo(60, 0)
    drive(sim, 0.1, brake)
    expect(sim.cruiseShown()).toBe(0)
  })

  it('ends when the emergency brake takes over', () => {
    const sim = equipped({ cruise: true, aeb: true }, 60)
    sim.setCruise(0)
    sim.cars.push(trafficCar({ z: 60 }))
    drive(sim, 2, coast)
    expect([sim.aebHolds(), sim.cruiseShown()]).toEqual([true, 0])
  })
})

describe('recovered braking energy', () => {
  /** What braking from 80 km/h gives back, as a share of a full battery. */
  function regained(sim: Sim, input = brake, credit = 0.01): number {
    sim.energy!.level = 0.5
    Object.assign(sim.assistState, { regenCredit: credit })
    // Without this the drive would use up charge and add credit, and the level would no longer
    // show the recovery alone.
    sim.energyTick = () => {}
    drive(sim, 4, input)
    return sim.energy!.level - 0.5
  }

  it('comes from the brake only, and never more than was used', () => {
    // About 244 kJ of 216 MJ, a share of 0.0011. That is below the default credit of 0.01, so the
    // credit limits just the run with 1e-5.
    const energy = 0.5 * 1800 * (80 * KMH) ** 2 * 0.55
    const battery = 400 * 0.15 * 3.6e6
    const all = regained(equipped({ regen: true }, 80, 'c2'))
    expect(all / (energy / battery)).toBeGreaterThan(0.8)
    expect(all / (energy / battery)).toBeLessThanOrEqual(1)
    expect(regained(equipped({ regen: true }, 80, 'c2'), brake, 1e-5)).toBeCloseTo(1e-5, 9)
    for (const [sim, input] of [
      [equipped({ regen: true }, 80, 'c2'), coast],
      [equipped({ regen: false }, 80, 'c2'), brake],
      [equipped({ regen: true }, 80, 'c1'), brake],
    ] as const) {
      expect(regained(sim, input)).toBe(0)
    }
  })

  it('an impact gives nothing', () => {
    const sim = equipped({ regen: true }, 80, 'c2')
    Object.assign(sim.assistState, { regenCredit: 0.01 })
    sim.energy!.level = 0.5
    sim.p.brk = 0.1
    sim.assistRecover(20, 0, TICK)
    // The speed drops from 20 to 0 within one tick, but a brake pressed to 0.1 accounts for only
    // this part of the 20² = 400.
    const own = (2 * 20 * 0.1 * 8.5 * TICK) / 400
    expect((sim.energy!.level - 0.5) / ((0.5 * 1800 * 400 * 0.55) / (400 * 0.15 * 3.6e6))).toBeCloseTo(own, 3)
  })

  it('waits for what the drive uses', () => {
    const sim = equipped({ regen: true }, 80, 'c2')
    sim.energyTick(4, 1)
    // Three tenths of the used share of 0.01. The next use would go beyond 0.01, where the credit
    // is capped.
    expect(sim.assistState.regenCredit).toBeCloseTo(0.003)
    sim.energyTick(20, 1)
    expect(sim.assistState.regenCredit).toBe(0.01)
  })
})

describe('the lamps of the mirror', () => {
  const car = (x: number, z: number, v: number, tx = x) => trafficCar({ x, tx, z, v })
  // The player drives 60 km/h in the middle lane; his rear is at 27.4 m.
  const v = 60 * KMH
  // Who comes up counts within 3.5 s of closing: 8 m/s faster reaches 28 m, 4 m/s faster 14 m. The
  // last car is still in the player's own lane and lights the left lamp through its target `tx`.
  it.each<[string, ReturnType<typeof car>, blink: -1 | 0 | 1, lamps: [number, number]]>([
    ['someone beside him', car(3.5, 26, v), 0, [0, 1]],
    ['someone beside him, and a signal', car(-3.5, 26, v), -1, [2, 0]],
    ['a signal to the free side', car(-3.5, 26, v), 1, [1, 0]],
    ['someone far ahead', car(3.5, 31, v), 0, [0, 0]],
    ['someone who comes up fast', car(3.5, 0, v + 8), 0, [0, 1]],
    ['someone who follows', car(3.5, 0, v), 0, [0, 0]],
    ['someone who pulls out behind him', car(0, 12, v + 4, -3.5), 0, [1, 0]],
  ])('with %s', (_, other, blink, [l, r]) => {
    const sim = equipped({}, 60)
    sim.p.x = 0
    sim.cars.push(other)
    Object.assign(sim, { blink })
    sim.blindSpotTick()
    expect(sim.assistState.blindSpot).toEqual({ l, r })
  })

  it('stay lit for a moment, and go out at once when the car stands', () => {
    const sim = equipped({}, 60)
    sim.p.x = 0
    sim.cars.push(car(3.5, 26, v))
    const lampAfter = (seconds: number): number => {
      sim.t += seconds
      sim.blindSpotTick()
      return sim.assistState.blindSpot.r
    }
    expect(lampAfter(0)).toBe(1)
    sim.cars = []
    // A lamp holds for 0.4 s after the last sighting: 0.3 s is within that, 0.5 s is not.
    expect([lampAfter(0.3), lampAfter(0.2)]).toEqual([1, 0])
    sim.cars.push(car(3.5, 26, v))
    lampAfter(0)
    sim.p.v = 0
    // The other car is still there and the hold still runs, but a standing player clears it.
    expect(lampAfter(0)).toBe(0)
  })
})
