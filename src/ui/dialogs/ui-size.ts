// Players of tablets are asked once how large they want everything.
import type { Game } from '../../shell/game'
import { UI_SIZES, type UiSize } from '../cockpit/geometry/ui-scale'
import { isDialogOpen } from '../kit/modals/modal-frame'
import type { mountUiSizePick, UiSizeSnapshot } from './question'

export interface UiSizeQuestion {
  /** False when this is not the moment. */
  ask(): boolean
  isOpen(): boolean
}

function snapshot(value: UiSize): UiSizeSnapshot {
  const options = Object.entries(UI_SIZES).map(([size, { label }]) => ({
    value: size,
    label,
    note: size === 'mid' ? '推荐' : '',
    action: `size:${size}`,
  }))
  // Each size gives an id such as 'size:mid', with 'ok' last; act takes these ids apart again.
  return { value, options, actions: [...options.map(({ action }) => action), 'ok'] }
}

export function createUiSizeQuestion(game: Game, mount: typeof mountUiSizePick, host: HTMLElement): UiSizeQuestion {
  const view = mount(host, act)

  function isMoment(): boolean {
    const { cockpit, firstScreen, mode, preparation, saves, transactions, veil } = game
    const busy = firstScreen.picking || transactions.open || preparation.pending || veil.changing() || isDialogOpen()
    // All must hold at once: the cockpit wants a size, the save is loaded, the garage is showing
    // and nothing else waits for the player.
    return cockpit.uiSizeWanted() && saves.loaded && mode === 'garage' && !busy
  }

  function act(action: string): void {
    const { cockpit, data, transactions } = game
    // While a transaction is open a press changes nothing, and the question stays as it is.
    if (transactions.open) return
    if (action === 'ok') {
      // Read while the preview still stands, since the null below ends it.
      data.career.uiSize = cockpit.uiSizeOf()
      view.hide()
      void game.saves.save()
      cockpit.previewUiSize(null)
      if (game.mode === 'garage') game.home.render()
      return
    }
    // Whatever is not 'ok' counts as a size: 'size:mid' loses five characters and leaves 'mid'.
    cockpit.previewUiSize(action.slice('size:'.length) as UiSize)
    view.show(snapshot(cockpit.uiSizeOf()))
  }

  return {
    isOpen: view.isOpen,
    ask() {
      // An open question counts as asked, and is not drawn again.
      if (view.isOpen()) return true
      if (!isMoment()) return false
      view.show(snapshot(game.cockpit.uiSizeOf()))
      return true
    },
  }
}
