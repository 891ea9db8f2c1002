// One round of the oncoming traffic, and its cars on the open road.

import { clamp } from '../../../core/math'
import { C } from '../../../world/constants'
import { type Intersection, isTurned } from '../../../world/junction'
import { pathAt } from '../../../world/junction-path'
import { lightLeft } from '../../../world/signals'
import { CROSS_CAR } from '../../contact/targets'
import type { OncomingCar } from '../car'
import { oIn } from '../cross-street/lanes'
import { onNewRoad } from '../cross-street/meeting'
import { allowSpeed, BRAKING, HARD_BRAKING, PULLS_OUT, STARTING, UNLIMITED } from '../following'
import { GHOST_WAY } from '../ghosts/leaving'
import { isLong } from '../lanes'
import { TIGHT } from '../leader'
import type { TrafficRoom } from '../state'
import { isTwoWay, ONC_BEHIND, ONC_LOOK, ONC_STOP, oncAutoLeft } from './lanes'
import { LEFT } from './stop-line'

/** m/s round a corner of its own, and through the bend of a road that has turned */
export const CORNER_V = 6.5
const BEND_V = 6
/** m: a car honks at a player who is nearer */
export const HONKS = 9
/** m before its line within which a car minds the junction; and behind it, where it has gone */
const LINE_LOOK = 80
const OVER_LINE = 0.3
/** m before a corner that both lanes take, within which cars fall in behind each other, and by how much */
const STAGGERS = 45
export const STAGGER = 2
/** m before a bend or a corner from which that takes hard braking */
const LAST_CHANCE = 15
/** m behind a left turn within which the tail of a bus in the inner lane swings over the yellow line */
const TAIL_SWING = 10
/** m beside its own width that a car wants free to pass the player's, and by how much they touch unnoticed */
const PLAYER_ROOM = 0.3
const TOUCH = 0.05
/** m: so near to the player a car may keep him from driving off */
const TOUCHES = 0.3
/** m that a car keeps from an incident */
const INCIDENT_GAP = 2
/** s that a car waits to turn left, and of green that it needs to leave against the flow of a one-way street */
const PATIENCE = 8
const GREEN_LEFT = 15

/** What is next before a car: m to it, its speed, and whether it is the player. */
interface Ahead {
  gap: number
  v: number
  player: boolean
  /** m/s at which it falls in behind a car of the other lane */
  fallsIn: number
}

const ahead: Ahead = { gap: 0, v: 0, player: false, fallsIn: 0 }
const waitsSince = new WeakMap<OncomingCar, number>()
const gaveUp = new WeakSet<OncomingCar>()
const onPath = { x: 0, y: 0, a: 0, k: 0 }

function meet(gap: number, v = 0, player = false): void {
  if (gap >= ahead.gap) return
  ahead.gap = gap
  ahead.v = v
  ahead.player = player
}

/** @param late there is no room left for braking gently */
function fallIn(gap: number, v: number, late = false): void {
  if (late) meet(gap - STAGGER, v)
  else ahead.fallsIn = Math.min(ahead.fallsIn, allowSpeed(gap - STAGGER, v))
}

/** Takes a car's speed towards `pace`. */
export function approachPace(car: OncomingCar, pace: number, dt: number): void {
  const change = pace - car.v
  car.v = Math.max(0, car.v + clamp(change, -HARD_BRAKING * dt, STARTING * dt))
  car.brake = change < -0.3 || car.v < 0.3
}

/** Where the player has turned into a cross street, those who drove towards the junction there still do. */
function meetCrossCars({ x, z, w }: OncomingCar, it: Intersection): void {
  const side = it.dir === 'R' ? 1 : -1
  for (let i = 0; i < it.cross.length; i++) {
    const other = it.cross[i]
    if (other.dir === side) continue
    const { z: middle, lane } = onNewRoad(it, side, other.u, other.z - it.zStop)
    const isInLane = Math.abs(lane - x) < (CROSS_CAR.w + w) / 2 + 0.2
    if (isInLane && middle < z) meet(z - middle - CROSS_CAR.len / 2, other.v)
  }
}

