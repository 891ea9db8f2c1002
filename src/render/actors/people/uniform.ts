// A rider's jacket: orange panels, reflective stripes, pockets, and the firm's name on his back.
import { type BufferGeometry, type CanvasTexture, MeshLambertMaterial, type Texture } from 'three'
import { type Buf, drawn, type Frame, ID, lin, painted, type Rgb, tex } from '../../geometry'
import { figurePatch } from '../../look/shaders/figure-patch'
import { box } from '../../shapes'
import { paintBoxLabel } from '../ebike/box-label'
import { behind, type Polygon, personBackCloth, personClothPatch, rectangle, tapered } from './cloth'
import { type LoftRow, personLoft } from './limbs'
import { CREAM, ORANGE } from './look'
import type { Face } from './surface'
import { personTorso, type Torso } from './torso'

const BLACK = lin('#1d232b')
const SILVER = lin('#c4d1d4')
const BLUE = lin('#3185a0')

/** The yoke, the flanks, the shoulder caps and the backs of the arms are orange. */
export function isUniformPanel({ p, n, deliverySkin }: Torso, face: Face): boolean {
  const mean = (of: (point: number) => number) => (of(face[0]) + of(face[1]) + of(face[2])) / 3
  // One point on a sleeve is enough to judge the face as part of the sleeve, so faces along the
  // seam count too. He faces +z, hence a mean normal below -0.62 in z picks the backs of the arms.
  if (face.some(i => deliverySkin.has(i))) return mean(i => p[i][1]) > 1.325 || mean(i => n[i][2]) < -0.62
  // The yoke needs all three points at 1.308 m or higher. That is the height of a row of the
  // torso, so the equal sign takes in the faces that stand on it.
  return face.every(i => p[i][1] >= 1.308) || mean(i => Math.abs(p[i][0])) > 0.14
}

/** shape, colour, and m before the jacket */
type Detail = readonly [Polygon, Rgb, number]

/**
 * Front and back share these. Where details overlap, the one with the larger distance covers the
 * other, so whatever lies inside another shape must stand further out.
 */
const AROUND: readonly Detail[] = [
  [tapered(0.218, 1.29, 0.214, 1.47), ORANGE, 0.004],
  [tapered(0.214, 1.274, 0.216, 1.285), SILVER, 0.007],
  [rectangle(-0.21, 0.21, 0.963, 1.001), BLACK, 0.006],
]

/**
 * The three bars begin 0.035 m apart, at 1.089, 1.124 and 1.159 m. The last ends at 1.173, clear
 * of the silver strip at 1.202. His right is -x, so the blue tag is on his left.
 */
const pocket = (x: number): Detail[] => [
  [rectangle(x - 0.058, x + 0.058, 1.061, 1.216), BLACK, 0.006],
  [rectangle(x - 0.055, x + 0.055, 1.202, 1.211), SILVER, 0.01],
  [rectangle(x - 0.042, x + 0.042, 1.349, 1.371), BLACK, 0.008],
  [rectangle(x - 0.032, x + 0.032, 1.355, 1.366), x > 0 ? BLUE : SILVER, 0.01],
  ...[lin('#596670'), BLUE, ORANGE].map(
    (color, k): Detail => [rectangle(x - 0.031, x + 0.031, 1.089 + 0.035 * k, 1.103 + 0.035 * k), color, 0.009],
  ),
]

/**
 * Pockets centred 0.083 m from the middle and 0.058 to each side of that leave 0.025 free on
 * either side of the zip.
 */
const FRONT: readonly Detail[] = [
  ...AROUND,
  ...pocket(-0.083),
  ...pocket(0.083),
  // The zip with its teeth, and a badge
  [rectangle(-0.004, 0.004, 0.901, 1.478), BLACK, 0.013],
  [rectangle(-0.0018, 0.0018, 1.015, 1.473), SILVER, 0.014],
  [rectangle(0.023, 0.068, 0.97, 0.994), lin('#6d777a'), 0.011],
]
const BACK: readonly Detail[] = [...AROUND, [rectangle(-0.036, 0.081, 1.221, 1.249), BLUE, 0.008]]

const POUCH: readonly LoftRow[] = [
  [-0.02, 0.909, -0.164, 0.065, 0.024],
  [-0.02, 0.92, -0.167, 0.072, 0.029],
  [-0.02, 1.018, -0.164, 0.072, 0.028],
  [-0.02, 1.028, -0.163, 0.064, 0.023],
]

export function deliveryUniformDetails(B: Buf, F: Frame, { cloth }: Torso): void {
  for (const detail of FRONT) personClothPatch(B, F, cloth, ...detail)
  for (const detail of BACK) personClothPatch(B, behind(F), personBackCloth(cloth), ...detail)
  // From here on the frame is not turned round: the boxes get behind him by their own negative z.
  personLoft(B, F, POUCH, ORANGE)
  box(B, F, -0.075, 0.032, 1.009, 1.016, -0.197, -0.193, BLACK)
  box(B, F, 0.07, 0.108, 0.936, 1.035, -0.168, -0.139, BLACK)
}

/** half its width, and its lower and upper edge */
const LABEL = { half: 0.154, from: 1.316, to: 1.379 }

export function deliveryUniformLabelGeometry(): BufferGeometry {
  const { half, from, to } = LABEL
  // Above 1.242 m a sweater is no looser than the jacket, so this cloth has the jacket's shape
  // where the label lies.
  const back = personBackCloth(personTorso({ outfit: 'sweater' }).cloth)
  return drawn(B => {
    personClothPatch(B, behind(ID), back, rectangle(-half, half, from, to), CREAM, 0.01)
    // Seen from behind, his left (+x) is on the left, so u runs against x: 0.154 gives 0, the
    // middle 0.5 and -0.154 gives 1. Otherwise the name would read mirrored.
    for (let i = 0; i < B.nv; i++)
      B.uv!.set([(half - B.p[3 * i]) / (2 * half), (B.p[3 * i + 1] - from) / (to - from)], 2 * i)
  }, 't')
}

/** The firm's name; with `includeBox` the word on the box stands below it. */
export const riderLabelTexture = (includeBox = false): CanvasTexture =>
  tex(
    painted(512, includeBox ? 256 : 128, g => {
      Object.assign(g, { font: 'bold 98px sans-serif', textAlign: 'center', textBaseline: 'middle', lineJoin: 'round' })
      Object.assign(g, { lineWidth: 12, strokeStyle: '#20262e', fillStyle: '#f4f5ef' })
      // The outline goes first: the fill then covers its inner half, and 6 of its 12 pixels remain
      // around the letters.
      g.strokeText('Velmora', 256, 66)
      g.fillText('Velmora', 256, 66)
      if (includeBox) paintBoxLabel(g, 512, 128, 128)
    }),
  )

/**
 * The clear pixels around the letters must not write depth, or they could hide what is drawn later
 * behind them.
 */
export const labelMaterial = (map: Texture): MeshLambertMaterial =>
  figurePatch(new MeshLambertMaterial({ map, transparent: true, depthWrite: false }))
