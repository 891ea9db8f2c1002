// Drives for tests: on any seeded road, or on one that is flat, straight and endless.

import type { Career } from '../career/record'
import { newToday } from '../career/today'
import { rng } from '../core/random'
import { carById } from '../taxi/garage/cars'
import { C } from '../world/constants'
import { emptyFrame } from '../world/frames'
import { HWAY } from '../world/highway/destinations'
import type { HighwayRoute } from '../world/highway/route'
import { World } from '../world/world'
import type { StreetWalker } from './assists/sidewalk'
import { Sim, type SimOptions } from './sim'
import type { DriveInput, DrivenShift } from './state'
import type { TrafficCar } from './traffic/car'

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

/** Streets, junctions, tunnels and stations, and a highway run that is taken. */
export function highwayRoad(): { world: World; route: HighwayRoute } {
  const world = new World(3, 1, 4, 1, 1, 2)
  world.ensure(100)
  const start = world.nextInter(0)!.zEnd
  const route: HighwayRoute = { seed: 99, ...HWAY['机场 T2'], zGore: start + 1200, zGoal: start + 5000 }
  world.hwRoute(0, route)
  world.ensure(1500)
  for (const fork of world.gores) fork.dir = 'R'
  return { world, route }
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

/** A car that stands in the right lane. */
export const trafficCar = (more: Partial<TrafficCar>): TrafficCar => ({
  kind: 'car',
  z: 40,
  x: C.LANE,
  tx: more.x ?? C.LANE,
  v: 0,
  vd: 10,
  len: 4.5,
  w: 1.8,
  col: 0,
  type: 'car',
  ...more,
})

/** Someone who walks along the road, `u` metres to its right. */
export function walkerAt(world: World, z: number, u: number): StreetWalker {
  const { x, z: Z, rx, rz, th } = world.frame(z, emptyFrame())
  return { wx: x + rx * u, wz: Z + rz * u, yaw: th, mode: 'road', z, seg: world.segAt(z) }
}

/** A drive without traffic: nobody comes, and whoever a test puts there stays where he is. */
export class EmptyRoadSim extends Sim {
  override fillRoad(): void {}
  override traffic(): void {}
  override events(): void {}
  override hwCar(): boolean {
    return false
  }
}

/** Nor does anyone order a taxi, or feel how it is driven. */
export class QuietSim extends EmptyRoadSim {
  override orders(): void {}
  override comfort(): void {}
}

/** A taxi in the right lane of a road that a seed makes, all alone. */
export const testDrive = (seed: number, options?: Partial<SimOptions>): Sim => new QuietSim(testOptions(seed, options))

export const straightDrive = (options: Partial<SimOptions> = {}): Sim =>
  testDrive(1, { world: new StraightWorld(1), ...options })

/** Drives on for some seconds. */
export function drive(sim: Sim, seconds: number, input: DriveInput): void {
  for (let i = Math.round(seconds / TICK); i > 0; i--) sim.step(TICK, input)
}
