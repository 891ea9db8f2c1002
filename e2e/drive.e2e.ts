/*
 * Checks how a drive begins and how it is interrupted. For the beginning, `reopen` leaves a
 * started shift behind and switches the fades on, and `pressTwice` presses for the drive again
 * while the veil is still falling. The tests then follow the veil's class and the simulation
 * object to see that one drive came out of it, or none and no darkness. The last test sends window
 * events and watches the pause screen.
 */
import { driveOff, goHome } from './drive'
import type { GamePage } from './page'
import { expect, test } from './test'

/** Back on the home screen with a shift to go on with, and with the fades that tools otherwise don't see. */
async function reopen(game: GamePage) {
  await goHome(game)
  await driveOff(game)
  // Reloading during a drive is what brings the resume button to the home screen.
  await game.page.reload()
  await game.page.waitForSelector('[data-act=resume]')
  await game.until(vq => vq.dbg.renderer().prepared({ career: 'taxi' }))
  // Set after the reload, which would have dropped it.
  await game.read(vq => {
    vq.sceneFadeTest = true
  })
}

/** Presses twice before it is dark. */
const pressTwice = ({ page }: GamePage) =>
  page.evaluate(() => {
    // A click from script arrives even if the veil already covers the button, and timing it inside
    // the page keeps the 60 ms short of the fade.
    const press = () => document.querySelector<HTMLElement>('[data-act=resume]')!.click()
    press()
    setTimeout(press, 60)
  })

test('two presses within one fade begin one drive, and it gets light again', async ({ game }) => {
  await reopen(game)
  // Starts to watch before the presses and is awaited after them, so no drive in between is
  // missed.
  const drives = game.page.evaluate(async () => {
    const seen = new Set()
    // Goes on until a drive has been seen and the veil has lost its classes, so finishing at all
    // proves that it gets light. Two drives would leave two different objects in the set.
    while (seen.size === 0 || document.querySelector('#veil')?.className) {
      const sim = globalThis.VQ.dbg.sim()
      if (sim) seen.add(sim)
      await new Promise(requestAnimationFrame)
    }
    return seen.size
  })
  await pressTwice(game)
  expect(await drives).toBe(1)
})

test.extend({ expectedErrors: [/no road/] })('a drive that cannot begin leaves no darkness', async ({ game }) => {
  await reopen(game)
  await game.read(vq => {
    // The getter throws as soon as the beginning drive reads this field of the saved shift, which
    // places the failure in the middle of the fade.
    Object.defineProperty(vq.dbg.data().shift, 'tunnelVersion', {
      get() {
        throw new Error('no road')
      },
    })
  })
  await pressTwice(game)
  // The order matters: before the fade the veil is not out either, so waiting for the light alone
  // would succeed at once.
  await game.page.waitForSelector('#veil.out', { state: 'attached' })
  await game.page.waitForSelector('#veil:not(.out)', { state: 'attached' })
  expect(await game.read(vq => vq.dbg.sim())).toBe(null)
  expect(await game.page.locator('[data-act=resume]').isVisible()).toBe(true)
})

test('a notice of the system does not stop the drive, a longer look away does', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  const send = (...events: string[]) =>
    game.page.evaluate(events => {
      for (const event of events) window.dispatchEvent(new Event(event))
    }, events)
  const paused = () => game.page.locator('#pause').isVisible()
  // Both events go out in one call, so no time passes between leaving and coming back.
  await send('blur', 'focus')
  await game.page.waitForTimeout(600)
  expect(await paused()).toBe(false)
  await send('blur')
  await game.page.waitForSelector('#pause:visible')
  // Read during the pause; the clock has to pass this value for the drive to count as resumed.
  const clock = await game.read(vq => vq.dbg.sim().shift.clock)
  await game.press('#pause >> text=继续')
  await game.until((vq, clock) => vq.dbg.sim().shift.clock > clock, clock)
})
