import { driveOff, goHome } from './drive'
import { illegible } from './legible'
import { expect, test } from './test'

/** Sizes of the screen; and in px the smallest text, what is read at a glance, and what a finger needs. */
const SCREENS = [
  { width: 844, height: 390, leastText: 8, atOnce: 11, leastPress: 32 },
  { width: 740, height: 360, leastText: 7.7, atOnce: 9.7, leastPress: 30 },
  { width: 667, height: 375, leastText: 8, atOnce: 10, leastPress: 32 },
  { width: 390, height: 844, leastText: 9 },
  { width: 360, height: 640, leastText: 9 },
]

/** What the moment can't do without: each is pressed in its middle. */
const NEEDED = '.seal, .tk-ok, .pq-a button, #ph-card:not([inert]) :is(.phone-primary-action, .ph-pinned button)'

const SEEN = `.po-to, .po-money b, .po-skip, .pb-sum, .pb-net, .pq-q, .pq-t, .pp-net, ${NEEDED}`

/** What a driver must understand at a glance, from the phone beside the wheel. */
const AT_ONCE = [
  '.pc-listen > b, .pc-halt, .en-station > b, .en-card header > b, .en-compare b',
  '.po-money b, .po-ring b, .po-dist b, .po-to, .po-skip, .slide-knob + span, .psl > span',
  '.pn-distance, .pn-tx > p:first-child, .wrong .pn-tip, .ph-ui-asked .pn-then b',
  '.pc-order > .place, .pc-still .pc-big, .pk-tail, .pt-meter b, .pk-warn',
  '.pq-q:not(.long), .pq-a button:not(.long), .pb-net b, .pp-net',
  '.bp-stops li:first-child b, .fp-distance, .fp-sway, .pc-road b, .pc-eta b, .pc-nav-go, .seal, .tk-ok',
].join(', ')

test('every card of the phone can be read and pressed on every screen', async ({ game }) => {
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  for (const [i, { width, height, atOnce, ...least }] of SCREENS.entries()) {
    if (i > 0) await game.open('tools/stage.html')
    await game.open(`tools/stage.html?phone#${width}x${height}${i % 2 ? ',color' : ''}`)
    await game.page.waitForSelector('[data-ready]', { state: 'attached' })
    const faults = await game.read(illegible, {
      ...least,
      screens: '#phone',
      exempt: atOnce ? '.pm-lim, svg' : '.ps, .pm-lim, svg',
      inSight: atOnce ? SEEN : `${SEEN}, .po-from, .po .ptag`,
      ...(atOnce && { atOnce: { parts: AT_ONCE, leastText: atOnce } }),
      wholeRows: atOnce ? '*' : '.pb, .pc-idle-scroll, :not(.has-stop-actions) > .en-fits .en-compare',
      scrolling: '#ph-card, .pc-idle-scroll, .en-near-content, .en-arrive-content, .verdict-feed',
      scrollSign: '.psb, .verdict',
    })
    expect.soft(faults, `${width} × ${height}`).toEqual([])
    expect.soft(await game.read(farArrows), `how far, below the arrow on ${width} × ${height}`).toEqual([])
  }
})

/** The strips whose distance has slipped into the line below the arrow. */
function farArrows(): (string | null)[] {
  const strips = [...document.querySelectorAll('#phone .pn')].filter(strip => strip.querySelector('.pn-distance'))
  const boxOf = (strip: Element, part: string) => strip.querySelector(part)!.getBoundingClientRect()
  const isBelow = (strip: Element) => {
    const { top, height } = boxOf(strip, '.pn-ar')
    return boxOf(strip, '.pn-distance').top > top + height / 2
  }
  return strips.filter(isBelow).map(({ textContent }) => textContent)
}

test("hints lie on nothing that must be pressed, and the day's result is seen at once", async ({ game }) => {
  await game.page.setViewportSize({ width: 667, height: 375 })
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await goHome(game)
  await driveOff(game)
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
    shift.clock = shift.end
  })
  await game.page.waitForSelector('.receipt-result')
  await game.until(() => getComputedStyle(document.querySelector('#veil')!).pointerEvents === 'none')
  expect(await game.read(illegible, { ...seen, screens: '#summary', inSight: '.receipt-result' })).toEqual([])
})

test('the sheets of refuelling and rescue can be read and pressed', async ({ game }) => {
  await game.page.setViewportSize({ width: 360, height: 700 })
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await game.open('tools/stage.html?energy')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const screens = '.energy-panel, .rescue-panel'
  expect(await game.page.locator(screens).count()).toBeGreaterThan(2)
  const demands = { screens, leastText: 9, exempt: 'svg', inSight: '.primary', scrolling: '.energy-body' }
  expect(await game.read(illegible, demands)).toEqual([])
})

test('indoors no line of the low phone is cut, whatever stands above it', async ({ game }) => {
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await game.open('tools/stage.html?rider-phone')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const cut = await game.page.locator('.low .rp-scroll').evaluateAll(cards => {
    return cards.map(card => [card.textContent, card.scrollHeight - card.clientHeight])
  })
  expect(cut.length).toBeGreaterThan(2)
  expect(cut.filter(([, pixels]) => Number(pixels) > 0)).toEqual([])
})
