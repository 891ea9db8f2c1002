// Which stretch of road is drawn, and what the cameras see of it. Only the picture depends on it: traffic, draws and the
// road itself never ask a camera.
import { type Camera, Frustum, Matrix4, type PerspectiveCamera, Sphere } from 'three'
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'

/** Metres. */
export const SIGHT = {
  /** on the side that a camera does not face */
  near: 20,
  /** where the mirrors' fog closes, and how far behind they show road */
  rear: 190,
  roadRear: 200,
  /** far plane of the mirrors, and the latest start of their fog */
  mirrorFar: 220,
  fogNear: 55,
} as const

/** Road positions. */
export interface Range {
  from: number
  to: number
}

/** What the windscreen shows, what the mirrors show, and both together. */
export interface Ranges extends Range {
  main: Range
  mirror: Range
}

/**
 * @param yaw heading relative to the road, rad
 * @param distance m of view
 * @param halfAngle the widest horizontal half angle of the cameras, rad
 */
export function ranges(z: number, yaw = 0, distance: number, halfAngle = Math.PI / 4): Ranges {
  const isReversed = Math.cos(yaw) < 0
  // The car stands so far across the road that a view reaches both ways.
  const isAcross = Math.abs(Math.cos(yaw)) < Math.sin(halfAngle)
  const reach = (length: number, isBack: boolean): Range => ({
    from: z - (isBack || isAcross ? length : SIGHT.near),
    to: z + (!isBack || isAcross ? length : SIGHT.near),
  })
  const main = reach(distance, isReversed)
  const mirror = reach(SIGHT.roadRear, !isReversed)
  return { main, mirror, from: Math.min(main.from, mirror.from), to: Math.max(main.to, mirror.to) }
}

/** m: the heads of a fork stay this much longer than they are drawn */
const KEPT = 150

/** Road position up to which a fork's scenery is drawn and kept. */
export function goreEnd({ kind, z, ghostMax }: Pick<Gore, 'kind' | 'z' | 'ghostMax'>): number {
  // The branches of an interchange may run side by side for long, and there are cars on both.
  if (ghostMax) return z + ghostMax
  // Beside a service area only the fork's scenery draws the main line.
  if (kind === 'sa') return z + HW.SA_LEN * C.SEG
  const toll = kind === 'on' ? HW.WN + HW.TN + HW.IN_NN : 0
  return z + (HW.GN + toll) * C.SEG + KEPT
}

/** Half the horizontal angle of a view, rad. */
export const halfAngle = (camera: PerspectiveCamera, aspect = camera.aspect): number =>
  Math.atan(Math.tan((camera.fov * Math.PI) / 360) * aspect)

export interface Body {
  x: number
  y: number
  z: number
  len: number
  w: number
}

const matrix = new Matrix4()
const frustum = new Frustum()
const sphere = new Sphere()

/** Whether a camera can see a car, with some metres to spare. */
export function inView(camera: Camera & { far: number }, fogFar: number, { x, y, z, len, w }: Body): boolean {
  sphere.center.set(x, y + 1, z)
  sphere.radius = Math.hypot(len, w) / 2 + 5
  if (camera.position.distanceTo(sphere.center) > Math.min(camera.far, fogFar) + sphere.radius) return false
  camera.updateMatrixWorld()
  frustum.setFromProjectionMatrix(matrix.multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse))
  return frustum.intersectsSphere(sphere)
}
