// The rounded corners of a junction. They follow the same shapes on which cars collide and people walk. Each segment of the
// road draws its own slice of them, for the main road and the junction's scenery share a corner between them.
import { C } from '../../../world/constants'
import type { Intersection } from '../../../world/junction'
import { type Corner, cornersOf, exitOf, ifLocal } from '../../../world/junction-shape'
import type { Segment } from '../../../world/segments'
import type { World } from '../../../world/world'
import { fx, fz, type Rgb, UP, type Vec3 } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { KERB_W, type Side, WALK_H } from '../ground'

export type Flat = readonly [x: number, y: number]

/** pieces of a quarter arc */
const ARC = 12

/** The corners of a junction, or of the square that stands for one. */
const cornersAt = (it: Intersection): readonly Corner[] => it.corners ?? (it.IF ? cornersOf(it) : [])

/** The corner beside a crosswalk: before the cross street at the stop line, else behind it. */
export function sideCorner(it: Intersection, s: Segment, side: Side): Corner | undefined {
  const sy = s.stop ? -1 : 1
  return cornersAt(it).find(corner => corner.sx === side && corner.sy === sy)
}

/** Whether a junction's corner paves the left side of a segment. After a real left turn no field says so. */
export function leftExitOwned(world: World, s: Segment): boolean {
  if (s.cornerL) return true
  const it = world.inters.find(other => Math.abs(s.z - other.zEnd) <= 0.01)
  if (!it?.owX || !it.IF || it.noL || !cornersAt(it).some(corner => corner.stubL)) return false
  const start = ifLocal(it.IF, s.X, s.Z)
  const exit = exitOf(it, 'L')
  return Math.abs(start.x - exit.x) < 0.5 && Math.abs(start.y - exit.y) < 0.5
}

/** What of the junction's corners lies on a segment. */
export function junctionCorners(chunk: Chunk, s: Segment, it: Intersection): void {
  const y = s.z - it.zStop
  for (const corner of cornersAt(it)) junctionCorner(chunk, it, corner, y, y + C.SEG)
}

/**
 * The part of a corner between ya and yb of the junction. Its own coordinates run from the two kerbs into the block: a along
 * x, b along y. All of the block's paving is drawn but the part outside the arc, which is road.
 */
function junctionCorner(chunk: Chunk, it: Intersection, corner: Corner, ya: number, yb: number): void {
  const { sx, sy, xe, ye, r, U, V } = corner
  const far = ye + sy * V
  if (Math.max(ye, far) < ya || Math.min(ye, far) > yb) return
  const K = KERB_W
  const at = (a: number, b: number): Flat => [xe + sx * a, ye + sy * b]
  const flat = (color: Rgb, ...outline: Flat[]) => pave(chunk, it, clipY(outline, ya, yb), color)
  const block = (color: Rgb, a0: number, a1: number, b0: number, b1: number) =>
    flat(color, at(a0, b0), at(a1, b0), at(a1, b1), at(a0, b1))
  const face = (from: Flat, to: Flat, out: Flat) => kerbFace(chunk, it, from, to, out, ya, yb)

  if (V > r) {
    block(colors.curb, 0, K, r, V)
    block(colors.walk, K, U, r, V)
    face(at(0, r), at(0, V), [-sx, 0])
  }
  if (U > r) {
    block(colors.curb, r, U, 0, K)
    block(colors.walk, r, U, K, r)
    face(at(r, 0), at(U, 0), [0, -sy])
  }
  const middle = at(r, r)
  const onArc = (cos: number, sin: number, radius: number) => at(r + cos * radius, r + sin * radius)
  let edge = onArc(-1, 0, r)
  let inner = onArc(-1, 0, r - K)
  for (let k = 0; k < ARC; k++) {
    const angle = Math.PI * (1 + (k + 1) / (2 * ARC))
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    const nextEdge = onArc(cos, sin, r)
    const nextInner = onArc(cos, sin, r - K)
    flat(colors.curb, edge, nextEdge, nextInner, inner)
    flat(colors.walk, middle, inner, nextInner)
    const out = Math.PI * (1 + (k + 0.5) / (2 * ARC))
    face(edge, nextEdge, [sx * Math.cos(out), sy * Math.sin(out)])
    edge = nextEdge
    inner = nextInner
  }
}

function pave(chunk: Chunk, it: Intersection, outline: readonly Flat[], color: Rgb): void {
  if (outline.length < 3) return
  const [first, ...rest] = outline.map(([x, y]) => chunk.P(it.zStop + y, x, WALK_H))
  for (let i = 1; i < rest.length; i++) chunk.B.tri(first, rest[i - 1], rest[i], UP, color)
}

/** A vertical face between two points, cut to [ya, yb]; `out` is where it looks, in the junction's frame. */
function kerbFace(chunk: Chunk, it: Intersection, from: Flat, to: Flat, out: Flat, ya: number, yb: number): void {
  const [a, b] = from[1] <= to[1] ? [from, to] : [to, from]
  const [y0, y1] = [Math.max(a[1], ya), Math.min(b[1], yb)]
  if (y1 < y0) return
  const x = (y: number, otherwise: number) =>
    b[1] > a[1] ? a[0] + ((b[0] - a[0]) * (y - a[1])) / (b[1] - a[1]) : otherwise
  const [x0, x1] = [x(y0, a[0]), x(y1, b[0])]
  if (Math.hypot(x1 - x0, y1 - y0) < 1e-4) return
  const z = it.zStop
  const F = chunk.frameAt(z + (y0 + y1) / 2, 0)
  const [right, back] = [fx(F, out[0]), fz(F, -out[1])]
  const normal: Vec3 = [right[0] + back[0], 0, right[2] + back[2]]
  const [p, q] = [chunk.P(z + y0, x0, 0), chunk.P(z + y1, x1, 0)]
  chunk.B.quad(p, q, chunk.P(z + y1, x1, WALK_H), chunk.P(z + y0, x0, WALK_H), normal, colors.curb)
}

/** The part of a convex outline between two values of y; fewer than three points are left of what lies outside. */
function clipY(outline: readonly Flat[], ya: number, yb: number): readonly Flat[] {
  let [least, most] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY]
  for (const [, y] of outline) {
    least = Math.min(least, y)
    most = Math.max(most, y)
  }
  // Most lies on one segment of the road, whole.
  if (least >= ya && most <= yb) return outline
  if (most < ya || least > yb) return []
  return cut(
    cut(outline, y => y - ya),
    y => yb - y,
  )
}

/** Keeps what is 0 or more. */
function cut(outline: readonly Flat[], inside: (y: number) => number): Flat[] {
  const kept: Flat[] = []
  outline.forEach((point, i) => {
    const last = outline[(i + outline.length - 1) % outline.length]
    const [before, now] = [inside(last[1]), inside(point[1])]
    if (before >= 0 !== now >= 0) {
      const t = before / (before - now)
      kept.push([last[0] + (point[0] - last[0]) * t, last[1] + (point[1] - last[1]) * t])
    }
    if (now >= 0) kept.push(point)
  })
  return kept
}
