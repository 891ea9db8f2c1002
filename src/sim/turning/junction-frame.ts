// In the real handling a junction has no lanes: from shortly before the stop line until it has clearly left, the car moves
// in the junction's own frame, and where it leaves decides which way the road goes on. While the frame holds, `p.z` and
// `p.x` are frame coordinates (y from the stop line's road position, and x).
import { wrapAngle } from '../../core/math'
import type { Direction, Intersection } from '../../world/junction'
import { exitOf, ifLocal } from '../../world/junction-shape'
import { boxCorners, FRONT, vehicleBox } from '../contact/boxes'
import { junctionRoad } from '../edges/junction-area'
import type { WorldPose } from '../state'
import type { TurningRoom } from './state'

/** m before the stop line where the frame takes over, and behind which a car that backed out is on its road again */
const ENTER = 9
const LEAVE = -12
/** sine or cosine of the heading that counts as facing an exit */
const FACING = 0.65

export const junctionFrame = {
  beginJunction(): void {
    if (!this.real()) {
      // A change of handling inside a junction. `isInside` also marks the junctions of the other handling: leave it alone
      // without a frame.
      if (this.junction) this.leaveFrame()
      return
    }
    // The line of a turn belongs to the other handling.
    this.turnState.line = null
    if (this.demo || this.junction || (this.body && !this.bodyJunction)) return
    const { z } = this.p
    const it = this.world.nextInter(z + FRONT - 20)
    if (!it || it.dir || it.fixed || !it.IF || z + FRONT < it.zStop - ENTER || z > it.zEnd + 2) return
    this.junction = { it }
    this.turnState.isInside = true
  },

  leaveFrame(): void {
    this.junction = null
    this.turnState.isInside = false
  },

  setFramePose(it: Intersection, pose: WorldPose): void {
    const { p } = this
    const { x, y } = ifLocal(it.IF, pose.x, pose.z)
    p.z = it.zStop + y
    p.x = x
    p.psi = wrapAngle(pose.th - it.IF.th)
  },

  /** Leaves the frame once the car is out: by an exit, which commits the direction, or backwards. */
  finishJunction(): void {
    if (!this.junction) return
    const { it } = this.junction
    const pose = this.playerPose()
    const dir = this.exitTaken(it, pose)
    if (dir) {
      this.leaveBy(it, dir, pose)
      return
    }
    const { y } = ifLocal(it.IF, pose.x, pose.z)
    const facing = Math.cos(pose.th - it.IF.th) * (this.p.gear === 'R' ? 1 : -1)
    if (y >= LEAVE || facing <= FACING) return
    this.setPlayerPose(pose)
    this.leaveFrame()
  },

  /** Commits the direction in which the car has driven out, and leaves the car where it is. */
  leaveBy(it: Intersection, dir: Direction, pose: WorldPose): void {
    this.turnState.exitPose = pose
    this.decide(it, dir)
    this.turnState.exitPose = null
    this.leaveFrame()
    this.settleRed(it)
  },

  /** The exit that the whole car has passed, facing out. */
  exitTaken(it: Intersection, pose: WorldPose): Direction | null {
    const corners = boxCorners(vehicleBox(pose, this.body)).map(([x, z]) => ifLocal(it.IF, x, z))
    const xs = corners.map(corner => corner.x)
    const { x, y } = ifLocal(it.IF, pose.x, pose.z)
    const heading = pose.th - it.IF.th
    const onRoad = junctionRoad(it, x, y, 0)
    if (Math.min(...xs) > exitOf(it, 'R').x && Math.sin(heading) > FACING && onRoad) return 'R'
    if (Math.max(...xs) < exitOf(it, 'L').x && Math.sin(heading) < -FACING && onRoad) return 'L'
    const through = Math.min(...corners.map(corner => corner.y)) > it.zEnd - it.zStop
    return !it.noS && through && Math.cos(heading) > FACING ? 'S' : null
  },
} satisfies TurningRoom
