/*
 * Serves the page under each of three channel names, works every way in WAYS on it, and expects
 * the mortgage to have moved on by four paid terms.
 */
import { onTestFinished } from 'vitest'
import { servePage } from './built-page'
import { finish, openVeteran, start, underWay, WAYS } from './careers'
import { expect, test } from './test'

test.for(['nembla', 'pimbo', 'sorvik'])('every career is worked on %s', async (CHANNEL, { game }) => {
  const built = await servePage(['index.html'], { CHANNEL })
  onTestFinished(built.close)
  await openVeteran(game, `${built.url}?debug`)
  const instalments = () => game.until(vq => vq.dbg.demo() && vq.dbg.data().career.homeEstate.mortgage.paidTerms)
  const before = await instalments()
  for (const way of WAYS) {
    await start(game, way)
    await underWay(game)
    await finish(game, way)
  }
  // After the reload the count can only come from what was saved.
  await game.page.reload()
  expect(await instalments()).toBe(before + 4)
})
