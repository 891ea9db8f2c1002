/*
 * Switches a drive between running and paused through one flag, game.paused, with the panel, sound
 * and input following it.
 */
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
      // Comes before the check for a running pause, so a repeated call still clears the input.
      cockpit.clearInput()
      if (game.paused) return
      game.paused = true
      if (game.data.shift?.service === 'bus') cockpit.updatePhone()
      sound.cancelAnnouncement()
      sound.kingMusic(false)
      cockpit.clearToasts()
      pausePanel.show()
      void game.saves.save()
    },

    resume() {
      // An open transaction keeps the game paused.
      if (game.transactions.open) return
      game.cockpit.clearInput()
      game.paused = false
      game.pausePanel.hide()
      game.loop.restartClock()
      game.cockpit.flushEnergyNote()
    },
  }
}