export const oncomingStep = {
  oncTick(dt: number): void {
    const { onc } = this
    for (let i = onc.length - 1; i >= 0; i--) {
      const car = onc[i]
      if (car.dead > 0) {
        car.dead = Math.max(0, car.dead - dt)
        car.v = 0
        car.brake = true
      } else if (car.it ? this.oncIF(car, dt) : this.driveOncoming(car, dt)) onc.splice(i, 1)
    }
    this.oncRefill(dt)
  },

  /** One step on the road; true when the car is gone. */
  driveOncoming(car: OncomingCar, dt: number): boolean {
    const it = this.oncNext(car.z)
    car.vd = car.v6 * this.limK(car.z - 25, car.z)
    const { x } = car
    const incident = this.oncObstacle(car, dt)
    const pullsOut = car.x !== x
    this.oncLeader(car, it)
    // Whoever is hit stops faster than those behind can brake: they don't drive through him.
    const room = Math.min(
      incident - (pullsOut ? PULLS_OUT.gap : INCIDENT_GAP),
      ahead.v === 0 && ahead.gap >= 0 ? ahead.gap : UNLIMITED,
    )
    meet(incident)
    meet(this.playerTowards(car), 0, true)
    if (this.oncUnlock(car, dt, ahead.player && ahead.gap < TOUCHES)) return false
    let pace = Math.min(car.vd, Math.max(ahead.fallsIn, car.v - BRAKING * dt))
    if (it) pace = Math.min(pace, this.paceAtLine(car, it, ahead.gap))
    if (Math.abs(this.world.segAt(car.z - 6)?.curve ?? 0) > TIGHT) pace = Math.min(pace, BEND_V)
    let follows = allowSpeed(ahead.gap, ahead.v)
    if (pullsOut && ahead.gap > PULLS_OUT.gap) follows = Math.max(follows, PULLS_OUT.v)
    approachPace(car, Math.min(pace, follows), dt)
    car.v = Math.min(car.v, Math.max(0, room) / dt)
    car.z -= car.v * dt
    if (ahead.player && ahead.gap < HONKS) this.honkAtPlayer(car)
    if (it && car.z < it.zEnd && !oIn(it)) return this.leaveAtOneWay(car, it)
    return this.isLeftBehind(car)
  },

  /** The next oncoming car before one on the road, which comes to junction `it`. Read it at once. */
  oncLeader(car: OncomingCar, it: Intersection | null): Readonly<Ahead> {
    const { x, z } = car
    ahead.gap = ahead.fallsIn = UNLIMITED
    ahead.v = 0
    ahead.player = false
    // A long body swings into the next lane, so nobody turns off side by side.
    const staggers = it !== null && !isTurned(it) && !oIn(it) && z - it.zEnd < STAGGERS
    const isLate = staggers && z - it.zEnd < LAST_CHANCE
    const near = this.world.inInter(z, STAGGERS)
    const bend = near && isTurned(near) && z > near.zStop ? near : null
    for (let i = 0; i < this.onc.length; i++) {
      const other = this.onc[i]
      if (other === car) continue
      if (!other.it) {
        const gap = z - other.z - other.len
        const isAhead = other.z < z || (other.z === z && other.lane > car.lane)
        if (!isAhead) continue
        const isInLane = Math.abs(other.x - x) < (other.w + car.w) / 2 + 0.2
        if (bend && other.z + other.len > bend.zStop && (isInLane || isLong(car) || isLong(other))) {
          // The inside of a bend is much shorter than the road's own metres.
          const isInside = bend.dir === 'L' && other.z < bend.zEnd
          const along = this.bentGap(other, car, gap, x)
          const v = isInside ? other.v / 3 : other.v
          if (isInLane) meet(along, v)
          else fallIn(along, v, z - bend.zEnd < LAST_CHANCE)
        } else if (isInLane) meet(gap, other.v)
        else if (staggers && other.z > it.zEnd - STAGGER) fallIn(gap, other.v, isLate && isLong(other))
      } else if (other.P && (other.it === it ? !isTurned(other.it) : other.toRoad && z < other.it.zStart)) {
        // Behind the far zebra of a junction that has turned, the road is another one than the path's.
        const tail = pathAt(other.P, other.s - other.len, onPath)
        const gap = z - other.it.zStop - tail.y
        const isInLane = Math.abs(tail.x - x) < 1.8
        if (isInLane && gap > 0) meet(gap, other.v)
        else if (staggers && gap > -other.len) fallIn(gap, other.v, isLate && isLong(other))
      }
    }
    if (it && isTurned(it)) meetCrossCars(car, it)
    return ahead
  },

  /** m to the player, where he is in a car's lane. */
  playerTowards({ x, z, w }: OncomingCar): number {
    const { body } = this
    const half = w / 2
    if (body) {
      const { x0, x1, z0, z1 } = this.playerBounds()!
      // The tail may still be in the way when its front has passed.
      const isInLane = x0 < x + half + 0.2 && x1 > x - half - 0.2
      return isInLane && z0 < z + 0.5 ? Math.max(0, z - z1) : UNLIMITED
    }
    const reach = half + PLAYER_ROOM
    const there = this.playerSpanBetween(x - reach, x + reach)
    if (!there || there.z0 >= z) return UNLIMITED
    if (there.z1 <= z) return z - there.z1
    // Who is beside him needs no more than his own width to get past.
    const beside = this.playerSpanBetween(x - half + TOUCH, x + half - TOUCH)
    return beside && beside.z0 < z ? 0 : UNLIMITED
  },

  /**
   * m/s that the junction ahead allows. Its line counts also behind a car that still gets through.
   * @param lead m to whatever else is ahead
   */
  paceAtLine(car: OncomingCar, it: Intersection, lead: number): number {
    const { x, v } = car
    const line = car.z - it.zEnd - ONC_STOP
    if (line >= LINE_LOOK) return UNLIMITED
    const toStand = allowSpeed(line, 0)
    const toCorner = Math.sqrt(CORNER_V ** 2 + 2 * BRAKING * Math.max(0, line))
    if (isTurned(it)) {
      const forBus = it.fixed && it.dir === 'L' && this.body && line > -ONC_STOP && this.oncYield(it, x)
      return forBus || this.waitsAtTurn(it, v, line) || this.swingsAtPlayer(car, it, line) ? toStand : toCorner
    }
    const isBefore = line > -OVER_LINE
    if (isBefore && this.oncStop(it, x, v, line)) return toStand
    const pace =
      isBefore && !it.dir && this.oncLeft(it, x) === LEFT.maybe ? this.oncPace(it, car, line, lead) : UNLIMITED
    if (oIn(it)) return pace
    const crosses = line > -ONC_STOP && oncAutoLeft(car, it) && !gaveUp.has(car)
    if (!crosses || !(this.oncLeftYield(it) || this.waitsForTraffic(it, v, line))) return Math.min(pace, toCorner)
    if (v < 0.3) this.waitForGap(car, it)
    return toStand
  },

  /** Whether a long one would sweep the player with its tail, if it went round the corner now. */
  swingsAtPlayer(car: OncomingCar, it: Intersection, line: number): boolean {
    if (it.dir !== 'L' || car.lane !== 0 || !isLong(car) || line < -OVER_LINE) return false
    const { x0, z0, z1 } = this.playerSpan()
    return x0 < -C.LANE && z1 > it.zStart && z0 < it.zEnd + TAIL_SWING
  },

  /** Who finds no gap for his left turn goes right, while there is time to be gone before the cross traffic comes. */
  waitForGap(car: OncomingCar, it: Intersection): void {
    const since = waitsSince.get(car) ?? this.t
    waitsSince.set(car, since)
    if (this.t - since > PATIENCE && (it.xd !== 1 || lightLeft(it, this.t) > GREEN_LEFT)) gaveUp.add(car)
  },

  /** The road goes on one-way: a car takes the cross street, or keeps to it where the player has come round the corner. */
  leaveAtOneWay(car: OncomingCar, it: Intersection): boolean {
    if (!isTurned(it)) {
      this.oncToIF(car, it, car.z - it.zStop, !gaveUp.has(car))
      return false
    }
    const ghost = this.addGhost(car, GHOST_WAY.straight)
    ghost.th += Math.PI
    ghost.yieldBoxes = true
    // Those who look for ghosts by the road find it at the junction while it crosses.
    ghost.z0 = it.zStop - 20
    return true
  },

  isLeftBehind({ z, len }: OncomingCar): boolean {
    const { p } = this
    const under = this.world.segAt(z + len / 2)
    return z + len < p.z - ONC_BEHIND || z > p.z + ONC_LOOK + 10 || !(under?.inter || isTwoWay(under))
  },
} satisfies TrafficRoom
