/*
 * Follows the family home through the page: naming a pet, buying, answering a message during a
 * ride, and loading that fails. The helpers from `./family` open the home and press in it, while
 * the debug hooks shorten the drive. Each test ends on what was kept, in the saved career or in
 * the room, and not merely on what was announced. In the first test the order counts, since the
 * name chosen at its beginning appears in later remarks.
 */
import { driveOff, goHome, ride } from './drive'
import { firstVisit, moveIn, openFamilyHome, pressAtHome } from './family'
import { refuseWrites } from './full-disk'
import { hear } from './notices'
import { expect, test } from './test'

test('a dog is named in pinyin, a home and a sofa are bought, and a shift pays the first term', async ({ game }) => {
  const { page } = game
  await firstVisit(game, 22300)
  await pressAtHome(game, 'pick:pup')
  const name = page.locator('#home input')
  await name.fill('')
  // Input method events and a changed screen height are sent through the browser's debugging
  // protocol, which ties this test to Chromium.
  const keyboard = await page.context().newCDPSession(page)
  const { width, height } = page.viewportSize()!
  const leave = (height: number) =>
    keyboard.send('Emulation.setDeviceMetricsOverride', {
      ...{ width, height, deviceScaleFactor: 1, mobile: true },
      screenOrientation: { type: 'portraitPrimary', angle: 0 },
    })
  // Leaves less height than width, as an open keyboard can on an upright phone. At a width of 390
  // that would be 370, which by size alone looks like a screen on its side.
  await leave(width - 20)
  await game.until(() => new Promise(frame => requestAnimationFrame(() => frame(innerWidth > innerHeight))))
  // A host that reads its edges anew says so.
  await game.read(() => void dispatchEvent(new Event('vq-safe-area-change')))
  expect(await page.locator('#app.land').count(), 'a keyboard turns no page').toBe(0)
  // The visible part ends at `width - 20`, so the top of the field has to lie more than 40 pixels
  // above that edge.
  expect((await name.boundingBox())!.y, 'what is typed can be seen').toBeLessThan(width - 60)
  await keyboard.send('Input.imeSetComposition', { text: 'doubao', selectionStart: 6, selectionEnd: 6 })
  // Calls for the garage in the middle of the composition, which must not take the field or its
  // text away.
  await game.read(({ dbg }) => dbg.garage())
  // Key code 229 is what browsers report for a key that the input method handles. This Enter
  // belongs to the composition and must not confirm the name.
  await keyboard.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 229 })
  expect(await name.inputValue()).toBe('doubao')
  await keyboard.send('Input.insertText', { text: '豆包' })
  await name.press('Enter')
  await leave(height)
  await pressAtHome(game, 'home-tab:family')
  expect(await game.text('.chat-line')).toContain('豆包的饭别忘了添')

  await pressAtHome(game, 'home-tab:home')
  await pressAtHome(game, 'home-housing')
  await pressAtHome(game, 'wish:home')
  await game.press('[data-confirm=accept]')
  await pressAtHome(game, 'home-big-read:home')
  await page.waitForSelector('[data-album="wish-home"]')

  await pressAtHome(game, 'home-tab:home')
  // Writes fail from here until `makeRoom` is called, so the purchase is made but cannot be saved.
  const makeRoom = await refuseWrites(game)
  await pressAtHome(game, 'home-buy:living-sofa')
  await page.waitForSelector('text=重试同一笔保存')
  await makeRoom()
  // Repeats the saving of the same purchase; the sofa is not bought a second time.
  await pressAtHome(game, 'home-save-retry')
  expect(await game.text('.room-remark')).toContain('说好豆包不上沙发')

  await pressAtHome(game, 'close')
  await driveOff(game)
  await game.read(({ dbg }) => dbg.end())
  await game.press('#summary >> text=回车库')
  // What is checked from here on comes from the save, not from the memory of the old page.
  await page.reload()
  await openFamilyHome(game)
  await page.waitForSelector('.room-picture [alt="沙发与茶几"]')
  await pressAtHome(game, 'home-tab:wish')
  expect(await game.text('.mortgage')).toContain('还剩 149 期')
  expect(await game.read(({ dbg }) => dbg.data().career.cash - dbg.data().career.net)).toBeCloseTo(80)
})

test('a message comes to the phone of a ride, and its answer is a point', async ({ game }) => {
  await moveIn(game, 'kid')
  await pressAtHome(game, 'close')
  await driveOff(game)
  await ride(game)
  await game.read(({ dbg }) => {
    dbg.sim().order.qMax = 0
    dbg.sim().emit('storm', 2)
  })
  // Read before answering, to compare it later with the stored message.
  const said = await game.text('.pnt-text')
  await game.press('#ph-noti >> text=回语音')
  expect(await game.read(({ dbg }) => [dbg.sim().playState.kingPts, dbg.sim().shift.today.famN])).toEqual([1, 1])
  // The words are formatted anew from the log entry and have to equal what the phone showed.
  const stored = () => game.read(({ dbg, fam }) => fam.format(dbg.data().career.fam.log[0].t, dbg.data().career.fam))
  expect(await stored()).toBe(said)
})

test('a package or a picture that does not come is told, and takes nothing away', async ({ game, expectedErrors }) => {
  // The browser reports the aborted requests as errors, which are expected in this test.
  expectedErrors.push(/Failed to load resource/)
  // The first pattern matches the package only if no query follows its name, so a later request
  // with a query gets through. The picture is refused in either case.
  await game.page.route(/family\.package[^?]*$|living\.webp/, route => route.abort())
  await goHome(game)
  await game.press('#garage [data-act="home"]')
  await hear(game, '加载失败，请重试')
  await openFamilyHome(game)
  await pressAtHome(game, 'pick:solo')
  await pressAtHome(game, 'born')
  await game.page.waitForSelector('text=图片暂未加载')
  // The missing picture does not take the things in the room with it.
  expect(await game.page.locator('[data-item]').count()).toBe(3)
})
