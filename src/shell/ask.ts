import type { Game } from './game'

/**
 * Asks before something that can't be undone, with the game paused. Goes on only when the player said yes and nothing
 * has changed since he was asked; any other answer is false.
 */
export type AskConfirm = <Result>(message: string, proceed: () => Result | Promise<Result>) => Promise<Result | false>

export interface Confirm {
  (message: string): Promise<boolean>
  isOpen(): boolean
}

export const createAskConfirm =
  (game: Game, confirm: Confirm, isHidden: () => boolean): AskConfirm =>
  async (message, proceed) => {
    if (confirm.isOpen()) return false
    const { data, sim, mode, paused } = game
    const { shift } = data
    game.cockpit.clearInput(true)
    game.paused = true
    const yes = await confirm(message)
    // A save that was confirmed meanwhile leaves the drive as it was: it goes on, but the question has lost its ground.
    const here = game.sim === sim && game.mode === mode
    if (here) {
      game.cockpit.clearInput()
      game.paused = paused
      game.loop.restartClock()
      if (isHidden() && mode === 'drive') game.pausing.pause()
    }
    const current = here && game.data === data && data.shift === shift
    return yes && current && !game.transactions.open ? proceed() : false
  }
