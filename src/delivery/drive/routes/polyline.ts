import { clamp } from '../../../core/math'
import { norm } from '../../district/geometry'

/** A point of a line, or a direction. */
export type XZ = readonly [x: number, z: number]

export const apart = (a: XZ, b: XZ): number => norm(b[0] - a[0], b[1] - a[1])
export const minus = (a: XZ, b: XZ): XZ => [a[0] - b[0], a[1] - b[1]]
export const moved = (a: XZ, direction: XZ, by: number): XZ => [a[0] + direction[0] * by, a[1] + direction[1] * by]
export const mixed = (a: XZ, b: XZ, t: number): XZ => moved(a, minus(b, a), t)
export const dot = (a: XZ, b: XZ): number => a[0] * b[0] + a[1] * b[1]
/** Positive when `b` turns to the right of `a`. */
export const cross = (a: XZ, b: XZ): number => a[0] * b[1] - a[1] * b[0]
export const forwardOf = (yaw: number): XZ => [Math.sin(yaw), Math.cos(yaw)]
export const rightward = (direction: XZ): XZ => [-direction[1], direction[0]]

export function direction(a: XZ, b: XZ): XZ {
  const length = apart(a, b) || 1
  return [(b[0] - a[0]) / length, (b[1] - a[1]) / length]
}

/** The way from the first point to each. */
export function lengthsOf(points: readonly XZ[]): number[] {
  let sum = 0
  return points.map((point, i) => {
    if (i > 0) sum += apart(points[i - 1], point)
    return sum
  })
}

export const lengthOf = (points: readonly XZ[]): number => lengthsOf(points).at(-1)!

/** Where between `a` (0) and `b` (1) a point is nearest. */
export function shareAlong(a: XZ, b: XZ, x: number, z: number): number {
  const dx = b[0] - a[0]
  const dz = b[1] - a[1]
  return clamp(((x - a[0]) * dx + (z - a[1]) * dz) / (dx * dx + dz * dz || 1), 0, 1)
}

/** From a point to the place `t` between `a` and `b`. */
export const distanceAt = (a: XZ, b: XZ, t: number, x: number, z: number): number =>
  norm(a[0] + (b[0] - a[0]) * t - x, a[1] + (b[1] - a[1]) * t - z)

/** On the quadratic curve from `a` to `b`. */
export const curvePoint = (a: XZ, control: XZ, b: XZ, u: number): XZ => [
  (1 - u) * (1 - u) * a[0] + 2 * u * (1 - u) * control[0] + u * u * b[0],
  (1 - u) * (1 - u) * a[1] + 2 * u * (1 - u) * control[1] + u * u * b[1],
]

/** Where the line through `a` meets the line through `b`; they must not be parallel. */
export const meeting = (a: XZ, alongA: XZ, b: XZ, alongB: XZ): XZ =>
  moved(a, alongA, cross(minus(b, a), alongB) / cross(alongA, alongB))

export type Turn = 'straight' | 'right' | 'left' | 'uturn'

/** Of two directions of length 1. */
export function turnOf(a: XZ, b: XZ): Turn {
  if (dot(a, b) < -0.85) return 'uturn'
  if (Math.abs(cross(a, b)) < 0.42 && dot(a, b) > 0) return 'straight'
  return cross(a, b) > 0 ? 'right' : 'left'
}

/** Whoever rides with this `yaw` must turn round to go that way. */
export const isAgainst = (way: XZ, yaw: number): boolean => dot(way, forwardOf(yaw)) < -0.3
