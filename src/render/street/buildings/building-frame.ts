// Where a building stands, and the box that everything on it is made of.

import type { BoxObject } from '../../../world/roadside-objects'
import { streetGeometry } from '../../../world/street/footprint'
import { type Buf, Fr, type Frame, type Rgb } from '../../geometry'
import { ALL5, BOT, box, ENDS, TOP, XN, XP } from '../../shapes'
import type { Chunk } from '../chunk'

/** A building's ground plan. Its origin is the road's centre line at the building's middle, at road height. */
export interface Plot {
  F: Frame
  /** half the length; the end at +L2 faces the approaching driver */
  L2: number
  /** lateral position of the face towards the road, and of the back */
  xi: number
  xo: number
  /** 1 right of the road, -1 left: the road lies at -s */
  s: -1 | 1
}

export function bframe({ world, O, lower }: Chunk, b: BoxObject): Plot {
  const { frame, side, xi, xo, halfLength } = streetGeometry.building(world, b)
  const origin = [frame.x - O[0], frame.y - lower - O[1], frame.z - O[2]] as const
  return { F: Fr(origin, frame.rx, frame.rz), L2: halfLength, xi, xo, s: side }
}

/** The same ground plan seen as a span across: from the smaller to the larger lateral position. */
export const across = ({ xi, xo }: Plot): [x0: number, x1: number] => (xi < xo ? [xi, xo] : [xo, xi])

/** The lateral position at the share `t` of the depth, counted from the road face. */
export const depthAt = ({ xi, xo }: Plot, t: number): number => xi + (xo - xi) * t

/** More faces of a box: the one towards the road, and the one away from it. */
export const ROAD = 64
export const REAR = 128
/** all that shows of a box on the wall towards the road */
export const PROUD = ROAD | ENDS | TOP | BOT

/** A box of a building. `xa` and `xb` come in either order, so they can be given as distances from a face. */
export function part(
  B: Buf,
  { F, s }: Pick<Plot, 'F' | 's'>,
  xa: number,
  xb: number,
  y0: number,
  y1: number,
  z0: number,
  z1: number,
  color: Rgb,
  emissive?: Rgb | null,
  faces = ALL5,
): void {
  const sides = (faces & ROAD ? (s > 0 ? XN : XP) : 0) | (faces & REAR ? (s > 0 ? XP : XN) : 0)
  box(B, F, Math.min(xa, xb), Math.max(xa, xb), y0, y1, z0, z1, color, emissive, (faces & 63) | sides)
}

/** A world that is walked through shows every face; one that is driven through hides many. */
export const isWalked = ({ world }: Chunk): boolean => 'freeCamera' in world && !!world.freeCamera

/** The same by its distances in front of the road face; without a word about faces, the one towards the road. */
export function front(
  B: Buf,
  plot: Plot,
  from: number,
  to: number,
  y0: number,
  y1: number,
  z0: number,
  z1: number,
  color: Rgb,
  faces = ROAD,
  emissive?: Rgb,
): void {
  const { xi, s } = plot
  part(B, plot, xi - s * from, xi - s * to, y0, y1, z0, z1, color, emissive, faces)
}
