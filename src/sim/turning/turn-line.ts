// The line that carries a car through a turn in the entertainment handling.
import { wrapAngle } from '../../core/math'
import { TURN_HARD_BRAKE } from './limits'

/** Samples along the road as it lies after the turn. */
export interface LineShape {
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
  /** begins at the car itself, not at a point ahead */
  fromCar: boolean
}

export interface TurnLine extends LineShape {
  /** the interval last looked up */
  i: number
  /** m/s² of braking that it takes with the grip there is; `late` when that is not gentle */
  need: number
  late: boolean
  /** m/s² of braking with the car's own limit */
  rank: number
  /** m by which the car would leave the road on it */
  unsafe: number
  /** the lanes that it cuts across */
  cross?: number[]
}

/** A point of a line: lateral position, heading in the world, curvature. */
export interface LinePoint {
  x: number
  th: number
  k: number
}

/** s that pass before a driver brakes */
const REACTION = 0.15
/** m/s² of braking that a line takes at speed `v` when the car bears `lat` m/s² sideways; Infinity when it is too late. */
export function turnNeed({ ks, ss }: Pick<LineShape, 'ks' | 'ss'>, v: number, lat: number): number {
  let need = 0
  for (let i = 0; i < ks.length; i++) {
    const k = Math.abs(ks[i])
    if (k < 1e-4 || v * v * k <= lat) continue
    const d = ss[i] - REACTION * v
    if (d <= 0.5) return Number.POSITIVE_INFINITY
    need = Math.max(need, (v * v - lat / k) / (2 * d))
  }
  return need
}

/** m, where the line is tightest */
export const turnRadius = ({ ks }: Pick<TurnLine, 'ks'>): number => 1 / Math.max(...ks.map(Math.abs))

/** m, the turning circle of a car: whoever turns the wheel late must not be spun on the spot */
const CIRCLE = 4.7
/** m by which a line is tighter than any car can turn */
export const tooTight = (line: Pick<TurnLine, 'ks'>): number => Math.max(0, CIRCLE - turnRadius(line))

/**
 * A line has to be one that a car can drive. Then staying on the road comes first, then gentle braking, then a wide turn.
 * Where no braking would do, all are alike: the line that leaves most room for it is also the one that would throw the
 * car around its corner.
 */
export function turnBetter(a: Judged, b: Judged): boolean {
  const [tight, tighter] = [tooTight(a), tooTight(b)]
  if (tight !== tighter) return tight < tighter
  if (a.unsafe !== b.unsafe) return a.unsafe < b.unsafe
  const [braking, other] = [Math.min(a.rank, TURN_HARD_BRAKE), Math.min(b.rank, TURN_HARD_BRAKE)]
  if (braking !== other) return braking < other
  return turnRadius(a) > turnRadius(b)
}
type Judged = Pick<TurnLine, 'ks' | 'unsafe' | 'rank'>

/** Finds the interval that holds road position `z`; it moves little from step to step. */
export function intervalAt(line: TurnLine, z: number): number {
  const { zs } = line
  let i = Math.min(line.i, zs.length - 2)
  while (i > 0 && zs[i] > z) i--
  while (i < zs.length - 2 && zs[i + 1] <= z) i++
  line.i = i
  return i
}

/** Fills `out` with the line at road position `z`, or answers null before its first and from its last sample on. */
export function turnPathAt(line: TurnLine, z: number, out: LinePoint): LinePoint | null {
  if (z < line.z0 || z >= line.z1) return null
  const { zs, xs, ths, ks } = line
  const i = intervalAt(line, z)
  const t = (z - zs[i]) / (zs[i + 1] - zs[i])
  out.x = xs[i] + (xs[i + 1] - xs[i]) * t
  out.th = ths[i] + wrapAngle(ths[i + 1] - ths[i]) * t
  out.k = ks[i] + (ks[i + 1] - ks[i]) * t
  return out
}
