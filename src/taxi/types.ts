// The records of the taxi trade: who rides, what is offered, the accepted ride and its bill.
// Money in yuan with one decimal, distances `km` in fare kilometres (250 m of road), times `T` in simulation seconds.
import type { Random } from '../core/random'

export type AgeGroup = 'young' | 'adult' | 'elder'
export type Sex = 'male' | 'female'

export interface PassengerKind {
  id: string
  /** on the offer card, '' for an ordinary passenger */
  label: string
  /** sensitivity to the driving */
  mul: number
  stiff?: 1
  slowOk?: 1
  quiet?: 1
  /** questions per ride */
  qMax?: number
  /** s to board, with luggage */
  board?: number
  tipX?: number
  tipK?: number
  due?: 1
}

export interface TaxiPassenger {
  name: string
  sex: Sex
  rating: string
  /** last digits of the phone number */
  tail: string
  dest: string
  tag: Pick<PassengerKind, 'id' | 'label' | 'mul'> & Partial<PassengerKind>
  /** clothes, one of the passenger colours */
  col: string
  from: string
  rides: number
  ageGroup?: AgeGroup
  look?: 0 | 1
  child?: { sex: Sex } | null
  reg?: {
    id: string
    ep: number
    n: number
    revisit?: boolean
    memo?: string
    tour?: { start: boolean; last: boolean }
  }
  partySize?: number
}

/** The factors that a fare is made of, fixed when the ride is offered. */
export interface FareSnapshot {
  km: number
  surge: number
  rain: number
  weatherKind: 'rain' | 'snow'
  big: boolean
  fareVersion?: number
  bigMultiplier?: number
  serviceMultiplier?: number
  serviceLabel?: string
}

export interface TaxiOffer extends FareSnapshot {
  pax: TaxiPassenger
  pickKm: number
  estMin: number
  /** s left and given */
  ttl: number
  ttl0: number
  chase?: boolean
  hwy?: string
  /** uses up one priority for long rides */
  bp?: boolean
  /** seed of the order's own stream */
  rs?: number
  est: number
  income: number
  ep?: unknown
}

export type OrderStage = 'pickup' | 'board' | 'ready' | 'trip' | 'arrive' | 'alight' | 'bill' | 'paid'

/** [text, change of mood, tip, reply, choice kept for the story] */
export type ChatAnswer = readonly [text: string, mood: number, tip: number, reply: string, choice?: string]

export interface ChatQuestion {
  q: string
  a: readonly ChatAnswer[]
  tags?: readonly string[]
  sex?: Sex
  ageGroups?: readonly AgeGroup[]
  home?: readonly string[]
  turf?: boolean
  song?: boolean
  gift?: boolean
}

export interface TaxiBill {
  fare: number
  km: number
  mins: number
  detoured: boolean
  waivedMins: number
  elapsedMins: number
  carProduct: string
  mult: number
  surge: number
  rain: number
  weatherKind: 'rain' | 'snow'
  big: boolean
  fareVersion?: number
  bigMultiplier?: number
  serviceMultiplier?: number
  serviceLabel?: string
  missedDest: number
  serviceFees: number
  cleaningFee: number
  /** commission rate */
  comm: number
  income: number
  tip: number
  styleTip: number
  chatTip: number
  regGift: number
  racerTip: number
  speedBonus: number
  lawBonus: number
  fastR: number
  chase: '' | 'ok' | 'lost'
  stars: number
  comment: string
  pax: TaxiPassenger
  rated: number
  reg: { id: string; name: string; ep: number; n: number; revisit: boolean; bye: string; gift: number } | null
  hwy: string
  toll: number
  grow: number
  score: number
}

export interface TaxiOrder extends FareSnapshot {
  stage: OrderStage
  pax: TaxiPassenger
  est: number
  hwy: string
  /** m, road position of the pickup */
  z: number
  /** s waited, and how long the passenger will */
  wait: number
  patience: number
  /** comfort lost before the ride */
  pen: number
  cd: Record<string, number>
  /** s to the next small talk */
  chatT: number
  comfort: number
  calm: number
  flags: Partial<
    Record<
      'speed' | 'yellow' | 'sec' | 'shoulder' | 'tollFast' | 'hibeam' | 'crash' | 'red' | 'overshoot' | 'lost',
      boolean
    >
  >
  /** s left in the timed stages */
  timer: number
  waitSaid?: boolean
  ep?: unknown
  rs: number
  /** the order's own stream; not stored */
  R: Random
  ps: number
  result?: TaxiBill
  startZ?: number
  startClock?: number
  startT?: number
  destZ?: number
  /** s */
  expect?: number
  earnUntil?: number
  /** yuan for style moves, to be paid with the fare; the second without the factors on them */
  styleTip?: number
  styleTipBase?: number
  /** what the passenger has talked about */
  rainSaid?: boolean
  stormSaid?: boolean
  snowSaid?: boolean
  rushSaid?: boolean
  limSaid?: boolean
  /** the question that waits for an answer */
  chatQ?: unknown
  /** Whoever builds a part of the ride adds its fields here. */
  [detail: string]: unknown
}

/** The kerb where the car has to stop. */
export interface StopMarker {
  kind: 'pax' | 'dest' | 'chase' | 'load' | 'unload'
  z: number
  u?: number
  col: string | null
}

/** Painted on the road. */
export interface StopZone {
  z0: number
  z1: number
  /** a CSS colour */
  col: string
}
