// The saved game. Every career keeps its own record inside it and refines its type here.
// Amounts are yuan with one decimal unless a field says minor (0.1 yuan); `km` is kilometres.

import type { BusCareer, BusLedger, BusRun } from '../bus/record'
import type { DeliveryProfile, DeliveryRun } from '../delivery/record'
import type { CareerEnergy, ShiftEnergy } from '../energy/records'
import type { HomeEstate } from '../family/home/estate'
import type { FamilyRecord } from '../family/record'
import type { FreightCareer, FreightLedger, FreightRun } from '../freight/record'
import type { AssistRecord, MirrorRecord } from '../sim/assists/assist-records'
import type { WeatherPlan } from '../sim/weather-plan'
import type { BuffRecord, ShiftBuffs } from '../social/ad-buffs'
import type { WeekTotals } from '../social/city-king/totals'
import type { Journey, TripCareer } from '../trip/record'
import type { CareerId } from './careers'
import type { TODAY_COUNTERS } from './today'

export interface Save {
  /** whole-save format version, see core/save-version.ts */
  v: number
  career: Career
  /** the one running shift */
  shift: Shift | null
  /** a friend's result to beat */
  challenge: Challenge | null
}

/** What the storage adds to the written text; never carried in memory. */
export interface StorageFields {
  /** ms since 1970, rising with every write */
  _savedAt?: number
  _recovery?: SaveLine
}

/** Marks every copy that descends from one restore or reset: such copies win over those without the mark. */
export interface SaveLine {
  version: 1
  id: string
  /** channels that have not taken this line yet */
  pending: string[]
  /** ids of retained copies */
  archives: string[]
}

export interface Challenge {
  /** net of the friend's shift, whole yuan */
  n: number
  /** completed orders */
  t: number
  /** average stars */
  s: number
  /** the friend's day count */
  d: number
  /** date key, when it was a daily challenge */
  dd?: number
}

/** Player profile, settings, control layouts and every career's lasting data. Fields unknown to this game are kept. */
export interface Career {
  cash: number
  /** driver rating, 1 to 5 */
  score: number
  /** completed taxi orders */
  trips: number
  /** lifetime net of taxi shifts */
  net: number
  /** shift days driven */
  days: number
  /** driver-level growth value */
  grow: number
  /** km of all settled taxi shifts, their ratings, and how many of those were good */
  km?: number
  stN?: number
  stGood?: number
  best: BestShift | null

  cars: string[]
  car: string
  charms: string[]
  charm: string
  horns: string[]
  horn: string
  glows: string[]
  glow: string
  /** title id → times earned */
  titles: Record<string, number>
  titleGuideUnlocked: boolean
  /** road turf owned, by street name */
  roads: Record<string, unknown>

  sound: boolean
  music: boolean
  vibration: boolean
  /** volume per sound channel, 0 to 100 */
  soundVolumes: Record<string, number>

  /** first-drive help seen */
  tut: boolean
  /** landscape layout chosen */
  land: boolean
  orientSet: boolean
  /** steering wheel on the left */
  wheelL: boolean
  wheelSet: boolean
  /** wheel placed once in the wheel edit */
  whSet: boolean
  /** newest update-log entry seen */
  seenVer: string
  /** false arcade, true realistic steering */
  steerReal: boolean
  /** automatic turn signal in arcade steering */
  autoBlink: boolean
  /** the driver knows that a single flash asks nobody to make way */
  flash2Tip?: boolean
  rainFx: boolean
  kingFx: boolean
  kingSfx: 'normal' | 'mute'
  quality: 'auto' | 'smooth' | 'high'
  chatFrequency: 'normal' | 'less'
  chatBubbleSize: 'normal' | 'small'
  /** tablet UI size; empty until chosen */
  uiSize: '' | 'std' | 'mid' | 'big' | 'xl'
  /** which orders are offered */
  listen: 'all' | 'big' | 'near'
  playlist: string[]
  /** the last songs played, and what each regular passenger heard last */
  songRecent?: string[]
  regSongs?: Record<string, string>
  /** tier just reached, cleared once the family chat has told it */
  lvNew: number

