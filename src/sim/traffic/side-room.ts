// The room beside a car that changes lanes.
import { FRONT, REAR } from '../contact/boxes'
import type { TrafficCar } from './car'
import { UNLIMITED } from './following'
import { obstaclesAcross } from './obstacles'
import type { TrafficRoom } from './state'

/** What can stand or drive beside a car. */
interface Beside {
  x: number
  z: number
  w: number
  len: number
}

/** The player's car: m behind and ahead of its reference point, its width, and what it takes more when it turns. */
const TAXI = { rear: REAR, front: FRONT, w: 1.8, swing: 4.6 }
/** s: one who closes in from behind is seen so much earlier */
const CLOSING = 1.5
/** m between two cars side by side, and to a rider */
const ROOM = 0.15
const RIDER_ROOM = 0.2
/** A car is drawn turned by at most this angle (rad) while it changes lanes, fully from this speed (m/s) on. */
const MOST_YAW = 1.2
const FULL_YAW_V = 3
/** m that a turning car keeps from its neighbours, and the share of half its length by which an end swings out at most */
const KEPT = 0.05
const SWING = 0.6
/** m, the thickest wall */
const WALL = 0.3

const player: Beside = { x: 0, z: 0, w: 0, len: 0 }

export const sideRoom = {
  /** The player's car as something in the next lane. */
  playerBeside(): Readonly<Beside> {
    const bounds = this.playerBounds()
    const { p } = this
    player.x = bounds ? (bounds.x0 + bounds.x1) / 2 : p.x
    player.w = bounds ? bounds.x1 - bounds.x0 : TAXI.w + Math.abs(p.psi) * TAXI.swing
    player.z = bounds ? bounds.z0 : p.z - TAXI.rear
    player.len = bounds ? bounds.z1 - bounds.z0 : TAXI.rear + TAXI.front
    return player
  },

  /** Whether something is beside a car within `tol` metres of the middle of `lane`. */
  alongside(car: TrafficCar, lane: number, tol: number): boolean {
    const from = car.z - 2
    const to = car.z + car.len + 2
    const isIn = (o: Beside, reach: number) => Math.abs(o.x - lane) < reach && o.z < to && o.z + o.len > from
    if (this.cars.some(other => other !== car && isIn(other, tol))) return true
    if (obstaclesAcross(this.world.obst, lane, tol + 0.4).some(o => isIn(o, tol + 0.4))) return true
    return isIn(this.playerBeside(), this.body ? tol + player.w / 2 : tol + 0.2)
  },

  /**
   * Whether a car may move aside to `x` now. Whom it leaves doesn't matter, even when they touch.
   * @param passes the player behind it doesn't matter either: they stood nose to tail
   */
  sideFree(car: TrafficCar, x: number, passes: boolean): boolean {
    const from = car.z - 0.3
    const to = car.z + car.len + 0.3
    const isInWay = (o: Beside, room: number, closing: number) =>
      o.z < to &&
      o.z + o.len > from - Math.max(0, closing) * CLOSING &&
      Math.abs(o.x - x) < (o.w + car.w) / 2 + room &&
      Math.abs(o.x - x) < Math.abs(o.x - car.x)
    // Who stands at its tail waits for it: minding him too, both would stand for ever.
    const waitsBehind = (o: TrafficCar) =>
      o.v < 0.1 && o.z + o.len <= car.z && Math.abs(o.x - car.x) < (o.w + car.w) / 2
    if (this.cars.some(o => o !== car && isInWay(o, ROOM, o.v - car.v) && !waitsBehind(o))) return false
    if (obstaclesAcross(this.world.obst, x, (WALL + car.w) / 2 + ROOM).some(o => isInWay(o, ROOM, 0))) return false
    const { ebike, p } = this
    if (ebike && isInWay(ebike, RIDER_ROOM, 0)) return false
    if (passes && this.playerSpan().z1 <= car.z + 0.05) return true
    return !isInWay(this.playerBeside(), ROOM, p.v - car.v)
  },

  /**
   * m/s at which a car may move to the side `dir`: it turns while it does, and its nose and its tail must not swing into
   * those next to it.
   */
  swingRoom(car: TrafficCar, dir: -1 | 1): number {
    if (car.v <= 0) return UNLIMITED
    const { cars, ebike } = this
    let yaw = freeYaw(car, dir, this.playerBeside())
    for (let i = 0; i < cars.length; i++) if (cars[i] !== car) yaw = Math.min(yaw, freeYaw(car, dir, cars[i]))
    const reach = (WALL + car.w) / 2 + KEPT + (SWING * car.len) / 2
    const things = obstaclesAcross(this.world.obst, car.x, reach)
    for (let i = 0; i < things.length; i++) yaw = Math.min(yaw, freeYaw(car, dir, things[i]))
    // A rider sways.
    if (ebike) yaw = Math.min(yaw, freeYaw(car, dir, ebike, 0.4))
    if (yaw === UNLIMITED) return UNLIMITED
    return Math.max(4, car.v) * Math.tan(Math.min(yaw / Math.min(1, car.v / FULL_YAW_V), MOST_YAW))
  },
} satisfies TrafficRoom

/**
 * The angle by which a car can turn to the side `dir` before it touches something; `UNLIMITED` when it never does.
 * @param more m that this needs besides its width
 */
function freeYaw(car: TrafficCar, dir: -1 | 1, o: Beside, more = 0): number {
  const half = car.len / 2
  const middle = car.z + half
  const end = o.z + o.len
  const isNoseSide = o.x > car.x === dir > 0
  const isBeside = isNoseSide ? end >= middle && o.z <= car.z + car.len + 0.3 : end >= car.z - 0.3 && o.z <= middle
  if (!isBeside) return UNLIMITED
  const gap = Math.abs(o.x - car.x) - (o.w + more + car.w) / 2 - KEPT
  if (gap >= SWING * half) return UNLIMITED
  return gap > 0 ? Math.asin(gap / half) : 0
}
