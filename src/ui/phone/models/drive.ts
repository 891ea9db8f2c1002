// What the phone reads of a running drive. It changes nothing there. What only some drives know is optional: without it
// that part of the phone stays away.
import type { CityMap, MapGuidance, MapNavigation } from '../../../map/loaded'
import type { MapView } from '../../../sim/map-state'
import type { Sim } from '../../../sim/sim'

type Read =
  | ('world' | 'p' | 't' | 'hz' | 'distanceScale' | 'shift' | 'career' | 'car' | 'lv')
  | ('halt' | 'ending' | 'daily' | 'hour' | 'limit' | 'raining' | 'snowing' | 'stormy')
  | ('tripMeter' | 'lawful' | 'bigLeft' | 'offer' | 'order' | 'energyView' | 'storeView')
  | ('navTurn' | 'turnBefore' | 'planDir' | 'turnWarnD' | 'navTarget' | 'turnGuideLane' | 'hwGuide')

export interface PhoneDrive extends Pick<Sim, Read>, Partial<MapDrive>, Partial<RoadTrip> {}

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

/** The map, for a drive on it. */
export const mapUnder = (sim: Pick<PhoneDrive, 'world'>, map: CityMap | null): CityMap | null =>
  sim.world.mapWorld ? map : null
