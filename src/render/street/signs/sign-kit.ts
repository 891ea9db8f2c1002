// What signs are made of: posts, back plates, and faces that keep their colour when the sun stands behind them. Faces,
// borders, arrows and words all go into the text buffer, so a street full of signs is one mesh. Metres in the frame of the
// sign: x right, y up, z towards the reader. Pieces that lie over each other are drawn in order.

import { type Buf, type Cell, type Frame, fp, fz, type Rgb } from '../../geometry'
import { SOLID } from '../../look/atlases/sign-texts'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box, cyl, disc, roundPanel, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import type { Span } from '../faces'

type XY = readonly [x: number, y: number]

export interface PoleStyle {
  /** radius at the foot and at the top */
  r: number
  r1?: number
  /** height of the foot */
  y: number
  /** depth of the axis, by default behind the plate */
  z?: number
  /** by default just below the upper edge */
  top?: number
  sides: number
  cap: boolean
  /** radius of the disc at the foot; 0 for none */
  flange?: number
  /** ties to the back plate */
  clamps: boolean
}

export interface PlateStyle {
  /** how far it stands out around the face */
  grow: number
  /** corner radius; 0 makes a box, which may glow at night */
  r?: number
  z0: number
  z1: number
  col: Rgb
  e?: Rgb
}

export interface SignOptions {
  x0: number
  x1: number
  y0: number
  y1: number
  /** depth of the face */
  z?: number
  face?: Rgb
  faceInset?: number
  border?: Rgb
  /** of the border, from the edge; its width, and how far it stands before the face */
  inset?: number
  stroke?: number
  borderDz?: number
  /** x of each pole */
  poles?: readonly number[]
  pole?: Partial<PoleStyle>
  /** steel arms: x0, x1, y0, y1, z0, z1 */
  bars?: readonly (readonly [number, number, number, number, number, number])[]
  /** one plate unless told otherwise */
  back?: false | readonly Partial<PlateStyle>[]
}

const POLE: PoleStyle = { r: 0.05, y: 0.15, sides: 8, cap: true, clamps: true }
const PLATE: PlateStyle = { grow: 0.02, z0: -0.03, z1: 0.012, col: colors.steel }

/** of the height of its cell, what a character fills */
const GLYPH = 0.7

/** A convex face in one colour. */
export function solid(T: Buf, F: Frame, outline: readonly XY[], z: number, color: Rgb): void {
  const cell = text.cell(SOLID)
  if (!cell) return
  const [u, v] = [cell[0] + cell[2] / 2, cell[1] + cell[3] / 2]
  const out = fz(F, 1)
  const put = ([x, y]: XY) => T.v(fp(F, x, y, z), out, color, null, u, v)
  const first = outline[0]
  for (let i = 2; i < outline.length; i++) {
    const [b, c] = [outline[i - 1], outline[i]]
    const isLeftTurn = (b[0] - first[0]) * (c[1] - first[1]) > (b[1] - first[1]) * (c[0] - first[0])
    put(first)
    put(isLeftTurn ? b : c)
    put(isLeftTurn ? c : b)
  }
}

function solidRect(T: Buf, F: Frame, [x0, x1]: Span, [y0, y1]: Span, z: number, color: Rgb): void {
  const corners: XY[] = [
    [x0, y0],
    [x1, y0],
    [x1, y1],
    [x0, y1],
  ]
  solid(T, F, corners, z, color)
}

function solidDisc(T: Buf, F: Frame, [cx, cy]: XY, r: number, z: number, color: Rgb): void {
  const at = (_: unknown, k: number): XY => {
    const angle = (k * Math.PI) / 12
    return [cx + r * Math.cos(angle), cy + r * Math.sin(angle)]
  }
  solid(T, F, Array.from({ length: 24 }, at), z, color)
}

/** Draws on the face of a sign. `dz` is how far a piece stands before the face. */
export interface SignFace {
  rect(x: Span, y: Span, color: Rgb, dz?: number): void
  outline(points: readonly XY[], color: Rgb, dz?: number): void
  /** `length` over all, `thickness` of the shaft */
  arrow(center: XY, length: number, thickness: number, direction: 'L' | 'R' | 'U', color: Rgb): void
  /** a word, as high as `h` */
  text(word: string, center: XY, h: number, color: Rgb): void
  /** a word stretched over a rectangle */
  label(word: string, x: Span, y: Span, color: Rgb, dz?: number): void
}

function signFace(T: Buf, F: Frame, z: number): SignFace {
  const face: SignFace = {
    rect: (x, y, color, dz = 0.004) => solidRect(T, F, x, y, z + dz, color),
    outline: (points, color, dz = 0.004) => solid(T, F, points, z + dz, color),
    arrow([cx, cy], length, thickness, direction, color) {
      const head = Math.min(0.45 * length, 2.4 * thickness)
      const wide = 1.35 * thickness
      // Along the arrow, and to its side.
      const at = (along: number, aside: number): XY => {
        if (direction === 'U') return [cx + aside, cy + along]
        return [cx + (direction === 'R' ? along : -along), cy + aside]
      }
      const [tail, neck, tip, half] = [-length / 2, length / 2 - head, length / 2, thickness / 2]
      const shaft = neck + 0.01
      face.outline([at(tail, -half), at(shaft, -half), at(shaft, half), at(tail, half)], color)
      face.outline([at(neck, -wide), at(tip, 0), at(neck, wide)], color)
    },
    text(word, [cx, cy], h, color) {
      const [w, tall] = [(2 * h) / GLYPH, h / GLYPH / 2]
      face.label(word, [cx - w, cx + w], [cy - tall, cy + tall], color)
    },
    label: (word, [x0, x1], [y0, y1], color, dz = 0.006) => textQ(T, F, text.cell(word), x0, x1, y0, y1, z + dz, color),
  }
  return face
}

