// Buses, trucks and the car that drives itself move along the road, not freely in the world.
import { clamp, wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import type { GroundPose } from '../contact/boxes'
import { teeDepth } from '../edges/junction-area'
import { ASSIST, headingWithin, MAX_HEADING } from './movement'
import type { CarRoom } from './state'

/** rad, relative to the road, while a truck's front wheels track their lane through a turn */
const MAX_TRACKING = 1

export const bodyMotion = {
  /** @param offRoad whether it stood off the road; that holds for the whole step, and is the answer */
  moveAlongRoad(dt: number, yaw: number, offRoad: boolean): boolean {
    this.moveInLane(dt, yaw)
    if (!this.demo) this.busCurb()
    this.keepOutOfMissingLeg()
    return offRoad
  },

  moveInLane(dt: number, yaw: number): void {
    const { p, world, body } = this
    const curve = world.curveAt(p.z) / C.SEG ** 2
    const slip = p.snowSlip
    const road = (p.v * Math.cos(p.psi + slip) * curve) / Math.max(0.25, 1 - curve * p.x)
    const turning = body && (this.junction || this.bodyTurnAt())
    const tracking = Boolean(this.turnIt && this.bodyJunction && !this.real())
    const back = tracking ? 0 : p.psi * this.headingReturn() * Math.min(1, Math.abs(p.v) / 3)
    const rate = (tracking ? this.trackedRate(yaw, road) : yaw - road) - back
    const limit = this.headingLimit(dt, tracking)
    if (turning && p.v > 0.05) {
      this.pivot(body, dt, (rate + road) * dt, limit)
      return
    }
    const psi = p.psi + rate * dt
    p.psi = this.real() ? wrapAngle(psi) : clamp(psi, -limit, limit)
    p.xv = p.v * Math.sin(p.psi + slip)
    p.x += p.xv * dt
    p.z += (p.v * Math.cos(p.psi + slip) * dt) / Math.max(0.25, 1 - curve * p.x)
    this.moveState.distance = Math.abs(p.v) * dt
  },

  /** per second */
  headingReturn(): number {
    if (!this.body) return ASSIST
    const free = this.real() || this.inOpenGore() || this.t < this.contactState.freeUntil
    return free ? 0 : (this.physics?.assist ?? 0.55)
  },

  headingLimit(dt: number, tracking: boolean): number {
    return this.real() ? Number.POSITIVE_INFINITY : headingWithin(tracking ? MAX_TRACKING : MAX_HEADING, this.p, dt)
  },

  /** How far a long body reaches into the leg that its junction lacks. */
  missingLegDepth(pose: GroundPose): number {
    const { body, junction } = this
    return body && junction ? teeDepth(junction.it, pose, body) : 0
  },

  /** A move that reaches deeper into a missing leg is taken back. */
  keepOutOfMissingLeg(): void {
    const { p } = this
    const { from } = this.moveState
    const depth = this.missingLegDepth(this.playerPose())
    if (depth <= 0 || depth <= this.missingLegDepth(this.poseAt(from)) + 1e-6) return
    Object.assign(p, from)
    p.v = p.xv = this.moveState.distance = 0
    this.noteBlocked()
    this.shakeAtLeast(0.12)
  },
} satisfies CarRoom
