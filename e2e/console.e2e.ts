/*
 * Tries the console helpers on the home screen: without a drive there is no shift to end, and
 * repeated boosts add up in cash and in debt.
 */
import { goHome } from './drive'
import { expect, test } from './test'

test('the console can lend money to try things with, and says why it ends no shift at home', async ({ game }) => {
  await goHome(game)
  expect(await game.read(vq => vq.testEndShift())).toBe(false)

  const boost = () => game.page.evaluate('vqBoost()')
  expect(await boost()).toMatchObject({ cash: 10_000, grow: 80, saved: true })
  expect(await boost()).toMatchObject({ cash: 20_000, grow: 80 })
  expect(await game.read(vq => vq.dbg.data().career.led.open)).toBe(20_000)
})
