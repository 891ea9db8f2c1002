// A parked car that was hit doesn't stay: it drives off as soon as there is room.

import type { Random } from '../../core/random'
import { C } from '../../world/constants'
import type { Obstacle } from '../../world/segments'
import { HAZARD_SEC } from '../contact/crash'
import type { OncomingCar, TrafficCar } from './car'
import type { TrafficRoom } from './state'

/** s until it looks again */
const RETRY = 0.5

export const parkedCars = {
  parkedLeaveTick(): void {
    const { parkedLeaving: queue, world } = this
    for (let i = queue.length - 1; i >= 0; i--) {
      const car = queue[i]
      const at = world.obst.indexOf(car)
      // Its road is gone.
      if (at < 0) queue.splice(i, 1)
      if (at < 0 || (car.leaveAt ?? 0) > this.t) continue
      // It would be in its own way.
      world.obst.splice(at, 1)
      if (car.opposite ? this.leaveOpposite(car) : this.leaveKerb(car)) {
        queue.splice(i, 1)
        delete car.leaveAt
      } else {
        world.obst.splice(at, 0, car)
        car.leaveAt = this.t + RETRY
      }
    }
  },

  leaveKerb(parked: Obstacle): boolean {
    const { z, x, len } = parked
    const car = parked as unknown as TrafficCar
    // Whoever touches its tail is not in its way.
    const [from, to] = [z + 0.5, z + len + 8]
    if (!this.clearAt(C.LANE, from, to, car) || this.ghostNear(C.LANE, from, to)) return false
    Object.assign(car, { tx: x, v: 0 })
    this.driveOff(car)
    this.cars.push(car)
    return true
  },

  leaveOpposite(parked: Obstacle): boolean {
    const { z, x, len } = parked
    const { p } = this
    const playerBeside = Math.abs(p.x - x) < 2.5 && p.z > z - 15 && p.z < z + len
    if (playerBeside || !this.oncFree(x, z - 12, z + len - 0.5)) return false
    const car = parked as unknown as OncomingCar
    Object.assign(car, { v: 0, dead: 0, honk: false, it: null, P: null, s: 0, lane: 1, sStop: -1, toRoad: false })
    this.driveOff(car, this.oncR)
    this.onc.push(car)
    return true
  },

  driveOff(car: TrafficCar | OncomingCar, R?: Random): void {
    car.parked = false
    car.brake = false
    car.hazardUntil = this.t + HAZARD_SEC
    this.plainCar(car, R)
  },
} satisfies TrafficRoom
