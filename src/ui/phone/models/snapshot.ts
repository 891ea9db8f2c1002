// Everything the phone shows at a moment. Each career makes its own record of this form; here is that of the taxi and of
// the road trip.
import { formatClock } from '../../../core/figures'
import type { ArriveCard, NearCard } from '../../../energy/screens/models/phone'
import type { EnergyView } from '../../../energy/view'
import type { VerdictCard } from '../../../sim/accident/card'
import type { TaxiOrder } from '../../../taxi/types'
import type { BusDoor, BusStopCard } from './bus-card'
import type { PhoneDrive } from './drive'
import type { FreightCard } from './freight-card'
import { type GuideTarget, guideLine } from './guide-line'
import { type IdleCard, projectIdleCard } from './idle-card'
import { mapGuideLine } from './map-line'
import { type OfferCard, projectOfferCard } from './offer-card'
import type { PhoneOptions } from './options'
import { type OrderCard, projectOrderCard } from './order-cards'
import { projectRoam, projectTripTicket, type RoamCard, type TripTicketModel } from './road-trip'
import { type StationTarget, stationGuideLine } from './station-line'
import { projectStoreCard, type StoreCard } from './store-card'
import { type GuideLine, roadName } from './strip-line'

export interface PhoneSnapshot {
  clock: string
  /** the phone's own night colours */
  dark: boolean
  ring?: boolean
  /** the ride is being recorded, as the passenger can see */
  recording?: boolean
  stage: string
  nav: GuideLine | null
  mapShown: boolean
  onHighway: boolean
  /** m along the road, where the map leads to */
  targetZ: number
  targetKind: MapKind
  slide: PhoneSlide | null
  card: CardModel
  /** lies over everything else */
  ticket?: TripTicketModel | null
  /** the phone is the terminal of a bus */
  terminal?: { routeId: string; routeName: string; night: boolean }
  /** shown over the street while the doors are open */
  stopPanel?: BusStopCard | null
  /** the door switch beside the pedals */
  door?: BusDoor
  verdict?: VerdictCard | null
}

/** What the map leads to: a passenger, his destination, a car, a bus stop, nothing, a station. */
export type MapKind = 'pax' | 'dest' | 'chase' | 'stop' | 'free' | 'energy-ev' | 'energy-fuel'

export interface PhoneSlide {
  action?: string
  label: string
  disabled?: boolean
}

export type CardModel = (
  | { kind: 'empty' }
  | OfferCard
  | IdleCard
  | RoamCard
  | OrderCard
  | StoreCard
  | NearCard
  | ArriveCard
  | BusStopCard
  | FreightCard
) &
  StopActions

/** What a bus driver can do at a stop, whatever the card shows. */
export interface StopActions {
  interrupted?: boolean
  onePass?: BusStopCard['onePass']
  visit?: BusStopCard['visit']
}

const SLIDES: Record<string, PhoneSlide> = {
  offer: { action: 'accept', label: '滑动接单' },
  ready: { action: 'start', label: '滑动开始计费' },
  arrive: { action: 'end', label: '滑动结束计费' },
  bill: { action: 'collect', label: '滑动发起收款' },
}
const RECORDED = ['ready', 'trip', 'arrive']

export const isDark = (hour: number): boolean => hour >= 19 || hour < 6.5

/** m ahead of the car, for a map that leads nowhere */
const AHEAD = 300

/** m/s */
const STANDING = 0.3

/** What decides which card, line and map are shown. */
interface Situation {
  energy: EnergyView | null
  /** there is a way to the passenger or his destination */
  guiding: boolean
  chasing: boolean
  asked: boolean
  /** towards a station on the generated roads, and on the map */
  approach: StationTarget | null
  toStation: boolean
  energyCard: CardModel | null
  storeCard: StoreCard | null
  /** on a road trip, with no place to go to, and with the phone free to tell of it */
  roaming: boolean
  roamCard: boolean
}

function situation(sim: PhoneDrive, options: PhoneOptions): Situation {
  const { offer, order, nav, trip, world, hz } = sim
  const energy = sim.energyView()
  const stage = order?.stage
  const chase = order?.chase?.state
  const asked = stage === 'trip' && Boolean(order?.chatQ)
  const guiding = !offer && (stage === 'pickup' || (stage === 'trip' && chase !== 'waiting'))
  const { reason, targetZ } = energy?.trip ?? {}
  const goesToStation = reason === 'navigation' && Number.isFinite(targetZ)
  const approach = goesToStation && !world.mapWorld && !order && !offer && !hz ? { targetZ: targetZ! } : null
  const cardFree = !offer && (!order || stage === 'pickup' || (stage === 'trip' && !asked))
  // Who stands beside a pump may want to end his trip there, unless it can serve him now, or he is short of fuel.
  const here = energy?.nearOpen ? null : energy?.near.here
  const mayEnd = Boolean(sim.endOffer && here && !(here.preview && (here.canOpen || energy?.badge)))
  const energyCard = (cardFree && !mayEnd && energy && options.energyCard(energy, { hasOrder: Boolean(order) })) || null
  const onTrip = !offer && Boolean(trip)
  return {
    energy,
    guiding,
    chasing: guiding && stage === 'trip' && chase === 'on',
    asked,
    approach,
    toStation: cardFree && nav?.dest.kind === 'station',
    energyCard,
    storeCard: cardFree && !energyCard && stage === 'trip' ? projectStoreCard(sim) : null,
    roaming: onTrip && !guiding && !approach,
    roamCard: onTrip && !energyCard,
  }
}

