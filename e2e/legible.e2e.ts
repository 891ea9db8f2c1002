/*
 * Brings cards, hints, receipts and sheets into their crowded states and has them measured in the
 * page. The measuring function returns faults in words, so an empty list means a pass and a
 * failure names its text. Animations are reduced beforehand, and the tests wait for each screen
 * before measuring it.
 */
import { driveOff, goHome } from './drive'
import { illegible } from './legible'
import { CARDS, faultsOf } from './phone-cards'
import { expect, test } from './test'

test('every card of the phone can be read and pressed on every screen', async ({ game }) => {
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  // A soft expectation lets the remaining cards be measured after one has failed.
  for (const card of CARDS) expect.soft(await faultsOf(game, card), card.size).toEqual([])
})

test("hints lie on nothing that must be pressed, and the day's result is seen at once", async ({ game }) => {
  await game.page.setViewportSize({ width: 667, height: 375 })
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await goHome(game)
  await driveOff(game)
  // The measure asks which element lies at a point. Hints that let touches through would be
  // skipped there, and one covering a button would go unnoticed.
  await game.page.addStyleTag({ content: '#toast * { pointer-events: auto }' })
  const seen = { leastText: 9, exempt: 'svg, #phone', scrolling: '.summary-report' }
  const talk = () =>
    game.read(({ dbg }) => {
      const long = '玻璃上全是水，看不清了：往下拨右边的雨刮拨杆，守法奖励 +¥12.5'
      for (const kind of ['say', 'toast', 'toast']) dbg.sim().emit(kind, long)
    })

  await talk()
  expect(await game.read(illegible, { ...seen, screens: '#hud, #toast', inSight: '#btn-pause, #hud-money' })).toEqual(
    [],
  )

  await game.read(({ dbg }) => {
    // An empty store followed by one tick is what brings up the rescue panel.
    dbg.sim().energy.level = 0
    dbg.sim().energyTick(3, 1)
  })
  await game.page.waitForSelector('.rescue-panel')
  await talk()
  expect(await game.read(illegible, { ...seen, screens: '.rescue-panel', inSight: 'h2, p, button' })).toEqual([])
  await game.press('#energy-rescue [data-act="energy:rescue"]')
  await game.until(({ dbg }) => !dbg.sim().energyActive())

  await game.read(({ dbg }) => {
    const { shift } = dbg.data()
    Object.assign(shift.today, { gross: 300, comm: 30, repair: 165, fines: 200, tow: 22, trips: 2, stars: [5, 5] })
    Object.assign(dbg.sim(), { offer: null })
    // Setting the clock to its end closes the shift, and the figures written just above fill the
    // receipt.
    shift.clock = shift.end
  })
  await game.page.waitForSelector('.receipt-result')
  // As long as the veil catches touches, it would be hit in place of the result, and everything
  // would count as out of sight.
  await game.until(() => getComputedStyle(document.querySelector('#veil')!).pointerEvents === 'none')
  expect(await game.read(illegible, { ...seen, screens: '#summary', inSight: '.receipt-result' })).toEqual([])
})

test('the sheets of refuelling and rescue can be read and pressed', async ({ game }) => {
  await game.page.setViewportSize({ width: 360, height: 700 })
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await game.open('tools/stage.html?energy')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const screens = '.energy-panel, .rescue-panel'
  // Without a matching screen the measure finds no faults, so the number is checked first.
  expect(await game.page.locator(screens).count()).toBeGreaterThan(2)
  const demands = { screens, leastText: 9, exempt: 'svg', inSight: '.primary', scrolling: '.energy-body' }
  expect(await game.read(illegible, demands)).toEqual([])
})

test('indoors no line of the low phone is cut, whatever stands above it', async ({ game }) => {
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await game.open('tools/stage.html?rider-phone')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const cut = await game.page.locator('.low .rp-scroll').evaluateAll(cards => {
    // The pixels of text that do not fit; the text goes along to name the card in a failure.
    return cards.map(card => [card.textContent, card.scrollHeight - card.clientHeight])
  })
  expect(cut.length).toBeGreaterThan(2)
  expect(cut.filter(([, pixels]) => Number(pixels) > 0)).toEqual([])
})
