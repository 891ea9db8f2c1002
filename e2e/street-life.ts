// Moments of the life on the street, for page tests and pictures.
import { offerChase, shadow } from '../src/taxi/chase/shadow.fixture'
import { awaitOffer } from './drive'
import { approachJunction } from './junction'
import type { GamePage } from './page'

/** Runs the drive, and moves the people with it, without drawing. @param until a condition on `sim`, as text */
export const live = (game: GamePage, until: string, pedals: 'brake' | 'auto' | 'hold' = 'auto') =>
  game.read(
    ({ dbg }, [until, pedals]) => {
      const [sim, R] = [dbg.sim(), dbg.renderer()]
      const holds = new Function('sim', `return ${until}`)
      const input = { steer: 0, gas: false, brake: pedals === 'brake' }
      for (let step = 0; !holds(sim); step++) {
        if (step > 120 * 60) throw new Error(`It never came to ${until}`)
        if (pedals !== 'brake') sim.autoInput(input)
        if (pedals === 'hold') Object.assign(input, { gas: sim.p.v < 12, brake: false })
        sim.assistPedestrians = R.pedestrians(sim.world)
        sim.step(1 / 60, input)
        R.eye.place(sim)
        R.walkers.update(sim, R.cam, 2, sim.t, 0.7, R.scenery.sceneOf)
      }
    },
    [until, pedals] as const,
  )

/** Lets the street around the car be built, while the drive stands still. */
export const buildStreet = (game: GamePage) =>
  game.read(({ dbg }) => {
    for (let picture = 0; picture < 3; picture++) {
      dbg.renderer().render(dbg.sim())
      dbg.renderer().scenery.queue.buildAll()
    }
  })

/** First in line at a light that has just turned red, so many metres before the stop line, while a crowd crosses. */
export async function watchCrowd(game: GamePage, before = 3) {
  await approachJunction(game, { before, x: 0, phase: 25 })
  await buildStreet(game)
  await game.read(({ dbg }) => {
    const [sim, R] = [dbg.sim(), dbg.renderer()]
    const { logic } = R.walkers
    // From far away a corner fills at once, and each time anew.
    const far = { x: R.cam.position.x + 200, z: R.cam.position.z, fx: 1, fz: 0, cos: 0.9 }
    const it = sim.world.nextInter(sim.p.z)
    for (let round = 0; round < 3; round++) {
      logic.crowds.delete(it)
      logic.update(sim, far, 0, 2, R.scenery.sceneOf)
    }
    it.off += 22
  })
  await live(game, 'VQ.redElapsed(sim.world.nextInter(sim.p.z), sim.t) > 3.4', 'brake')
}

/** Alone in the right lane at the beginning of a long street. */
export async function emptyStreet(game: GamePage) {
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    const { world, p } = sim
    const around = (z: number) => Array.from({ length: 105 }, (_, i) => world.segAt(z - 175 + 5 * i))
    const isLong = (z: number) => around(z).every(s => !s.bridge && !s.tunnelApproach)
    let z = Math.ceil(p.z) + 400
    world.ensure(Math.floor(z / 5) + 2000)
    for (const it of world.inters) Object.assign(it, { dir: 'S', allGreen: true })
    while (!isLong(z) || world.inInter(z, 70) || !sim.ebDoor(z + 105, z + 140) || world.inInter(z + 120, 60)) z += 10
    world.obst = []
    Object.assign(p, { z, x: 3.5, v: 12, psi: 0 })
    Object.assign(sim.shift, { clock: 10 * 60, end: 20 * 60, rain: null })
    Object.assign(sim, { cars: [], offer: null })
    sim.setOutHere()
    sim.rideState.offerIn = sim.eventState.nextIn = sim.playState.raceIn = 1e9
    sim.density = () => 0
    sim.goalLane = () => 3.5
  })
  await buildStreet(game)
}

export async function ringForChase(game: GamePage) {
  await game.page.evaluate(`(${offerChase})(VQ.dbg.sim())`)
  await awaitOffer(game)
}

/** Drives the order without drawing. @param until a condition on `sim`, as text */
export const followUntil = (game: GamePage, until: string) =>
  game.page.evaluate(`{
    const sim = VQ.dbg.sim()
    const shadow = ${shadow}
    for (let step = 0; !(${until}); step++) {
      if (step > 400 * 60) throw new Error('Stuck in ' + sim.order?.stage)
      shadow(sim)
    }
  }`)
