import type { Game } from '../../shell/game'
import { helpItems } from '../home/help-texts'
import type { mountTutorial } from './tutorial'

/** The rules of the road, as long as the player has not read them; the drive that he asked for follows. */
export interface FirstRules {
  /** he is reading them */
  readonly open: boolean
  show(): void
}

export function createFirstRules(game: Game, mount: typeof mountTutorial, host: HTMLElement): FirstRules {
  const view = mount(host, () => {
    if (game.transactions.open) return
    game.sound.unlock()
    game.data.career.tut = true
    void game.saves.save()
    view.hide()
    game.screens.show('tut', false)
    game.driveEntry.enter()
  })
  return {
    get open() {
      return !host.classList.contains('hidden')
    },
    show() {
      view.show({ items: helpItems(), actions: ['ok'] })
      game.screens.showOnly('tut')
    },
  }
}
