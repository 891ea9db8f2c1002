// An offer follows from the rider's seed, its number and the moment. The order of the draws is part of that.
import { clamp } from '../../core/math'
import { between, type Random } from '../../core/random'
import { deliveryConfig as C, type MealPeriod } from '../constants'
import { distance, gridDistance, type Point } from '../district/geometry'
import type { DistrictAddress, DistrictMerchant } from '../district/records'
import { navOf } from '../drive/routes/graph'
import { streamOf } from '../periods'
import type { DeliveryProfile, Errand, OrderType } from '../record'
import { sticker } from '../shop/gear'
import { DIAMOND, rank } from '../standing'
import { gateOf, world } from '../world'

export interface DeliveryOffer extends Errand {
  id: string
  seq: number
  /** from its acceptance until the food is ready, and until it is due */
  prepSeconds: number
  promiseSeconds: number
  createdAt: number
  expiresAt: number
  tags: string[]
  /** the customer will phone, or ask for water */
  call?: true
  water?: true
}

export interface OfferModifiers {
  peak?: boolean
  rain?: boolean
  period?: MealPeriod | null
  surge?: boolean
  service?: number
  /** s, in place of the usual ones */
  life?: number
}

/** m from the rider at which a shop weighs half */
const HALF_WEIGHT = 180
const LEAST_PAY_MINOR = 30
/** An urgent order still leaves time for the way: a factor on its estimate, and s. */
const URGENT_LEAST = { rate: 1.15, extra: 20 }
const TYPES: Record<OrderType, { tag: string; pay: number }> = {
  far: { tag: '远单', pay: C.farPay },
  urgent: { tag: '加急', pay: C.urgentPay },
  soup: { tag: '汤品', pay: C.soupPay },
}

/** One draw, also from a list of one. */
function weighted<T>(random: Random, list: readonly T[], weightOf: (item: T) => number): T {
  const weights = list.map(weightOf)
  let roll = random() * weights.reduce((sum, weight) => sum + weight, 0)
  for (const [index, weight] of weights.entries()) {
    roll -= weight
    if (roll <= 0) return list[index]
  }
  return list.at(-1)!
}

const addressesWithin = ({ door }: DistrictMerchant, [least, most]: readonly [number, number]) =>
  world().map.addresses.filter(it => gridDistance(door, it.door) >= least && gridDistance(door, it.door) <= most)

type Handover = Pick<Errand, 'kind' | 'floor' | 'room' | 'lift'>

function drawHandover(random: Random, { kind, building }: DistrictAddress, upShare: number): Handover {
  if (kind === 'office') return { kind: random() < 0.5 ? 'desk' : 'locker' }
  if (kind === 'backrow' || random() >= upShare) return { kind: 'door' }
  const height = world().map.buildings.find(it => it.id === building)?.h ?? 18
  const floor = 2 + Math.floor(random() * (clamp(Math.floor(height / 3), 3, 30) - 1))
  const room = floor * 100 + 1 + Math.floor(random() * 4)
  return { kind: 'up', floor, room, lift: kind === 'walkup' || random() < C.liftBroken ? 'stairs' : 'elevator' }
}

/** The seconds that a hand-over is paid for. */
const serviceOf = ({ kind, lift, floor = 0 }: Handover): number =>
  lift === 'stairs' ? C.stairsBase + C.stairsPerFloor * floor : C.service[kind]

function drawEvent(random: Random, address: DistrictAddress): Pick<DeliveryOffer, 'gate' | 'call' | 'water'> {
  if (gateOf(address) && random() < C.gateShare) return { gate: true }
  const roll = random()
  return roll < C.callShare ? { call: true } : roll < C.callShare + C.waterShare ? { water: true } : {}
}

function urgentShare({ period, surge, service = C.serviceScore.start }: OfferModifiers): number {
  const trust = service < C.serviceScore.low ? 0 : service < C.serviceScore.full ? 0.5 : 1
  return (period?.id === 'lunch' ? C.urgentLunch : C.urgentShare) * (surge ? C.surgeUrgent : 1) * trust
}

/** What pay and time limit follow from. */
export interface Job extends Handover, Pick<Errand, 'distance' | 'gate' | 'type'> {
  /** s in the kitchen; of a slow one the time limit counts only the usual */
  prep: number
  slow?: boolean
}

type Terms = Pick<DeliveryOffer, 'payMinor' | 'bonusMinor' | 'prepSeconds' | 'promiseSeconds' | 'tags'>

