// A near miss stretches time for a moment.

/** s of real time, and until the next one may begin */
const LASTS = 0.22
const COOLDOWN = 0.7
/** Share of time that is lost at its beginning; from there it eases back to nothing. */
const DEEPEST = 0.55

export interface SlowMotion {
  begin(): void
  /** What passes in the drive while `dt` seconds pass. */
  slowFrameTime(dt: number): number
}

export function createSlowMotion(): SlowMotion {
  let left = 0
  let cooldown = 0
  return {
    begin() {
      if (cooldown > 0) return
      left = LASTS
      cooldown = COOLDOWN
    },
    slowFrameTime(dt) {
      cooldown = Math.max(0, cooldown - dt)
      const slow = Math.min(left, dt)
      if (slow <= 0) return dt
      const [from, to] = [left / LASTS, (left - slow) / LASTS]
      left -= slow
      return dt - (slow * DEEPEST * (from + to)) / 2
    },
  }
}
