// Which way the car goes at a junction. In the entertainment handling the wheel and the heading tell it, and a line carries
// the car through the turn; in the real handling it is where the car drives out.

import { clamp } from '../../core/math'
import { between } from '../../core/random'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import { nearestLane } from '../../world/lanes'
import { UNDERSTEER, WHEELBASE } from '../car/drivetrain'
import { wheelToDelta } from '../car/handling'
import { FRONT } from '../contact/boxes'
import type { DriveInput } from '../state'
import { selectTurnPath, type TurningCar } from './choose-line'
import {
  TURN_APPROACH_D,
  TURN_EARLY_PSI,
  TURN_LATE,
  TURN_LEAD,
  TURN_MAX_KMH,
  TURN_OVER,
  TURN_PLAN_PRE,
  TURN_PRE,
  TURN_PSI,
} from './limits'
import type { TurningRoom } from './state'

/** Wheel positions that mean a turn: in the outermost lane or inside the junction, and in any other lane. */
const STEER = 0.2
const STEER_HARD = 0.35
/** m/s: a slower car tells nothing */
const CREEP = 0.5
/** m from the middle of the road where the outermost lane begins */
const EDGE = C.LANE - 0.6
/** m behind the stop line where the junction itself begins, and behind its end where it is no longer watched */
const INSIDE = 1
const WATCHED = 10
/** m from the middle of the road where a car is held that was too fast to turn */
const HOLD = C.HALF - 1.2
/** m beside the road from where a car stands in the cross street */
const CROSS_STREET = 2

/** m that a wrong turn adds to the way, and what it costs the passenger's mood before the ride */
const DETOUR = [150, 250] as const
const DETOUR_MOOD = 3
/** m behind a junction in which a turn may still reach over the yellow line */
const GRACE = 40

/** What the driver does with the wheel; `side` is where it points, `d` the car's front from the stop line. */
interface Intent {
  it: Intersection
  d: number
  steer: number
  side: 'L' | 'R'
}

const sideOf = (right: boolean): 'L' | 'R' => (right ? 'R' : 'L')
const signOf = (dir: Direction): -1 | 0 | 1 => (dir === 'R' ? 1 : dir === 'L' ? -1 : 0)
const hasLeg = (it: Intersection, dir: Direction): boolean => !it[`no${dir}`]

