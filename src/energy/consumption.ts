// How driving uses up fuel or charge, and when the driver hears of it. These run in every step of a drive.
import { type EnergyProfile, fullRange } from './vehicles'

/** Levels run from 0 to 1. */
export interface Tank {
  level: number
  reserveUsedKm: number
}

export const EPS = 1e-6

export type EnergyWarning = number | 'reserve'
/** Which warnings were given since the level last rose above them. */
export type Warned = Record<string, boolean>

const WARN = [0.25, 0.15, 0.08] as const
const KEYS = WARN.map(String)
const SILENCE: readonly EnergyWarning[] = []

/** The tank after `km` more. @param out may be the tank itself */
export function consume(
  { level, reserveUsedKm }: Tank,
  km: number,
  profile: EnergyProfile,
  out: Tank = { level, reserveUsedKm },
): Tank {
  out.level = level
  out.reserveUsedKm = reserveUsedKm
  if (!(km > 0)) return out
  const range = fullRange(profile)
  if (level >= km / range) {
    out.level = level - km / range
  } else {
    out.level = 0
    out.reserveUsedKm = Math.min(profile.reserveKm, reserveUsedKm + km - level * range)
  }
  return out
}

/** Neither fuel nor reserve is left. */
export const isStranded = ({ level, reserveUsedKm }: Tank, { reserveKm }: EnergyProfile): boolean =>
  level <= 0 && reserveUsedKm >= reserveKm - EPS

/** km to go, on the reserve once the level is 0 */
export function range(
  { level, reserveUsedKm = 0 }: { level: number; reserveUsedKm?: number },
  profile: EnergyProfile,
): { reserve: boolean; km: number } {
  return level > 0
    ? { reserve: false, km: level * fullRange(profile) }
    : { reserve: true, km: Math.max(0, profile.reserveKm - reserveUsedKm) }
}

/**
 * Enters in `warned` what holds now, and answers what the driver has to hear, in that order. A level that was below a
 * threshold already is not told again.
 */
export function warn(prev: number, level: number, warned: Warned, reserve: boolean): readonly EnergyWarning[] {
  let fire = SILENCE
  for (let i = 0; i < WARN.length; i++) {
    const threshold = WARN[i]
    const key = KEYS[i]
    if (level > threshold + EPS) {
      warned[key] = false
    } else if (!warned[key] && level <= threshold) {
      warned[key] = true
      if (prev > threshold - EPS) fire = [...fire, threshold]
    }
  }
  if (level > 0) {
    warned.reserve = false
  } else if (reserve && !warned.reserve) {
    warned.reserve = true
    fire = [...fire, 'reserve']
  }
  return fire
}

/** The same without changing `warned`. */
export function warnings(
  prev: number,
  level: number,
  warned: Warned | undefined,
  reserve: boolean,
): { fire: readonly EnergyWarning[]; warned: Warned } {
  const now = { ...warned }
  return { fire: warn(prev, level, now, reserve), warned: now }
}
