import { ease } from '../../core/math'
import { C } from '../constants'
import type { World } from '../world'
import { HW } from './constants'
import type { HighwayRoute } from './route'

/** Marks a world whose highways are entered without a toll. The mark is no part of any stored road. */
export function noEntryToll<W extends object>(world: W): W {
  return Object.defineProperty(world, 'noEntryToll', { value: 1, writable: true, configurable: true })
}

export const tollPlazas = {
  /** Whether a toll plaza stands behind entry ramps. */
  entryToll(): boolean {
    return !this.noEntryToll && !(this.roadGen && this.roadGen <= 4)
  },

  /** A toll plaza behind an entry ramp; returns the barrier's position. */
  hwPlazaIn(rt: HighwayRoute | null): number {
    const left = this.hwRampLeft('on')
    const zb = this.tollLanes(left, { name: HW.ENTRY_NAME, mt: 'entry' })
    this.hwWiden(-C.HALF, left, HW.IN_NN, HW.IN_NN, zb)
    if (rt) rt.zTollIn = zb
    return zb
  },

  /** A toll plaza behind an exit ramp; returns the barrier's position. */
  hwPlaza(name: string): number {
    return this.tollLanes(this.hwRampLeft('off'), { name })
  },

  /** From a lane with its left edge at `left` to the station's lanes. */
  tollLanes(left: number, station: { name: string; mt?: 'entry' }): number {
    const zb = (this.last() + 1 + HW.WN + HW.BAR) * C.SEG
    this.hwWiden(left, -C.HALF, HW.WN, HW.WN, zb)
    for (let k = 0; k < HW.TN; k++) {
      const isSlow = k >= 2 && k < HW.BAR
      const s = this.hwAdd(0, this.lastY, 'toll', -C.HALF, -C.HALF, 'plaza', 'plaza', isSlow ? 20 : 60)
      s.zb = zb
      if (k === 1) s.sp.push({ t: 'sign', u: C.HALF + 3.4, z: s.z + 2, lim: 20 })
      if (k === HW.BAR) s.sp.push({ t: 'toll', z: zb, ...station })
    }
    return zb
  },

  /** Moves the left edge of the lanes over `over` segments and lays the first `n` of them. */
  hwWiden(from: number, to: number, over: number, n: number, zb?: number): void {
    const edge = (k: number): number => from + (to - from) * ease(k / over)
    for (let k = 0; k < n; k++) {
      const s = this.hwAdd(0, this.lastY, 'wid', edge(k), edge(k + 1), 'open', 'open', 60)
      if (zb !== undefined) s.zb = zb
    }
  },
} satisfies ThisType<World>
