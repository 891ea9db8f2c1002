import { isUnseen } from '../../core/newest-log'
import type { Game } from '../../shell/game'
import { type LogEntry, projectUpdateLog, type UpdateLogModel, unseenEntries } from './models/log'

export interface UpdateLog {
  /** @param auto after an update: only what the player has not read, and only when he is not busy */
  open(auto: boolean): void
}

export interface LogView {
  show(model: UpdateLogModel): void
  hide(): void
  /** this one, or any other */
  dialogOpen(): boolean
}

export function createUpdateLog(
  game: Game,
  log: readonly LogEntry[],
  mount: (close: () => void) => LogView,
): UpdateLog {
  const view = mount(() => {
    view.hide()
    if (game.transactions.open) return
    // Read only now: the save may have been replaced while the log was open.
    const { career } = game.data
    if (isUnseen(log[0].id, career.seenVer)) career.seenVer = log[0].id
    void game.saves.save()
  })

  return {
    open(auto) {
      if ((auto && game.preparation.pending) || view.dialogOpen()) return
      const entries = auto ? unseenEntries(log, game.data.career.seenVer) : log
      // The player has waited for it: the word that he should would lie over it.
      if (!auto) game.cockpit.clearToasts()
      if (entries.length) view.show(projectUpdateLog(entries, log[0].id, auto))
    },
  }
}
