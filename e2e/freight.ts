// The ways through the truck's career that page tests and pictures take.
import { steerTruck } from '../src/freight/drive/pilot.fixture'
import { pressAction } from './apps'
import type { GamePage } from './page'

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
