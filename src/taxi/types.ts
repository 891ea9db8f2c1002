// The records of the taxi trade: who rides, what is offered, the accepted ride and its bill.
// Money in yuan with one decimal, distances `km` in fare kilometres (250 m of road), times `T` in simulation seconds.

import type { Random } from '../core/random'
import type { CurbTarget } from '../map/loaded'
import type { HighwayTrip } from '../sim/highway/route'
import type { IdleRecord } from '../sim/idle-chat'
import type { Direction } from '../world/junction'
import type { ChaseTask } from './chase/record'
import type { FareRoute, MeterPoint } from './fare/meter'
import type { RegularEpisode } from './regulars/regulars'
import type { When } from './talk/line-picker'
import type { StoryProgress } from './talk/story'

export type AgeGroup = 'young' | 'adult' | 'elder'
export type Sex = 'male' | 'female'

export interface PassengerKind {
  id: string
  /** on the offer card, '' for an ordinary passenger */
  label: string
  /** sensitivity to the driving */
  mul: number
  /** minds a hard suspension */
  stiff?: 1
  /** a very slow ride costs no star */
  slowOk?: 1
  /** wants to be left in peace */
  quiet?: 1
  /** questions per ride, 1 when absent */
  qMax?: number
  /** s to board, with luggage */
  board?: number
  /** factors on the chance and on the amount of a tip for five stars */
  tipX?: number
  tipK?: number
  /** has to be there in time, without a countdown */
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
  child?: { sex: Sex }
  reg?: RegularRide
  partySize?: number
}

/** Where a regular's story stands on this ride. */
export interface RegularRide {
  id: string
  /** the episode that is told, of `n` */
  ep: number
  n: number
  /** the story is over, and they meet again */
  revisit?: boolean
  /** what happened last time */
  memo?: string
  /** a visitor's stay in town begins or ends with this ride */
  tour?: { start: boolean; last: boolean }
}

/** The factors that a fare is made of, fixed when the ride is offered. */
export interface FareSnapshot {
  surge: number
  rain: number
  weatherKind: 'rain' | 'snow'
  big: boolean
  /** 2 and 3 add the factors up; without a version they are multiplied */
  fareVersion?: number
  bigMultiplier?: number
  serviceMultiplier?: number
  serviceLabel?: string
}

/** What a ride on the map has more. */
export interface MapRide {
  /** the kerbs at which it begins and ends; a ride behind another car has no end */
  mapPick?: CurbTarget
  mapDest?: CurbTarget
  /** the other city to which it leads */
  cross?: string
  /** the kind of the landmark to which it leads */
  sight?: string
}

export interface TaxiOffer extends FareSnapshot, MapRide {
  pax: TaxiPassenger
  km: number
  pickKm: number
  estMin: number
  /** s left and given */
  ttl: number
  ttl0: number
  chase?: boolean
  /** destination of a ride by highway */
  hwy?: string
  /** the ride to another city uses up one by highway */
  crossHw?: boolean
  /** uses up one priority for long rides */
  bp?: boolean
  /** seed of the order's own stream */
  rs?: number
  est: number
  income: number
  ep?: RegularEpisode
}

export type OrderStage = 'pickup' | 'board' | 'ready' | 'trip' | 'arrive' | 'alight' | 'bill' | 'paid'

/** [text, change of mood, tip, reply, choice kept for the story] */
export type ChatAnswer = readonly [text: string, mood: number, tip: number, reply: string, choice?: string]

export interface ChatQuestion {
  q: string
  a: readonly ChatAnswer[]
  /** kinds of passengers who ask it; without them only ordinary and talkative ones do */
  tags?: readonly string[]
  sex?: Sex
  ageGroups?: readonly AgeGroup[]
  /** the player's housing, see `homeStage` */
  home?: readonly string[]
  /** asked on the player's turf only */
  turf?: boolean
  when?: When
  /** a request for music */
  song?: boolean
  /** its tips are gifts, paid whatever the stars */
  gift?: boolean
}

/** The question that waits for an answer on the phone. */
export interface OpenQuestion {
  src: ChatQuestion
  q: string
  a: string[]
  /** s left and given */
  left: number
  left0: number
  song?: boolean
  songName?: string
}

export interface TaxiBill extends FareSnapshot {
  fare: number
  km: number
  mins: number
  detoured: boolean
  waivedMins: number
  elapsedMins: number
  carProduct: string
  mult: number
  missedDest: number
  serviceFees: number
  cleaningFee: number
  /** commission rate */
  comm: number
  income: number
  /** whole yuan: all tips, and four of the parts they are made of */
  tip: number
  styleTip: number
  chatTip: number
  regGift: number
  racerTip: number
  speedBonus: number
  lawBonus: number
  /** expected time by used time */
  fastR: number
  chase: '' | 'ok' | 'lost'
  stars: number
  comment: string
  pax: TaxiPassenger
  /** the driver's stars for the passenger, 0 before */
  rated: number
  reg: RegularProgressNote | null
  hwy: string
  /** paid by the passenger */
  toll: number
  grow: number
  /** the driver's rating after this order */
  score: number
}

