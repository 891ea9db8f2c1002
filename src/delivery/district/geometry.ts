// The district's plane: x runs east and z south. A `yaw` moves along (sin yaw, cos yaw): 0 faces south, and it falls
// in a right turn.

export interface Point {
  x: number
  z: number
}

export interface Pose extends Point {
  yaw: number
}

export interface Rect {
  x0: number
  x1: number
  z0: number
  z1: number
}

export type Side = 'n' | 's' | 'w' | 'e'

/** Wherever two sides tie, the earlier one wins. */
export const SIDES: readonly Side[] = ['n', 's', 'w', 'e']
export const OUTWARD: Readonly<Record<Side, Point>> = {
  n: { x: 0, z: -1 },
  s: { x: 0, z: 1 },
  w: { x: -1, z: 0 },
  e: { x: 1, z: 0 },
}
export const runsEastWest = (side: Side): boolean => side === 'n' || side === 's'

/** Not `Math.hypot`: that is slow, and its last digit differs between phones, which could tip a route and its pay. */
export const norm = (dx: number, dz: number): number => Math.sqrt(dx * dx + dz * dz)
export const distance = (a: Point, b: Point): number => norm(a.x - b.x, a.z - b.z)
/** The way along the streets, near enough. */
export const gridDistance = (a: Point, b: Point): number => Math.abs(a.x - b.x) + Math.abs(a.z - b.z)

/** How far a point lies in front of a pose, and how far to its right. */
export const aheadOf = (pose: Pose, x: number, z: number): number =>
  (x - pose.x) * Math.sin(pose.yaw) + (z - pose.z) * Math.cos(pose.yaw)
export const rightOf = (pose: Pose, x: number, z: number): number =>
  (z - pose.z) * Math.sin(pose.yaw) - (x - pose.x) * Math.cos(pose.yaw)

/** The first of the things whose place is nearest to `point`. */
export function nearest<T>(things: readonly T[], point: Point, placeOf: (thing: T) => Point): T | null {
  let best: T | null = null
  for (const thing of things) {
    if (best === null || distance(placeOf(thing), point) < distance(placeOf(best), point)) best = thing
  }
  return best
}

export const rect = (xa: number, xb: number, za: number, zb: number): Rect => ({
  x0: Math.min(xa, xb),
  x1: Math.max(xa, xb),
  z0: Math.min(za, zb),
  z1: Math.max(za, zb),
})

export const grown = (r: Rect, x: number, z = x): Rect => rect(r.x0 - x, r.x1 + x, r.z0 - z, r.z1 + z)
export const around = ({ x, z }: Point, halfX: number, halfZ = halfX): Rect => grown(rect(x, x, z, z), halfX, halfZ)
export const centre = (r: Rect): Point => ({ x: (r.x0 + r.x1) / 2, z: (r.z0 + r.z1) / 2 })

/** The edges belong to it. */
export const inside = (r: Rect, x: number, z: number, pad = 0): boolean =>
  x >= r.x0 - pad && x <= r.x1 + pad && z >= r.z0 - pad && z <= r.z1 + pad

/** A straight road as the street scenery knows it: `th` 0 runs north. It runs along `f`, with `r` to its right. */
export interface RoadLine extends Point {
  th: number
  fx: number
  fz: number
  rx: number
  rz: number
}

export function line(x: number, z: number, th: number): RoadLine {
  return { x, z, th, fx: Math.sin(th), fz: -Math.cos(th), rx: Math.cos(th), rz: Math.sin(th) }
}

const along = (L: RoadLine, x: number, z: number): number => (x - L.x) * L.fx + (z - L.z) * L.fz
const lateral = (L: RoadLine, x: number, z: number): number => (x - L.x) * L.rx + (z - L.z) * L.rz
export const pointOn = (L: RoadLine, at: number, u: number): Point => ({
  x: L.x + L.fx * at + L.rx * u,
  z: L.z + L.fz * at + L.rz * u,
})

/** A rectangle as seen from a line: x is to the right of it, z along it. */
export const seenFrom = (L: RoadLine, r: Rect): Rect =>
  rect(lateral(L, r.x0, r.z0), lateral(L, r.x1, r.z1), along(L, r.x0, r.z0), along(L, r.x1, r.z1))
