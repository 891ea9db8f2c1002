// Where the road doesn't lead an oncoming car through a junction, it follows a path in the junction's frame.
import { C } from '../../../world/constants'
import type { Intersection } from '../../../world/junction'
import { type JunctionPath, path, pathAt } from '../../../world/junction-path'
import { EXIT, exitOf } from '../../../world/junction-shape'
import { overlapDepth, withRoom } from '../../contact/boxes'
import { newCar, type OncomingCar } from '../car'
import { oIn, X_OUT } from '../cross-street/lanes'
import { onNewRoad } from '../cross-street/meeting'
import { allowSpeed, UNLIMITED } from '../following'
import { isLong } from '../lanes'
import type { TrafficRoom } from '../state'
import { PLAYER_LOCK_SEC } from '../unlocking'
import { exitSide, laneOf, ONC_STOP, ONC_X, oncAutoLeft } from './lanes'
import { approachPace, CORNER_V, HONKS, STAGGER } from './step'

/** y of the far end of a junction, and where every corner begins: on the far zebra */
const FAR_END = EXIT.S.y
const TURN_START = 28
/** m down the cross street where a path ends */
const RUN_OUT = 32
/** m before its line within which a car minds it */
const LINE_LOOK = 70
/** m before a junction within which the player may still follow a car down the cross street */
const MAY_FOLLOW = 150
/** m around a car that must be free for it to join the traffic */
const ROOM = 3
/** m/s out of a deadlock */
const BACK = 1.5
/** s for which a car may shut a junction behind the player */
const SHUTS = 20

/** s until a car in a junction drives on before a cross-street car that stands */
const PATIENCE = 8

const standsSince = new WeakMap<OncomingCar, number>()
const waitsSince = new WeakMap<OncomingCar, number>()
const onPath = { x: 0, y: 0, a: 0, k: 0 }

