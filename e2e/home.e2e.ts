/*
 * Tries the home screen and its settings with presses, keys and fingers, on an upright and on a
 * turned page. The class `rot` on the root element tells whether the page is turned, and the saved
 * career tells whether a setting has changed. The tests of double presses give each tap a time by
 * the page's clock: after 200 ms it is the second half of the one before, after 1000 ms a press of
 * its own.
 */
import { openApp } from './apps'
import { goHome } from './drive'
import { aim, fingers, restingBox } from './fingers'
import { expect, test } from './test'

test('settings open, change something and close, also on a page turned by a quarter turn', async ({ game }) => {
  await goHome(game)
  const music = () => game.read(vq => vq.dbg.data().career.music)
  // The press on rotate at the end of the first round turns the page, so the second round meets
  // the settings turned, and turns the page back. The music is switched over twice as well.
  for (const turned of [true, false]) {
    const before = await music()
    await game.press('[data-act="app:settings"]')
    await game.press('#garage-settings [data-act=music]')
    expect(await music()).toBe(!before)
    await game.press('#garage-settings >> text=完成')
    expect(await game.page.locator('#garage-settings').isVisible()).toBe(false)
    // Two presses for one tap would turn it back.
    await game.press('#garage [data-act=rotate]')
    await game.until((_, turned) => document.documentElement.classList.contains('rot') === turned, turned)
  }
})

test('a press counts once, and not at all on a screen that was drawn anew', async ({ game }) => {
  await goHome(game)
  const days = () => game.read(({ dbg }) => [dbg.data().career.days, dbg.data().shift?.kind])
  await game.read(({ dbg }) => {
    // Holds on to the button, has the screen drawn anew and clicks the one that is no longer part
    // of it. No day may begin through it.
    const old = document.querySelector<HTMLElement>('#garage [data-act=day]')!
    dbg.garage()
    old.click()
  })
  expect(await days()).toEqual([0, undefined])
  await game.press('#garage [data-act=night]')
  await game.page.waitForSelector('.tutorial')
  // One day, not two: the press was counted once.
  expect(await days()).toEqual([1, 'night'])
})

test('the second half of a double press that led to the home screen touches nothing there', async ({ game }) => {
  // Opened directly instead of through `goHome`, because the test needs the screen that comes
  // before home.
  await game.open('?debug')
  const hand = await fingers(game)
  const { place, now } = await aim(game, 'text=就这样，出发')
  // Whatever lies there by then.
  await game.page.addStyleTag({ content: '#garage [data-act=day] { position: fixed; inset: 0; z-index: 99 }' })
  await game.read(() => {
    // Notes by the page's clock when the home screen's class changes. It has to watch before the
    // tap, or the change could be missed.
    const note = () => Object.assign(window, { shown: performance.now() })
    new MutationObserver(note).observe(document.getElementById('garage')!, { attributeFilter: ['class'] })
  })
  await hand.tap(place, now)
  await game.page.waitForSelector('#garage [data-act=day]')
  // The screen may come long after the press that asked for it.
  const shown = await game.page.evaluate<number>('shown')
  // The button for the day now covers the whole window, so this tap surely lies on it. It must
  // start nothing, while the same tap 1000 ms after the change does.
  await hand.tap(place, shown + 200)
  expect(await game.page.locator('.tutorial').count()).toBe(0)
  await hand.tap(place, shown + 1000)
  await game.page.waitForSelector('.tutorial')
})

test('the second half of a double press answers no question, and touches nothing below a sheet that it closed', async ({
  game,
}) => {
  await goHome(game)
  await openApp(game, 'app:settings')
  const hand = await fingers(game)
  const steer = await aim(game, '#garage-settings [data-act=steer]')
  await hand.tap(steer.place, steer.now)
  // A press beside the panel closes it.
  await game.page.waitForSelector('[data-act=confirm]')
  await hand.tap(steer.place, steer.now + 200)
  // Cancel can only be pressed if the question is still open, which proves that the hasty press
  // beside the panel did not close it.
  await game.press('[data-act=cancel]')
  const done = await aim(game, '#garage-settings [data-act=app-close]')
  await hand.tap(done.place, done.now)
  await game.page.waitForSelector('#garage-settings', { state: 'hidden' })
  const isTurned = () => game.read(() => document.documentElement.classList.contains('rot'))
  const below = ([x, y]: readonly [number, number]) =>
    document.elementFromPoint(x, y)?.closest('[data-act]')?.getAttribute('data-act')
  // Makes sure that the rotate button really lies under the one that closed the sheet. Without
  // this, a page that stays upright would prove nothing.
  expect(await game.page.evaluate(below, done.place)).toBe('rotate')
  await hand.tap(done.place, done.now + 200)
  expect(await isTurned()).toBe(false)
  await hand.tap(done.place, done.now + 1000)
  await game.until(() => document.documentElement.classList.contains('rot'))
})

test('the question before the realistic way to steer keeps the keyboard and gives the focus back', async ({ game }) => {
  await goHome(game)
  const { keyboard } = game.page
  const focused = () => game.read(() => (document.activeElement as HTMLElement).dataset.act)
  const real = () => game.read(vq => vq.dbg.data().career.steerReal)
  await game.press('[data-act="app:settings"]')
  await game.page.locator('#garage-settings [data-act=steer]').focus()
  await keyboard.press('Enter')
  const seen = [await focused()]
  // The question has two buttons and the focus goes round between them: from cancel to confirm, on
  // to cancel again, and with Shift back to confirm. It never reaches the settings behind.
  for (const key of ['Tab', 'Tab', 'Shift+Tab']) {
    await keyboard.press(key)
    seen.push(await focused())
  }
  expect(seen).toEqual(['cancel', 'confirm', 'cancel', 'confirm'])
  await keyboard.press('Escape')
  expect([await focused(), await real()]).toEqual(['steer', false])
  // The focus is back on the setting, so Enter asks again. The question starts on cancel, and one
  // Tab leads to confirm.
  await keyboard.press('Enter')
  await keyboard.press('Tab')
  await keyboard.press('Enter')
  expect(await real()).toBe(true)
  expect(await game.page.locator('#garage-settings').isVisible()).toBe(true)
})

test('a finger moves the sliders of a turned page', async ({ game }) => {
  await goHome(game)
  await game.press('#garage [data-act=rotate]')
  await game.press('[data-act="app:settings"]')
  await game.press('text=调节音量')
  const slider = game.page.getByLabel('背景音乐')
  const box = await restingBox(game, '[aria-label="背景音乐"]')
  // On a turned page the slider stands upright. If it did not, the movement along y below would
  // test nothing.
  expect(box.height).toBeGreaterThan(box.width)
  // `down` is the share of the slider's height, counted from the top.
  const finger = async (type: string, down: number) => {
    const at = { clientX: box.x + box.width / 2, clientY: box.y + box.height * down }
    await slider.dispatchEvent(type, { pointerId: 5, pointerType: 'touch', isPrimary: true, ...at })
  }
  await finger('pointerdown', 0.2)
  await finger('pointermove', 0.75)
  await finger('pointerup', 0.75)
  // The finger ends at 0.75 of the height, which gives 75: the value grows downwards, and it
  // follows the movement rather than staying at the 0.2 of the first touch.
  expect(await game.read(vq => vq.dbg.data().career.soundVolumes.music)).toBe(75)
})
