// The taxi on the map, for page tests and pictures.
import { cabbie } from '../src/taxi/map/cabbie.fixture'
import { awaitOffer, driveOff, goHome } from './drive'
import type { GamePage } from './page'

/** A new visitor's way to his first offer. */
export async function firstOffer(game: GamePage) {
  await goHome(game)
  await driveOff(game, 'map')
  await awaitOffer(game)
}

/** Drives alone by the guidance until the condition on `sim` holds. Nothing is drawn meanwhile. */
export async function driveUntil(game: GamePage, condition: string) {
  const arrived = await game.page.evaluate(`{
    const sim = VQ.dbg.sim()
    for (let steps = 0; !(${condition}) && steps < 60000; steps++) {
      sim.cars.length = 0
      sim.world.ensure(Math.floor((sim.p.z + 600) / 5))
      ;(${cabbie})(sim)
    }
    !!(${condition})
  }`)
  if (!arrived) throw new Error(`The taxi never came to this: ${condition}`)
}

/** Scrolls down the phone of a taxi without an order, to its road book. */
export async function openPlaceBook(game: GamePage) {
  await game.read(vq => vq.dbg.sim().stopListen())
  await game.page.hover('.pc-idle-scroll')
  await game.page.mouse.wheel(0, 1000)
  await game.press('#ph-card [data-act="nav:book"]')
  await game.page.hover('.place-book .rb-square')
}
