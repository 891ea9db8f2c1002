// Texts and pictures on upright faces, laid so that they read correctly from the side they face.
import { type Buf, type Cell, covered, type Frame, fp, fx, fz, type Rgb } from '../geometry'

/** On a plane across the road: `dir` 1 faces the approaching driver, -1 looks up the road. Nothing without a cell. */
export function artZ(
  B: Buf,
  F: Frame,
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  z: number,
  dir: number,
  cell: Cell | null | undefined,
  color: Rgb,
): void {
  if (!cell) return
  const [left, right] = dir > 0 ? covered(cell, x0, x1) : covered(cell, x1, x0)
  const at = (x: number, y: number) => fp(F, x, y, z)
  B.quad(at(left, y0), at(right, y0), at(right, y1), at(left, y1), fz(F, dir), color, null, corners(cell))
}

/** On a plane along the road: `dir` 1 faces right, -1 left. */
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
  B.quad(at(y0, left), at(y0, right), at(y1, right), at(y1, left), fx(F, dir), color, null, corners(cell))
}

const corners = ([l, b, w, h]: Cell) => [l, b, l + w, b, l + w, b + h, l, b + h]
