// The map's landmarks, overpasses and horizon, in one file.
import { bringLandmarks } from './landmarks'

export default {
  install(): void {
    bringLandmarks()
  },
}
