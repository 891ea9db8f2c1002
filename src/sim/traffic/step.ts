// One round of the traffic: every car looks ahead, takes its speed and its lane, and moves.

import { clamp } from '../../core/math'
import { isTurn } from '../../world/junction'
import type { World } from '../../world/world'
import type { TrafficCar } from './car'
import {
  BRAKING,
  HARD_BRAKING,
  hasPart,
  PULLS_OUT,
  STARTING,
  stopSpeed,
  trafficFollowSpeed,
  UNLIMITED,
} from './following'
import { isLong } from './lanes'
import { TIGHT } from './leader'
import type { TrafficRoom } from './state'
import { PLAYER_LOCK_SEC } from './unlocking'

/** m/s²: where nothing forces a car, it slows down gently */
const SOFT = 2.5
const ACCELERATION = { car: STARTING, rage: 3.8, urgent: 3.2 }
/** m/s through the bends of a junction, and how far before one (m) a faster car begins to slow down */
const BEND_V = 6
const BEND_LOOK = 60
const FAST = 8
/** m/s at which a car counts as standing */
const STILL = 0.1
/** of its wanted speed, while its lane ends and it looks for a gap in the next */
const MERGES = 0.7

/** What binds a car in this step. */
export interface View {
  /** m to the next one ahead, his speed, and whether he is the player */
  gap: number
  v: number
  player: boolean
  /** m/s that he allows */
  pace: number
  /** a light is what binds the car, and a light ahead is not green */
  held: boolean
  red: boolean
}

/**
 * `isBeside`: somebody is in the lane that a car changes to, beside it and further on; `isTight`: a car that pulls out has
 * no room to roll on while it does, and rolls back.
 */
const view: View & { isBeside: boolean; isTight: boolean } = {
  gap: 0,
  v: 0,
  player: false,
  pace: 0,
  held: false,
  red: false,
  isBeside: false,
  isTight: false,
}

