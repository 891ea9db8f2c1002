import { wrapAngle } from '../../core/math'

/** The line that carries a car through a turn in the entertainment handling: samples along the road after the turn. */
export interface TurnLine {
  /** m along the road, rising */
  zs: number[]
  /** m from the centre line */
  xs: number[]
  /** rad in the world */
  ths: number[]
  /** 1/m, positive to the right */
  ks: number[]
  /** m along the line */
  ss: number[]
  /** first and last of `zs` */
  z0: number
  z1: number
  /** the interval last looked up */
  i: number
  /** begins at the car itself, not at a point ahead */
  fromCar: boolean
  /** m/s² of braking that it takes with the grip there is; `late` when that is not gentle */
  need: number
  late: boolean
  /** m/s² of braking with the car's own limit */
  rank: number
  /** m by which the car would leave the road on it */
  unsafe: number
  cross?: number[]
}

/** A point of a line: lateral position, heading in the world, curvature. */
export interface LinePoint {
  x: number
  th: number
  k: number
}

/** Fills `out` with the line at road position `z`, or answers null before its first and from its last sample on. */
export function turnPathAt(line: TurnLine, z: number, out: LinePoint): LinePoint | null {
  if (z < line.z0 || z >= line.z1) return null
  const { zs, xs, ths, ks } = line
  let i = Math.min(line.i, zs.length - 2)
  while (i > 0 && zs[i]! > z) i--
  while (i < zs.length - 2 && zs[i + 1]! <= z) i++
  line.i = i
  const t = (z - zs[i]!) / (zs[i + 1]! - zs[i]!)
  out.x = xs[i]! + (xs[i + 1]! - xs[i]!) * t
  out.th = ths[i]! + wrapAngle(ths[i + 1]! - ths[i]!) * t
  out.k = ks[i]! + (ks[i + 1]! - ks[i]!) * t
  return out
}
