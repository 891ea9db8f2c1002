/*
 * Opens the screens where the layout is adjusted, by pressing the same buttons as a player. The
 * menu is a scene of its own and also the first half of each editor scene.
 */
import { driveOff, getIn, goHome } from '../../e2e/drive'
import type { GamePage } from '../../e2e/page'

/** The pause menu of a first drive, with the side mirrors on. */
async function menu(game: GamePage) {
  await goHome(game)
  await driveOff(game)
  await game.press('#btn-pause')
  await game.press('#pause [data-act="side-mirror"]')
  await game.page.locator('[data-act="medit"]').scrollIntoViewIfNeeded()
}

const editing = (mode: string) => async (game: GamePage) => {
  await menu(game)
  await game.press(`[data-act="${mode}"]`)
}

export const layoutScenes = {
  async 'edit-first'(game: GamePage) {
    await goHome(game)
    await getIn(game)
  },
  'edit-menu': menu,
  'edit-pedals': editing('pedit'),
  'edit-speedometer': editing('spedit'),
  'edit-mirrors': editing('medit'),
  async 'phone-large'(game: GamePage) {
    await goHome(game)
    // The phone's scales go into the career before the drive begins, and the picture waits for an
    // offer.
    await game.read(({ dbg }) => void Object.assign(dbg.data().career, { phScale: { Pl: 1.1, Ll: 1.28 } }))
    await driveOff(game)
    await game.until(({ dbg }) => dbg.sim().offer)
  },
}
