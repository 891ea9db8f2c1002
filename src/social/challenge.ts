// A friend's result to beat.
import type { Challenge } from '../career/record'
import { isNumber, isRecord } from '../core/checks'
import { validKey } from '../core/dates'
import { clamp } from '../core/math'

/** The challenge that a stored value holds; what is not sound counts as none. */
export function soundChallenge(value: unknown): Challenge | null {
  if (!isRecord(value)) return null
  const { n, t, s, d, dd } = value
  if (!isNumber(n) || !isNumber(t) || !isNumber(s) || !isNumber(d)) return null
  return { n, t, s: clamp(s, 0, 5), d, ...(validKey(dd) && { dd: dd as number }) }
}
