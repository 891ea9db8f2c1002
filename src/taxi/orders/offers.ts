// Which ride is offered next. In a daily challenge the n-th offer is the same for everyone: it draws from a stream of its
// own, always in this order, and no draw may depend on car, tier, turf or settings.
import { r1 } from '../../core/math'
import { between, pick, type Random } from '../../core/random'
import { RAIN_X, rainOf, STORM_X, snowOf, stormOf, type WeatherPlan } from '../../sim/weather-plan'
import { HWAY } from '../../world/highway/destinations'
import { surgeAt, TAXI_BIG, taxiFare } from '../fare/fare'
import { REG_K } from '../passengers/passenger-kinds'
import type { TaxiRoom } from '../state'
import type { TaxiOffer, TaxiPassenger } from '../types'
import { DESTS, type Destination, SPECIAL, VIP, VIP_KM } from './destinations'
import { drawKind, drawPassenger } from './new-passenger'

/** Fare kilometres in an hour: what the estimates go by. */
const PACE = 22
/** min */
const SHORTEST = 3
/** s to decide */
const TTL = 15

/** In a challenge each offer is so much later than the last, up to the end, in hours. */
const DAILY_STEP = 0.5
const DAILY_MOST = 3.8

/** Share of offers, where their conditions hold */
const SHARE = { regular: 0.3, chase: 0.06, dailyBig: 0.1, highway: 0.15, big: 0.05 }
/** One draw decides about exams (up to the first), VIP orders (from the second) and brides (beyond the third). */
const BAND = { exam: 0.1, vip: 0.45, bride: 0.93 }
/** Half of the offers right after a big one are big again for who has priority, and the next one surely. */
const PRIORITY = 0.5
export const REGULARS_PER_SHIFT = 2

/** Fare kilometres: the longest "near" destination, and from where on a ride can be big */
export const NEAR = 6
const FAR = 9
const KM = { chase: [3, 4.5], big: [9, 15], highway: [11, 15] } as const
/** Fare kilometres to the pickup; the second for higher tiers, and all of it less in bad weather */
const PICKUP = [0.2, 1.2, 0.8] as const
const PICKUP_WET = 0.75

/** Kinds that don't fit a long ride, for nobody goes fishing at the airport. */
const SHORT_KINDS = ['fish', 'date', 'snack']

const CHASE: Destination = { n: '跟上前面那辆车', km: KM.chase }
const CHASE_DEST = '跟车 · 终点待定'

const GROUP_PLACES = ['机场 T2', '落霞机场', '云湖景区']
const GROUP = 1.2

const FAR_DESTS = DESTS.filter(d => d.km[1] >= FAR)
const FAR_IN_CITY = FAR_DESTS.filter(d => !HWAY[d.n])
const HIGHWAY_DESTS = Object.keys(HWAY).map(n => DESTS.find(d => d.n === n) ?? ({ n, km: KM.highway } as Destination))

/** A ride while it is drawn. */
interface Draft {
  d: Destination
  km: number
  pickKm: number
  kind: string
  /** exams and weddings: never long, never behind another car */
  special: boolean
  chase: boolean
  big: boolean
  highway: boolean
}

/** From half its strength on, weather is paid for. */
const FALLS = 0.5

function weatherAt(plan: WeatherPlan | null, clock: number): Pick<TaxiOffer, 'rain' | 'weatherKind'> {
  const isSnowing = snowOf(plan, clock) >= FALLS
  const isWet = isSnowing || rainOf(plan, clock) >= FALLS
  const rain = stormOf(plan, clock) >= FALLS ? STORM_X : isWet ? RAIN_X : 1
  return { rain, weatherKind: isSnowing ? 'snow' : 'rain' }
}

const drawKm = (R: Random, span: readonly [number, number]): number => r1(between(R, span))

