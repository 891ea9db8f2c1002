// Offers on the map are drawn as on any road, and then laid onto it: a kerb near the car, a fixed place, and the price of the
// route between them. What doesn't fit is thrown away.

import { HOME_CITY } from '../../atlas/cities'
import type { TaxiMapResume } from '../../career/record'
import { r1 } from '../../core/math'
import { between, pick } from '../../core/random'
import type { CurbTarget } from '../../map/loaded'
import { network } from '../../map/network/build'
import { CLOCK_RATE } from '../../sim/moment'
import { SHOPS } from '../../world/names'
import { DESTS, type Destination } from '../orders/destinations'
import { NEAR, offers, REGULARS_PER_SHIFT } from '../orders/offers'
import type { RegularEpisode, RegularPassenger } from '../regulars/regulars'
import type { RideState } from '../state'
import type { TaxiOffer } from '../types'
import { isInSuburb, KERB_PACE, pickSpot, pickWant, roadUnder, wayTo } from './kerbs'
import { fareKm, firstRide, nearSwap, type Ride, regPick, regularOf, rideTo, SHORTEST, sightSwap } from './offer-swaps'
import { crossPlace, placeFor } from './places'
import type { TaxiMapSim } from './sim'

/** Where rides from the home city may lead. From there they lead only home. */
const CROSS = ['qinghe', 'haizhou', 'jiangcheng']
/** s of the shortest of them, and game minutes that a shift must have left after one */
const CROSS_MIN = 300
const SPARE = 60
/** offers in another city between two rides home, and the most that a save may claim */
const BETWEEN_RETURNS = 3
const MOST_COUNTED = 999
/** s */
const SUBURB_WAIT = [25, 50] as const
const BACK_IN_TOWN = [1, 3] as const
/** candidates for one offer; a new driver takes few of them */
const DRAWS = { usual: 8, newbie: 40 }
const MAP_FARES = 3

const MAP_DESTS: readonly Destination[] = [
  ...DESTS,
  { n: '城北小区', km: [1.5, 4] },
  { n: '老年大学', km: [2, 5], old: 1 },
  { n: '百货商场', km: [2, 5], fun: 1 },
  { n: '水疗馆', km: [2, 5] },
  { n: '新楼盘工地', km: [3, 7] },
  { n: '驾校', km: [3, 6] },
  { n: '批发市场', km: [3, 6] },
]
const LOCAL_DESTS: Readonly<Record<string, Destination[]>> = {
  haizhou: [{ n: '渔港码头', km: [3, 6] }],
  jiangcheng: [{ n: '钢城厂区', km: [3, 6] }],
}

export const destinationsIn = (city: string): Destination[] => MAP_DESTS.concat(LOCAL_DESTS[city] ?? [])

export function offerNote(sim: TaxiMapSim): string {
  if (isInSuburb(sim)) return '郊区乘客少，暂时无单'
  return roadUnder(sim)?.kind === 'corridor' ? '高速上没有乘客，下了高速才有单' : ''
}

const newbie = ({ career, shift }: TaxiMapSim): boolean => !career.trips && !career.net && !shift.today.trips

const minutesLeft = ({ shift }: TaxiMapSim): number => shift.end - shift.clock

/** The count of offers since the last ride home; one that is damaged, or of another city, begins anew. */
function returnCounter({ shift }: TaxiMapSim, city: string): NonNullable<TaxiMapResume['ret']> {
  shift.taxiMap ??= { city }
  const { ret } = shift.taxiMap
  if (ret?.city === city && Number.isFinite(ret.n) && ret.n >= -1 && ret.n <= MOST_COUNTED) return ret
  shift.taxiMap.ret = { city, n: -1 }
  return shift.taxiMap.ret
}

/** The next offer leads home. The first one in a city always does. */
type Return = { first: boolean } | null

function returnDue(sim: TaxiMapSim, here: string): Return {
  if (here === HOME_CITY) return null
  const { n } = returnCounter(sim, here)
  if (n < 0) return { first: true }
  return n >= BETWEEN_RETURNS && sim.career.listen !== 'near' ? { first: false } : null
}

export function regAllowed(sim: TaxiMapSim, regular: RegularPassenger, ep?: RegularEpisode, back = false): boolean {
  const here = sim.mapCity()
  if (!regular.route) return !returnDue(sim, here) && here === (regular.city ?? HOME_CITY)
  if (here === HOME_CITY) return sim.hwLeft() > 0 && (!ep || ep.dir === 'out')
  return here === regular.route && back && (!ep || ep.dir === 'back')
}

const shopDoor = ({ chance }: TaxiMapSim): string => `${pick(chance, SHOPS)}门口`

function pickupLabel(sim: TaxiMapSim, offer: TaxiOffer, pickup: CurbTarget): string {
  const street = network().edge(pickup.edge)!
  const regular = regularOf(offer)
  const isAtPlace = !!(pickup.place ?? pickup.spot)
  let where: string | undefined
  if (regular?.city || regular?.route) where = isAtPlace ? offer.ep?.at : undefined
  else if (regular) where = offer.ep?.from ?? (isAtPlace ? pickup.name : offer.pax.from.split(' · ')[1])
  return `${street.name} · ${where ?? (street.kind === 'street' ? shopDoor(sim) : '路边')}`
}

