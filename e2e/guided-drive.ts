import type { GamePage } from './page'

/** Puts the running taxi onto the map, as a drive that navigates and takes no orders. */
export const guideOnMap = (game: GamePage, start: { node: string; leg: number; s: number }) =>
  game.read(async ({ dbg, MapSim }, start) => {
    await dbg.loadMap()
    class GuidedSim extends MapSim {
      step(dt: number, driver: unknown) {
        super.step(dt, driver)
        this.navStep(dt)
      }
    }
    const sim = Object.setPrototypeOf(dbg.sim(), GuidedSim.prototype)
    sim.stopListen()
    VQ.mapWorld.install(sim.world, start).ensure(200)
    Object.assign(sim, { mapTaxi: true, offer: null, cars: [], onc: [], ghosts: [] })
    Object.assign(sim.p, { z: 30, x: 3.5, v: 0 })
    sim.setOutHere()
    dbg.renderer().world = null
  }, start)