/** A sign on its posts. What is returned draws on its face. */
export function postSign(chunk: Chunk, F: Frame, options: SignOptions): SignFace {
  const { x0, x1, y0, y1, z = 0.026, poles = [0], bars = [], back = [{}] } = options
  for (const x of poles) post(chunk.B, F, x, { ...POLE, ...options.pole }, y0, y1)
  for (const [a, b, low, high, near, far] of bars) box(chunk.B, F, a, b, low, high, near, far, colors.steel)
  for (const style of back || []) {
    const { grow, r = Math.min(0.07, 0.12 * (y1 - y0)), z0, z1, col, e } = { ...PLATE, ...style }
    const edges = [x0 - grow, x1 + grow, y0 - grow, y1 + grow, z0, z1] as const
    if (r) roundPanel(chunk.B, F, ...edges, r, col)
    else box(chunk.B, F, ...edges, col, e)
  }

  const face = signFace(chunk.T, F, z)
  if (options.face) {
    const inset = options.faceInset ?? 0.01
    face.rect([x0 + inset, x1 - inset], [y0 + inset, y1 - inset], options.face, 0)
  }
  if (options.border) frame(face, options, options.border)
  return face
}

function post(B: Buf, F: Frame, x: number, style: PoleStyle, y0: number, y1: number): void {
  const { r, r1 = r, y, z = -0.04 - r, top = y1 - 0.04, sides, cap, flange = 1.9 * r, clamps } = style
  if (flange) cyl(B, F, x, y, z, flange, flange, 0.07, 8, colors.steel, null, true)
  cyl(B, F, x, y, z, r, r1, top - y, sides, colors.steel, null, cap)
  if (!clamps) return
  const [w, inset] = [r + 0.035, 0.2 * (y1 - y0)]
  for (const h of [y0 + inset, y1 - inset]) {
    box(B, F, x - w, x + w, h - 0.03, h + 0.03, z - r - 0.02, -0.03, colors.steel)
  }
}

function frame(face: SignFace, options: SignOptions, color: Rgb): void {
  const { inset = 0.06, stroke = 0.04, borderDz = 0.002 } = options
  const [x0, x1, y0, y1] = [options.x0 + inset, options.x1 - inset, options.y0 + inset, options.y1 - inset]
  face.rect([x0, x1], [y1 - stroke, y1], color, borderDz)
  face.rect([x0, x1], [y0, y0 + stroke], color, borderDz)
  face.rect([x0, x0 + stroke], [y0, y1], color, borderDz)
  face.rect([x1 - stroke, x1], [y0, y1], color, borderDz)
}

/** A round speed limit with its steel back; `s` 1 is that of a sign at the roadside. */
export function limitPlate(chunk: Chunk, F: Frame, center: XY, s: number, limit: string): void {
  roundBack(chunk.B, F, center, s)
  solidDisc(chunk.T, F, center, 0.448 * s, 0.03, colors.red)
  solidDisc(chunk.T, F, center, 0.364 * s, 0.04, colors.white)
  limitText(chunk.T, F, limit, center, 0.45 * s, 0.62 * s, 0.05)
}

/** The steel behind a round sign. */
export function roundBack(B: Buf, F: Frame, [cx, cy]: XY, s = 1): void {
  disc(B, F, cx, cy, -0.055, 0.46 * s, 24, colors.steel, null, -1)
  disc(B, F, cx, cy, 0.025, 0.46 * s, 24, colors.steel)
}

/** Digits in their own proportions, as high as `h` unless they would be wider than `widest`. */
function limitText(T: Buf, F: Frame, limit: string, [cx, cy]: XY, h: number, widest: number, z: number): void {
  const cell = text.cell(`@limit:${limit}`)
  if (!cell) return
  const w = Math.min(widest, h * proportion(cell))
  const tall = w / proportion(cell)
  textQ(T, F, cell, cx - w / 2, cx + w / 2, cy - tall / 2, cy + tall / 2, z, colors.black)
}

/** Width to height of what a cell of the atlas shows. */
const proportion = ([, , w, h]: Cell): number => (w / h) * text.atlas.shape

/** The red disc with a white bar. */
export function noEntryFace(T: Buf, F: Frame, center: XY, r: number, z: number): void {
  const [cx, cy] = center
  solidDisc(T, F, center, r, z, colors.red)
  solidRect(T, F, [cx - 0.66 * r, cx + 0.66 * r], [cy - 0.17 * r, cy + 0.17 * r], z + 0.006, colors.white)
}
