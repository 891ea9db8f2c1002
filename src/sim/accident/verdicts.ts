// Who pays for a collision, and how much.
import { PRICE_K } from '../../core/money'
import type { Box } from '../boxes'
import type { Sim } from '../sim'
import type { Hittable } from '../targets'

/** What a collision was like at the moment of impact: the wrecks stand still. */
export interface Impact {
  c: Hittable
  /** s */
  t: number
  /** m/s, the other one and the player */
  v: number
  pv: number
  /** m and m/s, the player across the road */
  x: number
  xv: number
  box: Box | null
}

/** Yuan for a repair after an impact in m/s. */
export const repairFee = (impact: number): number => Math.round(Math.min(60, 30 + 2 * Math.max(0, impact)))

export const verdicts = {
  /** To be called before a collision changes any speed. */
  noteHit(c: Hittable, v: number, pv: number, box: Box | null = null): void {
    const { x, xv } = this.p
    this._hit = { c, t: this.t, v, pv, x, xv, box }
  },

  /** What the player pays of a repair. */
  ownRepair(fee: number): number {
    const own = this.perk === 'ping' ? Math.round(fee * 0.7) : fee
    return this.daily ? own : Math.round(own * PRICE_K)
  },
} satisfies ThisType<Sim>
