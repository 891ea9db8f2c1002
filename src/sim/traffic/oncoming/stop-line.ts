// Whether an oncoming car may enter a junction. Its light is the player's; its line is the junction's far end.
import { clamp } from '../../../core/math'
import { C } from '../../../world/constants'
import { type Intersection, isTurned } from '../../../world/junction'
import { light, lightLeft } from '../../../world/signals'
import { FRONT } from '../../contact/boxes'
import { TURN_LATE, TURN_PRE } from '../../turning/limits'
import type { OncomingCar } from '../car'
import { oIn } from '../cross-street/lanes'
import { BRAKING, HARD_BRAKING, STARTING, UNLIMITED } from '../following'
import type { Neighbour } from '../junction-view'
import type { TrafficRoom } from '../state'
import { exitSide } from './lanes'

/** Will the player turn left across a lane? */
export const LEFT = { no: 0, yes: 1, maybe: 2 } as const

/** m before a lane, and behind it, within which a cross-street car takes it; and around one that stands after a crash */
const CROSSING = { before: 14, behind: 4, wreck: 3.5 }
/** m behind its line where a car is out of the way of a left turn, and m behind the player's line where he gets there */
const CLEARED = 26
const CONFLICT = 12
/** s that a car needs from its line until it is out of the way of those whom it crosses */
const CROSSES = 6
/** s after the red before those who waited for it are in his way */
const STARTS_LATE = 3
/** m that one who stands covers meanwhile */
const STARTS = 12

/** m in which a car stops at that braking */
const stopping = (v: number, braking: number): number => (v * v) / (2 * braking)
const canStop = (v: number, line: number): boolean => line > stopping(v, HARD_BRAKING)

