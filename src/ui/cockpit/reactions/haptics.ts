// Short vibrations for strong moments, where the host of the page offers them.
import type { Game } from '../../../shell/game'

export interface Haptics {
  drivingHaptic(): void
}

/** ms between two pulses, and until an unanswered request no longer blocks the next */
const GAP = 500
const TIMEOUT = 2000
/** Older hosts fail at it. */
const LEAST_BUILD = 9_500_000

export function createHaptics(game: Game): Haptics {
  let last = Number.NEGATIVE_INFINITY
  /** the request that waits for its answer; a late answer finds another one */
  let pending: object | null = null

  const isWanted = (): boolean => game.data.career.vibration !== false && game.cockpit.drivingInput()

  return {
    drivingHaptic() {
      const { clock } = game
      const { host, buildVersion } = game.channel
      const asked = clock.now()
      if (!host?.has('vibrateShort') || !buildVersion || pending || asked - last < GAP || !isWanted()) return
      const request = {}
      pending = request
      last = asked
      const end = (): void => {
        if (pending === request) pending = null
      }
      const pulse = (build: number) => {
        // The answer may come when the moment is over.
        if (pending !== request || build < LEAST_BUILD || clock.now() - asked >= GAP || !isWanted()) return
        last = clock.now()
        return host.call('vibrateShort', { type: 'light' })
      }
      clock.after(TIMEOUT, end)
      // A pulse that fails is not missed.
      buildVersion().then(pulse).then(end, end)
    },
  }
}
