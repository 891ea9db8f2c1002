// The order that rings: what it is, how far, and what it pays.

import { cityName, HOME_CITY } from '../../../atlas/cities'
import { fmtG } from '../../../core/figures'
import { cityMap } from '../../../map/loaded'
import { STORM_X } from '../../../sim/weather-plan'
import { BIG, fareV2, TAXI_BIG, taxiFareMultiplier } from '../../../taxi/fare/fare'
import { promiseOf } from '../../../taxi/orders/promise'
import type { FareSnapshot, TaxiOffer } from '../../../taxi/types'
import { HWAY } from '../../../world/highway/destinations'
import { formatEnergyRange } from '../../kit/energy/energy-texts'
import type { PhoneDrive } from './drive'
import { type OfferRouteSnapshot, projectOfferRoute } from './offer-route'
import type { PhoneOptions } from './options'
import { type PhonePassenger, phonePax } from './passenger'

/**
 * What the card shows, mostly as finished text. An empty note means there is nothing to say.
 */
export interface OfferCard {
  kind: 'offer'
  pax: PhonePassenger
  product: string
  badge: { className: string; text: string; medal?: string } | null
  note: string
  /** the vehicle may not get that far */
  rangeNote: string
  /** it leads to another city */
  crossNote: string
  /**
   * null when the offer has no pick-up place on the map
   */
  route: OfferRouteSnapshot | null
  vip: boolean
  /** whole seconds left, and the ring around them */
  seconds: number
  /**
   * length of the ring, and how much of it has run out
   */
  dash: string
  dashOffset: string
  pickKm: string
  km: string
  mins: number
  income: string
  fare: string
}

/**
 * By tag id of the passenger. A key here is also what makes an order VIP: it brings the badge, the
 * medal and the note.
 */
const VIP_NOTES: Record<string, string> = {
  vip: '老板包车 · 开稳，别多话',
  star: '明星助理赶通告 · 准时有小费',
  cake: '送婚礼蛋糕 · 开稳别晃',
}
/** VIP orders carry the medal of the tier that first gets them. */
const VIP_TIER = 3

/**
 * By tag id as well. Both the badge and the note look here before they ask for VIP.
 */
const SPECIAL: Record<string, { badge: string; note: string }> = {
  exam: { badge: '送考', note: '送考单 · 准时送到有红包' },
  bride: { badge: '婚车', note: '婚车单 · 开得稳有喜糖' },
}

/**
 * Circumference of a circle with radius 13, about 81.7.
 */
const ROUND = 2 * Math.PI * 13
const AIRPORT_EDGE = 'lc-airport'

/**
 * The multiplier of the offer counts only under the fare version that fareV2 accepts, with
 * TAXI_BIG when it has none. Any other version gets BIG, whatever the offer carries.
 */
export const bigFactor = ({ fareVersion, bigMultiplier = TAXI_BIG }: Partial<FareSnapshot>): number =>
  fareV2(fareVersion) ? bigMultiplier : BIG

/** What falls from the sky, when it changes the fare. */
export function weatherWord({ rain, weatherKind }: Pick<FareSnapshot, 'rain' | 'weatherKind'>): string {
  // Written as a negation so that a missing factor gives no word either.
  if (!(rain > 1)) return ''
  // Snow is asked for first, so it is never called a storm however high the factor.
  if (weatherKind === 'snow') return '雪天'
  return rain >= STORM_X ? '暴雨' : '雨天'
}

const isVip = ({ pax }: TaxiOffer): boolean => pax.tag.id in VIP_NOTES

/**
 * Turns the offer into texts. The range is compared with the way to the passenger plus the trip,
 * since the car drives both. Seconds are rounded up, so 4.2 shows 5 and 0 appears only when time
 * is up. The ring's offset grows with the time gone: with 5 of 20 seconds left it is 81.7 * 0.75,
 * about 61.3. Below zero, both stay at their end values.
 */
export function projectOfferCard(sim: PhoneDrive, offer: TaxiOffer, options: PhoneOptions): OfferCard {
  const { km, pickKm, ttl, ttl0 } = offer
  const { mins, fare, income } = promiseOf(sim, offer)
  return {
    kind: 'offer',
    pax: { ...phonePax(offer.pax), dest: destination(offer) },
    product: sim.car.product ?? '',
    badge: badge(offer, options),
    note: note(offer),
    rangeNote: rangeNote(sim, km + pickKm),
    crossNote: crossNote(offer, mins),
    route: offer.mapPick ? projectOfferRoute(sim, offer) : null,
    vip: isVip(offer) && !offer.pax.reg,
    seconds: Math.max(0, Math.ceil(ttl)),
    dash: ROUND.toFixed(1),
    dashOffset: (ROUND * (1 - Math.max(0, ttl / ttl0))).toFixed(1),
    pickKm: pickKm.toFixed(1),
    km: km.toFixed(1),
    mins,
    income: income.toFixed(1),
    fare: fare.toFixed(1),
  }
}

