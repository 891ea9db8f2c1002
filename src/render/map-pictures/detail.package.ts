import atlas from '../../../assets/map/landmark-detail.webp?inline'
import { mapArt } from '../look/map-art'

export default {
  install(): void {
    mapArt.detail ??= { atlas, gain: 1.25 }
  },
}
