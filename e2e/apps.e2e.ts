/*
 * Plays purchases and app pages of the home screen through the real page, and checks what they
 * leave in the running drive and in the save. The tests press through the shared helpers and read
 * the game's state inside the page. Pending writes have to land before a reload or before storage
 * is made to refuse, or the test would measure the wrong write.
 */
import { buy, goHomeRich, openApp, pressAction } from './apps'
import { driveOff, goHome, ride } from './drive'
import { refuseWrites } from './full-disk'
import { hear } from './notices'
import type { GamePage } from './page'
import { expect, test } from './test'

async function reload(game: GamePage) {
  // A write still under way could be lost with the old page, and the new one would then load an
  // older save.
  await game.until(vq => !vq.storage.pending)
  await game.page.reload()
  await game.page.waitForSelector('#garage [data-act="app:garage"]')
}

test('what is bought in the garage and in the shop is there in the drive', async ({ game }) => {
  await goHomeRich(game)
  await openApp(game, 'app:garage')
  await buy(game, 'buy:c2')
  await game.press('[data-assist-key^="assist:taxi:c2"] summary')
  // aeb comes twice: the first press buys it, the last one switches it off again, which is why the
  // drive later reports it as false.
  for (const assist of ['aeb', 'cruise', 'regen', 'emirror', 'aeb']) {
    const button = game.page.locator(`[data-act="assist:taxi:c2:${assist}"]`)
    await button.scrollIntoViewIfNeeded()
    const [label, place] = [await button.textContent(), (await button.boundingBox())!.y]
    await button.tap()
    await expect.poll(() => button.textContent()).not.toBe(label)
    expect((await button.boundingBox())!.y, 'the panel stays open, and in its place').toBeCloseTo(place, 0)
  }
  await buy(game, 'charm-buy:cat')
  // force skips Playwright's check that the button can be used, so the tap is sent even to a car
  // that is too dear.
  await game.page.locator('[data-act="buy:c8"]').tap({ force: true })
  await hear(game, '存款还差')

  await reload(game)
  await driveOff(game, 'map')
  const inTheCar = () =>
    game.read(({ dbg, driverAssist }) => {
      const { car, perk, career } = dbg.sim()
      return [car.id, perk, driverAssist.equipment(career, `taxi:${car.id}`)]
    })
  expect(await inTheCar()).toEqual(['c2', 'cat', { aeb: false, cruise: true, regen: true }])
  await game.page.waitForSelector('#cruise-toggle')

  await ride(game)
  await pressAction(game, 'shop')
  await game.page.waitForSelector('.shop')
  const stoodAt = await game.read(vq => vq.dbg.sim().t)
  await buy(game, 'sty-buy:horn:duo')
  await buy(game, 'buy:c3')
  await game.page.waitForSelector('.shop >> text=这单后换上')
  // Closing the shop and reading happen in one call, at the next frame, so the trip between test
  // and page adds nothing to the measured time.
  const afterwards = await game.read(({ dbg, audio }) => {
    document.querySelector<HTMLElement>('.shop [data-act="close"]')!.click()
    return new Promise<[number, string]>(done => requestAnimationFrame(() => done([dbg.sim().t, audio.hornKind])))
  })
  // The clock stood while the shop was open, and the new horn is there at once. The car is
  // different: it waits for the end of the order.
  expect(afterwards[0] - stoodAt).toBeLessThan(0.2)
  expect(afterwards[1]).toBe('duo')
  await game.until((vq, stoodAt) => vq.dbg.sim().t > stoodAt + 0.2, stoodAt)

  await game.read(({ dbg }) => {
    // The order is ended by hand, which spares the ride to its destination.
    dbg.sim().order.stage = 'alight'
    dbg.sim().finish()
  })
  await game.until(vq => vq.dbg.sim().car.id === 'c3')
})

test('a purchase whose write fails keeps its page open, and is paid once', async ({ game, expectedErrors }) => {
  expectedErrors.push(/QuotaExceeded|full/)
  await goHomeRich(game)
  // Also on a page that is turned by a quarter.
  await pressAction(game, 'rotate')
  await game.until(vq => !vq.storage.pending)
  await openApp(game, 'app:garage')
  const makeRoom = await refuseWrites(game)
  // Pressed step by step, because buy() returns only once the cash has fallen.
  await pressAction(game, 'buy:c2')
  await game.press('.game-confirm .primary')
  await game.page.waitForSelector('.save-notice >> text=保存尚未确认')
  expect(await game.page.locator('.hs-head .btn').isDisabled()).toBe(true)
  await makeRoom()
  await pressAction(game, 'assist-retry')
  await game.until(vq => vq.dbg.data().career.car === 'c2')
  // 10000 less one payment of 770 leaves 9230; a second payment by the retry would leave 8460.
  expect(await game.read(vq => vq.dbg.data().career.cash)).toBe(9230)
})

test('pages that do not come say so, leave the drive running, and come at the next press', async ({
  game,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED/)
  await game.page.route(/garage\.package/, route => route.abort())
  await goHome(game)
  await driveOff(game)
  await ride(game)
  await pressAction(game, 'shop')
  await hear(game, '加载失败，请重试')
  const now = await game.read(vq => vq.dbg.sim().t)
  // The clock passing the value just read shows that the failed shop did not leave the drive
  // paused.
  await game.until((vq, now) => vq.dbg.sim().t > now, now)
  await game.page.unroute(/garage\.package/)
  await pressAction(game, 'shop')
  await game.page.waitForSelector('.shop')
})

test('an older save reads once what is new, a new player never', async ({ game }) => {
  await goHome(game)
  await openApp(game, 'app:level')
  expect(await game.page.locator('.update-log').count()).toBe(0)
  // The version that a new player carries is kept before it is overwritten, to be compared at the
  // end.
  const newest = await game.read(async ({ dbg }) => {
    const { seenVer } = dbg.data().career
    dbg.data().career.seenVer = ''
    await dbg.save()
    return seenVer
  })
  await reload(game)
  await game.page.waitForSelector('.update-log >> text=游戏更新了')
  // After an update the log leaves out the first release; opened from its own button, it reaches
  // back to it.
  expect(await game.text('.update-log')).not.toContain('首发')
  await game.press('.update-log >> text=完成')
  await reload(game)
  await openApp(game, 'log')
  expect(await game.text('.update-log')).toMatch(/^更新记录.*首发/)
  expect(await game.read(vq => vq.dbg.data().career.seenVer)).toBe(newest)
})
