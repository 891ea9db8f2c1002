// A long body turns about its rear axle: the rear wheels run inside the path of the front ones. In the entertainment
// handling a truck's front wheels find their lane through a junction by themselves.

import { clamp, wrapAngle } from '../../core/math'
import { emptyProjection } from '../../world/frames'
import { type Intersection, isTurned } from '../../world/junction'
import { nearestLane } from '../../world/lanes'
import { rearAxle } from '../car/body'
import { turnHelp } from '../car/handling'
import type { LongBody } from '../state'
import { ALIGN } from './follow-line'
import type { TurningRoom } from './state'

/** rad, how far a truck's front wheels turn to stay on their lane */
export const TURN_DELTA = 0.8
/** gain on the distance from the lane */
const TRACK_K = 1.5

/** The front-wheel angle that leads back to a lane, from the errors in heading (rad) and position (m). */
export const trackDelta = (errTh: number, errX: number, v: number, max: number): number =>
  clamp(errTh + Math.atan((TRACK_K * errX) / Math.max(2, Math.abs(v))), -max, max)

const axle = emptyProjection()

export const longBodyTurn = {
  /** The junction through which a long body is turning. */
  bodyTurnAt(): Intersection | null {
    const bounds = this.playerBounds()
    if (!bounds) return null
    if (this.turnIt) return this.turnIt
    const here = (it: Intersection) => bounds.z1 > it.zStop && bounds.z0 < it.zEnd + 10
    return this.world.inters.find(it => isTurned(it) && here(it)) ?? null
  },

  /** The yaw rate that keeps the front axle on its lane. */
  frontTrack(v: number): number {
    const { p, world } = this
    const { wheelbase } = this.drive
    const pose = this.playerPose()
    const ahead = wheelbase - rearAxle(this.body!)
    world.project(pose.x + Math.sin(pose.th) * ahead, pose.z - Math.cos(pose.th) * ahead, p.z + ahead, axle)
    const lane = this.turnState.bodyLane ?? nearestLane(p.x)
    const delta = trackDelta(wrapAngle(axle.frame.th - pose.th), lane - axle.u, v, TURN_DELTA)
    return (v * Math.tan(delta)) / wheelbase
  },

  /** The rate at which the heading changes relative to the road while the lane is tracked; `road` is the road's own. */
  trackedRate(yaw: number, road: number): number {
    const { v, psi } = this.p
    const help = turnHelp(v)
    const rate =
      v < 0 ? (yaw - road) * (1 - help) - psi * help * ALIGN : (1 - help) * yaw + help * this.frontTrack(v) - road
    const most = this.lateralGrip() / Math.max(1e-6, Math.abs(v))
    return clamp(rate + road, -most, most) - road
  },

  /** Moves the rear axle along the heading and turns the body by `turn` about it, held within `limit` of the road. */
  pivot(body: LongBody, dt: number, turn: number, limit: number): void {
    const { p, world } = this
    const { x: x0, z: z0 } = p
    const behind = rearAxle(body)
    const pose = this.playerPose()
    const along = pose.th + turn / 2 + p.snowSlip
    const x = pose.x - Math.sin(pose.th) * behind + Math.sin(along) * p.v * dt
    const z = pose.z + Math.cos(pose.th) * behind - Math.cos(along) * p.v * dt
    const place = (th: number) =>
      this.setPlayerPose({ x: x + Math.sin(th) * behind, z: z - Math.cos(th) * behind, th }, z0 + p.v * dt)
    place(pose.th + turn)
    if (Math.abs(p.psi) > limit) place(world.frame(p.z, axle.frame).th + Math.sign(p.psi) * limit)
    p.xv = (p.x - x0) / dt
    this.noteDistance(Math.hypot(p.x - x0, p.z - z0))
  },
} satisfies TurningRoom
