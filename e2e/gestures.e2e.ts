/*
 * Sends touches through the browser's own input and measures what becomes of them: clicks,
 * prevented movements, scrolling and magnification. `countClicks` puts a counter on the window and
 * `clicks` reads it, so one element is counted at a time. A finger put down by `hand.down` stays
 * on the glass until `hand.up`, and other touches happen beside it. Where the time between two
 * presses matters, `hand.tap` gets its times from the page's clock, so a slow machine does not
 * change the outcome.
 */
import { openApp } from './apps'
import { driveOff, goHome, ride } from './drive'
import { aim, type Fingers, fingers, middle } from './fingers'
import { type GamePage, PORTRAIT } from './page'
import { offerMeals, openRider } from './rider'
import { expect, test } from './test'

/** Counts the clicks on an element from now on. */
const countClicks = (game: GamePage, selector: string) =>
  game.page
    .locator(selector)
    .first()
    .evaluate(element => {
      // Each call starts a new counter, and listeners of an earlier call go on counting in their
      // own old object. `touched` tells a press that arrived without a click from one that missed
      // the element.
      const seen = { clicks: 0, touched: 0 }
      element.addEventListener('click', () => seen.clicks++)
      element.addEventListener('pointerdown', () => seen.touched++)
      Object.assign(window, { seen })
    })
const clicks = (game: GamePage) => game.page.evaluate<{ clicks: number; touched: number }>('seen')

test('a button over the street is clicked once, a pedal never', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  // A bare button without any handler of the game shows what happens to a press on the street's
  // layer by itself.
  await game.page.evaluate(() => {
    const button = Object.assign(document.createElement('button'), { id: 'plain', textContent: '好' })
    button.style.cssText = 'position:absolute;top:40%;left:40%;z-index:9;width:60px;height:60px'
    document.getElementById('drive')!.append(button)
  })
  await countClicks(game, '#plain')
  await game.press('#plain')
  expect(await clicks(game)).toEqual({ clicks: 1, touched: 1 })
  await countClicks(game, '#gas')
  await game.press('#gas')
  // The pedal was reached, as `touched` says, but the browser made no click of it.
  expect(await clicks(game)).toEqual({ clicks: 0, touched: 1 })
})

test('a list scrolls under the finger, the page never does, and two quick presses are two clicks', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await game.press('#btn-pause')
  const hand = await fingers(game)
  const [x, y] = await middle(game, '#pause')
  /** How many movements of this swipe the browser was told to leave alone. */
  const swipe = async (dx: number, dy: number) => {
    // The listener sits on the document, so a movement gets there after the elements below have
    // had their chance to prevent it. It removes itself when the finger leaves, and the next swipe
    // counts from zero again.
    await game.page.evaluate(() => {
      const count = (event: TouchEvent) => event.defaultPrevented && Object.assign(window, { stopped: stopped() + 1 })
      const stopped = () => (window as unknown as { stopped: number }).stopped
      Object.assign(window, { stopped: 0 })
      document.addEventListener('touchmove', count)
      document.addEventListener('touchend', () => document.removeEventListener('touchmove', count), { once: true })
    })
    await hand.down(1, x, y)
    for (let step = 1; step <= 6; step++) await hand.move(1, x + (dx * step) / 6, y + (dy * step) / 6)
    // The finger rests before it leaves. Else the list would roll on, and the browser takes a touch on a rolling list for itself.
    await game.page.waitForTimeout(300)
    await hand.up(1)
    return game.page.evaluate<number>('stopped')
  }
  await swipe(0, -180)
  await game.until(() => document.querySelector('#pause .pause-rows')!.scrollTop > 60)
  // A swipe to the side has six movements of 20 px, and at least four of them must have been
  // prevented. The list may scroll up and down, but nothing may carry the page along.
  expect(await swipe(120, 0)).toBeGreaterThan(3)
  expect(await game.page.evaluate(() => [scrollX, scrollY, document.scrollingElement!.scrollTop])).toEqual([0, 0, 0])

  const row = '#pause [data-act="vibration"]'
  await game.page.locator(row).scrollIntoViewIfNeeded()
  await countClicks(game, row)
  const [bx, by] = await middle(game, row)
  for (let press = 0; press < 2; press++) {
    // Not one after the other: a page that is busy would see one long press.
    await Promise.all([hand.down(1, bx, by), hand.up(1)])
  }
  // Both presses must count although they come at once: a guard against double presses must not
  // swallow the second press on a button that is still the same.
  expect((await clicks(game)).clicks).toBe(2)
})