  /** regular taxi shifts started; daily challenges do not count */
  taxiShifts: number
  /** retired, kept for old saves */
  hwDone: string[]
  daily: DailyBest | null
  regs: Record<string, Regular>

  homeEstate: HomeEstate
  fam: FamilyRecord
  led?: Ledger

  /** drives the taxi on generated roads instead of the seven-city map */
  taxiLegacy?: true
  /** map city where the taxi is parked */
  taxiCity?: string
  /** place id → day it was first reached */
  places?: Record<string, number>
  book?: Record<string, number>

  adBuff?: BuffRecord
  adBuffSeen?: true
  adTrialOff?: true
  famShareSeen?: string[]
  /** the parents' present for the first shared note was paid */
  shareGift?: true
  /** receipts that have asked to follow the author: the date key of the last, plain ones, and those with a reason */
  followAsk?: { day: number; plain: number; moments: string[] }

  /** positions are fractions 0..1 of the control's range, by layout slot */
  phPos?: Record<string, [number, number]>
  phScale?: Record<string, number>
  whPos?: Record<string, [number, number]>
  whScale?: Record<string, number>
  /** [x, y, scale] */
  pedalLayout?: Record<string, [number, number, number]>
  speedPos?: Record<string, [number, number] | [number, number, number]>
  sideMirrorShow?: Partial<Record<'P' | 'L', boolean>>
  sideMirrorPos?: Record<string, [number, number, number]>
  /** saved positions that are fractions of the full-screen range */
  controlPositionSpace?: Record<string, 1>

  bus?: BusCareer
  freight?: FreightCareer
  delivery?: DeliveryProfile
  trip?: TripCareer
  energy?: CareerEnergy
  driverAssist?: AssistRecord
  eMirror?: MirrorRecord
  cityKing?: WeekTotals
  /** career shown on the home screen */
  homeApp?: CareerId
  busAppInstalled?: boolean
  freightAppInstalled?: boolean
  deliveryAppInstalled?: boolean
  /** the rider has chosen his view and his control */
  deliveryRideSet?: boolean
  theme?: string
  /** the player's last choice for a convertible's roof; absent means open */
  roofOpen?: boolean
}

export interface BestShift {
  net: number
  trips: number
  [figure: string]: unknown
}

export interface DailyBest {
  /** date key */
  key: number
  best: number
  /** runs that day */
  n: number
}

/** The story of one regular passenger. */
export interface Regular {
  /** episode reached */
  ep: number
  /** day of the last ride, -1 before the first */
  last: number
  /** choices by episode */
  f: Record<string, unknown>
  reunions: number
  car?: string
  visit?: number
  from?: number
  left?: number
  miss?: number[]
}

export type BonusSource = 'king' | 'task' | 'speed' | 'law' | 'race' | 'turf' | 'ins' | 'book'
export type SpendingGroup = 'wish' | 'car' | 'gear' | 'home' | 'mortgage' | 'titleGuide'
/** Columns that a ledger has only once something was spent there. */
export type LaterSpending = 'app' | 'trip'

/** Money booked since `since`, in yuan. */
export interface Ledger {
  /** day count when bookkeeping began */
  since: number
  /** cash when bookkeeping began */
  open: number
  shifts: number
  gross: number
  comm: number
  tips: number
  bonus: number
  energy: number
  fines: number
  serviceFees: number
  store: number
  tow: number
  toll: number
  hotel: number
  repair: number
  net: number
  gift: number
  /** only once ad buffs have paid */
  adBuff?: number
  /** the bus company's own sums, in minor units */
  bus?: BusLedger
  /** and the truck's; its tolls and damages are a part of `serviceFees` */
  freight?: FreightLedger
  bk: Record<BonusSource, number>
  sp: Record<SpendingGroup, number> & Partial<Record<LaterSpending, number>>
}

export type Shift = TaxiShift | BusShift | FreightShift | TripShift | DeliveryShift

