// Where the lights make the traffic stop.
import type { Direction } from '../../world/junction'
import { light, lightLeft } from '../../world/signals'
import { frontOf, type TrafficCar } from './car'
import { BRAKING, UNLIMITED } from './following'
import type { TrafficRoom } from './state'

/** m: stop lines further away don't matter yet */
const LOOK = 80
/** m left before a stop line */
const MARGIN = 1.5

export const stopLines = {
  /**
   * m until a car has to stand for the next stop line, `UNLIMITED` when it may pass.
   * @param front road position of the car's front
   * @param bold runs a yellow light that it can clear
   * @param dir where it is going: whoever turns right doesn't wait for red
   */
  lightGap(front: number, v: number, bold = false, dir?: Direction): number {
    const it = this.world.nextInter(front - 0.5)
    if (!it || it.zStop - front > LOOK) return UNLIMITED
    const gap = it.zStop - front - MARGIN
    // Nobody follows the player into a junction that he has to clear.
    if (it.zStop - front > 0.5 && this.playerClearing(it)) return Math.max(0, gap)
    if (it.lgh && gap > 0) return gap
    if (dir === 'R') return UNLIMITED
    const color = light(it, this.t)
    if (color === 'g' || gap <= 0) return UNLIMITED
    if (color === 'r') return gap
    if (bold && gap < Math.max(v, 8) * (lightLeft(it, this.t) + 0.4)) return UNLIMITED
    return gap > (v * v) / (2 * BRAKING) ? gap : UNLIMITED
  },

  /** The same for a car of the traffic; for variants. */
  carLightGap(car: TrafficCar): number {
    return this.lightGap(frontOf(car), car.v, car.target)
  },
} satisfies TrafficRoom
