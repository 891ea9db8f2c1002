/*
 * Waits for the signs' picture, then registers its board art unless some is there already; the ink
 * colours are set on each install.
 */
import atlas from '../../../assets/map/signs.webp?inline'
import { mapArt } from '../look/map-art'
import { boardArt } from '../look/shop-art'
import { pictureTexture } from '../look/texture-image'
import { BOX_INK, SIGN_SHEET } from './sign-cells'

export default {
  async install(): Promise<void> {
    const picture = await pictureTexture(atlas)
    mapArt.signs ??= boardArt('signs', picture, SIGN_SHEET)
    mapArt.boxInk = BOX_INK
  },
}
