/*
 * Drives the touch controls with several fingers at once and reads the result from the running
 * simulation or from the page. The tests press with finger 1, while `circle` turns the wheel with
 * finger 2 and leaves it down until `up(2)`. Places are looked up on the screen before a finger
 * goes down, so they hold only as long as the layout stays. Two tests wait a moment after the last
 * lift, because a click that a touch causes can arrive late.
 */
import { driveOff, goHome } from './drive'
import { circle, fingers, place } from './fingers'
import { type GamePage, LANDSCAPE } from './page'
import { expect, test } from './test'

/**
 * Gives 1 while the pedal is held and 0 otherwise.
 */
const held = ({ page }: GamePage, pedal: string) => page.locator(`#${pedal}.on`).count()

test('one finger turns the wheel while another gives gas, on an upright screen and on one that the page has turned', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  const hand = await fingers(game)
  for (const land of [false, true]) {
    if (land) {
      await game.press('#btn-rot')
      await game.page.waitForSelector('#app.land')
    }
    // The pedal is looked up again in both rounds, since turning the page moves it.
    await hand.down(1, ...((await place(game, '#gas')).slice(0, 2) as [number, number]))
    await circle(game, hand, 0, 210)
    // Both values in one condition: a finger that cancelled the other would leave one of them near
    // zero.
    await game.until(vq => vq.dbg.sim().p.steer > 0.3 && vq.dbg.sim().p.thr > 0.3)
    // The wheel is let go first, which must not release the pedal under the other finger.
    await hand.up(2)
    expect(await held(game, 'gas')).toBe(1)
    await hand.up(1)
    expect(await held(game, 'gas')).toBe(0)
  }
})

test('a pause takes every control out of the hands, and lifting them presses nothing in its menu', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  const hand = await fingers(game)
  const [x, y] = await place(game, '#gas')
  await hand.down(1, x, y)
  await circle(game, hand, 0, 90)
  // The key is a third hold on the throttle, and the test never releases it, so the pause itself
  // has to end it.
  await game.page.keyboard.down('ArrowUp')
  await game.page.keyboard.press('Escape')
  await game.page.waitForSelector('#pause:visible')
  expect(await held(game, 'gas')).toBe(0)
  await hand.up(2)
  await hand.up(1)
  // Gives a late click time to reach a button of the menu that now lies under the fingers.
  await game.page.waitForTimeout(300)
  expect(await game.page.locator('#pause').isVisible()).toBe(true)

  await game.page.keyboard.press('Escape')
  const t = await game.read(vq => vq.dbg.sim().t)
  // Half a second of simulated time shows that the drive goes on, and lets the throttle fall
  // before it is read.
  await game.until((vq, t) => vq.dbg.sim().t > t + 0.5, t)
  expect(await game.read(vq => vq.dbg.sim().p.thr)).toBeLessThan(0.1)
  await game.until(vq => Math.abs(vq.dbg.sim().p.steer) < 0.1)
})

test('the stalk signals by how far it is pushed, a long press switches the high beam, a short one honks', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  const hand = await fingers(game)
  const [x, y] = await place(game, '#blinker')
  // Joins the signal's side and its kind, as in "1 short" while `blinkFlash` still runs or "1
  // latched" once it does not.
  const signal = () =>
    game.read(vq => [vq.dbg.sim().blink, vq.dbg.sim().blinkFlash > 0 ? 'short' : 'latched'].join(' '))

  await hand.down(1, x, y)
  await hand.move(1, x, y - 12)
  expect(await signal()).toBe('1 short')
  // The same finger pushes on without lifting: 12 pixels give a short signal, 30 latch it.
  await hand.move(1, x, y - 30)
  expect(await signal()).toBe('1 latched')
  await hand.up(1)
  await hand.down(1, x, y)
  // Pushing the other way by 12 pixels clears the latched signal; it does not start the opposite
  // one.
  await hand.move(1, x, y + 12)
  expect(await signal()).toBe('0 latched')
  await hand.up(1)

  const [lampX, lampY] = await place(game, '#lamps')
  await hand.down(1, lampX, lampY)
  // The finger stays down until the high beam is on, so the length of the press follows the game
  // and no fixed time.
  await game.until(vq => vq.dbg.sim().hi)
  await hand.up(1)
  // A `flashT` of 0 tells that lifting the finger did not count as a short press on top.
  expect(await game.read(vq => [vq.dbg.sim().hi, vq.dbg.sim().flashT])).toEqual([true, 0])

  // Also when the page is too busy to hear at once that the finger has left.
  const honks = () => game.read(vq => vq.dbg.sim().signalState.honkedT > 0)
  const hub = await place(game, '#wheel')
  for (let presses = 0; presses < 8 && !(await honks()); presses++) {
    await hand.down(1, hub[0], hub[1])
    // Not awaited yet: the finger has to leave while this loop blocks the page for 500 ms, so that
    // the page hears of it late.
    const busy = game.page.evaluate(() => {
      const end = performance.now() + 500
      while (performance.now() < end);
    })
    await hand.up(1)
    await busy
  }
  expect(await honks()).toBe(true)
})

test('a finger that leads home through the order settings presses nothing there', async ({ game }) => {
  await game.page.setViewportSize(LANDSCAPE)
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  await goHome(game)
  await driveOff(game)
  await game.press('#btn-orders')
  const hand = await fingers(game)
  const [x, y] = await place(game, '#osheet [data-act="garage"]')
  await hand.down(1, x, y)
  await game.page.waitForSelector('#garage:visible')
  // Listens on the window in the capture phase, which comes before the handlers of the elements,
  // so no handler there can hide a click from it.
  await game.page.evaluate(() => addEventListener('click', () => document.body.classList.add('clicked'), true))
  // The garage now lies where the button was, and the finger that was put down on the old screen
  // leaves on the new one.
  await hand.up(1)
  await game.page.waitForTimeout(300)
  expect(await game.page.locator('body.clicked').count()).toBe(0)
})
