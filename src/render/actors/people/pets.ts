// The dog and the cat that travel with one of the regulars.
import type { BufferGeometry } from 'three'
import { Buf, ID, lin, type Vec3 } from '../../geometry'
import { ico } from '../../shapes'
import { personLimb } from './limbs'

/**
 * Colours are given as strings and turned into linear light here. A limb is closed only at its far
 * end, so its first point belongs inside a blob or at the end of another limb.
 */
const pet = (draw: (blob: Blob, limb: Limb) => void): BufferGeometry => {
  const B = new Buf('b')
  draw(
    ([x, y, z], [rx, ry, rz], color) => ico(B, ID, x, y, z, rx, ry, rz, lin(color)),
    (a, b, r0, r1, color) => personLimb(B, ID, a, b, r0, r1, lin(color), 'b'),
  )
  return B.geom()!
}

type Blob = (centre: Vec3, radii: Vec3, color: string) => void
type Limb = (from: Vec3, to: Vec3, r0: number, r1: number, color: string) => void

const SIDES = [-1, 1]
const BLACK = '#252526'

export const catGeometry = (): BufferGeometry =>
  pet((blob, limb) => {
    const fur = '#f4eee3'
    const dark = '#292b30'
    blob([0, 0.26, 0], [0.14, 0.18, 0.29], fur)
    blob([-0.06, 0.36, -0.06], [0.1, 0.1, 0.16], dark)
    blob([0.06, 0.3, -0.18], [0.09, 0.12, 0.1], dark)
    blob([0, 0.43, 0.22], [0.14, 0.13, 0.13], fur)
    blob([-0.075, 0.47, 0.265], [0.075, 0.08, 0.066], dark)
    for (const s of SIDES) {
      // The tips of the ears, at 0.66, are the cat's highest points, and the height its test
      // expects.
      limb([s * 0.085, 0.5, 0.21], [s * 0.1, 0.66, 0.2], 0.065, 0.003, dark)
      blob([s * 0.05, 0.46, 0.329], [0.016, 0.02, 0.012], '#95b274')
      // The pupil reaches z = 0.344 and the eye 0.341, so it shows in front; at equal depth it
      // would be swallowed.
      blob([s * 0.05, 0.46, 0.339], [0.006, 0.014, 0.005], BLACK)
      for (const z of [-0.16, 0.16]) limb([s * 0.09, 0.25, z], [s * 0.09, 0.035, z + 0.02], 0.04, 0.032, fur)
    }
    blob([0, 0.408, 0.35], [0.023, 0.016, 0.014], '#d59191')
    limb([0, 0.3, -0.24], [0.05, 0.52, -0.4], 0.035, 0.028, dark)
    // The tail's second piece takes up the end and the thickness of the first, 0.028, so the bend
    // has no step. The dog's does the same with 0.09.
    limb([0.05, 0.52, -0.4], [0.13, 0.59, -0.38], 0.028, 0.014, dark)
  })

export const dogGeometry = (): BufferGeometry =>
  pet((blob, limb) => {
    const fur = '#d6a052'
    const cream = '#edc582'
    blob([0, 0.53, 0], [0.25, 0.28, 0.48], fur)
    blob([0, 0.65, 0.3], [0.24, 0.3, 0.24], cream)
    // Its top, 0.83 + 0.23 = 1.06, is the dog's height in the test.
    blob([0, 0.83, 0.42], [0.23, 0.23, 0.24], fur)
    blob([0, 0.74, 0.62], [0.16, 0.12, 0.19], cream)
    blob([0, 0.77, 0.765], [0.075, 0.045, 0.036], BLACK)
    for (const s of SIDES) {
      blob([s * 0.21, 0.75, 0.4], [0.085, 0.24, 0.13], '#a96f32')
      blob([s * 0.1, 0.87, 0.602], [0.026, 0.031, 0.02], BLACK)
      for (const z of [-0.26, 0.26]) {
        limb([s * 0.16, 0.49, z], [s * 0.16, 0.09, z + 0.025], 0.075, 0.06, fur)
        blob([s * 0.16, 0.07, z + 0.07], [0.085, 0.065, 0.12], cream)
      }
    }
    limb([0, 0.57, -0.36], [0.16, 0.65, -0.73], 0.11, 0.09, fur)
    limb([0.16, 0.65, -0.73], [0.3, 0.83, -0.84], 0.09, 0.025, cream)
    // Wider than the chest, 0.255 against 0.24, but shorter from front to back, so it shows at the
    // sides only.
    blob([0, 0.66, 0.29], [0.255, 0.065, 0.19], '#557f77')
  })