export const offers = {
  destinations(): readonly Destination[] {
    return DESTS
  },

  /** Factor on the fares of this moment: of a storm or of rain and snow, never both. */
  rainX(): number {
    return this.stormy() ? STORM_X : this.precipitating() ? RAIN_X : 1
  },

  makeOffer(): TaxiOffer | null {
    const R = this.oR()
    const { h, clock } = this.offerTime()
    const weather = weatherAt(this.shift.rain ?? null, clock)
    const { today } = this.shift
    const priority = !this.daily && this.career.listen === 'big' && this.bigLeft() > 0
    const regular = this.regularCalls(h)
    if (regular) {
      if (priority) today.bigK = (today.bigK ?? 0) + 1
      return regular
    }
    const { d, km, pickKm, kind, big, chase, ...draft } = this.drawRide(R, h, weather.rain > 1, priority)
    const pax = drawPassenger(R, kind, chase ? CHASE_DEST : d.n, this.world.road)
    return this.priceOffer(pax, d.n, {
      km,
      pickKm,
      surge: surgeAt(h),
      ...weather,
      ttl: TTL,
      chase,
      big,
      hwy: draft.highway ? d.n : '',
      bp: priority && big,
      rs: Math.floor(R() * 2 ** 32),
    })
  },

  /** Where to, how far, and for whom. */
  drawRide(R: Random, h: number, isWet: boolean, priority: boolean): Draft {
    const night = h >= 21 || h < 4
    const d = pick(R, this.destinationsNow(night))
    const km = drawKm(R, d.km)
    const nearer = !this.daily && this.lv.tier.near
    const pickKm = drawKm(R, [PICKUP[0], (nearer ? PICKUP[2] : PICKUP[1]) * (isWet ? PICKUP_WET : 1)])
    const kind = this.kindFor(R, d, h, night)
    const draft: Draft = { d, km, pickKm, kind, special: false, chase: false, big: false, highway: false }
    const sp = R()
    drawSpecial(R, draft, h, sp)
    this.drawChase(R, draft)
    if (this.daily) drawDailyBig(R, draft)
    else this.drawBig(R, draft, priority)
    fitKind(draft)
    const vip = this.vipFor(h, sp)
    if (vip && !draft.chase && !draft.big) {
      draft.kind = vip[0]
      draft.d = { n: pick(R, vip[2]), km: VIP_KM }
      draft.km = drawKm(R, VIP_KM)
    }
    return draft
  },

  /** The hour and the weather's time of this offer. In a challenge the offer's number decides, not the driver's pace. */
  offerTime(): { h: number; clock: number } {
    const { daily } = this
    if (!daily) return { h: this.hour(), clock: this.shift.clock }
    const h = daily.h0 + Math.min(DAILY_MOST, (daily.n - 1) * DAILY_STEP)
    return { h: h % 24, clock: h * 60 }
  },

  regularCalls(h: number): TaxiOffer | null {
    const { today } = this.shift
    if (this.daily || today.trips < 1 || (today.regN ?? 0) >= REGULARS_PER_SHIFT) return null
    const share = SHARE.regular * REG_K[this.lv.t] * this.regChance()
    return this.chance() < share ? this.regOffer(h) : null
  },

  destinationsNow(night: boolean): readonly Destination[] {
    const isNear = !this.daily && this.career.listen === 'near'
    return this.destinations().filter(d => (night || !d.night) && (!isNear || d.km[1] <= NEAR))
  },

  kindFor(R: Random, d: Destination, h: number, night: boolean): string {
    if (!this.daily) {
      const { product, paxWeights } = this.car
      return drawKind(R, d, { h, night, turf: this.onTurf(), business: product !== '快车', car: paxWeights })
    }
    const kind = drawKind(R, d, { h, night, turf: false, business: true })
    return kind === 'boss' && this.car.product === '快车' ? 'normal' : kind
  },

  drawChase(R: Random, draft: Draft): void {
    const isLater = this.daily ? this.daily.n >= 2 : this.shift.today.trips >= 1
    if (draft.special || !isLater || R() >= SHARE.chase) return
    Object.assign(draft, { chase: true, kind: 'chase', d: CHASE, km: drawKm(R, KM.chase) })
  },

  drawBig(R: Random, draft: Draft, priority: boolean): void {
    const { today } = this.shift
    const isFree = !draft.chase && !draft.special && this.career.listen !== 'near'
    const canLeaveCity = isFree && this.hwLeft() > 0
    if (priority && isFree) {
      draft.big = (today.bigK ?? 0) >= 1 || R() < PRIORITY
      draft.highway = draft.big && canLeaveCity
    } else {
      draft.highway = canLeaveCity && R() < SHARE.highway
      draft.big = draft.highway || (isFree && R() < SHARE.big)
    }
    if (draft.big) {
      draft.d = pick(R, draft.highway ? HIGHWAY_DESTS : FAR_IN_CITY)
      draft.km = drawKm(R, draft.highway ? KM.highway : KM.big)
    }
    if (priority) today.bigK = draft.big ? 0 : (today.bigK ?? 0) + 1
  },

  /** The client whose turn it would be, if he orders at this hour. */
  vipFor(h: number, sp: number): (typeof VIP)[number] | null {
    const share = this.daily ? 0 : (this.lv.tier.vip ?? 0)
    if (sp < BAND.vip || sp >= BAND.vip + share) return null
    const vip = VIP[Math.min(VIP.length - 1, Math.floor(((sp - BAND.vip) / share) * VIP.length))]
    const [from, to] = vip[1]
    return h >= from && h < to ? vip : null
  },

  /** Groups pay more in a car that has room for them. */
  offerService(offer: TaxiOffer, dest: string): void {
    const { pax } = offer
    delete offer.serviceMultiplier
    delete offer.serviceLabel
    delete pax.partySize
    const isFamily = pax.tag.id === 'kid'
    const isGroup = isFamily || (pax.tag.id === 'bags' && GROUP_PLACES.includes(dest))
    if (this.daily || pax.reg || !this.car.groupService || offer.chase || !isGroup) return
    offer.serviceMultiplier = GROUP
    offer.serviceLabel = isFamily ? '多人家庭接送' : dest === '云湖景区' ? '多人景区接送' : '多人机场接送'
    pax.partySize = 3 + (Number(pax.tail) % 3)
  },

  /** Completes an offer with what it will cost and pay. */
  priceOffer(
    pax: TaxiPassenger,
    dest: string,
    ride: Omit<TaxiOffer, 'pax' | 'estMin' | 'est' | 'income' | 'ttl0'>,
  ): TaxiOffer {
    const minutes = (ride.km / PACE) * 60
    const offer: TaxiOffer = {
      fareVersion: 2,
      bigMultiplier: TAXI_BIG,
      ...ride,
      pax,
      estMin: Math.max(SHORTEST, Math.round(minutes)),
      ttl0: ride.ttl,
      est: 0,
      income: 0,
    }
    this.offerService(offer, dest)
    offer.est = taxiFare(offer.km, minutes, this.car, offer)
    offer.income = r1(offer.est * (1 - this.comm()))
    return offer
  },
} satisfies TaxiRoom

function drawSpecial(R: Random, draft: Draft, h: number, sp: number): void {
  const { exam, bride } = SPECIAL
  const isExam = h >= exam.from && h < exam.to && sp < BAND.exam
  const isBride = !isExam && h >= bride.from && h < bride.to && sp > BAND.bride
  if (!isExam && !isBride) return
  const { places, km } = isExam ? exam : bride
  draft.special = true
  draft.kind = isExam ? 'exam' : 'bride'
  draft.d = { n: pick<string>(R, places), km }
  draft.km = drawKm(R, km)
}

function drawDailyBig(R: Random, draft: Draft): void {
  if (draft.chase || draft.special || R() >= SHARE.dailyBig) return
  draft.big = true
  draft.d = pick(R, FAR_DESTS)
  draft.km = drawKm(R, KM.big)
  if (!HWAY[draft.d.n]) return
  draft.highway = true
  draft.km = drawKm(R, KM.highway)
}

function fitKind(draft: Draft): void {
  const { big, highway, kind, d } = draft
  if (big && (SHORT_KINDS.includes(kind) || (kind === 'student' && !d.stu))) draft.kind = highway ? 'bags' : 'normal'
}