/** How far a regular's story has come with this ride. */
export interface RegularProgressNote {
  id: string
  name: string
  /** episodes told, of `n` */
  ep: number
  n: number
  revisit: boolean
  bye: string
  gift: number
}

/** Any of the first six costs the bonus for lawful driving. */
export type RideFlag =
  'speed' | 'yellow' | 'sec' | 'shoulder' | 'tollFast' | 'hibeam' | 'crash' | 'red' | 'overshoot' | 'lost'

export interface TaxiOrder extends FareSnapshot, MapRide {
  stage: OrderStage
  pax: TaxiPassenger
  km: number
  est: number
  hwy: string
  /** m, road position of the pickup */
  z: number
  /** s waited, and how long the passenger will */
  wait: number
  patience: number
  /** comfort lost before the ride */
  pen: number
  /** when reactions were said last; `cmsg` and `ccall` mark a message and a call as used */
  cd: Record<string, number>
  /** s to the next small talk */
  chatT: number
  comfort: number
  /** s without discomfort */
  calm: number
  flags: Partial<Record<RideFlag, boolean>>
  /** s left in the timed stages */
  timer: number
  /** the passenger has complained about the wait */
  waitSaid: boolean
  /** a regular tells his story */
  ep: RegularEpisode | null
  rs: number
  /** the order's own stream */
  R: Random
  /** seeds the way through the junctions */
  ps: number

  // The ride; all of it is set when the meter starts
  startZ: number
  startClock: number
  startT: number
  destZ: number
  /** s */
  expect: number
  /** null for a ride behind another car: it goes where that one goes */
  fareRoute: FareRoute | null
  /** where the meter was stopped for good */
  meterStop: MeterPoint | null
  /** destinations driven past, and the fare on which their fees are reckoned */
  missedDest: number
  missedFeeBase: number | null
  /** yuan booked on this order already */
  serviceFees: number
  /** refuelling has cost comfort */
  energyMoodApplied?: true
  /** yuan for style moves and for answers, to be paid with the fare; the base is without the factors on it */
  styleTip: number
  styleTipBase?: number
  chatTip: number
  /** questions asked and allowed, when the next may come, and those of the common list that were asked */
  qN: number
  qMax: number
  qT: number
  used: Record<number, true>
  chatQ: OpenQuestion | null
  /** the passenger will ask for a song, or has done so; not before this time */
  songPlanned?: boolean
  songAsked?: boolean
  songAfter?: number
  maxKmh: number
  /** m charged when tips for speed were last reckoned */
  racerMeters: number
  result?: TaxiBill

  /** the player has asked for less talk, and this ride follows it */
  chatFrequency?: 'less'
  /** a regular has noticed another car, and will say so */
  carSay?: { t: number; text: string }
  /** the car has stopped by itself at the pickup, and locked its doors on the way */
  autoSaid?: boolean
  doorsLocked?: boolean
  /** they have eaten or drunk something together */
  treated?: boolean
  /** every word of the passenger, and how far a regular is with his story */
  said?: string[]
  story?: StoryProgress
  /** what the passenger has talked about */
  rainSaid?: boolean
  stormSaid?: boolean
  snowSaid?: boolean
  workSaid?: boolean
  rushSaid?: boolean
  turfSaid?: boolean
  todSaid?: boolean
  limSaid?: boolean
  sightSaid?: boolean
  /** how often he could have talked about the car */
  vehicleChatN?: number
  passengerIdleChat?: IdleRecord

  /** the car ahead is the destination */
  chase?: ChaseTask
  /** no more is earned behind it after this time */
  earnUntil?: number
  hw?: HighwayTrip
  /** yuan, paid by the passenger */
  toll?: number
  /** the navigation's way by junction id */
  plan?: Record<string, Direction>

  /** yuan for speed and for drifting, not rounded */
  racerTip?: number
  racerDrift?: number
  /** who gets sick easily: 0 to 100, told at 40; s since then */
  nausea?: { level: number; warned: boolean; warningAge: number }
  /** the passenger was sick in the car */
  cleaningFee?: number
  /** when the driver was told last that it rains into the car */
  roofSoakToast?: number
  /** a regular's answer that his story remembers, and what he gave */
  regAsked?: boolean
  regFlag?: string
  regGift?: number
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
