// The map's landmarks, overpasses and horizon, in one file.
import { bringLandmarks, lighthouseNow, MARKS, skylineState, spinNow } from './landmarks'

export default {
  install(): void {
    bringLandmarks()
    Object.assign(globalThis.VQ ?? {}, {
      spurMarks: { kinds: Object.keys(MARKS), lighthouseNow, spinNow },
      mapSkyline: { state: skylineState },
    })
  },
}
