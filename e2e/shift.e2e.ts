/*
 * Plays delivery shifts on a real page, with fingers on the controls and buttons pressed by their
 * action, and looks at the outcome both on the screen and in the game's state. The shift on screen
 * is `deliveryPreview`, which is null once it has been left; what must outlast it is in the saved
 * data. Since many presses start a write, the tests wait for the storage to be quiet before they
 * go on. The later tests follow how the app lies against how the phone is held, and what is left
 * in the page after a ride.
 */
import { buy, goHomeRich, openApp, pressAction } from './apps'
import { end, leaveReceipt, openVeteran, start, underWay } from './careers'
import { driveOff } from './drive'
import { fingers, restingBox } from './fingers'
import { refuseWrites } from './full-disk'
import { hear } from './notices'
import type { GamePage } from './page'
import { BY_LIFT, callLift, endShift, fetchMeal, openRider, passShift, walkInside } from './rider'
import { expect, test } from './test'

/**
 * Fingers are put down at page coordinates, so a control is met in the centre of its box: one at x
 * 20 with a width of 40 is touched at 40.
 */
async function middleOf(game: GamePage, selector: string): Promise<[number, number]> {
  const { x, y, width, height } = await restingBox(game, selector)
  return [x + width / 2, y + height / 2]
}

/**
 * Both have to be quiet: the shift's own saving and the storage beneath it. It reads through
 * `deliveryPreview`, so it is meant for an open shift; on the home screen the storage alone is
 * asked.
 */
const saved = (game: GamePage) => game.until(vq => !vq.deliveryPreview.saving && !vq.storage.pending)

test('from the install through a delivery upstairs and a reload to the receipt, and into the taxi', async ({
  game,
}) => {
  await goHomeRich(game)
  await game.until(vq => !vq.storage.pending)
  await openApp(game, 'career:delivery')
  await pressAction(game, 'delivery-install')
  await pressAction(game, 'business:delivery')
  await pressAction(game, 'pick-go')
  await saved(game)

  // The first argument of each call tells the fingers apart. Throttle, steering and bell are held
  // at once, and a third touch must neither end nor take over the other two.
  const hand = await fingers(game)
  const [x, y] = await middleOf(game, '.delivery-bar')
  await hand.down(1, ...(await middleOf(game, '#delivery-throttle')))
  await hand.down(2, x, y)
  await hand.move(2, x + 15, y)
  await game.until(({ deliveryPreview: { ride } }) => ride.v > 0.5 && ride.steer > 0)
  await hand.down(3, ...(await middleOf(game, '#delivery-bell')))
  await hand.up(3)
  await game.until(vq => vq.deliveryPreview.rules.bellAt > 0)
  await hand.up(2)
  await hand.up(1)
  // Lifted fingers must leave nothing pressed, or the rider would go on by himself through the
  // steps that follow.
  await game.until(({ deliveryPreview: { input } }) => !input.throttle && input.x === 0)

  await fetchMeal(game, BY_LIFT)
  // The orders are read only after the save has succeeded, so that they are what the reload has to
  // bring back.
  const orders = await game.read(async vq => (await vq.dbg.save()) && vq.deliveryPreview.run.orders)
  await game.page.reload()
  await pressAction(game, 'resume')
  expect(await game.until(vq => vq.deliveryPreview.run.orders)).toEqual(orders)

  await callLift(game)
  // Counts the different byte values in the photo, of which there can be 256 at most. An empty or
  // one-coloured picture has only a few, so more than 50 means that something was drawn.
  const photo = await game.read(({ deliveryPreview: shift }) => {
    const canvas = shift.stage.picture.photo()
    return new Set(canvas.getContext('2d').getImageData(0, 0, 720, 340).data).size
  })
  expect(photo).toBeGreaterThan(50)
  // The knock needs all of this before it: a floor chosen, time for the lift, and the walk to the
  // door.
  await pressAction(game, 'floor:6')
  await passShift(game, 2.5)
  await walkInside(game)
  await pressAction(game, 'knock')
  await passShift(game, 2.3)
  expect(await game.text('.rp-card.paid')).toContain('准时送达')
  await endShift(game)
  expect(await game.text('.rider-receipt')).toContain('送达 1 单')
  await pressAction(game, 'receipt-done')
  await pressAction(game, 'career:taxi')
  await driveOff(game)
})

