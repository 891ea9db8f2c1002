// The passenger who waves at the kerb and walks to the car. Three bones lift the arm: the rest of the body on the first, and
// a shoulder between it and the arm, for a shoulder that bends at one place loses its shape. Each leg has one more.
import { BufferAttribute, type BufferGeometry } from 'three'
import type { Appearance } from '../../../taxi/passengers/appearance'
import { Buf, ID } from '../../geometry'
import { appearanceColors, type PersonLook } from './look'
import { drawPerson } from './person'

/** Where shoulder and arm turn. */
export const SHOULDER = [-0.205, 1.39, -0.006] as const

/** Where the right leg turns; the left one on the other side. */
export const HIP = [0.088, 0.96, 0] as const
/** m: what lies lower, and no further from the middle than this, belongs to a leg */
const LEG = { top: 0.6, aside: 0.2 }

export interface PassengerFigure {
  body: BufferGeometry
  /** white: it takes the colour of the order */
  shirt: BufferGeometry
  /** breadth and height */
  w: number
  h: number
}

type Figure = Pick<Appearance, 'sex' | 'ageGroup' | 'look'>

const SIZE = {
  female: { young: { w: 0.84, h: 0.95 }, adult: { w: 0.9, h: 0.95 }, elder: { w: 0.9, h: 0.89 } },
  male: { young: { w: 0.94, h: 0.98 }, adult: { w: 1, h: 1 }, elder: { w: 1, h: 0.93 } },
}

const BY_AGE = {
  young: { outfit: 'hoodie', pants: '#3c4e62', hairStyle: 'crop' },
  adult: { outfit: 'jacket', pants: '#343b46', hairStyle: 'short' },
  elder: { outfit: 'sweater', pants: '#575652', hairStyle: 'crop' },
} as const

function lookOf({ sex, ageGroup, look }: Figure): PersonLook<string> {
  const isWoman = sex === 'female'
  const hasLongHair = ageGroup === 'adult' || look === 0
  const hair = ageGroup === 'elder' ? ['#b9bcb3', '#91958d'] : ['#242221', '#49352c']
  return {
    ...BY_AGE[ageGroup],
    shirt: '#fff',
    skin: look ? '#dfb99b' : '#d8b99d',
    hair: hair[look],
    longHair: isWoman && hasLongHair,
    ponytail: isWoman && !hasLongHair,
    pose: 'wave',
  }
}

export function passengerGeometry(figure: Figure): PassengerFigure {
  const body = new Buf('b')
  const shirt = new Buf('b')
  body.personWeight = []
  shirt.personWeight = []
  drawPerson(body, ID, appearanceColors(lookOf(figure)), shirt)
  return { body: skinned(body), shirt: skinned(shirt), ...SIZE[figure.sex][figure.ageGroup] }
}

/** The seam of the sleeve follows the shoulder, and the sleeve the arm. */
function skinned(B: Buf): BufferGeometry {
  const bones = new Uint16Array(B.nv * 4)
  const weights = new Float32Array(B.nv * 4)
  B.personWeight!.forEach((p, i) => {
    bones.set([0, 1, 2, 0], 4 * i)
    weights.set(p < 0.5 ? [1 - 2 * p, 2 * p, 0, 0] : [0, 2 - 2 * p, 2 * p - 1, 0], 4 * i)
  })
  const geometry = B.geom()!
  const { position } = geometry.attributes
  for (let i = 0; i < B.nv; i++) {
    const x = position.getX(i)
    if (position.getY(i) > LEG.top || Math.abs(x) > LEG.aside) continue
    bones[4 * i + 3] = x > 0 ? 3 : 4
    weights.set([0, 0, 0, 1], 4 * i)
  }
  return geometry
    .setAttribute('skinIndex', new BufferAttribute(bones, 4))
    .setAttribute('skinWeight', new BufferAttribute(weights, 4))
}
