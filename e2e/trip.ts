// The ways through a road trip.
import { cabbie } from '../src/taxi/map/cabbie.fixture'
import { goHome, keepWheel } from './drive'
import type { GamePage } from './page'

export async function openTrip(game: GamePage) {
  await goHome(game)
  await game.press('#garage [data-act="trip"]')
  await game.page.waitForSelector('.trip-start')
  await game.until(() => !document.querySelector('.trip-sheet')!.getAnimations().length)
}

/** A new player's first trip. @param choices actions of the start sheet */
export async function depart(game: GamePage, ...choices: string[]) {
  await openTrip(game)
  for (const choice of [...choices, 'start']) await game.press(`#trip-start [data-act="${choice}"]`)
  await keepWheel(game)
  await game.until(vq => vq.dbg.sim()?.t > 0)
}

/** Follows the navigation by wheel and pedals, without drawing, until the condition on `sim` holds. */
export const travel = (game: GamePage, place: string, until: string) =>
  game.read(
    ({ dbg }, [driver, place, until]) => {
      const [drive, holds] = [driver, `sim => ${until}`].map(text => new Function(`return ${text}`)())
      const sim = dbg.sim()
      if (place) sim.navTo(place)
      for (let steps = 0; !holds(sim); steps++) {
        if (steps > 1800 * 60) throw new Error(`Stuck on ${sim.world.road}`)
        sim.world.ensure(Math.floor((sim.p.z + 600) / 5))
        drive(sim)
      }
    },
    [String(cabbie), place, until] as const,
  )

export async function endInPause(game: GamePage) {
  await game.press('#btn-pause')
  await game.press('#pause >> text=结束旅程结算')
  await game.press('[role="alertdialog"] .primary')
  await game.page.waitForSelector('.trip-slip')
}
