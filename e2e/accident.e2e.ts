/*
 * Plays a ride up to a crash, then checks the sum on the phone and that the passenger's question
 * waits until the phone is put away.
 */
import { crash, driveOff, goHome, ride } from './drive'
import { expect, test } from './test'

test('after a crash the phone tells who pays how much; when it is put away, the passenger has a question', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  await ride(game)
  await crash(game)
  await game.read(vq => void Object.assign(vq.dbg.sim().order, { qMax: 1, qT: 0, songPlanned: false }))
  // Taken from the running shift, since the text on the phone must show exactly this sum.
  const { repair } = await game.read(({ dbg }) => dbg.sim().shift.today)
  expect(repair).toBeGreaterThan(0)
  await game.press('.verdict header')
  // The sum rolls in.
  await game.page.locator('.verdict-money', { hasText: new RegExp(`^自付修车 ¥${repair}$`) }).waitFor()
  // Has to be looked at before the next press, which closes the verdict.
  expect(await game.read(({ dbg }) => dbg.sim().order.chatQ)).toBeNull()

  await game.press('text=知道了')
  await game.press('[data-act="chat:0"]')
  await game.until(({ dbg }) => dbg.sim().order.qN === 1 && !dbg.sim().order.chatQ)
  expect(await game.page.locator('.verdict').count()).toBe(0)
})