function destination({ mapDest, pax }: TaxiOffer): string {
  // Without a place on the map, the passenger's own wording has to do.
  if (!mapDest) return pax.dest
  if (mapDest.edge === AIRPORT_EDGE) return '机场大道 · 落霞机场'
  // No loaded map, an unknown edge and a street without a name all end the same way: the place is
  // named alone.
  const street = cityMap()?.queries.edge(mapDest.edge)?.name
  return street ? `${street} · ${mapDest.name}` : mapDest.name
}

/**
 * Only one badge fits, so the first match wins: regular, chase, long trip, special order, VIP, and
 * a raised fare last.
 */
function badge(offer: TaxiOffer, { medal }: PhoneOptions): OfferCard['badge'] {
  const { pax, chase, big, hwy, surge, rain } = offer
  if (pax.reg) return { className: 'po-reg', text: '熟客' }
  if (chase) return { className: 'po-chase', text: '跟车单 · 小费丰厚' }
  if (big) {
    const text = `${hwy ? '走高速 · 远途' : '远途大单'} ×${fmtG(bigFactor(offer))}`
    return { className: 'po-chase', text }
  }
  const special = SPECIAL[pax.tag.id]
  if (special) return { className: 'po-reg x', text: special.badge }
  if (isVip(offer)) return { className: 'po-reg vip', text: 'VIP', medal: medal(VIP_TIER) }
  // A rain factor of 0 or none counts as 1, so a surge of 1.2 alone stays 1.2.
  const product = surge * (rain || 1)
  if (!(product > 1)) return null
  // The plain product decides whether there is a badge. Under the newer fares the figure on it
  // comes from taxiFareMultiplier and may differ from that product.
  const factor = fareV2(offer.fareVersion) ? taxiFareMultiplier(offer) : product
  return { className: 'po-surge', text: `${weatherWord(offer)}加价 ${fmtG(factor)} 倍` }
}

/**
 * Puts the surcharge for a service before the order's own note. A multiplier of 1 or less leaves
 * that note alone.
 */
function note(offer: TaxiOffer): string {
  const { serviceMultiplier = 1, serviceLabel, pax } = offer
  const reason = ownNote(offer)
  if (serviceMultiplier <= 1) return reason
  const service = `${serviceLabel} · ${pax.partySize} 人 · 整单加价 ×${serviceMultiplier}`
  return reason ? `${service} · ${reason}` : service
}

/**
 * Keeps the badge's order for regulars, special orders and VIP, but doesn't look at chase or long
 * trip. An order with a chase badge can therefore still carry a VIP note.
 */
function ownNote(offer: TaxiOffer): string {
  const { pax, hwy } = offer
  const { reg, tag } = pax
  if (reg) {
    // Episodes count from 0 and are shown from 1: ep 2 of 5 reads 3/5.
    const story = reg.revisit ? '再次碰面' : `故事 ${reg.ep + 1}/${reg.n}`
    return `熟客${pax.name} · ${story}${reg.memo ? ` · 上次：${reg.memo}` : ''}`
  }
  if (SPECIAL[tag.id]) return SPECIAL[tag.id].note
  if (isVip(offer)) return `VIP 单 · ${VIP_NOTES[tag.id]}`
  return hwy ? `走${HWAY[hwy]?.name ?? '高速'} · 区间测速 120 · 高速费乘客出` : ''
}

function rangeNote(sim: PhoneDrive, km: number): string {
  const energy = sim.energyView()
  // On reserve, the reserve's own range counts. Without an energy view the range is endless, so no
  // warning can follow.
  const range = energy ? (energy.reserve ? energy.reserveKm : energy.rangeKm) : Number.POSITIVE_INFINITY
  return range < km ? `续航约 ${formatEnergyRange(range)}，本单约 ${Math.round(km)} km` : ''
}

/**
 * The trip home has its own wording, any other city is named.
 */
function crossNote({ cross }: TaxiOffer, mins: number): string {
  if (!cross) return ''
  return `${cross === HOME_CITY ? '回落霞' : `跨城 · 去${cityName(cross)}`} · 约 ${mins} 分钟`
}
