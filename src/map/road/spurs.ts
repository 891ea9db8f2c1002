// A scenic road runs out along a stem, round a one-way loop and back along the same stem: the second pass lies on the
// ground of the first.
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { lengthOf, type Piece, pieceLength } from '../geometry/pieces'
import { CARRIAGE, STOP } from '../network/measures'
import { correction } from './s-bend'
import { poseOn, type Run, seenFrom } from './traversal'

type Arc = Extract<Piece, { t: 'arc' }>

/** m by which the second pass is drawn lower */
export const UNDER = 0.03

/** Metres of the line that was measured. */
export interface SpurParts {
  /** where the stem, the bend into the loop and the loop end, and where the stem begins again */
  stem: number
  arc1: number
  arc3: number
  back: number
  /** rad, of the bend into the loop */
  al: number
  /** radius of the loop */
  R: number
}

export function spurParts(pieces: readonly Piece[]): SpurParts {
  const [first, entry, loop] = pieces as [Piece, Arc, Arc]
  const stem = pieceLength(first)
  const arc1 = stem + pieceLength(entry)
  const total = lengthOf(pieces)
  return { stem, arc1, arc3: total - arc1, back: total - stem, al: entry.ang, R: loop.r }
}

/** Marks the segment from lane metre `a` to `b`. */
export function spurSeg(s: Segment, parts: SpurParts, a: number, b: number): void {
  if (b > parts.stem && a < parts.back) {
    s.ow = 0
    // The two bends of the neck lie side by side: no sidewalk between them, and no land that folds over the other.
    if (a < parts.arc1 || b > parts.arc3) {
      s.openL = 3
      s.flatR = 2
    }
  }
  if (b > parts.arc3) s.under = UNDER
  if (a >= parts.back) s.noOnc = 1
}

/**
 * Chords through the tight neck leave the pen beside the map's line. Segment `k`, meant to begin at lane metre `a`, is
 * the first of the way back: from it on the lane metres count from `base`, and `dth` leads back onto the line.
 */
export function spurBack(
  w: World,
  run: Run,
  a: number,
  k: number,
): { base: number; n: number; dth: (k: number) => number } {
  const error = seenFrom(poseOn(run.lines(CARRIAGE), a), w.X, -w.Z)
  const laneS = a + error.s
  const left = Math.max(8, Math.round((run.len - STOP - laneS) / C.SEG))
  const half = Math.max(2, Math.min(10, Math.floor((left - 4) / 2)))
  return { base: laneS - C.SEG * k, n: k + left, dth: correction(error.lat, k, half) }
}
