// The map's landmarks, overpasses and horizon, in one file.
import { bringLandmarks, MARKS, skylineState } from './landmarks'

export default {
  install(): void {
    bringLandmarks()
    Object.assign(globalThis.VQ ?? {}, {
      spurMarks: { kinds: Object.keys(MARKS) },
      mapSkyline: { state: skylineState },
    })
  },
}
