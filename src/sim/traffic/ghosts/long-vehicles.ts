// A bus or an articulated lorry would swing into the next lane in a corner. Where the road turns it goes straight on,
// across the way of those who turn: so it waits until the junction is empty, and nobody enters until it is through.
import { type Intersection, isTurned } from '../../../world/junction'
import { light } from '../../../world/signals'
import type { TrafficCar } from '../car'
import { BRAKING, UNLIMITED } from '../following'
import { isLong } from '../lanes'
import type { TrafficRoom } from '../state'
import { GHOST_WAY } from './leaving'

/** m before the stop line: where it begins to look, to hold the others back, to cross, and where it stands */
const LOOKS = 60
const HOLDS = 20
const CROSSES = 4.5
const STANDS = 1.5
/** m behind the stop line: whose front is there waits no more */
const OVER = 1
/** m behind the stop line where the road has left the lanes that go straight on */
const ROUND = 20
/** m/s², the braking of one who may still stay out of the junction */
const STAYS_OUT = 6

/** Whether something from `rear` to `front` is inside a junction, or can't stop before it any more. */
function isEntering(it: Intersection, rear: number, front: number, v: number): boolean {
  // Who stands round the corner may do so for long, and is in nobody's way straight on.
  if (v < 0.3 && rear > it.zStop + ROUND) return false
  return rear < it.zEnd + 2 && (front > it.zStop + 0.5 || (v > 2 && front > it.zStop - 1 - (v * v) / (2 * STAYS_OUT)))
}

export const longVehicles = {
  /** Whether anybody but `self` is in a junction, or about to be. */
  boxBusy(it: Intersection, self: TrafficCar): boolean {
    if (this.cars.some(car => car !== self && isEntering(it, car.z, car.z + car.len, car.v))) return true
    const { z0, z1 } = this.playerSpan()
    return isEntering(it, z0, z1, this.p.v)
  },

  /** The junction ahead of a long vehicle, if the road turns there. */
  turnBeforeLong(car: TrafficCar): Intersection | null {
    const it = this.world.nextInter(car.z + car.len - 5)
    return it && isTurned(it) ? it : null
  },

  /** m until a long vehicle has to stand and wait for the junction to empty. */
  longWait(car: TrafficCar): number {
    const it = this.turnBeforeLong(car)
    if (!it) return UNLIMITED
    const gap = it.zStop - car.z - car.len
    return gap <= LOOKS && gap >= -OVER && this.boxBusy(it, car) ? Math.max(0, gap - STANDS) : UNLIMITED
  },

  longStraight(i: number): boolean {
    const car = this.cars[i]
    const it = this.turnBeforeLong(car)
    if (!it || it.noS || car.target) return false
    const gap = it.zStop - car.z - car.len
    if (gap > CROSSES || car.z + car.len / 2 > it.zStart) return false
    // One that couldn't stop in time crosses all the same, and gives way: the corner is no place for it.
    const stops = light(it, this.t) !== 'g' && gap > (car.v * car.v) / (2 * BRAKING)
    if (gap >= -OVER && (stops || this.boxBusy(it, car))) return false
    if (this.npcDirection(car, it, 'S') !== 'S') return false
    this.ghostOf(i, GHOST_WAY.long).it = it
    return true
  },

  /** Closes the junctions at which a long vehicle is first in its lane, and opens all others. */
  holdForLong(): void {
    const { cars } = this
    for (const it of this.world.inters) if (it.lgh) it.lgh = false
    for (let i = 0; i < cars.length; i++) {
      const car = cars[i]
      const it = isLong(car) ? this.turnBeforeLong(car) : null
      if (!it || it.noS) continue
      const gap = it.zStop - car.z - car.len
      if (gap < HOLDS && gap > -OVER && this.isFirstInLane(car, it)) it.lgh = true
    }
  },

  isFirstInLane(car: TrafficCar, it: Intersection): boolean {
    const isQueued = (rear: number) => rear > car.z + car.len - 0.5 && rear < it.zStop + OVER
    const isInWay = (x: number, width: number) => Math.abs(x - car.x) < (width + car.w) / 2 + 0.2
    // Who is on its way into the lane keeps the long one back as well: both would wait for ever.
    const isAhead = ({ x, tx, w, z }: TrafficCar) => (isInWay(x, w) || isInWay(tx, w)) && isQueued(z)
    if (this.cars.some(other => other !== car && isAhead(other))) return false
    const { body, p } = this
    return !body || !isInWay(p.x, body.width) || !isQueued(this.playerSpan().z0)
  },
} satisfies TrafficRoom
