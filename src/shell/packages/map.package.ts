// The code of the seven-city map, in one file: its network, its routes, the world along its roads, and its taxi.
import { cityMap } from '../../map/loaded'
import { endSpots, landmarks } from '../../map/scenery/landmark-places'
import { LBOX } from '../../map/scenery/quarters/sign-tables'
import { storeOf, textStyles } from '../../map/scenery/quarters/storefronts'
import { TEXT_STYLE } from '../../render/look/atlases/text-atlas'
import { mapArt } from '../../render/look/map-art'
import { bringMap } from '../../sim/on-map/city-map'

export default {
  async install(): Promise<void> {
    bringMap()
    // The first order asks for them, and finding them takes as long as a few frames. No frame waits for that and the map.
    await new Promise(resolve => setTimeout(resolve))
    endSpots()
    landmarks()
    Object.assign(TEXT_STYLE, textStyles())
    mapArt.shop = storeOf
    mapArt.lightBoxes = LBOX
    const { queries, routing, world, taxi } = cityMap()!
    Object.assign(globalThis.VQ ?? {}, { map: queries, mapNav: routing, mapWorld: world, taxiMap: taxi, mapArt })
  },
}
