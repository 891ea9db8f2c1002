// One screen is on the page at a time; under all of them lies the driving screen.
import type { Game } from './game'

export interface Screens {
  show(id: string, on: boolean): void
  /** Shows one screen and hides all others. */
  showOnly(id: string): void
  /**
   * A change that leads out of the drive, if he is in one, happens in the dark and with nothing pressed. What comes then
   * lies as the phone is held by now.
   */
  leaveDrive<Result>(change: () => Result | Promise<Result>): Promise<Result | false>
}

/** @param all the screens, and the driving screen */
export const createScreens = (
  game: Game,
  find: (id: string) => HTMLElement | null,
  all: () => Iterable<Element>,
): Screens => ({
  show(id, on) {
    find(id)?.classList.toggle('hidden', !on)
  },
  showOnly(id) {
    for (const screen of all()) screen.classList.toggle('hidden', screen.id !== id)
  },
  async leaveDrive(change) {
    if (game.mode !== 'drive') return change()
    const leave = async () => {
      const result = await change()
      game.cockpit.layAsHeld()
      return result
    }
    if (!game.veil.needed()) return leave()
    game.cockpit.clearInput(true)
    return game.veil.cover('leave', leave)
  },
})
