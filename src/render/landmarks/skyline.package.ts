// The silhouettes of cities and towns on the map's horizon.
import picture from '../../../assets/sky/skyline.webp?inline'
import { mapArt } from '../look/map-art'

export default {
  install(): void {
    mapArt.skyline = picture
  },
}
