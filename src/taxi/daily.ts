// The daily challenge: on one date every player drives the same shift, derived from the date alone.
import { keyText } from '../core/dates'
import { rng } from '../core/random'

/** game minutes */
export const DAILY_LEN = 240

/** Start in game minutes, and its name. */
const DAILY_SLOTS = [
  [420, '早高峰'],
  [660, '午间'],
  [1020, '晚高峰'],
  [1200, '夜间'],
] as const

export interface DailyChallenge {
  /** date key */
  key: number
  seed: number
  /** game minutes */
  start: number
  name: string
}

/** The slot is drawn before the seed: another order would change every challenge. */
export function dailyOf(key: number): DailyChallenge {
  const R = rng(key * 2654435 + 97)
  const [start, name] = DAILY_SLOTS[Math.floor(R() * DAILY_SLOTS.length)]
  return { key, seed: Math.floor(R() * 1e9), start, name }
}

/** How the day summary names the shift. */
export function kindText({ kind, daily }: { kind: string; daily?: { key: number; name: string } | null }): string {
  if (daily) return `今日挑战 · ${keyText(daily.key)}${daily.name}`
  return kind === 'night' ? '晚班' : '早班'
}
