// What the things of the street do to the light on the ground. Whoever draws one into a chunk leaves its mark there.
import { type Frame, fp, type Vec3 } from '../geometry'

/**
 * - `block`: a house, a kiosk, a hedge
 * - `crown`: the leaves of a tree; `height` is that of their middle
 * - `post`: a pole, a trunk, a person
 * - `low`: what darkens the ground below it and throws no shade worth the name
 * - `lanes`: asphalt that wheels have worn; one lane's middle lies on the frame's x = 0
 * - `lamp`: the head of a street lamp
 * - `shop`: a lit front
 */
export type MarkKind = 'block' | 'crown' | 'post' | 'low' | 'lanes' | 'lamp' | 'shop'

/** A rectangle on the ground, in metres of the world. */
export interface Mark {
  kind: MarkKind
  /** its middle, at the height of the road */
  x: number
  y: number
  z: number
  /** its right */
  rx: number
  rz: number
  /** half its size to the right, and along */
  across: number
  along: number
  height: number
  /** from the frame's origin to the right to its middle */
  offset: number
}

export interface Marked {
  /** the world position of the origin that frames count from */
  readonly O: Vec3
  readonly marks: Mark[]
}

/** From `x0` to `x1` across the frame, and `along` to both sides of its origin. */
export function mark(
  { O, marks }: Marked,
  kind: MarkKind,
  F: Frame,
  x0: number,
  x1: number,
  along: number,
  height = 0,
): void {
  const offset = (x0 + x1) / 2
  const [x, y, z] = fp(F, offset, 0, 0)
  const across = Math.abs(x1 - x0) / 2
  marks.push({ kind, x: x + O[0], y: y + O[1], z: z + O[2], rx: F.rx, rz: F.rz, across, along, height, offset })
}

/** The same for what is round, `x` to the right of the frame's origin. */
export const markRound = (to: Marked, kind: MarkKind, F: Frame, radius: number, height: number, x = 0): void =>
  mark(to, kind, F, x - radius, x + radius, radius, height)
