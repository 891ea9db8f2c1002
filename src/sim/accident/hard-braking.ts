// Whether the driver brakes hard without a reason: who is hit from behind then has a part in it.
import type { DriveInput } from '../state'
import type { AccidentRoom } from './state'

/** m to something in the lane, to a light that isn't green, and to the place of an order */
const BLOCKED = 30
const LIGHT = 45
const STOP = 40
/** of the brake, and m/s */
const HARD = 0.7
const MOVES = 2

export const hardBraking = {
  brakeReason(): boolean {
    const { order, p } = this
    const light = this.aheadLight()
    if (light && light.s !== 'g' && light.d < LIGHT) return true
    const stop = order?.stage === 'pickup' ? order.z : order?.stage === 'trip' ? order.destZ : Number.NaN
    return Math.abs(stop - p.z) < STOP || this.laneObstacleGap(BLOCKED) < BLOCKED
  },

  /** The reason counts that was there when the pedal went down. */
  brakeTick(driver: DriveInput): void {
    const { accidentState: past } = this
    if (!driver.brake) {
      past.braking = null
      return
    }
    past.braking ??= { reason: this.aebHolds() || this.brakeReason() }
    const { brk, v } = this.p
    if (!this.aebHolds() && !past.braking.reason && brk > HARD && v > MOVES) past.hardBrakeT = this.t
  },
} satisfies AccidentRoom
