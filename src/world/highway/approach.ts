// The city streets at both ends of a highway run: up to the entry fork, and from the exit toll plaza into the city.
import { C, LIM } from '../constants'
import { SIGN_U } from '../limits'
import { type RoadsideKinds, rightSide } from '../roadside-objects'
import type { World } from '../world'
import { HW } from './constants'
import type { HighwayRoute } from './route'

/** Counted in segments before the fork: the side lies open, the right lane is for the ramp only, arrows say so. */
const OPEN_SIDE = 30
const EXIT_LANE = 14
const ARROWS = [12, 4]
const ENTRANCE_SIGN = 24

export const approaches = {
  /** The level, straight street to the entry fork. False when it leads past the highway, which was given up. */
  hwApp(rt: HighwayRoute): boolean {
    const { from } = rt
    const givesUp = !!from && !!rt.giveUp
    const len = givesUp ? HW.GN + 16 : from ? HW.GN + 50 + Math.floor(this.rs() * 20) : rt.appLen!
    // The first stretch belongs to the scenery of the fork or junction behind.
    const head = from ? HW.GN : this.after ? C.STUB : 0
    const i0 = this.last() + 1
    const y = this.lastY
    let sign: RoadsideKinds['sign'] | undefined
    for (let k = 0; k < len; k++) {
      const s = this.add(0, y, 0)
      const left = len - k
      s.dist = this.dist
      if (from && k < HW.GN + 10) s.openR = 2
      if (givesUp) continue
      if (left <= OPEN_SIDE) s.openR = 1
      if (left <= EXIT_LANE) s.xl = 1
      if (ARROWS.includes(left)) s.rarr = 1
      if (k < head) s.sp = []
      if (k === head + 4) {
        sign = { t: 'sign', u: SIGN_U, z: s.z }
        s.sp.push(sign)
      }
    }
    this.street(i0 + head, len - head)
    if (sign) this.limBlock(i0, len, head + 4, sign)
    for (const s of this.segs.slice(-len)) {
      if (s.openR) s.sp = s.sp.filter(o => !rightSide(o) || o === sign || (o.t === 'lamp' && s.openR === 1))
    }
    this.after = false
    rt.from = null
    if (from) this.gsMark(from)
    if (givesUp) return false
    const z = (i0 + len - ENTRANCE_SIGN) * C.SEG + 2
    this.at({ t: 'hsign', u: C.HALF + 2.4, z, a: rt.name, b: '入口' })
    // A detour does not shorten the highway.
    if (from) rt.zGoal += len * C.SEG
    rt.gOn = this.gore('on', rt)
    return true
  },

  /** From the exit fork over the ramp and through the toll plaza back into the city. */
  hwOff(rt: HighwayRoute): void {
    this.hwRamp('off')
    rt.zToll = this.hwPlaza(rt.tname)
    this.lim = LIM.slow
    this.limWhy = ''
    this.hwLink(rt.zToll)
    rt.zCity = (this.last() + 1) * C.SEG
    this.gsMark(rt.gOff!)
    this.after = false
  },

  /** The link road behind a toll plaza with its barrier at `zb`. */
  hwLink(zb: number): void {
    for (let k = 0; k < HW.CN; k++) {
      Object.assign(this.add(0, this.lastY, 0), { openL: 1, openR: 1, zb, dist: this.dist })
    }
  },
} satisfies ThisType<World>
