import { clamp } from '../../core/math'
import { C } from '../constants'
import type { RoadsideObject } from '../roadside-objects'
import type { Obstacle, Segment } from '../segments'
import type { World } from '../world'
import { rampHeights } from './carving'
import type { Bridge } from './records'

/** radius 417 m */
const MAX_CURVE = 0.06
/** m around it without scenery */
const CLEARED = 10
/** m from the lowest point of the road to the water */
const ABOVE_WATER = 10
/** m: the ramps may sink this far below the lower bank */
const MAX_DIP = 0.15

const STAYS: RoadsideObject['t'][] = ['sign', 'guide', 'gantry', 'hsign', 'dboard']

export const bridges = {
  /** Looks for a place for a bridge; `exclude` may forbid a road position. */
  bridgeRun(
    first: number,
    last: number,
    minimum: number,
    maximum: number,
    exclude?: (z: number) => boolean,
  ): Bridge | null {
    const stands = (o: Obstacle): boolean => o.kind !== 'bridgeRail'
    const isAllowed = (s: Segment): boolean => !exclude?.(s.z) && this.canCarve(s, MAX_CURVE, stands)
    return this.carveRun(first, last, minimum, maximum, isAllowed, (from, to) => this.markBridge(from, to))
  },

  /** Makes segments `first` to `last` - 1 a bridge. Null where it would be too steep; then nothing has changed. */
  markBridge(first: number, last: number): Bridge | null {
    const from = C.SEG * first
    const to = C.SEG * last
    const span = Array.from({ length: last - first }, (_, k) => this.seg(first + k))
    const y0 = span[0].y1
    const y1 = span.at(-1)!.y2
    const rise = Math.min(6, (to - from) * 0.012)
    const top = Math.max(y0, y1) + rise
    const ramps = Math.floor(span.length * 0.8)
    // Unequal banks get unequal ramps: neither is steeper than need be.
    const up = clamp(Math.round((ramps * (top - y0)) / (2 * top - y0 - y1)), 1, ramps - 1)
    const upEnd = from + C.SEG * up
    const downStart = to - C.SEG * (ramps - up)
    const m0 = this.gradeAt(first - 1, this.gradeAt(first, 0))
    const m1 = this.gradeAt(last, this.gradeAt(last - 1, 0))
    const heights = rampHeights({ a: from, from: upEnd, to: downStart, b: to, y0, level: top, y1, m0, m1 })
    if (!heights || Math.min(...heights) < Math.min(y0, y1) - MAX_DIP) return null

    const waterY = Math.min(...heights, ...span.flatMap(s => [s.y1, s.y2])) - ABOVE_WATER
    const bridge: Bridge = { version: 1, from, to, waterY, upEnd, downStart, crestY: top, rise, name: '滨河大桥' }
    this.clearAround(from - CLEARED, to + CLEARED, STAYS)
    span.forEach((s, k) => {
      s.bridge = bridge
      this.setHeights(s, heights[k], heights[k + 1])
      if (k % 2 === 0) this.railIn(s, bridge)
    })
    return bridge
  },

  /** Rails of 10 m outside the sidewalks, or outside both carriageways of a highway. */
  railIn(s: Segment, bridge: Bridge): void {
    const len = Math.min(10, bridge.to - s.z)
    for (const x of s.hw ? [8.5, -20.95] : [9.87, -(9.87 + s.ow)]) {
      this.obst.push({ kind: 'bridgeRail', z: s.z, x, len, w: 0.24, v: 0, parked: true, bridge })
    }
  },
} satisfies ThisType<World>
