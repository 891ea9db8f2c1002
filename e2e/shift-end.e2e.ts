/*
 * Ends a taxi shift early from its pause and follows the ¥90.0 it earned through the receipt, the
 * home screen and the stored career. The shift's figures are written straight into the game's
 * data, so no passenger has to be driven. One test reloads the page to see that the money is there
 * once and the shift is over; the other makes the storage refuse the receipt, then gives it room
 * and tries again.
 */
import { driveOff, goHome } from './drive'
import { refuseWrites } from './full-disk'
import type { GamePage } from './page'
import { expect, test } from './test'

/** In the middle of an early shift, with 90 yuan earned. */
async function working(game: GamePage) {
  await goHome(game)
  await driveOff(game)
  await game.read(({ dbg }) => {
    // The net is `gross` less `comm`, 100 - 10 = 90, and each sum expected below is this one.
    Object.assign(dbg.data().shift.today, { gross: 100, comm: 10, trips: 2, stars: [5, 5] })
  })
}

/**
 * Takes the way a player has, with its confirmation. It waits only for the receipt to be visible,
 * not for a successful save, so it also serves where writing is refused.
 */
async function endEarly(game: GamePage) {
  await game.press('#btn-pause')
  await game.press('#pause >> text=提前收车结算')
  await game.press('[data-confirm=accept]')
  await game.page.waitForSelector('#summary:visible')
}

const money = (game: GamePage) => game.text('.receipt-result b')

test('what a shift brought is the same on its receipt, at home and after a reload', async ({ game }) => {
  await working(game)
  await endEarly(game)
  expect(await money(game)).toBe('¥90.0')
  await game.press('#summary >> text=回车库')
  // A function and not a value, because the text has to be read again from the reloaded page.
  const savings = () => game.text('#garage .card-figure b')
  expect(await savings()).toBe('¥90.0')
  await game.page.reload()
  await game.until(vq => vq.dbg.demo()?.t > 0)
  expect(await savings()).toBe('¥90.0')
  // Money in the career and a shift of null belong together: were the shift still there, it could
  // be settled a second time.
  expect(await game.read(({ dbg }) => [dbg.data().career.cash, dbg.data().shift])).toEqual([90, null])
})

test('a receipt that can not be saved waits, and is the same one when it can', async ({ game }) => {
  await working(game)
  // He lays his phone down for the drive, and holds it upright at its end.
  const { width, height } = game.page.viewportSize()!
  // The button turns the app first. Then the viewport itself becomes wide, and the app must stay
  // in landscape without the `rot` class. The phone is upright again before the shift ends, which
  // the last expectation needs.
  await game.press('#btn-rot')
  await game.page.setViewportSize({ width: height, height: width })
  await game.page.waitForSelector('html:not(.rot) #app.land')
  await game.page.setViewportSize({ width, height })
  // Has to come before the shift is ended, so that the very first write of the receipt fails. The
  // returned function lets writes through again.
  const makeRoom = await refuseWrites(game)
  await endEarly(game)
  await game.page.waitForSelector('text=重试同一笔保存')
  const report = () => game.page.locator('.day-money').innerText()
  const before = await report()
  // As long as the receipt is not stored there is no way past it; leaving now would lose the day.
  expect(await game.page.locator('#summary >> text=回车库').isDisabled()).toBe(true)
  await makeRoom()
  await game.press('text=重试同一笔保存')
  await game.press('#summary >> text=回车库')
  await game.page.waitForSelector('#garage:visible')
  expect(before).toContain('¥90.0')
  // Exactly 90, not 180: the failed attempt and the repeated one together pay once.
  expect(await game.read(({ dbg }) => dbg.data().career.cash)).toBe(90)
  expect(await game.page.locator('.rot').count(), 'home lies as the phone is held').toBe(0)
})
