// Who drives on the highway, and how fast. New cars appear far ahead and slower than the player, so that he gets to see
// them; now and then a faster one comes from behind.

import { clamp } from '../../core/math'
import { between, pick } from '../../core/random'
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import { LANES } from '../../world/lanes'
import type { Segment } from '../../world/segments'
import { rushHour } from '../moment'
import type { Sim } from '../sim'
import { newCar, type TrafficCar, type VehicleType } from '../traffic/car'
import { UNLIMITED } from '../traffic/following'
import { buildOf, COLORS, isNight } from '../traffic/population'
import { isMainLine } from './route'
import { PLAZA_V } from './service-area'

type Range = readonly [from: number, to: number]

/** Cars wanted within 600 m, and how many more are placed beyond that. */
const WANTED = { rush: 8, night: 3, day: 6, beyond: 3 }

/** A draw below the number gives the type; above all, a saloon. */
type Mix = readonly (readonly [VehicleType, number])[]
// biome-ignore format: one mix a line
const MIX: Record<'mainLine' | 'light', Mix> = {
  mainLine: [['semi', 0.2], ['bus', 0.26], ['truck', 0.34], ['suv', 0.52], ['hatch', 0.62], ['taxi', 0.67]],
  light: [['suv', 0.3], ['hatch', 0.42]],
}

/** m/s that a type likes on the main line, and everyone on ramps and plazas */
const CRUISE: Partial<Record<VehicleType, Range>> = { semi: [19.4, 23.6], bus: [23, 26.5], truck: [21, 25] }
const CAR_CRUISE: Range = [22, 30.5]
const OFF_MAIN_LINE: Range = [11, 15]
const SLOWEST = 19.4
const SEMI = { len: 15.5, w: 2.5, keepsRight: 0.8 }

/** m that a new car keeps from the edge of the open lanes, and from others on the main line and off it */
const MARGIN = 1.2
const ROOM = { mainLine: 30, other: 12 }

/** A car from behind: the player's m/s, m free behind him, the chance, where it appears, how much faster and at most. */
const OVERTAKER = { above: 15, below: 31, free: 150, chance: 0.08, at: [-145, -115], faster: [3, 5], most: 33 } as const
/** A car ahead: where it appears, from which m/s of the player on it is slower, and by how much. */
const OVERTAKEN = { at: [480, 760], above: 18, slower: [2.8, 8.3] } as const
/** While the player is on the entry ramp: where cars count, where they appear, and their m/s at most. */
const FILL = { counted: [100, 720], at: [160, 700], most: [21, 26] } as const

/** m/s on ramps */
const RAMP_V = { on: 17, off: 15 }
/** Through a barrier: (m/s)² at the line, m before it where that is reached, and m/s² of braking. */
const BARRIER = { v2: 30, before: 3, braking: 2.2 }
/** m before and behind a barrier in which nobody changes lanes, and behind it from which an entry plaza closes */
const HOLD = { before: 14, behind: 60 }
const CLOSES = 9
/** m that a car leaves to the one that goes first there, and its m/s meanwhile */
const ZIP = { room: 4, v: 2 }

/** m/s that a ramp, a plaza or a barrier on segment `s` allows with the front at `front` */
export function paceOn({ hw, ramp, zb }: Segment, front: number): number {
  const d = (zb ?? 0) - front
  if (zb && d > -2) return Math.sqrt(BARRIER.v2 + 2 * BARRIER.braking * Math.max(0, d - BARRIER.before))
  if (zb || (hw !== 'ramp' && hw !== 'sa')) return UNLIMITED
  if (hw === 'sa') return PLAZA_V
  return ramp === 'on' ? RAMP_V.on : RAMP_V.off
}

const cruiseOf = (type: VehicleType): Range => CRUISE[type] ?? CAR_CRUISE

