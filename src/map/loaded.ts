// The seven-city map is fetched when somebody first drives on it. Until then it is null here, and whoever can do without it
// does. Map coordinates are metres, x to the east and y to the north; bearings are radians from north, clockwise.
import type { MapRouting } from '../sim/on-map/routing'
import type { TaxiMap } from '../taxi/map/taxi-map'
import type { MapNetwork } from './network/build'
import type { EdgeKind } from './network/types'
import type { MapWorldQueries } from './road/queries'
import type { MapTag } from './road/records'

export type { MapLine, MapPoint, MapPose } from './geometry/pieces'
export type { MapEdge } from './network/types'
export type { CurbTarget, MapGoal, MapGuidance, MapNavigation, MapStop, RoutePlan } from './routes/types'

export type StreetKind = EdgeKind | 'ramp'

/** Where on the map a place of the road lies. */
export interface MapPosition extends MapTag {
  /** m of the lane line since the junction, or along the ramp */
  s: number
}

/** The whole map, once all of it is there. */
export interface CityMap {
  queries: MapNetwork
  routing: MapRouting
  world: MapWorldQueries
  taxi: TaxiMap
}

let arrived: CityMap | null = null

export const cityMap = (): CityMap | null => arrived

export function mapArrived(map: CityMap | null): void {
  arrived = map
}
