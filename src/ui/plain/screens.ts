// Joins the stand-ins in this folder to the game, in the place of the home screen and its panels.
import type { PickSnapshot } from '../../shell/first-screen'
import type { Game } from '../../shell/game'
import { drawHome, drawLoadStatus, drawPause, drawPick } from './home'

const nothing = (): void => {}

export function createPlainScreens(game: Game, element: (id: string) => HTMLElement) {
  // Takes the actions of the home, loading and pause pages. The sound is unlocked first, while the
  // press is still being handled, because browsers tie the start of audio to a gesture of the
  // user.
  function act(action: string): void {
    game.sound.unlock()
    // These names are passed on as they are, as the kind of shift. For 'resume' the mode decides:
    // in 'drive' the pause ends, else the drive is entered from home.
    if (action === 'day' || action === 'night' || action === 'daily') game.shifts.start(action)
    else if (action === 'resume') game.mode === 'drive' ? game.pausing.resume() : game.driveEntry.enter()
    else if (action === 'save-help') game.saveHelp.open()
    else if (action === 'save-retry') void game.loading.load(true)
    else if (action === 'reset-game') void game.resetGame()
  }

  const home = {
    render() {
      game.mode = 'garage'
      game.screens.showOnly('garage')
      drawHome(element('garage'), game.data.career, !!game.data.shift, act)
    },
    // Uses the same screen as render, but leaves game.mode as it is.
    showLoadStatus(status: Parameters<typeof drawLoadStatus>[1]) {
      game.screens.showOnly('garage')
      drawLoadStatus(element('garage'), status, act)
    },
    hide: () => game.screens.show('garage', false),
    // This home has no sheets and asks nothing, so the answers are fixed.
    sheetOpen: () => false,
    closeSheet: nothing,
    asking: () => false,
    checkLog: nothing,
  }

  return {
    home,
    pausePanel: {
      show() {
        drawPause(element('pause'), act)
        game.screens.show('pause', true)
      },
      hide: () => game.screens.show('pause', false),
    },
    pick: {
      show(snapshot: PickSnapshot) {
        game.screens.showOnly('pick')
        // These choices go to firstScreen, since act knows none of their names.
        drawPick(element('pick'), snapshot, action => game.firstScreen.pickAct(action))
      },
      hide: () => game.screens.show('pick', false),
    },
  }
}
