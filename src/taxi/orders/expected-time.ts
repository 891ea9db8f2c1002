// How long a stretch of road takes: the measure for punctuality, tips and bonuses.
import { C, LIM } from '../../world/constants'
import type { Segment } from '../../world/segments'
import type { TaxiRoom } from '../state'

/** Share of the limit that traffic makes of a highway. */
export const EXP_PACE = 0.72
/** m/s on city roads with a limit of 80 and more, and on slower ones */
const EXP_V80 = 16
const EXP_V60 = 12
/** m/s on ramps and plazas */
const EXP_RAMP = 14
/** m/s on road that is still to come: so much of it by length allows 80 */
const FAST_SHARE = 0.83
const EXP_VAVG = 1 / (FAST_SHARE / EXP_V80 + (1 - FAST_SHARE) / EXP_V60)

function pace(segment: Segment | null): number {
  if (!segment) return EXP_VAVG
  if (segment.hw) return segment.hw === 'hw' && segment.lim ? (segment.lim / 3.6) * EXP_PACE : EXP_RAMP
  return segment.lim >= LIM.city ? EXP_V80 : EXP_V60
}

export const expectedTime = {
  /** s from `z0` to `z1` */
  expT(z0: number, z1: number): number {
    let seconds = 0
    for (let z = z0; z < z1; z += C.SEG) seconds += Math.min(C.SEG, z1 - z) / pace(this.world.segAt(z))
    return seconds
  },

  /** Seconds that a destination costs which moves from `z0` to `z1`, negative when it comes nearer. */
  shiftT(z0: number, z1: number): number {
    return z1 >= z0 ? this.expT(z0, z1) : -this.expT(z1, z0)
  },
} satisfies TaxiRoom
