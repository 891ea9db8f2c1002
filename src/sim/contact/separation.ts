// After a collision nobody stands inside anyone: who can move is pushed aside.

import { emptyProjection } from '../../world/frames'
import { type Box, boxOverlap, noWorseOverlap, type Overlap, vehicleBox } from './boxes'
import type { ContactRoom } from './state'
import type { CollisionTarget } from './targets'

/** m: deeper overlaps are left alone */
const DEEPEST = 3
/** m left between two that were separated */
const GAP = 0.04

/**
 * Overwritten for each target, so both pushes unpack it on entry. `x` and `z` point from the
 * target towards the player: he moves along them, a car against them.
 */
const overlap: Overlap = { depth: 0, x: 0, z: 0 }
const point = emptyProjection()

export const separation = {
  separateContacts(targets: CollisionTarget[]): void {
    for (let pass = 0; pass < 6; pass++) {
      let moved = false
      for (const target of targets) {
        if (!boxOverlap(this.playerBox(), target.box, overlap) || overlap.depth > DEEPEST) continue
        // The player gives way only where the car cannot. A push can change what other targets
        // meet, hence the repeated passes, which end once nothing moves.
        if (this.pushCar(target, targets, overlap) || this.pushPlayer(targets, overlap)) moved = true
      }
      if (!moved) return
    }
  },

  /** Puts a car that drives the player's way beside him, along its road. */
  pushCar(target: CollisionTarget, targets: CollisionTarget[], { depth, x, z }: Overlap): boolean {
    if (!target.movable) return false
    const { o: car, box } = target
    // A depth of 0.5 moves the middle by 0.54; projecting it gives the road frame there, to which
    // the car is then aligned.
    this.world.project(box.x - x * (depth + GAP), box.z - z * (depth + GAP), car.z + car.len / 2, point)
    const { z: middle, u, frame: f } = point
    const aside: Box = { ...box, x: f.x + f.rx * u, z: f.z + f.rz * u, th: f.th }
    if (boxOverlap(this.playerBox(), aside) || this.collisionRoadOutside(aside, middle) > 1e-6) return false
    if (!noWorseOverlap(box, aside, targets, target)) return false
    // Written only after all checks, so a refused push leaves the car as it was.
    car.z = middle - car.len / 2
    car.x = u
    car.xv = 0
    if ((car.unlockUntil ?? 0) <= this.t) {
      car.tx = u
      car.v = 0
      car.brake = true
    }
    // Later passes and the checks for other cars read this box, so it must follow the car.
    target.box = aside
    this.holdCollisionCar(target)
    return true
  },

  pushPlayer(targets: CollisionTarget[], { depth, x, z }: Overlap): boolean {
    const { p, body } = this
    const pose = this.playerPose()
    const aside = { ...pose, x: pose.x + x * (depth + GAP), z: pose.z + z * (depth + GAP) }
    // Who is already outside may stay so, but get no further out.
    if (this.collisionPoseOutside(aside, p.z) > this.collisionPoseOutside(pose, p.z) + 1e-6) return false
    if (!noWorseOverlap(vehicleBox(pose, body), vehicleBox(aside, body), targets)) return false
    this.setPlayerPose(aside)
    return true
  },
} satisfies ContactRoom
