// Short vibrations for strong moments, where the host of the page offers them.
import type { HostBridge } from '../../shell/channel'
import type { Game } from '../../shell/game'

export interface Haptics {
  drivingHaptic(): void
}

/** ms between two pulses, and until an unanswered request no longer blocks the next */
const GAP = 500
const TIMEOUT = 2000
/** Older hosts fail at it. */
const LEAST_BUILD = 9_500_000

const canVibrate = (host: HostBridge): boolean =>
  !!(host.miniTool() as { vibrateShort?: unknown } | null)?.vibrateShort &&
  Number(host.launchOptions()?.miniToolEnv?.buildVersion) >= LEAST_BUILD

export function createHaptics(game: Game): Haptics {
  let last = Number.NEGATIVE_INFINITY
  /** the request that waits for its answer; a late answer finds another one */
  let pending: object | null = null

  return {
    drivingHaptic() {
      const { host } = game.channel
      const now = game.clock.now()
      const wanted = game.data.career.vibration !== false && game.cockpit.drivingInput()
      if (!host || pending || now - last < GAP || !wanted || !canVibrate(host)) return
      const request = {}
      pending = request
      last = now
      const end = (): void => {
        if (pending === request) pending = null
      }
      game.clock.after(TIMEOUT, end)
      // A pulse that fails is not missed.
      host.call('vibrateShort', { type: 'light' }).then(end, end)
    },
  }
}
