// Which cars share the road with the player: how many, of what kind, where they appear and when they vanish.

import type { Random } from '../../core/random'
import { C, type District, LIM } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { LANES } from '../../world/lanes'
import { distance } from '../contact/boxes'
import { isMainLine } from '../highway/route'
import { rushHour } from '../moment'
import type { Sim } from '../sim'
import { newCar, type TrafficCar, type VehicleType } from './car'
import { allowSpeed } from './following'
import type { TrafficRoom } from './state'

/** Ordinary cars drive this much faster where 80 km/h are allowed. */
const FAST_STREET = 1.35

/** Cars wanted around the player: in the rush hours, at night, and else. */
export const WANTED = { rush: 26, night: 11, day: 20 }

interface Quarter {
  /** factor on the number of cars */
  busy: number
  /** share of each type; the rest are saloons */
  mix: readonly (readonly [VehicleType, number])[]
}

const quarter = (busy: number, bus: number, truck: number, taxi: number, suv: number, hatch: number): Quarter => ({
  busy,
  mix: [
    ['bus', bus],
    ['truck', truck],
    ['taxi', taxi],
    ['suv', suv],
    ['hatch', hatch],
  ],
})

const QUARTERS: Record<District, Quarter> = {
  0: quarter(0.75, 0.05, 0.03, 0.1, 0.15, 0.25),
  1: quarter(0.9, 0.1, 0.04, 0.06, 0.3, 0.12),
  2: quarter(1.3, 0.1, 0.02, 0.18, 0.25, 0.05),
  3: quarter(1.05, 0.06, 0.14, 0.06, 0.24, 0.1),
}

interface Build {
  len: number
  w: number
  /** lanes in which it appears */
  lanes: readonly number[]
  /** m/s that it likes to drive at 60 km/h: at least, and by how much more */
  v: readonly [number, number]
}

const CAR: Build = { len: 4.5, w: 1.8, lanes: LANES, v: [10, 5.5] }
const BUILDS: Partial<Record<VehicleType, Build>> = {
  bus: { len: 11, w: 2.5, lanes: [C.LANE], v: [8, 2] },
  truck: { len: 6.2, w: 2.1, lanes: [0, C.LANE], v: [9, 3] },
}

export const buildOf = (type: VehicleType): Build => BUILDS[type] ?? CAR

/** Paint colours of ordinary cars. */
export const COLORS = 9

/** m from the player: beyond them a car vanishes; nearer than the last behind him it counts */
export const BEHIND = 200
const AHEAD = 950
const COUNTED = 90
/** Where new cars appear: at the far end of the view, or far back in the mirrors of a slow player. */
export const FAR_END = [680, 920] as const
const MIRRORS = [-195, -170] as const
/** m from the player's eyes at which somebody may appear */
export const UNNOTICED = 450
const SLOW = 6
/** tries a second while cars are missing */
export const REFILL = 3

export const isNight = (h: number): boolean => h >= 22 || h < 6

