// What tells one engine from another. It changes the sound only, never the driving.
import { lookUp } from '../../core/plain-data'

/** km/h at which each gear ends; no vehicle reaches the last one */
const CAR_GEARS = [18, 38, 60, 88, 125, 240]
const SPORT_GEARS = [26, 52, 82, 118, 160, 260]
const TRUCK_GEARS = [10, 20, 32, 46, 62, 82, 140]
const BUS_GEARS = [14, 28, 44, 62, 140]

export interface Combustion {
  /** how high it runs, beside the family car */
  pitch: number
  /** share by which the pitch falls with the next gear */
  dip: number
  /** highest rate of the recording */
  cap: number
  /** how loud it is, beside the family car */
  vol: number
  /** Hz above which the cabin muffles it */
  lp: number
  gears: readonly number[]
  /** the loop, where it has one of its own */
  rec?: string
}

export interface Electric {
  ev: true
  vol: number
}

const REFERENCE: Combustion = { pitch: 1, dip: 0.22, cap: 2.8, vol: 1, lp: 20000, gears: CAR_GEARS }

/** By the id of the vehicle. */
const engineProfiles: Readonly<Record<string, Combustion | Electric>> = {
  c1: REFERENCE,
  c2: { ev: true, vol: 1 },
  c3: { pitch: 0.86, dip: 0.2, cap: 2.2, vol: 0.72, lp: 1600, gears: CAR_GEARS },
  // Its loop is 2.2 dB quieter than the others.
  c4: { pitch: 1, dip: 0.28, cap: 2.6, vol: 1.4, lp: 9000, gears: SPORT_GEARS, rec: 'eng_sport' },
  c5: { pitch: 0.9, dip: 0.22, cap: 2.4, vol: 1, lp: 4000, gears: CAR_GEARS },
  c6: { pitch: 0.88, dip: 0.2, cap: 2.3, vol: 0.85, lp: 2600, gears: CAR_GEARS },
  c7: { ev: true, vol: 0.75 },
  c8: { pitch: 1, dip: 0.26, cap: 2.3, vol: 1.35, lp: 7000, gears: SPORT_GEARS, rec: 'eng_v8' },
  freight_van: { pitch: 0.9, dip: 0.2, cap: 2.3, vol: 1, lp: 3500, gears: CAR_GEARS },
  freight_pickup: { pitch: 0.86, dip: 0.22, cap: 2.4, vol: 1.1, lp: 4500, gears: CAR_GEARS },
  freight_box: { pitch: 0.7, dip: 0.3, cap: 1.9, vol: 1.1, lp: 1800, gears: TRUCK_GEARS },
  freight_heavy: { pitch: 0.6, dip: 0.3, cap: 1.7, vol: 1.25, lp: 1400, gears: TRUCK_GEARS },
  bus_short: { pitch: 0.72, dip: 0.25, cap: 1.8, vol: 1, lp: 1600, gears: BUS_GEARS },
  bus_large: { pitch: 0.66, dip: 0.3, cap: 1.7, vol: 1.05, lp: 1500, gears: BUS_GEARS },
}

export const profileOf = (vehicle: string | undefined): Combustion | Electric =>
  lookUp(engineProfiles, vehicle) ?? REFERENCE

/** Hz of an engine at rest */
export const IDLE = 48
/** km/h below which it idles */
const ROLLING = 2
/** m/s from which the pitch climbs faster */
const FAST = 22

/** Where a speed lies between the ends of its gear, up to 1. */
function gearPart(gears: readonly number[], kmh: number): number {
  if (kmh < ROLLING) return 1
  const found = gears.findIndex(end => end > kmh)
  const gear = found < 0 ? gears.length - 1 : found
  const from = gears[gear - 1] ?? 0
  return Math.min(1, (kmh - from) / (gears[gear] - from))
}

/**
 * How fast the engine's recording plays. The pitch climbs within a gear, and falls back with the next one.
 * @param throttle 0 to 1
 */
export function engineRate({ pitch, dip, cap, gears }: Combustion, speed: number, throttle: number): number {
  const kmh = Math.abs(speed)
  const v = kmh / 3.6
  const revs = IDLE + 4.2 * v + 12 * throttle + 6 * Math.max(0, v - FAST)
  const curve = Math.min(2.8, (revs / IDLE) ** 0.7)
  return Math.min(cap, pitch * curve * (1 - dip * (1 - gearPart(gears, kmh))))
}
