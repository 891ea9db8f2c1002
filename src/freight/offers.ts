// The waybills on the board. They are never saved: the same record always deals the same board.
import { type CityId, cities } from '../atlas/cities'
import { connections, corridor } from '../atlas/links'
import type { Career } from '../career/record'
import { clone } from '../core/plain-data'
import { rng } from '../core/random'
import { recordOf, USUAL_SEED } from './career'
import { batches, CARGO_KINDS, type CargoKind, cargo, cityGoods, shippers, urgencies } from './cargo'
import { growthConfig } from './honours'
import { kingOffer } from './king/offer'
import { baseQuote, loadWeight, type PriceBasis, priceBreakdown } from './quotes'
import type { FreightCareer, FreightOffer, Quote, RunRoute } from './record'
import { entryTollFor, mapMode, minutesOf, routesFor } from './road-choice'
import { pricing } from './terms'
import { tollFor, tollRoute } from './tolls'
import { vehicleSpec, vehicles } from './trucks'

/** Deliveries for a shipper from which his loads come first, and from which he pays `rate` more. */
export const RELATION = { known: 3, steady: 8, rate: 0.03 }

/**
 * A slot's index also picks its destination, so the order matters. A short board drops slots from
 * the end.
 */
const SLOTS = ['boxes', 'fragile', 'urgent', 'boxes'] as const
/**
 * The second load of boxes. It may go to the same city as the first, so its id needs a suffix to
 * differ.
 */
const EXTRA_SLOT = 3

/**
 * Each pair of multipliers gives a stream of its own, so the count and the destinations don't
 * disturb each other. The + 1 keeps round 0 from wiping out its factor. Other constants would deal
 * every record a different board.
 */
const streamOf = ({ dispatchSeed = USUAL_SEED, boardRound, city }: FreightCareer, byRound: number, byCity: number) =>
  rng(dispatchSeed ^ Math.imul(boardRound + 1, byRound) ^ Math.imul(cities[city].goods + 1, byCity))

/**
 * From 2 to 4, an exclusive one included: a draw of 0.5 gives 2 + 1 = 3.
 */
const offerCount = (record: FreightCareer): number => 2 + Math.floor(streamOf(record, 0x45d9f3b, 0x27d4eb2d)() * 3)

/** Of each slot. */
function destinations(record: FreightCareer): CityId[] {
  const R = streamOf(record, 0x9e3779b9, 0x85ebca6b)
  const links = connections(record.city)
  // All four are drawn even if fewer are shown, so the count doesn't change where a load goes. Two
  // slots may get the same city.
  return SLOTS.map(() => links[Math.floor(R() * links.length)].cities.find(city => city !== record.city)!)
}

/**
 * Shares, not factors: 0.1 adds a tenth.
 */
interface Rates {
  batch: number
  premium: number
  exclusive: number
  cooperation: number
}

/**
 * The batch counts on the base, the premium on both, and the last two each on the subtotal, not on
 * each other. Base 1000 with rates 0.1, 0.2, 0.1 and 0.03 gives 100, 220, 132 and 40, in all 1492.
 * Each part is rounded before it is added, so the breakdown adds up to the quote.
 */
function price(basis: PriceBasis, tollMinor: number, rates: Rates): Quote {
  const baseMinor = baseQuote(basis.km, basis.reference, tollMinor, basis.multiplier)
  const batchMinor = Math.round(baseMinor * rates.batch)
  const premiumMinor = Math.round((baseMinor + batchMinor) * rates.premium)
  const subtotal = baseMinor + batchMinor + premiumMinor
  const exclusiveMinor = Math.round(subtotal * rates.exclusive)
  const cooperationMinor = Math.round(subtotal * rates.cooperation)
  const parts = { baseMinor, batchMinor, premiumMinor, exclusiveMinor, cooperationMinor }
  return {
    km: basis.km,
    quoteMinor: subtotal + exclusiveMinor + cooperationMinor,
    priceBreakdown: priceBreakdown(basis, { ...parts, premiumRate: rates.premium, exclusiveRate: rates.exclusive }),
  }
}

