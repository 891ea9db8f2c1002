// When a passenger takes the braking as hard: close to a fully pressed pedal. What the car does by itself to avoid a crash
// is forgiven while it is slow.
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'

/** m/s² that are hard, and from which on the car brakes at all */
export const HARD_BRAKE = 7.2
const BRAKES = 4
/** km/h at the start: slower braking is never hard; below the second it has to be harder (m/s²), for some seconds */
const SLOWEST = 25
const SLOW = 40
const HARD_WHEN_SLOW = 8.5
const LASTS = 0.3
/** km/h below which the automatic brake is forgiven */
const FORGIVEN = 60
/** m/s */
const STANDS = 0.5

/** Braking from its start on. */
export interface BrakeEpisode {
  order: TaxiOrder
  on: boolean
  /** km/h at its start */
  speed: number
  /** begun by the emergency brake alone, or by the driver */
  auto: boolean
  player: boolean
  /** both in the step before */
  pressing: boolean
  aeb: boolean
  /** s of strong braking */
  seconds: number
  /** it was hard once already */
  counted: boolean
}

const noBraking = (order: TaxiOrder): BrakeEpisode => ({
  order,
  on: false,
  speed: 0,
  auto: false,
  player: false,
  pressing: false,
  aeb: false,
  seconds: 0,
  counted: false,
})

export const hardBrakes = {
  /** Whether this step's braking is hard. @param decel m/s² */
  passengerBrake(dt: number, decel: number): boolean {
    const { order, rideState: ride } = this
    const aeb = this.aebHolds()
    const { pressing, v0 } = this.moveState
    if (!order) return false
    if (ride.braking?.order !== order) ride.braking = noBraking(order)
    const { braking } = ride
    const isPressed = pressing && !braking.pressing
    const isTakenOver = aeb && !braking.aeb && !(braking.on && braking.player)
    if (isPressed || isTakenOver || (!braking.on && decel >= BRAKES)) {
      Object.assign(braking, {
        on: true,
        speed: Math.abs(v0) * 3.6,
        auto: aeb && !pressing,
        player: pressing,
        seconds: 0,
      })
    }
    braking.pressing = pressing
    braking.aeb = aeb
    if (decel < BRAKES) {
      braking.seconds = 0
      braking.counted = false
      if (!pressing && !aeb) braking.on = braking.player = false
    }

    const { speed, auto, on, counted } = braking
    const isSlow = speed < SLOW
    const isStrong = isSlow ? decel >= HARD_WHEN_SLOW : decel > HARD_BRAKE
    braking.seconds = isStrong ? braking.seconds + dt : 0
    if (!on || speed < SLOWEST || (auto && speed < FORGIVEN) || Math.abs(this.p.v) <= STANDS) return false
    const isHard = counted ? decel > HARD_BRAKE : isStrong && (!isSlow || braking.seconds >= LASTS)
    if (isHard && !counted) {
      braking.counted = true
      this.count('hardBrakes')
    }
    return isHard
  },
} satisfies TaxiRoom
