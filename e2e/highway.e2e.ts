/*
 * Plays a long ride over the highway on the real page, with a shop and a pump at the service area.
 * `startRide` hands the car to the pilot, and from then on it moves only inside `driveUntil`;
 * between two drives it stands still while the test reads and presses. `driveUntil` draws the
 * phone anew when it ends, so the presses that follow find the buttons of the place just reached.
 */
import { driveOff, goHome } from './drive'
import { slideAlong } from './fingers'
import { driveUntil, takePilot } from './highway'
import type { GamePage } from './page'
import { expect, test } from './test'

/** Slides the phone's bar, until the order has come to a stage. */
async function slide(game: GamePage, stage: string) {
  await slideAlong(game, '#ph-slide')
  await game.until((vq, stage) => vq.dbg.sim().order?.stage === stage, stage)
}

/** Takes a ride that is long enough for a service area, and starts the meter. */
async function startRide(game: GamePage) {
  await goHome(game)
  await driveOff(game)
  await takePilot(game)
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    // Other cars and roadworks are tested without a page: here nothing is to come in between.
    Object.assign(sim, { cars: [], spawnCar: () => false, hwCar: () => false })
    Object.assign(sim.world, { obst: [], roadWork: () => {} })
    sim.shift.rain = null
    // Offers are drawn until one leads over the highway. Fixed distances then replace the drawn
    // ones, so the way to the rider is short and the ride always long enough.
    do sim.offer = sim.makeOffer()
    while (!sim.offer.hwy)
    Object.assign(sim.offer, { km: 20, pickKm: 0.2 })
    dbg.phone()
  })
  await slide(game, 'pickup')
  await driveUntil(game, "sim.order.stage === 'ready'")
  await slide(game, 'trip')
  // A question would take the phone, just when the shop is wanted.
  await game.read(vq => void Object.assign(vq.dbg.sim().order, { qMax: 0, songPlanned: false }))
}

test('a ride over the highway, from the offer to the bill, with a coffee on the way', async ({ game }) => {
  await startRide(game)
  await driveUntil(game, 'p.z > route.gOn.z - 100')
  expect(await game.text('#phone')).toContain('上高速')
  // The pilot aims at 120 m behind the start of the plaza, and any place from 110 m on will do.
  // The limit on the speed makes sure that the car has really stopped.
  await driveUntil(game, 'p.z > route.sa.zPlaza0 + 110 && p.v < 0.1', '{ stop: route.sa.zPlaza0 + 120 }')
  await game.page.locator('[data-act="store:buy:coffee"]').tap()
  await game.until(vq => vq.dbg.sim().order.treated)
  await driveUntil(game, "sim.order.stage === 'arrive'")
  await slide(game, 'alight')
  await driveUntil(game, "sim.order.stage === 'bill'")
  // Both amounts are read while the bill is open. The day's gross must equal this one fare, so a
  // fare booked twice would show.
  const { fee, fare, gross } = await game.read(({ dbg }) => {
    const { order, shift } = dbg.sim()
    return { fee: order.hw.fee, fare: order.result.fare, gross: shift.today.gross }
  })
  expect(await game.text('#ph-card')).toMatch(new RegExp(`高速费.*${fee}`))
  expect(gross).toBe(fare)
})

test('who reloads at the pump of a service area goes on in the city, and pays once', async ({ game }) => {
  await startRide(game)
  await game.read(vq => {
    vq.dbg.sim().energy.level = 0.35
  })
  await driveUntil(game, 'p.z > route.sa.zPlaza0 + 85 && p.v < 0.1', '{ stop: route.sa.zPlaza0 + 92 }')
  await game.press('#ph-card [data-act^="energy:open:"]')
  await game.page.waitForSelector('#energy-sheet [data-act="energy:start"]')

  // The sheet is open, but nothing has been started yet. The reload also drops the pilot, so
  // afterwards the simulation moves by its own steps again.
  await game.page.reload()
  await game.press('text=继续')
  await game.press('#energy-sheet [data-act="energy:start"]')
  await game.press('#energy-sheet [data-act="energy:done"]')
  await game.until(vq => !vq.dbg.sim().energy.session)
  const after = await game.read(({ dbg }) => {
    const { hz, order, energy } = dbg.sim()
    return [hz, order, energy.receipts.length]
  })
  expect(after).toEqual(['', null, 1])
})
