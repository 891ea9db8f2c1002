// Simple solids written into a vertex buffer: what streets, cars and people are made of.

import type { Random } from '../core/random'
import {
  type Buf,
  type Cell,
  covered,
  type Frame,
  fp,
  fpInto,
  fx,
  fz,
  type Rgb,
  scratch,
  UP,
  unitInto,
  type Vec3,
} from './geometry'

/** The faces of a box, as bits. */
export const TOP = 1
export const BOT = 2
export const XP = 4
export const XN = 8
export const ZP = 16
export const ZN = 32
export const ENDS = ZP | ZN
/** every face but the bottom */
export const ALL5 = 61
export const WALLS = XP | XN | ENDS
/** for what is seen from below */
export const CLOSED = ALL5 | BOT

/** In the order of their bits: the corners (1 is right, 2 above, 4 in front), and the way in which they look. */
const BOX_FACES = [
  { at: [6, 7, 3, 2], x: 0, y: 1, z: 0 },
  { at: [4, 5, 1, 0], x: 0, y: -1, z: 0 },
  { at: [5, 1, 3, 7], x: 1, y: 0, z: 0 },
  { at: [4, 0, 2, 6], x: -1, y: 0, z: 0 },
  { at: [4, 5, 7, 6], x: 0, y: 0, z: 1 },
  { at: [0, 1, 3, 2], x: 0, y: 0, z: -1 },
]

/** of the solid that is being written */
const points = Array.from({ length: 12 }, scratch)
const normals = Array.from({ length: 12 }, scratch)
const out = scratch()
const shade = scratch()
const cornerNormals: Vec3[] = [out, out, out]

/** As `direction`, until the next call. */
function outwards(F: Frame, x: number, y: number, z: number): Vec3 {
  out[0] = F.rx * x - F.rz * z
  out[1] = y
  out[2] = F.rz * x + F.rx * z
  return out
}

export function box(
  B: Pick<Buf, 'quad'>,
  F: Frame,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  z0: number,
  z1: number,
  color: Rgb,
  emissive?: Rgb | null,
  faces = ALL5,
): void {
  for (let i = 0; i < 8; i++) fpInto(points[i], F, i & 1 ? x1 : x0, i & 2 ? y1 : y0, i & 4 ? z1 : z0)
  for (let i = 0; i < BOX_FACES.length; i++) {
    if (!(faces & (1 << i))) continue
    const { at, x, y, z } = BOX_FACES[i]
    B.quad(points[at[0]], points[at[1]], points[at[2]], points[at[3]], outwards(F, x, y, z), color, emissive)
  }
}

/** A vertical slab whose outline in the local x-y plane has corners rounded at radius `r`. */
export function roundPanel(
  B: Buf,
  F: Frame,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  z0: number,
  z1: number,
  r: number,
  color: Rgb,
): void {
  const corners = [
    [x1 - r, y0 + r],
    [x1 - r, y1 - r],
    [x0 + r, y1 - r],
    [x0 + r, y0 + r],
  ]
  const outline = corners.flatMap(([cx, cy], i) =>
    [0, 1, 2, 3, 4].map(j => {
      const a = ((i - 1) * Math.PI) / 2 + (j * Math.PI) / 8
      return [cx + Math.cos(a) * r, cy + Math.sin(a) * r]
    }),
  )
  const mx = (x0 + x1) / 2
  const my = (y0 + y1) / 2
  for (let i = 0; i < outline.length; i++) {
    const [ax, ay] = outline[i]
    const [bx, by] = outline[(i + 1) % outline.length]
    const a0 = fp(F, ax, ay, z0)
    const b0 = fp(F, bx, by, z0)
    const a1 = fp(F, ax, ay, z1)
    const b1 = fp(F, bx, by, z1)
    B.tri(fp(F, mx, my, z0), a0, b0, fz(F, -1), color)
    B.tri(fp(F, mx, my, z1), a1, b1, fz(F, 1), color)
    const dy = by - ay
    B.quad(a0, b0, b1, a1, [F.rx * dy, ax - bx, F.rz * dy], color)
  }
}

/** An upright prism or frustum on the local point (x, y, z), open below; `cap` closes the top. */
export function cyl(
  B: Buf,
  F: Frame,
  x: number,
  y: number,
  z: number,
  r0: number,
  r1: number,
  h: number,
  n: number,
  color: Rgb,
  emissive?: Rgb | null,
  cap?: boolean | number,
): void {
  for (let i = 0; i <= n; i++) {
    const a = (i / n) * Math.PI * 2
    const cos = Math.cos(a)
    const sin = Math.sin(a)
    const now = 2 * (i % 2)
    const foot = fpInto(points[now], F, x + cos * r0, y, z + sin * r0)
    const top = fpInto(points[now + 1], F, x + cos * r1, y + h, z + sin * r1)
    if (i === 0) continue
    const middle = ((i - 0.5) / n) * Math.PI * 2
    const topBefore = points[3 - now]
    B.quad(points[2 - now], foot, top, topBefore, outwards(F, Math.cos(middle), 0, Math.sin(middle)), color, emissive)
    if (cap) B.tri(fpInto(points[4], F, x, y + h, z), topBefore, top, UP, color, emissive)
  }
}

