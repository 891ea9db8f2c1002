// The room that a bus or truck takes on the road.
import { emptyFrame, emptyProjection } from '../../world/frames'
import type { World } from '../../world/world'
import { boxOutline, FRONT, vehicleBox } from '../contact/boxes'
import { poseOn, type RoadPose } from '../pose'
import type { LongBody } from '../state'
import type { CarRoom } from './state'

/** m, road coordinates of a body: the furthest it reaches to each side, back and ahead. */
export interface BodyBounds {
  x0: number
  x1: number
  z0: number
  z1: number
}

/** m, the front axle stands back from the front end */
export const FRONT_OVERHANG = 0.9

/** m from the reference point back to the rear axle; 0 for buses, whose reference point it is. */
export const rearAxle = (body: LongBody): number => Math.max(0, body.wheelbase - (body.front - FRONT_OVERHANG))

const road = emptyFrame()
const point = emptyProjection()

export function boundsOn(world: World, body: LongBody, at: RoadPose): BodyBounds {
  const pose = poseOn(world, at)
  const f = world.frame(at.z, road)
  const bounds = { x0: Infinity, x1: -Infinity, z0: Infinity, z1: -Infinity }
  for (const [x, z] of boxOutline(vehicleBox(pose, body))) {
    const ahead = (x - pose.x) * f.rz - (z - pose.z) * f.rx
    world.project(x, z, at.z + ahead, point)
    bounds.x0 = Math.min(bounds.x0, point.u)
    bounds.x1 = Math.max(bounds.x1, point.u)
    bounds.z0 = Math.min(bounds.z0, point.z)
    bounds.z1 = Math.max(bounds.z1, point.z)
  }
  return bounds
}

export const bodyRoom = {
  /** Null for a car. Asked many times a step, so it is worked out once for each pose. */
  playerBounds(): BodyBounds | null {
    const { body, p } = this
    const { bounds: known } = this.moveState
    if (!body) return null
    known.bounds = this.bodyBounds(body, p)
    known.z = p.z
    known.x = p.x
    known.psi = p.psi
    return known.bounds
  },

  /** Road position of the vehicle's front. */
  frontZ(): number {
    return this.playerBounds()?.z1 ?? this.p.z + FRONT
  },

  /** A step begins where the last one ended: those bounds are known already. */
  bodyBounds(body: LongBody, at: RoadPose): BodyBounds {
    const { z, x, psi, bounds } = this.moveState.bounds
    return bounds && z === at.z && x === at.x && psi === at.psi ? bounds : boundsOn(this.world, body, at)
  },
} satisfies CarRoom

/** The last bounds and the pose that they belong to. */
export interface KnownBounds extends RoadPose {
  bounds: BodyBounds | null
}
