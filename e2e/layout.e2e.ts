/*
 * Moves wheel, pedals and phone about as a player would and checks where they come to rest.
 * Positions are measured on the screen, even while the page is turned, and compared before and
 * after a placing, a reload and a reset. The second test cuts a drag off by changing the viewport
 * under it.
 */
import { getIn, goHome, keepWheel } from './drive'
import { type Fingers, fingers, restingBox } from './fingers'
import { hear } from './notices'
import type { GamePage } from './page'
import { expect, test } from './test'

async function middleOf(game: GamePage, selector: string): Promise<[number, number]> {
  const { x, y, width, height } = await restingBox(game, selector)
  return [x + width / 2, y + height / 2]
}

/** On the turned page: the player's right is the screen's down, and his down the screen's left. */
async function pull(game: GamePage, hand: Fingers, selector: string, right: number, down: number) {
  const [x, y] = await middleOf(game, selector)
  await hand.down(1, x, y)
  // A pull of 120 to the player's right goes to y + 60 and then y + 120; one of 50 down ends at x
  // - 50.
  for (const share of [0.5, 1]) await hand.move(1, x - down * share, y + right * share)
  await hand.up(1)
}

/** Middles and the wheel's size. */
async function places(game: GamePage): Promise<number[]> {
  const middles = await Promise.all(['#wheel', '#gas', '#phone'].map(id => middleOf(game, id)))
  const size = await game.page.locator('#wheel').evaluate(wheel => (wheel as HTMLElement).offsetWidth)
  // A flat list: x and y of the wheel at 0 and 1, of the accelerator at 2 and 3, of the phone at 4
  // and 5, and the wheel's width at 6. The tests below pick by these indices.
  return [...middles.flat(), size].map(Math.round)
}

test('on a turned page the player places his controls, drives with them, finds them again and resets them', async ({
  game,
}) => {
  const { page } = game
  await page.setViewportSize({ width: 390, height: 844 })
  await game.open('?debug')
  await game.press('#pick >> text=横屏')
  await game.press('text=就这样，出发')
  await getIn(game)
  const hand = await fingers(game)

  // Whoever reloads in the middle of it is asked again.
  await page.reload()
  await game.press('text=继续')
  await page.waitForSelector('#wedit')
  const usual = await places(game)
  // A press without movement changes no size, but brings up the help for this handle.
  await pull(game, hand, '#wh-size', 0, 0)
  expect(await game.text('#wedit .adjust-help')).toBe('按住斜箭头拖动，调整方向盘大小')
  await pull(game, hand, '#wh-box', 120, 0)
  await pull(game, hand, '#wh-size', 15, -15)
  expect(await game.text('#wedit-s')).toMatch(/大小 11\d%/)
  // While the controls are being placed, the game's time stands still at 0 and no .tst is there;
  // it comes once the wheel is kept.
  expect(await game.read(({ dbg }) => [dbg.sim().t, document.querySelectorAll('.tst').length])).toEqual([0, 0])
  await keepWheel(game)
  await page.waitForSelector('.tst')

  await page.waitForSelector('#ph-grip')
  await pull(game, hand, '#ph-grip', -150, -50)
  await game.press('#btn-pause')
  expect(await page.locator('.setting-cards .moved').count()).toBe(1)
  await game.press('[data-act="pedit"]')
  await pull(game, hand, '#ped-grip', -60, 0)
  await page.keyboard.press('Escape')
  await game.press('#pause >> text=继续开车')
  const placed = await places(game)
  // The odd indices are screen y, the player's left and right. The pulls were 120, -60 and -150,
  // so each control must have moved by more than 50.
  for (const i of [1, 3, 5]) expect(Math.abs(placed[i] - usual[i])).toBeGreaterThan(50)

  // A quarter turn about the new hub, and the accelerator where it is now.
  const [[x, y], reach] = [await middleOf(game, '#wheel'), 0.43 * placed[6]]
  // The finger starts at the screen's right, the player's top, and goes down the screen, which is
  // clockwise for both. 0.43 of the width lies just inside the edge at 0.5.
  await hand.down(1, x + reach, y)
  for (const angle of [0.5, 1, Math.PI / 2])
    await hand.move(1, x + reach * Math.cos(angle), y + reach * Math.sin(angle))
  await game.until(() => /rotate\((89|90|91)deg/.test(document.getElementById('wheel')!.style.transform))
  await hand.up(1)
  await hand.down(2, ...(await middleOf(game, '#gas')))
  await game.until(({ dbg }) => dbg.sim().p.v > 0.9)
  await hand.up(2)

  await page.reload()
  await game.press('text=继续')
  await game.until(({ dbg }) => dbg.sim()?.t > 0)
  // Coordinates are rounded, so a difference of 1 px is allowed.
  for (const [i, value] of (await places(game)).entries()) expect(Math.abs(value - placed[i])).toBeLessThanOrEqual(1)

  await game.press('#btn-pause')
  await game.press('[data-act="phreset"]')
  // This button resets the phone alone, hence the look at its two numbers; the wheel and pedals go
  // back with the reset of the whole layout.
  expect((await places(game)).slice(4, 6)).toEqual(usual.slice(4, 6))
  await game.press('[data-act="layout-reset"]')
  await game.press('[data-confirm=accept]')
  await hear(game, '当前 UI 布局已重置')
  expect(await places(game)).toEqual(usual)
})

test('a drag by mouse that a turn of the phone cuts off is kept, in the layout in which it began', async ({ game }) => {
  const { page } = game
  await goHome(game)
  await getIn(game)
  const [x, y] = await middleOf(game, '#wh-grip')
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x, y - 40)
  await game.read(({ dbg }) => void Object.assign(dbg.data().career, { land: true }))
  await page.setViewportSize({ width: 568, height: 320 })
  await page.waitForSelector('#app.land')
  // The finger moves on after the turn. A single stored key shows that this part made no second
  // entry for the new layout.
  await page.mouse.move(x, y - 80)
  await page.mouse.up()
  expect(await game.read(({ dbg }) => Object.keys(dbg.data().career.whPos))).toEqual(['Pl'])
  expect([await page.locator('#wedit').isVisible(), await page.locator('#pause').isVisible()]).toEqual([true, false])
})
