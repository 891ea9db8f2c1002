// Buses, trucks and the car that drives itself move along the road, not freely in the world.
import { clamp, wrapAngle } from '../core/math'
import { C } from '../world/constants'
import { ASSIST, MAX_HEADING } from './movement'
import type { Sim } from './sim'

export const bodyMotion = {
  moveAlongRoad(dt: number, yaw: number): void {
    const { p, world } = this
    const curve = world.curveAt(p.z) / C.SEG ** 2
    // On the inside of a bend the same speed covers more road: with a radius of 80 m and x at 3.5
    // the divisor is 1 - 3.5 / 80, about 0.956. The floor of 0.25 keeps it from reaching zero near
    // the bend's centre.
    const along = (p.v * Math.cos(p.psi + p.snowSlip)) / Math.max(0.25, 1 - curve * p.x)
    // The pull back to the road's direction fades in with speed: half at 1.5 m/s, none at a
    // standstill.
    const back = p.psi * this.headingReturn() * Math.min(1, Math.abs(p.v) / 3)
    const psi = p.psi + (yaw - along * curve - back) * dt
    p.psi = this.real() ? wrapAngle(psi) : clamp(psi, -MAX_HEADING, MAX_HEADING)
    p.xv = p.v * Math.sin(p.psi + p.snowSlip)
    p.x += p.xv * dt
    p.z += (p.v * Math.cos(p.psi + p.snowSlip) * dt) / Math.max(0.25, 1 - curve * p.x)
    this.lastDistanceM = Math.abs(p.v) * dt
  },

  /** per second */
  headingReturn(): number {
    if (!this.body) return ASSIST
    const free = this.real() || this.t < this._contactAssistUntil
    return free ? 0 : (this.physics?.assist ?? 0.55)
  },
} satisfies ThisType<Sim>
