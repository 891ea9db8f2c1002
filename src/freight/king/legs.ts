// A king run carries one load through a chain of cities. Any other run is a chain of one leg.
import { cityName } from '../../atlas/cities'
import type { FreightRun, KingLeg } from '../record'

/** The leg that is driven now. */
export function legOf({ route, offer, kingProgress }: FreightRun): KingLeg {
  if (route.id === 'king') return route.legs[kingProgress!.legIndex]
  return { ...route, origin: offer.origin, destination: offer.destination }
}

/** It ends at a warehouse. */
export const isFinalLeg = ({ route, kingProgress }: FreightRun): boolean =>
  route.id !== 'king' || kingProgress!.legIndex === route.legs.length - 1

/** Where a king run stands, as the player reads it; null for any other. */
export function phoneProgress(run: FreightRun) {
  const { offer, kingProgress } = run
  if (!offer.king || !kingProgress) return null
  const { origin, destination } = legOf(run)
  return {
    index: kingProgress.legIndex + 1,
    total: kingProgress.completed.length,
    trial: offer.king.trial,
    origin: cityName(origin),
    destination: cityName(destination),
  }
}

export const citiesOf = (legs: readonly KingLeg[]) => [legs[0].origin, ...legs.map(leg => leg.destination)]
