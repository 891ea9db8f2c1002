// Who takes which part of a lane: asked before anything is put there or moves there.

import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Obstacle } from '../../world/segments'
import type { BodyBounds } from '../car/body'
import { FRONT, REAR } from '../contact/boxes'
import type { TrafficCar } from './car'
import type { TrafficRoom } from './state'

/** m that a warning triangle needs in each direction */
const TRIANGLE = 0.25
/** The player's car from its reference point: m ahead and behind, half its width, and half its length when it turns. */
const CAR = { front: FRONT, rear: REAR, half: 0.9, swing: 2.3 }
/** s: a faster car behind may come this near before someone pulls out */
const CLOSING = 2.5

/** The road that an obstacle takes, with the warning triangle that stands before it: lanes are left there already. */
export function obstacleStart({ z, warning }: Obstacle): number {
  return warning && !warning.fallen ? Math.min(z, warning.z - TRIANGLE) : z
}

export function obstacleEnd({ z, len, warning }: Obstacle): number {
  return warning && !warning.fallen ? Math.max(z + len, warning.z + TRIANGLE) : z + len
}

/** The centre of the lane next to the right of `x`; who is between two lanes moves one, and nobody leaves the road. */
export const rightLane = (x: number): number => Math.min(C.LANE, (Math.floor(x / C.LANE + 0.01) + 1) * C.LANE)

/** Buses and articulated lorries keep out of the left lane. */
export const isLong = ({ type }: Pick<TrafficCar, 'type'>): boolean => type === 'bus' || type === 'semi'

/** The player's corners from his reference point, in order around the car: m ahead and to the right. */
const CORNERS = [
  { ahead: -CAR.rear, right: -CAR.half },
  { ahead: CAR.front, right: -CAR.half },
  { ahead: CAR.front, right: CAR.half },
  { ahead: -CAR.rear, right: CAR.half },
]

const middle = emptyFrame()
const across = { z0: 0, z1: 0 }
const span: BodyBounds = { x0: 0, x1: 0, z0: 0, z1: 0 }

export const lanes = {
  /** Whether the lane centred at `x` is free from `za` to `zb`; for `self`, or for someone new. */
  clearAt(x: number, za: number, zb: number, self?: TrafficCar): boolean {
    return this.clearForPlayer(x, za, zb, self) && !this.playerInLane(x, za, zb, self?.w ?? 1.8)
  },

  /** The same when the player himself may be there. */
  clearForPlayer(x: number, za: number, zb: number, self?: TrafficCar): boolean {
    const { world, cars } = this
    if (!world.laneOk(x, za) || !world.laneOk(x, zb)) return false
    const width = self?.w ?? 1.8
    for (const car of cars) if (car !== self && this.holdsLane(car, x, za, zb, width, self)) return false
    return !world.obst.some(o => Math.abs(o.x - x) < 2.2 && obstacleStart(o) < zb && obstacleEnd(o) > za)
  },

  /** Whether a car is there, wants to be there, or comes up too fast. */
  holdsLane(car: TrafficCar, x: number, za: number, zb: number, width: number, self?: TrafficCar): boolean {
    const front = car.z + car.len
    const beside = Math.abs(car.x - x)
    if (front > za && car.z < zb) {
      return beside < Math.max(2.2, (car.w + width) / 2 + 0.2) || Math.abs(car.tx - x) < 2.2
    }
    return Boolean(self) && beside < 2.2 && front <= za && za - front < (car.v - self!.v) * CLOSING
  },

  playerInLane(x: number, za: number, zb: number, width: number): boolean {
    const { p } = this
    const body = this.playerBounds()
    if (!body) return Math.abs(p.x - x) < 2.2 && p.z - CAR.rear < zb && p.z + CAR.front > za
    const half = width / 2 + 0.2
    return body.x0 < x + half && body.x1 > x - half && body.z0 < zb && body.z1 > za
  },

  /** Whether a car that left the player's road is near a stretch of a lane. */
  ghostNear(x: number, za: number, zb: number): boolean {
    if (!this.ghosts.length) return false
    const f = this.world.frame((za + zb) / 2, middle)
    const [wx, wz] = [f.x + f.rx * x, f.z + f.rz * x]
    return this.ghosts.some(ghost => Math.hypot(ghost.x - wx, ghost.z - wz) < (zb - za) / 2 + ghost.len / 2 + 3)
  },

  /** The road that the player takes. Read it at once. */
  playerSpan(): Readonly<BodyBounds> {
    const body = this.playerBounds()
    if (body) return body
    const { x, z, psi } = this.p
    const half = CAR.half + Math.abs(psi) * CAR.swing
    span.z0 = z - CAR.rear
    span.z1 = z + CAR.front
    span.x0 = x - half
    span.x1 = x + half
    return span
  },

  /** The road that the player's car takes between two lateral positions, as it stands; null when it takes none. */
  playerSpanBetween(x0: number, x1: number): Readonly<typeof across> | null {
    const { x, z, psi } = this.p
    // Most who ask are in another lane.
    const reach = CAR.half + CAR.rear * Math.abs(psi)
    if (x - reach >= x1 || x + reach <= x0) return null
    const s = Math.sin(psi)
    const c = Math.cos(psi)
    across.z0 = Number.POSITIVE_INFINITY
    across.z1 = Number.NEGATIVE_INFINITY
    const last = CORNERS[3]
    let beforeX = x + last.ahead * s + last.right * c
    let beforeZ = z + last.ahead * c - last.right * s
    for (let i = 0; i < CORNERS.length; i++) {
      const { ahead, right } = CORNERS[i]
      const cornerX = x + ahead * s + right * c
      const cornerZ = z + ahead * c - right * s
      const isOutside = Math.max(beforeX, cornerX) <= x0 || Math.min(beforeX, cornerX) >= x1
      if (!isOutside) {
        const slope = beforeX === cornerX ? 0 : (cornerZ - beforeZ) / (cornerX - beforeX)
        const from = beforeZ + (clamp(beforeX, x0, x1) - beforeX) * slope
        const to = cornerZ + (clamp(cornerX, x0, x1) - cornerX) * slope
        across.z0 = Math.min(across.z0, from, to)
        across.z1 = Math.max(across.z1, from, to)
      }
      beforeX = cornerX
      beforeZ = cornerZ
    }
    return across.z1 > Number.NEGATIVE_INFINITY ? across : null
  },
} satisfies TrafficRoom
