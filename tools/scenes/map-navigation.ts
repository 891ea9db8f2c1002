/*
 * Starts guidance to a station, turns the phone's map to the wanted view and lets the drive run a
 * little.
 */
import { driveOff, goHome } from '../../e2e/drive'
import { guideOnMap } from '../../e2e/guided-drive'
import type { GamePage } from '../../e2e/page'

/** On the way to an energy station, with the phone's map in one of its views. */
const toStation = (view: string) => async (game: GamePage) => {
  await goHome(game)
  await driveOff(game)
  await guideOnMap(game, { node: 'lc-r5c5', leg: 1, s: 150 })
  const now = await game.read(({ dbg }, view) => {
    const sim = dbg.sim()
    sim.shift.rain = null
    sim.energy.level = 0.2
    // The third station ahead is taken, so the list must hold at least three.
    sim.energyNav(sim.energyNearInfo(true).ahead[2].id)
    // The view must be one the toggle reaches, as only a match ends the loop.
    while (sim.navMapView() !== view) sim.navMapToggle()
    return sim.t
  }, view)
  await game.until((vq, now) => vq.dbg.sim().t > now + 1, now)
}

export const mapNavigationScenes = {
  'map-route-near': toStation('near'),
  'map-route-city': toStation('city'),
  'map-route-all': toStation('all'),
}
