// Ramps and the merge onto the main line. Nothing here draws a random number.
import { ease } from '../../core/math'
import { C } from '../constants'
import type { Segment } from '../segments'
import type { World } from '../world'
import { HW } from './constants'
import type { HighwayRoute } from './route'

/** Rises over the first 30 % of 0 to 1, is 1 between, and falls over the last 30 %. */
export const bell = (u: number): number => (u < 0.3 ? ease(u / 0.3) : u > 0.7 ? ease((1 - u) / 0.3) : 1)

type RampKind = 'on' | 'off'

/** Older roads keep their short and narrow entry ramps. */
export const hasShortEntry = (w: Pick<World, 'roadGen'>): boolean => w.roadGen !== undefined && w.roadGen <= 3

export const ramps = {
  /** Appends a piece of highway that ends at height `y`; `pl0` and `pl1` are the left edge of its open lanes. */
  hwAdd(
    curve: number,
    y: number,
    hw: NonNullable<Segment['hw']>,
    pl0: number,
    pl1: number,
    eL: NonNullable<Segment['eL']>,
    eR: NonNullable<Segment['eR']>,
    lim: number,
  ): Segment {
    const s = this.add(curve, y, 0, true)
    return Object.assign(s, { hw, pL: pl0, pL2: pl1, eL, eR, lim, dist: this.dist })
  },

  isLongRamp(kind: RampKind): boolean {
    return !!this.wideRamps || (kind === 'on' && !hasShortEntry(this))
  },

  /** Segments of a ramp. */
  hwRampSegments(kind: RampKind): number {
    return this.isLongRamp(kind) ? HW.ON_RN : HW.RN
  },

  /** Left edge of a ramp's lane. */
  hwRampLeft(kind: RampKind): number {
    return this.isLongRamp(kind) ? C.HALF - HW.ON_WIDTH : C.LANE / 2
  },

  /** A level ramp to the right, with `extra` straight segments behind it. */
  hwRamp(kind: RampKind, extra = 0): void {
    const isLong = this.isLongRamp(kind)
    const n = this.hwRampSegments(kind)
    const left = this.hwRampLeft(kind)
    const y = this.lastY
    const signs = kind === 'off' ? [18] : isLong ? [0, 12] : [3]
    const plate = kind === 'on' && isLong ? { plate: '匝道' } : {}
    for (let k = 0; k < n + extra; k++) {
      let curve = 0
      if (k < n) {
        curve = isLong ? (25 / HW.ON_RADIUS) * Math.min(1, k / HW.ON_SN, (n - k) / HW.ON_SN) : HW.RC * bell(k / n)
      }
      // Cars still slow down on the first part of an exit.
      const s = this.hwAdd(curve, y, 'ramp', left, left, 'wall', 'rail', kind === 'off' && k < 18 ? 120 : 60)
      s.ramp = kind
      if (k === 0) s.sp.push({ t: 'cush', u: left - 0.95, z: s.z + 0.4 })
      if (signs.includes(k)) s.sp.push({ t: 'sign', u: C.HALF + 1.5, z: s.z + 2, lim: 60, ...plate })
    }
  },

  /** The first `n` segments of the merge; behind a service area (`noSec`) no section control begins. */
  hwMerge(rt: HighwayRoute | null, n: number, noSec?: boolean): void {
    for (let k = 0; k < n; k++) this.mergeSeg(k, rt, noSec)
  },

  /** Segment `k` of the merge: two lanes open on the left over the first twelve. */
  mergeSeg(k: number, rt: HighwayRoute | null, noSec?: boolean, curve = 0, y?: number): Segment {
    const left = noSec ? this.saRampLeft() : this.hwRampLeft('on')
    const edge = (at: number): number => left - (left + C.HALF) * ease(at / 12)
    const s = this.hwAdd(curve, y ?? this.lastY, 'mrg', edge(k), edge(k + 1), k < 12 ? 'open' : 'med', 'hw', 120)
    if (k < 20) s.ml = true
    if (k >= 14) s.opp = 1
    s.fld = 1
    if (k === 16) s.sp.push({ t: 'sign', u: C.HALF + 3.7, z: s.z + 2, lim: 120 })
    if (k === 20 && !noSec) {
      s.sp.push({ t: 'gantry', z: s.z + 2.5, kind: 'sec0' })
      if (rt) rt.zSec0 = s.z + 2.5
    }
    return s
  },
} satisfies ThisType<World>
