// Kerbs for buses and trucks: only the move outwards is taken away, heading and way stay.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { rearAxle } from '../car/body'
import type { RoadPose } from '../pose'
import type { Sim } from '../sim'
import type { LongBody } from '../state'
import { cornerEnd } from '../turning/turn-sweep'
import { plazaSpan, type Span } from './road-edge'

/** m of grace beyond the sweep of a right turn, and over which the kerb closes again behind the corner */
const CUT_ROOM = 0.2
const CUT_FADE = 8

export const kerb = {
  busCurb(): void {
    const { p, body } = this
    if (!body) return
    const { lo, hi } = this.bodyLimits(body, this.moveState.from)
    // On a bend one push may not be enough.
    for (let i = 0; i < 3; i++) {
      const { x0, x1 } = this.playerBounds()!
      const push = x1 > hi ? hi - x1 : x0 < lo ? lo - x0 : 0
      if (Math.abs(push) < 1e-5) return
      p.x += push
    }
  },

  /** Between which lateral positions a body stays that stood at `from`. */
  bodyLimits(body: LongBody, from: RoadPose): Span {
    const { p, world, moveState: move } = this
    const before = this.bodyBounds(body, from)
    const left = -C.HALF - world.owAt(p.z)
    let right = Math.min(world.energyBodyRightLimit(before.z0), world.energyBodyRightLimit(before.z1))
    const cut = this.cornerCut(body)
    if (cut > 0) {
      right = Math.max(right, C.HALF + cut)
      this.noteKerbCut(true)
    } else if (before.x1 <= right + 0.001) {
      this.noteKerbCut(false)
    }
    // Who stands outside from before, after a change of handling, is not thrown back.
    let hi = before.x1 > right + 0.001 && !move.cutsKerb ? before.x1 : right
    let lo = before.x0 < left - 0.001 ? before.x0 : left
    if (this.hwEdge()) lo = this.goreLowerLimit(C.HALF, lo, this.playerPose())
    const plaza = plazaSpan(world, p.z)
    if (plaza) {
      lo = Math.min(lo, plaza.lo)
      hi = Math.max(hi, plaza.hi)
    }
    return { lo, hi }
  },

  /** Metres by which the rear wheels may cut the corner of a right turn. */
  cornerCut(body: LongBody): number {
    const it = this.bodyTurnAt()
    if (it?.dir !== 'R') return 0
    const beyond = this.p.z - rearAxle(body) - cornerEnd(it, 'R')
    const sweep = this.turnSweep(it, 'R', C.LANE)!
    return Math.max(0, sweep.hi + CUT_ROOM - C.HALF) * clamp(1 - beyond / CUT_FADE, 0, 1)
  },
} satisfies ThisType<Sim>