export const population = {
  /** How many cars are wanted from 90 m behind the player to 950 m ahead. */
  density(): number {
    const h = this.hour()
    const wanted = rushHour(h) ? WANTED.rush : isNight(h) ? WANTED.night : WANTED.day
    return Math.round(wanted * QUARTERS[this.world.distAt(this.p.z + 300)].busy)
  },

  /** What a new car at `z` is. */
  carType(z: number, R?: Random): VehicleType {
    const night = isNight(this.hour())
    let r = (R ?? this.chance)()
    for (const [type, share] of QUARTERS[this.world.distAt(z)].mix) {
      const now = night && type === 'bus' ? share / 2 : night && type === 'taxi' ? share * 2 : share
      if (r < now) return type
      r -= now
    }
    return 'car'
  },

  /** Tries to add a car whose rear end lies between two road positions. */
  spawnCar(z0: number, z1: number): boolean {
    return this.spawnTrafficCar(z0, z1, this.chance, true)
  },

  /**
   * The draws and their order are fixed: a run may have stored its stream.
   * @param highway a highway gets cars of its own
   * @param identify makes the record of a career that tells its cars apart
   */
  spawnTrafficCar(z0: number, z1: number, R: Random, highway: boolean, identify?: (sim: Sim) => object): boolean {
    if (highway && isMainLine(this.hz)) return this.hwSpawn()
    if (highway && this.world.segAt((z0 + z1) / 2)?.hw) return this.hwSpawnIn(z0, z1)
    for (let tries = 0; tries < 8; tries++) {
      const z = z0 + R() * (z1 - z0)
      const type = this.carType(z, R)
      const { len, w, lanes, v } = buildOf(type)
      const x = lanes.length > 1 ? lanes[Math.floor(R() * lanes.length)] : lanes[0]
      if (!this.hasRoomAt(z, len, x)) continue
      const k = this.limK(z + len + 25, z)
      const v6 = v[0] + v[1] * R()
      const speed = (7 + 5 * R()) * k
      const col = Math.floor(R() * COLORS)
      const car = newCar({ z, x, v: speed, vd: v6 * k, v6, len, w, col, type })
      car.v = Math.min(speed, this.safeStart(car))
      this.cars.push(identify ? Object.assign(identify(this), car) : car)
      // No longer used, but stored streams count on them.
      R()
      if (type === 'bus') R()
      return true
    }
    return false
  },

  /** m/s from which a new car can stop for whatever is ahead of it. */
  safeStart(car: TrafficCar): number {
    return Math.min(
      allowSpeed(this.leader(car, car.x), this.trafficState.aheadV),
      allowSpeed(this.lightGap(car.z + car.len, 0), 0),
    )
  },

  hasRoomAt(z: number, len: number, x: number): boolean {
    const { world } = this
    const end = z + len
    if (world.inInter(z, 3) || world.inInter(end, 3) || world.segAt(z)?.dead || world.segAt(end)?.dead) return false
    if (z - this.p.z > FAR_END[0] && this.isNoticed(z)) return false
    return this.clearAt(x, z - 12, end + 12) && !this.ghostNear(x, z - 12, end + 12)
  },

  /** What is far ahead on the road may lie beside the player: some roads lead back past him. */
  isNoticed(z: number): boolean {
    return distance(this.world.frame(z, emptyFrame()), this.playerPose()) < UNNOTICED
  },

  /** The cars that are there when a drive begins. */
  fillRoad(): void {
    const { z } = this.p
    for (let i = 0; i < this.density(); i++) this.spawnCar(z + 25, z + 650)
    // How far the cars above have had the road laid is chance, and must not decide about the oncoming ones.
    this.world.ensure(Math.floor((z + AHEAD) / C.SEG))
    this.oncFill(z + 20, z + 700)
  },

  /** Drops the cars that were left behind or ran away, and replaces what is missing. */
  tendCars(dt: number): void {
    const { cars, p } = this
    let count = 0
    for (let i = cars.length - 1; i >= 0; i--) {
      if (this.leavesRoad(i)) continue
      const car = cars[i]
      const ahead = car.z - p.z
      if (!car.target && (ahead < -BEHIND || ahead > AHEAD) && !this.saKeeps(car)) {
        this.dropCar(i)
        continue
      }
      if (car.back && ahead >= -COUNTED) car.back = false
      if (ahead >= -COUNTED || car.back) count++
    }
    const R = this.trafficR ?? this.chance
    if (count >= this.density() || R() >= REFILL * dt) return
    if (p.v >= SLOW || R() >= 0.5) this.spawnCar(p.z + FAR_END[0], p.z + FAR_END[1])
    else if (this.spawnCar(p.z + MIRRORS[0], p.z + MIRRORS[1])) cars.at(-1)!.back = true
  },

  dropCar(i: number): void {
    const [car] = this.cars.splice(i, 1)
    if (car && car === this.amb) this.ambLeaves()
  },

  /** Factor on a car's own speed at `z`, or at `z0` where there is no road yet. */
  limK(z: number, z0: number): number {
    const s = this.world.segAt(z) ?? this.world.segAt(z0)
    return s && !s.hw && s.lim === LIM.city ? FAST_STREET : 1
  },

  /** Whoever had a part in an event drives on like everyone else. */
  plainCar(car: Pick<TrafficCar, 'z' | 'len' | 'vd'> & { v6?: number }, R?: Random): void {
    car.v6 = 11 + 4 * (R ?? this.chance)()
    car.vd = car.v6 * this.limK(car.z + car.len + 25, car.z)
  },
} satisfies TrafficRoom
