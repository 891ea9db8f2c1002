// Speed limits, one-way streets, and the blue sign before a junction that says where each road leads.
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { type Frame, mulc } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box, cyl, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { limitPlate, noEntryFace, postSign, roundBack, type SignFace } from './sign-kit'

const { steel, board, white, black } = colors

/** m, height of a round sign's middle */
const ROUND_H = 2.9

/**
 * Shared by the two round signs; the one-way sign gets its pole from `postSign`.
 */
function roundPost(chunk: Chunk, F: Frame): void {
  cyl(chunk.B, F, 0, 0.15, -0.035, 0.055, 0.055, 2.77, 8, steel)
}

/**
 * Without a limit the sign says 60. A plate adds a small board underneath, from 2.06 to 2.4 m.
 */
export function drawLimit(chunk: Chunk, { z, u, lim = 60, plate }: RoadsideKinds['sign']): void {
  const F = chunk.frameAt(z, u)
  roundPost(chunk, F)
  limitPlate(chunk, F, [0, ROUND_H], 1, String(lim))
  if (!plate) return
  box(chunk.B, F, -0.47, 0.47, 2.06, 2.4, -0.02, 0.02, black)
  // Each layer lies a little before the last: black up to 0.02, white up to 0.035, the text at
  // 0.045. The white is 0.04 m smaller on each side, which leaves a black rim.
  box(chunk.B, F, -0.43, 0.43, 2.1, 2.36, 0.02, 0.035, white)
  textQ(chunk.T, F, text.cell(plate), -0.44, 0.44, 2.12, 2.34, 0.045, black)
}

export function drawNoEntry(chunk: Chunk, { z, u }: RoadsideKinds['noentry']): void {
  const F = chunk.frameAt(z, u)
  roundPost(chunk, F)
  roundBack(chunk.B, F, [0, ROUND_H])
  noEntryFace(chunk.T, F, [0, ROUND_H], 0.448, 0.03)
}

export function drawOneWay(chunk: Chunk, { z, u }: RoadsideKinds['oneway']): void {
  // The panel's middle is (2.45 + 3.35) / 2 = 2.9 m, the same as `ROUND_H`, so the arrow is
  // centred on it. Whoever moves the panel must move the arrow too.
  const face = postSign(chunk, chunk.frameAt(z, u), {
    x0: -0.42,
    x1: 0.42,
    y0: 2.45,
    y1: 3.35,
    face: board,
    border: white,
    inset: 0.05,
    stroke: 0.035,
    pole: { r: 0.055, top: 3.3 },
  })
  face.arrow([0, ROUND_H], 0.62, 0.13, 'U', white)
}

/** m on the direction sign: its middle, the height of its cross arm, half the width of a line */
const MIDDLE = -4
const ARM = 6.6
const LINE = 0.085
/** Whoever comes the other way sees it before the sky, with its ribs. */
const BACK = mulc(steel, 0.45)

/**
 * The panel hangs to the left of its pole, over the road: with the pole at u 6.25 it covers -1.15
 * to 5.65. `MIDDLE` is the middle of x0 and x1 and has to follow them.
 */
