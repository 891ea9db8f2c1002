/*
 * Plays through the adverts' sheets with mocked adverts, once from the pause of a shift and once
 * from the phone's home screen. The first test follows a blessing to the receipt, the second the
 * scrolling of the sheet.
 */
import { driveOff, goHome } from './drive'
import { expect, test } from './test'

test('an advert in the pause blesses the shift, and the receipt pays for it', async ({ game }) => {
  await goHome(game, '?debug&ads-mock&ads-mock-ms=0')
  await driveOff(game)
  await game.press('#hud-adbuff button')
  await game.press('#adbuff-sheet >> [data-act="adbuff:income"]')
  await game.page.waitForSelector('text=招财已加身，本班生效')
  await game.press('#adbuff-sheet >> text=返回')
  await game.press('#pause >> text=继续开车')
  expect(await game.page.locator('#adbuff-sheet').isHidden()).toBe(true)
  await game.page.waitForSelector('#hud-adbuff [aria-label^="本班加护：招财"]')

  // Writes the day's takings by hand and moves the clock to the end, so that the receipt comes
  // without driving. 300 less 30 leaves 270, and the expected ¥27 is a tenth of that.
  await game.read(({ dbg }) => {
    const { shift } = dbg.data()
    Object.assign(shift.today, { gross: 300, comm: 30, trips: 2, stars: [5, 5] })
    shift.clock = shift.end
  })
  expect(await game.text('#summary >> text=招财 +')).toContain('¥27')
})

test('an App sheet stays scrolled when it is drawn again, and a mouse that left it scrolls no more', async ({
  game,
}) => {
  // A low screen, so that the sheet is taller than its place and can scroll.
  await game.page.setViewportSize({ width: 568, height: 320 })
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await goHome(game, '?debug&ads-mock&ads-mock-ms=0')
  await game.press('[data-act="app:adbuff"]')
  const body = game.page.locator('.hs-body')
  const scrolled = () => body.evaluate(element => element.scrollTop)
  const { x, y } = (await body.boundingBox())!
  const { mouse } = game.page
  await mouse.move(x + 5, y + 2)
  await mouse.down()
  await mouse.move(x + 5, y - 30)
  await mouse.up()
  // A known position, whatever the drag before it has done.
  await body.evaluate(element => element.scrollTo(0, 40))
  // No button is down any more, so this move must leave the 40 as it is.
  await mouse.move(x + 5, y + 30)
  expect(await scrolled()).toBe(40)

  // A dispatched event neither moves the mouse nor scrolls the button into view, as a real click
  // might, so a changed position could only come from the redraw.
  await game.page.locator('[data-act="adbuff:income"]').dispatchEvent('click')
  await game.page.waitForSelector('text=招财已存下')
  expect(await scrolled()).toBe(40)
})
