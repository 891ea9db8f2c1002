/*
 * Buys driver assists straight in the save, reloads, and checks on a staged road that they work.
 * The test replaces the sim's traffic with a single car, first beside the player for the mirror
 * lamp, then standing ahead for the emergency brake.
 */
import { driveOff, goHome } from './drive'
import type { GamePage } from './page'
import { expect, test } from './test'

/** Buys them for the first car, and opens the game again. */
async function buyAssists(game: GamePage) {
  await goHome(game)
  await game.read(async vq => {
    const save = vq.dbg.data()
    save.career.cash = 1000
    for (const id of ['aeb', 'cruise', 'emirror']) vq.driverAssist.change(save, `assist:taxi:c1:${id}`)
    await vq.dbg.save()
  })
  await game.page.reload()
  await game.until(vq => vq.dbg.demo()?.t > 0)
}

test('bought assists are there after a reload: cruise control, emergency brake, and lamps in the mirror', async ({
  game,
}) => {
  await buyAssists(game)
  await driveOff(game)
  await game.read(vq => {
    const sim = vq.dbg.sim()
    for (const it of sim.world.inters) Object.assign(it, { dir: 'S', allGreen: true })
    // On an empty road, someone drives beside the car, however long the test takes.
    const beside = { kind: 'car', type: 'car', col: 0, x: 0, tx: 0, len: 4.5, w: 1.8 }
    // Sets the same car anew at each call, 4 behind the player and slightly faster, so it can't
    // drift out of the mirror's range.
    sim.traffic = () => {
      sim.cars = [Object.assign(beside, { z: sim.p.z - 4, v: sim.p.v + 1, vd: sim.p.v + 1 })]
    }
    sim.p.v = 16
  })
  await game.press('#cruise-toggle')
  await game.page.waitForSelector('#bsm-l.y')
  const cruise = await game.read(vq => vq.dbg.sim().cruiseKmh)
  expect(cruise).toBeGreaterThanOrEqual(20)
  await game.page.waitForSelector(`#cruise-controls >> text=${cruise}`)

  await game.read(vq => {
    const sim = vq.dbg.sim()
    // Without this, the next call of the earlier traffic function would put the car back beside
    // the player.
    sim.traffic = () => {}
    // A copy of that car, moved into the player's own line and standing 20 ahead.
    sim.cars = [{ ...sim.cars[0], x: sim.p.x, tx: sim.p.x, v: 0, z: sim.p.z + 20 }]
  })
  await game.page.waitForSelector('#assist-status >> text=AEB')
  await game.until(vq => vq.dbg.sim().p.v === 0)
  // Braking also ends cruise control, and the car stopped before it hit anything.
  expect(await game.read(vq => [vq.dbg.sim().cruiseKmh, vq.dbg.sim().shift.today.crashes ?? 0])).toEqual([0, 0])
})
