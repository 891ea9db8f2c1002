// What a shift pays and earns for the way itself.
import { addMeterCost } from '../energy/meter-cost'
import { CLOVER } from '../energy/vehicles'
import type { Sim } from './sim'

export const way = {
  accountForWay(dt: number): void {
    const { shift, moveState } = this
    const { today } = shift
    const handling = this.real() ? 'realS' : 'funS'
    today[handling] = (today[handling] ?? 0) + dt
    const km = (moveState.distance * this.distanceScale) / 1000
    today.km += km
    // `t` already includes `dt`, so this is true only when a whole second was passed: from 11.99
    // to 12.01, but not from 12.01 to 12.03.
    if (Math.floor(this.t) > Math.floor(this.t - dt)) this.stat('km')
    // `energyTick` takes over the cost here; charging below as well would count it twice.
    if (this.energyOn()) {
      this.energyTick(km, this.speedDrain)
      return
    }
    const cost = km * this.car.energy * (this.ordinaryCharm('clover') ? CLOVER : 1) * this.speedDrain
    if (this.daily) today.energy += cost
    else addMeterCost(today, cost)
  },
} satisfies ThisType<Sim>
