// The outline of a toll plaza. What is drawn, what bounds the car and where the barriers stand come from here.
// Lateral positions in metres from the road's centre line; `d` is the distance to the barrier, negative behind it.
import { ease } from '../../core/math'
import { C } from '../constants'
import type { Segment } from '../segments'

/** over this distance the plaza opens before the barrier, and closes behind it */
const SPREAD = 58
const OPEN_BEFORE = 14
const OPEN_BEHIND = 9
/** the kerbs stand this far outside the lanes while the plaza is closed */
const KERB = 0.8
/** where the outer lanes begin to move away from the road */
const CLOSED_LANE = 5.7

export const PLAZA = {
  /** half the width of a toll island */
  ISL: 0.45,
  /** centres of the second and the third island on each side */
  OUT: [10.1, 14.5],
  /** half the width of the open plaza, to its kerb */
  PW: 16.55,
  /** the plaza has closed this far behind the barrier */
  EXIT_END: OPEN_BEHIND + SPREAD,
  ISLANDS: [-14.5, -10.1, -5.7, -1.75, 1.75, 5.7, 10.1, 14.5],
  /** lane centres at the barrier: the road's three lanes come first, saved barrier states are in this order */
  LANES: [-3.5, 0, 3.5, -7.9, 7.9, -12.3, 12.3],
  /** rumble strips: where the groups begin before the barrier, where a group's bars begin, the width of a bar */
  MARK: { GROUPS: [58, 42, 28], BARS: [0, 0.7, 1.8, 2.5, 3.6, 4.3], BAR_W: 0.45 },

  /** How far the plaza is open, 0 to 1. */
  flare(d: number): number {
    if (d > OPEN_BEFORE) return ease((OPEN_BEFORE + SPREAD - d) / SPREAD)
    if (d < -OPEN_BEHIND) return ease((d + PLAZA.EXIT_END) / SPREAD)
    return 1
  },
  /** The right kerb. */
  edgeR(d: number): number {
    const closed = C.HALF + KERB
    return closed + (PLAZA.PW - closed) * PLAZA.flare(d)
  },
  /** The left kerb; `pl` is the left edge of the open lanes. */
  edgeL(d: number, pl: number): number {
    const closed = pl - KERB
    return closed + (-PLAZA.PW - closed) * PLAZA.flare(d)
  },
  /** The centre of lane `j` of `LANES`. */
  laneX(j: number, d: number): number {
    const lane = PLAZA.LANES[j]
    if (j < 3) return lane
    return Math.sign(lane) * (CLOSED_LANE + (Math.abs(lane) - CLOSED_LANE) * PLAZA.flare(d))
  },
  /** How far a wheel is across the rumble bar below it, 0 to 1, or -1 beside the bars. */
  markAt(d: number): number {
    const { GROUPS, BARS, BAR_W } = PLAZA.MARK
    for (const group of GROUPS) {
      const into = group - d
      for (const bar of BARS) if (into >= bar && into < bar + BAR_W) return (into - bar) / BAR_W
    }
    return -1
  },
  /** Whether a segment is drawn and bounded as plaza: the link road behind an exit is, until the plaza has closed. */
  covers(s: Pick<Segment, 'z' | 'zb' | 'hw'> | null | undefined): boolean {
    if (!s?.zb) return false
    if (s.hw) return s.hw === 'wid' || s.hw === 'toll'
    const d = s.zb - s.z
    return d < 0 && PLAZA.flare(d) > 0
  },
}
