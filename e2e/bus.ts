// The ways into a bus run, for page tests and pictures.
import { driveBus, type Habits } from '../src/bus/drive/bus-driver.fixture'
import type { Save } from '../src/career/record'
import { NEWEST_LOG } from '../src/core/newest-log'
import type { GamePage } from './page'

export const SAVE_KEY = 'quarvex/save/1'

/** Opens the game of a player who has this save; a reload finds what the game has made of it. */
export async function openSave(game: GamePage, save: Save) {
  const { width, height } = game.page.viewportSize()!
  Object.assign(save.career, { orientSet: true, wheelSet: true, seenVer: NEWEST_LOG, land: width > height })
  await game.page.addInitScript(
    ([key, text]) => localStorage.getItem(key) ?? localStorage.setItem(key, text),
    [SAVE_KEY, JSON.stringify(save)],
  )
  await game.open('?debug')
  await game.until(vq => vq.dbg.demo()?.t > 0)
  await game.page.waitForSelector('#boot-splash', { state: 'hidden' })
}

/** From the home screen into the run that waits. */
export async function resumeRun(game: GamePage) {
  await game.press('text=继续公交本班')
  await game.until(vq => vq.dbg.sim()?.t > 0)
}

/** Lets the careful driver drive until `condition` holds: code that knows `sim`, its `run` and the bus `p`. */
export async function driveBusUntil(game: GamePage, condition: string, habits: Habits = {}) {
  await game.page.evaluate(`{
    const sim = VQ.dbg.sim()
    const { p, run } = sim
    const drive = ${driveBus}
    for (const end = sim.t + 1200; !(${condition}); drive(sim, ${JSON.stringify(habits)})) {
      if (sim.t > end || sim.over) throw new Error('The bus never got there')
    }
  }`)
}

export async function endEarly(game: GamePage) {
  await game.press('#btn-pause')
  await game.press('#pause [data-act="end"]')
  await game.press('[role="alertdialog"] .primary')
}
