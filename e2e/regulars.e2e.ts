/*
 * Answers a regular's question, saves at the bill and reloads, then checks that the answer was
 * kept and that his next episode comes up.
 */
import { bringToBill, hearQuestion, meet, regularCalls } from './regulars'
import { expect, test } from './test'

test('a regular is answered, and after a reload and a night goes on with his story', async ({ game }) => {
  await meet(game, 'zhou')
  await game.page.waitForSelector('#ph-card >> text=熟客')
  await hearQuestion(game)
  await game.press('[data-act="chat:1"]')
  await bringToBill(game)
  await game.read(vq => vq.dbg.save())

  await game.page.reload()
  await game.press('[data-act="resume"]')
  const story = await game.until(vq => vq.dbg.sim()?.career.regs.zhou)
  expect(story).toMatchObject({ ep: 1, f: { 0: 'safe' } })
  // Counts one day on, standing for the night, before he is made to call again.
  await game.read(vq => vq.dbg.sim().career.days++)
  await regularCalls(game, 'zhou')
  await game.page.waitForSelector('#ph-card >> text=三十岁辞职考研', { state: 'attached' })
})
