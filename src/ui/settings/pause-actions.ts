/*
 * Turns the action names that the pause's controls send into calls on the game. A name is looked
 * up in a table of commands first, then offered to the settings, and one that neither takes is
 * reported as unhandled.
 */
import type { Game } from '../../shell/game'
import { reportAction } from '../kit/actions'

/** What a press in the pause of a drive does, beside the settings themselves. */
export function createPauseActions(game: Game): (action: string) => void {
  const acts: Record<string, () => unknown> = {
    resume: () => game.pausing.resume(),
    'save-help': () => game.saveHelp.open(),
    'adbuff-open': () => game.adBuffs.act('adbuff-open'),
    garage: () => game.leaving.driveToGarage(),
    end: () => game.leaving.endShiftEarly(),
    tow: () => game.pausing.tow(),
    'layout-reset': () => game.pausing.resetLayout(),
    wedit: () => game.cockpit.edit('wedit'),
    pedit: () => game.cockpit.edit('pedit'),
    spedit: () => game.cockpit.edit('spedit'),
    medit: () => game.cockpit.edit('medit'),
    phreset() {
      game.cockpit.resetControl('phone')
      game.pausePanel.refresh()
    },
    'trip-back': () => game.trip?.goBack(),
  }

  return action => {
    // While a transaction is open a press is dropped without a report, also one that would merely
    // change a setting.
    if (game.transactions.open) return
    // Object.hasOwn keeps inherited names such as "constructor" from passing as commands.
    if (Object.hasOwn(acts, action)) acts[action]()
    else if (game.settings.apply(action)) {
      // The panel shows the change, and the pause saves it.
      game.paused = false
      game.pausing.pause()
    } else if (!(action === 'steer' && game.cockpit.steerWarningOpen())) reportAction('pause', action, 'unhandled')
  }
}
