/*
 * Puts the taxi at a chosen distance and signal phase before a junction, plays the moment by
 * waiting or by stepping the simulation by hand, and then freezes it. Freezing replaces the
 * simulation's step function, so it has to be the last act of a scene: steps asked for afterwards
 * move nothing.
 */
import { driveOff, goHome } from '../../e2e/drive'
import { type Approach, approachJunction, sendOncoming, wait } from '../../e2e/junction'
import type { GamePage } from '../../e2e/page'

export const junctionScenes = {
  async 'junction-red'(game: GamePage) {
    await arrive(game, { before: 3, x: 0, phase: 42 })
    await sendOncoming(game, 60)
    await wait(game, 9.1)
    await hold(game)
  },
  async 'junction-left-turn'(game: GamePage) {
    await turnLeft(game, 6)
    await hold(game)
  },
  async 'junction-after-turn'(game: GamePage) {
    await turnLeft(game, 62)
    await hold(game)
  },
  async race(game: GamePage) {
    await arrive(game, { before: 4, x: 3.5, phase: 45.5 })
    await game.read(vq => {
      const sim = vq.dbg.sim()
      sim.density = () => 0
      sim.callRacer(sim.world.nextInter(sim.p.z))
      // The rival gets a lead of 60 along the road before the wait begins.
      sim.playState.racer.car.z += 60
    })
    await wait(game, 10.6)
    await game.read(vq => {
      const sim = vq.dbg.sim()
      // He lets the rival get ahead, to be seen.
      for (let step = 0; step < 260; step++) sim.step(1 / 60, { steer: 0, gas: step > 140, brake: false })
    })
    await hold(game)
  },
}

async function arrive(game: GamePage, approach: Approach) {
  await goHome(game)
  await driveOff(game)
  await approachJunction(game, approach)
}

/** Signals, and drives round the corner until the car is so many metres past the stop line. */
async function turnLeft(game: GamePage, metres: number) {
  await arrive(game, { before: 28, x: -3.5, phase: 10, v: 5 })
  await sendOncoming(game, 30)
  await game.read((vq, metres) => {
    const sim = vq.dbg.sim()
    const { p, world } = sim
    // The junction is looked up once, so that the stop line and the turn are measured at the same
    // one even after the car has passed it.
    const it = world.nextInter(p.z)
    // At most 3000 steps, 50 s of driving, after which the loop ends wherever the car is.
    for (let step = 0; step < 3000 && p.z < it.zStop + metres; step++) {
      if (!it.dir) Object.assign(sim, { blink: -1, blinkAuto: false })
      // He steers left from 6 m before the stop line until the junction has a direction, then
      // straight; gas is given only below a speed of 6.
      sim.step(1 / 60, { steer: !it.dir && p.z > it.zStop - 6 ? -0.8 : 0, gas: p.v < 6, brake: false })
    }
  }, metres)
}

/** Stops the drive, and lets the street and the mirrors come. */
export async function hold(game: GamePage) {
  await game.read(async ({ dbg }) => {
    // From here on the page may draw as often as it likes without the drive moving.
    dbg.sim().step = () => {}
    for (let picture = 0; picture < 10; picture++) {
      await new Promise(requestAnimationFrame)
      dbg.renderer().scenery.queue.buildAll()
    }
  })
}