function makeOffer(career: Career, destination: CityId, kind: CargoKind, exclusive: boolean): FreightOffer {
  const { city: origin, boardRound, selected, relations, points } = recordOf(career)
  const { goods } = cities[origin]
  const link = corridor(origin, destination)!
  const [turn, index] = [boardRound + goods, CARGO_KINDS.indexOf(kind)]
  // The batch moves on by one each round, and neighbouring kinds differ within a round. An
  // exclusive load keeps the third.
  const batch = batches[exclusive ? 2 : (turn + index + 1) % 3]
  const urgency = kind === 'urgent' ? urgencies[turn % 3] : null
  const shipper = shippers[kind].id
  const relationship = relations?.[shipper] ?? 0
  // A light load is the van's, whoever carries it.
  const truck = vehicles[batch.id === 'light' ? 'freight_van' : selected]
  const { expertPoints, expertRate, exclusiveRate } = growthConfig
  // An urgent load's premium replaces that of its cargo kind. A multiplier of 1.2 becomes a
  // premium of 0.2.
  const rates = {
    batch: batch.rate,
    premium: urgency?.premium ?? cargo[kind].multiplier - 1,
    exclusive: !exclusive ? 0 : points >= expertPoints ? expertRate : exclusiveRate,
    cooperation: relationship >= RELATION.steady ? RELATION.rate : 0,
  }
  const quote = (km: number, reference: number, standard: number, tollMinor = 0) =>
    price({ km, reference, standard, multiplier: truck.mult }, tollFor(tollMinor, truck.id), rates)

  // On the map each road gets its own quote, paid by its own seconds, and the first one serves as
  // the offer's price. Without roads the list is empty and the corridor is priced once, by the
  // seconds in `pricing`.
  const onMap = mapMode(career) ? routesFor(origin, destination, true) : []
  const quotes = onMap.map(
    ({ id, km, dueSeconds, tollMinor }) => [id, quote(km, dueSeconds, dueSeconds, tollMinor)] as const,
  )
  const seconds = onMap[0]?.dueSeconds ?? link.seconds
  const map = onMap[0]?.map
  // Round and truck are part of the id, since both change the load. Board version 6 marks an offer
  // on the map; `routesForOffer` and `hasEntryToll` rely on it.
  return {
    id:
      [origin, destination, boardRound, selected, map ? `m${map.version}` : 'v4', 'p4', kind].join(':') +
      (exclusive ? ':exclusive' : ''),
    boardVersion: map ? 6 : 4,
    origin,
    destination,
    corridorId: link.id,
    cargo: kind,
    name: cityGoods[origin][kind][(boardRound + 2 * goods + index) % 4],
    batchId: batch.id,
    batchName: batch.name,
    batchNote: batch.note,
    urgency: turn % 3,
    exclusive,
    deadlineOffset: urgency?.seconds ?? 0,
    serviceName: (urgency ?? batch).name,
    shipper,
    relationship,
    weight: loadWeight(truck.capacity, batch[vehicleSpec(truck).batch][index]),
    ...(quotes[0]?.[1] ?? quote(link.km, pricing.seconds[link.id], seconds, link.tollMinor)),
    dueSeconds: cargo[kind].dueSeconds,
    expectedMinutes: minutesOf(seconds, (seconds * 390) / 330),
    ...(map && { routeQuotes: Object.fromEntries(quotes) }),
  }
}

/**
 * Below the threshold all rank as 0, and the sort is stable, so they stay in slot order.
 */
const priority = ({ relationship }: FreightOffer): number => (relationship >= RELATION.known ? relationship : 0)

/** In the order of the board: the ordinary ones, an exclusive one, a king run. */
export function offers(career: Career): FreightOffer[] {
  const record = recordOf(career)
  const cityOf = destinations(record)
  const hasExclusive = record.points >= growthConfig.exclusivePoints
  // The exclusive load takes an ordinary one's place, which leaves at most three ordinary ones and
  // the extra slot empty.
  const board = SLOTS.slice(0, offerCount(record) - Number(hasExclusive))
    .map((kind, slot) => {
      const offer = makeOffer(career, cityOf[slot], kind, false)
      // Marked before the sort, while the index is still the slot.
      return slot === EXTRA_SLOT ? { ...offer, id: `${offer.id}:extra` } : offer
    })
    .sort((a, b) => priority(b) - priority(a))
  const exclusiveKind = CARGO_KINDS[(record.boardRound + cities[record.city].goods) % 3]
  // The extra slot's destination is free to use here, because no ordinary load fills that slot.
  if (hasExclusive) board.push(makeOffer(career, cityOf[EXTRA_SLOT], exclusiveKind, true))
  const king = kingOffer(career)
  return king ? [...board, king] : board
}

/** Its roads, with the tolls of the truck that drives them. */
export function routesForOffer(
  { kingRoute, origin, destination, boardVersion }: FreightOffer,
  truckId: string,
): RunRoute[] {
  // A copy, so that changes to the run's road don't reach the offer. Its tolls were already set
  // for the truck selected when it was offered; `truckId` plays no part.
  if (kingRoute) return [clone(kingRoute)]
  return routesFor(origin, destination, boardVersion === 6).map(route => tollRoute(route, truckId))
}

/** Whether its highways are entered through a toll plaza. */
export const hasEntryToll = (career: Career, offer: FreightOffer): boolean =>
  offer.boardVersion === 6 || entryTollFor(career)

/**
 * An empty name falls back to the cargo's too.
 */
export const offerName = (offer: FreightOffer): string => offer.name || cargo[offer.cargo].name
