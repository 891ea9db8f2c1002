/*
 * Waits for the landmark picture, then registers it in the shared map art unless one is already
 * there.
 */
import atlas from '../../../assets/map/landmark-detail.webp?inline'
import { mapArt } from '../look/map-art'
import { pictureTexture } from '../look/texture-image'

export default {
  async install(): Promise<void> {
    const picture = await pictureTexture(atlas)
    mapArt.detail ??= { atlas: picture, gain: 1.25 }
  },
}