export function drawGuide(chunk: Chunk, sign: RoadsideKinds['guide']): void {
  const { road, cross, crossL } = sign
  const F = chunk.frameAt(sign.z, sign.u)
  const face = postSign(chunk, F, {
    x0: -7.4,
    x1: -0.6,
    y0: 5.2,
    y1: 8.5,
    z: 0.18,
    face: board,
    faceInset: 0.03,
    border: white,
    inset: 0.12,
    stroke: 0.06,
    borderDz: 0.005,
    pole: { r: 0.16, r1: 0.12, z: 0, top: 8.8, clamps: false },
    bars: [
      [-7.2, 0, 8, 8.17, -0.08, 0.06],
      [-7.2, 0, 5.55, 5.72, -0.08, 0.06],
    ],
    back: [{ z0: 0.06, z1: 0.16, col: BACK }],
  })
  ways(face, sign)
  // Two names are shown only if the street is called differently to the left; otherwise one wide
  // shield carries `cross`.
  const two = !!crossL && crossL !== cross
  if (two) {
    // With its points a shield is 1.7 + 2 * 0.26 = 2.22 m wide, and the middles are 2.5 m apart,
    // so 0.28 m of the arm shows between them.
    for (const side of [-1, 1]) shield(face, MIDDLE + side * 1.25, 1.7, 0.7, 0.12)
  } else shield(face, MIDDLE, 2.55, 0.75, 0.12)
  if (road) face.label(road, [MIDDLE - 1.4, MIDDLE + 1.4], [7.62, 8.25], white, 0.025)

  // Closed ways keep their arrow and get a no-entry disc on top, at 0.21 before the board's 0.18.
  if (sign.wL) noEntryFace(chunk.T, F, [MIDDLE - 2.55, ARM], 0.3, 0.21)
  if (sign.wR) noEntryFace(chunk.T, F, [MIDDLE + 2.55, ARM], 0.3, 0.21)
  if (sign.wS) noEntryFace(chunk.T, F, [MIDDLE, 7.3], 0.3, 0.21)

  // `half` and `tall` are half sizes around the arm: 0.27 gives letters from 6.33 to 6.87 m,
  // inside the 0.75 m high shield.
  const name = (word: string, x: number, half: number, tall: number) =>
    face.label(word, [x - half, x + half], [ARM - tall, ARM + tall], white, 0.025)
  if (two) {
    name(crossL, MIDDLE - 1.25, 0.75, 0.24)
    name(cross, MIDDLE + 1.25, 0.75, 0.24)
  } else name(cross, MIDDLE, 1.16, 0.27)
}

/** The white arrow with up to three heads. */
function ways(face: SignFace, { road, noL, noR }: RoadsideKinds['guide']): void {
  // Less than the shields' offsets, so that they cover the arm where the names stand.
  const dz = 0.01
  // On a side without a road the arm ends flush with the shaft's edge: with `noL` it runs from
  // -4.085 to -1.35.
  face.rect([MIDDLE - (noL ? LINE : 2.65), MIDDLE + (noR ? LINE : 2.65)], [ARM - LINE, ARM + LINE], white, dz)
  face.rect([MIDDLE - LINE, MIDDLE + LINE], [5.6, road ? 7.3 : ARM + LINE], white, dz)
  const head = (...corners: [number, number][]) => face.outline(corners, white, dz)
  // The bases of the heads lie 2.45 m out and the arm reaches 2.65 m, so the two overlap and leave
  // no gap.
  const [left, right] = [MIDDLE - 2.45, MIDDLE + 2.45]
  if (!noL) head([left - 0.5, ARM], [left, ARM - 0.32], [left, ARM + 0.32])
  if (!noR) head([right + 0.5, ARM], [right, ARM - 0.32], [right, ARM + 0.32])
  if (road) head([MIDDLE, 7.55], [MIDDLE - 0.32, 7.1], [MIDDLE + 0.32, 7.1])
}

/** A blue field with pointed ends and a white rim. */
function shield(face: SignFace, x: number, w: number, h: number, rim: number): void {
  const outline = (a: number, b: number, color: typeof white, dz: number) =>
    face.outline(
      [
        [x - a / 2 - 0.26, ARM],
        [x - a / 2, ARM - b / 2],
        [x + a / 2, ARM - b / 2],
        [x + a / 2 + 0.26, ARM],
        [x + a / 2, ARM + b / 2],
        [x - a / 2, ARM + b / 2],
      ],
      color,
      dz,
    )
  outline(w, h, white, 0.015)
  // Painted over the white and smaller by `rim` in all, so half of it, 0.06 m, stays white above
  // and below.
  outline(w - rim, h - rim, board, 0.02)
}
