// The car as a free body in the world: its heading is never held, so it can turn round. The real handling moves so in
// junctions and wherever the road can't lead; kerbs are hard walls here.

import { wrapAngle } from '../../core/math'
import { MARGIN, slideJunctionBoundary } from '../edges/boundary-slide'
import { junctionOutside } from '../edges/junction-area'
import { emptyPose } from '../pose'
import type { WorldPose } from '../state'
import { CREEP, OUTER } from './movement'
import type { CarRoom } from './state'

const start = emptyPose()
const next = emptyPose()

export const freeMovement = {
  moveManual(dt: number, yaw: number): boolean {
    const { p } = this
    const from = this.playerPose(start)
    const along = p.v * dt * Math.cos(p.psi)
    const turn = yaw * dt
    // The chord of the arc that the car drives.
    const chord = p.v * dt * (Math.abs(turn) < 1e-6 ? 1 : Math.sin(turn / 2) / (turn / 2))
    const heading = from.th + turn / 2 + p.snowSlip
    next.x = from.x + Math.sin(heading) * chord
    next.z = from.z - Math.cos(heading) * chord
    next.y = from.y
    next.th = wrapAngle(from.th + turn)
    const offRoad = this.junction ? this.moveInJunction(from, next) : this.moveBesideRoad(from, next, along)
    p.xv = p.v * Math.sin(p.psi + p.snowSlip)
    this.noteSweep(from)
    return offRoad
  },

  moveInJunction(from: WorldPose, to: WorldPose): boolean {
    const { p } = this
    const { it } = this.junction!
    const out = junctionOutside(it, to, MARGIN)
    // A car that stands outside may always come back.
    const blocked = out > 0 && out >= junctionOutside(it, from, MARGIN) - 1e-6
    let pose = to
    if (blocked) {
      this.noteBlocked()
      const slid = slideJunctionBoundary(it, from, to)
      pose = slid ?? from
      p.v = slid ? Math.sign(p.v) * Math.min(Math.abs(p.v), CREEP) : 0
      this.shakeAtLeast(0.12)
    }
    this.setFramePose(it, pose)
    return out > 0 && !blocked
  },

  /** @param along m that the move leads along the road */
  moveBesideRoad(from: WorldPose, to: WorldPose, along: number): boolean {
    const { p } = this
    const z0 = p.z
    this.setPlayerPose(to, z0 + along)
    if (this.hwEdge()) {
      this.holdOnHighway(to)
      return this.roadOutside(this.playerPose(to), p.z, MARGIN, this.inOpenGore()) > 0
    }
    const out = this.roadOutside(to, p.z, MARGIN)
    if (out > 0 && out >= this.roadOutside(from, p.z, MARGIN) - 1e-6) {
      this.setPlayerPose(from, z0)
      p.v = 0
      this.shakeAtLeast(0.12)
      return false
    }
    return out > 0
  },

  /** The outermost limits beside a motorway; its rails act later in the step. */
  holdOnHighway(pose: WorldPose): void {
    const { p } = this
    const left = this.goreLowerLimit(OUTER, -OUTER - this.world.owAt(p.z), pose)
    const { lo, hi } = this.plazaBounds(p.z, left, OUTER)
    if (p.x >= lo && p.x <= hi) return
    const side = p.x > hi ? 1 : -1
    p.x = side > 0 ? hi : lo
    if (p.psi * side > 0) p.psi *= 0.2
    this.shakeAtLeast(0.12)
  },
} satisfies CarRoom