test('on a turned page the phone and the controls are moved, and the stick steers', async ({ game }) => {
  await openRider(game, { control: 'simple' }, { land: true })
  const hand = await fingers(game)
  /** The player's right is down the page, and his up to its right. */
  async function drag(selector: string, right: number, up: number, whileHeld?: () => Promise<unknown>) {
    const [x, y] = await middleOf(game, selector)
    await hand.down(1, x, y)
    // Moves in two parts, half way and then all of it. With 30 to the right and -30 up the finger
    // ends 30 further down the page and 30 to the left.
    for (const share of [0.5, 1]) await hand.move(1, x + up * share, y + right * share)
    // Whatever lasts only as long as the touch has to be looked at before the finger is lifted.
    await whileHeld?.()
    await hand.up(1)
    await saved(game)
  }
  await drag('#dph-size', 30, -30)
  await game.until(vq => vq.deliveryPreview.profile.phoneLayouts.Ll)
  await pressAction(game, 'phone-collapse')
  await game.press('#delivery-btn-pause')
  await pressAction(game, 'adjust')
  await drag('#dla-grip', 30, 0)
  await game.until(vq => vq.deliveryPreview.profile.ctrlLayouts.Ll.left.x > 0.2)
  await pressAction(game, 'adjust-done')
  await pressAction(game, 'view:chase')
  await saved(game)
  await pressAction(game, 'resume')
  await game.press('#dph-icon')
  await game.page.waitForSelector('.rp-frame')
  // On the page the finger goes 40 to the right and 20 down. The stick must read it as the player
  // means it, 20 to the right and 40 up, hence a positive x and a y beyond one half.
  await drag('.delivery-stick', 20, 40, () =>
    game.until(({ deliveryPreview: { input } }) => input.x > 0 && input.y > 0.5),
  )
})

test('the pause: its rows, a blessing, a write that fails; then the shift is ended at home, and gear is bought', async ({
  game,
}) => {
  await openRider(game, {}, {}, '&ads-mock&ads-mock-ms=0')
  await fetchMeal(game)
  await game.press('#delivery-hud-adbuff button')
  await game.press('#adbuff-sheet >> [data-act="adbuff:income"]')
  await game.page.waitForSelector('text=招财已加身，本班生效')
  await game.press('#adbuff-sheet >> text=返回')
  for (const action of ['view:chase', 'camera', 'control:simple', 'steer:high', 'hand:right', 'phone-reset', 'sound']) {
    // Each of these choices is written, and the next is pressed only when the one before is
    // stored.
    await saved(game)
    await pressAction(game, action)
  }
  await saved(game)
  const makeRoom = await refuseWrites(game)
  // The choice is made while nothing can be written. It must be kept in the game and stored by the
  // retry, so `low`, not the earlier `high`, is expected below.
  await pressAction(game, 'steer:low')
  await game.page.waitForSelector('[data-act="retry-save"]:enabled')
  await makeRoom()
  await pressAction(game, 'retry-save')
  await saved(game)
  expect(await game.read(vq => vq.dbg.data().career)).toMatchObject({
    sound: false,
    delivery: { view: 'chase', camera: 'far', control: 'simple', steer: 'low', hand: 'right' },
  })
  await pressAction(game, 'resume')
  await game.page.waitForSelector('#delivery-hud-adbuff [aria-label^="本班加护：招财"]')
  // The sheet has told him of this one; of one that waited for the shift, his phone does.
  await game.read(vq => delete vq.dbg.data().shift.adBuff.told)
  await game.page.waitForSelector('.rp-tip:has-text("本班加护：招财")')

  await game.press('#delivery-btn-pause')
  await pressAction(game, 'garage')
  await pressAction(game, 'end-saved')
  // The one meal is that of `fetchMeal` at the start of this test; ending the shift at home must
  // warn of it although no ride is on the screen.
  expect(await game.text('.game-confirm')).toContain('手上还有 1 份餐没送')
  await game.press('.game-confirm .primary')
  await game.until(vq => !vq.dbg.data().shift && !vq.deliveryPreview)
  await openApp(game, 'app:dgear')
  await buy(game, 'dgear-buy:earbuds')
})

test('a damaged record, and a screen that cannot be built, both lead home', async ({ game, expectedErrors }) => {
  expectedErrors.push(/\[delivery\]/)
  await openRider(game)
  await fetchMeal(game)
  await saved(game)
  await game.read(vq => {
    // No shift can have delivered fewer than none, so this makes the record a damaged one; after
    // it is saved a way to resume must be offered.
    vq.deliveryPreview.run.delivered = -1
    return vq.dbg.save()
  })
  await game.page.waitForSelector('[data-act="resume"]')
  await game.read(vq => {
    // Makes the renderer throw as soon as its size is set, which stops the delivery screen while
    // it is being built.
    vq.dbg.renderer().gl.setDrawingBufferSize = () => {
      throw new Error('no room')
    }
  })
  await pressAction(game, 'resume')
  await hear(game, '外卖暂时打不开，已回到首页')
  // The failed start costs the player nothing: the fetched order is still in the saved shift. The
  // half-built screen is gone, from the game's state and from the page.
  expect(await game.read(vq => [vq.dbg.data().shift.delivery.orders.length, vq.deliveryPreview])).toEqual([1, null])
  expect(await game.page.locator('#delivery-sample').innerHTML()).toBe('')
})

