// What the phone promises of a ride before it is taken. The figures of the offer itself reckon with a free road; the meter
// will count the minutes at lights and junctions too, and they are half of a long ride's bill.
import { r1 } from '../../core/math'
import type { Sim } from '../../sim/sim'
import { taxiFare } from '../fare/fare'
import type { TaxiOffer } from '../types'

/** Fare kilometres in a game hour, lights and junctions included */
const PACE = 7

export function promiseOf({ car }: Pick<Sim, 'car'>, offer: TaxiOffer): { mins: number; fare: number; income: number } {
  const mins = (offer.km / PACE) * 60
  const fare = taxiFare(offer.km, mins, car, offer)
  // The platform's share is the one that the offer was made with.
  return { mins: Math.max(offer.estMin, Math.round(mins)), fare, income: r1((fare * offer.income) / offer.est) }
}
