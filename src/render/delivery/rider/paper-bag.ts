// The takeaway bag of brown paper: gathered at the top, with two cords, a seal and a receipt.
import type { BufferGeometry } from 'three'
import { ring } from '../../actors/people/head'
import { fan } from '../../actors/people/limbs'
import { around, cross, minus } from '../../actors/people/surface'
import { type Buf, DOWN, drawn, lin, mixc, UP, unit, type Vec3 } from '../../geometry'

/** m from its base up to where it is held */
export const BAG_GRIP = 0.45
/** z of its middle */
const MIDDLE = 0.035
const FRONT: Vec3 = [0, 0, 1]

/** Twelve points around it: along the front, into the gusset, back along the rear, and into the other gusset. */
function profile(y: number, w: number, d: number, inset: number, c: number): Vec3[] {
  const face = (s: number, bulge: number, rise: number) =>
    [0, 0.001, bulge, 0.001, 0].map(
      (out, i): Vec3 => [c + s * w * (i / 2 - 1), i === 2 ? y + rise : y, MIDDLE + s * (d + out)],
    )
  return [...face(1, 0.004, 0.002), [c + w - inset, y, MIDDLE], ...face(-1, 0.003, 0.001), [c - w + inset, y, MIDDLE]]
}

/** Of the twelve panels around it. */
const PAPER = '#bd935d #c39b65 #c39b65 #bd935d #b58953 #ac7e49 #bc925c #bc925c #bc925c #bc925c #b58953 #ac7e49'.split(
  ' ',
)
const BASE = '#a77847'

function band(B: Buf, lower: Vec3[], upper: Vec3[], colorOf: (column: number) => string): void {
  lower.forEach((point, j) => {
    const k = (j + 1) % lower.length
    B.quad(point, lower[k], upper[k], upper[j], null, lin(colorOf(j)))
  })
}

function paper(B: Buf): void {
  const rings = [
    profile(0, 0.126, 0.06, 0.012, 0.027),
    profile(0.033, 0.14, 0.072, 0.016, 0.027),
    profile(0.115, 0.144, 0.079, 0.019, 0.025),
    profile(0.244, 0.138, 0.062, 0.031, 0.02),
    profile(0.318, 0.131, 0.022, 0.047, 0.015),
  ]
  for (let i = 1; i < rings.length; i++) band(B, rings[i - 1], rings[i], j => (i === 1 && j % 6 > 3 ? BASE : PAPER[j]))
  fan(B, rings[0], DOWN, lin(BASE))
  // The folded rim: up its outside, over the lip, and down inside.
  const rim = [
    profile(0.292, 0.134, 0.039, 0.045, 0.016),
    profile(0.324, 0.132, 0.024, 0.047, 0.015),
    profile(0.324, 0.1302, 0.0222, 0.047, 0.015),
    profile(0.294, 0.129, 0.014, 0.047, 0.015),
  ]
  for (const [i, color] of ['#cba46e', '#dfbc87', '#9e7547'].entries()) band(B, rim[i], rim[i + 1], () => color)
  B.quad([-0.068, 0.31, 0.017], [0.083, 0.31, 0.017], [0.083, 0.31, 0.053], [-0.068, 0.31, 0.053], UP, lin('#795b3b'))
}

function cord(B: Buf, side: number): void {
  const z = MIDDLE + side * 0.026
  // biome-ignore format: from one end over the hand to the other
  const path: Vec3[] = [
    [-0.068, 0.299, z], [-0.074, 0.362, 0.8 * z], [-0.064, 0.414, 0.45 * z], [-0.041, 0.443, side * 0.006],
    [0, BAG_GRIP, 0],
    [0.043, 0.44, side * 0.006], [0.077, 0.41, 0.45 * z], [0.093, 0.36, 0.8 * z], [0.091, 0.299, z],
  ]
  const rings = path.map((point, i) => {
    const tangent = unit(minus(path[i + 1] ?? point, path[i - 1] ?? point))
    const u = unit(cross(tangent, FRONT))
    return ring(6, angle => around(point, u, cross(tangent, u), angle, 0.0045))
  })
  for (let i = 1; i < rings.length; i++) band(B, rings[i - 1], rings[i], j => (j % 2 ? '#b58b55' : '#a47b49'))
  for (const end of [rings[0], rings.at(-1)!]) fan(B, end, DOWN, lin('#936b40'))
}

function seal(B: Buf): void {
  // biome-ignore format: height and z, from the front over the top
  const way = [[0.266, 0.093], [0.328, 0.067], [0.328, 0.004], [0.285, -0.011]]
  for (const [i, color] of ['#536d49', '#637e54', '#536d49'].entries()) {
    const [[y0, z0], [y1, z1]] = way.slice(i)
    B.quad([-0.004, y0, z0], [0.03, y0, z0], [0.03, y1, z1], [-0.004, y1, z1], null, lin(color))
  }
}

function receipt(B: Buf): void {
  const [low, high]: Vec3[] = [
    [-0.009, 0.145, 0.117],
    [-0.014, 0.216, 0.108],
  ]
  B.quad(low, [0.049, 0.149, 0.117], [0.044, 0.22, 0.108], high, FRONT, lin('#ece0bc'))
  const at = (x: number, y: number): Vec3 => [x, y, mixc(low, high, (y - low[1]) / (high[1] - low[1]))[2] + 0.0008]
  for (const [y, end] of [
    [0.2, 0.039],
    [0.186, 0.039],
    [0.172, 0.025],
  ]) {
    B.quad(
      at(-0.006, y - 0.0016),
      at(end, y - 0.0016),
      at(end, y + 0.0016),
      at(-0.006, y + 0.0016),
      FRONT,
      lin('#ac9c7b'),
    )
  }
}

/** It stands on the origin and faces +z. */
export const paperBagGeometry = (): BufferGeometry =>
  drawn(B => {
    paper(B)
    for (const side of [-1, 1]) cord(B, side)
    seal(B)
    receipt(B)
  }, '')
