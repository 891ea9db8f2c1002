// The weather of a shift is decided once, stored as a few minute marks, and read back by everyone through the same
// curves: a resumed shift meets the same sky. Times are game minutes on the shift clock.
import { clamp } from '../core/math'
import { type Random, rng } from '../core/random'

export interface WeatherPlan {
  /** first and last minute of rain or snow; `a` may lie before the shift */
  a: number
  b: number
  /** first and last minute of a storm inside the rain */
  sa?: number
  sb?: number
  kind?: 'snow'
}

/** Fare factors; a storm replaces the rain's. */
export const RAIN_X = 1.2
export const STORM_X = 1.5
/** s between two bolts at least */
export const BOLT_GAP = 12

const RAIN_P = 0.28
const SNOW_BELOW = 0.38
const CHARM_BELOW = 0.58
const STORM_P = 0.2
const CHARM_SEED = 173498

/** Where rain or snow lies: already there at the start, or begun somewhere in the first 60 % of the shift. */
function spell(k: number, u: number, d: number, start: number, end: number): WeatherPlan {
  const begin = k < 0.4 ? start - 30 : start + (end - start) * (0.08 + 0.52 * u)
  return { a: Math.round(begin), b: Math.round(begin + 90 + 150 * d) }
}

function rainPlan(R: Random, start: number, end: number): WeatherPlan | null {
  const [p, k, u, d] = [R(), R(), R(), R()]
  if (p >= RAIN_P) return null
  const plan = spell(k, u, d, start, end)
  // Drawn for every rain, storm or not, so that a stored stream stays in step.
  const [q, v, w] = [R(), R(), R()]
  if (q < STORM_P) {
    const low = Math.max(plan.a + 15, start + 10)
    const high = Math.min(plan.b - 10, end - 15)
    const length = Math.min(20 + 30 * v, high - low)
    if (length >= 15) {
      plan.sa = Math.round(low + (high - low - length) * w)
      plan.sb = Math.round(plan.sa + length)
    }
  }
  return plan
}

/** @param charm the ornament on the mirror: "rainbell" and "snowball" turn part of the clear days */
export function weatherPlan(R: Random, start: number, end: number, charm?: string): WeatherPlan | null {
  const draws: number[] = []
  const plan = rainPlan(
    () => {
      const value = R()
      draws.push(value)
      return value
    },
    start,
    end,
  )
  const [p, k, u, d] = draws as [number, number, number, number]
  const snow = (): WeatherPlan => ({ ...spell(k, u, d, start, end), kind: 'snow' })
  if (plan || p >= CHARM_BELOW) return plan
  if (p < SNOW_BELOW || charm === 'snowball') return snow()
  if (charm !== 'rainbell') return null
  const own = rng(Math.floor(p * 2 ** 32) ^ Math.floor(k * 2 ** 32) ^ CHARM_SEED)
  const replay = [0, k, u, d]
  return rainPlan(() => replay.shift() ?? own(), start, end)
}

const unit = (v: number): number => clamp(v, 0, 1)

/** Strengths from 0 to 1 at game minute `ck`. */
export const rainOf = (r: WeatherPlan | null, ck: number): number =>
  r && r.kind !== 'snow' ? unit(Math.min((ck - r.a) / 8, (r.b - ck) / 8)) : 0

export const stormOf = (r: WeatherPlan | null, ck: number): number =>
  r && r.kind !== 'snow' && r.sa !== undefined && r.sb !== undefined
    ? unit(Math.min((ck - r.sa) / 4, (r.sb - ck) / 5))
    : 0

export const snowOf = (r: WeatherPlan | null, ck: number): number =>
  r?.kind === 'snow' ? unit(Math.min((ck - r.a) / 12, (r.b - ck) / 12)) : 0

/** Snow lying on the road: it builds for 45 minutes and melts for 90. */
export const snowCoverOf = (r: WeatherPlan | null, ck: number): number =>
  r?.kind === 'snow' ? unit((ck - r.a) / 45) * unit((r.b + 90 - ck) / 90) : 0

/** Grip on a wet road, 1 is dry. */
export const rainGrip = (wet: number, storm: number, real: boolean): number =>
  1 - wet * (real ? 0.1 : 0.04) - storm * (real ? 0.07 : 0.02)

const pulse = (x: number): number => (x < 0 ? 0 : x < 0.04 ? x / 0.04 : Math.exp(-(x - 0.04) / 0.07))

/** Brightness of a bolt `t` seconds after it struck; a near one flashes twice. */
export function boltEnv(t: number, near: number): number {
  if (!(t >= 0) || t > 0.6) return 0
  return Math.min(1, near >= 0.5 ? pulse(t) + 0.7 * pulse(t - 0.2) : 0.75 * pulse(t))
}
