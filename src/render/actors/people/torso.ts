// The torso with its sleeves: one surface, so that the light runs smoothly from the chest into the arms.
import { memo } from '../../../core/memo'
import { mixc as between, unit, type Vec3 } from '../../geometry'
import type { PersonLook, Pose } from './look'
import { around, cross, minus, type PersonSurface, personSurface, simpler, withNormals } from './surface'

export interface Torso extends PersonSurface {
  /** the part without sleeves, on which pockets and straps lie */
  cloth: PersonSurface
  /** the ends of the sleeves */
  cuff: ReadonlySet<number>
  /** for each point of a sleeve: which one, and its ring from the seam down */
  deliverySkin: ReadonlyMap<number, { side: Side; row: number }>
}

type Side = -1 | 1

/** height, half the width, z of the front and of the back, from the hem up */
const ROWS = [
  [0.894, 0.181, 0.12, -0.13],
  [0.914, 0.181, 0.12, -0.13],
  [0.964, 0.177, 0.127, -0.127],
  [1.045, 0.165, 0.129, -0.113],
  [1.12, 0.163, 0.127, -0.108],
  [1.19, 0.174, 0.135, -0.109],
  [1.242, 0.181, 0.139, -0.114],
  [1.308, 0.195, 0.137, -0.117],
  [1.376, 0.207, 0.128, -0.112],
  [1.435, 0.202, 0.108, -0.103],
  [1.455, 0.165, 0.085, -0.074],
  [1.469, 0.112, 0.06, -0.058],
  [1.477, 0.07, 0.047, -0.043],
  [1.482, 0.054, 0.043, -0.041],
]
/** points in a row */
const N = 20
/** Points below this number bound the hem. */
export const HEM = 2 * N

const ease = (outfit: PersonLook['outfit'], row: number): number =>
  outfit === 'hoodie' && row < 8 ? 0.01 : outfit === 'sweater' && row < 6 ? 0.004 : 0

const body = memo((outfit: PersonLook['outfit']): PersonSurface => {
  const rings = ROWS.map(([y, half, front, back], row) => {
    const loose = ease(outfit, row)
    const depth = (front - back + loose) / 2
    // The line of the shoulders falls towards the sides.
    const drop = row > 11 ? 0.003 : row > 8 ? 0.006 : 0
    return Array.from({ length: N }, (_, i): Vec3 => {
      const [s, c] = [Math.sin((i * 2 * Math.PI) / N), Math.cos((i * 2 * Math.PI) / N)]
      const z = c > 0 ? c ** 0.72 : -((-c) ** 0.65)
      return [s * (half + loose), y - drop * s * s, (front + back) / 2 + depth * z]
    })
  })
  return personSurface(rings)
})

export const shoulder = (side: Side): Vec3 => [0.22 * side, 1.366, -0.003]
export const elbow = (side: Side): Vec3 => [0.25 * side, 1.082, 0.018]

/** The right hand holds the phone before the chest, or stands off a little before it waves. */
export function personWrist(side: Side, pose: Pose = 'stand'): Vec3 {
  if (side < 0 && pose === 'phone') return [-0.14, 1.22, 0.25]
  if (side < 0 && pose === 'wave') return [-0.325, 0.832, 0.07]
  return [0.293 * side, 0.832, 0.044]
}

/** The first column and the rows of the torso where a sleeve begins, and as many columns and rows as it takes. */
const ARMHOLE = { right: 13, left: 3, columns: 4, from: 6, to: 9 }

const firstColumn = (side: Side): number => (side < 0 ? ARMHOLE.right : ARMHOLE.left)

/** Points around an armhole. */
function boundary(side: Side): number[] {
  const { columns, from, to } = ARMHOLE
  const lo = firstColumn(side)
  const hi = lo + columns
  const points: number[] = []
  for (let i = lo; i < hi; i++) points.push(from * N + i)
  for (let row = from; row < to; row++) points.push(row * N + hi)
  for (let i = hi; i > lo; i--) points.push(to * N + i)
  for (let row = to; row > from; row--) points.push(row * N + lo)
  return points
}

/** Whether a face of the torso makes way for a sleeve. */
function isHole([first]: readonly number[]): boolean {
  const { columns, from, to } = ARMHOLE
  const row = Math.floor(first / N)
  const column = first % N
  const isIn = (side: Side) => column >= firstColumn(side) && column < firstColumn(side) + columns
  return row >= from && row < to && (isIn(-1) || isIn(1))
}

