// Head, face and hair.

import { once } from '../../../core/memo'
import { type Buf, type Frame, fp, fz, lin, mixc, type Rgb, type Vec3 } from '../../geometry'
import { cyl, ico } from '../../shapes'
import { fan } from './limbs'
import { CREAM, INK, type PersonLook } from './look'
import { drawPersonSurface, halved, type PersonSurface, personSurface, withNormals } from './surface'

/** height, half the width, z of the front and of the back */
export type HeadRow = readonly [y: number, half: number, front: number, back: number]

/** From the chin to the crown. */
const PERSON_HEAD_ROWS: readonly HeadRow[] = [
  [1.506, 0.025, 0.05, -0.012],
  [1.525, 0.052, 0.076, -0.045],
  [1.55, 0.073, 0.085, -0.07],
  [1.588, 0.091, 0.092, -0.099],
  [1.622, 0.087, 0.087, -0.111],
  [1.644, 0.088, 0.093, -0.116],
  [1.674, 0.084, 0.089, -0.118],
  [1.7, 0.071, 0.066, -0.112],
  [1.722, 0.046, 0.026, -0.091],
  [1.731, 0.026, -0.003, -0.068],
  [1.736, 0.003, -0.025, -0.031],
]

/**
 * Angle 0 comes first and the full turn isn't repeated at the end: four points lie at 0, a
 * quarter, a half and three quarters.
 */
export const ring = <T>(n: number, point: (angle: number) => T): T[] =>
  Array.from({ length: n }, (_, i) => point((i * 2 * Math.PI) / n))

/**
 * Between two rows of the table the measures are interpolated: 1.6 lies 0.35 of the way from 1.588
 * to 1.622, so half the width is 0.0896. Below the chin or above the crown the nearest end's
 * measures hold, but the row still carries the height that was asked for.
 */
function personHeadRow(y: number): HeadRow {
  const found = PERSON_HEAD_ROWS.findIndex(([height], j) => j > 0 && y <= height)
  const j = found < 0 ? PERSON_HEAD_ROWS.length - 1 : found
  const [a, b] = [PERSON_HEAD_ROWS[j - 1], PERSON_HEAD_ROWS[j]]
  const t = Math.min(1, Math.max(0, (y - a[0]) / (b[0] - a[0])))
  return [y, ...([1, 2, 3].map(k => a[k] + (b[k] - a[k]) * t) as [number, number, number])]
}

const middle = ([, , front, back]: HeadRow): number => (front + back) / 2
/**
 * Half the way from front to back, so that the middle plus this is the front again.
 */
const depth = ([, , front, back]: HeadRow): number => (front - back) / 2
/** A face is fuller than an ellipse. */
const fullness = (c: number): number => (c > 0 ? c ** 0.65 : c)

/** Angle 0 is the front, a quarter turn the person's left. */
export const personHeadRing = (row: HeadRow, angle: number): Vec3 => [
  Math.sin(angle) * row[1],
  row[0],
  middle(row) + depth(row) * fullness(Math.cos(angle)),
]

/** A point on the front of the head. */
function onFace(x: number, y: number, lift: number): Vec3 {
  const row = personHeadRow(y)
  // The cosine of the angle whose sine is x / half, so the point lies on the same curve as
  // `personHeadRing`. An x beyond the head's width would give a negative root; it ends at the
  // middle's z instead.
  const c = Math.sqrt(Math.max(0, 1 - (x / row[1]) ** 2))
  return [x, y, middle(row) + depth(row) * fullness(c) + lift]
}

/** points around a head */
const AROUND = 16
const head = once(() => personSurface(PERSON_HEAD_ROWS.map(row => ring(AROUND, a => personHeadRing(row, a)))))
const farHead = once(() => halved(head(), AROUND))

/** height, distance from the middle, half width and depth */
const EAR = [
  [1.576, 0.093, 0.001, 0.002],
  [1.585, 0.1, 0.009, 0.012],
  [1.614, 0.1, 0.01, 0.013],
  [1.631, 0.091, 0.001, 0.002],
]

