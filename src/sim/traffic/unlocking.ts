// A car and the player's standing car can block each other for good. After a while the car finds a way out by itself. A
// queue or a red light is no such case: nobody may change lanes or back off without need.
import { C } from '../../world/constants'
import { overlapDepth, vehicleBox } from '../contact/boxes'
import { UNLOCK } from '../contact/yielding'
import { frontOf, type TrafficCar } from './car'
import { hasPart } from './following'
import { isLong } from './lanes'
import type { TrafficRoom } from './state'

/** s of standing against each other until a car acts */
export const PLAYER_LOCK_SEC = 4
/** m/s that count as standing: the car, and the player */
const STILL = 0.3
const PLAYER_STILL = 0.5
/** m/s backwards and aside */
const BACK = 0.75
const ASIDE = 0.6
/** m that a car backs off at most */
const MOST_BACK = 3
/** m: nearer to its lane a car has changed */
const ARRIVED = 0.1

export const unlocking = {
  /** s for which a car and the player have blocked each other. */
  playerLockTick(car: TrafficCar, dt: number): number {
    const { trafficState: traffic } = this
    if (!this.isLocked(car)) {
      traffic.lockedFor.delete(car)
      return 0
    }
    const time = (traffic.lockedFor.get(car) ?? 0) + dt
    traffic.lockedFor.set(car, time)
    return time
  },

  isLocked(car: TrafficCar): boolean {
    if (this.demo || car.v >= STILL || Math.abs(this.p.v) >= PLAYER_STILL) return false
    if (car.parked || car.tHold || hasPart(car)) return false
    const backs = car.unlockBackFrom !== undefined
    if (car.hz && !this.isHeldByContact(car) && !backs) return false
    const merges = car.tx !== car.x
    // So far ahead and behind, a car that backs off stays near all the way.
    if (!this.playerWithin(car, MOST_BACK + 0.5, 1.2)) return false
    const touches = car.playerContactUntil !== undefined && this.playerWithin(car, 0.3, 0.3)
    return (merges || touches || backs) && this.carLightGap(car) >= 4
  },

  /** Whether the player's car reaches into a car's own place, so much longer and wider on each side. */
  playerWithin(car: TrafficCar, along: number, beside: number): boolean {
    const { x0, x1, z0, z1 } = this.playerSpan()
    const half = car.w / 2 + beside
    return z0 < frontOf(car) + along && z1 > car.z - along && x0 < car.x + half && x1 > car.x - half
  },

  /** One step out of the lock: on in its lane change or back from it, straight on, into another lane, or back. */
  playerUnlock(car: TrafficCar, dt: number): void {
    const { x0, x1, z0, z1 } = this.playerSpan()
    if (Math.abs(car.tx - car.x) > ARRIVED) {
      const side = Math.sign(car.tx - car.x)
      const back = car.tx - side * C.LANE
      // Whoever came up beside it meanwhile waits for it too.
      const isTaken = z0 >= frontOf(car) && this.alongside(car, car.tx, 1.2)
      if (z1 <= car.z + 0.05) car.unlockMerge = this.t + UNLOCK
      else if ((isTaken || side * ((x0 + x1) / 2 - car.x) > 0) && Math.abs(back) <= C.LANE) car.tx = back
      else return
      this.release(car)
    } else if ((z0 + z1) / 2 <= car.z + car.len / 2) {
      car.playerContactUntil = this.t
      this.release(car)
    } else {
      const away = car.x >= (x0 + x1) / 2 ? 1 : -1
      if (!this.leaveLane(car, away)) this.backOff(car, away, dt)
    }
  },

  release(car: TrafficCar): void {
    car.unlockUntil = this.t + UNLOCK
    this.trafficState.lockedFor.delete(car)
  },

  leaveLane(car: TrafficCar, side: -1 | 1): boolean {
    const lane = Math.round(car.x / C.LANE + side) * C.LANE
    if (Math.abs(lane) > 3.6 || (lane < 0 && isLong(car)) || this.world.inInter(car.z, 5)) return false
    const [from, to] = [car.z - 6, frontOf(car) + 8]
    if (!this.clearAt(lane, from, to, car) || this.ghostNear(lane, from, to)) return false
    car.tx = lane
    this.release(car)
    return true
  },

  backOff(car: TrafficCar, away: -1 | 1, dt: number): void {
    car.unlockBackFrom ??= car.z
    const z = Math.max(car.unlockBackFrom - MOST_BACK, car.z - BACK * dt)
    if (this.body) {
      const player = vehicleBox(this.playerPose(), this.body)
      const now = overlapDepth(this.roadBox(car), player)
      const then = overlapDepth(this.roadBox({ ...car, z }), player)
      if (then && then >= now) {
        this.slideAside(car, away, now, dt)
        return
      }
    } else {
      const { x0, x1, z0, z1 } = this.playerSpan()
      const half = car.w / 2 + 0.1
      if (x0 < car.x + half && x1 > car.x - half && z0 < car.z && z1 > z - 0.5) return
    }
    if (!this.isFreeBehind(car, z - 0.5)) return
    car.z = z
    car.v = 0
  },

  isFreeBehind(car: TrafficCar, from: number): boolean {
    const isInWay = (o: { x: number; z: number; w?: number; len?: number }) =>
      Math.abs(o.x - car.x) < (car.w + (o.w ?? 2)) / 2 + 0.1 && o.z < car.z && o.z + (o.len ?? 0) > from
    if (this.cars.some(other => other !== car && isInWay(other)) || this.world.obst.some(isInWay)) return false
    return !this.ghostNear(car.x, from, car.z)
  },

  /** Beside a bus or truck, backing may not help: then the car makes room within its lane. */
  slideAside(car: TrafficCar, away: -1 | 1, depth: number, dt: number): void {
    const x = car.x + away * ASIDE * dt
    const lane = Math.round(car.x / C.LANE) * C.LANE
    if (Math.abs(x - lane) > (C.LANE - car.w) / 2) return
    const isInWay = (o: TrafficCar) =>
      o !== car && Math.abs(o.x - x) < (o.w + car.w) / 2 + 0.2 && o.z < frontOf(car) + 0.5 && frontOf(o) > car.z - 0.5
    if (this.cars.some(isInWay) || this.ghostNear(x, car.z, frontOf(car))) return
    const then = overlapDepth(this.roadBox({ ...car, x }), vehicleBox(this.playerPose(), this.body))
    if (then && then >= depth) return
    car.x = car.tx = x
    car.xv = car.v = 0
  },
} satisfies TrafficRoom