export const oncomingStopLine = {
  /** Whether a car in lane `x`, `line` metres before its stop line, has to wait there. */
  oncStop(it: Intersection, x: number, v: number, line: number): boolean {
    if (canStop(v, line) && this.playerClearing(it)) return true
    const color = light(it, this.t)
    if (color === 'r' || (color === 'y' && line > stopping(v, BRAKING))) return true
    for (const car of it.cross ?? []) {
      const before = (x - car.u) * car.dir
      const isNear = before > -CROSSING.behind && before < CROSSING.before && !(car.hold && car.v < 0.5)
      if (car.dead > 0 ? Math.abs(before) < CROSSING.wreck : isNear) return true
    }
    // Who can't stop drives through, and doesn't halt in the way of the one who turns.
    return canStop(v, line) && (this.oncYield(it, x) || this.othersTurn(it))
  },

  oncLeft(it: Intersection, x: number): 0 | 1 | 2 {
    const { p } = this
    const front = p.z + FRONT
    const toLine = it.zStop - front
    if (it.dir === 'S' || it.dir === 'R' || front > it.zEnd + 4 || toLine > clamp(4 * p.v, 30, 60)) return LEFT.no
    const player = this.plIF(it)
    if (player.x + (this.body ? player.hx + C.LANE / 2 : C.LANE) < x) return LEFT.no
    if (it.dir === 'L' || (this.blink < 0 && !this.blinkAuto)) return LEFT.yes
    const isInLeftLane = p.x < -C.LANE / 2
    const leans = p.psi < -0.06 || (toLine < TURN_PRE + 4 && p.steer < -0.15)
    if ((isInLeftLane || toLine < TURN_PRE) && leans) return LEFT.yes
    const plan = this.order?.plan?.[it.id]
    if (plan === 'L') return isInLeftLane ? LEFT.yes : LEFT.maybe
    return isInLeftLane && !plan ? LEFT.maybe : LEFT.no
  },

  oncYield(it: Intersection, x: number): boolean {
    return this.oncLeft(it, x) === LEFT.yes
  },

  /**
   * m/s at which a car can still give way to a player who hasn't shown yet where he goes.
   * @param lead m to whatever is ahead of it
   */
  oncPace(it: Intersection, { v, vd, len }: OncomingCar, line: number, lead: number): number {
    const pace = Math.max(this.p.v, 2)
    const toLine = it.zStop - this.p.z - FRONT
    const untilDecided = Math.max(0, toLine + TURN_LATE) / pace
    const speedsUp = clamp((vd - v) / STARTING, 0, untilDecided)
    const then = v + STARTING * speedsUp
    const way = ((v + then) / 2) * speedsUp + then * (untilDecided - speedsUp)
    if (line - way >= stopping(then, BRAKING) || line < stopping(v, HARD_BRAKING)) return UNLIMITED
    const untilThere = (Math.max(0, toLine) + CONFLICT) / pace
    const isFirst = v > 1 && lead > line + 30 + len && (line + CLEARED + len) / v < untilThere - 0.6
    return isFirst ? UNLIMITED : Math.sqrt(2 * BRAKING * Math.max(0, line - 2.5))
  },

  /** Whether a car that turns left, across the player's side, has to wait for him. Not while he stands at his line. */
  oncLeftYield(it: Intersection): boolean {
    const { z0, z1, x1 } = this.playerSpan()
    const { v } = this.p
    if (z0 > it.zEnd + 1 || x1 < -C.HALF) return false
    return z1 > it.zStop || (v > 1 && z1 > it.zStop - clamp(7 * v, 30, 150))
  },

  /** Whether a car that would cross the player's side has to let its traffic pass first. */
  waitsForTraffic(it: Intersection, v: number, line: number): boolean {
    if (!canStop(v, line)) return false
    const isHeld = light(it, this.t) === 'r' && lightLeft(it, this.t) > CROSSES - STARTS_LATE
    const { z0, x0, x1 } = this.playerSpan()
    return this.cars.some(car => {
      const toLine = it.zStop - car.z - car.len
      if (car.parked || car.z > it.zEnd - 10) return false
      // Who is still on a road that turns right keeps to the inside of its corner.
      if (toLine < 0) return it.dir !== 'R' || toLine > -1
      // Who stands behind the player comes no sooner than he.
      const isQueued = car.v < 1 && car.z < z0 && z0 < it.zStop && car.x > x0 - 1 && car.x < x1 + 1
      return !isHeld && !isQueued && toLine < STARTS + CROSSES * car.v
    })
  },

  /** Whether somebody is on his way round the corner that the road takes, across the lanes from straight ahead. */
  othersTurn(it: Intersection): boolean {
    if (!isTurned(it)) return false
    if (this.onc.some(car => !car.it && car.z < it.zEnd + 1 && car.z + car.len > it.zStop)) return true
    if (it.dir === 'R') return false
    return this.cars.some(car => {
      const toLine = it.zStop - car.z - car.len
      if (car.z > it.zEnd || toLine > Math.max(0, 2 * car.v)) return false
      return toLine < 0 || this.npcDirection(car, it, 'L') === 'L'
    })
  },

  /**
   * Where the player has turned, oncoming cars come out of the cross street. Round the corner they go whatever the light
   * shows, but behind all who come straight through; straight across they go only while the others have red.
   */
  waitsAtTurn(it: Intersection, v: number, line: number): boolean {
    if (!canStop(v, line)) return false
    if (!oIn(it) && (light(it, this.t) !== 'r' || lightLeft(it, this.t) < CROSSES - 1)) return true
    if ((it.dir === 'R' || !oIn(it)) && this.waitsForTraffic(it, v, line)) return true
    const isHeld = light(it, this.t) === 'r' && lightLeft(it, this.t) > CROSSES
    return this.oncTargets(it).some(other => comesThrough(other, isHeld) && !queuesForRoad(other, it))
  },
} satisfies TrafficRoom

/** One that stands on its way into the player's new street, behind him perhaps, keeps to the other half of it. */
function queuesForRoad({ o }: Neighbour, it: Intersection): boolean {
  return o.v < 0.1 && 'P' in o && o.P !== null && !o.toRoad && exitSide(o.P) === it.dir
}

/** Whether a vehicle that isn't on the road is in a junction, or soon will be. */
function comesThrough({ o, way, x, z, th, len }: Neighbour, isHeld: boolean): boolean {
  if (way === 'along' || way === 'towards') return false
  // m from its middle to the middle of the junction, along its own heading
  const toMiddle = -x * Math.sin(th) + (15 + z) * Math.cos(th)
  const toEdge = toMiddle - 15 - len / 2
  if (toMiddle < -15 - len / 2) return false
  return toEdge < 0 || (!(isHeld && way === 'path') && toEdge < CROSSES * o.v)
}