/** What every driven shift carries. Clock times are game minutes since midnight and may pass 1440. */
export interface ShiftBase {
  day: number
  clock: number
  start: number
  end: number
  today: Today
  rain: WeatherPlan | null
  /** road generations, frozen so that a running shift keeps its roads */
  bridgeVersion?: number
  tunnelVersion?: number
  energyVersion?: number
  energyStationVersion?: number
  taxiStationLayoutVersion?: number
  /** fuel and charge of the vehicle in use */
  energy?: ShiftEnergy
  adBuff?: ShiftBuffs
}

export interface TaxiShift extends ShiftBase {
  kind: 'day' | 'night' | 'daily'
  service?: undefined
  daily?: DailyRun | null
  taxiMap?: TaxiMapResume
  /** price multiplier frozen at the start */
  priceK?: number
  roofOpen?: boolean
}

export interface BusShift extends ShiftBase {
  service: 'bus'
  kind: 'day'
  bus: BusRun
}

export interface FreightShift extends ShiftBase {
  service: 'freight'
  kind: 'freight'
  freight: FreightRun
  /** its highways have service areas, and all its stations a forecourt */
  freightSAVersion?: number
  freightStationLayoutVersion?: number
  /** its highways are entered without a toll plaza */
  freightNoEntryToll?: number
}

export interface TripShift extends ShiftBase {
  kind: 'trip'
  service?: undefined
  trip: Journey
}

/** The rider's shift keeps its money in its own record. */
export interface DeliveryShift {
  kind: 'delivery'
  service?: undefined
  day: number
  /** game minutes */
  start: number
  clock: number
  delivery: DeliveryRun
  adBuff?: ShiftBuffs
}

/** The daily challenge a shift drives. */
export interface DailyRun {
  /** date key */
  key: number
  seed: number
  name: string
  /** start hour */
  h0: number
  /** orders and road events drawn so far: a resumed challenge goes on in the same sequence */
  n: number
  e: number
  /** the key is the date on which it was started */
  today: boolean
}

/** City of the map taxi and, once it drove, the spot where it goes on. */
export interface TaxiMapResume {
  city: string
  mapVersion?: number
  at?: MapSpot | null
  /** the motorways whose toll is due at the next city */
  tolls?: string[]
  /** offers in another city since the last one that led home; -1 before the first */
  ret?: { city: string; n: number }
}

export interface MapSpot {
  node: string
  leg: 0 | 1 | 2 | 3
  ph: 'street' | 'main' | 'rural'
  /** metres along the phase */
  s: number
  /** metres from the middle lane, right positive */
  lat: number
  lane: number
}

export interface ShiftTask {
  id: string
  text: string
  goal: number
  reward: number
  prog: number
  done: boolean
}

/** Money and counts of one shift. Optional fields appear when they first occur; a missing one is 0. */
export interface Today extends Partial<Record<TodayCounter, number>> {
  /** fares before commission */
  gross: number
  comm: number
  tips: number
  fines: number
  /** never negative */
  serviceFees: number
  repair: number
  /** fuel and charge, as charged */
  energy: number
  /** platform rewards, the total of `bk` */
  bonus: number
  /** paid orders */
  trips: number
  stars: number[]
  km: number
  cancels: number
  tasks: ShiftTask[]

  store?: number
  tow?: number
  toll?: number
  hotel?: number
  /** energy cost before the price multiplier and rounding */
  meterCost?: number
  adBuff?: number
  bk?: Partial<Record<BonusSource, number>>
  /** commission rate of the shift */
  commR?: number
  grow?: number
  regN?: number
  regLog?: { id: string; ep: number; revisit?: boolean }[]
  /** highway orders accepted, guaranteed big orders used, and the counter of that guarantee */
  hwN?: number
  bigN?: number
  bigK?: number
  maxStreak?: number
  /** seconds driven in realistic and in arcade steering */
  realS?: number
  funS?: number
  /** family messages shown */
  famN?: number
}

export type TodayCounter = (typeof TODAY_COUNTERS)[number]
