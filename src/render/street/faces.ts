// Faces that follow the road: walls along it, sheets over it, and what closes them across it.
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import { type Buf, fz, type Point, type Rgb, UP, type Vec3 } from '../geometry'
import type { Chunk } from './chunk'

/** A measure at the start and at the end of a stretch, or one for both. */
export type Ends = number | readonly [start: number, end: number]
export type Span = readonly [from: number, to: number]
/** A line along the road: its lateral position and its height. */
export type Edge = readonly [u: Ends, h: Ends]
export type Corners = [Point, Point, Point, Point]

/** `half` to either side of `middle`. */
export const around = (middle: number, half: number): Span => [middle - half, middle + half]
export const shifted = ([a, b]: Span, by: number): Span => [a + by, b + by]
export const spanOf = ({ z }: Pick<Segment, 'z'>): Span => [z, z + C.SEG]

const atEnd = (value: Ends, end: 0 | 1): number => (typeof value === 'number' ? value : value[end])

const isSame = (a: Vec3, b: Vec3): boolean => Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]) < 1e-4

/** A quad takes its normal from its first three corners: where it narrows to a point, the other three come first. */
const ordered = (a: Point, b: Point, c: Point, d: Point): Corners =>
  isSame(a, b) || isSame(b, c) ? [c, d, a, b] : [a, b, c, d]

/** The quad between two lines along the road. */
export function between(chunk: Chunk, span: Span, a: Edge, b: Edge): Corners {
  const at = ([u, h]: Edge, end: 0 | 1) => chunk.P(span[end], atEnd(u, end), atEnd(h, end))
  return ordered(at(a, 0), at(b, 0), at(b, 1), at(a, 1))
}

/** A face that looks up and makes way for nothing. */
export function sheet(chunk: Chunk, span: Span, a: Edge, b: Edge, color: Rgb, glow?: Rgb, B: Buf = chunk.B): void {
  B.quad(...between(chunk, span, a, b), UP, color, glow)
}

/** A face that looks up and, where it is terrain, makes way for all roads but its `own`. */
export function terrain(chunk: Chunk, span: Span, a: Edge, b: Edge, color: Rgb, own?: Segment): void {
  chunk.groundQuad(...between(chunk, span, a, b), UP, color, undefined, false, own)
}

/** An upright face along the road; it looks right (`dir` 1) or left (-1). */
export function wall(
  chunk: Chunk,
  span: Span,
  u: Ends,
  low: Ends,
  high: Ends,
  dir: number,
  color: Rgb,
  glow?: Rgb,
): void {
  const { rx, rz } = chunk.frameAt(span[0], 0)
  chunk.B.quad(...between(chunk, span, [u, low], [u, high]), [dir * rx, 0, dir * rz], color, glow)
}

/** An upright face across the road, its heights given at its two sides; `dir` 1 looks at approaching traffic. */
export function crossWall(chunk: Chunk, z: number, sides: Span, low: Ends, high: Ends, dir: number, color: Rgb): void {
  const at = (h: Ends, end: 0 | 1) => chunk.P(z, sides[end], atEnd(h, end))
  chunk.B.quad(...ordered(at(low, 0), at(high, 0), at(high, 1), at(low, 1)), fz(chunk.frameAt(z, 0), dir), color)
}

/** The multiples of `step` from the start of a stretch up to, but without, its end. */
export function every(step: number, [from, to]: Span): number[] {
  const found: number[] = []
  for (let k = Math.ceil(from / step); k * step < to; k++) found.push(k * step)
  return found
}
