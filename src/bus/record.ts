// What the save knows of the bus company. Money in minor units of 0.1 yuan.
import type { RandomCursor } from '../core/random'
import type { EnergySummary } from '../energy/summary'
import type { MortgagePayment } from '../family/home/mortgage'
import type { FamilySettlement } from '../family/settle'
import type { IdleRecord } from '../sim/idle-chat'
import type { WeatherPlan } from '../sim/weather-plan'
import type { BuffSettlement } from '../social/ad-buffs'
import type { BusVehicle, DoorRules, KindConfig, QualityRules, RunKind } from './config'
import type { BusFunState, BusFunSummary } from './fun/record'
import type { BusRoute } from './manifest'
import type { ExperienceSummary, RouteExperience } from './service/experience'
import type { BusStation, EventCounts, ServiceRecord } from './service/record'
import type { RunMetrics } from './service/score'

/** What the company keeps between runs. Nothing is ever taken out of it. */
export interface BusCareer {
  schemaVersion: 1
  /** absent in a record from the time of one line, whose runs are counted by `settledThroughSeq` alone */
  routeLedgerVersion?: 1
  selectedRouteId?: string
  ownedVehicles: string[]
  selectedVehicleId: string
  /** runs are numbered over all lines: the one to come, and the last one settled */
  nextRunSeq: number
  settledThroughSeq: number
  /** line 101, and every line that was ever selected */
  routes: Record<string, BusRouteRecord>
  totals: BusTotals
  /** null before the first run; absent when it was damaged, and given up */
  lastReceipt?: BusRunReceipt | null
  titles?: BusTitles
}

export interface BusRouteRecord {
  /** of the manifest last driven */
  routeVersion: number
  star: number
  /** what older games counted in place of `goodRuns` */
  starPoints: number
  goodRuns?: number
  settledRuns: number
  cycle: BusCycle
  /** `best` is by manifest version, scenario and bus, joined with colons; only complete runs enter it */
  funRecords?: { version: 1; kingUses: number; best: Record<string, DrivingRecord> }
  /** ids of the cards that complete runs brought home */
  souvenirs?: string[]
}

export const RECORD_KEYS = ['excellentStops', 'bestCombo', 'delivered'] as const
export type DrivingRecord = Record<(typeof RECORD_KEYS)[number], number>

/** The runs for which the members of a line have paid their passes. */
export interface BusCycle {
  id: number
  length: number
  /** runs that the line had settled before it */
  startedAfterSeq: number
  activeMembers: number
  /** reservations: they join with the next cycle */
  pendingNew: number
  maxMembersAtStart: number
  passPriceMinor: number
  budgetMinor: number
  slots: CycleSlot[]
  /** fractions of a person, 0 to below 1, that are not lost */
  conversionCarry: number
  renewalCarry: number
  stats: {
    closedRuns: number
    qualitySum: number
    coverageSum: number
    plannedPass: number
    deliveredPass: number
    passEarnedMinor: number
  }
}

/** One run's share of a cycle. They are taken in order. */
export interface CycleSlot {
  index: number
  budgetMinor: number
  status: 'open' | 'active' | 'closed'
  runId: string | null
  runSeq: number | null
  earnedMinor: number
}

export interface Renewal {
  rate: number
  quality: number
  fulfillment: number
  renewed: number
  lost: number
  pendingAdded: number
  nextMembers: number
  nextCycleId: number
  budgetMinor: number
  earnedMinor: number
  /** pass money that no run earned */
  expiredMinor: number
}

/** Summed alike on a receipt, in the totals and in the ledger. */
export const MONEY = [
  'ticketMinor',
  'passMinor',
  'bonusMinor',
  'energyMinor',
  'finesMinor',
  'repairMinor',
  'netMinor',
] as const

export const PASSENGER_SUMS = [
  'boarded',
  'deliveredOnTime',
  'deliveredLate',
  'capacityLeftBehind',
  'missedLeftBehind',
  'runEndedLeftBehind',
] as const

export const SUMS = ['runs', 'completeRuns', ...PASSENGER_SUMS, ...MONEY, 'vehicleSpentMinor'] as const
export const LEDGER_SUMS = ['runs', 'completeRuns', 'vehicleSpentMinor', ...MONEY] as const

export interface BusTotals extends Record<(typeof SUMS)[number], number> {
  actualMeters: number
  depotEnergyMinor?: number
}

export type BusLedger = Record<(typeof LEDGER_SUMS)[number], number>

export interface BusTitles {
  schemaVersion?: number
  earned: Record<string, true>
  best: Record<string, number>
}

/** The rules and prices with which a run began. They hold to its end, whatever the game is updated to. */
export interface RunRules {
  schemaVersion: 1
  /** factor on prices; runs of older games have none */
  priceK?: number
  vehicle: BusVehicle
  kindConfig: KindConfig
  starAtStart: number
  activeMembers: number
  slotBudgetMinor: number
  fareMinor: number
  passPriceMinor: number
  conversionRate: number
  serviceBonusRate: number
  quality: QualityRules
  doors: DoorRules
  destinationWeights: number[][]
  loadAccelerationReduction: number
  loadBrakeReduction: number
  recoverySeconds: number
  redFineMinor: number
  scrapeRepairMinor: number
  crashRepairMinor: number
  /** by stop, above 0 and up to 1: the pace at which people get on */
  stationBoardRates?: number[]
}

