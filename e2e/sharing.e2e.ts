// A friend's challenge on the usual page, and notes and the leaderboard on the stand-ins of the hosts that have them.
import { driveOff, goHome } from './drive'
import { pageOf } from './edition'
import { openFamilyHome, pressAtHome } from './family'
import { hear } from './notices'
import { bringHome, lastNote } from './sharing'
import { expect, test } from './test'

/**
 * The JSON has to be URL-encoded, as its braces and quotes would not survive in a query. Its 120
 * and its 4 come back in the garage as ¥120 and 4 单, and the 120 again as the target on the phone.
 */
const LINK = `?debug&miniToolSnapshotInfo=${encodeURIComponent('{"k":"vq1","n":120,"t":4,"s":4.5,"d":3}')}`

test('a challenge in a link stays until it is beaten, and nothing else of sharing is to be seen', async ({ game }) => {
  await game.open(LINK)
  await hear(game, '收到一条评论区的挑战！')
  // Goes on only once the save has answered with something truthy, so that the challenge is
  // written down before the way home begins.
  await game.until(vq => vq.dbg.save())
  await goHome(game)
  expect(await game.text('#garage')).toMatch(/¥120.*4 单/s)
  await driveOff(game)
  await game.page.waitForSelector('#phone >> text=挑战目标 ¥120', { state: 'attached' })
  await bringHome(game, 150)
  // 150 brought home against 120 in the link leaves the ¥30 of this text.
  await game.page.waitForSelector('text=挑战成功！比对方多赚 ¥30')
  expect(await game.page.locator('.share-button, .follow-author, .rank-line').count()).toBe(0)
  // Beating the challenge sets it back to null. The second entry asks for the key itself: on the
  // usual page the career must not even have a place for the leaderboard.
  expect(await game.read(({ dbg }) => [dbg.data().challenge, 'cityKing' in dbg.data().career])).toEqual([null, false])
})

test('nembla posts the day with a photo of the game, and pays for the first note about the family', async ({
  game,
}) => {
  await goHome(game, await pageOf({ CHANNEL: 'nembla' }))
  await driveOff(game)
  await bringHome(game, 150)
  // What a photo borrows from the renderer and has to give back. Whose world is shown is compared
  // inside the page, because object identity is lost on the way to the test.
  const view = () =>
    game.read(({ dbg }) => {
      const { W, H, D, cv, cam, tempShot, noWalkers, world } = dbg.renderer()
      return [W, H, D, cv.width, cam.aspect, tempShot, noWalkers, world === dbg.demo().world]
    })
  // Without this wait `before` could still describe the street of the shift, and the comparisons
  // below would fail for a reason that has nothing to do with photos.
  await game.until(({ dbg }) => dbg.renderer().world === dbg.demo().world)
  const before = await view()
  await game.press('#summary [data-act="note"]')
  const note = await lastNote(game, 1)
  expect(note).toMatchObject({ title: expect.stringContaining('今日称号'), size: [720, 1214] })
  // The drawn street has a few flat colours.
  expect(note.colours).toBeGreaterThan(150)
  await expect.poll(view).toEqual(before)
  const borrowed = await game.read(({ dbg, pictures }) => {
    const [renderer, demo] = [dbg.renderer(), dbg.demo()]
    const card = pictures.cardShot(renderer, demo, 120, 90, { hour: 12, king: true, skyTop: 20 })
    // This scene has nothing but a place, too little to draw. The poster then has to come back as
    // null instead of throwing, and the renderer must still be given back, which the second poll
    // of `view` proves.
    const broken = pictures.posterShot(renderer, { p: demo.p }, 120, 90, { hz: 45, f: 80 })
    // The hour and the king lent to the card must be gone from the demo: `king` is null again, and
    // `hour` is not even left as a key of its own.
    return [
      card.width,
      broken,
      demo.king,
      Object.hasOwn(demo, 'hour'),
      pictures.shot(renderer).width === renderer.cv.width,
    ]
  })
  expect(borrowed).toEqual([120, null, null, false, true])
  await expect.poll(view).toEqual(before)

  await game.press('#summary [data-act="follow"]')
  await game.page.waitForSelector('.follow-author', { state: 'detached' })
  await game.press('#summary >> text=回车库')
  await openFamilyHome(game)
  for (const action of ['pick:kid', 'born']) await pressAtHome(game, action)
  await pressAtHome(game, 'famshare')
  expect((await lastNote(game, 2)).text).toContain('闺女朵朵')
  // 150 from the shift and 888 for the family note. The equality is exact, so the note about the
  // day, posted earlier, must have paid nothing.
  await game.until(({ dbg }) => dbg.data().career.cash === 150 + 888)
})

test('pimbo shows the rank of a receipt, and the boards', async ({ game }) => {
  await goHome(game, await pageOf({ CHANNEL: 'pimbo' }))
  await driveOff(game)
  await bringHome(game, 4500)
  expect(await game.text('.rank-row')).toMatch(/本周养家榜 第 \d 名再多赚/)
  await game.press('.rank-line [data-act="cityking"]')
  expect(await game.text('.ck-board .me')).toContain('¥4500.0')
  await game.press('[data-act="ck-tab:bus"]')
  // The only shift was in the taxi, so the bus board has no result of the player's own to show.
  await game.page.waitForSelector('.ck-mine >> text=还没有成绩')
  await game.press('.ck-sheet >> text=完成')
  await game.press('#summary >> text=回车库')
  expect(await game.text('#garage .city-king')).toMatch(/本周养家 第 \d 名/)
})
