// From what the driver asks to what the car gets: throttle and brake, with everyone who may have a say in them.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import type { DriveInput, SlowIn } from '../state'
import type { CarRoom } from './state'
import { rollDrag } from './top-speed'

/** The brake bites at once and is full after half a second: a short press stays below what passengers call hard. */
const BRAKE_BITE = 0.35
/** per second */
const BRAKE_RAMP = 1.3
const BRAKE_RELEASE = 6
/** m/s², the full brake on a dry road */
export const FULL_BRAKE = 8.5
/** m/s², what the slow-in before a turn may always ask for */
const GENTLE = 3

/** A step's answer to what keeps the car from going where the driver wants. */
export interface Hold {
  /** passengers or doors: the car may not drive */
  lock: boolean
  /** the car stops at the pickup by itself */
  autoStop: boolean
  /** m to the pickup */
  toPickup: number
}

export const pedals = {
  /** Doors and passengers hold the car. */
  isHeld(): boolean {
    if (this.body) return this.isDriveLocked()
    const stage = this.order?.stage
    return stage === 'board' || stage === 'ready' || stage === 'arrive' || stage === 'alight'
  },

  /** Says once for each press why the accelerator does nothing. */
  explainLock(lock: boolean, input: DriveInput): void {
    const pressed = lock && input.gas && !this.demo
    if (pressed && !this.moveState.pressesInVain) {
      const hint = this.driveLockHint()
      if (hint) {
        this.emit('toast', hint, 'info')
        this.emit('drive-locked')
      }
    }
    this.moveState.pressesInVain = pressed
  },

  /** Whether the car stops by itself at the pickup `d` metres ahead: only from the right lane, where people stand. */
  stopsAtPickup(d: number): boolean {
    const { order, p } = this
    if (order?.stage !== 'pickup' || this.body || this.demo || p.gear === 'R' || p.v <= 0.05) return false
    if (d >= Math.max(12, (p.v * p.v) / 15 - 5) || d <= -6) return false
    if (p.x <= C.LANE / 2 - 0.2 || Math.abs(p.x) >= C.HALF + 0.4) return false
    if (!order.autoSaid) {
      order.autoSaid = true
      this.emit('toast', '到上车点了，自动停车', 'info')
    }
    return true
  },

  /** m/s that the cruise control holds now, or null: either pedal takes over. */
  cruising(input: DriveInput): number | null {
    const kmh = this.cruiseShown()
    return kmh && !input.gas && !input.brake ? kmh / 3.6 : null
  },

  press(dt: number, input: DriveInput, hold: Hold): void {
    const { p } = this
    const slowIn = p.gear === 'R' || hold.lock || hold.autoStop ? null : this.turnSlowIn()
    const cruise = this.cruising(input)
    let throttle = input.gas && !hold.lock && !hold.autoStop ? 1 : 0
    if (cruise !== null) throttle = this.cruiseThrottle(cruise)
    if (slowIn && (p.v >= slowIn.cap || slowIn.decel > 0)) throttle = 0
    if (throttle > p.thr) p.thr += (throttle - p.thr) * Math.min(1, dt * 2.5)
    else if (throttle === 0 && this.real()) p.thr = 0
    else p.thr += (throttle - p.thr) * Math.min(1, dt * 8)
    if (slowIn?.decel || (this.body && hold.lock)) p.thr = 0

    this.brake(dt, input, hold)
    if (cruise !== null && p.v > cruise + 0.5) p.brk = Math.max(p.brk, clamp((p.v - cruise) * 0.18, 0, 0.5))
    if (slowIn?.decel) p.brk = Math.max(p.brk, this.slowInBrake(slowIn))
    if (this.aebHolds()) {
      p.thr = 0
      p.brk = 1
    }
  },

  brake(dt: number, input: DriveInput, { lock, autoStop, toPickup }: Hold): void {
    const { p } = this
    if (autoStop) {
      // Firm enough to stand within 5 m behind the pickup.
      const decel = Math.max(5, (p.v * p.v) / (2 * Math.max(1, toPickup + 5)))
      p.brk = Math.max(input.brake ? p.brk : 0, clamp(decel / (FULL_BRAKE * this.weatherState.grip), 0, 1))
    } else if (input.brake || lock) {
      p.brk = Math.min(1, Math.max(p.brk, BRAKE_BITE) + dt * BRAKE_RAMP)
    } else {
      p.brk = Math.max(0, p.brk - dt * BRAKE_RELEASE)
    }
  },

  /** The throttle at which the car comes to `speed` and keeps it. */
  cruiseThrottle(speed: number): number {
    const { speedK, acc, vmax } = this.drive
    const u = this.p.v / speedK
    const drive = speedK * acc * Math.max(0.05, 1 - (u / vmax) ** 2)
    return clamp((speedK * rollDrag(u, false) - this.slopeAcceleration() + (speed - this.p.v) * 1.3) / drive, 0, 1)
  },

  /** The brake adds only what coasting and an uphill don't give already. */
  slowInBrake({ decel, max }: SlowIn): number {
    const uphill = Math.max(0, -this.slopeAcceleration())
    let wanted = Math.min(decel, max)
    if (wanted > GENTLE) wanted = Math.max(GENTLE, wanted - uphill)
    const full = FULL_BRAKE * this.weatherState.grip * this.drive.brakeK
    return clamp((wanted - rollDrag(this.p.v, true)) / full, 0, 1)
  },
} satisfies CarRoom