/**
 * Only the centre changes sides. Mirroring the whole ring would reverse its turn, and with it the
 * way the triangles face.
 */
const ears = once(() =>
  [-1, 1].map(side =>
    personSurface(
      EAR.map(([y, x, rx, rz]) => ring(6, a => [side * x + Math.sin(a) * rx, y, Math.cos(a) * rz - 0.012] as Vec3)),
    ),
  ),
)

/** height, width, and how far the five points across lie before the face */
const NOSE = [
  [1.58, 0.014, 0.001, 0.006, 0.009, 0.006, 0.001],
  [1.59, 0.013, 0.001, 0.021, 0.025, 0.021, 0.001],
  [1.615, 0.01, 0.001, 0.011, 0.013, 0.011, 0.001],
  [1.639, 0.006, 0.0005, 0.001, 0.0015, 0.001, 0.0005],
]

const nose = once(() =>
  personSurface(
    NOSE.map(([y, width, ...lifts]) => lifts.map((lift, i) => onFace(((i - 2) * width) / 2, y, lift))),
    false,
    false,
  ),
)

const childNose = once(() => {
  const { p, faces } = nose()
  // What a point stood out from the face is measured, shrunk and laid on the face at its new
  // place: the tip goes from 1.59 to about 1.595, and from 0.025 before the face to 0.016. The
  // adult's nose is shared and stays as it is.
  const smaller = p.map(([x, y, z]) => onFace(0.78 * x, 1.605 + (y - 1.605) * 0.65, 0.65 * (z - onFace(x, y, 0)[2])))
  return withNormals({ p: smaller, faces })
})

const LIP = lin('#805b50')

export function drawHead(B: Buf, F: Frame, look: PersonLook): void {
  const { skin, hair, child, far } = look
  cyl(B, F, 0, 1.465, -0.005, 0.043, 0.046, 0.065, 8, skin, null, true)
  for (const surface of [far ? farHead() : head(), ...ears(), child ? childNose() : nose()])
    drawPersonSurface(B, F, surface, skin)

  const front = fz(F, 1)
  const face = (x: number, y: number, lift: number) => fp(F, ...onFace(x, y, lift))
  // Each corner is laid on the curved face by itself, so a mark bends with the head. Marks that
  // overlap need different lifts, as the iris has over the white.
  const eye = (x: number, lift: number, rx: number, ry: number, color: Rgb) =>
    fan(
      B,
      ring(6, a => face(x + Math.cos(a) * rx, 1.622 + Math.sin(a) * ry, lift)),
      front,
      color,
    )
  // Its lower edge runs from the first point to the second, and `height` goes upwards. Callers go
  // from smaller to larger x, which keeps the quads turned alike.
  const line = (x0: number, y0: number, x1: number, y1: number, height: number, lift: number, color: Rgb) =>
    B.quad(
      face(x0, y0, lift),
      face(x1, y1, lift),
      face(x1, y1 + height, lift),
      face(x0, y0 + height, lift),
      front,
      color,
    )
  const brow = mixc(skin, hair, 0.78)
  for (const e of [-1, 1]) {
    const x = e * 0.035
    eye(x, 0.0015, 0.014, child ? 0.0075 : 0.0048, mixc(skin, CREAM, 0.65))
    eye(x, 0.0025, 0.0047, child ? 0.0065 : 0.0043, INK)
    // With `e` the slant is mirrored: the inner end of each brow lies at 1.643, the outer at
    // 1.641.
    line(x - 0.017, 1.642 + e * 0.001, x, 1.642, 0.0035, 0.0025, brow)
    line(x, 1.642, x + 0.017, 1.642 - e * 0.001, 0.0035, 0.0025, brow)
  }
  const lips = mixc(skin, LIP, 0.48)
  // The corners of the mouth lie above its middle, by 4 mm on a child and 1 mm on an adult.
  const [half, corner, low] = child ? [0.019, 1.566, 1.562] : [0.023, 1.561, 1.56]
  line(-half, corner, 0, low, 0.003, 0.0015, lips)
  line(0, low, half, corner, 0.003, 0.0015, lips)
  // Hair comes after the head: `distant` keeps the last of the triangles that fall together, and
  // would otherwise show skin.
  drawHair(B, F, look)
}