export const oncomingPaths = {
  /**
   * Puts a car on a path: straight through where the road goes on two-way, else into the cross street.
   * @param y of its front
   * @param autonomous it has come to the junction by itself; one that the player's turn hands over never turns left
   */
  oncToIF(car: OncomingCar, it: Intersection, y: number, autonomous = false): void {
    const left = autonomous && oncAutoLeft(car, it)
    const lane = laneOf(car)
    const x = ONC_X[lane]
    const toRoad = oIn(it) > 0
    const radius = TURN_START - EXIT.R.y - (left ? 0 : C.LANE * (lane + (it.owX ? 1 : 0)))
    const corner: [number, number][] = [
      [Math.max(0, y - TURN_START), 0],
      [(Math.PI / 2) * radius, (left ? -1 : 1) / radius],
      [RUN_OUT, 0],
    ]
    const P = path(x, y, Math.PI, toRoad ? [[y + car.len + 2, 0]] : corner)
    const line = y - FAR_END - ONC_STOP
    Object.assign(car, { it, P, s: 0, lane, x, sStop: line > 0 ? line : -1, toRoad })
    if (car.avoidLane !== undefined) car.avoidLane = undefined
    waitsSince.delete(car)
  },

  /** One step on a path; true when the car is gone. */
  oncIF(car: OncomingCar, dt: number): boolean {
    const it = car.it!
    const P = car.P!
    if (this.oncUnlock(car, dt, car.s > 0 && Math.abs(it.zStop - this.p.z) < LINE_LOOK)) return false
    const line = car.sStop - car.s
    const stops = car.sStop >= 0 && line > -0.05 && line < LINE_LOOK && this.oncStop(it, car.x, car.v, line)
    const look = 7 + (car.v * car.v) / 6
    const block = this.oncBlock(car, look)
    const gap = Math.min(stops ? line : UNLIMITED, block.gap, this.oncBoxBlock(car, look, this.hasWaited(car, line)))
    const turns = pathAt(P, car.s + 4, onPath).k !== 0
    approachPace(car, Math.min(car.vd, allowSpeed(gap, 0), turns ? CORNER_V : UNLIMITED, this.paceInTurn(car)), dt)
    car.s += car.v * dt
    if (block.player && block.gap === gap && gap < HONKS) this.honkAtPlayer(car)
    if (car.s < P.len) return this.leavesQueue(car, it, P, block.player)
    if (!car.toRoad) return this.leavesByCrossStreet(car, it, P)
    Object.assign(car, { z: it.zStop + P.y1 - (car.s - P.len), x: ONC_X[car.lane], it: null, P: null, sStop: -1 })
    return false
  },

  /** Whether a car has stood in the junction for so long that whoever stands there too may be waiting for it. */
  hasWaited(car: OncomingCar, line: number): boolean {
    const since = waitsSince.get(car)
    if (since !== undefined && this.t - since > PATIENCE) return true
    if (car.v >= 0.1 || line > -0.05) waitsSince.delete(car)
    else if (since === undefined) waitsSince.set(car, this.t)
    return false
  },

  /** m/s that keep a car from turning off side by side with a long one, whose ends swing into the next lane. */
  paceInTurn(car: OncomingCar): number {
    if (car.toRoad) return UNLIMITED
    const toCorner = (one: OncomingCar) => one.P!.parts[1].s0 - one.s
    let pace = UNLIMITED
    for (const other of this.onc) {
      if (other.it !== car.it || other.toRoad || other.lane === car.lane || !(isLong(car) || isLong(other))) continue
      const ahead = toCorner(car) - toCorner(other)
      const isThrough = other.s - other.len > other.P!.parts[2].s0
      if (isThrough || ahead < 0 || (ahead === 0 && car.lane)) continue
      pace = Math.min(pace, allowSpeed(ahead - other.len - STAGGER, other.v))
    }
    return pace
  },

  /** At the end of its path. A car that the player follows, or still may, drives on until it can join his traffic. */
  leavesByCrossStreet(car: OncomingCar, it: Intersection, P: JunctionPath): boolean {
    const isFollowed = it.dir === exitSide(P)
    if (isFollowed && this.oncJoin(car)) return true
    const mayBeFollowed = !it.dir && it.zStop - this.p.z < MAY_FOLLOW
    return !(isFollowed || mayBeFollowed) || Math.abs(pathAt(P, car.s, onPath).x) > X_OUT
  },

  /**
   * Whether one that stands on its way into the player's new street is gone from its path. Once round the corner it becomes
   * traffic, which can change lanes. Half way round it lies across all lanes, and goes at last, as a ghost that stands does.
   */
  leavesQueue(car: OncomingCar, it: Intersection, P: JunctionPath, isBehindPlayer: boolean): boolean {
    if (car.v >= 0.1 || car.toRoad || it.dir !== exitSide(P)) {
      standsSince.delete(car)
      return false
    }
    const middle = car.s - car.len / 2
    const isRound = middle >= P.parts[2].s0 && Math.abs(pathAt(P, middle, onPath).x) > Math.abs(exitOf(it, it.dir).x)
    if (isRound) return this.oncJoin(car, 0)
    if (!standsSince.has(car)) standsSince.set(car, this.t)
    return isBehindPlayer && this.p.z > it.zEnd && this.t - standsSince.get(car)! > SHUTS
  },

  /** Makes a car that has turned into the player's new street one of its traffic, if there is room. */
  oncJoin({ it, P, s, v, vd, v6, len, w, col, type, crashed }: OncomingCar, room = ROOM): boolean {
    const { x, y } = pathAt(P!, s, onPath)
    const { z: front, lane } = onNewRoad(it!, exitSide(P!) === 'R' ? 1 : -1, x, y)
    if (Math.abs(lane) > C.LANE || !this.clearAt(lane, front - len - room, front + room)) return false
    const car = newCar({ z: front - len, x: lane, v, vd, v6, len, w, col, type })
    if (crashed) car.crashed = true
    this.cars.push(car)
    return true
  },

  /** A car that has stood against the standing player for a while backs off; true while it does. */
  oncUnlock(car: OncomingCar, dt: number, isNear: boolean): boolean {
    const stands = isNear && !this.demo && Math.abs(this.p.v) <= 0.5 && car.v < 0.3
    const depth = stands ? this.depthInPlayer(car, 0) : 0
    if (!depth) {
      if (car.lockT) car.lockT = 0
      return false
    }
    car.lockT = (car.lockT ?? 0) + dt
    const back = car.it ? Math.min(car.s, BACK * dt) : BACK * dt
    // The tail of a long body would dig in.
    if (car.lockT < PLAYER_LOCK_SEC || this.depthInPlayer(car, back) > depth + 1e-9) return false
    car.v = 0
    car.brake = true
    if (car.it) car.s -= back
    else car.z += back
    return true
  },

  /** m by which a car, with some room around it, would be in the player's if it stood so much further back. */
  depthInPlayer(car: OncomingCar, back: number): number {
    const there = this.oncomingBox({ ...car, s: car.s - back, z: car.z + back })
    return overlapDepth(withRoom(there, 0.6, 0.6), this.playerBox())
  },
} satisfies TrafficRoom
