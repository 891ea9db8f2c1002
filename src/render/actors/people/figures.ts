// People who stand as they are: the geometries are new, and belong to whoever asks for them.
import type { BufferGeometry } from 'three'
import { clamp } from '../../../core/math'
import type { Sex } from '../../../taxi/types'
import { Buf, ID, type Rgb } from '../../geometry'
import { appearanceColors } from './look'
import { drawPerson } from './person'
import type { WaitingLook } from './waiting-looks'

export function waitingGeometry(look: WaitingLook<Rgb>): BufferGeometry {
  const B = new Buf('b')
  drawPerson(B, ID, look)
  return B.geom()!.scale(look.w, look.h, look.w)
}

/** Someone who waits beside a regular passenger. */
export const companionGeometry = (look: WaitingLook<string>): BufferGeometry => waitingGeometry(appearanceColors(look))

export const travelCompanionGeometry = (): BufferGeometry =>
  companionGeometry({
    shirt: '#63998f',
    pants: '#eee4d2',
    hair: '#302621',
    skin: '#dfb99b',
    outfit: 'sweater',
    longHair: true,
    bag: 'tote',
    bagColor: '#ad744f',
    w: 0.94,
    h: 0.97,
  })

/** The child that a passenger brings. */
export function childGeometry(sex: Sex): BufferGeometry {
  const isGirl = sex === 'female'
  const B = new Buf('b')
  const look = appearanceColors({
    shirt: isGirl ? '#d49a55' : '#70999b',
    pants: '#4b5867',
    hair: '#302823',
    skin: '#e3bda0',
    outfit: 'hoodie',
    hairStyle: 'crop',
    ponytail: isGirl,
    child: true,
  })
  drawPerson(B, ID, look)
  for (let i = 0; i < B.nv * 3; i += 3) reshape(B.p, B.n, i)
  return B.geom()!
}

/** Where a child's proportions change, m up an adult. */
const HIP = 0.9
const NECK = 1.47
/** The body is narrower than an adult's, and widens into the head. */
const WIDTH = { body: 0.64, head: 0.3, from: 1.39, over: 0.13 }

/** Short legs and a small body below a head that is almost an adult's; the normals stay soft. */
function reshape(p: Float32Array, n: Float32Array, i: number): void {
  const [x, y, z] = p.subarray(i, i + 3)
  const t = clamp((y - WIDTH.from) / WIDTH.over, 0, 1)
  const width = WIDTH.body + WIDTH.head * t
  const slope = t > 0 && t < 1 ? WIDTH.head / WIDTH.over : 0
  const stretch = y <= HIP ? 0.55 : y <= NECK ? 0.72 : 0.9
  const height = y <= HIP ? 0.55 * y : y <= NECK ? 0.495 + 0.72 * (y - HIP) : 0.9054 + 0.9 * (y - NECK)
  p.set([x * width, height, z * width], i)

  const [nx, nz] = [n[i] / width, n[i + 2] / width]
  const ny = (n[i + 1] - slope * (x * nx + z * nz)) / stretch
  const length = Math.hypot(nx, ny, nz) || 1
  n.set([nx / length, ny / length, nz / length], i)
}
