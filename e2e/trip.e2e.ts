/*
 * Plays whole road trips in the browser, from the start sheet over the drive and the phone to the
 * receipt. Presses on the page do what a player would, while calls into `dbg` save, look into the
 * running trip or end it. The helpers of `trip.ts` cover the stretches that tests share, and the
 * `game` fixture fails a test afterwards for page errors that it did not expect.
 */
import { openApp } from './apps'
import { goHome, keepWheel } from './drive'
import { expect, test } from './test'
import { depart, endInPause, openTrip, travel } from './trip'

test('a trip from its ticket to its receipt, with a reload on the motorway', async ({ game }) => {
  const { page } = game
  await depart(game, 'weather:drizzle', 'traffic:empty')
  await page.waitForSelector('#phone .tk-paper')
  await game.press('#btn-phone')
  await page.waitForSelector('#phone', { state: 'hidden' })

  // A long press picks the icon up.
  const icon = (await page.locator('#btn-phone').boundingBox())!
  await page.mouse.move(icon.x + 24, icon.y + 24)
  await page.mouse.down()
  await page.waitForSelector('#btn-phone.on')
  await page.mouse.move(icon.x - 60, icon.y + 24)
  await page.mouse.up()
  // The pointer went 84 px to the left, from 24 inside the icon to 60 beyond its edge; more than
  // 40 is enough, so the icon need not stop exactly under it.
  expect((await page.locator('#btn-phone').boundingBox())!.x).toBeLessThan(icon.x - 40)
  await game.press('#btn-phone')
  await page.waitForSelector('#phone .tk-paper')

  // The ticket flies off as the paper that it was, although it has left the phone and its styles.
  await page.evaluate(() => {
    // The observer has to be in place before the drive, as the flight may be over by the time
    // anyone looks. What it saw stays in `data-flown`, where the test can wait for it later.
    const phone = document.getElementById('phone')!
    new MutationObserver(() => {
      const flight = document.querySelector('.ticket-flight')
      if (flight) phone.dataset.flown = getComputedStyle(flight).backgroundImage
    }).observe(phone.parentElement!, { childList: true })
  })
  await travel(game, 'city:haizhou', 'sim.limit() > 200')
  await page.waitForSelector('#phone .tk-paper', { state: 'detached' })
  await page.waitForSelector('#phone[data-flown*="gradient"]')
  await game.press('#btn-pause')
  // Opening the page anew drops the running trip, so the resume button depends on this save.
  await game.read(vq => vq.dbg.save())
  await game.open('?debug')
  await game.press('#garage [data-act="resume"]')
  // `sim()` yields nothing until the trip has resumed, hence the waiting. The trip then stands in
  // a city, not on the road where it was saved.
  expect(await game.until(vq => vq.dbg.sim()?.locate())).toEqual({ k: 'city', city: 'linchuan' })

  await endInPause(game)
  // The test drives no further after the reload, so this toll belongs to the stretch before it.
  expect(await game.text('.slip-costs')).toMatch(/过路费\s*−¥9/)
  await game.press('text=再出发')
  expect(await game.text('.trip-sum')).toContain('钱不够')
})

test('the first trip of a new game has its phone out, though that of the old game had put it away', async ({
  game,
}) => {
  const { page } = game
  await depart(game)
  await game.press('#btn-phone')
  await page.waitForSelector('#phone', { state: 'hidden' })
  await game.press('#btn-pause')
  await game.press('#pause >> text=回首页')
  await game.press('.game-confirm .primary')
  await openApp(game, 'app:settings')
  await game.press('[data-act="reset-game"]')
  // Two dialogs follow each other with the same button; their texts keep the second press from
  // landing on the first dialog.
  await game.press('.game-confirm:has-text("确定要重置吗") .primary')
  await game.press('.game-confirm:has-text("再确认一次") .primary')
  await game.press('#pick >> text=横屏')
  await game.press('text=就这样，出发')
  await game.press('#garage [data-act="trip"]')
  await game.press('#trip-start [data-act="start"]')
  // What `depart` does after its start press, done by hand because the new game has already led to
  // the garage.
  await keepWheel(game)
  await page.waitForSelector('#phone .tk-paper')
})

test('the choice outlasts a visit to the garage', async ({ game }) => {
  await openTrip(game)
  await game.press('[data-act="weather:snow"]')
  await game.press('text=换车 ›')
  await game.press('.hs-head [data-act="app-close"]')
  await game.page.waitForSelector('[data-act="weather:snow"][aria-checked="true"]')
})

test('a test drive begins by the address, and leaves nothing behind', async ({ game }) => {
  await goHome(game)
  await game.read(vq => vq.dbg.save())
  await game.open('?debug&trip&weather=snow')
  await game.until(vq => vq.dbg.sim()?.weatherState.snow === 1)
  await game.read(vq => vq.dbg.tripEnd())
  await game.until(vq => !vq.dbg.sim())
  // `in` asks for the key itself, so even a `trip` left behind as undefined would fail.
  expect(await game.read(vq => [vq.dbg.data().shift, 'trip' in vq.dbg.data().career])).toEqual([null, false])
})
