// Everything that can touch is a rectangle on the ground, in world metres.
import { wrapAngle } from '../../core/math'
import type { LongBody, WorldPose } from '../state'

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

/** m: a player's car from its reference point to its front and to its rear, and its size */
export const FRONT = 2
export const REAR = 2.6
export const WIDTH = 1.8
const LENGTH = 4.6
/** m that the middle of a car lies behind its reference point */
const TAXI_BEHIND = 0.3

function boxAt({ x, z, th }: GroundPose, ahead: number, len: number, w: number): Box {
  return { x: x + ahead * Math.sin(th), z: z - ahead * Math.cos(th), th, len, w }
}

/** The box of every car that the player drives. */
export const taxiBox = (pose: GroundPose): Box => boxAt(pose, -TAXI_BEHIND, LENGTH, WIDTH)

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

const middle = (a: Point, b: Point): Point => [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2]

/** The corners, and the middles of the sides: on a bend a long flank bulges past its corners. */
export function boxOutline(box: Box): Point[] {
  const [a, b, c, d] = boxCorners(box)
  return [a, middle(a, b), b, middle(b, c), c, middle(c, d), d, middle(d, a)]
}

/** A direction on the ground, of length 1. */
export interface Heading {
  x: number
  z: number
}

/** How deep two boxes are in each other, and the direction in which the first leaves the second soonest. */
export interface Overlap extends Heading {
  depth: number
}

const least: Overlap = { depth: 0, x: 0, z: 0 }

/** Whether two boxes meet along an axis: their centres are `dx`, `dz` apart, and together they reach `reach` along it. */
function meetAlong(x: number, z: number, dx: number, dz: number, reach: number): boolean {
  const apart = dx * x + dz * z
  const depth = reach - Math.abs(apart)
  if (depth <= 0) return false
  if (depth < least.depth) {
    const side = apart < 0 ? -1 : 1
    least.depth = depth
    least.x = x * side
    least.z = z * side
  }
  return true
}

/** Whether two boxes overlap; boxes that only touch don't. Asked thousands of times a step. */
export function boxOverlap(a: Box, b: Box, out?: Overlap): boolean {
  const dx = a.x - b.x
  const dz = a.z - b.z
  const far = (a.len + a.w + b.len + b.w) / 2
  if (Math.abs(dx) >= far || Math.abs(dz) >= far) return false
  const sa = Math.sin(a.th)
  const ca = Math.cos(a.th)
  const sb = Math.sin(b.th)
  const cb = Math.cos(b.th)
  const same = Math.abs(sa * sb + ca * cb)
  const cross = Math.abs(sa * cb - ca * sb)
  least.depth = Number.POSITIVE_INFINITY
  const overlaps =
    meetAlong(sa, -ca, dx, dz, (a.len + b.len * same + b.w * cross) / 2) &&
    meetAlong(ca, sa, dx, dz, (a.w + b.len * cross + b.w * same) / 2) &&
    meetAlong(sb, -cb, dx, dz, (b.len + a.len * same + a.w * cross) / 2) &&
    meetAlong(cb, sb, dx, dz, (b.w + a.len * cross + a.w * same) / 2)
  if (overlaps && out) Object.assign(out, least)
  return overlaps
}

/** m, 0 for boxes that are apart */
export const overlapDepth = (a: Box, b: Box): number => (boxOverlap(a, b) ? least.depth : 0)

/** The box with room around it: so much longer and wider in all. */
export const withRoom = (box: Box, length: number, width: number): Box => ({
  ...box,
  len: box.len + length,
  w: box.w + width,
})

/** The pose at a fraction of a move. */
export const poseBetween = (from: GroundPose, to: GroundPose, t: number): GroundPose => ({
  x: from.x + (to.x - from.x) * t,
  z: from.z + (to.z - from.z) * t,
  th: from.th + wrapAngle(to.th - from.th) * t,
})

/** Closes in on the first contact of a move, between a fraction that is free and one that `touches`. */
export function narrowDown(
  free: number,
  touching: number,
  touches: (part: number) => unknown,
  halvings = 12,
): { free: number; touching: number } {
  for (let i = 0; i < halvings; i++) {
    const half = (free + touching) / 2
    if (touches(half)) touching = half
    else free = half
  }
  return { free, touching }
}

export const distance = (a: Pick<Box, 'x' | 'z'>, b: Pick<Box, 'x' | 'z'>): number => Math.hypot(a.x - b.x, a.z - b.z)

/** Where a box lies, seen from a pose: metres ahead and to the right. */
export function seenFrom({ x, z, th }: GroundPose, box: Box): { ahead: number; right: number } {
  const dx = box.x - x
  const dz = box.z - z
  return { ahead: dx * Math.sin(th) - dz * Math.cos(th), right: dx * Math.cos(th) + dz * Math.sin(th) }
}

/** rad, without its side */
export const turned = (a: GroundPose, b: GroundPose): number => Math.abs(wrapAngle(b.th - a.th))

const deeper = (before: number, after: number): boolean => after > before + 1e-6

/**
 * Whether a move only backs out of a contact, looked at in `n` steps: it may not come back in.
 * @param before where the other one was when the move began, if he moves too
 */
export function leavingContact(
  from: GroundPose,
  to: GroundPose,
  other: Box,
  body: LongBody | null,
  n: number,
  before = other,
): boolean {
  const start = overlapDepth(vehicleBox(from, body), before)
  if (!start || !deeper(overlapDepth(vehicleBox(to, body), other), start)) return false
  let last = start
  for (let j = 1; j <= n; j++) {
    const there = before === other ? other : { ...other, ...poseBetween(before, other, j / n) }
    const depth = overlapDepth(vehicleBox(poseBetween(from, to, j / n), body), there)
    if (deeper(last, depth)) return false
    last = depth
  }
  return true
}

/** Whether a box may go from `before` to `after`: no overlap with anything but `ignore` is new or gets deeper. */
export function noWorseOverlap<T extends { box: Box }>(
  before: Box,
  after: Box,
  others: readonly T[],
  ignore?: T,
): boolean {
  return others.every(other => {
    if (other === ignore) return true
    const depth = overlapDepth(after, other.box)
    if (!depth) return true
    const old = overlapDepth(before, other.box)
    return old > 0 && !deeper(old, depth)
  })
}
