// Nobody turns at full speed: the car goes straight on, and keeps its lane until the driver lets go of the wheel.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { UNDERSTEER, WHEELBASE } from '../car/drivetrain'
import { deltaToWheel } from '../car/handling'
import type { DriveInput } from '../state'
import { SLOW_LAT } from './choose-line'
import { TURN_PLAN_PRE } from './limits'
import type { TurningRoom } from './state'

/** Wheel positions: in the middle, and clearly against the turn. */
const CENTRED = 0.05

export const laneHold = {
  /** The driver's input, or what holds the lane instead. */
  turnSafetyInput(input: DriveInput): DriveInput {
    const { p, world, turnState: turn } = this
    if (!turn.refused) return input
    const { it, sign, x } = turn.refused
    const isOver =
      input.steer * sign < -CENTRED ||
      (p.z > it.zEnd + 5 && Math.abs(input.steer) < CENTRED) ||
      p.z < it.zStop - TURN_PLAN_PRE - 3
    if (isOver || this.real() || this.body || this.demo || p.gear === 'R') {
      turn.refused = null
      return input
    }
    const v = Math.max(2, p.v)
    const heading = clamp((x - p.x) * 0.12, -0.1, 0.1)
    const bend = (v * world.curveAt(p.z)) / C.SEG ** 2
    const rate = clamp((heading - p.psi) * 1.8 + bend * 0.45, -SLOW_LAT / v, SLOW_LAT / v)
    const delta = Math.atan((rate * (WHEELBASE + UNDERSTEER * v * v)) / v)
    return { ...input, steer: clamp(deltaToWheel(delta) / this.steerK(), -1, 1) }
  },
} satisfies TurningRoom
