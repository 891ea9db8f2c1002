/*
 * Plays the driver's phone in a browser and checks what is drawn and what a finger, wheel or key
 * does to it. One group of tests drives off with the shared helpers and then sets fields of the
 * simulation through dbg, so that the wanted moment comes at once. Another opens tools/stage.html,
 * whose figures show ready moments, and measures those. Callbacks handed to game.read and evaluate
 * run in the page, so a value of the test has to be passed in as an argument. Where a test changes
 * sim by hand, dbg.phone() draws the phone again.
 */
import { awaitOffer, driveOff, goHome, ride } from './drive'
import { fingers, restingBox, slideAlong } from './fingers'
import { hear } from './notices'
import { type GamePage, LANDSCAPE, PORTRAIT } from './page'
import { expect, test } from './test'
import { depart } from './trip'

/** Ends a ride whose bill has more rows than an upright phone. */
async function showLongBill(game: GamePage) {
  await game.page.setViewportSize(PORTRAIT)
  await goHome(game)
  await driveOff(game)
  await ride(game)
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    // The extras are put on the order before endTrip, so that they are there when the trip is
    // closed and the bill is shown.
    Object.assign(sim.order, { big: true, surge: 1.5, rain: 1.2, stage: 'arrive' })
    sim.endTrip()
  })
  await game.page.waitForSelector('.pb')
}

test('a refused button says why, and an order is taken by one slide, however often the phone is drawn meanwhile', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    sim.offer = null
    sim.rideState.offerIn = 900
    const near = { ahead: [], here: null }
    sim.energyView = () => ({ enabled: true, kind: 'ev', percent: 50, rangeKm: 90, near, trip: { paused: true } })
    dbg.phone()
  })
  // With force the tap skips Playwright's checks that a button can be used, so it reaches a button
  // that is shown as refused.
  await game.page.locator('.pc-halt').tap({ force: true })
  await hear(game, '正在补能，补能结束后才能接新单')
  expect(await game.read(({ dbg }) => dbg.sim().halt)).toBe(false)

  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    // The inherited accept is kept before it is covered by a counting one, which calls it with sim
    // as its this. An order taken twice would leave accepted at 2, and the last part of the test
    // would fail.
    const { accept } = sim
    delete sim.energyView
    Object.assign(sim, {
      offer: { ...sim.makeOffer(), ttl: 900 },
      accepted: 0,
      accept() {
        sim.accepted++
        accept.call(sim)
      },
    })
    dbg.phone()
  })
  const bar = await restingBox(game, '#ph-slide')
  const y = bar.y + bar.height / 2
  const hand = await fingers(game)
  // The finger stays down at the middle of the bar while the phone is drawn ten times and ttl
  // falls from 900 to 890. A drawing that put a new slide in place of the held one would lose the
  // drag.
  await hand.down(1, bar.x + 15, y)
  await hand.move(1, bar.x + bar.width / 2, y)
  await game.read(({ dbg }) => {
    for (let i = 0; i < 10; i++) {
      dbg.sim().offer.ttl--
      dbg.phone()
    }
  })
  // A digit must follow the bracket, so a knob without a style, or one pushed to the left, does
  // not pass.
  expect(await game.page.locator('#ph-slide .slide-knob').getAttribute('style')).toMatch(/translateX\(\d/)
  await hand.move(1, bar.x + bar.width, y)
  await hand.up(1)
  await game.until(({ dbg }) => dbg.sim().order?.stage === 'pickup')
  expect(await game.read(({ dbg }) => dbg.sim().accepted)).toBe(1)
  expect(await game.text('#ph-top')).toMatch(/米|公里/)
})

