import type { Game } from '../game'
import type { Page } from '../page'

/** The one wait for something without which a drive can't begin: pictures on the GPU, or the map. */
export interface Preparation {
  readonly pending: boolean
  /** The player does something else: what comes no longer leads into the drive. */
  cancel(): void
  /** Tells the player to wait, and goes on when all is there and he is still where he was. */
  waitFor(work: () => Promise<unknown>, texts: { waiting: string; failed: string }, proceed: () => void): void
}

export function createPreparation(game: Game, page: Page): Preparation {
  let current: object | null = null

  /** The screen where the player waits says so. */
  function redraw(): void {
    const screens = {
      garage: game.home.render,
      'bus-depot': game.bus?.renderDepot,
      'freight-board': game.freight?.renderBoard,
      'trip-start': game.trip?.renderStart,
      'trip-receipt': game.trip?.renderReceipt,
    }
    screens[game.mode as keyof typeof screens]?.()
  }

  /** Tells later whether the player is still where he is now. */
  function watchPlace(): () => boolean {
    const { mode, data } = game
    const { career, shift } = data
    const { homeApp } = career
    return () =>
      game.saves.loaded &&
      !page.hidden() &&
      !game.delivery?.open &&
      game.mode === mode &&
      game.data.shift === shift &&
      game.data.career === career &&
      career.homeApp === homeApp
  }

  return {
    get pending() {
      return current !== null
    },

    cancel() {
      current = null
    },

    async waitFor(work, { waiting, failed }, proceed) {
      if (current) return
      const wait = {}
      const stillHere = watchPlace()
      current = wait
      game.cockpit.clearInput(true)
      // The home screen stays as it was pressed: drawn anew, it would offer to go on with the shift that is just beginning.
      if (game.mode !== 'garage') redraw()
      game.cockpit.toast(waiting, 'info')
      const ready = await work().then(
        () => true,
        error => {
          console.warn('[drive]', error)
          return false
        },
      )
      if (current !== wait) return
      current = null
      game.cockpit.withdrawToast(waiting)
      if (!ready) {
        redraw()
        game.cockpit.toast(failed, 'bad')
      } else if (stillHere()) proceed()
    },
  }
}
