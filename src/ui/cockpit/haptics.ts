// Short vibrations for strong moments, where the host of the page offers them.
import type { Game } from '../../shell/game'

export interface Haptics {
  drivingHaptic(): void
  /** The setting was switched off: an answer that is still to come does nothing. */
  forgetHaptic(): void
}

/** A host container that can vibrate. */
export interface VibratingHost {
  buildVersion(): Promise<number>
  vibrateShort(options: { type: 'light' }): Promise<unknown>
}

/** ms between two pulses, and until an unanswered request no longer blocks the next */
const GAP = 500
const TIMEOUT = 2000
/** Older hosts fail at it. */
const LEAST_BUILD = 9_500_000

export function createHaptics(game: Game, host: VibratingHost | null): Haptics {
  let last = Number.NEGATIVE_INFINITY
  /** the request that waits for its answer; a late answer finds another one */
  let pending: object | null = null

  const wanted = (): boolean => game.data.career.vibration !== false && game.cockpit.drivingInput()

  async function pulse(host: VibratingHost, request: object, began: number): Promise<void> {
    const build = await host.buildVersion()
    const now = game.clock.now()
    if (pending !== request || build < LEAST_BUILD || !wanted() || now - began >= GAP) return
    last = now
    await host.vibrateShort({ type: 'light' })
  }

  return {
    drivingHaptic() {
      const now = game.clock.now()
      if (!host || pending || now - last < GAP || !wanted()) return
      const request = {}
      pending = request
      last = now
      const end = (): void => {
        if (pending === request) pending = null
      }
      game.clock.after(TIMEOUT, end)
      // A pulse that fails is not missed.
      pulse(host, request, now).then(end, end)
    },
    forgetHaptic() {
      pending = null
    },
  }
}
