// The car that drives itself behind a screen meets others by lane and position. Nothing is charged: it only must not drive
// through anyone.

import { ifLocal } from '../../world/junction-shape'
import type { OncomingCar } from '../traffic/car'
import { boxOverlap, FRONT, REAR, WIDTH } from './boxes'
import { CROSS_WAIT, withWalls } from './collision'
import type { ContactRoom } from './state'
import type { Hittable } from './targets'

/** m left between two cars */
const GAP = 0.02
/** m: two that overlap less only scrape each other; and from a junction, within which cars on its paths are met */
const SCRAPE = 0.5
const NEAR_PATH = 70

interface InLane extends Hittable {
  z: number
  x: number
  v: number
  len: number
  w: number
}

export const laneCollision = {
  laneCollide(): void {
    for (const car of this.cars) this.meetInLane(car)
    for (const o of this.world.obst) this.meetInLane(o)
    this.meetEbike()
    this.meetCrossCars()
    this.oncCollide()
  },

  oncCollide(): void {
    const { p } = this
    for (const car of this.onc) {
      if (car.it) {
        const isNear = Math.abs(car.it.zStop - p.z) <= NEAR_PATH
        if (isNear && boxOverlap(this.oncomingBox(car), this.playerBox())) this.meetHeadOn(car)
        continue
      }
      const beside = (car.w + WIDTH) / 2
      const aside = Math.abs(car.x - p.x)
      if (aside >= beside || car.z >= p.z + FRONT || car.z + car.len <= p.z - REAR) continue
      // With `beside` at 1.9, 1.5 m between the middles is an overlap of 0.4 and only a scrape; at
      // 1.3 m the overlap is 0.6 and the two meet head-on.
      if (aside > beside - SCRAPE) {
        this.glanceOff(car, beside)
        continue
      }
      // The player is set back only if `moveState.front` is at most 0.6 m past the car's near end;
      // deeper in, `p.z` stays and the crash still counts.
      if (this.moveState.front <= car.z + 0.6) p.z = car.z - FRONT - GAP
      this.meetHeadOn(car)
    }
  },

  meetHeadOn(car: OncomingCar): void {
    const { p } = this
    // Both speeds add up, 10 and 8 making 18, while a player who rolls backwards counts as 0. It
    // has to be taken before the speeds are cleared.
    const impact = Math.max(0, p.v) + car.v
    this.noteHit(car, car.v, p.v)
    p.v = car.v = 0
    this.holdOncoming(car, CROSS_WAIT)
    this.crash(impact, '撞车', car)
  },

  /** @param beside m between the middles of the two when they touch */
  glanceOff(other: InLane, beside: number): void {
    const { p } = this
    // Keeps the side on which the player already is: from 2, beside something at 3 with `beside`
    // 1.9, he goes to 1.08. Equal positions go to the higher `x`.
    p.x = other.x + (p.x < other.x ? -1 : 1) * (beside + GAP)
    p.psi *= 0.3
    this.crash(3, '剐蹭', other)
  },

  meetInLane(other: InLane): void {
    const { p } = this
    const beside = (other.w + WIDTH) / 2
    const tail = p.z - REAR
    const end = other.z + other.len
    if (Math.abs(other.x - p.x) >= beside || other.z >= p.z + FRONT || end <= tail) return

    if (this.rage && other === this.rage.car) this.rage.hit = true
    const closing = p.v - other.v
    // Backing in counts only if the tail, worked out from `moveState.front`, is at most 0.5 m
    // inside the far end. At -1.5 against something doing 5 the impact is 2 * (1 + 1.5) = 5.
    if (p.v < -0.05 && this.moveState.front - FRONT - REAR >= end - 0.5) {
      const impact = 2 * (0.2 * Math.max(0, other.v) - p.v)
      this.noteHit(other, other.v, p.v)
      p.z = end + REAR + GAP
      p.v = 0
      this.crash(impact, '倒车撞车', other)
    } else if (this.moveState.front <= other.z + 0.5) {
      this.noteHit(other, other.v, p.v)
      p.z = other.z - FRONT - GAP
      // At 20 into a car doing 10, the player drops to 6 and the car, unless parked, rises to 13;
      // `closing` stays 10 because it was taken before.
      p.v = Math.max(0, 0.6 * Math.min(p.v, other.v))
      if (!other.parked) other.v += 0.3 * Math.max(0, closing)
      this.crash(closing, withWalls(other.kind === 'work' ? '撞上施工围挡' : '追尾', other), other)
    } else if (!other.parked && other.z < tail && end < tail + 1.5) {
      // Hit from behind, the player keeps his place and speed: only the other is set back and
      // slowed.
      this.noteHit(other, other.v, p.v)
      other.z = tail - other.len - GAP
      other.v = Math.min(other.v, p.v)
      this.crash(-closing, '被追尾', other)
    } else this.glanceOff(other, beside)
  },

  /** A rider who is hit is pushed clear; one who lies there is in the way. */
  meetEbike(): void {
    const { p, ebike: bike } = this
    if (!bike || bike.hurt) return
    const beside = (bike.w + WIDTH) / 2
    const front = p.z + FRONT
    if (Math.abs(bike.x - p.x) >= beside || bike.z >= front || bike.z + bike.len <= p.z - REAR) return
    const isAhead = bike.z > front - 1.5
    // Signed from the player towards the rider, so the two keep their sides whichever of them
    // moves: the rider by `+ aside`, the player by `- aside`.
    const aside = (bike.x < p.x ? -1 : 1) * (beside + GAP)
    if (bike.hit) {
      if (isAhead) Object.assign(p, { z: bike.z - FRONT - GAP, v: Math.min(0, p.v) })
      else p.x = bike.x - aside
      return
    }
    const impact = Math.max(p.v - bike.v, 2)
    Object.assign(bike, { hit: true, t: 0 }, isAhead ? { z: front + 0.05 } : { x: p.x + aside })
    p.v = Math.min(p.v, 1)
    this.crash(impact, '撞上电动车', bike)
  },

  meetCrossCars(): void {
    const { p } = this
    for (const it of this.world.inters) {
      if (!it.cross.length || p.z < it.zStop - 10 || p.z > it.zEnd + 10) continue
      const pose = this.playerPose()
      const at = ifLocal(it.IF, pose.x, pose.z)
      const z = it.zStop + at.y
      for (const car of it.cross) {
        const inLane = car.z - 1 < z + FRONT && car.z + 1 > z - REAR
        if (car.dead > 0 || car.gone || !inLane || Math.abs(car.u - at.x) >= 3.1) continue
        // The other car comes from the side, and half its speed counts: 8 and 6 make 11. For a
        // second car in the loop `p.v` is already 0.
        const impact = p.v + 0.5 * car.v
        this.noteHit(car, car.v, p.v)
        p.v = 0
        this.holdCrossCollision(car, CROSS_WAIT)
        this.crash(impact, '撞车', car)
      }
    }
  },
} satisfies ContactRoom