/** Where the middle of the rear axle was at the last checkpoint; `u` is across the road. */
export interface SavedPose {
  z: number
  u: number
  psi: number
  v: number
  gear: 'D' | 'R'
  acc: number
  alat: number
  steer?: number
  xv?: number
  /** nothing reads it */
  s?: number
}

/** What a run is given at its start, before its passengers. */
export interface RunHead {
  schemaVersion: 1
  worldGenerationVersion?: number
  runSeq: number
  runId: string
  routeId: string
  routeVersion: number
  cycleId: number
  slotIndex: number
  kind: RunKind
  vehicleId: string
  cfgSnapshot: RunRules
  routeSnapshot: BusRoute
  seed: number
  demandSeed: number
  seeds: Record<'demand' | 'traffic' | 'weather', Required<RandomCursor>>
  /** always the `km` of `stats` times 1000 */
  actualMeters: number
  p: SavedPose
}

/** One trip along a line. All that matters of it stands here, so that it goes on from any checkpoint. */
export interface BusRun extends RunHead, ServiceRecord {
  weatherSnapshot: WeatherPlan | null
  /** on lines with a profile */
  experience?: RouteExperience
  /** absent in runs of older games */
  fun?: BusFunState
  /** bought for the group at stop `station`; without an `item` it was the snack */
  treat?: { minor: number; q: number; station: number; item?: string }
  tow?: { minor: number; count: number }

  // What only the drive writes and reads. It trusts none of it.
  /** a drive has written a checkpoint */
  simVersion?: 1
  runtime?: BusRuntime
  /** by the id of a junction */
  signalStates?: Record<string, SignalPass>
  /** the contact with a wall or kerb, and until when (s) touching one again is the same */
  collision?: { id: string; until: number }
  /** contacts so far */
  nextDrivingEvent?: number
  passengerChat?: ChatRecord
  passengerIdleChat?: IdleRecord
}

/** The state of the drive that must outlive a reload; `Sim` says what its fields mean. */
export interface BusRuntime {
  maxFront: number
  hi: boolean
  blink: number
  blinkAuto: boolean
  blinkFlash: number
  wxSaid: number
  stSaid: number
  boltT: number
  boom: { t: number; near: number } | null
  routeLostSeconds: number
}

export interface SignalPass {
  /** the stop line was crossed on red, and that was judged at the far end */
  entered?: boolean
  done?: boolean
  /** the driver was told that his rear wheels cut this corner */
  walkCut?: boolean
}

export interface ChatRecord {
  schemaVersion: 1
  /** remarks so far, the ids of the last ones, and the time of the run (s) when the next is due */
  cursor: number
  recent: string[]
  nextAt: number
  /** on the waits; absent while the player never chose fewer chats */
  frequencyMultiplier?: number
  songDone?: boolean
  /** the last use of the king that was remarked on */
  kingUse?: number
}

/** The net is what the first three leave of the rest. What blessings pay stays outside. */
export interface RunMoney extends Record<(typeof MONEY)[number], number> {
  /** only when above 0 */
  storeMinor?: number
  towMinor?: number
}

export const netOf = (money: Omit<RunMoney, 'netMinor'>): number =>
  money.ticketMinor +
  money.passMinor +
  money.bonusMinor -
  (money.energyMinor + money.finesMinor + money.repairMinor + (money.storeMinor ?? 0) + (money.towMinor ?? 0))

export interface BusRunReceipt {
  /** absent in receipts from the time of one line */
  routeId?: string
  passes: boolean
  schemaVersion: 1
  type: 'run'
  /** the player has left it */
  acknowledged: boolean
  runId: string
  runSeq: number
  complete: boolean
  kind: RunKind
  kindName: string
  vehicleId: string
  vehicleName: string
  routeName: string
  /** the service score, 0 to 100 */
  Q: number
  scoreParts: { stopScore: number; smoothScore: number; timeScore: number }
  coverage: number
  completedLegs: number
  totalLegs: number
  starBefore: number
  starAfter: number
  goodRun: boolean
  goodRunsAfter: number
  /** null at three stars */
  nextStarGoodRuns: number | null
  goodRunScore: number
  /** what a new star brings; empty without one */
  starBenefit: string
  largeBusUnlocked: boolean
  smoothEvents: Omit<EventCounts, 'recovery'>
  /** of the run's own cycle, also when it was renewed */
  activeMembers: number
  pendingNew: number
  newReservations: number
  cycleId: number
  slotIndex: number
  cycleClosed: boolean
  renewal: Renewal | null
  money: RunMoney
  stations: BusStation[]
  metrics: RunMetrics
  family: FamilySettlement
  review: string
  adBuff?: { lines: BuffSettlement['lines']; totalMinor: number }
  energy?: Omit<EnergySummary, 'usedMinor'>
  experience: ExperienceSummary | null
  fun?: BusFunSummary
  /** the instalment that was paid, or put off */
  mortgage: MortgagePayment | null
  newTitles: string[]
  homeGoalChange?: null
}
