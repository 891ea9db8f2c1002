// The code of the seven-city map, in one file: its network, its routes, the world along its roads, and its taxi.
import { cityMap } from '../map/loaded'
import { bringMap } from '../sim/on-map/city-map'

export default {
  install(): void {
    bringMap()
    const { queries, routing, world, taxi } = cityMap()!
    Object.assign(globalThis.VQ ?? {}, { map: queries, mapNav: routing, mapWorld: world, taxiMap: taxi })
  },
}