export const trafficStep = {
  traffic(dt: number): void {
    const { trafficState: traffic } = this
    if (!this.demo) this.parkedLeaveTick()
    this.xWorld()
    // The index holds places in the list: nobody may join or leave while the cars drive.
    traffic.leaders.sort(this.cars, dt)
    const { cars } = this
    for (let i = 0; i < cars.length; i++) this.driveCar(cars[i], dt)
    traffic.leaders.forget()
    this.ghostTick(dt)
    this.tendCars(dt)
    this.crossTick(dt)
    this.oncTick(dt)
  },

  driveCar(car: TrafficCar, dt: number): void {
    if (car.chaseLeaveAt !== undefined && !this.leavesKerb(car)) return
    const lock = this.playerLockTick(car, dt)
    if (lock < PLAYER_LOCK_SEC) {
      if ((car.unlockUntil ?? 0) <= this.t && this.yieldCollisionCar(car, dt)) return
      car.unlockBackFrom = undefined
    }
    if (car.target) this.chaseLaneTick(car, dt)
    this.lookAhead(car)
    this.choosePace(car, dt)
    this.chooseLane(car, view, dt)
    if (car.pull) this.pullTick(car, dt)
    if (lock >= PLAYER_LOCK_SEC) this.playerUnlock(car, dt)
    // Who stands at a light, or beside somebody in his new lane, finishes the change when he rolls again.
    if (car.v < STILL && (view.held || view.isBeside)) car.xv = 0
    else this.moveAcross(car, dt)
    if (car.xv && view.isTight && car.v < STILL) car.z -= PULLS_OUT.v * dt
    if (car.brake && this.runsInto(car, car.v * dt)) car.v = 0
    car.z += car.v * dt
    this.nearMiss(car)
  },

  /** A car that was followed stands at the kerb for a while. */
  leavesKerb(car: TrafficCar): boolean {
    if (this.t < car.chaseLeaveAt!) return false
    delete car.chaseLeaveAt
    delete car.stopZ
    car.parked = false
    this.plainCar(car)
    return true
  },

  lookAhead(car: TrafficCar): void {
    const front = car.z + car.len
    view.isBeside = view.isTight = false
    this.lookInLane(car, car.x)
    if (car.tx !== car.x) {
      const { gap, v, player, pace } = view
      this.lookInLane(car, car.tx)
      view.isBeside = view.gap < 0
      if (view.pace >= pace) {
        view.gap = gap
        view.v = v
        view.player = player
        view.pace = pace
      }
    }
    // A long vehicle waits for an empty junction as for a light.
    const line = Math.min(this.carLightGap(car), isLong(car) ? this.longWait(car) : UNLIMITED)
    view.red = line < UNLIMITED
    view.held = view.red && stopSpeed(line) <= view.pace
    if (view.held) standAt(line)
    const stop = Math.min(this.lastGap(car), car.stopZ === undefined ? UNLIMITED : Math.max(0, car.stopZ - front))
    if (stopSpeed(stop) < view.pace) standAt(stop)
  },

  lookInLane(car: TrafficCar, lx: number): void {
    view.gap = this.leader(car, lx)
    view.v = this.trafficState.aheadV
    view.player = this.trafficState.isPlayerAhead
    view.pace = trafficFollowSpeed(car, view.gap, view.v)
    if (!car.xv || view.pace >= PULLS_OUT.v) return
    if (lx === car.x) view.isTight = this.rollsBack(car, view.gap)
    if (!view.isTight && view.gap > PULLS_OUT.gap) view.pace = PULLS_OUT.v
  },

  choosePace(car: TrafficCar, dt: number): void {
    const front = car.z + car.len
    const isOrdinary = car.v6 !== undefined && !hasPart(car)
    if (isOrdinary && !car.hz) car.vd = car.v6! * this.limK(front + 25, car.z)
    const most = this.highwayPace(car, Math.min(view.pace, this.trafficCap(car), this.bendPace(car, front)))
    const change = Math.min(car.vd, most) - car.v
    // Whoever only follows his own wish takes his time.
    const isCalm = most >= car.v && (isOrdinary || Boolean(car.target && !car.pull && !car.rage))
    car.v = Math.max(0, car.v + clamp(change, -(isCalm ? SOFT : HARD_BRAKING) * dt, accelerationOf(car) * dt))
    car.brake = change < -0.3 || car.v < 0.3
  },

  /** m/s on ramps, plazas and the main line, of `most` that everything else allows */
  highwayPace(car: TrafficCar, most: number): number {
    const s = this.world.segAt(car.z + car.len)
    if (!s?.hw && !s?.zb && !car.hz && !car.tHold) return most
    const area = this.saCarRoute(car)
    return this.hwCarV(car, s, Math.min(car.vd, most, area ? this.saCarLane(car, area) : UNLIMITED))
  },

  /** A car that the player hits stops at once, faster than those behind it can brake: they don't drive through it. */
  runsInto(car: TrafficCar, way: number): boolean {
    const { cars } = this
    const front = car.z + car.len
    for (let i = 0; i < cars.length; i++) {
      const o = cars[i]
      if (o.z >= front && o.z < front + way && Math.abs(o.x - car.x) < (o.w + car.w) / 2 && o !== car) return true
    }
    return false
  },

  /** m/s, whatever keeps a car back besides; for variants */
  trafficCap(_car: TrafficCar): number {
    return UNLIMITED
  },

  /** m/s for the bends of a junction where the road turns, and on the way there */
  bendPace(car: TrafficCar, front: number): number {
    const { world } = this
    if (isTight(world, front) || isTight(world, front + 8)) return BEND_V
    // Beside a queue of its own speed it would never find a gap.
    if (this.isClosedAhead(car, car.x)) return MERGES * car.vd
    const it = car.v > FAST ? world.nextInter(front - 0.5) : null
    if (!it || !(isTurn(it.dir) || it.noS) || it.zStart - front >= BEND_LOOK) return UNLIMITED
    return Math.sqrt(BEND_V ** 2 + 2 * BRAKING * Math.max(0, it.zStart - front))
  },
} satisfies TrafficRoom

const isTight = (world: World, z: number): boolean => Math.abs(world.segAt(z)?.curve ?? 0) > TIGHT

/** Something that stands binds the car. */
function standAt(gap: number): void {
  view.gap = gap
  view.v = 0
  view.player = false
  view.pace = stopSpeed(gap)
}

function accelerationOf({ rival, rage, target, amb }: TrafficCar): number {
  if (rival) return ACCELERATION.car
  if (rage) return ACCELERATION.rage
  return target || amb ? ACCELERATION.urgent : ACCELERATION.car
}
