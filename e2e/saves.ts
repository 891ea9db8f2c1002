// A player who has played before.
import type { Save } from '../src/career/record'
import { NEWEST_LOG } from '../src/core/newest-log'
import type { GamePage } from './page'

export const SAVE_KEY = 'quarvex/save/1'

/** Opens the game with this save, lying as the browser does; a reload finds what the game has made of it. */
export async function openWith(game: GamePage, save: Save, address = '?debug', career: object = {}) {
  const { width, height } = game.page.viewportSize()!
  Object.assign(save.career, { orientSet: true, wheelSet: true, seenVer: NEWEST_LOG, land: width > height }, career)
  await game.page.addInitScript(
    ([key, text]) => localStorage.getItem(key) ?? localStorage.setItem(key, text),
    [SAVE_KEY, JSON.stringify(save)],
  )
  await game.open(address)
}

/** The same, up to the first screen. */
export async function openSave(game: GamePage, save: Save, address?: string) {
  await openWith(game, save, address)
  await game.until(vq => vq.dbg.demo()?.t > 0)
  await game.page.waitForSelector('#boot-splash', { state: 'hidden' })
}
