// What a load pays, how long it may take, and in what weather. Amounts are minor units of 0.1 yuan.
import { CLOCK_RATE } from '../sim/moment'
import type { Forecast, FreightOffer, PriceBreakdown, RunRoute } from './record'
import { pricing, rules } from './terms'
import { type FreightVehicle, vehicleSpec, vehicles } from './trucks'

/** s of a deadline: for cargo that is not urgent, for a full load, and for each barrier at a highway's entry */
const SPARE = { calm: 90, fullLoad: 30, entryToll: 12 }

const FORECASTS = {
  clear: { label: '晴天，沿途留意施工和车流', allowance: 0 },
  rain: { label: '途中有雨，开雨刮并提前刹车', allowance: 90 },
  snow: { label: '途中有雪，低速转向、留足车距', allowance: 90 },
}

export function forecastOf(round: number): Forecast {
  const kind = (['clear', 'rain', 'snow', 'clear'] as const)[round % 4]
  return { kind, ...FORECASTS[kind] }
}

/** kg */
export const loadWeight = (capacity: number, share: number): number => Math.round((capacity * share) / 5) * 5

/** Whoever delivers whole and lawfully keeps the pay of the minutes and his costs. The fuel is always the box truck's. */
export function baseQuote(km: number, seconds: number, tollMinor: number, multiplier: number): number {
  const costs = Math.ceil((km + 1) * vehicles.freight_box.energy * 10) + tollMinor
  const target = (seconds / 60) * pricing.netPerMinute * 10 + costs
  return Math.ceil((target / ((1 - rules.commissionRate) * (1 + rules.tipRate + rules.lawRate))) * multiplier)
}

/** What a price was worked out from: `reference` s are paid, `standard` s are shown. */
export interface PriceBasis {
  km: number
  reference: number
  standard: number
  multiplier: number
}

export const priceBreakdown = (basis: PriceBasis, parts: Partial<PriceBreakdown>): PriceBreakdown => ({
  ...{ baseMinor: 0, batchMinor: 0, premiumMinor: 0, premiumRate: 0, exclusiveMinor: 0, exclusiveRate: 0 },
  cooperationMinor: 0,
  standardSeconds: basis.standard,
  standardMinutes: basis.standard * CLOCK_RATE,
  km: basis.km,
  vehicleMultiplier: basis.multiplier,
  pricingVersion: pricing.version,
  referenceSeconds: basis.reference,
  netPerMinute: pricing.netPerMinute,
  ...parts,
})

/** s from the end of loading */
export function deadline(
  offer: FreightOffer,
  route: RunRoute,
  truck: FreightVehicle,
  weather: Forecast,
  entryToll: boolean,
): number {
  const barriers = entryToll ? (route.legs ?? [route]).filter(({ id }) => id === 'highway').length : 0
  return (
    route.dueSeconds +
    (offer.cargo === 'urgent' ? 0 : SPARE.calm) +
    Math.round((offer.weight / truck.capacity) * SPARE.fullLoad) +
    vehicleSpec(truck).deadlineSeconds +
    weather.allowance +
    offer.deadlineOffset +
    barriers * SPARE.entryToll
  )
}
