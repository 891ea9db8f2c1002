// The code of the seven-city map, in one file: its network, its routes, the world along its roads, and its taxi.
import { cityMap } from '../../map/loaded'
import { shoreProfile } from '../../map/road/shores'
import { SIGNAL } from '../../map/road/signal-plan'
import { endSpots, landmarks } from '../../map/scenery/landmark-places'
import { layout } from '../../map/scenery/layout'
import { cutBox } from '../../map/scenery/quarters/sign-fitting'
import { LBOX } from '../../map/scenery/quarters/sign-tables'
import { storeOf, textStyles } from '../../map/scenery/quarters/storefronts'
import { TEXT_STYLE } from '../../render/look/atlases/text-atlas'
import { mapArt } from '../../render/look/map-art'
import { bringMap } from '../../sim/on-map/city-map'
import { textKey } from '../../world/street/shop-look'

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
    // From outside, its insides can be looked at too.
    const mapWorld = {
      ...{ ...world, SIGNAL, LBOX, shoreProfile, cutBox, storeOf },
      layout: (id: string) => layout(queries.edge(id)!),
      textKey: (text: string) => textKey(text, TEXT_STYLE),
    }
    Object.assign(globalThis.VQ ?? {}, { map: queries, mapNav: routing, mapWorld, taxiMap: taxi, mapArt })
  },
}
