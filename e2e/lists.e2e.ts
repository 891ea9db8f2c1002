// On an upright phone whose rotation is locked the game turns its own page. What is up and down for the player is sideways
// for the browser, and a swipe that no list takes would lead it back to the page before the game.
import { openApp, pressAction } from './apps'
import { openVeteran, start, underWay } from './careers'
import { fingers } from './fingers'
import type { GamePage } from './page'
import { expect, test } from './test'

interface List {
  list: string
  /** Where the finger comes down, if not anywhere on the list. */
  on?: string
  /** The way there from the list before. */
  open?(game: GamePage): Promise<unknown>
}

const LISTS: List[] = [
  { list: '#garage' },
  // The home screen below it could still scroll.
  { list: '#garage .hs-body', open: game => openApp(game, 'app:titles') },
  {
    list: '#home',
    async open(game) {
      for (const action of ['app-close', 'home', 'home-tab:wish']) await pressAction(game, action)
    },
  },
  {
    list: '.rp-scroll',
    async open(game) {
      await pressAction(game, 'close')
      await start(game, 'delivery')
      await underWay(game)
      await game.read(({ dbg }) => {
        const { fam } = dbg.data().career
        fam.deliveryLog = fam.log
      })
      await pressAction(game, 'page:family')
    },
  },
  { list: '.pause-rows', open: game => game.press('#delivery-btn-pause') },
  { list: '.sound-body', on: '.sound-volumes span', open: game => game.press('text=调节音量') },
]

test('on a turned page every list follows the finger to its end, and who swipes on stays in the game', async ({
  game,
}) => {
  const { page } = game
  await game.open('tools/stage.html')
  await openVeteran(game)
  await pressAction(game, 'rotate')
  await page.evaluate(() => {
    const seen = { left: 0 }
    addEventListener('touchstart', () => {
      seen.left = 0
    })
    addEventListener('touchmove', ({ defaultPrevented }) => {
      if (!defaultPrevented) seen.left++
    })
    Object.assign(window, { seen })
  })
  const hand = await fingers(game)
  /** The player's finger goes up, from here to the screen's edge. */
  const draw = async (x: number, y: number) => {
    const way = page.viewportSize()!.width - 5 - x
    await hand.down(1, x, y)
    for (let step = 1; step <= 6; step++) await hand.move(1, x + (way * step) / 6, y)
    // It rests before it leaves, or the list would roll on.
    await page.waitForTimeout(300)
    await hand.up(1)
  }
  /** It leaves while it still moves. */
  const flick = async (finger: number, x: number, way: number) => {
    await hand.down(finger, x, 250)
    for (let step = 1; step <= 4; step++) await hand.move(finger, x + (way * step) / 4, 250)
    await hand.up(finger)
  }
  /** How many movements of a swipe were left to the browser. */
  const swipe = async (on: string) => {
    const { x, y, width, height } = (await page.locator(on).first().boundingBox())!
    await draw(x + width / 4, y + height / 2)
    return page.evaluate<number>('seen.left')
  }

  // What lies beside a list that still rolls answers at once.
  await openApp(game, 'app:titles')
  await flick(1, 100, 120)
  await pressAction(game, 'app-close')
  await page.waitForSelector('.hs-body', { state: 'detached' })

  for (const { list, on = list, open } of LISTS) {
    await open?.(game)
    const place = page.locator(list).first()
    const rest = () => place.evaluate(it => Math.round(it.scrollHeight - it.clientHeight - it.scrollTop))
    await place.evaluate(it => it.scrollTo(0, it.scrollHeight - it.clientHeight - 30))
    expect(await rest(), list).toBe(30)
    await swipe(on)
    expect.soft(await rest(), `${list} follows to its end`).toBe(0)
    expect.soft(await swipe(on), `beyond the end of ${list}`).toBe(0)
  }

  // A slow finger goes by less than a pixel at a time.
  const volumes = page.locator('.sound-body')
  const top = () => volumes.evaluate(it => it.scrollTop)
  const before = await top()
  const row = await page.evaluateHandle(() => document.elementFromPoint(200, 250)!)
  await hand.down(1, 200, 250)
  for (let step = 1; step <= 90; step++) await hand.move(1, 200 - step / 3, 250)
  const after = await top()
  expect.soft(before - after).toBeGreaterThan(20)

  // Nobody hears it leave when its row has been drawn anew meanwhile. The next one scrolls all the same.
  await row.evaluate(it => it.replaceWith(it.cloneNode(true)))
  await hand.up(1)
  await flick(2, 200, -60)
  expect.soft(after - (await top())).toBeGreaterThan(20)

  // While a list still rolls, the browser asks nobody.
  await page.evaluate(() => addEventListener('touchmove', event => event.stopImmediatePropagation(), true))
  await draw(5, 250)
  await page.waitForTimeout(1000)
  expect(page.url()).toContain('?debug')
})