/** How the app lies now, however the phone is held, and what the player has chosen for his drives. */
const lies = (game: GamePage, landscape: boolean, chosen: boolean) =>
  game.until(
    (vq, expected) => {
      // Two booleans are compared as one text, such as "true,false". It is waited for, because the
      // app may turn a moment after the press or the new viewport.
      const isLandscape = document.getElementById('app')!.classList.contains('land')
      return `${[isLandscape, vq.dbg.data().career.land]}` === expected
    },
    `${[landscape, chosen]}`,
  )

test('who has chosen landscape drives so, however he holds his phone; receipt and home lie as he holds it', async ({
  game,
}) => {
  await openVeteran(game)
  const upright = game.page.viewportSize()!
  const lying = { width: upright.height, height: upright.width }
  // In the first round the phone is laid down during the drive and raised again, so the drive ends
  // upright. In the second it stays down until the receipt is there.
  for (const raisedIn of ['drive', 'receipt']) {
    await start(game, 'taxi')
    await underWay(game)
    // Pressed in the first round alone. The second drive has to begin in landscape from the stored
    // choice.
    if (raisedIn === 'drive') await game.press('#btn-rot')
    await lies(game, true, true)
    await game.page.setViewportSize(lying)
    await game.page.waitForSelector('html:not(.rot) #app.land')
    if (raisedIn === 'drive') await game.page.setViewportSize(upright)
    await lies(game, true, true)
    await end(game, 'taxi')
    await game.page.setViewportSize(upright)
    // The app is upright again while the choice for drives still stands, so the two must not be
    // kept in one value.
    await lies(game, false, true)
    await leaveReceipt(game, 'taxi')
    await lies(game, false, true)
  }
  // Its button turns what he sees.
  await game.press('#garage [data-act=rotate]')
  // Home is upright here although landscape is chosen. The first press therefore gives true and
  // true, the second false and false; a press that merely reversed the choice would turn nothing
  // the first time.
  await lies(game, true, true)
  await game.press('#garage [data-act=rotate]')
  await lies(game, false, false)
})

test('a rider who turns his screen turns that ride alone, and home lies as he holds his phone', async ({ game }) => {
  await openRider(game)
  const upright = game.page.viewportSize()!
  const lying = { width: upright.height, height: upright.width }
  // The second round begins with both values false, which shows that the turn made in the first
  // ride did not outlive it.
  for (const presses of [true, false]) {
    await lies(game, false, false)
    if (presses) await game.press('#delivery-btn-rot')
    // The ride may lie in landscape, but the second value, the choice for taxi drives, stays
    // false.
    await lies(game, presses, false)
    await game.page.setViewportSize(lying)
    await game.press('#delivery-btn-pause')
    await game.press('#delivery-sample [data-act=garage]')
    await game.page.waitForSelector('#garage [data-act="business:delivery"]')
    await lies(game, true, false)
    await game.page.setViewportSize(upright)
    await lies(game, false, false)
    await game.press('#garage [data-act="business:delivery"]')
    await game.until(vq => vq.deliveryPreview)
  }
})

test('opening and leaving twenty times leaves nothing behind', async ({ game }) => {
  await openRider(game)
  // A page cannot list the listeners on its own window; the browser's debugging protocol can.
  const browser = await game.page.context().newCDPSession(game.page)
  async function leave() {
    // The ride draws a frame and is turned before it is left, so that there are geometries and a
    // rotation to clear away.
    const gl = await game.read(async vq => {
      const shift = vq.deliveryPreview
      shift.frame(0.05)
      shift.action('rotate')
      await shift.exit()
      const { geometries, textures } = vq.dbg.renderer().gl.info.memory
      return { geometries, textures }
    })
    // The listeners are asked for by object id, so the window has to be evaluated first to get
    // one.
    const { result } = await browser.send('Runtime.evaluate', { expression: 'window' })
    const { listeners } = await browser.send('DOMDebugger.getEventListeners', { objectId: result.objectId! })
    const page = await game.page.evaluate(() => {
      const app = document.getElementById('app')!
      return [
        document.documentElement.className,
        app.className,
        app.style.transform,
        document.getElementById('delivery-sample')!.innerHTML,
      ]
    })
    return { ...gl, listeners: listeners.length, page }
  }
  // The home screen's own street is not what is counted.
  await game.read(vq => void Object.assign(vq.dbg.renderer(), { render() {} }))
  // Measured after a whole visit, not before it: what the first ride builds once and keeps is no
  // leak.
  const first = await leave()
  let last = first
  // Nineteen more visits make twenty. A single listener or geometry left by each would put the
  // last count 19 above the first.
  for (let visit = 1; visit < 20; visit++) {
    // Sent straight to the button, so it need not be in view or at rest.
    await game.page.locator('[data-act="business:delivery"]').dispatchEvent('click')
    await game.until(vq => vq.deliveryPreview)
    last = await leave()
  }
  // Equality and no tolerance, so even one thing left over in all the visits fails.
  expect(last).toEqual(first)
})
