// While the player's light is red, one or two cars cross the junction.
import { between } from '../../../core/random'
import type { Intersection } from '../../../world/junction'
import { cycleOf, greenOf, light, yellowOf } from '../../../world/signals'
import { CROSS_CAR } from '../../contact/targets'
import type { CrossCar } from '../car'
import { allowSpeed } from '../following'
import type { Footprint } from '../junction-view'
import { COLORS } from '../population'
import type { TrafficRoom } from '../state'
import { isFarOut, toEdge, X_OUT, xLaneY } from './lanes'

/** m behind and ahead of the player within which a junction has cars; and behind him, within which it gets new ones */
const X_KEEP = 200
const AHEAD = 650
const RELEASES = 40
/** A car starts so many s before it is so many m from the junction: further away than anybody makes it out. */
const LEAD = 20
const NEAR = 42
/** s from the beginning of red: when cars are that near, and when the timer for them is reset */
const WINDOW = [0.2, 1] as const
const RESET = -0.5
/** s between two cars, their m/s, and from which speed they take the inner lane */
const INTERVAL = [0.4, 0.7] as const
const SPEED = [13, 16] as const
const FAST = 14.5
/** m/s² */
const BRAKING = 12
const ACCELERATION = 3
/** m before the main road where a car waits for the player to clear it */
const WAITS = 3.75
/** It brakes for him as if it had so many m/s², and so many m sooner. */
const STARTLED = { braking: 10, margin: 3.1 }

function roll(car: CrossCar, dt: number): void {
  car.u += car.dir * car.v * dt
}

export const crossStep = {
  /** Whether junctions have any; for variants. */
  crossTraffic(): boolean {
    return true
  },

  crossTick(dt: number): void {
    const { z } = this.p
    for (const it of this.world.inters) {
      if (!it.IF || it.zEnd < z - X_KEEP || it.zStop > z + AHEAD) {
        if (it.cross.length) it.cross.length = 0
        continue
      }
      this.releaseCrossCars(it, dt)
      if (it.cross.length) this.moveCrossCars(it, dt)
    }
  },

  releaseCrossCars(it: Intersection, dt: number): void {
    const sinceRed = ((this.t + it.off) % cycleOf(it)) - greenOf(it) - yellowOf(it)
    const arrives = sinceRed + LEAD
    if (it.kingG || it.allGreen || arrives < RESET || it.zEnd < this.p.z - RELEASES) {
      it.spawnT = 0
      return
    }
    const isOpen = (!it.dir || it.dir === 'S') && !it.noX
    if (arrives <= WINDOW[0] || arrives >= WINDOW[1] || !isOpen || !this.crossTraffic()) return
    it.spawnT -= dt
    if (it.spawnT > 0) return
    const R = this.trafficR ?? this.chance
    it.spawnT = between(R, INTERVAL)
    // Drawn on a one-way street too: a stored stream counts on it.
    const drawn = R() < 0.5 ? 1 : -1
    const dir = it.xd || drawn
    const v0 = between(R, SPEED)
    const place = { dir, u: -dir * (NEAR + v0 * LEAD), z: it.zStop + xLaneY(it, dir, v0 > FAST) }
    // Two in one lane would catch up with each other on the way.
    if (it.cross.some(other => other.dir === dir && other.z === place.z && other.u * dir < 0)) return
    const car: CrossCar = { kind: 'xcar', ...place, v: v0, v0, col: Math.floor(R() * COLORS), honk: false, dead: 0 }
    if (this.junction?.it !== it || !this.isCrossCarSeen(it, car)) it.cross.push(car)
  },

  moveCrossCars(it: Intersection, dt: number): void {
    const { cross } = it
    if (cross.every(car => isFarOut(it, car))) {
      for (const car of cross) roll(car, dt)
      return
    }
    const isClearing = this.playerClearing(it)
    const player = this.playerFootprint(it)
    const turned = it.dir === 'R' ? 1 : it.dir === 'L' ? -1 : 0
    for (let i = cross.length - 1; i >= 0; i--) {
      const car = cross[i]
      if (isFarOut(it, car)) {
        roll(car, dt)
        continue
      }
      const joins = car.dir === turned && car.dead <= 0 && this.xJoin(it, car)
      if (!joins) this.driveCrossCar(it, car, player, isClearing, dt)
      // A one-way street that the player has turned round has no way out for who stands nose to nose with its traffic.
      const isTrapped = car.dir === -turned && !it.owX && car.v === 0 && !this.isCrossCarSeen(it, car)
      if (joins || isTrapped || car.u * car.dir > X_OUT) cross.splice(i, 1)
    }
  },

  driveCrossCar(it: Intersection, car: CrossCar, player: Footprint, isClearing: boolean, dt: number): void {
    const { u, dir, v } = car
    const lane = car.z - it.zStop
    const meets = lane + 1 > player.y0 && lane - 1 < player.y1
    // m to the near and to the far side of the player
    const ahead = dir > 0 ? player.x0 - u : u - player.x1
    const past = dir > 0 ? player.x1 - u : u - player.x0
    if (car.hold && light(it, this.t) === 'r') car.hold = false
    if (car.playerCrossContact) {
      if (car.playerCrossContact.until > this.t || (meets && past >= -CROSS_CAR.len / 2)) {
        this.yieldCrossCollision(it, car, dt)
        return
      }
      delete car.playerCrossContact
      car.dead = 0
    }

    const edge = toEdge(it, car)
    const braked = Math.max(0, v - BRAKING * dt)
    const follows = Math.max(braked, allowSpeed(this.xAhead(it, car), this.trafficState.crossV))
    if (car.dead > 0) {
      car.dead = Math.max(0, car.dead - dt)
      car.v = 0
      if (!car.dead) car.gone = true
    } else if ((car.hold || (isClearing && meets)) && edge > 0) {
      car.v = Math.min(v, follows, Math.max(braked, allowSpeed(Math.max(0, edge - WAITS), 0)))
      if (!car.hold) this.honkAtPlayer(car)
    } else if (meets && past > 0 && ahead < STARTLED.margin + (v * v) / (2 * STARTLED.braking)) {
      car.v = braked
      this.honkAtPlayer(car)
    } else {
      car.v = Math.min(car.v0, v + ACCELERATION * dt, follows)
    }
    roll(car, dt)
  },

  /** Once for each car. */
  honkAtPlayer(car: { honk: boolean }): void {
    if (car.honk || this.demo) return
    car.honk = true
    this.emit('sfx', 'xhorn')
  },
} satisfies TrafficRoom
