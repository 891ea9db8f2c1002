// Which line a turn takes. It begins somewhere between the stop line and the middle of the junction and ends in a lane of
// the cross street; the first that stays on the road, needs no hard braking and isn't too tight is taken.

import { clamp, wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { ifLocal, ifPoint } from '../../world/junction-shape'
import { nearestLane } from '../../world/lanes'
import type { World } from '../../world/world'
import { UNDERSTEER, WHEELBASE } from '../car/drivetrain'
import { wheelToDelta } from '../car/handling'
import type { Player } from '../state'
import { carLevel } from './follow-line'
import { TURN_LEAD, TURN_SLOW_BRAKE } from './limits'
import { lineOutside } from './line-room'
import { type LineStart, layOnRoad, type TurnCurve, turnCurve } from './turn-curve'
import { type LineShape, type TurnLine, tooTight, turnBetter, turnNeed, turnRadius } from './turn-line'
import { cornerEnd } from './turn-sweep'

/** The car that is to turn, on the road as it lies behind the turn. */
export interface TurningCar {
  world: World
  p: Pick<Player, 'z' | 'x' | 'psi' | 'v' | 'steer'>
  pose: LineStart
  /** level of the car catalogue */
  corner: number | undefined
  /** m/s² that the tyres hold sideways, and by which the road drives the car on */
  grip: number
  slope: number
  /** whether nobody is in a lane between two road positions */
  isFree(lane: number, z0: number, z1: number): boolean
}

interface Turn {
  car: TurningCar
  it: Intersection
  /** 1 right, -1 left */
  side: 1 | -1
  /** road position where the bend ends */
  exit: number
  beginnings: Beginning[]
  /** by lane, one for each beginning: several rules judge the same ones */
  candidates: Map<number, Candidate[]>
}

/** A possible line, laid on the road when that is worth it. */
interface Candidate {
  curve: TurnCurve | null
  shape?: LineShape | null
}

/** Where a line leaves the straight way, or null and the curvature with which it leaves the car itself. */
interface Beginning {
  entry: LineStart | null
  k0: number
}

/** m/s² sideways: in a slow turn, and in a fast one by the car's level; m/s between which it changes over */
export const SLOW_LAT = 7
const CORNER_LAT = [11, 13, 16, 17, 18] as const
const FAST_LAT = 16
const LAT_V = [10, 15] as const
/** Fast turns ask this much more of the tyres than a driver could. */
const OVER_GRIP = 1.9

/** m, the tightest turn that is taken without looking further */
const R_MIN = 9
/** m between the places where a turn may begin, and the last of them behind the stop line */
const ENTRY_STEP = 1.5
const ENTRY_LAST = 12
/** rad by which the way to such a place may already lean into the turn */
const LEAN = 0.3
/** A car turns already with this curvature (1/m) or heading (rad). */
const TURNING = { k: 0.01, psi: 0.03 }
/** m behind the car, and beyond the line, in which a lane that it cuts across has to be free */
const CLEAR = [15, 5] as const

/** m/s² sideways that a car is made to bear in a turn entered at `v` m/s. */
export function turnLat(v: number, corner: number | undefined, grip: number): number {
  const fast = CORNER_LAT[carLevel(corner) - 1]
  const k = clamp((v - LAT_V[0]) / (LAT_V[1] - LAT_V[0]), 0, 1)
  return Math.min(SLOW_LAT + (fast - SLOW_LAT) * k, (grip * OVER_GRIP * fast) / FAST_LAT)
}

/** The curvature with which the car turns to `side` already. */
function ownCurvature({ p, grip }: TurningCar, side: number): number {
  const v2 = p.v * p.v
  const k = Math.tan(wheelToDelta(p.steer)) / (WHEELBASE + UNDERSTEER * v2)
  return side * clamp(k * side, 0, grip / Math.max(1, v2))
}

/** Where the line may begin, the best first: at the car if it turns already, else from before the stop line on. */
function beginnings(car: TurningCar, it: Intersection, side: number): Beginning[] {
  const { world, pose, p } = car
  const { x, y } = ifLocal(it.IF, pose.x, pose.z)
  const k0 = ownCurvature(car, side)
  const list: Beginning[] = []
  if (k0 * side > TURNING.k || p.psi * side > TURNING.psi || y >= -TURN_LEAD) {
    if (k0) list.push({ entry: null, k0 })
    list.push({ entry: null, k0: 0 })
  }
  const heading = wrapAngle(pose.th - it.IF.th)
  const lean = heading * side > 0 ? clamp(heading, -LEAN, LEAN) : 0
  for (let at = -TURN_LEAD; at <= ENTRY_LAST; at += ENTRY_STEP) {
    if (y >= at) continue
    for (const way of lean ? [lean, 0] : [0]) {
      const point = ifPoint(it.IF, x + Math.tan(way) * (at - y), at)
      const road = world.project(point.x, point.z, it.zStop + at).z
      list.push({ entry: { ...point, th: it.IF.th + way, road }, k0: 0 })
    }
  }
  return list
}

function candidate({ car, exit, beginnings, candidates }: Turn, lane: number, i: number): Candidate {
  const known = candidates.get(lane) ?? []
  candidates.set(lane, known)
  const { entry, k0 } = beginnings[i]
  known[i] ??= { curve: turnCurve(car.world, exit, car.pose, lane, entry, k0) }
  return known[i]
}

/** Judges a line, and gives up as soon as it can't be better than `best`. */
function judge(
  { car, it, side }: Turn,
  candidate: Candidate,
  edgesOnly: boolean,
  best: TurnLine | null,
): TurnLine | null {
  const { p, corner, grip, slope, world } = car
  const { curve } = candidate
  if (!curve) return null
  const v = Math.max(0, p.v)
  const own = turnLat(v, corner, grip)
  const need = turnNeed(curve, v, Math.min(own, grip)) + slope
  const rank = own > grip ? turnNeed(curve, v, own) + slope : need
  const late = need > TURN_SLOW_BRAKE
  if (best && !best.unsafe && late && !turnBetter({ ks: curve.ks, unsafe: 0, rank }, best)) return null
  if (candidate.shape === undefined) candidate.shape = layOnRoad(world, curve)
  const { shape } = candidate
  const bound = best && !tooTight(best) ? Math.max(best.unsafe, 1e-6) : Number.POSITIVE_INFINITY
  const outside = shape ? lineOutside(world, it, side, shape, edgesOnly, bound) : 0
  return shape && outside <= bound ? { ...shape, i: 0, need, late, rank, unsafe: outside > 1e-6 ? outside : 0 } : null
}

/** The best line into a lane of the cross street: the first good one that is wide enough, or the widest of them. */
function lineInto(turn: Turn, lane: number, edgesOnly = false, minR = 0): TurnLine | null {
  let widest: TurnLine | null = null
  let best: TurnLine | null = null
  for (let i = 0; i < turn.beginnings.length; i++) {
    const line: TurnLine | null = judge(turn, candidate(turn, lane, i), edgesOnly, best)
    if (!line) continue
    if (isGood(line)) {
      if (turnRadius(line) >= minR) return line
      if (isWider(line, widest)) widest = line
    }
    if (!best || turnBetter(line, best)) best = line
  }
  return widest ?? best
}

const isGood = (line: TurnLine): boolean => !line.unsafe && !line.late
const isUsable = (line: TurnLine | null): boolean => line !== null && isGood(line) && turnRadius(line) >= R_MIN
const isWider = (line: TurnLine, than: TurnLine | null): boolean => !than || turnRadius(line) > turnRadius(than)

/**
 * The line for a turn, into the car's own lane if that can be driven well. A turn is never refused: when no line is good
 * the least bad one is taken, and null only where there is none at all.
 */
export function selectTurnPath(car: TurningCar, it: Intersection, dir: 'L' | 'R'): TurnLine | null {
  const side = dir === 'R' ? 1 : -1
  const exit = cornerEnd(it, dir)
  const turn: Turn = { car, it, side, exit, beginnings: beginnings(car, it, side), candidates: new Map() }
  const lane = nearestLane(car.p.x)
  const own = lineInto(turn, lane)
  if (isUsable(own)) return own
  const inJunction = lineInto(turn, lane, true, R_MIN)
  if (isUsable(inJunction)) return inJunction

  // Along the inner kerb there may be no room but in the lanes further out, as far as nobody is there.
  const alongKerb = side > 0 || !car.world.owAt(it.zStop + 15)
  const cutsAcross = alongKerb && lane * side === C.LANE
  const exits = cutsAcross ? [0, -side * C.LANE] : [...new Set([lane, 0, -side * C.LANE])]
  const cross: number[] = []
  let widest: TurnLine | null = null
  let best = cutsAcross ? own : null
  for (const into of exits) {
    const line: TurnLine | null = into === lane ? own : lineInto(turn, into)
    if (cutsAcross) {
      if (!line || !car.isFree(into, car.p.z - CLEAR[0], line.z1 + CLEAR[1])) break
      cross.push(into)
      line.cross = [...cross]
    }
    if (!line) continue
    if (isGood(line) && isWider(line, widest)) widest = line
    if (widest && turnRadius(widest) >= R_MIN) return widest
    if (!best || turnBetter(line, best)) best = line
  }
  return widest ?? best
}
