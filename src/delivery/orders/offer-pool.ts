// The offers that wait on the rider's phone. They are never saved.
import type { Save } from '../../career/record'
import { between } from '../../core/random'
import { deliveryConfig as C } from '../constants'
import type { Point } from '../district/geometry'
import { currentPeriod, periodOver, streamOf, surge, weather } from '../periods'
import type { DeliveryProfile } from '../record'
import { sticker } from '../shop/gear'
import { serviceScore } from '../standing'
import { type DeliveryOffer, offer } from './offers'

export interface OfferPool {
  offers: DeliveryOffer[]
  /** when the next one is drawn */
  nextAt?: number
}

/**
 * An attempt may find no offer. Each one uses up a number of `offerSeq`, so the next attempt draws
 * something else.
 */
const TRIES = 4

function drawNext(data: Save, profile: DeliveryProfile, pool: OfferPool, time: number, pose: Point): boolean {
  const period = currentPeriod(data)
  const service = serviceScore(profile)
  const isSurge = !!surge(data)?.active
  const life = service < C.serviceScore.low ? C.serviceScore.lowLife : 0
  const modifiers = { peak: true, rain: weather(data) === 'rain', period, surge: isSurge, service, life }
  let drawn: DeliveryOffer | null = null
  for (let tries = 0; tries < TRIES && !drawn; tries++)
    drawn = offer(profile, profile.offerSeq++, pose, time, modifiers)
  if (drawn) pool.offers.push(drawn)

  // Runs even when no offer was found, so that the next attempt waits its turn too. The wait
  // depends on the seed and the sequence number alone, and repeats for the same pair.
  const wait = between(streamOf(profile.seed ^ Math.imul(profile.offerSeq, 2654435761)), period.every)
  pool.nextAt = time + wait * (sticker(profile) === 'star' ? C.starEvery : 1) * (isSurge ? C.surgeEvery : 1)
  return !!drawn
}

/** On the live save, whose count of offers goes on. Tells whether the pool has changed. */
export function refill(data: Save, pool: OfferPool, time: number, pose: Point): boolean {
  const profile = data.career.delivery
  if (!profile) return false
  const isOver = periodOver(data)
  const before = pool.offers.length
  // An offer is gone at the very second it expires: one with `expiresAt` 40 is dropped at 40.
  pool.offers = isOver ? [] : pool.offers.filter(it => it.expiresAt > time)
  const hasLost = pool.offers.length < before
  // Without a `nextAt` the first offer is drawn at once.
  const isDue = !isOver && pool.offers.length < C.pool && time >= (pool.nextAt ?? 0)
  // The draw must stand first: with `hasLost` in front, `||` would skip it whenever an offer had
  // just expired.
  return (isDue && drawNext(data, profile, pool, time, pose)) || hasLost
}
