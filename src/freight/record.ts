// What the save holds of the freight career. Amounts are minor units of 0.1 yuan, `km` fare kilometres, times seconds.
import type { CityId } from '../atlas/cities'
import type { LinkId, RoadKind } from '../atlas/links'
import type { PaidBuffs } from '../career/earnings'
import type { RandomCursor } from '../core/random'
import type { EnergySummary } from '../energy/summary'
import type { MortgagePayment } from '../family/home/mortgage'
import type { FamilySettlement } from '../family/settle'
import type { SavedVerdicts } from '../sim/accident/saved-verdicts'
import type { OFFENCES } from '../sim/law/speed-limits'
import type { DriveSpot } from '../sim/map-state'
import type { Player } from '../sim/state'
import type { Batch, CargoKind, shippers } from './cargo'
import type { TitleId } from './honours'
import type { AnyGraph } from './road/graph'
import type { FreightRoute } from './road-choice'
import type { FreightRules } from './terms'
import type { FreightVehicle, TruckId } from './trucks'

export type ShipperId = (typeof shippers)[CargoKind]['id']

export interface FreightCareer {
  schemaVersion: 1
  /** where the truck stands */
  city: CityId
  owned: TruckId[]
  selected: TruckId
  /** the number of the next run, and of the last that was settled or ended */
  nextSeq: number
  settledThrough: number
  /** one more after every run: the board is dealt from it and the seed */
  boardRound: number
  dispatchSeed?: number
  /** reputation */
  points: number
  /** deliveries that satisfied each shipper */
  relations?: Partial<Record<ShipperId, number>> | null
  /** `routes` and `cargo` are bit sets of the kinds of road and cargo that were delivered */
  growth?: { version: 1; intact: number; urgent: number; routes: number; cargo: number }
  totals: { runs: number; delivered: number; km: number; netMinor: number }
  lastReceipt: FreightRunReceipt | null
  /** new offers lie on generated roads */
  legacyRoads?: true
  exploration?: { version: 1; cities: CityId[]; corridors: LinkId[] }
  titles?: { version: 1; counts: Partial<Record<TitleId, number>> }
  kingDispatch?: KingDispatch
}

/** An epoch is a number of deliveries: it has one king run at most. */
export interface KingDispatch {
  version: 1
  trialUsed: boolean
  claimedEpoch: number | null
}

export const LEDGER_SUMS = ['runs', 'delivered', 'netMinor', 'tollMinor', 'damageMinor'] as const
export type FreightLedger = Record<(typeof LEDGER_SUMS)[number], number>

export interface PriceBreakdown {
  baseMinor: number
  batchMinor: number
  premiumMinor: number
  premiumRate: number
  exclusiveMinor: number
  exclusiveRate: number
  cooperationMinor: number
  standardSeconds: number
  /** game minutes */
  standardMinutes: number
  km: number
  vehicleMultiplier: number
  pricingVersion: number
  referenceSeconds: number
  netPerMinute: number
  /** for the long way of a king run */
  kingMinor?: number
}

export interface Quote {
  km: number
  quoteMinor: number
  priceBreakdown: PriceBreakdown
}

export interface Forecast {
  kind: 'clear' | 'rain' | 'snow'
  label: string
  /** added to deadlines */
  allowance: number
}

export interface FreightOffer extends Quote {
  /** holds colons */
  id: string
  /** 6 on the map; on generated roads 4, or 5 for a king run; 2 and 3 in older saves */
  boardVersion?: number
  origin: CityId
  destination: CityId
  corridorId?: LinkId
  cargo: CargoKind
  name?: string
  batchId: Batch['id']
  batchName?: string
  batchNote: string
  urgency: number
  exclusive: boolean
  deadlineOffset: number
  serviceName?: string
  shipper: ShipperId
  relationship: number
  /** kg */
  weight: number
  /** once it is accepted, the deadline from the end of loading */
  dueSeconds: number
  expectedMinutes?: string
  /** on the map each road has its own price, until one is chosen */
  routeQuotes?: Partial<Record<string, Quote>>
  king?: { version: 1; trial: boolean; epoch: number; completionRate: number; growthMultiplier?: number }
  kingRoute?: KingRoute
  kingForecast?: Forecast
}

/** Only the legs on generated roads have a seed and a time. */
export interface KingLeg extends Partial<Pick<FreightRoute, 'seed' | 'dueSeconds'>> {
  id: RoadKind
  name: string
  origin: CityId
  destination: CityId
  km: number
  corridorId: LinkId | null
  highwayName: string
  tollMinor: number
}

export interface KingRoute
  extends Pick<FreightRoute, 'name' | 'minutes' | 'seed' | 'km' | 'dueSeconds' | 'tollMinor' | 'map'> {
  id: 'king'
  /** 1 on generated roads, 3 on the map; 2 were the map's in older saves */
  version: 1 | 2 | 3
  legs: KingLeg[]
  /** on the map: it changes motorways at interchanges, the roads that it may take, and the motorways passed */
  hub?: boolean
  roads?: string[]
  via?: string[]
}

export type RunRoute = (FreightRoute & { legs?: undefined; version?: undefined }) | KingRoute

export const PHASES = ['pickup', 'loading', 'transit', 'unloading', 'completed'] as const
export type Phase = (typeof PHASES)[number]

