/*
 * Plays out a taxi that runs low and one that has run dry, each up to the bill. The tests set the
 * energy level in the simulation, then go through the phone card and the sheets as a player would.
 * What was paid is read from today's energy costs of the shift, which show that a price was
 * charged once. The wait for the end of the session or rescue has to come before that reading.
 */
import { driveOff, goHome } from './drive'
import type { GamePage } from './page'
import { expect, test } from './test'

/** Puts the taxi into the bay of the station that it drives to. */
const park = (game: GamePage) =>
  game.read(vq => {
    const sim = vq.dbg.sim()
    // Needs a station already chosen for navigation; without one nothing is found and the
    // destructuring throws.
    const { station } = sim.energyNearInfo(true).ahead.find((entry: { navigated: boolean }) => entry.navigated)
    const { z0, z1, u0, u1 } = sim.energyBay(station).zone
    // The middle of the bay, standing still and straight.
    Object.assign(sim.p, { z: (z0 + z1) / 2, x: (u0 + u1) / 2, v: 0, psi: 0 })
  })

const money = (game: GamePage) => game.read(vq => vq.dbg.sim().shift.today.energy)

test('a taxi that runs low fills up, also when the page is closed at the pump', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await game.read(vq => {
    const sim = vq.dbg.sim()
    sim.stopListen()
    sim.energy.level = 0.2
  })
  await game.press('#ph-card [data-act="energy:nearby"]')
  await game.press('#ph-card [data-act^="energy:nav:"]')
  // `park` looks for the navigated station, so the choice has to have arrived in the simulation
  // first.
  await game.until(vq => vq.dbg.sim().energy.nav)
  await park(game)
  await game.press('#ph-card [data-act^="energy:open:"]')
  expect(await game.text('#energy-sheet footer .primary')).toBe('开始加油 ¥211')

  // The sheet is open but nothing has been started. After the reload it must be there again
  // without the station being chosen anew.
  await game.page.reload()
  await game.press('text=继续')
  await game.press('#energy-sheet [data-act="energy:start"]')
  await game.press('#energy-sheet [data-act="energy:done"]')
  await game.until(vq => !vq.dbg.sim().energy.session)
  // Equal to the price announced before the reload, so the reload neither lost nor doubled the
  // bill.
  expect(await money(game)).toBe(211)
})

test('a taxi that has run dry is rescued, and drives on', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await game.read(vq => {
    const sim = vq.dbg.sim()
    sim.energy.level = 0
    // Steps the energy by hand, so the empty tank is noticed without driving on.
    sim.energyTick(3, 1)
  })
  await game.press('#energy-rescue [data-act="energy:end-shift"]')
  expect(await game.text('#energy-rescue')).toContain('道路救援费 ¥92 照扣')
  // Looking at the end of the shift and going back must cost nothing: the total below is still a
  // single fee of 92.
  await game.press('#energy-rescue >> text=返回')
  await game.press('#energy-rescue [data-act="energy:rescue"]')
  await game.until(vq => !vq.dbg.sim().energyActive())
  expect(await money(game)).toBe(92)
  expect(await game.read(vq => vq.dbg.sim().energy.level)).toBeGreaterThan(0.14)
})