test('who has read a long bill to its end and back asks for his money, and takes the next order', async ({ game }) => {
  await showLongBill(game)
  const { x, y, height } = await restingBox(game, '.pb .ph-part')
  const hand = await fingers(game)
  // The first drag goes up, from 0.8 of the height over 0.5 to 0.1, and brings the end of the bill
  // into view; the second goes down from 0.2 over 0.5 to 0.9, back to its start. The stop halfway
  // makes it a movement in steps, not one jump.
  for (const [from, to] of [
    [0.8, 0.1],
    [0.2, 0.9],
  ]) {
    await hand.down(1, x + 20, y + from * height)
    for (const share of [0.5, to]) await hand.move(1, x + 20, y + share * height)
    await hand.up(1)
  }
  await slideAlong(game, '#ph-slide')
  // This holds too when there is no order any more, since undefined is not 'bill'.
  await game.until(({ dbg }) => dbg.sim().order?.stage !== 'bill')
  await awaitOffer(game)
  await slideAlong(game, '#ph-slide')
  await game.until(({ dbg }) => dbg.sim().order?.stage === 'pickup')
})

test('who turns the screen with a scrolled card finds every row in its place, there and back', async ({ game }) => {
  await showLongBill(game)
  /** Where the rows stand once the card is scrolled as far as it goes. */
  const scroll = (deltaY: number) =>
    game.read(({ dbg }, deltaY) => {
      dbg.phFit()
      // The list begins with the card itself and goes on with its rows, so a card of another size
      // is noticed as well. Rounding keeps fractions of a pixel from counting as a difference.
      const card = document.querySelector('#ph-card')!
      card.dispatchEvent(new WheelEvent('wheel', { deltaY, bubbles: true, cancelable: true }))
      const places = [card, ...card.querySelectorAll('.pb, .pb-r')].map(part => part.getBoundingClientRect())
      return places.map(({ x, y, width, height }) => [x, y, width, height].map(Math.round))
    }, deltaY)
  const seen: unknown[] = []
  // The rounds see the phone upright, lying, upright and lying again, and wait for the class
  // first, as the turn may not be done when the press returns. In the end the looks 3 and 4 are
  // compared with 1 and 2.
  for (const small of [false, true, false, true]) {
    await game.until((_, small) => document.querySelector('#phone')!.classList.contains('mini') === small, small)
    seen.push(await scroll(-999))
    // Going to the far end must move something, or equal places would prove nothing. It also
    // leaves the card scrolled down when the screen is turned.
    expect(await scroll(999)).not.toEqual(seen.at(-1))
    await game.press('#btn-rot')
  }
  expect(seen.slice(2)).toEqual(seen.slice(0, 2))
})

test('whatever is scrolled on whichever card, the slide stays the one that is listened to', async ({ game }) => {
  for (const size of ['390x844', '844x390']) {
    // Two addresses that differ only after the # are one document to the browser, which would not
    // load it again for the second size. The stop at the address without ?phone forces a fresh
    // load.
    await game.open('tools/stage.html')
    await game.open(`tools/stage.html?phone#${size}`)
    await game.page.waitForSelector('[data-ready]', { state: 'attached' })
    const lost = await game.page.locator('figure:has(#ph-slide)').evaluateAll(figures => {
      // The slide is looked up once, before the scrolling: if a redraw replaces it, the old
      // element is no longer connected, and a finger on it would be lost. The card is looked up
      // anew for each wheel event, because it may be replaced itself. The steps go a little way
      // and then far beyond the end, in both directions.
      const losesIt = (figure: Element) => {
        const slide = figure.querySelector('#ph-slide')!
        for (const deltaY of [30, 999, -30, -999]) {
          figure.querySelector('#ph-card')!.dispatchEvent(new WheelEvent('wheel', { deltaY, bubbles: true }))
        }
        return !slide.isConnected
      }
      // Captions are returned instead of a count, so that a failure names the figures concerned.
      return figures.filter(losesIt).map(figure => figure.querySelector('figcaption')!.textContent)
    })
    expect(lost).toEqual([])
  }
})