/** The phone of a taxi or a road trip. */
export function projectPhone(sim: PhoneDrive, options: PhoneOptions): PhoneSnapshot {
  const { offer, order, shift } = sim
  const now = situation(sim, options)
  const { guiding, approach, asked, roamCard } = now
  const stage = offer ? 'offer' : (order?.stage ?? (roamCard ? 'roam' : 'idle'))
  const isFree = now.toStation || now.roaming
  // Who stands at the pump or the shop of a service area needs the whole phone for them, and no way.
  const isServed = sim.hz === 'sa' && Math.abs(sim.p.v) < STANDING && Boolean(now.storeCard ?? now.energyCard)
  return {
    clock: formatClock(shift.clock),
    dark: isDark(sim.hour()),
    ring: Boolean(offer),
    recording: RECORDED.includes(order?.stage ?? ''),
    stage,
    nav: isServed ? null : strip(sim, now, options),
    mapShown: !isServed && (isFree || Boolean(approach) || (guiding && !asked)),
    onHighway: Boolean(sim.hz),
    targetZ: isFree ? sim.p.z + AHEAD : (approach?.targetZ ?? (guiding ? orderTarget(order!) : 0)),
    targetKind: isFree ? 'free' : targetKind(sim, now),
    slide: SLIDES[stage] ?? null,
    card: card(sim, now, options),
    ticket: sim.trip && options.ticketOpen ? projectTripTicket(sim) : null,
  }
}

const orderTarget = ({ stage, z, destZ }: TaxiOrder): number => (stage === 'pickup' ? z : destZ)

function targetKind({ order }: PhoneDrive, { approach, energy, chasing }: Situation): MapKind {
  if (approach) return energy?.kind === 'ev' ? 'energy-ev' : 'energy-fuel'
  if (order?.stage === 'pickup') return 'pax'
  return chasing ? 'chase' : 'dest'
}

function strip(sim: PhoneDrive, now: Situation, options: PhoneOptions): GuideLine | null {
  const guide = () => sim.navGuide?.() ?? null
  if (now.toStation) return mapGuideLine(sim, guide())
  if (now.approach) return stationGuideLine(sim, now.approach, now.energy!)
  if (now.guiding) return mapTaxiLine(sim) ?? guideLine(sim, taxiTarget(sim, sim.order!, now.chasing, options.career))
  return now.roaming ? mapGuideLine(sim, guide()) : null
}

/** On the map most of the way goes straight on: that looks like the way, not like a turn. */
function mapTaxiLine(sim: PhoneDrive): GuideLine | null {
  const guide = sim.mapTaxi && sim.nav ? (sim.navGuide?.() ?? null) : null
  const line = mapGuideLine(sim, guide)
  if (line?.className !== 'turn' || (guide?.dir && guide.dir !== 'S')) return line
  return { ...line, className: sim.order?.stage === 'pickup' ? '' : 'to' }
}

function taxiTarget(sim: PhoneDrive, order: TaxiOrder, chase: boolean, { roads }: PhoneOptions['career']): GuideTarget {
  const isPickup = order.stage === 'pickup'
  const road = roadName(sim)
  return {
    z: orderTarget(order),
    planned: true,
    chase,
    tone: isPickup ? 'pickup' : 'dest',
    name: isPickup ? '上车点' : '目的地',
    zone: isPickup ? '绿色' : '蓝色',
    straightTip: `沿${road}${roads?.[road] ? '（你的地盘）' : ''}直行`,
  }
}

function card(sim: PhoneDrive, now: Situation, options: PhoneOptions): CardModel {
  const { offer, order } = sim
  if (offer) return projectOfferCard(sim, offer, options)
  if (now.roamCard) return projectRoam(sim, sim.navGuide?.() ?? null, now.energy)
  if (now.energyCard) return now.energyCard
  if (now.storeCard) return now.storeCard
  return order ? projectOrderCard(sim, order, options) : projectIdleCard(sim, options, now.energy)
}
