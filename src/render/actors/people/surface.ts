// Smooth surfaces of people: rings of points with soft shading. They are built once, and drawn into any buffer after.
// A person faces +z and stands on y = 0; its right is -x.
import { type Buf, type Frame, fpInto, type Rgb, scratch, unit, type Vec3 } from '../../geometry'

export type Face = readonly [number, number, number]

export interface PersonSurface {
  p: Vec3[]
  faces: Face[]
  /** a unit normal for each point */
  n: Vec3[]
  /** how far each point moves with the arm that waves, 0 to 1 */
  w?: number[]
}

/** From rings of equally many points; `closed` joins the last point of each to its first. */
export function personSurface(grid: readonly (readonly Vec3[])[], closed = true, top = true, bottom = top) {
  const n = grid[0].length
  const faces: Face[] = []
  const last = (grid.length - 1) * n
  for (let row = 0; row < last; row += n) {
    for (let i = 0; i < (closed ? n : n - 1); i++) {
      const k = (i + 1) % n
      faces.push([row + i, row + k, row + n + k], [row + i, row + n + k, row + n + i])
    }
  }
  for (let q = 1; q < n - 1; q++) {
    if (bottom) faces.push([0, q + 1, q])
    if (top) faces.push([last, last + q, last + q + 1])
  }
  return withNormals({ p: grid.flat(), faces })
}

/** Larger faces weigh more. */
export function withNormals<S extends Pick<PersonSurface, 'p' | 'faces'>>(surface: S): S & PersonSurface {
  const { p, faces } = surface
  const sums = p.map((): [number, number, number] => [0, 0, 0])
  for (let f = 0; f < faces.length; f++) {
    const face = faces[f]
    const a = p[face[0]]
    const normal = cross(minus(p[face[1]], a), minus(p[face[2]], a))
    for (let i = 0; i < 3; i++) {
      const sum = sums[face[i]]
      for (let k = 0; k < 3; k++) sum[k] += normal[k]
    }
  }
  return { ...surface, n: sums.map(unit) }
}

/** The same with its inside out. */
export const reversed = ({ p, faces }: PersonSurface): PersonSurface =>
  withNormals({ p, faces: faces.map(([a, b, c]): Face => [a, c, b]) })

const places: [number, number, number][] = []
const directions: [number, number, number][] = []

/** Fewer faces for whoever is seen from afar: points that `kept` sends to the same place become one. */
export const simpler = (faces: readonly Face[], kept: (point: number) => number): Face[] =>
  faces.map(([a, b, c]): Face => [kept(a), kept(b), kept(c)]).filter(([a, b, c]) => a !== b && b !== c && c !== a)

/** The same with every second point of its rings, of which each has `n`. */
export const halved = (surface: PersonSurface, n: number): PersonSurface =>
  withNormals({ ...surface, faces: simpler(surface.faces, i => i - ((i % n) % 2)) })

/** @param colorOf the colour of a face, where they differ */
export function drawPersonSurface(
  B: Buf,
  F: Frame,
  { p, faces, n, w }: PersonSurface,
  color: Rgb,
  colorOf?: (face: Face) => Rgb,
): void {
  while (places.length < p.length) places.push(scratch())
  while (directions.length < p.length) directions.push(scratch())
  const { rx, rz } = F
  for (let i = 0; i < p.length; i++) {
    const point = p[i]
    const normal = n[i]
    const direction = directions[i]
    fpInto(places[i], F, point[0], point[1], point[2])
    direction[0] = rx * normal[0] - rz * normal[2]
    direction[1] = normal[1]
    direction[2] = rz * normal[0] + rx * normal[2]
  }
  for (let f = 0; f < faces.length; f++) {
    const face = faces[f]
    const own = colorOf?.(face) ?? color
    for (let k = 0; k < 3; k++) {
      const i = face[k]
      B.v(places[i], directions[i], own, null, 0, 0, undefined, B.personWeight && w?.[i])
    }
  }
}

export const minus = (a: Vec3, b: Vec3): Vec3 => [a[0] - b[0], a[1] - b[1], a[2] - b[2]]

export const cross = (a: Vec3, b: Vec3): Vec3 => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
]

/** The point of a ring around `centre`, in the plane of `u` and `v`. */
export function around(centre: Vec3, u: Vec3, v: Vec3, angle: number, radius: number): Vec3 {
  const [c, s] = [Math.cos(angle) * radius, Math.sin(angle) * radius]
  return [centre[0] + u[0] * c + v[0] * s, centre[1] + u[1] * c + v[1] * s, centre[2] + u[2] * c + v[2] * s]
}
