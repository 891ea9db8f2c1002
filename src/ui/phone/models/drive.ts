// What the phone reads of a running drive. It changes nothing there. What only some drives know is optional: without it
// that part of the phone stays away.
import type { EnergyView } from '../../../energy/view'
import type { CityMap, MapGuidance, MapNavigation } from '../../../map/loaded'
import type { VerdictCard } from '../../../sim/accident/card'
import type { MapView } from '../../../sim/map-state'
import type { Sim } from '../../../sim/sim'
import type { StoreView } from '../../../sim/store'
import type { TaxiOffer, TaxiOrder } from '../../../taxi/types'

type Read =
  | ('world' | 'p' | 't' | 'hz' | 'distanceScale' | 'shift' | 'career' | 'car' | 'lv')
  | ('halt' | 'ending' | 'daily' | 'hour' | 'limit' | 'raining' | 'snowing' | 'stormy')
  | ('tripMeter' | 'lawful' | 'bigLeft')
  | ('navTurn' | 'turnBefore' | 'planDir' | 'turnWarnD' | 'navTarget' | 'turnGuideLane' | 'hwGuide')

export interface PhoneDrive extends Pick<Sim, Read>, Partial<MapDrive>, Partial<RoadTrip>, Partial<Supplies> {
  offer: PhoneOffer | null
  order: PhoneOrder | null
  verdictView?: { model: VerdictCard } | null
}

export type { MapGuidance }
export type MapMode = MapView

/** A drive on the seven-city map. */
export interface MapDrive {
  mapTaxi: boolean
  nav: MapNavigation | null
  navGuide(): MapGuidance | null
  navMapView(): MapMode
  /** why no orders come here */
  offerNote(): string
}

export interface RoadTrip {
  trip: unknown
  resumed: boolean
  /** of the atlas, driven since the last city */
  tripRoads: readonly string[]
  locate(): TripPlace | null
  endOffer: { kind: 'spot' | 'sa'; name: string } | null
  suggest: { id: string; name: string } | null
}

export type TripPlace =
  | { k: 'city'; city: string }
  | { k: 'exit'; city: string; road: string }
  | { k: 'road'; road: string; from: string; to: string }

export interface Supplies {
  energyView(): EnergyView | { enabled: false } | null
  storeView(): StoreView | null
}

export type PhoneOffer = TaxiOffer

export type PhoneOrder = TaxiOrder

export const energyOf = (sim: Partial<Supplies>): EnergyView | null => {
  const view = sim.energyView?.()
  return view?.enabled ? view : null
}

/** The map, for a drive on it. */
export const mapUnder = (sim: Pick<PhoneDrive, 'world'>, map: CityMap | null): CityMap | null =>
  sim.world.mapWorld ? map : null
