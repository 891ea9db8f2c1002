// What a ride costs. A ride keeps the factors that it was offered with, and the rule of its own time.
import { r1 } from '../../core/math'
import type { FareSnapshot } from '../types'

/** Yuan at the start, for each kilometre beyond the first two, and for each game minute. */
export const FARE = { base: 15, perKm: 4, perMin: 0.5 } as const
const FARE_V3_PER_MIN = 1.03
export const KM_IN_BASE = 2

/** Factor on long rides, today and in orders of the oldest rule. */
export const TAXI_BIG = 1.3
export const BIG = 1.8

type FareCar = { mult?: number }

/**
 * @param km fare kilometres
 * @param mins game minutes
 * @param factor all factors on the ride as one
 */
const fare = (km: number, mins: number, car: FareCar, factor: number, perMin: number = FARE.perMin): number =>
  r1((FARE.base + Math.max(0, km - KM_IN_BASE) * FARE.perKm + mins * perMin) * (car.mult ?? 1) * factor)

/** Factor on fares by the hour of the day (with fractions). */
export function surgeAt(hour: number): number {
  if ((hour >= 7 && hour < 9.5) || (hour >= 17 && hour < 19.5)) return 1.4
  return hour >= 23 || hour < 5 ? 1.2 : 1
}

/** Newer fares add up what the older ones multiply. */
export const fareV2 = (version?: number): boolean => version === 2 || version === 3

export const farePerMin = (version?: number): number => (version === 3 ? FARE_V3_PER_MIN : FARE.perMin)

/** Several factors as one, their gains added. */
export const additiveMultiplier = (...factors: (number | undefined)[]): number =>
  factors.reduce<number>((all, factor = 1) => all + factor - 1, 1)

type Factors = Partial<FareSnapshot>

/** All that was offered on top of the plain fare, as one factor. */
export function taxiFareMultiplier({ surge, rain, big, ...ride }: Factors): number {
  if (!fareV2(ride.fareVersion)) return (surge || 1) * (rain || 1) * (big ? BIG : 1)
  return additiveMultiplier(surge || 1, rain || 1, big ? (ride.bigMultiplier ?? TAXI_BIG) : 1, ride.serviceMultiplier)
}

export function taxiFare(km: number, mins: number, car: FareCar, ride: Factors): number {
  const { fareVersion, surge, rain, big } = ride
  if (fareV2(fareVersion)) return fare(km, mins, car, taxiFareMultiplier(ride), farePerMin(fareVersion))
  // Old orders were rounded twice, and are to the end.
  return r1(fare(km, mins, car, (surge || 1) * (rain || 1)) * (big ? BIG : 1))
}

/** What an order keeps of its offer, and a bill of its order. */
export function fareSnapshot(ride: Factors): FareSnapshot {
  const { surge = 1, rain, weatherKind, big, fareVersion, bigMultiplier, serviceMultiplier, serviceLabel } = ride
  return {
    surge,
    rain: rain || 1,
    weatherKind: weatherKind ?? 'rain',
    big: Boolean(big),
    ...(fareV2(fareVersion) && { fareVersion, bigMultiplier: bigMultiplier ?? TAXI_BIG }),
    ...(serviceMultiplier && { serviceMultiplier, serviceLabel }),
  }
}
