// Flashing twice or sounding the horn asks the car ahead to move over. Whoever is urged too often may lose his temper.
import { C } from '../../world/constants'
import type { TrafficCar } from '../traffic/car'
import { hasPart } from '../traffic/following'
import type { LawRoom } from './state'

/** m ahead, and s between two double flashes */
const REACH = 45
const AGAIN = 3
/** s after which urging a car begins anew, and within which it counts once */
const SERIES = 15
const ONCE = 3
/** Chance that a driver loses his temper: more for each time after the first, up to a limit. */
const TEMPER = 0.1
const TEMPER_MOST = 0.5

export const urging = {
  /** The nearest car in the player's way, up to `d` metres ahead. */
  aheadCar(d: number): TrafficCar | null {
    const front = this.frontZ()
    let nearest: TrafficCar | null = null
    for (const car of this.cars) {
      const gap = car.z - front
      if (gap < 0 || gap > d || Math.abs(car.x - this.p.x) >= 2) continue
      if (!nearest || car.z < nearest.z) nearest = car
    }
    return nearest
  },

  /** The second flash. */
  flashAhead(): void {
    if (this.demo || !this.beginFlash()) return
    const car = this.aheadCar(REACH)
    if (this.urgeAhead(car, 'flash') || !this.yieldAhead(car) || !this.markTold('toldFlash')) return
    this.emit('toast', '闪了两下远光，前车给你让道了', 'good')
  },

  /** Whoever flashes on and on asks once: false while the last time still counts. */
  beginFlash(): boolean {
    const { signalState: signals } = this
    if (this.t < signals.flashAfter) return false
    signals.flashAfter = this.t + AGAIN
    return true
  },

  /** The horn. True when the car ahead moves over. */
  honk(): boolean {
    this.signalState.honkedT = this.t
    this.rageProvoke()
    const car = this.aheadCar(REACH)
    return !this.urgeAhead(car, 'horn') && this.yieldAhead(car)
  },

  /** Whether the driver of a car that is urged loses his temper; then he doesn't make way. */
  urgeAhead(car: TrafficCar | null, by: 'horn' | 'flash'): boolean {
    const { signalState: signals } = this
    if (!car || !this.canBeAngered(car)) {
      signals.urged = null
      signals.urges = 0
      return false
    }
    const since = this.t - signals.urgedT
    const isSeries = car === signals.urged && since <= SERIES
    if (isSeries && since < ONCE) return false
    signals.urges = isSeries ? Math.min(signals.urges + 1, 1 + TEMPER_MOST / TEMPER) : 1
    signals.urged = car
    signals.urgedT = this.t
    const temper = (signals.urges - 1) * TEMPER
    if (!temper || this.chance() >= temper) return false
    this.rageFromFlash(car, by)
    return true
  },

  canBeAngered(car: TrafficCar): boolean {
    if (this.demo || this.eventState.hasRaged || this.rage || this.hz) return false
    return car.tx === car.x && !car.parked && !hasPart(car) && car.type !== 'bus'
  },

  /** Asks a car to change lanes. True when it does. */
  yieldAhead(car: TrafficCar | null): boolean {
    if (!car || car.tx !== car.x) return false
    const only = this.saHoldsLane(car) ? this.saLaneTarget(car, this.saCarRoute(car)!) : null
    const either = () => (this.chance() < 0.5 ? [-1, 1] : [1, -1])
    const sides = car.x >= 3.4 ? [-1] : car.x <= -3.4 ? [1] : either()
    for (const side of sides) {
      const lane = Math.round(car.x / C.LANE + side) * C.LANE
      if (Math.abs(lane) > C.LANE || (lane < 0 && car.type === 'bus') || (only !== null && lane !== only)) continue
      if (!this.clearAt(lane, car.z - 7, car.z + car.len + 8, car)) continue
      car.tx = lane
      return true
    }
    return false
  },
} satisfies LawRoom
