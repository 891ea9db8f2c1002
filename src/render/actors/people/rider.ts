// The parts of a delivery rider. Five bones bend his sleeves: the body's, then upper arm and forearm on his right (-x) and
// on his left. His legs are stiff parts on joints.
import { BufferAttribute, type BufferGeometry } from 'three'
import { Buf, drawn, ID, lin, type Vec3 } from '../../geometry'
import { colors } from '../../look/colors'
import { ring } from './head'
import { deliveryHelmetVisorGeometry } from './helmet'
import { ORANGE, SKIN } from './look'
import { type DrawnPerson, drawPerson } from './person'
import { handGeometry, LEG, shoeGeometry } from './street-walker'
import { drawPersonSurface, minus, personSurface, reversed } from './surface'
import { elbow, personTorso, personWrist, shoulder } from './torso'
import { deliveryUniformLabelGeometry } from './uniform'

const forearm = Math.hypot(...minus(personWrist(1), elbow(1)))

/** The left arm at rest, and lengths along it; `grip` reaches from the elbow into the palm. */
export const deliveryRiderRig = Object.freeze({
  shoulder: shoulder(1),
  elbow: elbow(1),
  wrist: personWrist(1),
  upperArm: Math.hypot(...minus(elbow(1), shoulder(1))),
  forearm,
  grip: forearm + 0.04,
})

const TROUSERS = lin('#252a32')

/** How each ring of a sleeve follows body, upper arm and forearm; those below follow the forearm alone. */
// biome-ignore format: from the seam down to the elbow
const SLEEVE = [[0.45, 0.55, 0], [0, 1, 0], [0, 1, 0], [0, 1, 0], [0, 0.75, 0.25], [0, 0.5, 0.5]]
const ON_FOREARM = [0, 0, 1]

/** For somebody who stands in a sweater with sleeves. */
function deliverySkinnedGeometry(B: Buf, { torso, personHands }: DrawnPerson): BufferGeometry {
  const bones = new Uint16Array(B.nv * 4)
  const weights = new Float32Array(B.nv * 4).map((_, i) => (i % 4 ? 0 : 1))
  function bind(vertex: number, side: number, shares: number[]): void {
    bones.set(side < 0 ? [0, 1, 2] : [0, 3, 4], 4 * vertex)
    weights.set(shares, 4 * vertex)
  }
  const { faces, deliverySkin } = personTorso({ outfit: 'sweater' })
  faces.flat().forEach((point, i) => {
    const sleeve = deliverySkin.get(point)
    if (sleeve) bind(torso + i, sleeve.side, SLEEVE[sleeve.row] ?? ON_FOREARM)
  })
  for (const { start, end, side } of personHands) for (let i = start; i < end; i++) bind(i, side, ON_FOREARM)
  return B.geom()!
    .setAttribute('skinIndex', new BufferAttribute(bones, 4))
    .setAttribute('skinWeight', new BufferAttribute(weights, 4))
}

/** From rows of depth below the joint, half width and half depth. The stripe runs down its +x side. */
function trouserTube(...rows: Vec3[]): BufferGeometry {
  const grid = rows.map(([depth, rx, rz]) => ring(12, (a): Vec3 => [Math.sin(a) * rx, -depth, Math.cos(a) * rz]))
  const isStripe = (point: number) => point % 12 >= 2 && point % 12 <= 4
  return drawn(B =>
    drawPersonSurface(B, ID, reversed(personSurface(grid)), TROUSERS, face =>
      face.every(isStripe) ? ORANGE : TROUSERS,
    ),
  )
}

export function riderGeometry() {
  const B = new Buf('b')
  const person = drawPerson(B, ID, {
    shirt: lin('#272c34'),
    pants: TROUSERS,
    hair: colors.hair,
    skin: SKIN,
    outfit: 'sweater',
    bodyOnly: true,
    articulatedSleeves: true,
    deliveryHelmet: true,
    deliveryUniform: true,
  })
  return {
    body: deliverySkinnedGeometry(B, person),
    thigh: trouserTube([0, 0.076, 0.078], [0.1, 0.082, 0.08], [0.33, 0.076, 0.074], [LEG.thigh, 0.066, 0.068]),
    shin: trouserTube([0, 0.066, 0.068], [0.1, 0.064, 0.067], [0.32, 0.055, 0.058], [LEG.shin, 0.048, 0.051]),
    shoe: shoeGeometry(),
    hand: handGeometry(lin('#55606a')),
    visor: deliveryHelmetVisorGeometry(),
    uniformLabel: deliveryUniformLabelGeometry(),
  }
}
