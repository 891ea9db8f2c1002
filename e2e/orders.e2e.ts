/*
 * Accepts an order, reloads the page during the pickup, and checks that the resumed shift offers
 * and accepts another.
 */
import { awaitOffer, driveOff, goHome } from './drive'
import { expect, test } from './test'

test('a driver who leaves in the middle of an order comes back to his shift, and takes the next one', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  await awaitOffer(game)
  await game.page.keyboard.press('Enter')
  await game.until(vq => vq.dbg.sim().order?.stage === 'pickup')
  expect(await game.read(vq => vq.dbg.sim().marker.kind)).toBe('pax')

  await game.page.reload()
  await game.press('text=继续')
  await awaitOffer(game)
  const { days, score, cancels } = await game.read(({ dbg }) => ({
    ...dbg.data().career,
    cancels: dbg.sim().shift.today.cancels,
  }))
  // Still the first day, with the score at 4.8 and no cancellation: leaving in the middle of the
  // order has cost nothing.
  expect([days, score, cancels]).toEqual([1, 4.8, 0])
  await game.page.keyboard.press('Enter')
  await game.until(vq => vq.dbg.sim().order?.stage === 'pickup')
})
