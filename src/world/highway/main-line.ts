// The motorway between entry and exit: three lanes and a central barrier, bends of 700 m and more, gentle grades. It
// begins and ends straight and level, so that forks and merges join it as straight road.

import { clamp } from '../../core/math'
import { C } from '../constants'
import type { RoadsideKinds } from '../roadside-objects'
import type { RoadEdge, Segment } from '../segments'
import type { World } from '../world'
import { HW, SA_K0 } from './constants'
import { bell } from './ramps'
import type { HighwayRoute } from './route'
import { saPick } from './service-area'

/** Segments of a main line: an order's, and a freight leg's. */
const LENGTH = { min: 280, max: 560 }
const FREIGHT_LENGTH = { min: 120, max: 1200 }
/** segments from the exit fork to the end of the link road */
const EXIT_LENGTH = HW.RN + HW.WN + HW.TN + HW.CN
/** straight segments at the start of a line that goes on from a missed exit */
const MISSED_HEAD = HW.GN + 6

/** Metres of road before a fork, and the sign there: signs count four metres for each that is driven. */
const PRE_SIGNS = [
  [500, '2 km'],
  [250, '1 km'],
  [125, '500 m'],
] as const

export const mainLine = {
  /** The main line to its exit fork, or to the fork of a service area: then that comes next. */
  hwMain(rt: HighwayRoute): 'sa' | null {
    const { from } = rt
    const i0 = this.last() + 1
    const { min, max } = rt.freightDistance ? FREIGHT_LENGTH : LENGTH
    const n = from ? 150 + Math.floor(this.rs() * 30) : clamp(Math.round(rt.zGoal / C.SEG) - i0 - EXIT_LENGTH, min, max)
    const k0 = from ? MISSED_HEAD : SA_K0
    if (this.energyVersion === 1 && !from && (!rt.freightDistance || this.freightSAVersion === 1)) {
      rt.sa = n >= HW.SA.MIN ? saPick(rt.seed, n) : null
      if (rt.sa) {
        this.hwMainSA(rt, rt.sa, k0)
        return 'sa'
      }
    }
    this.hwLine(i0, n, k0, from ? HW.GN : 0)
    this.hwStructures(i0 + k0 + 24, i0 + n - 70)
    this.hwPreSigns(i0 + k0, 'exit', rt.sign)
    if (from) this.gsMark(from)
    else {
      this.hwSectionEnd(rt)
      this.hwDistanceSign(rt, i0 + k0 + 16, i0 + n)
    }
    rt.gOff = this.gore('off', rt)
    rt.from = null
    return null
  },

  /** `n` segments from `i0` on: bends and grades from segment `k0`, an open right side on the first `eOpen`. */
  hwLine(i0: number, n: number, k0: number, eOpen: number): void {
    const curves = this.hwBends(n, k0)
    const height = this.hwGrades(n, k0)
    for (let k = 0; k < n; k++) {
      const s = this.hwMainSeg(curves[k], height(k), k < eOpen ? 'open' : 'hw')
      if (k >= n - 14) s.xl = 1
      if (k === n - 12 || k === n - 4) s.rarr = 1
    }
    this.hwScene(i0, n, k0)
  },

  /** Appends a piece of main line that ends at height `y`: three lanes, the other carriageway, fields. */
  hwMainSeg(curve: number, y: number, right: RoadEdge): Segment {
    const s = this.hwAdd(curve, y, 'hw', -C.HALF, -C.HALF, 'med', right, 120)
    s.opp = 1
    s.fld = 1
    return s
  },

  /** The curve of each segment. */
  hwBends(n: number, k0: number): number[] {
    const curves: number[] = new Array(n).fill(0)
    const draw = this.rs
    for (let k = k0; k < n - 110; ) {
      const length = Math.min(60 + Math.floor(draw() * 60), n - 55 - k)
      const peak = 0.017 + draw() * 0.018
      const sign = draw() < 0.5 ? -1 : 1
      for (let j = 0; j < length; j++) curves[k + j] = sign * peak * bell(j / length)
      k += length + 20 + Math.floor(draw() * 40)
    }
    return curves
  },

  /** The height at the end of a segment: one long swell, back to where it began. */
  hwGrades(n: number, k0: number): (k: number) => number {
    const y0 = this.lastY
    const swell = (2 * this.rs() - 1) * 5
    const wave = (2 * this.rs() - 1) * 3
    const from = k0 + 10
    const to = n - 50
    return k => {
      if (k < from || k >= to) return y0
      const u = (k - from) / (to - from)
      const s = Math.sin(Math.PI * u)
      return y0 + swell * s * s + wave * Math.sin(2 * Math.PI * u) * s
    }
  },

  /** At most one bridge, then at most one tunnel or cutting that keeps clear of it. */
  hwStructures(first: number, last: number): void {
    if (last <= first) return
    if (this.bridgeVersion === 1) this.bridgeRun(first, last, 48, 80)
    if (this.tunnelVersion === 1 || this.tunnelVersion === 4) this.tunnelRun(first, last, 40, 70)
    else if (this.tunnelVersion) this.tunnelRun(first, last, 80, 160)
  },

  /** Gantries that announce the fork at the end of the road, as far as they stand behind segment `i`. */
  hwPreSigns(i: number, kind: RoadsideKinds['gantry']['kind'], b: string): void {
    const fork = (this.last() + 1) * C.SEG
    for (const [ahead, a] of PRE_SIGNS) {
      if (fork - ahead > i * C.SEG) this.at({ t: 'gantry', z: fork - ahead, kind, a, b })
    }
  },

  /** The section speed control ends 200 m before the exit. */
  hwSectionEnd(rt: HighwayRoute): void {
    rt.zSec1 = (this.last() + 1) * C.SEG - 200
    this.at({ t: 'gantry', z: rt.zSec1, kind: 'sec1' })
  },

  /** On segment `i`: how far it is to the exit at segment `exit`, where a sign has that number. */
  hwDistanceSign(rt: HighwayRoute, i: number, exit: number): void {
    const km = Math.round(((exit - i) * C.SEG * C.SCALE) / 1000)
    if (km < 6 || km > 10) return
    this.at({ t: 'hsign', u: C.HALF + 3.9, z: i * C.SEG, a: rt.sign, b: `${km} km`, dist: 1 })
  },
} satisfies ThisType<World>
