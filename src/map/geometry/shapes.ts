// Lines of points, and the areas that they enclose.
import { clamp } from '../../core/math'
import { distance, type Located, type MapLine, type MapPoint, type Sample } from './pieces'

export type Box = readonly [west: number, south: number, east: number, north: number]

export function boxOf(points: readonly Located[], margin = 0): Box {
  let [west, south, east, north] = [Infinity, Infinity, -Infinity, -Infinity]
  for (const point of points) {
    west = Math.min(west, point[0])
    east = Math.max(east, point[0])
    south = Math.min(south, point[1])
    north = Math.max(north, point[1])
  }
  return [west - margin, south - margin, east + margin, north + margin]
}

export const inBox = (box: Box, x: number, y: number, margin = 0): boolean =>
  x >= box[0] - margin && x <= box[2] + margin && y >= box[1] - margin && y <= box[3] + margin

export const boxesMeet = (a: Box, b: Box): boolean => a[0] <= b[2] && b[0] <= a[2] && a[1] <= b[3] && b[1] <= a[3]

export interface Chunk<Point> {
  pts: readonly Point[]
  box: Box
}

const CHUNK_SEGMENTS = 16

/** A long line in short ones, each with a box around it: most can then be ruled out at a glance. */
export function chunked<Point extends Located>(points: readonly Point[], margin = 0): Chunk<Point>[] {
  const chunks: Chunk<Point>[] = []
  for (let i = 0; i < points.length - 1; i += CHUNK_SEGMENTS) {
    const pts = points.slice(i, i + CHUNK_SEGMENTS + 1)
    chunks.push({ pts, box: boxOf(pts, margin) })
  }
  return chunks
}

/** The square of the distance from a point to a segment. */
function segDist2(x: number, y: number, a: Located, b: Located): number {
  const dx = b[0] - a[0]
  const dy = b[1] - a[1]
  const length2 = dx * dx + dy * dy
  const t = length2 ? clamp(((x - a[0]) * dx + (y - a[1]) * dy) / length2, 0, 1) : 0
  return (x - a[0] - t * dx) ** 2 + (y - a[1] - t * dy) ** 2
}

export function nearLine(points: MapLine, x: number, y: number, metres: number): boolean {
  for (let i = 1; i < points.length; i++) if (segDist2(x, y, points[i - 1], points[i]) < metres * metres) return true
  return false
}

export function inPoly(points: MapLine, x: number, y: number): boolean {
  let inside = false
  for (let i = 0, j = points.length - 1; i < points.length; j = i++) {
    const a = points[i]
    const b = points[j]
    if (a[1] > y !== b[1] > y && x < ((b[0] - a[0]) * (y - a[1])) / (b[1] - a[1]) + a[0]) inside = !inside
  }
  return inside
}

/** Inside the area, or so near its border. */
export const nearPoly = (points: MapLine, x: number, y: number, metres: number): boolean =>
  inPoly(points, x, y) ||
  nearLine(points, x, y, metres) ||
  segDist2(x, y, points[points.length - 1], points[0]) < metres * metres

/** Positive when `point` lies to the left of the way from a to b. */
const leftOf = (a: Located, b: Located, point: Located): number =>
  (b[0] - a[0]) * (point[1] - a[1]) - (b[1] - a[1]) * (point[0] - a[0])

/** Each segment has the ends of the other on opposite sides; touching is not enough. */
export const segmentsCross = (a: Located, b: Located, c: Located, d: Located): boolean =>
  leftOf(a, b, c) * leftOf(a, b, d) < 0 && leftOf(c, d, a) * leftOf(c, d, b) < 0

/** The convex outline of points, counter-clockwise. */
export function hull(points: readonly Located[]): MapPoint[] {
  const sorted = [...points].sort((a, b) => a[0] - b[0] || a[1] - b[1])
  function chain(): Located[] {
    const kept: Located[] = []
    for (const point of sorted) {
      while (kept.length > 1 && leftOf(kept[kept.length - 2], kept[kept.length - 1], point) <= 0) kept.pop()
      kept.push(point)
    }
    return kept.slice(0, -1)
  }
  const lower = chain()
  sorted.reverse()
  return [...lower, ...chain()].map(([x, y]) => [x, y])
}

/** A Catmull-Rom curve through the points, with one about every `spacing` m. */
export function smoothLine(points: MapLine, spacing: number): MapPoint[] {
  const curve: MapPoint[] = []
  for (let i = 0; i < points.length - 1; i++) {
    const [b, c] = [points[i], points[i + 1]]
    const [a, e] = [points[i - 1] ?? b, points[i + 2] ?? c]
    const along = (t: number, axis: 0 | 1) =>
      (1 - t) ** 3 * b[axis] +
      3 * (1 - t) ** 2 * t * (b[axis] + (c[axis] - a[axis]) / 6) +
      3 * (1 - t) * t ** 2 * (c[axis] - (e[axis] - b[axis]) / 6) +
      t ** 3 * c[axis]
    const count = Math.max(2, Math.ceil(distance(b, c) / spacing))
    for (let k = 0; k < count; k++) curve.push([along(k / count, 0), along(k / count, 1)])
  }
  return [...curve, ...points.slice(-1)]
}

/** Wherever two roads cross: the metres along the first and along the second. One at a shared point counts once. */
export function crossAll(first: readonly Chunk<Sample>[], second: readonly Chunk<Sample>[]): [number, number][] {
  const found: [number, number][] = []
  for (const { pts: p, box } of first) {
    const near = second.filter(chunk => boxesMeet(chunk.box, box))
    for (let i = 1; i < p.length && near.length; i++) {
      const [rx, ry] = [p[i][0] - p[i - 1][0], p[i][1] - p[i - 1][1]]
      for (const { pts: q } of near) {
        for (let j = 1; j < q.length; j++) {
          const ux = q[j][0] - q[j - 1][0]
          const uy = q[j][1] - q[j - 1][1]
          const cross = rx * uy - ry * ux
          if (Math.abs(cross) < 1e-9) continue
          const wx = q[j - 1][0] - p[i - 1][0]
          const wy = q[j - 1][1] - p[i - 1][1]
          const t = (wx * uy - wy * ux) / cross
          const v = (wx * ry - wy * rx) / cross
          if (t < 0 || t >= 1 || v < 0 || v >= 1) continue
          found.push([p[i - 1][2] + t * (p[i][2] - p[i - 1][2]), q[j - 1][2] + v * (q[j][2] - q[j - 1][2])])
        }
      }
    }
  }
  return found
}
