// How the car answers throttle, brake and wheel.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { KING_NEED } from '../account'
import { TRIMMED } from '../step'
import { FULL_BRAKE } from './pedals'
import type { CarRoom } from './state'
import { boostExtra, boostTop, rollDrag, speedDrainOf } from './top-speed'

/** m/s and m/s², reverse gear */
const REV_MAX = 3.2
const REV_ACC = 1.8
/** degrees, lock of the steering wheel as it is drawn in the real handling */
export const WHEEL_MAX_DEG = 450
/** wheel angle to front-wheel angle */
const STEER_RATIO = 15
/** rad, full lock of the front wheels */
export const DELTA_MAX = (WHEEL_MAX_DEG / STEER_RATIO) * (Math.PI / 180)
/** m/s², what the tyres hold sideways on a dry road */
const TYRE_GRIP = 8.5
/** top speed gained by each point towards the top mode, and in it */
const KING_SPD = 0.02
export const KING_SPD_ON = 0.25

/** Front-wheel angle for a wheel position of -1 to 1: fine around the middle, direct further out. */
export const wheelToDelta = (s: number): number => DELTA_MAX * (0.35 * s + 0.65 * s * Math.abs(s))

export function deltaToWheel(delta: number): number {
  const r = Math.min(1, Math.abs(delta) / DELTA_MAX)
  return (Math.sign(delta) * (Math.sqrt(0.1225 + 2.6 * r) - 0.35)) / 1.3
}

/** How much of a turn the car steers itself, by its speed. */
export const turnHelp = (v: number): number => 0.85 - 0.55 * clamp((Math.abs(v) - 12.5) / 5.5, 0, 1)

const behind = emptyFrame()
const ahead = emptyFrame()

export const handling = {
  /** Factor on the top speed of a car. */
  topK(): number {
    return 1 + (this.king ? KING_SPD_ON : KING_SPD * Math.min(KING_NEED, this.playState.kingPts))
  },

  /** m/s² along the road; junctions are flat. */
  slopeAcceleration(): number {
    if (this.junction) return 0
    const { z, psi } = this.p
    const grade = (this.world.frame(z + 2, ahead).y - this.world.frame(z - 2, behind).y) / 4
    return ((-9.81 * grade) / Math.sqrt(1 + grade * grade)) * Math.cos(psi)
  },

  /** m/s² that the tyres hold sideways. */
  lateralGrip(): number {
    return this.weatherState.snowCover ? TYRE_GRIP * this.weatherState.grip : TYRE_GRIP
  },

  /** Top speeds stretch a little beyond where drive and drag balance; a variant may have limits of its own. */
  stretchesTop(): boolean {
    return !this.demo
  },

  /**
   * The new speed. It never changes sign: braking ends at a standstill in either gear.
   * @param free no lock and no automatic stop holds the car
   */
  accelerate(dt: number, free: boolean, offRoad: boolean): void {
    const { p } = this
    const v = p.v
    // A car that stands on a slope stays there until someone drives off.
    const startsOff = p.thr > 0.05 && p.brk === 0 && free
    const slope = Math.abs(v) > 0.01 || startsOff ? this.slopeAcceleration() : 0
    this.speedDrain = 1
    p.v = p.gear === 'R' ? this.reverseSpeed(dt, slope) : this.forwardSpeed(dt, slope, offRoad)
    if (this.body && !free && Math.abs(p.v) < 0.3) p.v = 0
    if (this.aebHolds() && p.v < 0.05) p.v = 0
    // Brake and drag end just above a standstill.
    if (Math.abs(p.v) < 0.01 && !startsOff) p.v = 0
    p.acc += ((p.v - v) / dt - p.acc) * Math.min(1, dt * 10)
  },

  reverseSpeed(dt: number, slope: number): number {
    const { p } = this
    const back = -p.v
    const brakeGrip = this.weatherState.snowCover ? this.weatherState.grip : 1
    let a = -p.thr * REV_ACC * Math.max(0, 1 - (back / REV_MAX) ** 2) * this.snowDrive()
    if (back > 0.01) a += p.brk * FULL_BRAKE * this.drive.brakeK * brakeGrip + 0.3 + (p.thr < 0.05 ? 0.45 : 0)
    const v = clamp(p.v + (a + slope) * dt, -REV_MAX, 0)
    const along = this.real() ? Math.cos(p.psi + p.snowSlip) : 1
    return p.z + v * along * dt < this.world.first * C.SEG + TRIMMED ? 0 : v
  },

  forwardSpeed(dt: number, slope: number, offRoad: boolean): number {
    const { p } = this
    const { speedK, brakeK, acc, vmax, cap } = this.drive
    const u = p.v / speedK
    const coasting = p.thr < 0.05
    const drive = acc * this.snowDrive()
    let a = speedK * p.thr * drive * Math.max(0, 1 - (u / vmax) ** 2)
    if (p.v > 0.01) a -= p.brk * FULL_BRAKE * this.weatherState.grip * brakeK + speedK * rollDrag(u, coasting)
    if (offRoad && p.v > 4 && this.hwEdge() !== '应急车道') a -= 4
    const top = this.stretchesTop() ? boostTop(drive, vmax, cap) : 0
    if (top > 0 && p.thr > 0) a += speedK * p.thr * boostExtra(u, drive, vmax, cap, top)
    const v = Math.min(Math.max(0, p.v + (a + slope) * dt), this.hardLimit(top, coasting))
    if (top > 0 && !coasting) this.speedDrain = speedDrainOf(v / speedK, top, this.car.ev)
    return v
  },

  /** m/s that a limited vehicle never exceeds; coasting downhill it gains nothing beyond its limit. */
  hardLimit(top: number, coasting: boolean): number {
    const { speedK, cap } = this.drive
    const stretched = top * 1.05 * speedK
    return Math.max(cap * speedK, coasting ? Math.min(this.p.v, stretched) : stretched)
  },

  snowDrive(): number {
    return 1 - 0.1 * this.weatherState.snowCover
  },

  /** The yaw rate (rad/s) of a bicycle with this wheel, as far as the tyres hold. */
  yawRate(dt: number): number {
    const { p } = this
    const { wheelbase, understeer } = this.drive
    let yaw = (p.v * Math.tan(wheelToDelta(p.steer))) / (wheelbase + understeer * p.v * p.v)
    const load = Math.abs(p.v * yaw)
    const grip = this.lateralGrip()
    if (load > grip) yaw *= grip / load
    this.slip(dt, yaw)
    p.alat = p.v * yaw
    return yaw
  },

  /** On snow the car slides a little outwards; braking in a straight line doesn't push it aside. */
  slip(dt: number, yaw: number): void {
    const { p } = this
    const share = this.real() ? 0.55 : 0.3
    const target = this.weatherState.snowRisk
      ? clamp(-yaw * this.weatherState.snowRisk * share * (1 + 0.7 * p.brk), -0.18, 0.18)
      : 0
    p.snowSlip += (target - p.snowSlip) * (1 - Math.exp(-dt * (target ? 4 : 8)))
    if (Math.abs(p.v) < 0.5 || Math.abs(p.snowSlip) < 1e-6) p.snowSlip = 0
  },
} satisfies CarRoom