test('a second press in haste does nothing to what has taken the place of the button, and a button beside it answers', async ({
  game,
}) => {
  await game.page.setViewportSize(PORTRAIT)
  await goHome(game)
  await driveOff(game)
  const hand = await fingers(game)
  const halts = () => game.read(vq => !!vq.dbg.sim().halt)
  let time = 0
  // The second round repeats everything with a thumb on the brake, since a touch beside another
  // finger must follow the same rules.
  for (const hasThumbOnPedal of [false, true]) {
    if (hasThumbOnPedal) await hand.down(1, ...(await middle(game, '#brake')))
    // No order shall ring meanwhile.
    await game.read(({ dbg }) => Object.assign(dbg.sim().rideState, { offerIn: 600 }))
    const { place, now } = await aim(game, '#phone [data-act=halt]')
    // Press times only rise. If the first round starts at 5000, its presses come at 5000, 5200,
    // 6000 and 6200, and the second starts at 7000 or later, at least 800 ms after the last of
    // them.
    time = Math.max(now, time + 1000)
    await hand.tap(place, time)
    await game.page.waitForSelector('#phone [data-act=resume]')
    // The same spot now holds the button that resumes. This press comes 200 ms after the first, so
    // he must still be halted.
    await hand.tap(place, time + 200)
    expect(await halts()).toBe(true)
    time += 1000
    // A tap that missed the button is no first press, though what it hit has been drawn anew.
    const missed = game.page.locator('#phone .pc-listen .phrase')
    // One pixel above the lower edge of the phrase and at the same x as the button: the press
    // lands on the text, not on the button.
    const { y, height } = (await missed.boundingBox())!
    await hand.tap([place[0], y + height - 1], time)
    await missed.evaluate(text => text.replaceWith(text.cloneNode(true)))
    // The pause is 200 ms, just as for the press that was ignored above. This one has to work,
    // because the press before it hit no button.
    await hand.tap(place, time + 200)
    await game.page.waitForSelector('#phone [data-act=halt]')
  }

  await hand.tap(await middle(game, '#btn-orders'), time + 1000)
  const { place, now } = await aim(game, '#osheet [data-act=halt]')
  time = Math.max(now, time) + 2000
  // Two buttons of 20 px meet exactly where the sheet's button has its middle, one to the left and
  // one to the right. Each adds its name to one string, which keeps the order of the clicks as
  // well as their number.
  await game.page.evaluate(([x, y]) => {
    for (const [name, left] of Object.entries({ left: x - 20, right: x })) {
      const button = Object.assign(document.createElement('button'), { id: name })
      button.style.cssText = `position:absolute;top:${y - 10}px;left:${left}px;width:20px;height:20px`
      button.onclick = () => Object.assign(window, { pressed: `${Reflect.get(window, 'pressed') ?? ''} ${name}` })
      document.getElementById('drive')!.append(button)
    }
  }, place)
  // The sheet closes as the finger comes down, and a slow one leaves when he has long seen what lies there.
  await hand.tap(place, time, 600)
  await game.page.waitForSelector('#osheet', { state: 'hidden' })
  // The slow finger left at `time + 600`, so the first of these presses comes 100 ms later, and
  // the others follow at the same pace. All four must count, also the last two, which hit the same
  // button.
  for (const [press, id] of ['#left', '#right', '#left', '#left'].entries()) {
    await hand.tap(await middle(game, id), time + 700 + press * 100)
  }
  expect(await game.page.evaluate('pressed')).toBe(' left right left left')
})

/** A second finger comes and goes. */
async function tapBeside(game: GamePage, hand: Fingers, selector: string, slip = 0) {
  const [x, y] = await middle(game, selector)
  await hand.down(2, x, y)
  // With a `slip` the finger moves sideways before it leaves, which makes the touch a drag instead
  // of a press.
  if (slip) await hand.move(2, x + slip, y)
  await hand.up(2)
}

