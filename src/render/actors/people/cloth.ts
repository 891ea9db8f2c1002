// Pockets, lapels and straps lie on the chest like cloth: each is cut out of the torso's own triangles.
import { memo } from '../../../core/memo'
import { type Buf, type Frame, type Rgb, unit, type Vec3 } from '../../geometry'
import { drawPersonSurface, type PersonSurface } from './surface'

/** x, y, x, y … as seen from the front */
export type Polygon = readonly number[]

/** position, normal and weight */
type Corner = readonly number[]

/** smallest triangles that count, m², seen from the front */
const FRONT = 1e-8
const SLIVER = 1e-10

/** From its left to its right edge, and from below to above. */
export const rectangle = (x0: number, x1: number, y0: number, y1: number): Polygon => [x0, y0, x1, y0, x1, y1, x0, y1]

/** Alike on both sides of the middle: half its width and its height below, and above. */
export const tapered = (w0: number, y0: number, w1: number, y1: number): Polygon => [-w0, y0, w0, y0, w1, y1, -w1, y1]

const turned = (points: Vec3[]) => points.map(([x, y, z]): Vec3 => [-x, y, -z])

/** A surface turned half round: what is cut out of it and drawn in the frame `behind` lies on the back. */
export const personBackCloth = memo((cloth: PersonSurface) => ({ ...cloth, p: turned(cloth.p), n: turned(cloth.n) }))
export const behind = (F: Frame): Frame => ({ ...F, rx: -F.rx, rz: -F.rz })

const patches = new WeakMap<PersonSurface, Map<string, PersonSurface>>()

/** @param lift m before the surface */
export function personClothPatch(
  B: Buf,
  F: Frame,
  surface: PersonSurface,
  polygon: Polygon,
  color: Rgb,
  lift: number,
): void {
  const known = patches.get(surface) ?? new Map<string, PersonSurface>()
  patches.set(surface, known)
  const key = `${polygon}:${lift}`
  let patch = known.get(key)
  if (!patch) {
    patch = cut(surface, polygon, lift)
    known.set(key, patch)
  }
  drawPersonSurface(B, F, patch, color)
}

function cut({ p, n, w, faces }: PersonSurface, polygon: Polygon, lift: number): PersonSurface {
  const patch = { p: [] as Vec3[], n: [] as Vec3[], w: [] as number[], faces: [] as [number, number, number][] }
  const edges = edgesOf(polygon)
  const [xs, ys] = [0, 1].map(axis => polygon.filter((_, i) => i % 2 === axis))
  const [left, right, low, high] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)]
  for (let f = 0; f < faces.length; f++) {
    const face = faces[f]
    const a = p[face[0]]
    const b = p[face[1]]
    const c = p[face[2]]
    // Most of a torso is far from a pocket, or on the back.
    if (a[1] < low && b[1] < low && c[1] < low) continue
    if (a[1] > high && b[1] > high && c[1] > high) continue
    if (a[0] < left && b[0] < left && c[0] < left) continue
    if (a[0] > right && b[0] > right && c[0] > right) continue
    if (area(a, b, c) < FRONT) continue
    const piece = edges.reduce(
      clip,
      face.map(i => [...p[i], ...n[i], w?.[i] ?? 0]),
    )
    for (let i = 2; i < piece.length; i++) {
      const triangle = [piece[0], piece[i - 1], piece[i]]
      if (area(triangle[0], triangle[1], triangle[2]) <= SLIVER) continue
      const first = patch.p.length
      patch.faces.push([first, first + 1, first + 2])
      for (const [x, y, z, nx, ny, nz, weight] of triangle) {
        patch.p.push([x, y, z + lift])
        patch.n.push(unit([nx, ny, nz]))
        patch.w.push(weight)
      }
    }
  }
  return patch
}

/** Twice the area of a triangle from the front, negative from behind. */
const area = (a: Corner, b: Corner, c: Corner): number => (b[0] - a[0]) * (c[1] - a[1]) - (c[0] - a[0]) * (b[1] - a[1])

/** How deep a point lies inside an edge; negative outside. */
type Edge = (corner: Corner) => number

function edgesOf(polygon: Polygon): Edge[] {
  const edges = Array.from({ length: polygon.length / 2 }, (_, i) => {
    const j = (2 * i + 2) % polygon.length
    return [polygon[2 * i], polygon[2 * i + 1], polygon[j], polygon[j + 1]]
  })
  const turn = Math.sign(edges.reduce((sum, [ax, ay, bx, by]) => sum + ax * by - bx * ay, 0))
  return edges.map(
    ([ax, ay, bx, by]): Edge =>
      corner =>
        turn * ((bx - ax) * (corner[1] - ay) - (by - ay) * (corner[0] - ax)),
  )
}

/** What of the shape lies inside the edge. */
function clip(shape: readonly Corner[], depth: Edge): readonly Corner[] {
  const depths = shape.map(depth)
  if (depths.every(d => d >= 0)) return shape
  return shape.flatMap((corner, i) => {
    const before = shape.at(i - 1)!
    const [d0, d1] = [depths.at(i - 1)!, depths[i]]
    const kept = d1 >= 0 ? [corner] : []
    if (d0 >= 0 === d1 >= 0) return kept
    const t = d0 / (d0 - d1)
    return [before.map((value, k) => value + (corner[k] - value) * t), ...kept]
  })
}
