import { goHome } from './drive'
import { expect, test } from './test'

test('the console knows the game by its names, and can lend money to try things with', async ({ game }) => {
  await goHome(game)
  const known = await game.read(vq => [vq.level(80).i, vq.light({ allGreen: true }, 0), vq.ui.formatClock(61)])
  expect(known).toEqual([9, 'g', '01:01'])

  const boost = () => game.page.evaluate('vqBoost()')
  expect(await boost()).toMatchObject({ cash: 10_000, grow: 80, saved: true })
  expect(await boost()).toMatchObject({ cash: 20_000, grow: 80 })
  expect(await game.read(vq => vq.dbg.data().career.led.open)).toBe(20_000)
})
