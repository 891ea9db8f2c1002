// A rider's hands are gloves around the grips, which turn with the handlebar; his arms reach for their wrists.
// A hand is modelled around the middle of its grip: x outwards along the bar, y up, z forward.
import type { BufferGeometry } from 'three'
import { deliveryConfig } from '../../../delivery/constants'
import { type Buf, drawn, lin, mulc, type Rgb, unit, type Vec3 } from '../../geometry'
import { ring } from '../people/head'
import { ORANGE } from '../people/look'
import { around, cross, minus } from '../people/surface'

/** m from the bike's middle to either axle */
export const HALF_BASE = deliveryConfig.wheelbase / 2
/** The left grip; z counts from the front axle. */
export const GRIP = { x: 0.236, y: 1.235, z: -0.17, r: 0.017 }

/** In the frame of the bike; side 1 is the rider's left. */
export const wrist = (side: number): Vec3 => [side * (GRIP.x - 0.005), GRIP.y + 0.037, HALF_BASE + GRIP.z - 0.099]

const GLOVE = lin('#5b6670')
const BACK = lin('#55606a')
const PALM = lin('#2f3439')
const CUFF = lin('#20242b')
const DEGREE = Math.PI / 180

/** A ring of a tube: across it along `u`, and towards the back of the hand along `v`. */
interface Row {
  centre: Vec3
  u: Vec3
  v: Vec3
  ru: number
  rv: number
  color: Rgb
}

const handRow = (centre: Vec3, tilt: number, ru: number, rv: number, color: Rgb): Row => {
  return { centre, u: [1, 0, 0], v: [0, Math.cos(tilt * DEGREE), Math.sin(tilt * DEGREE)], ru, rv, color }
}

/** From the strap to the knuckles. */
const HAND: readonly Row[] = [
  handRow([-0.005, 0.036, -0.083], 0, 0.028, 0.0205, GLOVE),
  handRow([-0.003, 0.028, -0.052], -10, 0.036, 0.0195, BACK),
  handRow([0, 0.0265, -0.024], -25, 0.0415, 0.0165, BACK),
  handRow([0.001, 0.029, -0.008], -12, 0.041, 0.0125, lin('#4d5761')),
]

/** From the index finger on: place along the bar, degrees around it from and to, radius. */
const FINGERS = [
  [-0.0285, -24, 170, 0.0098],
  [-0.0095, -22, 196, 0.0102],
  [0.0102, -22, 184, 0.0097],
  [0.029, -18, 150, 0.0085],
]
/** m by which the joints stand out, along a finger */
const KNUCKLES = [0, 0.0035, 0, 0.0012, 0, 0.0012, 0, 0, 0]

type Path = (readonly [point: Vec3, radius: number])[]

const THUMB: Path = [
  [[-0.026, 0.02, -0.047], 0.0125],
  [[-0.04, 0.007, -0.039], 0.0118],
  [[-0.047, -0.01, -0.028], 0.0108],
  [[-0.047, -0.024, -0.013], 0.01],
  [[-0.043, -0.027, 0.003], 0.0092],
  [[-0.04, -0.025, 0.01], 0.0055],
]

function finger([x, from, to, radius]: number[]): Path {
  const path: Path = KNUCKLES.map((bump, i) => {
    const t = i / 8
    const angle = (from + (to - from) * t) * DEGREE
    const r = radius * (1 - 0.18 * t)
    const out = GRIP.r + r + 0.0006 + bump
    return [[x + 0.0015 * t, Math.cos(angle) * out, Math.sin(angle) * out], r + 0.4 * bump]
  })
  const [[before], [last]] = path.slice(-2)
  return [...path, [minus(last, mulc(unit(minus(before, last)), 0.004)), 0.55 * radius]]
}

const tube = (path: Path): Row[] =>
  path.map(([centre, r], i) => {
    const from = Math.min(i, path.length - 2)
    const d = unit(minus(path[from + 1][0], path[from][0]))
    const u = unit(minus([1, 0, 0], mulc(d, d[0])))
    return { centre, u, v: cross(d, u), ru: r, rv: r, color: GLOVE }
  })

interface Corner {
  at: Vec3
  normal: Vec3
  isPalm?: boolean
}

function loft(B: Buf, rows: readonly Row[], side: number): void {
  const rings = rows.map(({ centre, u, v, ru, rv }) =>
    ring(10, (t): Corner => {
      const normal = unit(around([0, 0, 0], mulc(u, 1 / ru), mulc(v, 1 / rv), t, 1))
      return { at: around(centre, mulc(u, ru), mulc(v, rv), t, 1), normal, isPalm: Math.sin(t) < -0.35 }
    }),
  )
  function triangle({ color }: Row, ...corners: Corner[]): void {
    // The right hand is the mirror image of the left.
    for (const { at, normal, isPalm } of side < 0 ? corners.reverse() : corners) {
      const place: Vec3 = [side * (GRIP.x + at[0]), GRIP.y + at[1], GRIP.z + at[2]]
      B.v(place, [side * normal[0], normal[1], normal[2]], isPalm ? PALM : color)
    }
  }
  const end = (i: number, inner: number): Corner => ({
    at: rows[i].centre,
    normal: unit(minus(rows[i].centre, rows[inner].centre)),
  })
  const last = rows.length - 1
  for (let k = 0; k < 10; k++) {
    const next = (k + 1) % 10
    for (let i = 0; i < last; i++) {
      triangle(rows[i], rings[i][k], rings[i][next], rings[i + 1][next])
      triangle(rows[i], rings[i][k], rings[i + 1][next], rings[i + 1][k])
    }
    triangle(rows[0], end(0, 1), rings[0][next], rings[0][k])
    triangle(rows[last - 1], end(last, last - 1), rings[last][k], rings[last][next])
  }
}

/** Both gloves, in the frame of the steering parts. They leave the wrist to `wristCuff`. */
export const gripHands = (): BufferGeometry =>
  drawn(B => {
    const pieces = [HAND, ...[...FINGERS.map(finger), THUMB].map(tube)]
    for (const side of [-1, 1]) for (const rows of pieces) loft(B, rows, side)
  }, '')

/** From the sleeve over the strap into the glove: height, radius, and the colour from there on. */
const CUFF_RINGS: readonly (readonly [number, number, Rgb])[] = [
  [0.02, 0.037, CUFF],
  [0.002, 0.037, CUFF],
  [-0.01, 0.029, CUFF],
  [-0.011, 0.0262, ORANGE],
  [-0.018, 0.0262, ORANGE],
  [-0.019, 0.025, GLOVE],
  [-0.034, 0.0245, GLOVE],
  [-0.04, 0.02, GLOVE],
]

/** It hangs at the end of a forearm, so that the wrist doesn't fold when the bar turns. */
export const wristCuff = (): BufferGeometry =>
  drawn(B => {
    const out = ring(12, (t): Vec3 => [Math.cos(t), 0, Math.sin(t)])
    CUFF_RINGS.slice(0, -1).forEach(([, , color], i) => {
      for (let k = 0; k < 12; k++) {
        // biome-ignore format: two triangles
        for (const [down, on] of [[0, 0], [0, 1], [1, 1], [0, 0], [1, 1], [1, 0]]) {
          const [y, r] = CUFF_RINGS[i + down]
          const normal = out[(k + on) % 12]
          B.v([normal[0] * r, y, normal[2] * r], normal, color)
        }
      }
    })
  }, '')
