// What shops are furnished with.
// A back wall is 341 × 170, a metre to some 60 px. It is repeated in mirror image, so nothing in it is
// written; floor, ceiling and side walls are stretched from its rims, so the rims stay plain.
import { at, disc, down, ground, line, lit, oval, path, rect } from '../../brush'
import { PAPER, SHADE, times, wash } from './kit'

/**
 * The wall ends here and the floor takes the last 20. Counters and stools have fixed feet of their
 * own, at 156 and 160, so they do not move with it.
 */
const FLOOR = 150
export const OAK = lit('#d3a06b', '#a8733f')
export const WALNUT = lit('#7d5236', '#52321f')
export const STEEL = lit('#e3e7ea', '#9aa3ab')
export const BRASS = '#d9ae5a'

/**
 * Painted from back to front: wall, floor, skirting shade, things. The strip along the ceiling
 * comes last and covers what reaches above 9.
 */
export const room = ([top, foot, floor]: readonly [string, string, string], ...things: string[]): string =>
  wash(341, FLOOR, top, foot) +
  rect(0, FLOOR, 341, 20, 0, floor) +
  rect(0, FLOOR - 4, 341, 4, 0, SHADE, { opacity: 0.18 }) +
  things.join('') +
  rect(0, 0, 341, 9, 0, '#efe6d6')

/** A board at the height y, with `count` wares that are drawn standing on 0, 0. */
export const shelf = (
  x: number,
  y: number,
  w: number,
  count: number,
  ware: (i: number) => string,
  board = OAK,
): string =>
  rect(x, y + 3, w, 3, 0, SHADE, { opacity: 0.14 }) +
  times(count, i => at(x + (w * (i + 0.5)) / count, y, ware(i))) +
  rect(x, y, w, 3, 0, board)

/**
 * The plate juts out 3 on each side and ends where the shade under it starts, at `top` + 4.
 */
export const counter = (x: number, top: number, w: number, front: string, plate: string): string =>
  ground(x + w / 2, 156, w / 2 + 6, 4) +
  rect(x, top, w, 156 - top, 1, front) +
  rect(x, top + 4, w, 3, 0, SHADE, { opacity: 0.18 }) +
  rect(x - 3, top - 1, w + 6, 5, 1.5, plate)

/**
 * Margins of 14 at both sides keep the rims plain. A `top` of 60 with tiles of 12 gives ceil(7.5)
 * = 8 level lines, the last at 144, and 27 upright ones, the last at 326.
 */
export const tiles = (top: number, size: number, colour: string): string =>
  line(
    times(Math.ceil((FLOOR - top) / size), i => `M14 ${top + size * i}H327`) +
      times(Math.floor(313 / size) + 1, i => `M${14 + size * i} ${top}V146`),
    colour,
    0.7,
  )

export const tube = (x: number, w: number): string =>
  rect(x - 6, 9, w + 12, 12, 6, PAPER, { opacity: 0.3 }) + rect(x, 10, w, 4, 2, '#fffef6')
/**
 * The beam is 58 wide at its foot whatever its reach. The lamp begins at 9, right under the
 * ceiling strip.
 */
export const spot = (x: number, reach = 110): string =>
  path(`M${x - 3} 14h6l26 ${reach}h-58z`, '#fff3cf', { opacity: 0.16 }) +
  rect(x - 4, 9, 8, 7, 2, '#3a3640') +
  oval(x, 16, 3.4, 1.4, '#fffbe6')
export const stool = (x: number, seat: string): string =>
  line(`M${x - 6} 130l-3 30M${x + 6} 130l3 30M${x - 7} 148h14`, '#4a3d36', 2) + rect(x - 10, 126, 20, 5, 2.5, seat)
/**
 * Stands on y. At a width of 40 the panel is 24.8 high, and the picture lies 1.5 inside it on each
 * side.
 */
export const screen = (x: number, y: number, w: number, picture = down('#8fd3f5', '#3f7fc9')): string =>
  rect(x - 2, y - 6, 4, 6, 0, '#3a3d47') +
  rect(x - w / 2, y - 5 - 0.62 * w, w, 0.62 * w, 1.5, '#2a2c36') +
  rect(x - w / 2 + 1.5, y - 3.5 - 0.62 * w, w - 3, 0.62 * w - 3, 0, picture)
/**
 * Drawn upwards from 0, 0, as `shelf` needs its wares.
 */
export const bottle = (fill: string): string =>
  path('M-3.5 0v-11l2 -3v-4h3v4l2 3v11z', fill) + rect(-3.5, -9, 7, 4, 0, PAPER, { opacity: 0.8 })
export const packet = (fill: string, w: number, h: number): string =>
  rect(-w / 2, -h, w, h, 0.8, fill) + rect(1 - w / 2, -0.65 * h, w - 2, 0.3 * h, 1, PAPER, { opacity: 0.8 })
export const cup = (fill: string): string => line('M3 -6q5 1 0 4', fill, 1.2) + path('M-4 -8h8l-1 8h-6z', fill)

/** Somebody who works here, from the waist up. */
export const keeper = (x: number, y: number, shirt: string, more = ''): string =>
  at(
    x,
    y,
    rect(-3, -34, 6, 8, 0, '#dba67f') +
      path('M-13 0v-19q0 -10 13 -10t13 10V0z', shirt) +
      disc(0, -41, 8.6, '#3a2c2a') +
      oval(0, -38, 7, 7.4, '#f3c7a0') +
      path('M-8 -41q6 0 10 -4q2 4 6 4l-3 -7h-10z', '#3a2c2a') +
      disc(-2.6, -38, 0.8, '#3a2c2a') +
      disc(2.6, -38, 0.8, '#3a2c2a') +
      line('M-2 -34.5q2 1.6 4 0', '#b8604a', 0.7) +
      more,
  )
/**
 * Has the same origin as `keeper`, whose `more` is painted last and so lies over the shirt.
 */
export const apron = (fill: string): string =>
  path('M-7 -22h14l3 22h-20z', fill) + line('M-6 -22l2 -6M6 -22l-2 -6', fill, 1.4)

export const GOODS = ['#e0503f', '#f3b63a', '#3f9a6b', '#3f7fc9', '#f08a3c', '#b85a9f', '#f3e6c9']
export const SPINES = ['#a8443a', '#2f5a7d', '#d9b25f', '#4a7555', '#ece0c6', '#6b4a70', '#c9733f', '#33404f']
