// A friend's result to beat. It comes in a link, so anybody may have written it.
import type { Challenge } from '../career/record'
import { isNumber, isRecord } from '../core/checks'
import { validKey } from '../core/dates'
import { clamp } from '../core/math'

/** Its name in an address and in a host's launch data, and the mark of its format. */
export const CHALLENGE_KEY = 'miniToolSnapshotInfo'
export const CHALLENGE_KIND = 'vq1'

/** Yuan and rides that no shift of twenty minutes comes near. Who took such a challenge would never get rid of it. */
const BEYOND_REACH = { n: 10_000, t: 200 }

/** The challenge that a stored value holds; what is not sound counts as none. */
export function soundChallenge(value: unknown): Challenge | null {
  if (!isRecord(value)) return null
  const { n, t, s, d, dd } = value
  if (!isNumber(n) || !isNumber(t) || !isNumber(s) || !isNumber(d)) return null
  if (n >= BEYOND_REACH.n || t >= BEYOND_REACH.t) return null
  return { n, t, s: clamp(s, 0, 5), d, ...(validKey(dd) && { dd: dd as number }) }
}

/** A number, or a text that holds one. */
export const numberIn = (value: unknown): number =>
  typeof value === 'number' || (typeof value === 'string' && value.trim()) ? Number(value) : Number.NaN

/** @param launched what the host has handed over, as a record or its text; without it the page's address is read */
export function readChallenge(address: string, launched?: unknown): Challenge | null {
  try {
    const sent = launched ?? decodeURIComponent(address.match(`[?&#]${CHALLENGE_KEY}=([^&#]+)`)?.[1] ?? 'null')
    const snapshot = typeof sent === 'string' ? JSON.parse(sent) : sent
    if (snapshot?.k !== CHALLENGE_KIND) return null
    const [n, t, s, d, dd] = ['n', 't', 's', 'd', 'dd'].map(field => numberIn(snapshot[field]))
    return isNumber(t)
      ? soundChallenge({ n: Math.round(n), t: t | 0, s: isNumber(s) ? s : 0, d: d | 0, dd: dd | 0 })
      : null
  } catch {
    // A link that was cut or changed on its way.
    return null
  }
}
