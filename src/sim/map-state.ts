// What a drive on the map keeps beside its navigation. None of it is saved but the spot, and that by the careers.
import type { CurbTarget } from '../map/loaded'
import type { ResumeSpot, TripTag } from '../map/road/records'
import type { NavPosition, RoutePlan } from '../map/routes/types'
import type { World } from '../world/world'
import type { MapOperations } from './map-drive'
import type { TargetPreview } from './navigation/target-preview'
import type { Sim } from './sim'

/** The phone's map: the streets around the car, a district, or the whole network. */
export type MapView = 'near' | 'city' | 'all'

export interface DriveSpot extends ResumeSpot {
  /** m, the centre of the car's lane */
  lane: number
}

export interface MapState {
  /** s until the navigation is checked */
  checkIn: number
  /** the position of the last step, and the place and road for which it holds */
  here: { z: number; world: World | null; version: number; at: NavPosition | null }
  /** the view that the player chose; null follows the road */
  mapPick: MapView | null
  /** the road behind the next turns, and the kerb and route for which it was laid */
  kept: { kerb: CurbTarget; plan: RoutePlan; preview: TargetPreview } | null
  /** of the segment that the car was on last */
  tag: TripTag | null
  spot: DriveSpot | null
  /** s since a spot was looked for */
  sinceSpot: number
}

export const newMapState = (): MapState => ({
  checkIn: 0,
  here: { z: 0, world: null, version: 0, at: null },
  mapPick: null,
  kept: null,
  tag: null,
  spot: null,
  sinceSpot: 0,
})

export type MapDriver = Sim & MapOperations

/** Whoever writes `sim.mapState`: `map-drive.ts` and `on-map/` alone. */
export type MapOwner = MapDriver & { mapState: MapState }

export const drivesOnMap = (sim: Sim): sim is MapDriver => 'navTo' in sim
