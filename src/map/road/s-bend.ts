import { C } from '../../world/constants'

export interface SBend {
  /** rad, heading change of each segment */
  dth: readonly number[]
  /** m that it gets ahead */
  along: number
}

const known = new Map<string, SBend>()

/** `n` segments that move the road `D` m to the right and end in the heading in which they began. */
export function shift(D: number, n: number): SBend {
  const key = `${D.toFixed(4)}:${n}`
  if (!known.has(key)) known.set(key, solve(D, n))
  return known.get(key)!
}

function solve(D: number, n: number): SBend {
  const shape = Array.from({ length: n + 1 }, (_, k) => (1 - Math.cos((2 * Math.PI * k) / n)) / 2)
  const middles = shape.slice(1).map((end, k) => (shape[k] + end) / 2)
  const covered = (peak: number, part: (heading: number) => number): number =>
    middles.reduce((sum, share) => sum + C.SEG * part(peak * share), 0)
  let low = -1
  let high = 1
  let peak = 0
  for (let i = 0; i < 80; i++) {
    peak = (low + high) / 2
    if (covered(peak, Math.sin) < D) low = peak
    else high = peak
  }
  return { dth: shape.slice(1).map((end, k) => peak * (end - shape[k])), along: covered(peak, Math.cos) }
}

/**
 * Takes out an error of `lat` m to the right: segments `first` on turn away for `half` of them and back for as many.
 * Answers the extra heading change of a segment.
 */
export function correction(lat: number, first: number, half: number): (k: number) => number {
  const turn = -lat / (C.SEG * half ** 2)
  return k => (k < first || k >= first + 2 * half ? 0 : k < first + half ? turn : -turn)
}
