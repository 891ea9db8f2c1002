// The front door is what a stop measures: it lies in the right flank, some metres ahead of the rear axle.
import { wrapAngle } from '../../core/math'
import { boxCorners, vehicleBox } from '../../sim/contact/boxes'
import { emptyPose, poseOn, type RoadPose } from '../../sim/pose'
import type { WorldPose } from '../../sim/state'
import { emptyFrame, emptyProjection, type RoadFrame } from '../../world/frames'
import type { World } from '../../world/world'
import type { BusBody } from '../config'
import type { BusStop } from '../manifest'

/** How a bus stands at a stop. */
export interface DoorPose {
  /** m that the door is past the mark */
  longitudinal: number
  /** m from the kerb to the door, and to the nearest corner of the body; negative over the platform */
  gap: number
  bodyGap: number
  /** rad, against the road at the stop */
  angle: number
}

const door = emptyPose()
const onRoad = emptyProjection()
const mark = emptyFrame()

function doorPoint(world: World, p: RoadPose, { doorForward, width }: BusBody): WorldPose {
  const { th } = poseOn(world, p, door)
  door.x += Math.sin(th) * doorForward + (Math.cos(th) * width) / 2
  door.z += (Math.sin(th) * width) / 2 - Math.cos(th) * doorForward
  return door
}

/** The door's position along the route. */
export function doorZ(world: World, p: RoadPose, body: BusBody): number {
  const { x, z } = doorPoint(world, p, body)
  return world.project(x, z, p.z + body.doorForward, onRoad).z
}

const across = (f: RoadFrame, x: number, z: number): number => (x - f.x) * f.rx + (z - f.z) * f.rz

export function doorPose(world: World, p: RoadPose, body: BusBody, stop: Pick<BusStop, 'z' | 'edgeU'>): DoorPose {
  const { x, z, th } = doorPoint(world, p, body)
  const f = world.frame(stop.z, mark)
  const corners = boxCorners(vehicleBox(poseOn(world, p), body))
  return {
    longitudinal: (x - f.x) * f.rz - (z - f.z) * f.rx,
    gap: stop.edgeU - across(f, x, z),
    bodyGap: stop.edgeU - Math.max(...corners.map(corner => across(f, ...corner))),
    angle: wrapAngle(th - f.th),
  }
}
