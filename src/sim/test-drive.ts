// Drives for tests: on any seeded road, or on one that is flat, straight and endless.
import { rng } from '../core/random'
import { newToday } from '../core/today'
import type { Career } from '../shell/save/record'
import { carById } from '../taxi/cars'
import { World } from '../world/world'
import { Sim, type SimOptions } from './sim'
import type { DriveInput, DrivenShift } from './state'

/** Seconds of one step in the game. */
export const TICK = 1 / 60

export const coast: DriveInput = { steer: 0, gas: false, brake: false }
export const gas: DriveInput = { ...coast, gas: true }
export const brake: DriveInput = { ...coast, brake: true }

export class StraightWorld extends World {
  override block(): void {
    for (let i = 0; i < 40; i++) this.add(0, 0, 0, true)
  }
}

export const dayShift = (more: Partial<DrivenShift> = {}): DrivenShift => ({
  kind: 'day',
  clock: 600,
  end: 1020,
  today: newToday([]),
  ...more,
})

export const testOptions = (seed: number, more: Partial<SimOptions> = {}): SimOptions => ({
  shift: dayShift(),
  career: {} as Career,
  car: carById('c1'),
  chance: rng(seed),
  ...more,
})

/** A taxi in the right lane of a road that a seed makes. */
export const testDrive = (seed: number, options?: Partial<SimOptions>): Sim => new Sim(testOptions(seed, options))

export const straightDrive = (options: Partial<SimOptions> = {}): Sim =>
  testDrive(1, { world: new StraightWorld(1), ...options })

/** Drives on for some seconds. */
export function drive(sim: Sim, seconds: number, input: DriveInput): void {
  for (let i = Math.round(seconds / TICK); i > 0; i--) sim.step(TICK, input)
}
