import { boltEnv } from '../sim/weather-plan'
import type { Flash } from './glass'

/** s between two flashes at least, and the length of one */
const BOLT_MIN = 8
const LENGTH = 0.6

export interface Lightning {
  /** A bolt strikes; false when it is too soon after the last. */
  strike(near: number): boolean
  /** What of it is seen now. */
  now(): Flash | null
  tick(dt: number): void
  reset(): void
}

/** The flash that is seen on the glass and in the sky at once. */
export function createLightning(random: () => number = Math.random): Lightning {
  let flash: (Omit<Flash, 'a'> & { t: number }) | null = null
  let since = Number.POSITIVE_INFINITY
  return {
    strike(near) {
      if (since < BOLT_MIN) return false
      since = 0
      flash = { t: 0, near, az: 0.4 * (random() - 0.5), flip: random() < 0.5 }
      return true
    },
    now: () => flash && { a: boltEnv(flash.t, flash.near), near: flash.near, az: flash.az, flip: flash.flip },
    tick(dt) {
      since += dt
      if (flash) flash.t += dt
      if (flash && flash.t > LENGTH) flash = null
    },
    reset() {
      flash = null
      since = Number.POSITIVE_INFINITY
    },
  }
}
