// How a sheet that covers the drive opens and closes: the big map, the road book, the rules of a challenge.
import type { Game } from '../../shell/game'

/** The drive waits, and nothing stays held. */
export function holdDrive(game: Game): void {
  const { cockpit, sound } = game
  cockpit.clearInput(true)
  game.paused = true
  sound.cancelAnnouncement()
  sound.kingMusic(false)
  cockpit.clearToasts()
  cockpit.updatePhone()
}

export function releaseDrive(game: Game): void {
  if (game.mode === 'drive') game.pausing.resume()
}
