import type { Game } from './game'

export interface Pausing {
  /** Stops the world and shows the pause panel. */
  pause(): void
  resume(): void
}

export function createPausing(game: Game): Pausing {
  return {
    pause() {
      if (game.mode !== 'drive') return
      const { cockpit, sound, pausePanel } = game
      cockpit.clearInput()
      if (game.paused) return
      game.paused = true
      sound.cancelAnnouncement()
      cockpit.clearToasts()
      pausePanel.show()
      void game.saves.save()
    },

    resume() {
      if (game.transactions.open) return
      game.cockpit.clearInput()
      game.paused = false
      game.pausePanel.hide()
      game.loop.restartClock()
    },
  }
}
