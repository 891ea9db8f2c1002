import atlas from '../../../assets/map/storefronts.webp?inline'
import windows from '../../../assets/map/windows.webp?inline'
import { facade } from '../look/atlases/facade-atlas'
import { mapArt } from '../look/map-art'
import { boardArt } from '../look/shop-art'
import { pictureTexture, textureImage } from '../look/texture-image'
import { STORE_SHEET, WINDOW_CELLS } from './storefront-cells'

export default {
  /** Shops and windows come together, so that the streets are built again only once. */
  async install(): Promise<void> {
    const [stores, rooms] = await Promise.all([pictureTexture(atlas), textureImage(windows)])
    mapArt.stores ??= boardArt('storefronts', stores, STORE_SHEET)
    facade.windows(rooms, WINDOW_CELLS)
  },
}
