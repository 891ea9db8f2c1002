/*
 * Opens single apps from the home screen of a prepared save; the shop instead needs a drive and a
 * ride first, because it is opened on the way.
 */
import { goHomeRich, openApp, pressAction } from '../../e2e/apps'
import { driveOff, ride } from '../../e2e/drive'
import type { GamePage } from '../../e2e/page'

const app = (action: string) => async (game: GamePage) => {
  await goHomeRich(game)
  await openApp(game, action)
}

export const appScenes = {
  'app-garage': app('app:garage'),
  'app-titles': app('app:titles'),
  'app-install': app('career:bus'),
  'app-log': app('log'),
  async shop(game: GamePage) {
    await goHomeRich(game)
    await driveOff(game)
    await ride(game)
    await pressAction(game, 'shop')
    await game.page.waitForSelector('.shop')
  },
}