function torso(outfit: PersonLook['outfit'], pose: Pose, far: boolean): Torso {
  const plain = body(outfit)
  const p = [...plain.p]
  const w: number[] = p.map(() => 0)
  const faces = plain.faces.filter(face => !isHole(face))
  const clothFaces = [...faces]
  const cuff = new Set<number>()
  const deliverySkin = new Map<number, { side: Side; row: number }>()
  /** From afar every second column is enough, and a sleeve keeps the columns of its armhole. */
  const kept = p.map((_, i) => (far && i % 2 === 0 ? (i % N ? i - 1 : i + N - 1) : i))
  for (const side of [-1, 1] as const) {
    const [top, middle, end] = [shoulder(side), elbow(side), personWrist(side, pose)]
    const upper = across(top, middle, side)
    const lower = across(middle, end, side)
    const joint = across(top, end, side)
    const sections: [Vec3, number, [Vec3, Vec3]][] = [
      [top, 0.055, upper],
      [top, 0.055, upper],
      [between(top, middle, 0.14), 0.057, upper],
      [between(top, middle, 0.52), 0.056, upper],
      [between(top, middle, 0.92), 0.051, joint],
      [middle, 0.049, joint],
      [between(middle, end, 0.6), 0.045, lower],
      [between(middle, end, 0.92), 0.0425, lower],
      [end, 0.04, lower],
    ]
    const hole = boundary(side)
    const centre = hole.reduce<Vec3>((sum, i) => [0, 1, 2].map(k => sum[k] + p[i][k] / hole.length) as never, [0, 0, 0])
    const phases = hole.map(i => Math.atan2(side * (p[i][2] - centre[2]), p[i][1] - centre[1]))
    let previous = hole
    const keptInHole = hole.map(i => hole.indexOf(kept[i]))
    sections.forEach(([at, radius, [u, v]], row) => {
      kept.push(...keptInHole.map(i => p.length + i))
      const ring = phases.map((phase, i) => {
        const target = around(at, u, v, phase, radius)
        const rise = Math.max(0, Math.cos(phase))
        // The first ring is the seam, half way between the armhole and the sleeve.
        const [x, y, z] = row ? target : between(p[hole[i]], target, 0.48)
        if (row > 6) cuff.add(p.length)
        deliverySkin.set(p.length, { side, row })
        w.push(side > 0 ? 0 : row ? 1 : 0.32 + 0.16 * rise)
        return p.push([x, row ? y : y + 0.008 * rise, z]) - 1
      })
      ring.forEach((point, i) => {
        const k = (i + 1) % ring.length
        faces.push([previous[i], previous[k], ring[k]], [previous[i], ring[k], point])
      })
      previous = ring
    })
    for (let i = 1; i < previous.length - 1; i++) faces.push([previous[0], previous[i], previous[i + 1]])
  }
  const whole = withNormals({ p, faces: simpler(faces, i => kept[i]), w })
  // Pockets and straps are cut out once for all poses.
  const cloth =
    pose === 'stand' ? { ...whole, faces: simpler(clothFaces, i => kept[i]) } : personTorso({ outfit, far }).cloth
  return { ...whole, cuff, deliverySkin, cloth }
}

/** Two directions across a stretch of an arm: outwards, and around it. */
function across(a: Vec3, b: Vec3, side: Side): [Vec3, Vec3] {
  const d = unit(minus(b, a))
  const u = unit([side - side * d[0] * d[0], -side * d[0] * d[1], -side * d[0] * d[2]])
  return [u, cross(d, u)]
}

function sleeveless(outfit: PersonLook['outfit']): Torso {
  const plain = body(outfit)
  return { ...plain, cloth: plain, cuff: new Set(), deliverySkin: new Map() }
}

const torsos = new Map<string, Torso>()

export function personTorso(look: Partial<PersonLook>): Torso {
  const { outfit = 'jacket', pose = 'stand', far = false } = look
  const hasSleeves = !look.bodyOnly || !!look.articulatedSleeves
  const key = `${outfit}:${pose}:${far}:${hasSleeves}`
  let made = torsos.get(key)
  if (!made) {
    made = hasSleeves ? torso(outfit, pose, far) : sleeveless(outfit)
    torsos.set(key, made)
  }
  return made
}
