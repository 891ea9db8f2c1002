// The ways into a bus run, for page tests and pictures.
import { driveBus, type Habits } from '../src/bus/drive/bus-driver.fixture'
import type { GamePage } from './page'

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
