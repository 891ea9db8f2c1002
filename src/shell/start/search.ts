// A storage that could not be read at the start may hold the player's progress. It is asked again, more and more seldom,
// while he plays on a new save beside it.
import type { Clock } from '../clock'
import type { Game } from '../game'

/** ms for a read that may take its time */
export const SLOW_READ = 8000
const RECHECK_DELAYS = [1500, 5000, 15_000, 45_000, 120_000, 300_000]
const FOUND = '找到了之前保存的进度，回到首页可以选择继续哪一份'

export function createSearch(game: Game, clock: Clock) {
  let rechecks = 0
  let cancelRecheck: (() => void) | undefined
  let rechecking = false
  /** progress that was found later waits to be shown */
  let found = false

  function schedule(): void {
    cancelRecheck?.()
    cancelRecheck = undefined
    const delay = RECHECK_DELAYS[rechecks]
    if (!game.saves.loaded || !game.storage.provisional || delay === undefined) return
    rechecks++
    cancelRecheck = clock.after(delay, () => void recheck())
  }

  async function recheck(): Promise<void> {
    const { storage, saves, home } = game
    if (rechecking || !saves.loaded || !storage.provisional) return
    rechecking = true
    const result = await storage.recheck(SLOW_READ)
    rechecking = false
    if (!saves.loaded) return
    if (result.confirmed && !game.transactions.open) void saves.save()
    if (result.found) {
      found = true
      if (!promptFound()) game.cockpit.toast(FOUND, 'info')
    }
    if (game.mode === 'garage' && !game.firstScreen.picking && !home.sheetOpen()) home.render()
    schedule()
  }

  function promptFound(): boolean {
    const { saveHelp, saves, home } = game
    if (!found || !saves.loaded || !saveHelp.mayChoose() || saveHelp.isOpen() || home.asking()) return false
    found = false
    saveHelp.open()
    return true
  }

  return {
    promptFound,

    /** A save is played: what is still missing is looked for from now on. */
    begin(): void {
      rechecks = 0
      schedule()
    },

    now(): void {
      if (!game.storage.provisional) return
      cancelRecheck?.()
      void recheck()
    },
  }
}
