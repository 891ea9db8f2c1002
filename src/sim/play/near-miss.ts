// Overtaking close and fast: the player's taste for it is rewarded, his passenger's is not always.
import { FRONT, REAR } from '../contact/boxes'
import { NOT_PASSED, type TrafficCar } from '../traffic/car'
import type { PlayRoom } from './state'

/** m between the two cars; m/s at least, and faster than the other */
const CLOSE = 1.1
const FAST = 11
const FASTER = 2.5
const TIP = 2
/** Who is in a hurry enjoys it; these are scared. */
const THRILLED = ['hurry', 'chase']
const SCARED = ['sick', 'kid', 'labor', 'bride', 'pet']
const SHOCK = 4
/** Chance that anyone else says something. */
const REMARKS = 0.4

export const nearMisses = {
  /** Watches the room between the player and a car that he overtakes, and judges it when he is past. */
  nearMiss(car: TrafficCar): void {
    if (this.demo || car.parked || car.nmDone) return
    const { x, z, v } = this.p
    const front = car.z + car.len
    let nearest = car.nm ?? NOT_PASSED
    if (car.z < z + FRONT && front > z - REAR) {
      const room = Math.abs(car.x - x) - (car.w + 1.8) / 2
      if (room > 0 && room < nearest) nearest = car.nm = room
    }
    if (nearest === NOT_PASSED || front > z - REAR) return
    car.nmDone = true
    if (nearest < CLOSE && v > FAST && v > car.v + FASTER) this.rewardNearMiss()
  },

  rewardNearMiss(): void {
    this.count('near')
    this.emit('sfx', 'whoosh')
    this.emit('slowmo')
    this.style('擦肩而过', TIP)
    const { order } = this
    if (order?.stage !== 'trip') return
    const { id } = order.pax.tag
    if (THRILLED.includes(id)) {
      this.react('nearHurry')
    } else if (SCARED.includes(id)) {
      order.comfort -= SHOCK
      order.calm = 0
      this.react(id === 'kid' ? 'nearScared' : 'nearScared2')
    } else if (this.chance() < REMARKS) {
      this.react('nearOk')
    }
  },
} satisfies PlayRoom
