// One visit to the rider's screen: what a simulation is to the other careers. It keeps nothing of the save, which a
// transaction may replace between any two frames. `frame.ts` lists what happens in a moment, `actions.ts` what a press does.
import type { Save } from '../../../career/record'
import { compose, type Operations } from '../../../core/compose'
import type { VerdictEntry } from '../../../sim/accident/verdicts'
import type { Point } from '../../district/geometry'
import type { OfferPool } from '../../orders/offer-pool'
import type { DeliveryOffer } from '../../orders/offers'
import type { PlanStop } from '../../orders/plan'
import { ensure } from '../../profile'
import type { DeliveryLastRun, DeliveryProfile, DeliveryRun } from '../../record'
import { runOf } from '../../shift'
import { rank } from '../../standing'
import { type Cabinet, world } from '../../world'
import type { DeliveryRide } from '../ride'
import { together } from '../ride-contacts'
import type { RideIntent } from '../ride-input'
import { navOf } from '../routes/graph'
import type { Guide, GuideState } from '../routes/guide'
import { DeliveryTraffic } from '../street/traffic'
import { DeliveryWalkers } from '../street/walkers'
import { accident, riderJudge } from './accident'
import { actions } from './actions'
import { banner, type OfferBanner } from './banner'
import { building } from './building'
import { type CustomerPopUp, callers, type FamilyPace, familyPace } from './callers'
import { checkpoint, savedRide } from './checkpoint'
import { closing } from './closing'
import { context } from './context'
import { errand } from './errand'
import { frame } from './frame'
import { handOver } from './hand-over'
import { type Message, messages, type Told } from './messages'
import { type PhoneState, phone } from './phone'
import { type Preferences, preferences, preferencesOf, type RideChoice } from './preferences'
import {
  type BuildingVisit,
  cleanRecord,
  type ErrandWalk,
  type Fade,
  type Handling,
  type LiftPanel,
  NEVER,
  type Offence,
} from './records'
import { roadRules } from './road-rules'
import type { Stage } from './stage'
import { firstJaywalker, streetLife } from './street-life'
import { targeting } from './targeting'
import { upkeep } from './upkeep'

const rooms = [
  frame,
  actions,
  checkpoint,
  preferences,
  closing,
  messages,
  upkeep,
  phone,
  banner,
  targeting,
  context,
  errand,
  building,
  handOver,
  streetLife,
  roadRules,
  accident,
  callers,
] as const

/** s until the first offer */
const FIRST_OFFER = 1.2

export interface RiderShift extends Operations<typeof rooms> {}

export class RiderShift {
  readonly map = world().map
  readonly nav = navOf(this.map)
  readonly judge = riderJudge()
  readonly ride: DeliveryRide
  readonly traffic: DeliveryTraffic
  readonly walkers: DeliveryWalkers
  /** Whom the traffic must mind: the rider, and his parked bike while he walks. */
  readonly blockers: Record<DeliveryRide['mode'], Point[]>

  /** s that have run: of the shift, and before its first order of this visit */
  time: number
  paused: boolean
  /** The visit is over, or its save was put back and it is about to be. */
  disposed = false
  land: boolean
  readonly prefs: Preferences
  /** The first choice of view and controls, while it is open. */
  pick: RideChoice | null
  /** The controls are being moved. */
  adjusting = false
  receipt: DeliveryLastRun | null = null
  shareNote = ''

  // Fingers and keys
  input: RideIntent = {}
  readonly keys = new Set<string>()

  // Offers
  pool: OfferPool
  readonly ignored = new WeakSet<DeliveryOffer>()
  readonly bannered = new WeakSet<DeliveryOffer>()
  banner: OfferBanner | null = null
  bannerAt = NEVER
  /** s since the pool was looked at, and since the screen was */
  readonly since = { pool: 0, paint: 0 }

  // Where to: an order's id, "swap" or nowhere. The player's own choice is pinned.
  target: string | null = null
  pinned = false
  planned: PlanStop[] = []
  cabinet: Cabinet | null = null
  guide: Guide | null = null
  navState: GuideState | null = null

  // What he is in the middle of
  handling: Handling | null = null
  errand: ErrandWalk | null = null
  inside: BuildingVisit | null = null
  lift: LiftPanel | null = null
  fade: Fade | null = null

  // What he is told
  readonly phone: PhoneState = {
    page: 'main',
    browse: false,
    offerId: null,
    paid: null,
    collapsed: false,
  }
  toast: (Omit<Message, 'seconds'> & { until: number }) | null = null
  toastQueue: Message[] = []
  ban: { text: string; until: number; id: number } | null = null
  readonly told = new Set<Told>()
  coached = ''
  rankAt: number
  autoCloseAt = 0
  cust: CustomerPopUp | null = null
  family: FamilyPace

  // On the road
  rules = cleanRecord()
  readonly warned = new Set<Offence>()
  /** The ride as the last frame left it. */
  readonly before = { v: 0, onAsphalt: false, impacts: 0 }
  /** How many of the ride's impacts have had their consequences. */
  impactsSeen = 0
  jayAt: number
  gateAt = NEVER
  gateInside: string | null = null
  verdicts: VerdictEntry[] = []
  verdictView: VerdictEntry | null = null
  verdictSeq = 0

  /** Touches neither picture nor screen: they are made of it. */
  constructor(
    readonly stage: Stage,
    land: boolean,
  ) {
    const { data, run, map } = this
    const profile = ensure(data.career, stage.chance)
    const ride = savedRide(data)
    const seed = profile.seed || 1
    this.ride = ride
    this.blockers = { riding: [ride], walking: [ride, ride.bike] }
    this.time = run?.time ?? 0
    this.pool = { offers: [], nextAt: this.time + FIRST_OFFER }
    this.traffic = new DeliveryTraffic(map, { seed: seed + (run?.orderSeq ?? 0) })
    this.walkers = new DeliveryWalkers(map, { seed: seed + 17 })
    this.weatherSync()
    this.traffic.seed(ride.x, ride.z)
    this.walkers.seed(ride.x, ride.z)
    ride.traffic = together(this.traffic, this.walkers)

    this.land = land && !stage.portraitOnly
    this.prefs = preferencesOf(profile)
    this.steerSync()
    this.pick = data.career.deliveryRideSet === true ? null : { view: this.prefs.view, control: this.prefs.control }
    this.paused = !!this.pick
    this.rankAt = rank(profile).index
    this.jayAt = firstJaywalker(stage.chance)
    this.family = familyPace(stage.chance)
    this.verdictRestore(run?.verdict)
    this.retarget()
  }

  get data(): Save {
    return this.stage.data()
  }

  get run(): DeliveryRun | null {
    return runOf(this.data)
  }

  get profile(): DeliveryProfile | undefined {
    return this.data.career.delivery
  }

  get saving(): boolean {
    return !!this.stage.transaction()
  }
}

compose(RiderShift, ...rooms)