/** Rounded at every step. */
export function termsOf(job: Job, profile: DeliveryProfile, { peak, rain, surge }: OfferModifiers): Terms {
  const { type, gate } = job
  const isPremium = rank(profile).index >= DIAMOND
  const rainRate = sticker(profile) === 'dots' ? C.dotsRainRate : C.rainRate
  const rate = 1 + (peak ? C.peakRate : 0) + (rain ? rainRate : 0) + (isPremium ? C.diamondRate : 0)
  const seconds = job.distance / C.rideSpeed + serviceOf(job)
  const usualPrep = C.prep[1]

  let payMinor = Math.round(Math.max(LEAST_PAY_MINOR, Math.round((seconds / 60) * C.payPerMinuteMinor)) * rate)
  let prepSeconds = Math.round(job.prep)
  let promiseSeconds = Math.round((job.slow ? usualPrep : job.prep) + seconds * C.promiseRate + C.promiseExtra)
  if (gate) {
    payMinor += Math.round((C.gateSeconds / 60) * C.payPerMinuteMinor * rate)
    promiseSeconds += Math.round(C.gateSeconds * C.promiseRate)
  }
  if (type) payMinor = Math.round(payMinor * (1 + TYPES[type].pay))
  if (type === 'urgent') {
    prepSeconds = Math.min(prepSeconds, usualPrep)
    const least = Math.round(prepSeconds + seconds * URGENT_LEAST.rate + URGENT_LEAST.extra)
    promiseSeconds = Math.max(Math.round(promiseSeconds * C.urgentLimit), least)
  }
  if (surge) payMinor += C.surgeMinor
  const bonusMinor = Math.round(payMinor * C.onTimeRate * (type === 'urgent' ? 2 : 1))
  const tags = [type && TYPES[type].tag, rain && '雨天', isPremium && '高价', gate && '门禁', surge && '爆单']
  return { payMinor, bonusMinor, prepSeconds, promiseSeconds, tags: tags.filter(tag => typeof tag === 'string') }
}

/** Nothing when the shop that is drawn has no address within reach. */
export function offer(
  profile: DeliveryProfile,
  seq: number,
  pose: Point,
  time: number,
  modifiers: OfferModifiers = {},
): DeliveryOffer | null {
  const { map } = world()
  const { period } = modifiers
  const random = streamOf(profile.seed + Math.imul(seq, 7919))
  // The type has a stream of its own, so that the rest is the same with one and without.
  const typeRandom = streamOf(profile.seed + Math.imul(seq, 104729) + 17)
  const [farRoll, urgentRoll, soupRoll] = [typeRandom(), typeRandom(), typeRandom()]

  const shopWeight = ({ id, door }: DistrictMerchant) =>
    (period?.menu.includes(id) ? C.menuWeight : 1) / (1 + distance(pose, door) / HALF_WEIGHT)
  const shop = weighted(random, map.merchants, shopWeight)
  const far = farRoll < C.farShare ? addressesWithin(shop, C.farDistance) : []
  const candidates = far.length > 0 ? far : addressesWithin(shop, C.offerDistance)
  if (candidates.length === 0) return null
  const address = weighted(random, candidates, ({ kind }) => period?.mix[kind] || 1)
  const route = navOf(map).route(shop.door.x, shop.door.z, 0, `address:${address.id}`, false)
  if (!route) return null

  const handover = drawHandover(random, address, period?.up ?? C.upShare)
  const slow = random() < C.slowShare
  const prep = between(random, slow ? C.slowPrep : C.prep)
  const note = handover.kind === 'up' && random() < C.noteShare && { note: Math.floor(random() * C.notes.length) }
  const event = drawEvent(random, address)
  const isSoup = C.soupShops.includes(shop.id) && soupRoll < C.soupShare
  const type: OrderType | undefined =
    far.length > 0 ? 'far' : urgentRoll < urgentShare(modifiers) ? 'urgent' : isSoup ? 'soup' : undefined

  const job = { ...handover, distance: Math.round(route.total), ...event, ...(type && { type }) }
  return {
    id: `offer:${seq}`,
    seq,
    merchantId: shop.id,
    addressId: address.id,
    ...job,
    ...note,
    ...termsOf({ ...job, prep, slow }, profile, modifiers),
    createdAt: time,
    expiresAt: time + (modifiers.life || C.offerLife),
  }
}