export const junctionTurn = {
  /** Watches the next open junction. A car that drives itself, a bus and a truck have no driver's input. */
  turnCheck(input?: DriveInput): void {
    if (this.real() && !this.demo) {
      this.noteInside(this.junction !== null)
      this.finishJunction()
      return
    }
    const { p, world } = this
    const front = p.z + FRONT
    this.turnState.isInside = this.turnState.isWanted = false
    this.noteApproach(front)
    const isWatched = ({ dir, zStop, zEnd }: Intersection) =>
      !dir && zStop - front <= TURN_PLAN_PRE && front <= zEnd + WATCHED
    const it = world.inters.find(isWatched)
    if (!it || this.leaveByCrossStreet(it)) return
    // The first moments of a turn of the wheel count: the smoothed one comes late.
    const raw = (input?.steer ?? 0) * this.steerK()
    const steer = Math.abs(raw) > Math.abs(p.steer) ? raw : p.steer
    const intent = { it, d: front - it.zStop, steer, side: sideOf(steer > 0) }
    const dir = intent.d < INSIDE ? this.turnBeforeLine(intent) : this.turnInside(intent)
    if (dir) this.decide(it, dir)
  },

  /** Whether the car is in a junction whose direction is open: a variant may know it from elsewhere. */
  noteInside(isInside: boolean): void {
    this.turnState.isInside = isInside
  },

  /** A right turn on red is free, but counts where an accident is judged. */
  noteTurnOnRed(it: Intersection): void {
    const { taken } = this.turnState
    if (taken?.it === it) taken.red = true
  },

  /** Who changes from the real handling in the cross street has turned already, whatever his wheel says. */
  leaveByCrossStreet(it: Intersection): boolean {
    const { x, z } = this.p
    const side = sideOf(x > 0)
    const kerb = C.HALF + (x > 0 ? 0 : Math.max(it.owIn, it.owS))
    if (z < it.zStop || Math.abs(x) < kerb + CROSS_STREET || !hasLeg(it, side)) return false
    this.leaveBy(it, side, this.playerPose())
    return true
  },

  /** The speed with which a junction is approached counts for its turn, however much the driver brakes then. */
  noteApproach(front: number): void {
    const it = this.world.nextInter(front - TURN_LATE)
    const { turnState: turn } = this
    if (!it || it === turn.nearing || it.zStop - front > TURN_APPROACH_D) return
    turn.nearing = it
    turn.nearingV = Math.max(0, this.p.v)
  },

  turnInside({ it, d, steer, side }: Intent): Direction | null {
    const { psi, v } = this.p
    const onward = it.noS ? this.teeDir(it) : null
    if (d > TURN_LATE) return onward ?? 'S'
    this.turnState.isInside = true
    if (v <= CREEP) return null
    const lean = sideOf(psi > 0)
    if (Math.abs(psi) > TURN_PSI && hasLeg(it, lean)) return lean
    return Math.abs(steer) >= STEER && hasLeg(it, side) ? side : onward
  },

  /** Before the line the wheel may as well mean another lane. */
  turnBeforeLine({ it, d, steer, side }: Intent): Direction | null {
    const { p, body, demo, order } = this
    if (p.v <= CREEP) return null
    const sign = signOf(side)
    const isFree = !body && !demo
    const isEarly = d < -TURN_PRE
    const atEdge = p.x * sign > EDGE
    const plan = (body ? null : this.routeDir(it)) ?? this.planDir(it)
    const isAgainst = plan !== null && plan !== side
    const mayTurn = !isAgainst || (isEarly ? !body && atEdge && !order?.chase : !body || Boolean(order?.chase))
    const toPickup = order?.stage === 'pickup' && order.z < it.zStop + 5
    const steersIn = p.psi * steer > 0 && hasLeg(it, side) && mayTurn
    const hard = Math.abs(steer)
    this.turnState.isWanted = isFree && steersIn && hard >= STEER && !toPickup
    // From the outermost lane there is no other to change to, and who stands across the road doesn't change lanes.
    if (isEarly && !(isFree && mayTurn && !toPickup && (atEdge || p.psi * sign > TURN_EARLY_PSI))) return null
    if (steersIn && hard >= (atEdge && !body ? STEER : STEER_HARD)) {
      this.turnState.isInside = true
      return side
    }
    if (!it.noS || d < -TURN_LEAD) return null
    this.turnState.isInside = true
    return hard >= STEER && hasLeg(it, side) ? side : this.teeDir(it)
  },

  /** Commits a junction to a direction, for good. */
  decide(it: Intersection, wanted: Direction): void {
    const { turnState: turn } = this
    if (it.dir) return
    const { p, order, body, demo } = this
    let dir = hasLeg(it, wanted) ? wanted : it.noS ? this.teeDir(it) : 'S'
    const plan = this.planDir(it)
    const isAssisted = !this.real() && !body && !demo && !turn.exitPose
    const isTooFast = isAssisted && dir !== 'S' && !it.noS && p.v * 3.6 >= TURN_MAX_KMH
    if (isTooFast) {
      turn.refused = { it, sign: signOf(dir), x: clamp(p.x, -HOLD, HOLD) }
      dir = 'S'
    }
    this.syncTripRoute(order)
    const z = p.z
    const destZ = order?.destZ ?? 0
    const isWrong = plan !== null && plan !== dir && order?.chase?.state !== 'on'
    if (dir !== 'S' && !demo) this.turnSignal(dir === 'R' ? 1 : -1, '路口转弯')
    if (isWrong) this.planAnew(order!, isTooFast)
    if (isTooFast) {
      const next = isWrong ? '已重新导航' : '先直行'
      this.emit('toast', `车速太快，无法安全转弯，${next}；方向盘回中后可再转向`, 'info')
    }
    turn.isWrong = isWrong
    this.applyTurn(it, dir)
    turn.isWrong = false
    this.moveLedger(order, p.z - z, isWrong ? destZ : null)
    if (dir !== 'S') this.beginTurn(it, dir, isAssisted)
  },

  /** The navigation finds another way, and that is longer. */
  planAnew(order: TaxiOrder, isTold: boolean): void {
    const extra = between(this.chance, DETOUR)
    if (order.stage === 'pickup') order.z += extra
    else order.destZ += extra
    order.pen += DETOUR_MOOD
    if (!isTold) {
      const km = ((extra * C.SCALE) / 1000).toFixed(1)
      this.emit('toast', `走错路口了，导航重新规划（多绕 ${km} 公里）`, 'info')
    }
    this.navVoice('nav_reroute', 2)
  },

  /**
   * A new road gives the car another position without a metre driven. What a wrong turn adds to the way isn't paid.
   * @param destZ where the destination was before a wrong turn
   */
  moveLedger(order: TaxiOrder | null, dz: number, destZ: number | null): void {
    const route = order?.fareRoute
    if (!route) return
    route.z += dz
    if (destZ === null || order.stage !== 'trip' || route.paused) return
    route.debt += Math.max(0, order.destZ - destZ - dz)
    route.detoured = true
    this.emit('toast', '已偏离导航，绕行路段不加价', 'info')
  },

  /** The turn is over some metres behind its junction. */
  endTurn(): void {
    if (this.turnIt && this.p.z > this.turnIt.zEnd + TURN_OVER) this.turnIt = null
  },

  beginTurn(it: Intersection, dir: 'L' | 'R', isAssisted: boolean): void {
    const { p, turnState: turn } = this
    this.turnIt = it
    this.turnState.graceZ = it.zEnd + GRACE
    if (this.body) turn.bodyLane = nearestLane(p.x)
    if (!isAssisted) return
    const v = Math.max(0, p.v)
    const most = this.lateralGrip() / Math.max(1, v)
    turn.line = selectTurnPath(this.turningCar(), it, dir)
    turn.decidedT = this.t
    turn.sign = signOf(dir)
    turn.v0 = Math.max(v, turn.nearing === it ? turn.nearingV : 0)
    turn.yaw0 = clamp((v * Math.tan(wheelToDelta(p.steer))) / (WHEELBASE + UNDERSTEER * v * v), -most, most)
    turn.limit = this.limit()
    this.forgetDrift()
  },

  /** What the choice of a line has to know. */
  turningCar(): TurningCar {
    const { p, world, car } = this
    return {
      world,
      p,
      pose: { ...this.playerPose(), road: p.z },
      corner: car.corner,
      grip: this.lateralGrip(),
      slope: Math.max(0, this.slopeAcceleration()),
      isFree: (lane, z0, z1) => this.clearForPlayer(lane, z0, z1) && !this.ghostNear(lane, z0, z1),
    }
  },
} satisfies TurningRoom