/** From the hairline up: three stages on the way to where all hair is alike, then heights. */
const HAIR_STAGES = [0, 0.3, 0.65, 1.7, 1.722, 1.736]

function hairOf(thickness: number): PersonSurface {
  // Stages up to 1 are shares of the way from the hairline to 1.7, larger ones heights in
  // themselves. At the back, where the line is 1.541, stage 0.65 gives 1.644.
  const height = (stage: number, line: number): number => {
    if (stage > 1) return stage
    // Behind the ears it holds on to the widest part of the skull.
    return stage === 0.3 ? Math.max(1.588, line + 0.002) : line + (1.7 - line) * stage
  }
  return personSurface(
    HAIR_STAGES.map(stage =>
      ring(AROUND, a => {
        const c = Math.cos(a)
        // 1.683 above the forehead, 1.541 at the nape; the sine makes the front a little higher on
        // the person's left.
        const line = c > 0 ? 1.621 + 0.062 * c + 0.006 * Math.sin(a) : 1.621 + 0.08 * c
        const row = personHeadRow(height(stage, line))
        const [x, y, z] = personHeadRing(row, a)
        // The thickness grows from nothing at the hairline to its full value from 1.7 upwards, so
        // the edge doesn't float above the skin.
        return [1.045 * x, y + Math.min(stage, 1) * thickness, middle(row) + 1.045 * (z - middle(row))] as Vec3
      }),
    ),
    true,
    true,
    false,
  )
}

const HAIR = { short: once(() => hairOf(0.007)), crop: once(() => hairOf(0.0045)) }
const FAR_HAIR = { short: once(() => halved(HAIR.short(), AROUND)), crop: once(() => halved(HAIR.crop(), AROUND)) }

/** A curtain around the back and the sides. */
const longHair = once(() =>
  personSurface(
    [0, 0.48, 1].map(t => {
      // The gap around the face, in radians to either side of the front: 0.5 at the lower edge,
      // 0.95 at the upper, which lies above the hairline and so leaves no bare strip.
      const opening = 0.5 + 0.45 * t
      return Array.from({ length: 11 }, (_, i): Vec3 => {
        const a = opening + (i * (2 * Math.PI - 2 * opening)) / 10
        const width = 0.009 * t
        return [
          Math.sin(a) * (0.09 + width),
          1.438 + 0.02 * Math.sin(a) ** 2 + 0.223 * t,
          Math.cos(a) * (0.101 + width) - 0.023,
        ]
      })
    }),
    false,
    false,
  ),
)

/**
 * Wide and high enough to clear the hair: short hair ends at 1.743, this at 1.769.
 */
const CAP: readonly HeadRow[] = [
  [1.7, 0.096, 0.098, -0.132],
  [1.73, 0.087, 0.081, -0.125],
  [1.756, 0.055, 0.038, -0.099],
  [1.769, 0.004, -0.025, -0.033],
]

export const cap = once(() =>
  personSurface(
    CAP.map(row => ring(16, a => personHeadRing(row, a))),
    true,
    true,
    false,
  ),
)

function drawHair(B: Buf, F: Frame, { hair, hairStyle = 'short', longHair: isLong, ponytail, far }: PersonLook): void {
  // Long hair and a ponytail are added to this layer and don't replace it; `far` leaves both
  // unchanged.
  drawPersonSurface(B, F, (far ? FAR_HAIR : HAIR)[hairStyle](), hair)
  if (isLong) drawPersonSurface(B, F, longHair(), hair)
  if (ponytail) ico(B, F, 0, 1.625, -0.158, 0.04, 0.108, 0.045, hair)
}
