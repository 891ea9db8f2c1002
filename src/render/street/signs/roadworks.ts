// A closed lane: cones along it, a barrier at either end, and a sign well before. What is bright shines at night.
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { type Frame, fp, fz, lin, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box, cyl, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { postSign, solid } from './sign-kit'

const { black, board, pole2, red, steel, white } = colors
const ORANGE = lin('#ff6a1a')
const YELLOW = lin('#ffd21a')
const ORANGE_GLOW: Rgb = [0.25, 0.08, 0]

/**
 * Each section starts at the height and radius where the one below ends: 0.05 + 0.2 = 0.25, then
 * 0.39, with the tip at 0.73. Resize one and those above must move too.
 */
export function drawCone(chunk: Chunk, { z, u }: RoadsideKinds['cone']): void {
  const F = chunk.frameAt(z, u)
  box(chunk.B, F, -0.22, 0.22, 0, 0.05, -0.22, 0.22, black)
  cyl(chunk.B, F, 0, 0.05, 0, 0.17, 0.12, 0.2, 6, ORANGE, ORANGE_GLOW)
  cyl(chunk.B, F, 0, 0.25, 0, 0.12, 0.09, 0.14, 6, white, [0.35, 0.35, 0.35])
  cyl(chunk.B, F, 0, 0.39, 0, 0.09, 0.03, 0.34, 6, ORANGE, ORANGE_GLOW, true)
}

/** What belongs to the oncoming traffic faces it. */
function facing(chunk: Chunk, { z, u, opposite }: { z: number; u: number; opposite?: boolean }): Frame {
  const F = chunk.frameAt(z, u)
  // Reversing the right axis is a half turn about the upright, not a mirror image, for a frame
  // holds no other direction. The copy leaves `F` itself as it was.
  return opposite ? { ...F, rx: -F.rx, rz: -F.rz } : F
}

const STRIPE = 2.8 / 6

export function drawBarrier(chunk: Chunk, barrier: RoadsideKinds['wbar']): void {
  const F = facing(chunk, barrier)
  for (const x of [-1.35, 1.35]) box(chunk.B, F, x - 0.06, x + 0.06, 0, 1.1, -0.06, 0.06, pole2)
  for (let k = 0; k < 6; k++) {
    // Stripes run from -1.4 to 1.4 without gaps: the last, k = 5, starts at 0.933 and is white,
    // while the first is red.
    const x = -1.4 + k * STRIPE
    const isRed = k % 2 === 0
    const glow: Rgb = isRed ? [0.35, 0.02, 0.02] : [0.3, 0.3, 0.3]
    box(chunk.B, F, x, x + STRIPE, 0.55, 0.95, -0.04, 0.04, isRed ? red : white, glow)
  }
  if (barrier.dir) arrowBoard(chunk, F, barrier.dir)
}

/** Shows the way to the free lane. */
function arrowBoard(chunk: Chunk, F: Frame, dir: 1 | -1): void {
  const { B, T } = chunk
  // Its front stays at 0.03, behind those of both boards (0.05 and 0.04), so the post never cuts
  // through what they show.
  box(B, F, -0.05, 0.05, 1.1, 2.3, -0.05, 0.03, pole2)
  box(B, F, -1.1, 1.1, 1.75, 2.75, -0.05, 0.05, black)
  const [middle, bar] = [2.25, 0.12 * dir]
  for (const k of [-1, 0, 1]) {
    const center = k * 0.6 * dir
    // Each chevron is two slanted bars that meet at `middle`. For dir 1 and k 0 the upper one runs
    // from x -0.12..0 at 2.52 to 0.28..0.4 at 2.25; dir -1 negates every x.
    const [tip, back] = [center + 0.28 * dir, center - bar]
    for (const end of [2.52, 1.98]) {
      const at = (x: number, y: number) => fp(F, x, y, 0.06)
      const corners = [at(back, end), at(back + bar, end), at(tip + bar, middle), at(tip, middle)] as const
      B.quad(...corners, fz(F, 1), YELLOW, [0.9, 0.7, 0.05])
    }
  }
  box(B, F, -1.1, 1.1, 1.2, 1.6, -0.04, 0.04, board)
  textQ(T, F, text.cell('前方施工'), -1, 1, 1.15, 1.65, 0.05, white)
}

/** A man who digs: head, body, legs, spade and heap. */
// biome-ignore format: one outline a line
const DIGGER = [
  [[0.03, 3.16], [0.06, 3.2], [0.03, 3.25], [-0.02, 3.25], [-0.05, 3.2], [-0.02, 3.16]],
  [[-0.15, 2.93], [-0.07, 2.91], [0.03, 3.1], [-0.05, 3.15]],
  [[-0.24, 2.72], [-0.17, 2.72], [-0.07, 2.93], [-0.15, 2.94]],
  [[-0.06, 2.72], [0.01, 2.72], [-0.06, 2.95], [-0.13, 2.94]],
  [[-0.03, 3.06], [0.18, 2.78], [0.21, 2.8], [0.01, 3.08]],
  [[0.1, 2.72], [0.36, 2.72], [0.25, 2.84], [0.2, 2.84]],
] as const

export function drawWorksSign(chunk: Chunk, sign: RoadsideKinds['wsign']): void {
  const { B, T } = chunk
  const F = facing(chunk, sign)
  // Without plate, face or border, and with `top` given, y0 and y1 only place the clamps: 0.2 *
  // 1.25 inwards, at 2.3 behind the word board and 3.05 behind the triangle.
  postSign(chunk, F, { x0: -0.55, x1: 0.55, y0: 2.05, y1: 3.3, back: false, pole: { top: 3 } })
  triangle(chunk, F, 1.2, -0.02, steel, null, -1)
  triangle(chunk, F, 1.2, 0.012, steel)
  triangle(chunk, F, 1.15, 0.03, black)
  triangle(chunk, F, 0.95, 0.045, YELLOW, [0.35, 0.28, 0.02])
  // `solid` fans out from the first corner, so each part has to be convex; a bent limb needs
  // several.
  for (const part of DIGGER) solid(T, F, part, 0.055, black)
  box(B, F, -0.55, 0.55, 2.05, 2.4, 0.02, 0.06, white)
  textQ(T, F, text.cell('施工'), -0.5, 0.5, 2.1, 2.35, 0.065, black)
}

/** An equilateral warning triangle around a height of 2.95 m; `face` -1 looks away from the reader. */
function triangle(chunk: Chunk, F: Frame, side: number, z: number, color: Rgb, glow?: Rgb | null, face = 1): void {
  // The offsets put the centroid at 2.95 for any `side`, so stacked triangles leave a rim of even
  // width. A side of 1.2 reaches from about 2.60 to 3.64.
  const at = (x: number, y: number) => fp(F, x * side, 2.95 + y * side, z)
  chunk.B.tri(at(-0.5, -0.289), at(0.5, -0.289), at(0, 0.577), fz(F, face), color, glow)
}
