import { cityMap, mapArrived } from '../../map/loaded'
import { network } from '../../map/network/build'
import { mapWorld } from '../../map/road/map-world'
import { taxiMap } from '../../taxi/map/taxi-map'
import { mapNav } from './routing'

/** Builds the map and hands it to the game. If that throws there is none; a second copy of the code replaces nothing. */
export function bringMap(): void {
  if (!cityMap()) mapArrived({ queries: network(), routing: mapNav, world: mapWorld, taxi: taxiMap })
}