test('a question is read from its start; then the card stands where it stood, unless the player has scrolled', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  await ride(game)
  // Too low for all of its rows, as it is with many notices.
  await game.page.addStyleTag({ content: '#ph-card { max-height: 90px }' })
  const look = (isScrolled: boolean) =>
    game.read(async ({ dbg }, isScrolled) => {
      const sim = dbg.sim()
      // The card is a function because a drawing may replace the element; a kept one could be
      // stale.
      const card = () => document.querySelector('#ph-card')!.firstElementChild!
      const shown = async () => {
        dbg.phone()
        // The card is measured in the frame after it was drawn.
        for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
        return card().scrollTop
      }
      const scroll = (deltaY: number) =>
        card().dispatchEvent(new WheelEvent('wheel', { deltaY, bubbles: true, cancelable: true }))
      sim.order.chatQ = null
      await shown()
      // Going far up and then down by 9 gives a scrollTop of 9 wherever the card stood, so the
      // second look starts like the first.
      scroll(-999)
      scroll(9)
      const before = await shown()
      sim.ask(sim.order, { q: '师傅，您开车这么久，最怕什么？', a: Array(3).fill(['怕乘客睡过站', 0, 0, '']) })
      const asked = await shown()
      // The question stands at 0, so this scroll brings the card to 5. After the answer it must
      // stay there, while without the scroll it returns to the 9 from before the question.
      if (isScrolled) scroll(5)
      sim.chatAnswer(0)
      return [before, asked, await shown()]
    }, isScrolled)
  expect(await look(false)).toEqual([9, 0, 9])
  expect(await look(true)).toEqual([9, 0, 5])
  expect(await game.page.locator('.pt-meter').isVisible()).toBe(true)
})

test('a scrolled card begins at its top again once a trip leads somewhere, and where it may end', async ({ game }) => {
  await game.page.setViewportSize(LANDSCAPE)
  await depart(game)
  await game.press('#phone >> text=好的')
  await game.page.waitForSelector('#phone .tk-paper', { state: 'detached' })
  const places = await game.read(async ({ dbg }) => {
    const sim = dbg.sim()
    const card = () => document.querySelector('#ph-card')!.firstElementChild!
    /** Where a card that is scrolled on stands then, and after a change. */
    const after = async (change: () => void) => {
      card().dispatchEvent(new WheelEvent('wheel', { deltaY: 9, bubbles: true, cancelable: true }))
      const before = card().scrollTop
      change()
      dbg.phone()
      for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame)
      return [before, card().scrollTop]
    }
    return [
      await after(() => {}),
      await after(() => sim.navTo(sim.suggest.id)),
      await after(() => Object.defineProperty(sim, 'endOffer', { value: { kind: 'spot', name: '云湖观景台' } })),
    ]
  })
  expect(places).toEqual([
    [9, 9],
    [18, 0],
    [9, 0],
  ])
})

test('the map of an offer makes way for where and how far the ride goes', async ({ game }) => {
  await game.open('tools/stage.html?phone#390x844')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const look = (moment: string) =>
    game.page.locator('figure', { hasText: moment }).evaluate(figure => {
      // A part that is not in the figure gives undefined, which is how a missing map is told from
      // a drawn one.
      const edge = (part: string) => figure.querySelector(part)?.getBoundingClientRect()
      const isWhole = edge('.po-all')!.bottom < edge('.po-money')!.top
      return { isWhole, hasMap: Boolean(edge('.po-map')) }
    })
  expect(await look('the first order of a morning')).toEqual({ isWhole: true, hasMap: false })
  expect(await look('an order on the map')).toEqual({ isWhole: true, hasMap: true })
})

test('on a low phone a long question leaves room for all of its answers', async ({ game }) => {
  await game.open('tools/stage.html?phone#667x375')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const hidden = await game.page
    .locator('.pq')
    .evaluateAll(cards => cards.map(card => card.scrollHeight - card.clientHeight))
  // Without cards Math.max would give -Infinity and the next check would pass, so their number is
  // checked first. That check allows one pixel, as both heights are rounded.
  expect(hidden.length).toBeGreaterThan(2)
  expect(Math.max(...hidden)).toBeLessThan(2)
})

