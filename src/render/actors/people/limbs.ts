// The plain solids of people and pets.
import { type Buf, type Frame, fp, type Rgb, UP, unit, type Vec3 } from '../../geometry'
import { direction } from '../../shapes'
import { around, cross, minus } from './surface'

/** A rectangle with cut corners: x and z of its points. */
// biome-ignore format: around the ring
const PERSON_RING = [
  [-0.65, 1], [0.65, 1], [1, 0.55], [1, -0.55], [0.65, -1], [-0.65, -1], [-1, -0.55], [-1, 0.55],
] as const

/** A ring's centre, and half its width and depth. */
export type LoftRow = readonly [x: number, y: number, z: number, rx: number, rz: number]

/** A tube through rings from below; open there, closed above. */
export function personLoft(B: Buf, F: Frame, rows: readonly LoftRow[], color: Rgb): void {
  const rings = rows.map(([x, y, z, rx, rz]) => PERSON_RING.map(([qx, qz]) => fp(F, x + qx * rx, y, z + qz * rz)))
  rings.slice(1).forEach((upper, j) => {
    const lower = rings[j]
    PERSON_RING.forEach(([qx, qz], i) => {
      const k = (i + 1) % PERSON_RING.length
      const out = direction(F, qx + PERSON_RING[k][0], 0, qz + PERSON_RING[k][1])
      B.quad(lower[i], lower[k], upper[k], upper[i], out, color)
    })
  })
  fan(B, rings.at(-1)!, UP, color)
}

/** From `a`, `r0` thick, to `b`, `r1` thick, with six sides. */
export function personLimb(
  B: Buf,
  F: Frame,
  a: Vec3,
  b: Vec3,
  r0: number,
  r1: number,
  color: Rgb,
  closedAt?: 'b',
): void {
  const d = unit(minus(b, a))
  const u = Math.hypot(d[0], d[1]) < 0.00001 ? ([1, 0, 0] as const) : unit([d[1], -d[0], 0])
  const v = cross(d, u)
  const ring = (centre: Vec3, radius: number) =>
    [0, 1, 2, 3, 4, 5].map(i => fp(F, ...around(centre, u, v, (i * Math.PI) / 3, radius)))
  const [from, to] = [ring(a, r0), ring(b, r1)]
  from.forEach((_, i) => {
    const k = (i + 1) % 6
    const out = around([0, 0, 0], u, v, ((i + 0.5) * Math.PI) / 3, 1)
    B.quad(from[i], from[k], to[k], to[i], direction(F, ...out), color)
  })
  if (closedAt) fan(B, to, direction(F, ...d), color)
}

export function fan(B: Buf, points: readonly Vec3[], out: Vec3, color: Rgb): void {
  for (let i = 2; i < points.length; i++) B.tri(points[0], points[i - 1], points[i], out, color)
}
