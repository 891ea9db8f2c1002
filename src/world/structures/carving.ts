// What tunnels, cuttings and bridges share: the search for a stretch that can take one, the heights of its ramps and
// the clearing of its surroundings. They come last in a block: scenery, parked cars and works are there already, and no
// stream moves, so the rest of the road is the same with and without them.
import { C } from '../constants'
import { endOf, type RoadsideObject, startOf } from '../roadside-objects'
import type { Obstacle, Segment } from '../segments'
import type { World } from '../world'

const MAX_GRADE = 0.08
/** the road may bend by this much between two segments */
const MAX_GRADE_STEP = 0.025
/** m before and behind a segment without parked cars, works or other structures */
const FREE = 35

/** A stretch that leaves its first bank, runs level in the middle and comes back to the other bank. Metres. */
export interface Ramps {
  a: number
  from: number
  to: number
  b: number
  y0: number
  level: number
  y1: number
  /** grades of the road before and behind */
  m0: number
  m1: number
}

/** A smooth step from 0 to 1. */
const step = (t: number): number => t ** 3 * (10 + t * (-15 + 6 * t))
/** Starts with slope 1 and ends with value and slope 0: takes the neighbouring grade over. */
const lead = (t: number): number => t + t ** 3 * (-6 + t * (8 - 3 * t))

function heightAt({ a, from, to, b, y0, level, y1, m0, m1 }: Ramps, z: number): number {
  if (z <= a) return y0
  if (z >= b) return y1
  if (z < from) {
    const t = (z - a) / (from - a)
    return y0 + (level - y0) * step(t) + m0 * (from - a) * lead(t)
  }
  if (z <= to) return level
  const t = (z - to) / (b - to)
  return level + (y1 - level) * step(t) - m1 * (b - to) * lead(1 - t)
}

/** The heights between the segments of the stretch, or null where it would be too steep or kinked. */
export function rampHeights(ramps: Ramps): number[] | null {
  const heights: number[] = []
  for (let z = ramps.a; z <= ramps.b; z += C.SEG) heights.push(heightAt(ramps, z))
  let before = ramps.m0
  for (let i = 1; i < heights.length; i++) {
    const grade = (heights[i] - heights[i - 1]) / C.SEG
    if (Math.abs(grade) > MAX_GRADE || Math.abs(grade - before) > MAX_GRADE_STEP) return null
    before = grade
  }
  return Math.abs(ramps.m1 - before) > MAX_GRADE_STEP ? null : heights
}

const gradeOf = (s: Segment): number => (s.y2 - s.y1) / C.SEG

export const carving = {
  /**
   * Marks the first stretch between `minimum` and `maximum` segments long on which every segment is allowed and which
   * `mark` doesn't refuse.
   */
  carveRun<T>(
    first: number,
    last: number,
    minimum: number,
    maximum: number,
    isAllowed: (s: Segment) => boolean,
    mark: (first: number, last: number) => T | null,
  ): T | null {
    let start = first
    for (let i = first; i <= last; i++) {
      const s = this.segs[i - this.first]
      if (i < last && s && isAllowed(s)) continue
      const made = i - start >= minimum ? mark(start, Math.min(i, start + maximum)) : null
      if (made) return made
      start = i + 1
    }
    return null
  },

  /** What any structure asks of a segment; `stands` are the obstacles that it has to keep away from. */
  canCarve(s: Segment, maxCurve: number, stands: (o: Obstacle) => boolean): boolean {
    return (
      s.kind === 0 &&
      !s.inter &&
      !s.gs &&
      !s.bridge &&
      !s.sch &&
      Math.abs(s.curve) <= maxCurve &&
      (!s.hw || (s.hw === 'hw' && s.eL === 'med' && s.eR === 'hw')) &&
      !this.obst.some(o => o.z < s.z + C.SEG + FREE && o.z + o.len > s.z - FREE && stands(o))
    )
  },

  /** The grade of segment `i`, or `other` where the road has none. */
  gradeAt(i: number, other: number): number {
    const s = this.segs[i - this.first]
    return s ? gradeOf(s) : other
  },

  /** Takes the scenery between `from` and `to` away. Other worlds may share the segments it doesn't touch. */
  clearAround(from: number, to: number, stays: readonly RoadsideObject['t'][]): void {
    const isGone = (o: RoadsideObject): boolean => endOf(o) >= from && startOf(o) <= to && !stays.includes(o.t)
    for (const s of this.segs) if (s.sp.some(isGone)) s.sp = s.sp.filter(o => !isGone(o))
  },

  /** Gives a segment of a structure its heights. */
  setHeights(s: Segment, y1: number, y2: number): void {
    s.mh = 0
    s.y1 = y1
    s.y2 = y2
  },
} satisfies ThisType<World>
