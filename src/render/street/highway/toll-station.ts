// What stands on and beside a toll plaza. Its frame lies on the centre line at the barrier, with z towards approaching
// traffic. The barriers' arms move, and are drawn by themselves.

import { C } from '../../../world/constants'
import { PLAZA } from '../../../world/highway/plaza-outline'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { Fr, type Frame, fp, lin, type Rgb, UP } from '../../geometry'
import { markRound } from '../../light/marks'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { ALL5, BOT, box, CLOSED, cyl, TOP, textQ, XN, XP, ZN, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { GH } from '../ground'
import { WARNING, WARNING_E } from '../palettes'
import { postSign } from '../signs/sign-kit'
import { tollCompound } from './toll-compound'
import { LANDMARK, themeOf } from './toll-landmarks'
import { TOLL_PIVOTS } from './toll-pivots'
import { NOSE_BEFORE, PLAZA_YELLOW } from './toll-plaza'

/**
 * Builds the fixed parts of a toll plaza in a road chunk, from the canopy over the barrier to the
 * camera gantry ahead of it. `tollStation` makes one frame at the barrier and hands it to each
 * helper, so their numbers are metres from that point. Solid shapes go to the chunk's `B` and the
 * large lettering to its `T`. The compound and the landmark are put off through `chunk.later`.
 */
const { steel, white, black, pole2 } = colors
const SLAB = lin('#dfe2e4')
const CAP = lin('#9aa3ab')
const BAND = lin('#3b4249')
const BOARD = lin('#2b3034')
const BRASS = lin('#9c8256')
const NAME_INK = lin('#dcc898')
const BOOTH = lin('#e8ecef')
const LAMP_GLOW: Rgb = [1, 0.97, 0.88]
/** what the lamps throw back onto the ceiling: as bright as they are it was one white sheet */
const CEILING_GLOW: Rgb = [0.2, 0.19, 0.165]

/** m: half the canopy's width, its ceiling, and its front */
const HALF = PLAZA.PW - 0.4
/**
 * The slab's underside, the tops of the lamps and the tops of the islands' posts share this
 * height. The slab's top (7.5) and the ETC boards (6.32 to 6.92) are written out and do not follow
 * it.
 */
const CEILING = 6.2
const FRONT = 5.5
/** m before the barrier */
const CAMERAS_BEFORE = 48

export function tollStation(chunk: Chunk, toll: RoadsideKinds['toll']): void {
  const { z, name, mt } = toll
  const F = chunk.frameAt(z, 0)
  canopy(chunk, F)
  nameBoard(chunk, F, name)
  for (const x of PLAZA.ISLANDS) island(chunk, F, x)
  // The outermost islands get no lane sign: `slice(1, -1)` drops the first and the last.
  for (const x of PLAZA.ISLANDS.slice(1, -1)) laneSign(chunk, F, x)
  for (const x of TOLL_PIVOTS) box(chunk.B, F, x - 0.18, x + 0.12, 0.25, 1.2, -0.2, 0.2, WARNING, [0.2, 0.15, 0.02])
  // Left of every other plaza than that of an exit lies another road.
  for (const side of mt ? [1] : [-1, 1]) for (const at of [26, -12]) mast(chunk, F, side * (PLAZA.PW + 4.5), at)
  // The frame's z runs against the road's, so 48 m before the barrier is `z - 48` on the road but
  // +48 in the frame.
  cameras(chunk, F, chunk.world.pLAt(z - CAMERAS_BEFORE))
  if (!mt) chunk.later(() => tollCompound(chunk, F, toll))
  // For 'out' this is false, and a name without a theme leaves it falsy too: neither gets a
  // landmark.
  const theme = mt !== 'out' && themeOf(name)
  if (theme) chunk.later(() => LANDMARK[theme](chunk, F, z))
}

function canopy({ B, T }: Chunk, F: Frame): void {
  box(B, F, -HALF, HALF, CEILING, 7.5, -FRONT, FRONT, SLAB)
  // The same box again, but its bottom face alone, so that the ceiling can glow while the sides do
  // not.
  box(B, F, -HALF, HALF, CEILING, 7.5, -FRONT, FRONT, white, CEILING_GLOW, BOT)
  box(B, F, -HALF - 0.08, HALF + 0.08, 7.5, 7.72, -5.62, 5.62, CAP)
  box(B, F, -HALF, HALF, 7, 7.22, FRONT, FRONT + 0.03, BAND, null, ZP)
  for (const x of PLAZA.LANES) {
    box(B, F, x - 0.16, x + 0.16, CEILING - 0.08, CEILING, 1 - FRONT, FRONT - 1, white, LAMP_GLOW, ALL5 | BOT)
    // The board stands 4 cm before the canopy's front and its letters 2 cm before the board; in
    // one plane they would flicker.
    box(B, F, x - 0.85, x + 0.85, 6.32, 6.92, FRONT, FRONT + 0.04, colors.etc, [0.12, 0.08, 0.3])
    textQ(T, F, text.cell('ETC'), x - 0.85, x + 0.85, 6.41, 6.83, FRONT + 0.06, white)
  }
}

function nameBoard({ B, T }: Chunk, F: Frame, name: string): void {
  for (let k = -3; k <= 3; k++) box(B, F, 2.15 * k - 0.06, 2.15 * k + 0.06, 7.72, 10.72, 2.48, 2.6, steel)
  box(B, F, -6.7, 6.7, 8.07, 10.97, 2.6, 2.72, BOARD)
  for (const y of [8.22, 10.76]) box(B, F, -6.55, 6.55, y, y + 0.06, 2.72, 2.745, BRASS)
  // The uprights fit between the two level strips: they start at 8.28, where the lower strip ends
  // (8.22 + 0.06), and stop at 10.76, where the upper one begins.
  for (const x of [-6.55, 6.49]) box(B, F, x, x + 0.06, 8.28, 10.76, 2.72, 2.745, BRASS)
  // The characters stand a little below the middle of their cell.
  const bottom = 9.52 - (2.8 * 30) / 64
  // 9.52 is the middle of the board (8.07 to 10.97). The cell starts 2.8 * 30 / 64 = 1.3125 below
  // it, at 8.2075.
  textQ(T, F, text.cell(name), -5.6, 5.6, bottom, bottom + 2.8, 2.77, NAME_INK)
}

function island({ B }: Chunk, F: Frame, x: number): void {
  const block = (half: number, y0: number, y1: number, z0: number, z1: number, color: Rgb, glow?: Rgb, faces = ALL5) =>
    box(B, F, x - half, x + half, y0, y1, z0, z1, color, glow, faces)
  const { ISL } = PLAZA
  // The face towards the traffic is left out, since the striped blocks start at z 9 and cover it.
  block(ISL, 0, 0.25, -7, 9, colors.concrete, undefined, TOP | XP | XN | ZN)
  for (let k = 0; k < 3; k++)
    block(ISL, 0, 0.9, 9 + 0.4 * k, 9.4 + 0.4 * k, k === 1 ? black : WARNING, k === 1 ? undefined : WARNING_E)
  block(0.38, 0.25, 2.55, -1.6, 1.6, BOOTH)
  // One centimetre wider than the booth on either side, so that the panes lie before its walls.
  block(0.39, 1.25, 2.2, -1.3, 1.3, colors.glass, colors.glassN, XP | XN)
  block(0.3, 1.25, 2.2, 1.6, 1.61, colors.glass, colors.glassN, ZP)
  block(0.5, 2.55, 2.7, -1.8, 1.8, steel, undefined, CLOSED)
  block(0.16, 0.25, CEILING, -3.6, -3.28, steel)
  const at = (aside: number, z: number) => fp(F, x + aside, 0.014, z)
  B.tri(at(0, 17), at(-ISL, NOSE_BEFORE), at(ISL, NOSE_BEFORE), UP, PLAZA_YELLOW)
}

function laneSign(chunk: Chunk, F: Frame, x: number): void {
  const radius = 0.045
  const board = { x0: -0.5, x1: 0.5, y0: 1.95, y1: 2.33, face: WARNING, border: black, inset: 0.03, stroke: 0.02 }
  // z 9.685 lies over the middle striped block (9.4 to 9.8), and 0.9 is that block's top.
  const at = Fr(fp(F, x, 0, 9.6 + 0.04 + radius), F.rx, F.rz)
  postSign(chunk, at, { ...board, pole: { r: radius, y: 0.9 } }).text('ETC专用', [0, 2.14], 0.168, black)
}

function mast(chunk: Chunk, F: Frame, x: number, z: number): void {
  const { B, pts } = chunk
  const square = (cx: number, cz: number, half: number, y0: number, y1: number, color: Rgb, glow?: Rgb) =>
    box(B, F, cx - half, cx + half, y0, y1, cz - half, cz + half, color, glow, CLOSED)
  square(x, z, 0.6, GH, 0.4, colors.concrete)
  cyl(B, F, x, 0.4, z, 0.34, 0.15, 24.2, 8, steel)
  square(x, z, 1.4, 24.4, 24.6, steel)
  // Six lamps, 60° apart on a ring of 1.15 m. For k = 1 the lamp is 0.575 m aside and 0.996 m
  // along from the mast.
  for (let k = 0; k < 6; k++) {
    const [cx, cz] = [x + 1.15 * Math.cos((k * Math.PI) / 3), z + 1.15 * Math.sin((k * Math.PI) / 3)]
    square(cx, cz, 0.28, 24, 24.4, pole2)
    square(cx, cz, 0.22, 23.97, 24, colors.lens, [1, 0.88, 0.6])
  }
  pts.push(...fp(F, x, 23.8, z))
  markRound(chunk, 'lamp', Fr(fp(F, x, 0, z), F.rx, F.rz), 0, 24)
}

/** A gantry with a camera over every lane that is open; `left` is the left edge of those. */
function cameras({ B }: Chunk, F: Frame, left: number): void {
  const z = CAMERAS_BEFORE
  // Left before right: the pair is spread into the beam's box below as its two x bounds.
  const columns = [PLAZA.edgeL(z, left) - 1.4, PLAZA.edgeR(z) + 1.4] as const
  for (const x of columns) cyl(B, F, x, GH, z, 0.22, 0.18, 7.4 - GH, 8, steel)
  box(B, F, ...columns, 6.9, 7.3, z - 0.2, z + 0.2, steel, null, CLOSED)
  for (const x of [-C.LANE, 0, C.LANE]) {
    // A lane's middle must lie more than half a lane right of `left`. With `left` at -0.6 lanes
    // the limit is -0.1, so the middle and right lanes get cameras and the left one none.
    if (x > left + C.LANE / 2) box(B, F, x - 0.2, x + 0.2, 6.3, 6.9, z - 0.4, z, pole2, null, CLOSED)
  }
}