/** Counted by the rules of the road, and by the truck itself. */
export const ROAD_COUNTERS = ['crashes', 'reds', 'walks', 'yellow', 'noSig', 'sigOk', 'turnSig'] as const
export const TITLE_COUNTERS = ['impacts', 'hardBrakes', 'swayDamage', ...ROAD_COUNTERS] as const

export interface FreightTitleStats extends Record<(typeof TITLE_COUNTERS)[number], number> {
  version: 1
  /** kept from the run's start on */
  fullRun: boolean
  /** a hard brake is counted already */
  brakeHeld: boolean
  lawBroken: boolean
  realSeconds: number
  funSeconds: number
  loadedKm: number
  snowKm: number
}

export const PLAYER_FIELDS = [
  'z',
  'x',
  'v',
  'steer',
  'thr',
  'brk',
  'acc',
  'xv',
  'gear',
  'psi',
  'alat',
  'snowSlip',
] as const
// biome-ignore format: a list of names
export const RUNTIME_FIELDS = [
  'hz', 'maxFront', 'hi', 'blink', 'blinkAuto', 'blinkMan', 'blinkOnT', '_sigT', 'crashCd', 'bumpCd', 'hiT', 'shT', 'yelT',
  'toll', 'wxSaid', 'stSaid',
] as const

/** A drive on generated roads, with its road and its traffic. */
export interface RoadCheckpoint {
  version: 1
  p: Player
  /** where the world's two streams stand */
  worldRandom: number
  roadRandom: number
  runtime: Partial<Record<(typeof RUNTIME_FIELDS)[number], unknown>>
  graph: AnyGraph
}

export interface MapCheckpoint extends DriveSpot {
  version: 1
  kind: 'map'
}

/** One load, from its pickup to its settlement. It reads only its own copies of offer, truck, road and rules. */
export interface FreightRun {
  schemaVersion: 1
  id: string
  seq: number
  offer: FreightOffer
  vehicle: FreightVehicle
  routeId: RunRoute['id']
  route: RunRoute
  rules: FreightRules
  phase: Phase
  elapsedSeconds: number
  /** since the end of loading: the deadline counts these */
  transitSeconds: number
  operationSeconds: number
  /** per cent of the cargo that is whole */
  health: number
  km: number
  tollMinor: number
  damageEvents: number
  damageCooldown: number
  swaySeconds: number
  titleStats?: FreightTitleStats
  /** the truck has reached the last city */
  arrivalAnnounced: boolean
  lawFlags: Partial<Record<(typeof OFFENCES)[number], boolean>>
  repairPerk: 'ping' | 'none'
  forecast: Forecast
  checkpoint: RoadCheckpoint | MapCheckpoint | null
  seed: number
  stream: Required<RandomCursor>
  routeStream: Required<RandomCursor>
  map?: { version: number }
  kingProgress?: { version: 1; legIndex: number; completed: boolean[] }

  fatigue?: number
  /** left at half the fatigue, after a full rest */
  freshKm?: number
  storeMinor?: number
  storeBuys?: number
  towMinor?: number
  tows?: number
  /** collisions of the body swinging out in a turn */
  swings?: number
  /** `transitSeconds` when unloading was confirmed */
  deliveryAcceptedAt?: number
  verdict?: SavedVerdicts
  /** on the map: this leg's toll is paid */
  mapToll?: boolean
}

/** What older rules don't know is missing. */
export interface FreightMoney {
  fareMinor: number
  commissionMinor?: number
  tipMinor?: number
  lawMinor?: number
  insuranceMinor?: number
  onTimeMinor: number
  intactMinor: number
  energyMinor: number
  tollMinor: number
  damageMinor: number
  finesMinor: number
  repairMinor: number
  netMinor: number
  storeMinor?: number
  towMinor?: number
  /** delivered by a tired driver */
  fatigued?: true
  kingMinor?: number
}

export interface ReceiptGrowth {
  title: string
  gained: number
  next: { points: number; name: string } | null
  remaining: number
  promotion: boolean
  exclusiveUnlocked: boolean
  expertUnlocked: boolean
  /** goals that this run reached */
  badges: string[]
}

export interface FreightRunReceipt {
  schemaVersion: 1
  runId: string
  complete: boolean
  /** the player has left it: until then it is shown at every start */
  acknowledged: boolean
  origin: CityId
  destination: CityId
  /** absent in the first ones, which are of version 1 */
  rulesVersion?: FreightRules['version']
  intactHealth?: number
  cargoId: CargoKind
  /** where the truck stands afterwards */
  city: CityId
  routeName: string
  shipper: string
  relation: number
  cargo: string
  weight: number
  vehicle: string
  quoteMinor: number
  health: number
  batchName: string
  exclusive: boolean
  growth?: ReceiptGrowth
  km: number
  seconds: number
  transitSeconds: number
  dueSeconds: number
  money: FreightMoney
  points: number
  family: FamilySettlement
  fatigue?: number
  storeBuys?: number
  swings?: number
  /** 1 highways, 2 provincial roads, 3 both */
  roads: number
  title?: { id: TitleId; count: number; first: boolean }
  adBuff?: PaidBuffs
  energy?: Omit<EnergySummary, 'usedMinor'>
  king?: { trial: boolean; cities: CityId[]; completed: boolean[]; growthMultiplier?: number }
  mortgage: MortgagePayment | null
}
