// Who drives behind the home screen: the middle lane, calmly, and straight on wherever there is a way.
import { clamp } from '../core/math'
import { C } from '../world/constants'
import { UNDERSTEER, WHEELBASE } from './drivetrain'
import { deltaToWheel } from './handling'
import type { Sim } from './sim'
import type { DriveInput } from './state'

/** m/s, at most, and in tight bends */
const CRUISE = 12
const BEND = 6

export const autopilot = {
  /** Fills the driver's record, once a frame. */
  autoInput(input: DriveInput): void {
    const { p } = this
    const goal = this.goalSpeed()
    input.gas = p.v < goal - 0.4
    input.brake = p.v > goal + 1.2
    const heading = clamp(-p.x * 0.12, -0.15, 0.15)
    const v = Math.max(2, p.v)
    const rate = (heading - p.psi) * 1.8 + (v * this.world.curveAt(p.z)) / C.SEG ** 2
    const delta = Math.atan((rate * (WHEELBASE + UNDERSTEER * v * v)) / v)
    input.steer = clamp(deltaToWheel(delta) / this.steerK(), -1, 1)
  },

  goalSpeed(): number {
    const { z } = this.p
    const tight = [0, 4, 12].some(ahead => Math.abs(this.world.curveAt(z + ahead)) > 1)
    return tight ? BEND : CRUISE
  },
} satisfies ThisType<Sim>
