// People whose limbs swing: every part is a geometry of its own, and a limb hangs down from its joint at the origin.
import type { BufferGeometry } from 'three'
import { Buf, drawn, ID, lin, type Rgb, WHITE } from '../../geometry'
import { box, cyl, ico } from '../../shapes'
import { personLimb } from './limbs'
import { CREAM, SHOE, SKIN } from './look'
import { drawPerson } from './person'

/** m */
export const deliveryPersonRig = Object.freeze({ shoulderX: 0.205, shoulderY: 1.39, upperArm: 0.29, forearm: 0.27 })
export const LEG = Object.freeze({ hipX: 0.093, hipY: 0.92, thigh: 0.44, shin: 0.41 })

/** depth of a chest by its width */
const FLAT = 0.72

const limb = (length: number, r0: number, r1: number, color: Rgb): BufferGeometry =>
  drawn(B => personLimb(B, ID, [0, 0, 0], [0, -length, 0], r0, r1, color, 'b'))

export const handGeometry = (color: Rgb): BufferGeometry => limb(0.08, 0.031, 0.025, color)
export const shoeGeometry = (): BufferGeometry => drawn(B => box(B, ID, -0.055, 0.055, -0.065, 0, -0.05, 0.16, SHOE))

/** Clothes are white: each walker gives them his own colours. */
export function streetWalkerGeometry() {
  const look = { shirt: WHITE, pants: WHITE, skin: SKIN, bodyOnly: true }
  const shirt = new Buf('b')
  return {
    bodyA: drawn(B => drawPerson(B, ID, { ...look, hair: lin('#25221f') }, shirt)),
    bodyB: drawn(B => drawPerson(B, ID, { ...look, hair: lin('#2f2925'), longHair: true }, new Buf('b'))),
    shirt: shirt.geom()!,
    upperArm: limb(deliveryPersonRig.upperArm, 0.058, 0.05, WHITE),
    forearm: limb(deliveryPersonRig.forearm, 0.048, 0.033, WHITE),
    hand: handGeometry(SKIN),
    thigh: limb(LEG.thigh, 0.074, 0.065, WHITE),
    shin: limb(LEG.shin, 0.06, 0.043, WHITE),
    shoe: shoeGeometry(),
    lowBody: drawn(B => {
      cyl(B, ID, 0, 1.43, 0, 0.045, 0.045, 0.09, 6, SKIN)
      ico(B, ID, 0, 1.6, 0.005, 0.086, 0.112, 0.096, SKIN)
      ico(B, ID, 0, 1.645, -0.014, 0.093, 0.088, 0.1, lin('#2a2522'))
      // The shirt in the jacket's opening: without it a dark chest would light up as he comes near.
      B.quad([-0.034, 0.895, 0.115], [0.034, 0.895, 0.115], [0.05, 1.45, 0.14], [-0.05, 1.45, 0.14], [0, 0, 1], CREAM)
    }),
    lowShirt: drawn(B => cyl(B, ID, 0, 0.88, 0, 0.15, 0.185, 0.57, 8, WHITE, null, true)).scale(1, 1, FLAT),
  }
}
