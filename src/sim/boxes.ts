// Everything that can touch is a rectangle on the ground, in world metres.
import type { LongBody, WorldPose } from './state'

export interface Box {
  /** centre */
  x: number
  z: number
  /** rad, 0 faces -Z, right turns positive */
  th: number
  /** along the heading, and across */
  len: number
  w: number
}

/** A pose without its height. */
export type GroundPose = Pick<WorldPose, 'x' | 'z' | 'th'>
export type Point = [x: number, z: number]

const TAXI = { len: 4.6, w: 1.8 }
/** m that the middle of a car lies behind its reference point */
const TAXI_BEHIND = 0.3

function boxAt({ x, z, th }: GroundPose, ahead: number, len: number, w: number): Box {
  return { x: x + ahead * Math.sin(th), z: z - ahead * Math.cos(th), th, len, w }
}

/** The box of every car that the player drives: 2 m ahead of its reference point and 2.6 m behind. */
export const taxiBox = (pose: GroundPose): Box => boxAt(pose, -TAXI_BEHIND, TAXI.len, TAXI.w)

export const vehicleBox = (pose: GroundPose, body: LongBody | null): Box =>
  body ? boxAt(pose, (body.front - body.rear) / 2, body.front + body.rear, body.width) : taxiBox(pose)

/** Rear left, front left, front right, rear right. */
export function boxCorners({ x, z, th, len, w }: Box): [Point, Point, Point, Point] {
  const s = Math.sin(th)
  const t = Math.cos(th)
  const a = len / 2
  const c = w / 2
  return [
    [x - s * a - t * c, z + t * a - s * c],
    [x + s * a - t * c, z - t * a - s * c],
    [x + s * a + t * c, z - t * a + s * c],
    [x - s * a + t * c, z + t * a + s * c],
  ]
}
