/*
 * Plays the taxi on the map from the first offer through a paid trip to the road book and a
 * reload, and then a start whose map fails to load. The rides are stepped by `driveUntil` inside
 * the page, while menus are pressed as a player would. State read before a step is kept in the
 * test and compared afterwards, since a reload wipes the page.
 */
import { goHome, keepWheel } from './drive'
import { driveUntil, firstOffer, openPlaceBook } from './map-taxi'
import { hear } from './notices'
import { expect, test } from './test'

/**
 * Kept as text because it runs in the page, both by itself and inside a condition of `driveUntil`.
 */
const street = 'VQ.mapWorld.locate(VQ.dbg.sim().world, VQ.dbg.sim().p.z).edge'

test('a new visitor looks at the big map, rides, finds the place in his road book, and goes on there', async ({
  game,
}) => {
  await firstOffer(game)
  const dest = await game.read(vq => vq.dbg.sim().offer.pax.dest)
  await game.press('#ph-card [data-act="nav:sheet"]')
  expect(await game.text('.map-sheet')).toContain(`新订单✕${dest}接驾 0.4 公里`)
  // The clock stands while the sheet is open: it must read the same after the dragging, and move
  // on once the sheet is closed.
  const waited = await game.read(vq => vq.dbg.sim().t)
  const car = () => game.page.locator('.map-sheet .pm-me').boundingBox()
  await game.page.hover('.ms-map')
  const before = (await car())!
  const area = (await game.page.locator('.ms-map').boundingBox())!
  await game.page.mouse.move(area.x + 60, area.y + 60)
  await game.page.mouse.down()
  await game.page.mouse.move(area.x + 100, area.y + 90)
  await game.page.mouse.up()
  // The car's mark follows the map by as much as the mouse went: from 60 to 100 is 40 px.
  await expect.poll(async () => Math.round((await car())!.x - before.x)).toBe(40)
  expect(await game.read(vq => vq.dbg.sim().t)).toBe(waited)
  await game.press('.map-sheet [data-act="close"]')
  await game.until((vq, waited) => vq.dbg.sim().t > waited, waited)

  await game.page.keyboard.press('Enter')
  await driveUntil(game, "sim.order?.stage === 'paid'")
  // The order outlasts its payment for a while, and the road book is reached only without one.
  await driveUntil(game, '!sim.order')
  await openPlaceBook(game)
  const page = await game.read(
    (vq, dest) => vq.taxiMap.bookPlaces('linchuan').find((p: { name: string }) => p.name === dest).page,
    dest,
  )
  await game.press(`[data-act="page:${page}"]`)
  expect(await game.text('.place-book li.got')).toBe(dest)
  await game.page.keyboard.press('Escape')
  await game.page.waitForSelector('.place-book', { state: 'detached' })

  // From a junction or a landmark one goes on where the road was last plain.
  await driveUntil(game, `VQ.map.hop(sim.lastSpot().node, sim.lastSpot().leg).edge.id === ${street}`)
  const edge = await game.page.evaluate(street)
  await game.page.reload()
  await game.press('[data-act="resume"]')
  await game.until(vq => vq.dbg.sim()?.resumed)
  expect(await game.page.evaluate(street)).toBe(edge)
  expect(await game.read(vq => vq.dbg.sim().shift.today.trips)).toBe(1)
})

const refused = test.extend({ expectedErrors: [/ERR_FAILED/] })

refused('a map that does not come costs no day, and is fetched at the next try', async ({ game }) => {
  await game.page.route(/map\.package/, route => route.abort())
  await goHome(game)
  await game.press('text=出早班')
  await hear(game, '地图加载失败，请重试')
  await game.page.unroute(/map\.package/)
  await game.press('[data-act="resume"]')
  await game.press('text=知道了，出车！')
  await keepWheel(game)
  // The day counts once, for the start that succeeded; the failed try before it added none.
  expect(await game.read(({ dbg }) => [dbg.sim().mapTaxi, dbg.sim().career.days])).toEqual([true, 1])
})
