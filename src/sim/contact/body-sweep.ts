// Where a long body first touches a box on its way: its ends swing far out when it turns, so its whole hull is swept.

import type { LongBody } from '../state'
import {
  type Box,
  boxCorners,
  boxOverlap,
  distance,
  type GroundPose,
  type Heading,
  narrowDown,
  type Point,
  poseBetween,
  turned,
  vehicleBox,
  withRoom,
} from './boxes'

export interface SweptContact {
  /** fraction of the move */
  at: number
  /** across the touched side; which way it points is open */
  axis: Heading
}

/** m that an end of the body moves between two looks */
const LOOK = 0.18

export function looksAlong(from: GroundPose, to: GroundPose, { front, rear }: LongBody): number {
  return Math.max(1, Math.ceil((distance(from, to) + Math.max(front, rear) * turned(from, to)) / LOOK))
}

/** The convex outline of some points. */
function hull(points: Point[]): Point[] {
  const sorted = points.sort((a, b) => a[0] - b[0] || a[1] - b[1])
  const half = (ordered: Point[]): Point[] => {
    const chain: Point[] = []
    for (const point of ordered) {
      while (chain.length > 1 && !turnsLeft(chain.at(-2)!, chain.at(-1)!, point)) chain.pop()
      chain.push(point)
    }
    return chain.slice(0, -1)
  }
  return [...half(sorted), ...half(sorted.reverse())]
}

const turnsLeft = (a: Point, b: Point, c: Point): boolean =>
  (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0]) > 0

/** The axis along which two convex outlines overlap least, or null when they are apart or only touch. */
function shallowestAxis(a: Point[], b: Point[]): Heading | null {
  let least = Number.POSITIVE_INFINITY
  let axis: Heading | null = null
  for (const outline of [a, b]) {
    for (const [i, [px, pz]] of outline.entries()) {
      const [qx, qz] = outline[(i + 1) % outline.length]
      const length = Math.hypot(qx - px, qz - pz)
      if (length < 1e-6) continue
      const normal = { x: (pz - qz) / length, z: (qx - px) / length }
      const along = (points: Point[]) => points.map(([x, z]) => x * normal.x + z * normal.z)
      const [alongA, alongB] = [along(a), along(b)]
      const depth = Math.min(Math.max(...alongA) - Math.min(...alongB), Math.max(...alongB) - Math.min(...alongA))
      if (depth <= 0) return null
      if (depth >= least) continue
      least = depth
      axis = normal
    }
  }
  return axis
}

export function sweepBody(from: GroundPose, to: GroundPose, body: LongBody, other: Box): SweptContact | null {
  // Walls and rails run beside the body for miles: what no corner can reach in this move is not swept.
  const reach = distance(from, to) + (body.front + body.rear + body.width) * turned(from, to) + LOOK
  if (!boxOverlap(withRoom(vehicleBox(from, body), 2 * reach, 2 * reach), other)) return null

  const outline = boxCorners(other)
  const cornersAt = (t: number) => boxCorners(vehicleBox(poseBetween(from, to, t), body))
  const touch = (t0: number, t1: number) => shallowestAxis(hull([...cornersAt(t0), ...cornersAt(t1)]), outline)
  const inside = shallowestAxis(cornersAt(0), outline)
  if (inside) return { at: 0, axis: inside }

  const looks = looksAlong(from, to, body)
  for (let i = 0; i < looks; i++) {
    const start = i / looks
    const end = (i + 1) / looks
    if (!touch(start, end)) continue
    const at = narrowDown(start, end, part => touch(start, part)).touching
    return { at, axis: touch(start, at)! }
  }
  return null
}