/** A local direction in world axes. */
export const direction = (F: Frame, x: number, y: number, z: number): [number, number, number] => [
  F.rx * x - F.rz * z,
  y,
  F.rz * x + F.rx * z,
]

const PHI = (1 + Math.sqrt(5)) / 2
const ICO_POINTS = [
  [-1, PHI, 0],
  [1, PHI, 0],
  [-1, -PHI, 0],
  [1, -PHI, 0],
  [0, -1, PHI],
  [0, 1, PHI],
  [0, -1, -PHI],
  [0, 1, -PHI],
  [PHI, 0, -1],
  [PHI, 0, 1],
  [-PHI, 0, -1],
  [-PHI, 0, 1],
].map(p => p.map(v => v / Math.hypot(1, PHI)))

// biome-ignore format: one face a group
const ICO_FACES = [
  [0, 11, 5], [0, 5, 1], [0, 1, 7], [0, 7, 10], [0, 10, 11],
  [1, 5, 9], [5, 11, 4], [11, 10, 2], [10, 7, 6], [7, 1, 8],
  [3, 9, 4], [3, 4, 2], [3, 2, 6], [3, 6, 8], [3, 8, 9],
  [4, 9, 5], [2, 4, 11], [6, 2, 10], [8, 6, 7], [9, 8, 1],
]

/**
 * A blob of 20 faces around the local point (x, y, z): tree crowns, hills, heads. Every face takes one draw of `rnd`
 * for its colour between the two given ones; `soft` keeps to the middle of that range and shades smoothly.
 */
export function ico(
  B: Buf,
  F: Frame,
  x: number,
  y: number,
  z: number,
  rx: number,
  ry: number,
  rz: number,
  colA: Rgb,
  colB?: Rgb | null,
  rnd?: Random | null,
  emissive?: Rgb | null,
  soft?: boolean | number,
): void {
  for (let i = 0; i < ICO_POINTS.length; i++) {
    const p = ICO_POINTS[i]
    fpInto(points[i], F, x + p[0] * rx, y + p[1] * ry, z + p[2] * rz)
    if (soft) unitInto(normals[i], outwards(F, p[0] / rx, p[1] / ry, p[2] / rz))
  }
  for (const face of ICO_FACES) {
    const t = rnd ? rnd() : 0.5
    const share = soft ? 0.3 + 0.4 * t : t
    for (let k = 0; k < 3; k++) {
      shade[k] = colB ? colA[k] + (colB[k] - colA[k]) * share : colA[k]
      cornerNormals[k] = normals[face[k]]
    }
    // The faces run so that they look outwards.
    B.tri(points[face[0]], points[face[1]], points[face[2]], null, shade, emissive, soft ? cornerNormals : null)
  }
}

/** A regular n-gon in the local x-y plane; `zs` -1 turns it away from the viewer. Writes 3 n vertices. */
export function disc(
  B: Buf,
  F: Frame,
  x: number,
  y: number,
  z: number,
  r: number,
  n: number,
  color: Rgb,
  emissive?: Rgb | null,
  zs = 1,
): void {
  const middle = fpInto(points[2], F, x, y, z)
  for (let k = 0; k <= n; k++) {
    const a = (k / n) * Math.PI * 2
    const corner = fpInto(points[k % 2], F, x + Math.cos(a) * r, y + Math.sin(a) * r, z)
    if (k) B.tri(middle, points[1 - (k % 2)], corner, outwards(F, 0, 0, zs), color, emissive)
  }
}

/** The texture positions of a quad that shows a cell, from the lower left around it. */
export const cellCorners = ([l, b, w, h]: Cell): number[] => [l, b, l + w, b, l + w, b + h, l, b + h]

/** A text or picture of an atlas, to be read from local +z, or with `dir` -1 from behind; nothing without a cell. */
export function textQ(
  Tb: Buf,
  F: Frame,
  cell: Cell | null | undefined,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  z: number,
  color: Rgb,
  dir = 1,
): void {
  if (!cell) return
  const [left, right] = dir > 0 ? covered(cell, x0, x1) : covered(cell, x1, x0)
  const at = (x: number, y: number) => fp(F, x, y, z)
  Tb.quad(at(left, y0), at(right, y0), at(right, y1), at(left, y1), fz(F, dir), color, null, cellCorners(cell))
}

/** The same on a plane along the road: `dir` 1 faces right, -1 left. */
export function artX(
  B: Buf,
  F: Frame,
  x: number,
  z0: number,
  z1: number,
  y0: number,
  y1: number,
  dir: number,
  cell: Cell | null | undefined,
  color: Rgb,
): void {
  if (!cell) return
  const [left, right] = dir > 0 ? covered(cell, z1, z0) : covered(cell, z0, z1)
  const at = (y: number, z: number) => fp(F, x, y, z)
  B.quad(at(y0, left), at(y0, right), at(y1, right), at(y1, left), fx(F, dir), color, null, cellCorners(cell))
}