test('on a low phone what can be done at or about a station is seen whole, below the way', async ({ game }) => {
  await game.open('tools/stage.html?phone#667x375')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  // Looks at two points on the middle line, 3 pixels inside the upper and lower edge: a part from
  // 100 to 140 is probed at 103 and 137. If something else lies there the part is covered or cut
  // off. The figure must be scrolled into view first, since elementFromPoint finds nothing outside
  // the window.
  const isWhole = async (moment: string, part: string) => {
    const figure = game.page.locator('figure', { hasText: moment })
    await figure.scrollIntoViewIfNeeded()
    return figure.locator(part).evaluateAll(([it]) => {
      const { left, width, top, bottom } = it.getBoundingClientRect()
      return [top + 3, bottom - 3].every(y => it.contains(document.elementFromPoint(left + width / 2, y)))
    })
  }
  expect(await isWhole('stations on the way', '.pn-distance')).toBe(true)
  expect(await isWhole('stations on the way', '.en-station button')).toBe(true)
  expect(await isWhole('a view at the pump', '.ph-pinned button')).toBe(true)

  // Below a long way there is room for this button alone: who scrolls reads the rest.
  const truck = 'a truck with little fuel'
  expect(await isWhole(truck, '.ph-pinned button')).toBe(true)
  await game.page.locator('figure', { hasText: truck }).locator('#ph-card').dispatchEvent('wheel', { deltaY: 999 })
  expect(await isWhole(truck, '.fp-due')).toBe(true)
})

test('under the ticket of a road trip nothing can be pressed but the ticket', async ({ game }) => {
  await game.open('tools/stage.html?phone')
  await game.page.waitForSelector('[data-ready]', { state: 'attached' })
  const phone = game.page.locator('figure', { hasText: 'the ticket' }).first()
  await phone.scrollIntoViewIfNeeded()
  const hits = await phone.evaluate(figure =>
    [...figure.querySelectorAll('button')].map(button => {
      const { x, y, width, height } = button.getBoundingClientRect()
      const hit = document.elementFromPoint(x + width / 2, y + height / 2)
      return [button.dataset.act, hit === button, Boolean(button.closest('[inert]'))]
    }),
  )
  expect(hits.filter(([, isHit]) => isHit)).toEqual([['trip:ticket-ok', true, false]])
  // At least one button has to lie under the ticket, or the check above would say little.
  expect(hits.filter(([, , isCovered]) => isCovered).length).toBeGreaterThan(0)
})

test('after a click on the phone Space brakes, and does not press the button again', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    sim.offer = null
    sim.rideState.offerIn = 900
  })
  await game.page.locator('.pc-halt').click()
  await game.until(({ dbg }) => dbg.sim().halt)
  await game.page.keyboard.press('Space')
  // The click must not leave the focus on the button, because Space would then press it and set
  // halt back to false.
  expect(await game.read(({ dbg }) => [dbg.sim().halt, document.activeElement === document.body])).toEqual([true, true])
  // Focus given on purpose, as by the Tab key, still lets Space press the button, so halt goes
  // off.
  await game.page.locator('.pc-halt').focus()
  await game.page.keyboard.press('Space')
  expect(await game.read(({ dbg }) => dbg.sim().halt)).toBe(false)
})

test('the map on the phone has a layer of its own, and nothing around it gets one', async ({ game }) => {
  const browser = await game.page.context().newCDPSession(game.page)
  let layers: { drawsContent: boolean; backendNodeId?: number }[] = []
  // The browser may send the event without a list; the last known one is kept then.
  browser.on('LayerTree.layerTreeDidChange', changed => {
    layers = changed.layers ?? layers
  })
  const inPhone = async () => {
    const names = layers.map(async ({ drawsContent, backendNodeId }) => {
      if (!drawsContent || !backendNodeId) return ''
      const { object } = await browser.send('DOM.resolveNode', { backendNodeId })
      // Names the element of a layer if it is in the phone, and gives an empty string otherwise,
      // which is filtered out. The node may be no element and have no closest, hence the optional
      // call.
      const functionDeclaration = 'function () { return this.closest?.("#phone") ? this.id || this.className : "" }'
      const { result } = await browser.send('Runtime.callFunctionOn', {
        objectId: object.objectId,
        functionDeclaration,
      })
      return result.value
    })
    return (await Promise.all(names)).filter(Boolean)
  }
  await goHome(game)
  await driveOff(game)
  await ride(game)
  await game.page.waitForSelector('#ph-map:not(.hidden)')
  // The listener is in place before the layer tree is switched on, so the first list is not
  // missed. Lists arrive in their own time, which is why the names are polled.
  await browser.send('DOM.enable')
  await browser.send('LayerTree.enable')
  await expect.poll(inPhone).toEqual(['pm-view'])
})
