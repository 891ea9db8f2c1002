// The people of the district's shops, and a courier out of uniform.
import { type BufferGeometry, Ray, Vector3 } from 'three'
import { hash31 } from '../../../core/hash'
import { Buf, drawn, ID, lin, mixc, mulc, type Vec3 } from '../../geometry'
import { colors } from '../../look/colors'
import { personClothPatch, rectangle, tapered } from './cloth'
import { mirrored } from './clothes'
import { appearanceColors, CREAM, SKIN } from './look'
import { drawPerson } from './person'
import { deliverySkinnedGeometry } from './rider'
import { limbGeometry } from './street-walker'
import { drawPersonSurface, type PersonSurface, personSurface } from './surface'
import { personTorso } from './torso'

const CLERKS = [
  { shirt: '#e4dac8', skin: '#d8b99d', hair: '#2b2926' },
  { shirt: '#b8c7bc', skin: '#c6a48a', hair: '#2b2926', hairStyle: 'crop' },
  { shirt: '#c3b8a7', skin: '#dfbca1', hair: '#504238' },
  { shirt: '#d9d3c7', skin: '#d9b398', hair: '#2b2926', ponytail: true },
] as const

/** How far forward the cloth lies at a place of the front view. */
function frontOf({ p, faces }: PersonSurface, x: number, y: number): number {
  const ray = new Ray(new Vector3(x, y, 1), new Vector3(0, 0, -1))
  const corner = (i: number) => new Vector3(...p[i])
  return Math.max(
    ...faces.map(([a, b, c]) => ray.intersectTriangle(corner(a), corner(b), corner(c), true, new Vector3())?.z ?? 0),
  )
}

/** It hangs before both legs, and joins the bib. `B` holds what it has to clear. */
function apronSkirt(B: Buf, cloth: PersonSurface): PersonSurface {
  let depth = frontOf(cloth, 0, 0.895)
  for (let i = 0; i < B.nv; i++) {
    const [x, y, z] = B.p.subarray(3 * i, 3 * i + 3)
    if (Math.abs(x) < 0.18 && y >= 0.7 && y <= 0.96) depth = Math.max(depth, z)
  }
  const grid = [0.75, 0.8, 0.894, 0.916, 1.01].map(y => {
    const half = y < 0.894 ? 0.158 : 0.17 - (Math.max(0, y - 0.91) * 0.058) / 0.45
    return Array.from({ length: 9 }, (_, i): Vec3 => {
      const x = half * (i / 4 - 1)
      return [x, y, y < 1.01 ? depth + 0.012 - 0.025 * (x / 0.17) ** 2 : frontOf(cloth, x, y) + 0.01]
    })
  })
  return personSurface(grid, false, false)
}

/** Always the same person for one shop, in an apron of its colour; with the rider's five bones. */
export function clerkGeometry({ id, color }: { id: string; color: string }): BufferGeometry {
  const B = new Buf('b')
  const look = appearanceColors({ ...CLERKS[hash31(id) % CLERKS.length], outfit: 'sweater', pants: '#3d4547' })
  const person = drawPerson(B, ID, look)
  const { cloth } = personTorso(look)
  const apron = lin(color)
  personClothPatch(B, ID, cloth, tapered(0.17, 0.91, 0.112, 1.36), apron, 0.008)
  drawPersonSurface(B, ID, apronSkirt(B, cloth), apron)
  for (const side of [-1, 1]) {
    personClothPatch(B, ID, cloth, mirrored(side, [0.054, 1.34, 0.076, 1.34, 0.099, 1.435, 0.077, 1.435]), apron, 0.009)
  }
  personClothPatch(B, ID, cloth, rectangle(-0.063, 0.063, 1.01, 1.065), mulc(apron, 0.86), 0.012)
  personClothPatch(B, ID, cloth, rectangle(-0.064, 0.064, 1.064, 1.069), mixc(apron, CREAM, 0.45), 0.014)
  return deliverySkinnedGeometry(B, person)
}

/** His limbs hang on the joints of `deliveryPersonRig`. */
export function walkerGeometry() {
  const [shirt, pants] = [lin('#7b9185'), lin('#343b46')]
  const look = { shirt, pants, skin: SKIN, hair: colors.hair, outfit: 'sweater', bodyOnly: true } as const
  return { body: drawn(B => drawPerson(B, ID, look)), ...limbGeometry(shirt, pants) }
}
