// How fast a vehicle gets: drag, the engine limit of the motorway, and the last stretch beyond the usual top speed,
// which a driver can coax out of the car at the cost of fuel. Speeds in m/s, accelerations in m/s².
//
// The drive at full throttle fades with the square of the speed: `D` at a standstill, nothing at `V`. `T` is the top
// speed that follows on the level, and `cap` a hard limit (infinite without one).
import { clamp } from '../../core/math'
import type { Vehicle } from '../../taxi/garage/cars'
import type { CarRoom } from './state'

/** The stretch begins at `from` × T and ends at (1 + `share`) × T; there energy use is multiplied by `ev` or `fuel`. */
const SPEED_BOOST = Object.freeze({ share: 0.05, from: 0.95, ev: 1.5, fuel: 1.2 })

const airDrag = (v: number): number => 0.2 + 0.0008 * v * v

/** Rolling and air drag; a released throttle adds the engine's. */
export const rollDrag = (v: number, coasting: boolean): number => airDrag(v) + (coasting ? 0.45 : 0)

/** Acceleration at full throttle on the level. */
export const boostNet = (x: number, D: number, V: number): number => D * Math.max(0, 1 - (x * x) / (V * V)) - airDrag(x)

/** The top speed on the level, 0 where the drive can't beat the drag. */
export const boostTop = (D: number, V: number, cap: number): number =>
  D > 0.2 && V > 0 ? Math.min(cap, Math.sqrt((D - 0.2) / (D / (V * V) + 0.0008))) : 0

/**
 * What the stretch adds at full throttle: the thrust that would bring the car to T is spread over twice the range of
 * speeds, so it creeps on towards the end and never gets there.
 */
export function boostExtra(x: number, D: number, V: number, cap: number, T: number): number {
  const from = SPEED_BOOST.from * T
  const top = (1 + SPEED_BOOST.share) * T
  if (x < from || x > top) return 0
  const u = from + ((x - from) * (T - from)) / (top - from)
  // The second term lets it fade out at the end for a car that a hard limit holds, too.
  const want = boostNet(u, D, V) - (boostNet(T, D, V) * (u - from)) / (T - from)
  const now = boostNet(x, D, V)
  return Math.max(x >= cap ? Math.min(now, 0) : now, want) - now
}

/** Factor on energy use. */
export function speedDrainOf(x: number, T: number, electric: boolean): number {
  const { from, share, ev, fuel } = SPEED_BOOST
  const k = clamp((x - from * T) / ((1 + share - from) * T), 0, 1)
  return 1 + ((electric ? ev : fuel) - 1) * k * k
}

/** The speed a car reaches on the motorway; ramps and merges are too short for one that is made for more. */
export const hwTarget = (car: Pick<Vehicle, 'vmax' | 'highwayTopKmh'>, ramp = false): number =>
  car.highwayTopKmh && !ramp ? car.highwayTopKmh / 3.6 : 35.5 + ((car.vmax - 30) * 5) / 12

/** The engine limit that settles at a speed of `target`; the car must be able to hold it. */
export const hwTopFor = (target: number, acc: number): number => target / Math.sqrt(1 - airDrag(target) / acc)

export const hwTopOf = (car: Vehicle, ramp?: boolean): number => hwTopFor(hwTarget(car, ramp), car.acc)

export const topSpeed = {
  /** The faster the car, the less the wheel does: all of it up to 58 km/h, 62 % from 112 km/h on. */
  steerK(): number {
    return clamp(1 - (this.p.v - 16) * 0.025, 0.62, 1)
  },
} satisfies CarRoom