export const highwayTraffic = {
  hwDensity(): number {
    const h = this.hour()
    return isNight(h) ? WANTED.night : rushHour(h) ? WANTED.rush : WANTED.day
  },

  /** Cars on the main line between two road positions. */
  hwCount(z0: number, z1: number): number {
    let count = 0
    for (const { hz, z } of this.cars) if (isMainLine(hz) && z > z0 && z < z1) count++
    return count
  },

  /** Whether a lane is free, also of cars that are on their way into it. */
  hwFree(x: number, za: number, zb: number, self?: TrafficCar): boolean {
    const comes = (car: TrafficCar) =>
      car !== self && car.tx !== car.x && Math.abs(car.tx - x) < 1 && car.z < zb && car.z + car.len > za
    return this.clearAt(x, za, zb, self) && !this.cars.some(comes)
  },

  /**
   * Places a car with its rear at `z` on segment `s`, if there is room.
   * @param vmin m/s that it wants at least on the main line, and `vmax` at most; 0 for no such bound
   * @param flow the fork of the service area that it will drive through
   */
  hwCar(z: number, s: Segment, vmin = 0, vmax = 0, flow?: number): boolean {
    const R = this.chance
    const isMain = isMainLine(s.hw)
    const r = R()
    const type =
      MIX[isMain && !vmin && flow === undefined ? 'mainLine' : 'light'].find(([, below]) => r < below)?.[0] ?? 'car'
    const { len, w } = type === 'semi' ? SEMI : buildOf(type)
    const x = flow === undefined ? this.hwLane(type, s) : C.LANE
    let v = isMain ? Math.max(between(R, cruiseOf(type)), vmin) : between(R, OFF_MAIN_LINE)
    if (isMain && vmax) v = Math.max(SLOWEST, Math.min(v, vmax))
    const room = isMain ? ROOM.mainLine : ROOM.other
    const [from, to] = [z - room, z + len + room]
    if (!this.world.laneOk(x, z) || this.isBehindOpenLoop(z + len)) return false
    if (!this.hwFree(x, from, to) || this.ghostNear(x, from, to)) return false
    const car = newCar({ z, x, v, vd: v, len, w, col: Math.floor(R() * COLORS), type, hz: s.hw })
    if (flow !== undefined) car.saFlow = flow
    this.cars.push(car)
    return true
  },

  /** The lane in which a new car appears. */
  hwLane(type: VehicleType, s: Segment): number {
    const R = this.chance
    if (type === 'semi') return R() < SEMI.keepsRight ? C.LANE : 0
    if (type === 'bus' || type === 'truck') return R() < 0.5 ? 0 : C.LANE
    const left = Math.max(s.pL ?? -C.HALF, s.pL2 ?? -C.HALF)
    const open = isMainLine(s.hw) ? LANES : LANES.filter(lane => lane > left + MARGIN)
    return open.length ? pick(R, open) : (left + C.HALF) / 2
  },

  /** Tries places within a range of metres from the player, until `place` has put a car on the main line. */
  onMainLine(tries: number, range: Range, place: (z: number, s: Segment) => boolean): boolean {
    for (let n = 0; n < tries; n++) {
      const z = this.p.z + between(this.chance, range)
      const s = this.world.segAt(z)
      if (s && isMainLine(s.hw) && (z < this.p.z || !this.isNoticed(z)) && place(z, s)) return true
    }
    return false
  },

  hwSpawn(): boolean {
    const { z, v } = this.p
    if (this.hwOvertaker()) return true
    if (this.hwCount(z, z + OVERTAKEN.at[1]) >= this.hwDensity() + WANTED.beyond) return false
    const most = () => (v > OVERTAKEN.above ? v - between(this.chance, OVERTAKEN.slower) : 0)
    return this.onMainLine(6, OVERTAKEN.at, (at, s) => this.hwCar(at, s, 0, most()))
  },

  hwOvertaker(): boolean {
    const { z, v } = this.p
    const { above, below, free, chance, at, faster, most } = OVERTAKER
    if (v <= above || v >= below || this.hwCount(z - free, z) || this.chance() >= chance) return false
    if (!this.onMainLine(4, at, (place, s) => this.hwCar(place, s, Math.min(most, v + between(this.chance, faster)))))
      return false
    this.cars.at(-1)!.back = true
    return true
  },

  /** Fills the main line while the player is still on the ramp. */
  hwFill(): void {
    const { z } = this.p
    const wanted = this.hwDensity() + 1
    for (let n = 0; n < 4 * wanted && this.hwCount(z + FILL.counted[0], z + FILL.counted[1]) < wanted; n++) {
      this.onMainLine(1, FILL.at, (at, s) => this.hwCar(at, s, 0, between(this.chance, FILL.most)))
    }
  },

  /** A car for a stretch that lies on the highway while the player does not. A service area has cars of its own. */
  hwSpawnIn(z0: number, z1: number): boolean {
    for (let n = 0; n < 8; n++) {
      const z = between(this.chance, [z0, z1])
      const s = this.world.segAt(z)
      const isWayBack = s?.ramp === 'on' && this.world.segAt(z - HW.SA.BN * C.SEG)?.hw === 'sa'
      if (s?.hw && s.hw !== 'sa' && s.ramp !== 'sa' && !isWayBack && this.hwCar(z, s)) return true
    }
    return false
  },

  /** m/s that a car drives with its front on segment `s`, where it would like to drive `vt`. */
  hwCarV(car: TrafficCar, s: Segment | null, vt: number): number {
    const kind = s?.hw ?? ''
    if (kind !== (car.hz ?? '')) this.hwCarEnters(car, kind)
    const pace = s ? Math.min(vt, paceOn(s, car.z + car.len)) : vt
    if (s?.zb) return Math.min(pace, this.throughPlaza(car, s, s.zb))
    if (car.tHold) car.tHold = false
    return pace
  },

  hwCarEnters(car: TrafficCar, kind: string): void {
    const { type, z, len } = car
    car.hz = kind
    if (isMainLine(kind)) car.vd = between(this.chance, cruiseOf(type))
    if (kind) return
    const [least, more] = buildOf(type === 'semi' ? 'truck' : type).v
    car.v6 = least + more * this.chance()
    car.vd = car.v6 * this.limK(z + len + 25, z)
  },

  /** Behind an entry the plaza closes to one lane: who is further from it lets the one beside him go first. */
  backOntoRamp(car: TrafficCar): number {
    const lane = (this.world.hwRampLeft('on') + C.HALF) / 2
    const away = Math.abs(car.x - lane)
    const goesFirst = (other: TrafficCar) =>
      Math.abs(other.x - lane) < away && other.z < car.z + car.len + ZIP.room && other.z + other.len > car.z
    car.tx = lane
    return away > 1 && this.cars.some(goesFirst) ? ZIP.v : UNLIMITED
  },

  /** Leads a car to a booth, and behind an entry back onto the ramp; returns the m/s that this allows. */
  throughPlaza(car: TrafficCar, s: Segment, barrier: number): number {
    const front = car.z + car.len
    const d = barrier - front
    car.tHold = d < HOLD.before && d > -HOLD.behind
    if (s.hw === 'wid' && d < -CLOSES && !s.mt) return this.backOntoRamp(car)
    if (s.hw === 'wid') car.booth ??= pick(this.chance, LANES)
    const way = (car.booth ?? car.x) - car.x
    if (d > HOLD.before && car.tx === car.x && Math.abs(way) > 0.1) {
      const lane = clamp(Math.round(car.x / C.LANE + Math.sign(way) * 0.6) * C.LANE, -C.LANE, C.LANE)
      if (this.clearAt(lane, car.z - 12, front + 8, car)) car.tx = lane
    }
    return UNLIMITED
  },
} satisfies ThisType<Sim>
