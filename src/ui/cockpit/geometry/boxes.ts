import type { Box } from '../layout-record'

/** Places that were stored as fractions come back with noise: boxes that touch don't collide. */
const NOISE = 1e-7

export const collide = (a: Box, b: Box): boolean =>
  a[0] < b[2] - NOISE && a[2] > b[0] + NOISE && a[1] < b[3] - NOISE && a[3] > b[1] + NOISE

/** A box with a margin around it. */
export const grown = ([x0, y0, x1, y1]: Box, across: number, down = across): Box => [
  x0 - across,
  y0 - down,
  x1 + across,
  y1 + down,
]

export const moved = ([x0, y0, x1, y1]: Box, x: number, y: number): Box => [x0 + x, y0 + y, x1 + x, y1 + y]

export const boxAt = (x: number, y: number, width: number, height: number): Box => [x, y, x + width, y + height]

/** The smallest box around all. */
export const around = (boxes: readonly Box[]): Box => [
  Math.min(...boxes.map(box => box[0])),
  Math.min(...boxes.map(box => box[1])),
  Math.max(...boxes.map(box => box[2])),
  Math.max(...boxes.map(box => box[3])),
]