test('while a thumb stays on the gas, the other hand scrolls what covers the street, and presses each button there once', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  const hand = await fingers(game)
  // This finger is not lifted again before the test ends, so everything below happens beside a
  // held pedal.
  await hand.down(1, ...(await middle(game, '#gas')))
  const tap = (selector: string, slip?: number) => tapBeside(game, hand, selector, slip)
  await tap('#btn-pause')
  const [x, y] = await middle(game, '#pause .pause-rows')
  await hand.down(2, x, y)
  for (let way = 20; way <= 100; way += 20) await hand.move(2, x, y - way)
  // It rests before it leaves, or the list would roll on.
  await game.page.waitForTimeout(300)
  await hand.up(2)
  // Notes how far the list has moved and puts it back to the top in the same step, so that the
  // presses below start from a known position.
  const scrolled = await game.page.locator('#pause .pause-rows').evaluate(rows => {
    const { scrollTop } = rows
    rows.scrollTop = 0
    return scrollTop
  })
  expect(scrolled).toBeGreaterThan(60)
  const goOn = '#pause [data-act="resume"]'
  // One counter covers three touches: one that slips by 20 px, one on the disabled button, and a
  // plain one. Only the last may click, so the sum goes from 0 to 1.
  await countClicks(game, goOn)
  await tap(goOn, 20)
  await game.page.locator(goOn).evaluate((button: HTMLButtonElement) => Object.assign(button, { disabled: true }))
  await tap(goOn)
  await game.page.locator(goOn).evaluate((button: HTMLButtonElement) => Object.assign(button, { disabled: false }))
  expect((await clicks(game)).clicks).toBe(0)
  await tap(goOn)
  await game.page.waitForSelector('#pause', { state: 'hidden' })
  expect((await clicks(game)).clicks).toBe(1)

  await ride(game)
  await tap('.pt-shop')
  await tap('#shop [data-act="close"]')
  await game.page.waitForSelector('#shop', { state: 'hidden' })
})

test('a rider who brakes rings his bell once, and refuses one order after the other', async ({ game }) => {
  await openRider(game)
  const hand = await fingers(game)
  await hand.down(1, ...(await middle(game, '#delivery-brake')))
  // The thumb went down on the brake before the counting began, so the one touch counted there is
  // the second finger's.
  for (const [button, expected] of Object.entries({ '#delivery-bell': 1, '#delivery-brake': 0 })) {
    await countClicks(game, button)
    await tapBeside(game, hand, button)
    expect(await clicks(game)).toEqual({ clicks: expected, touched: 1 })
  }
  await offerMeals(game, [{ id: 'a' }, { id: 'b' }, { id: 'c' }])
  const { place, now } = await aim(game, '[data-act^=offer-skip]')
  // Three presses on one spot, 200 ms apart, each refuse an order. Every press waits for the next
  // card, so none can fall on an order that has already been refused.
  for (const [press, next] of ['[data-act$=":b"]', '[data-act$=":c"]', '.rp-card.idle'].entries()) {
    await hand.tap(place, now + press * 200)
    await game.page.waitForSelector(next)
  }
})

test('two fingers magnify nothing, also where the browser ignores that the page forbids it', async ({ game }) => {
  const { page } = game
  // Takes the ban on magnifying out of the page's head and replaces a condition on the touch
  // callout by one that browsers meet. Only the page's own handling of touches is then left to
  // stop a pinch.
  await page.route(/\?debug$/, async route => {
    const response = await route.fetch()
    const body = (await response.text())
      .replace(/(?:, (?:maximum-scale=1|user-scalable=no)){2}/, '')
      .replace('(-webkit-touch-callout: none)', '(color: red)')
    // If the wording of the page changes, the replacements would silently do nothing. This check
    // keeps the test from passing without having tested anything.
    expect(body).not.toMatch(/maximum-scale|user-scalable|touch-callout/)
    await route.fulfill({ response, body })
  })
  const hand = await fingers(game)
  /** Draws two fingers apart; the answer is how much larger the page has become. */
  const pinch = async () => {
    // The fingers lie above and below y = 280. They start at 260 and 300, 40 px apart, and end at
    // 160 and 400, 240 px apart: a page that gave way would grow visibly.
    const put = (finger: number, apart: number) => [finger, 160, 280 + (finger === 1 ? -apart : apart)] as const
    for (const finger of [1, 2]) await hand.down(...put(finger, 20))
    for (let apart = 30; apart <= 120; apart += 10) {
      for (const finger of [1, 2]) await hand.move(...put(finger, apart))
    }
    // They rest before they leave, or a list would roll on.
    await page.waitForTimeout(300)
    for (const finger of [1, 2]) await hand.up(finger)
    return page.evaluate(() => visualViewport!.scale)
  }
  await goHome(game)
  expect(await pinch()).toBe(1)
  // Nor is a button pressed on which one of them rests.
  const [x, y] = await middle(game, 'text=出早班')
  await countClicks(game, 'text=出早班')
  // One finger lies beside the button and moves, the other rests on it. The resting one leaves
  // first, and even so its touch may not become a click.
  await hand.down(1, x, y - 100)
  await hand.down(2, x, y)
  await hand.move(1, x + 40, y - 100)
  await page.waitForTimeout(300)
  for (const finger of [2, 1]) await hand.up(finger)
  expect((await clicks(game)).clicks).toBe(0)
  await openApp(game, 'app:level')
  expect(await pinch()).toBe(1)
  // Safari lets each element that scrolls answer for itself.
  expect(await page.locator('.hs-body').evaluate(list => getComputedStyle(list).touchAction)).toBe('pan-x pan-y')
})
