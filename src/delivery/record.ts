// What the save holds of the delivery rider. Money in units of 0.1 yuan; times in real seconds since the shift's first
// order; a count that is absent is 0.

import type { MortgagePayment } from '../family/home/mortgage'
import type { FamilySettlement } from '../family/settle'
import type { SavedVerdicts } from '../sim/accident/saved-verdicts'
import type { BuffSettlement } from '../social/ad-buffs'
import type { LookKind } from './constants'
import type { Pose } from './district/geometry'

export interface RiderPose extends Pose {
  mode: 'riding' | 'walking'
  bike: Pose
}

export interface Lifetime {
  delivered: number
  incomeMinor: number
  costMinor: number
  /** shifts with at least one delivery */
  runs: number
}

/** Where something was put on the screen: shares of the free range, and its size. */
interface Placing {
  x: number
  y: number
  scale: number
}

/** The rider's screen writes these, and reads them with defaults: they are not inspected. */
export interface RiderPreferences {
  view?: 'first' | 'chase'
  camera?: 'near' | 'mid' | 'far'
  steer?: 'low' | 'mid' | 'high'
  hand?: 'left' | 'right'
  control?: 'standard' | 'simple'
  phoneLayouts?: Record<string, Placing>
  ctrlLayouts?: Record<string, { left?: Placing; right?: Placing }>
}

export interface DeliveryProfile extends RiderPreferences {
  schemaVersion: number
  /** version of the district that its ids and positions belong to */
  city?: number
  /** rises with every change, but for checkpoints and drawn offers */
  revision: number
  nextRun: number
  /** of his offers, weather and tips */
  seed: number
  offerSeq: number
  /** `cancelled`: meals that he picked up and never brought */
  totals: Lifetime & { onTime: number; cancelled?: number }
  /** what the earlier edition counted */
  history?: Pick<Lifetime, 'delivered' | 'incomeMinor'> & Partial<Lifetime>
  /** all that he has bought, looks too; the style in use of each kind of look */
  gear: Record<string, true>
  look?: Partial<Record<LookKind, string>>
  /** the newest first */
  receipts: DeliveryReceipt[]
  lastRun: DeliveryLastRun | null
  /** between shifts: where he was left, which period comes next, and what is in the battery */
  pose: RiderPose | null
  period?: string
  battery?: number
  /** his latest stars, the oldest first */
  service?: number[]
  /** how often each was earned */
  titles?: Record<string, number>
  /** he was told about the sponsor's title */
  titlesSeen?: true
}

export type Weather = 'rain' | 'clear'

/** Costs and claims are written down when they arise; `posted…` is what of them has reached the cash. */
export interface DeliveryRun {
  schemaVersion: number
  runId: string
  /** on metered electricity */
  priceK?: number
  time: number
  pose: RiderPose
  /** m, each times its drain */
  rideDistance: number
  orders: DeliveryOrder[]
  orderSeq: number
  postedIncomeMinor: number
  postedCostMinor: number
  delivered: number
  onTime: number
  homeGoalStart: null
  serviceStart?: number
  weather?: Weather

  /** batteries are swapped, or electricity is paid by distance */
  energy?: 'swap' | 'meter'
  battery?: number
  swapMinor?: number
  swaps?: number
  spareUsed?: true

  rush?: { period: string; count: number }
  violations?: number
  starSum?: number
  rated?: number
  /** deliveries on time in a row */
  combo?: number
  bestCombo?: number
  transfers?: number
  early?: number
  /** Repairs include the fines, and those the medical fees. */
  repairMinor?: number
  postedRepairMinor?: number
  fineMinor?: number
  postedFineMinor?: number
  /** from the insurers of others */
  claimMinor?: number
  postedClaimMinor?: number
  /** pay and tips on which blessings count */
  adPayMinor?: number
  adTipMinor?: number
  verdict?: SavedVerdicts
}

export const KINDS = ['door', 'locker', 'desk', 'up'] as const
export type OrderKind = (typeof KINDS)[number]
export const TYPES = ['urgent', 'soup', 'far'] as const
export type OrderType = (typeof TYPES)[number]

/** What an order keeps of its offer. */
export interface Errand {
  merchantId: string
  addressId: string
  kind: OrderKind
  /** m of the route from the shop */
  distance: number
  payMinor: number
  /** for being on time */
  bonusMinor: number
  /** of the kind "up"; `note` is an index into the customers' notes */
  floor?: number
  room?: number
  lift?: 'elevator' | 'stairs'
  note?: number
  /** the bike must stay outside the compound */
  gate?: true
  type?: OrderType
}

export interface DeliveryOrder extends Errand {
  id: string
  stage: 'accepted' | 'picked'
  acceptedAt: number
  readyAt: number
  dueAt: number
  pickedAt?: number
  /** the customer phones to hurry him, or asks for a bottle of water from the shop `waterAt` */
  call?: 'due' | 'rang' | 'replied'
  water?: 'ask' | 'need' | 'no' | 'got'
  waterAt?: string
  /** of soup, 100 to 0 */
  steady?: number
  /** spilled, and by another's fault */
  damaged?: true
  excused?: true
  /** the slow kitchen */
  reported?: true
  /** it lay on his way */
  along?: true
  /** while he carried it */
  repaired?: true
  violations?: number
}

export interface DeliveryReceipt {
  orderId: string
  runId: string
  merchantId: string
  addressId: string
  kind: OrderKind
  payMinor: number
  /** for being on time, early and on time in a row */
  bonusMinor: number
  /** pay, bonus, tip and rush prize */
  incomeMinor: number
  /** posted along with it, as was `claimMinor`; neither is part of the income */
  costMinor: number
  onTime: boolean
  lateSeconds: number
  deliveredAt: number
  stars?: number
  tipMinor?: number
  claimMinor?: number
  rushMinor?: number
  rushCount?: number
  earlyMinor?: number
  comboMinor?: number
  combo?: number
  title?: string
}

export interface DeliveryLastRun {
  runId: string
  delivered: number
  onTime: number
  /** orders in hand at the close */
  cancelled?: number
  incomeMinor: number
  costMinor: number
  /** without claims and blessings */
  netMinor: number
  playSeconds: number
  /** the mean; 0 without any */
  stars?: number
  violations?: number
  repairMinor?: number
  family: FamilySettlement | null
  homeGoalChange?: null
  fineMinor?: number
  claimMinor?: number
  service?: number
  serviceStart?: number
  bestCombo?: number
  early?: number
  mortgage?: MortgagePayment
  adBuff?: { lines: BuffSettlement['lines']; totalMinor: number }
  swaps?: number
  weather?: Weather
  /** its name */
  rank?: string
  period?: string
  /** closed on loading: the district has changed, or the shift was one of the earlier edition */
  cityChanged?: true
  legacy?: true
}
