// Where a ride on the map leads to another place than the one that was drawn, or begins at a place of its own.
import { r1 } from '../../core/math'
import { distance, type MapPoint } from '../../map/geometry/pieces'
import type { CurbTarget } from '../../map/loaded'
import { network } from '../../map/network/build'
import { turnLeg } from '../../map/network/legs'
import type { Sim } from '../../sim/sim'
import { C } from '../../world/constants'
import { venueKind } from '../../world/venues/kinds'
import { NEAR } from '../orders/offers'
import { type RegularPassenger, regById } from '../regulars/regulars'
import type { TaxiOffer } from '../types'
import { pickSpot, placeTarget, type TripPlan, tripPlan, wayTo } from './kerbs'
import { SIGHT } from './landmark-lines'
import { commonPlaces, placeFor, regularHome, spots, type TaxiPlace } from './places'

/** Fare kilometres: the shortest ride, and the way within which a regular is fetched from his own place */
export const SHORTEST = 1
const REG_REACH = 4
/** m: the taxi has as good as passed a nearer place; the way to a new driver's first passenger */
const TOO_NEAR = 60
const FIRST_PICKUP = 100
/** m by which lanes may be shorter than the centre lines between two kerbs */
const CROW_SLACK = 50
/** Share of ordinary rides that lead to the city's landmark, and at its best hours */
const SIGHT_P = 0.05
const SIGHT_BEST = 0.18
/** Who can't go anywhere else, however much the driver likes short rides. */
const NEAR_KEEP = ['bride', 'labor', 'exam', 'vip', 'star', 'cake', 'hurry', 'chase']
/** A near place lies within so many m as the crow flies; so many of them are tried. */
const NEAR_SEARCH = { metres: 1300, places: 8 }

/** The end of a ride, and the way there. */
export interface Ride extends TripPlan {
  place: TaxiPlace
  target: CurbTarget
  km: number
}

export const fareKm = (metres: number): number => (metres * C.SCALE) / 1000

export function rideTo(place: TaxiPlace, pickup: CurbTarget): Ride | null {
  const target = placeTarget(place)
  const route = tripPlan(pickup, target)
  return route?.meters ? { ...route, place, target, km: r1(fareKm(route.meters)) } : null
}

export const regularOf = ({ pax }: TaxiOffer): RegularPassenger | null => regById(pax.reg?.id)

const isPlain = ({ pax, ep, hwy, big, chase }: TaxiOffer): boolean => !(pax.reg || ep || hwy || big || chase)

/** Now and then somebody wants to see the landmark. His phone number decides: no draw is spent on it. */
export function sightSwap(sim: Sim, offer: TaxiOffer, city: string): void {
  const { pax } = offer
  if (!isPlain(offer) || (pax.tag.id !== 'normal' && pax.tag.id !== 'chatty')) return
  const tail = Number(pax.tail)
  const sights = spots(city).filter(({ mark }) => SIGHT[mark!])
  const place = sights[tail % sights.length]
  if (!place) return
  const hour = sim.hour()
  const isBest = SIGHT[place.mark!]!.best.some(([from, until]) => hour >= from && hour < until)
  if (((tail * 7919) % 1000) / 1000 >= (isBest ? SIGHT_BEST : SIGHT_P)) return
  pax.dest = place.name
  offer.sight = place.mark
}

/** The kerb of a regular's own place, when the taxi is near it. */
export function regPick(sim: Sim, offer: TaxiOffer, city: string, destination: TaxiPlace): CurbTarget | null {
  const regular = regularOf(offer)
  if (!regular) return null
  const own = regular.city || regular.route ? placeFor(offer.ep?.at ?? '', city) : regularHome(regular.id)
  if (own?.city !== city || own.id === destination.id) return null
  const target = placeTarget(own)
  const way = wayTo(sim, target) ?? 0
  return way > TOO_NEAR && fareKm(way) <= REG_REACH ? target : null
}

/** Who drives straight on from there stays in town. Beyond it nobody rings, on the airport's road for minutes. */
function leadsOn({ dest }: CurbTarget): boolean {
  const { to, toLeg } = network().hop(dest.node, dest.leg)!
  return network().hop(to, turnLeg(toLeg, 'S'))?.edge.kind === 'street'
}

/**
 * A new driver's first passenger is an easy one, stands just ahead, and wants the nearest place from which the streets
 * lead on to the next one.
 */
export function firstRide(sim: Sim, offer: TaxiOffer, city: string): { pickup: CurbTarget; ride: Ride } | null {
  const pickup = isPlain(offer) && offer.pax.tag.id === 'normal' && pickSpot(sim, FIRST_PICKUP)
  if (!pickup) return null
  let best: Ride | null = null
  // No way is shorter than the crow's: what lies further than the best ride needs no route.
  const places = commonPlaces(city).filter(({ edge }) => edge !== pickup.edge)
  const crow = (place: TaxiPlace) => distance(pointOf(pickup), pointOf(place))
  for (const place of places.sort((p, q) => crow(p) - crow(q))) {
    if (best && crow(place) > best.meters + CROW_SLACK) break
    const ride = rideTo(place, pickup)
    if (!ride || fareKm(ride.meters) < SHORTEST || ride.meters >= (best?.meters ?? Infinity)) continue
    if (leadsOn(ride.target)) best = ride
  }
  return best && { pickup, ride: best }
}

function pointOf({ edge, c }: Pick<CurbTarget, 'edge' | 'c'>): MapPoint {
  const [x, y] = network().centreTrack(network().edge(edge)!)(c)
  return [x, y]
}

function middleOf(edgeId: string): MapPoint {
  const { a, b } = network().edge(edgeId)!
  const [p, q] = [network().node(a)!, network().node(b)!]
  return [(p.x + q.x) / 2, (p.y + q.y) / 2]
}

/** For a driver who listens for short rides: a near place, if possible of the kind that was drawn. */
export function nearSwap(sim: Sim, { pax, ep }: TaxiOffer, pickup: CurbTarget, city: string): Ride | null {
  if (pax.reg || ep || NEAR_KEEP.includes(pax.tag.id)) return null
  const kind = venueKind(pax.dest)
  const near = network()
    .placesIn(city)
    .filter(({ edge }) => distance(middleOf(edge), middleOf(pickup.edge)) < NEAR_SEARCH.metres)
    .map(place => ({ place, rank: Number(place.kind !== kind) + sim.chance() }))
    .sort((p, q) => p.rank - q.rank)
  for (const { place } of near.slice(0, NEAR_SEARCH.places)) {
    const ride = rideTo(place, pickup)
    if (ride && ride.km >= SHORTEST && ride.km <= NEAR) return ride
  }
  return null
}
