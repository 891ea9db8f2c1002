// A rider's open helmet: it covers hair and ears, and leaves the face free.
import { type BufferGeometry, MeshLambertMaterial } from 'three'
import { ease } from '../../../core/math'
import { once } from '../../../core/memo'
import { BOTH_SIDES, type Buf, drawn, type Frame, fp, fx, ID, lin, unit, type Vec3 } from '../../geometry'
import { figurePatch } from '../../look/shaders/figure-patch'
import { box, ico } from '../../shapes'
import { personClothPatch, tapered } from './cloth'
import { type HeadRow, personHeadRing, ring } from './head'
import { CREAM, ORANGE } from './look'
import { drawPersonSurface, personSurface, reversed } from './surface'

/**
 * Like `BAND`, made once when the module loads and shared by each helmet drawn.
 */
const TRIM = lin('#242a31')
const BAND = lin('#c5d2d4')

/** Where the visor turns, and its angle when it is raised. */
export const VISOR = { pivot: [0, 1.682, 0.026], raised: -1.24 } as const

/** The height of its lower edge: it rises over the brow. */
const hem = (angle: number): number => 1.57 + 0.125 * ease((Math.cos(angle) - 0.2) / 0.55)

/**
 * Each row is a function of the hem's height at the angle in question, so a row may follow the hem
 * or, by ignoring it, stay level all round. All have 24 points, one above the other.
 */
const rings = (rows: readonly ((hem: number) => HeadRow)[]) =>
  rows.map(row => ring(24, a => personHeadRing(row(hem(a)), a)))

const shell = once(() =>
  personSurface(
    rings([
      y => [y, 0.116, 0.133, -0.153],
      y => [Math.max(1.693, y + 0.02), 0.118, 0.134, -0.155],
      () => [1.742, 0.103, 0.105, -0.139],
      () => [1.783, 0.065, 0.056, -0.109],
      () => [1.802, 0.012, -0.012, -0.043],
      () => [1.804, 0.001, -0.025, -0.027],
    ]),
    true,
    true,
    false,
  ),
)

/**
 * It runs 4 mm below and 4 mm above the same hem as the shell, and its other measures exceed those
 * of the shell's lowest row by 2 mm, so it stands out from the edge.
 */
const rim = once(() =>
  personSurface(rings([-0.004, 0.004].map(up => y => [y + up, 0.118, 0.135, -0.155])), true, false),
)

function strap(B: Buf, F: Frame, side: number, a: Vec3, b: Vec3): void {
  // Only the run in y and z counts, for the strap lies flat against the side of the head. `a` and
  // `b` must therefore differ in one of these, or there is no direction to take.
  const [, dy, dz] = unit([0, b[1] - a[1], b[2] - a[2]])
  const edge = ([x, y, z]: Vec3, half: number) => fp(F, side * x, y - dz * half, z + dy * half)
  B.quad(edge(a, 0.0045), edge(b, 0.0045), edge(b, -0.0045), edge(a, -0.0045), fx(F, side), TRIM)
}

export function personDeliveryHelmet(B: Buf, F: Frame): void {
  drawPersonSurface(B, F, shell(), ORANGE)
  drawPersonSurface(B, F, rim(), TRIM)
  personClothPatch(B, F, shell(), tapered(0.072, 1.714, 0.071, 1.722), BAND, 0.003)
  const jaw: Vec3 = [0.077, 1.526, 0.007]
  // `strap` mirrors x itself and takes points of the positive side, while the stripe and the ico
  // have to be multiplied by `s` here. The last strap ends at x = 0, where the two sides meet.
  for (const s of [-1, 1]) {
    const stripe = [s * 0.024, 1.73, s * 0.036, 1.73, s * 0.043, 1.758, s * 0.031, 1.758]
    personClothPatch(B, F, shell(), stripe, TRIM, 0.003)
    ico(B, F, s * 0.119, VISOR.pivot[1], VISOR.pivot[2], 0.007, 0.012, 0.012, TRIM)
    strap(B, F, s, [0.106, 1.653, 0.058], jaw)
    strap(B, F, s, [0.101, 1.592, -0.106], jaw)
    strap(B, F, s, jaw, [0, 1.488, 0.042])
  }
  box(B, F, 0.071, 0.083, 1.513, 1.532, 0.005, 0.017, TRIM)
}

/** height, radius, m forward, and m by which its sides rise */
const VISOR_ROWS = [
  [1.7, 0.134, 0.015, -0.018],
  [1.62, 0.147, 0.014, 0.024],
  [1.536, 0.135, 0.024, 0.04],
]

/** Its pivot is the origin. */
export function deliveryHelmetVisorGeometry(): BufferGeometry {
  const grid = VISOR_ROWS.map(([y, radius, z, rise]) =>
    Array.from({ length: 17 }, (_, i): Vec3 => {
      // From -1.25 to 1.25 radians, with i = 8 straight ahead. There the lowest row lies at 1.536
      // - 1.682 = -0.146; at its ends, where sin² is 0.9, it has risen to -0.11.
      const a = (i / 16 - 0.5) * 2.5
      return [
        radius * Math.sin(a),
        y + rise * Math.sin(a) ** 2 - VISOR.pivot[1],
        z + radius * Math.cos(a) - VISOR.pivot[2],
      ]
    }),
  )
  // These rows run from the top down, the shell's from the bottom up, hence `reversed`.
  return drawn(B => drawPersonSurface(B, ID, reversed(personSurface(grid, false, false)), CREAM))
}

export const visorMaterial = (): MeshLambertMaterial =>
  figurePatch(
    new MeshLambertMaterial({ color: '#c6dce2', transparent: true, opacity: 0.2, depthWrite: false, ...BOTH_SIDES }),
  )
