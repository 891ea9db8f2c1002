// The ways through the truck's career that page tests and pictures take.
import type { Save } from '../src/career/record'
import { steerTruck } from '../src/freight/drive/pilot.fixture'
import { pressAction } from './apps'
import type { GamePage } from './page'

/** Opens the game with this save; what the page writes afterwards stays through a reload. */
export async function openWith(game: GamePage, save: Save) {
  const { width, height } = game.page.viewportSize()!
  Object.assign(save.career, { orientSet: true, wheelSet: true, land: width > height })
  const stored = ['quarvex/save/1', JSON.stringify(save)]
  await game.page.addInitScript(([key, text]) => localStorage.getItem(key) ?? localStorage.setItem(key, text), stored)
  await game.open('?debug')
}

/** From the home screen into the run that is saved. */
export async function goOn(game: GamePage) {
  await pressAction(game, 'resume')
  await game.until(vq => vq.dbg.sim()?.freight)
}

/** Lets the pilot drive until `condition` holds: code that knows `sim` and its `run`. Nothing is drawn meanwhile. */
export const driveUntil = (game: GamePage, condition: string, habits = '{}') =>
  game.page.evaluate(`{
    const sim = VQ.dbg.sim()
    const { run } = sim
    const steer = ${steerTruck}
    for (let n = 0; !(${condition}); n++) {
      if (n > 60 * 900) throw new Error('The pilot is stuck at ' + sim.p.z + ' m')
      steer(sim, ${habits})
    }
    VQ.dbg.phone()
  }`)

export const toBay = (game: GamePage) => driveUntil(game, 'sim.canOperate().action')
