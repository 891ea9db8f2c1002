// The code of the seven-city map, in one file: its network, its routes, and the world along its roads.
import { cityMap } from '../map/loaded'
import { bringMap } from '../sim/on-map/city-map'

export default {
  install(): void {
    bringMap()
    const { queries, routing, world } = cityMap()!
    Object.assign(globalThis.VQ ?? {}, { map: queries, mapNav: routing, mapWorld: world })
  },
}
