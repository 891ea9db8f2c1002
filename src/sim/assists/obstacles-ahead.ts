// What is before the car: for the emergency brake, and for whoever judges why a driver braked.

import { emptyProjection } from '../../world/frames'
import { type Box, seenFrom } from '../contact/boxes'
import type { CollisionTarget } from '../contact/targets'
import { emptyPose } from '../pose'
import type { Ebike } from '../state'
import { pedestrianOnSidewalk, returnedEbikeOnSidewalk, type StreetWalker, WALKER } from './sidewalk'
import type { AssistRoom } from './state'

/** Everything that one can run into, people included. */
export type Ahead = CollisionTarget | { o: StreetWalker; box: Box; pedestrian: true; bike?: undefined }

/** m beyond the range in which things are gathered: they are found by one end */
const AROUND = 15
/** m by which the way along a bend may be longer than the straight one */
const BEND = 30
/** Half the width of a car, and its front from its reference point, m */
export const CAR = { half: 0.9, front: 2 }

const me = emptyPose()
const on = emptyProjection()

export const obstaclesAhead = {
  /** All that may be met within `range` metres, in a fixed order. */
  obstaclesWithin(range: number): Ahead[] {
    const found: Ahead[] = this.collisionTargets(range + AROUND)
    for (const o of this.assistPedestrians) {
      found.push({ o, box: { x: o.wx, z: o.wz, th: o.yaw ?? 0, len: WALKER, w: WALKER }, pedestrian: true })
    }
    return found
  },

  /** Whether it stands on the sidewalk, where it belongs. */
  isOffRoad(target: Ahead): boolean {
    if ('pedestrian' in target) return pedestrianOnSidewalk(this.world, target.o)
    return Boolean(target.bike) && returnedEbikeOnSidewalk(this.world, target.o as Ebike, target.box)
  },

  /**
   * Metres along the road from the car's front to the nearest thing in its way, Infinity when nothing is nearer than
   * `range`. Measured along the road: on a bend, the car ahead isn't straight ahead.
   */
  laneObstacleGap(range: number): number {
    const { p, world, body } = this
    const front = this.frontZ()
    const half = body ? body.width / 2 : CAR.half
    this.playerPose(me)
    let nearest = Number.POSITIVE_INFINITY
    for (const target of this.obstaclesWithin(range)) {
      const { box } = target
      const { ahead } = seenFrom(me, box)
      if (ahead <= 0 || ahead > range + BEND) continue
      const { z, u, frame } = world.project(box.x, box.z, p.z + ahead, on)
      const s = Math.abs(Math.sin(box.th - frame.th)) / 2
      const c = Math.abs(Math.cos(box.th - frame.th)) / 2
      const rear = z - c * box.len - s * box.w
      const gap = rear - front
      if (gap > range || gap >= nearest || rear < p.z) continue
      if (Math.abs(u - p.x) >= half + s * box.len + c * box.w || this.isOffRoad(target)) continue
      nearest = gap
    }
    return nearest
  },
} satisfies AssistRoom
