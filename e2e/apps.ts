// The ways through the Apps of the home screen and the shop that page tests and pictures take.
import { goHome } from './drive'
import type { GamePage } from './page'

export const pressAction = (game: GamePage, action: string) => game.press(`[data-act="${action}"]:visible`)

/** A new visitor with ¥10,000 and the platinum tier. */
export async function goHomeRich(game: GamePage) {
  await goHome(game)
  await game.page.evaluate('vqBoost()')
}

export async function openApp(game: GamePage, action: string) {
  await pressAction(game, action)
  await game.page.waitForSelector('.hs-body > *')
  await game.until(() => document.querySelector('.hs-panel')!.getAnimations().length === 0)
}

/** Presses, says yes to the question, and waits until it is paid. */
export async function buy(game: GamePage, action: string) {
  const before = await game.read(vq => vq.dbg.data().career.cash)
  await game.until(vq => !vq.storage.pending)
  await pressAction(game, action)
  await game.press('.game-confirm .primary')
  await game.until((vq, before) => vq.dbg.data().career.cash < before, before)
}
