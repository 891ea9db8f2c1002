// What people wear above the waist.

import { once } from '../../../core/memo'
import { type Buf, type Frame, mulc, type Rgb, type Vec3 } from '../../geometry'
import { ico } from '../../shapes'
import { type Polygon, personClothPatch } from './cloth'
import { CREAM, ORANGE, type PersonLook } from './look'
import { drawPersonSurface, personSurface } from './surface'
import { HEM, personTorso } from './torso'
import { deliveryUniformDetails, isUniformPanel } from './uniform'

/** height and half the width of the gap down the front of a jacket */
const OPENING = [
  [0.895, 0.034],
  [0.964, 0.035],
  [1.12, 0.037],
  [1.295, 0.047],
  [1.4, 0.055],
  [1.459, 0.049],
  [1.477, 0.043],
]

/** On each half of a jacket: shape on the person's left, tone of the shirt's colour, and m before the chest. */
const JACKET: readonly [Polygon, number, number][] = [
  // lapel and its fold
  [[0.05, 1.4, 0.11, 1.446, 0.067, 1.481, 0.052, 1.453], 1.09, 0.011],
  [[0.05, 1.4, 0.052, 1.453, 0.043, 1.44], 0.79, 0.012],
  // pocket flap and its shadow
  [[0.075, 1.063, 0.137, 1.079, 0.137, 1.091, 0.075, 1.075], 0.75, 0.006],
  [[0.078, 1.075, 0.136, 1.091, 0.136, 1.103, 0.078, 1.087], 1.07, 0.008],
]

const POCKET: Polygon = [-0.099, 0.964, 0.099, 0.964, 0.095, 1.06, 0.057, 1.111, -0.057, 1.111, -0.095, 1.06]
const CORD: Polygon = [0.029, 1.315, 0.035, 1.315, 0.031, 1.465, 0.025, 1.465]

/** height, half the width, z of the front and of the back */
const COLLAR = [
  [1.464, 0.073, 0.068, -0.061],
  [1.482, 0.051, 0.048, -0.046],
]

const collar = once(() =>
  personSurface(
    COLLAR.map(([y, half, front, back]) =>
      [0, 1, 2, 3, 4, 5, 6, 7].map((i): Vec3 => {
        const [s, c] = [Math.sin((i * Math.PI) / 4), Math.cos((i * Math.PI) / 4)]
        return [s * half, y - 0.006 * s * s, (front + back) / 2 + (c * (front - back)) / 2]
      }),
    ),
    true,
    false,
  ),
)

export const mirrored = (side: number, polygon: Polygon): Polygon =>
  polygon.map((value, i) => (i % 2 ? value : side * value))

/** @param S takes all that has the shirt's colour */
export function drawClothes(B: Buf, S: Buf, F: Frame, look: PersonLook): void {
  const { shirt, outfit = 'jacket' } = look
  const torso = personTorso(look)
  const tone = (k: number): Rgb => mulc(shirt, k)
  const [hem, cuff] = [tone(outfit === 'jacket' ? 0.96 : 0.82), tone(0.82)]
  drawPersonSurface(S, F, torso, shirt, face => {
    if (look.deliveryUniform) return isUniformPanel(torso, face) ? ORANGE : shirt
    if (face.every(i => i < HEM)) return hem
    return face.every(i => torso.cuff.has(i)) ? cuff : shirt
  })
  if (look.deliveryUniform) deliveryUniformDetails(S, F, torso)
  const patch = (buffer: Buf, polygon: Polygon, color: Rgb, lift: number) =>
    personClothPatch(buffer, F, torso.cloth, polygon, color, lift)

  if (outfit === 'jacket') {
    OPENING.slice(1).forEach(([y1, w1], i) => {
      const [y0, w0] = OPENING[i]
      patch(B, [-w0, y0, w0, y0, w1, y1, -w1, y1], CREAM, 0.004)
      const edge = [w0, y0, w0 + 0.006, y0, w1 + 0.006, y1, w1, y1]
      for (const side of [-1, 1]) patch(S, mirrored(side, edge), tone(0.76), 0.006)
    })
    for (const side of [-1, 1]) for (const [shape, k, lift] of JACKET) patch(S, mirrored(side, shape), tone(k), lift)
    return
  }
  drawPersonSurface(S, F, collar(), look.deliveryUniform ? ORANGE : tone(0.78))
  if (outfit === 'sweater') return
  ico(S, F, 0, 1.462, -0.088, 0.111, 0.076, 0.078, tone(0.88))
  patch(S, POCKET, tone(0.91), 0.009)
  for (const side of [-1, 1]) patch(S, mirrored(side, CORD), CREAM, 0.008)
}
