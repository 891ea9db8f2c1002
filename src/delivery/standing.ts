// How the platform sees the rider: his service score, his rank, and what that lets him carry.
import type { Career } from '../career/record'
import { deliveryConfig } from './constants'
import { lifetime, type Rider } from './profile'
import type { DeliveryProfile } from './record'

const { ranks, serviceScore: SCORE } = deliveryConfig
/** The ranks from which he carries one order more, and is paid more. */
const GOLD = 3
export const DIAMOND = 4

const starsOf = (profile: Rider): number[] => (Array.isArray(profile?.service) ? profile.service : [])

export function serviceScore(profile: Rider): number {
  const stars = starsOf(profile).slice(-SCORE.window)
  const sum = stars.reduce((sum, value) => sum + value, 0) + SCORE.start * (SCORE.window - stars.length)
  return Math.round((sum / SCORE.window) * 100) / 100
}

/** Enters a customer's stars, or a penalty. */
export function serve(profile: DeliveryProfile, stars: number, times = 1): void {
  profile.service = [...starsOf(profile), ...Array<number>(times).fill(stars)].slice(-SCORE.window)
}

export interface RiderRank {
  index: number
  id: string
  name: string
  /** the share of his orders that came on time */
  rate: number
  next: { name: string; need: number; rate: number } | null
}

export function rank(profile: Rider): RiderRank {
  const { delivered } = lifetime(profile)
  const done = delivered + (profile?.totals.cancelled ?? 0)
  // The earlier edition knew no lateness.
  const rate = done ? ((profile?.totals.onTime ?? 0) + (profile?.history?.delivered ?? 0)) / done : 1
  const index = ranks.map(([, , deliveries, needed]) => delivered >= deliveries && rate >= needed).lastIndexOf(true)
  const [id, name] = ranks[index]
  const above = ranks[index + 1]
  const next = above ? { name: above[1], need: Math.max(0, above[2] - delivered), rate: above[3] } : null
  return { index, id, name, rate, next }
}

export const capacity = (profile: Rider): number =>
  (profile?.gear.bigBox ? deliveryConfig.bigBoxCapacity : deliveryConfig.capacity) +
  (rank(profile).index >= GOLD ? 1 : 0)

export const sponsorUnseen = ({ delivery }: Career): boolean =>
  !!delivery?.titles?.sponsor && delivery.titlesSeen !== true
