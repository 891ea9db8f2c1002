// When a king run is offered, and what it pays.
import type { Career } from '../../career/record'
import { rng } from '../../core/random'
import { recordOf, USUAL_SEED } from '../career'
import { baseQuote, forecastOf, loadWeight, priceBreakdown } from '../quotes'
import type { FreightCareer, FreightOffer } from '../record'
import { mapMode } from '../road-choice'
import { pricing } from '../terms'
import { tollRoute } from '../tolls'
import { vehicles } from '../trucks'
import { generatedRoute, LENGTHENED, mapRoute } from './chains'
import { kingTexts } from './texts'

/** From this reputation on, the chance of an offer after each delivery. */
const TIERS = [
  { points: 24, chance: 0.1, hint: '偶尔出现王者订单' },
  { points: 45, chance: 0.18, hint: '王者订单更容易出现' },
  { points: 75, chance: 0.28, hint: '王者订单机会更多' },
]

/** On the base price; of the truck's capacity; s that loading only once saves, and that are given on top. */
const TERMS = { premium: 0.15, load: 0.65, saved: 60, spare: 180 }
const REWARDS = { completionRate: 0.2, growthMultiplier: 2 }

export const tier = (points: number) => TIERS.findLast(one => points >= one.points) ?? null

/** The first one is certain. After it only a delivery brings another draw: nothing that a player can repeat does. */
function available({ points, totals, kingDispatch, dispatchSeed = USUAL_SEED }: FreightCareer): boolean {
  const chance = tier(points)?.chance
  if (!chance || kingDispatch?.claimedEpoch === totals.delivered) return false
  return (
    !kingDispatch?.trialUsed || rng(dispatchSeed ^ Math.imul(totals.delivered + 1, 0x45d9f3b) ^ 0x6b1f0927)() < chance
  )
}

export function kingOffer(career: Career): FreightOffer | null {
  const record = recordOf(career)
  if (!available(record)) return null
  const { city } = record
  const epoch = record.totals.delivered
  const truck = vehicles[record.selected]
  const route = tollRoute(mapMode(career) ? mapRoute(city) : generatedRoute(city), truck.id)
  const { km, legs, map, dueSeconds } = route
  const linkSeconds = legs.reduce((sum, leg) => sum + pricing.seconds[leg.corridorId!], 0)
  const reference = map ? dueSeconds : linkSeconds - (city === LENGTHENED.city ? 0 : TERMS.saved)
  const baseMinor = baseQuote(km, reference, route.tollMinor, truck.mult)
  const kingMinor = Math.round(baseMinor * TERMS.premium)
  return {
    id: `king-${epoch}-${city}-${map ? `m${map.version}` : 'p4'}`,
    origin: city,
    destination: legs.at(-1)!.destination,
    cargo: 'boxes',
    shipper: 'daily',
    name: '联城集配物资',
    weight: loadWeight(truck.capacity, TERMS.load),
    km,
    quoteMinor: baseMinor + kingMinor,
    dueSeconds: dueSeconds + TERMS.spare,
    boardVersion: map ? 6 : 5,
    batchId: 'standard',
    batchName: '联城长途',
    batchNote: kingTexts(route).batchNote,
    urgency: 0,
    deadlineOffset: 0,
    exclusive: false,
    relationship: record.relations?.daily ?? 0,
    king: { version: 1, trial: !record.kingDispatch?.trialUsed, epoch, ...REWARDS },
    kingRoute: route,
    kingForecast: forecastOf(epoch),
    priceBreakdown: priceBreakdown(
      { km, reference, standard: dueSeconds, multiplier: truck.mult },
      { baseMinor, kingMinor },
    ),
  }
}