/** @param way m from the car to the pickup */
const priced = (sim: TaxiMapSim, offer: TaxiOffer, mapPick: CurbTarget, way: number, ride?: Ride): TaxiOffer =>
  sim.priceOffer(offer.pax, ride?.place.name ?? '', {
    ...offer,
    hwy: '',
    fareVersion: MAP_FARES,
    km: ride?.km ?? offer.km,
    pickKm: r1(fareKm(way)),
    mapPick,
    mapDest: ride?.target,
  })

/** It needs real junctions, and has no place to end at. */
function mapChase(sim: TaxiMapSim, offer: TaxiOffer): TaxiOffer | null {
  const pickup = isInSuburb(sim) ? null : pickSpot(sim, pickWant(offer))
  const way = pickup && wayTo(sim, pickup)
  if (!pickup || way === null) return null
  offer.pax.from = `${pickup.name} · ${shopDoor(sim)}`
  return priced(sim, offer, pickup, way)
}

/** Null for a ride that can't begin here. */
function cityToGo(sim: TaxiMapSim, offer: TaxiOffer, here: string, due: Return): string | null {
  const route = regularOf(offer)?.route
  if (route) return offer.ep?.dir === 'out' ? route : HOME_CITY
  if (due) return HOME_CITY
  if (!offer.hwy) return here
  return here === HOME_CITY ? pick(sim.chance, CROSS) : null
}

function mapOffer(sim: TaxiMapSim, offer: TaxiOffer, here: string, due: Return): TaxiOffer | null {
  const { pax } = offer
  if (offer.chase || pax.tag.id === 'chase') return due ? null : mapChase(sim, offer)
  const to = cityToGo(sim, offer, here, due)
  const leaves = to !== here
  const place = to && (leaves ? crossPlace : placeFor)(pax.dest, to)
  if (!to || !place) return null

  const isFirst = here === HOME_CITY && newbie(sim)
  const first = isFirst ? firstRide(sim, offer, here) : null
  const pickup = isFirst ? first?.pickup : (regPick(sim, offer, here, place) ?? pickSpot(sim, pickWant(offer)))
  if (!pickup) return null
  let ride = first?.ride ?? rideTo(place, pickup)
  const way = wayTo(sim, pickup)
  if (!ride || way === null) return null

  if (leaves && !due?.first && minutesLeft(sim) < (ride.secs + way / KERB_PACE) * CLOCK_RATE + SPARE) {
    // Too late for that: the same passenger stays in town.
    return regularOf(offer)?.route ? null : mapOffer(sim, { ...offer, hwy: '' }, here, null)
  }
  if (ride.km < SHORTEST) return null
  if (sim.career.listen === 'near' && ride.km > NEAR && !due?.first && !isFirst) {
    ride = leaves ? null : nearSwap(sim, offer, pickup, here)
    if (!ride) return null
    delete offer.sight
  }
  if (leaves || ride.place !== place) pax.dest = ride.place.name
  if (leaves) Object.assign(offer, { cross: to, crossHw: to !== HOME_CITY })
  pax.from = pickupLabel(sim, offer, pickup)
  return priced(sim, offer, pickup, way, ride)
}

function drawOffer(sim: TaxiMapSim, here: string): TaxiOffer | null {
  const { today } = sim.shift
  const { bigK } = today
  const due = returnDue(sim, here)
  const isNew = newbie(sim)
  for (let n = 0; n < (isNew ? DRAWS.newbie : DRAWS.usual); n++) {
    const wayHome = n === 0 && due && (today.regN ?? 0) < REGULARS_PER_SHIFT ? sim.regOffer(sim.hour(), true) : null
    const drawn = wayHome ?? offers.makeOffer.call(sim)
    if (drawn && !due && !isNew) sightSwap(sim, drawn, here)
    const offer = drawn && mapOffer(sim, drawn, here, due)
    if (offer) {
      if (wayHome && sim.career.listen === 'big' && sim.bigLeft() > 0) today.bigK = (bigK ?? 0) + 1
      return offer
    }
    // What is thrown away doesn't count towards the next long ride.
    if (bigK === undefined) delete today.bigK
    else today.bigK = bigK
  }
  return null
}

export function makeOffer(sim: TaxiMapSim): TaxiOffer | null {
  const { listening } = sim
  if (!listening.suburbWait && isInSuburb(sim)) {
    listening.suburbWait = true
    sim.waitForOffer(SUBURB_WAIT)
    return null
  }
  const here = sim.mapCity()
  listening.staysInTown = here !== HOME_CITY || minutesLeft(sim) < CROSS_MIN * CLOCK_RATE + SPARE
  try {
    const offer = drawOffer(sim, here)
    if (!offer) return null
    listening.suburbWait = false
    const counter = here === HOME_CITY ? null : returnCounter(sim, here)
    if (counter) counter.n = offer.cross ? 0 : counter.n + 1
    return offer
  } finally {
    listening.staysInTown = false
  }
}

/** Back in town, the long wait of the suburbs is over. */
export function endSuburbWait(sim: TaxiMapSim & { rideState: RideState }): void {
  if (!sim.listening.suburbWait || isInSuburb(sim)) return
  sim.listening.suburbWait = false
  if (!sim.order) sim.rideState.offerIn = Math.min(sim.rideState.offerIn, between(sim.chance, BACK_IN_TOWN))
}
