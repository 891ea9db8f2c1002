// Moments at a junction of two-way streets, for page tests and pictures.
import type { GamePage } from './page'

export interface Approach {
  /** m from the taxi's front to the stop line, and its lane */
  before: number
  x: number
  /** s of the light's cycle: green ends at 45, red begins at 48 */
  phase: number
  v?: number
}

/** Puts the taxi before the next such junction, in dry daylight, with traffic ahead and no orders. */
export const approachJunction = (game: GamePage, approach: Approach) =>
  game.read((vq, { before, x, phase, v = 0 }) => {
    const sim = vq.dbg.sim()
    const { world, p } = sim
    const suits = (one: Record<string, number>) => one.zStop > p.z + 400 && one.owIn && one.owS && one.owX
    while (!world.inters.some(suits)) world.ensure(world.last() + 100)
    const it = world.inters.find(suits)
    for (const passed of world.inters) if (passed.zStop < it.zStop) passed.dir = 'S'
    world.obst = world.obst.filter((o: { z: number }) => Math.abs(o.z - it.zStop) > 300)
    Object.assign(sim.shift, { clock: 8.5 * 60, end: 20 * 60, rain: null })
    sim.offer = null
    sim.rideState.offerIn = sim.playState.raceIn = 1e9
    Object.assign(p, { z: it.zStop - 2 - before, x, v, psi: 0 })
    sim.setOutHere()
    it.off = (((phase - sim.t) % 56) + 56) % 56
    sim.cars.length = sim.onc.length = 0
    sim.fillRoad()
  }, approach)

/** Lets the taxi stand for some seconds, without drawing. */
export const wait = (game: GamePage, seconds: number) =>
  game.read((vq, seconds) => {
    const sim = vq.dbg.sim()
    for (let step = 0; step < seconds * 60; step++) sim.step(1 / 60, { steer: 0, gas: false, brake: false })
  }, seconds)

/** Cars come down both oncoming lanes, from so many metres behind the junction on. */
export const sendOncoming = (game: GamePage, from: number) =>
  game.read((vq, from) => {
    const sim = vq.dbg.sim()
    const { zEnd } = sim.world.nextInter(sim.p.z)
    for (let z = zEnd + from; z < zEnd + from + 90; z += 11) sim.oncSpawn(z)
  }, from)
