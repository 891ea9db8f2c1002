/*
 * Steers the car by touch through two right turns and then past the edge of the city, checking by
 * the street under it where it has come out. `guideOnMap` sets the starting place, and `turnRight`
 * arranges the junction so that the outcome hangs on the wheel alone.
 */
import { driveOff, goHome, pass } from './drive'
import { circle, fingers } from './fingers'
import { guideOnMap } from './guided-drive'
import type { GamePage } from './page'
import { expect, test } from './test'

const streetUnder = (game: GamePage) =>
  game.read(({ dbg, mapWorld }) => mapWorld.locate(dbg.sim().world, dbg.sim().p.z).edge)

/** Rolls up to the next junction with the wheel turned to the right, and on into the new street. */
async function turnRight(game: GamePage) {
  const hand = await fingers(game)
  await circle(game, hand, 0, 150)
  const id = await game.read(({ dbg }) => {
    const sim = dbg.sim()
    const it = sim.world.nextInter(sim.p.z)
    Object.assign(it, { allGreen: true, cross: [] })
    // It starts 8 before the stop line at speed 7, so the junction comes almost at once.
    Object.assign(sim.p, { z: it.zStop - 8, x: 3.5, v: 7, psi: 0.02 })
    sim.cars = []
    sim.noteFront()
    return it.id
  })
  // Looked up by its id, for the next junction may be another by now. The finger lifts only when a
  // direction is set.
  await game.until(({ dbg }, id) => dbg.sim().world.inters.find((it: { id: number }) => it.id === id).dir, id)
  await hand.up(2)
  await pass(game, 12)
}

test('the map is driven by touch: round a crossroads and a T-junction, and out through a plaza', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await guideOnMap(game, { node: 'lc-r6c1', leg: 0, s: 150 })
  await turnRight(game)
  // From r6c1 it comes up to r5c1, turns right towards r5c2, and right again towards r6c2.
  expect(await streetUnder(game)).toBe('lc-r5c1-lc-r5c2')
  await turnRight(game)
  expect(await streetUnder(game)).toBe('lc-r5c2-lc-r6c2')

  await guideOnMap(game, { node: 'lc-r8c9', leg: 2, s: 60 })
  await pass(game, 90)
  const now = await game.read(vq => vq.dbg.sim().t)
  await game.until((vq, now) => vq.dbg.sim().t > now + 0.3, now)
  const under = await game.read(({ dbg }) => {
    const { hw, tripAt } = dbg.sim().world.segAt(dbg.sim().p.z)
    return { hw, tripAt }
  })
  expect(under).toMatchObject({ hw: 'hw', tripAt: { k: 'road', road: 'linhai:hw' } })
})
