// Where a car may be inside a junction: up to three rectangles and the rounded kerbs between them, in the junction's
// frame. `margin` metres are forgiven beyond every kerb.
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { type Corner, cornerOut, cornersOf, crossFar, EXIT, ifLocal } from '../../world/junction-shape'
import { type Box, boxCorners, type GroundPose, taxiBox, vehicleBox } from '../contact/boxes'
import type { LongBody } from '../state'

export interface Area {
  x0: number
  x1: number
  y0: number
  y1: number
}

/** A point of a junction's frame. */
export interface FramePoint {
  x: number
  y: number
}

const FAR = Number.POSITIVE_INFINITY
const nearKerb = (margin: number): number => EXIT.R.y - C.HALF - margin

/** The entry road, the road straight on, the cross street; a missing leg ends at the kerb of the roads that are there. */
export function junctionAreas(it: Intersection, margin: number): Area[] {
  const half = C.HALF + margin
  const near = nearKerb(margin)
  const far = crossFar(it) + margin
  const areas: Area[] = [{ x0: -half - it.owIn, x1: half, y0: -FAR, y1: far }]
  if (!it.noS) areas.push({ x0: -half - it.owS, x1: half, y0: near, y1: FAR })
  const left = it.noL ? -half - Math.max(it.owIn, it.owS) : -FAR
  areas.push({ x0: left, x1: it.noR ? half : FAR, y0: near, y1: far })
  return areas
}

/** How far a point lies outside, along the worse axis; a corner square's road side lies inside. */
function junctionPointOut(it: Intersection, areas: Area[], { x, y }: FramePoint, margin: number): number {
  let out = FAR
  for (const a of areas) out = Math.min(out, Math.max(0, a.x0 - x, x - a.x1, a.y0 - y, y - a.y1))
  if (out > 0) for (const corner of cornersOf(it)) out = Math.min(out, cornerOut(corner, x, y, margin))
  return out
}

export const junctionRoad = (it: Intersection, x: number, y: number, margin: number): boolean =>
  junctionPointOut(it, junctionAreas(it, margin), { x, y }, margin) <= 0

/** Corners and middles of the sides, and where a rounded kerb comes closest to a side: it may bulge in between. */
export function junctionSamples(it: Intersection, box: Box): FramePoint[] {
  const corners = boxCorners(box).map(([x, z]) => ifLocal(it.IF, x, z))
  const arcs = cornersOf(it)
  const samples: FramePoint[] = []
  for (let i = 0; i < 4; i++) {
    const from = corners[i]
    const to = corners[(i + 1) % 4]
    samples.push(from, between(from, to, 0.5))
    for (const arc of arcs) {
      const t = footOf(arc, from, to)
      if (t > 0 && t < 1) samples.push(between(from, to, t))
    }
  }
  return samples
}

const between = (a: FramePoint, b: FramePoint, t: number): FramePoint => ({
  x: a.x + (b.x - a.x) * t,
  y: a.y + (b.y - a.y) * t,
})

/** The part of the way along a side, 0 to 1, at which it is nearest to the middle of an arc. */
function footOf({ cx, cy }: Corner, from: FramePoint, to: FramePoint): number {
  const dx = to.x - from.x
  const dy = to.y - from.y
  const length2 = dx * dx + dy * dy
  return length2 > 1e-12 ? ((cx - from.x) * dx + (cy - from.y) * dy) / length2 : 0
}

/** How far a car at a world pose sticks out. Beyond `bound` nobody wants to know more. */
export function junctionOutside(it: Intersection, pose: GroundPose, margin: number, bound = FAR): number {
  const areas = junctionAreas(it, margin)
  const box = taxiBox(pose)
  const { x, y } = ifLocal(it.IF, box.x, box.z)
  // Most cars lie within one of the rectangles: that is soon seen.
  const s = Math.abs(Math.sin(box.th - it.IF.th)) / 2
  const c = Math.abs(Math.cos(box.th - it.IF.th)) / 2
  const halfX = s * box.len + c * box.w
  const halfY = c * box.len + s * box.w
  const holds = (a: Area) => x - halfX >= a.x0 && x + halfX <= a.x1 && y - halfY >= a.y0 && y + halfY <= a.y1
  if (areas.some(holds)) return 0
  let out = 0
  for (const point of junctionSamples(it, box)) {
    out = Math.max(out, junctionPointOut(it, areas, point, margin))
    if (out > bound) break
  }
  return out
}

export const junctionFits = (it: Intersection, pose: GroundPose, margin: number): boolean =>
  junctionOutside(it, pose, margin) <= 0

/**
 * How far a long body reaches into the leg that a junction lacks. Nothing else there bounds it: its rear wheels may cut
 * a corner.
 */
export function teeDepth(it: Intersection, pose: GroundPose, body: LongBody | null): number {
  const margin = 0.3
  const corners = boxCorners(vehicleBox(pose, body)).map(([x, z]) => ifLocal(it.IF, x, z))
  const middles = corners.map((a, i) => {
    const b = corners[(i + 1) % 4]
    return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 }
  })
  const right = C.HALF + margin
  const left = -right - Math.max(it.owIn, it.owS)
  const far = crossFar(it) + margin
  let depth = 0
  for (const { x, y } of [...corners, ...middles]) {
    if (it.noS) depth = Math.max(depth, y - far)
    if (y <= nearKerb(margin) || y >= far) continue
    if (it.noR) depth = Math.max(depth, x - right)
    if (it.noL) depth = Math.max(depth, left - x)
  }
  return depth
}
