// What the driver feels and hears of the road: nothing here changes the drive.
import { clamp } from '../../core/math'
import { HW } from '../../world/highway/constants'
import { FRONT_OVERHANG } from './body'
import type { CarRoom } from './state'

/** m, a car's front axle ahead of its reference point */
const FRONT_AXLE = 1.3
/** m, the lift over a rumble strip, full from this speed (m/s) on */
const RUMBLE = 0.005
const RUMBLE_V = 5.5

export const feel = {
  feelRoad(dt: number, offRoad: boolean): void {
    const { acc, alat } = this.p
    const pendulum = clamp(alat * 0.12 - acc * 0.02, -0.9, 0.9)
    this.moveState.swayRate += ((pendulum - this.sway) * 26 - this.moveState.swayRate * 2.4) * dt
    this.sway += this.moveState.swayRate * dt
    this.bump = offRoad ? Math.sin(this.t * 38) * 0.03 : 0
    this.rumbleTick()
    this.roll += (clamp(-alat * 0.012, -0.05, 0.05) - this.roll) * Math.min(1, dt * 5)
    this.shake = Math.max(0, this.shake - 2.2 * dt)
  },

  /** The strips across the road before a toll barrier. */
  rumbleTick(): void {
    const { body, p } = this
    this.rumble = 0
    const barrier = this.world.segAt(p.z)?.zb
    if (!barrier || Math.abs(p.v) < 0.5) return
    const axle = barrier - p.z - (body ? body.front - FRONT_OVERHANG : FRONT_AXLE)
    const across = Math.max(HW.PLAZA.markAt(axle), HW.PLAZA.markAt(axle + this.drive.wheelbase))
    if (across >= 0) this.rumble = RUMBLE * Math.min(1, Math.abs(p.v) / RUMBLE_V) * Math.sin(Math.PI * across)
  },

  /** How loud the tyres are in an assisted turn, 0 to 1: heard from 3° of drift on. */
  tireSqueal(): number {
    return this.body || this.real() ? 0 : clamp((Math.abs(this.drift) - 0.05) / 0.1, 0, 1)
  },

  shakeAtLeast(amount: number): void {
    this.shake = Math.max(this.shake, amount)
  },

  /** @param impact m/s */
  feelCrash(impact: number): void {
    this.shake = Math.min(1, 0.45 + 0.05 * Math.max(0, impact))
  },

  /** The wheels have just left the road. */
  feelEdge(amount: number): void {
    this.shakeAtLeast(amount)
  },
} satisfies CarRoom
