/*
 * Checks that progress outlives reloads, broken stores and a second tab. Stores are made to fail
 * by init scripts, which run before the game's code and again on each reload. dbg.save() tells by
 * its result whether the save was written, and the tests then read the store or reload to see what
 * the game finds there.
 */
import { driveOff, goHome, ride } from './drive'
import { hear } from './notices'
import { drawFewPixels, type GamePage } from './page'
import { expect, test } from './test'

const MAIN = 'quarvex/save/1'

const stored = (game: GamePage) => game.page.evaluate(key => JSON.parse(localStorage.getItem(key) ?? 'null'), MAIN)

test('a page closed in mid-drive goes on with the same shift and the same money, and tells of the lost order', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  await ride(game)
  // The condition is tried repeatedly, so the sums are set anew until the clock has passed 420.5.
  await game.until(vq => {
    vq.dbg.sim().shift.today.gross = 31.5
    vq.dbg.data().career.cash = 20
    return vq.dbg.sim().shift.clock > 420.5
  })
  const clock = await game.read(vq => vq.dbg.sim().shift.clock)
  await game.page.reload()
  // Nothing calls save here: a stored clock no earlier than the one just read shows that closing
  // the page wrote the shift.
  expect((await stored(game)).shift.clock).toBeGreaterThanOrEqual(clock)
  await game.press('text=继续')
  await game.until(vq => vq.dbg.sim()?.t > 0)
  const there = await game.read(({ dbg }) => [
    dbg.data().career.cash,
    dbg.sim().shift.today.gross,
    dbg.data().career.days,
  ])
  expect(there).toEqual([20, 31.5, 1])
  await hear(game, '没跑完的那一单已经取消')
})

test('without the small store the save lives in the database', async ({ game }) => {
  await game.page.addInitScript(() =>
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new DOMException('refused', 'SecurityError')
      },
    }),
  )
  await goHome(game)
  // A busy machine may take longer than a save waits for its answer.
  await game.until(vq => vq.dbg.save())
  await game.page.reload()
  await game.until(vq => vq.dbg.demo()?.t > 0)
  expect(await game.read(vq => vq.dbg.data().career.wheelSet)).toBe(true)
})

test('a retry reaches the database again whose connection has fallen silent', async ({ game }) => {
  await game.page.addInitScript(() => {
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new DOMException('refused', 'SecurityError')
      },
    })
    const dead = new Set<IDBDatabase>()
    const { put } = IDBObjectStore.prototype
    // The first put after the flag marks its connection as dead and removes the flag, so a
    // connection opened later works. The listener is added before the caller gets the request, so
    // it runs first and hides the success from later ones: the data is written, but the answer
    // never comes.
    IDBObjectStore.prototype.put = function (...args) {
      const request = put.apply(this, args)
      const { db } = this.transaction
      if (Object.hasOwn(window, 'isDatabaseDying')) dead.add(db)
      Reflect.deleteProperty(window, 'isDatabaseDying')
      if (dead.has(db)) request.addEventListener('success', event => event.stopImmediatePropagation())
      return request
    }
  })
  await goHome(game)
  await game.until(vq => vq.dbg.save())
  await game.page.evaluate(() => Object.assign(window, { isDatabaseDying: true }))
  expect(await game.read(vq => vq.dbg.save())).toBe(false)
  expect(await game.read(vq => vq.dbg.save())).toBe(false)
  // Reopening gives a connection that is not in the dead set, so its puts are answered again.
  await game.until(vq => vq.storage.reopen().then(() => vq.dbg.save()))
})

test('the save of a newer game is told about and left alone', async ({ game }) => {
  const newer = JSON.stringify({ v: 99, career: {} })
  await game.page.addInitScript(([key, text]) => localStorage.setItem(key!, text!), [MAIN, newer])
  await game.open('?debug')
  await game.page.getByText('更新').first().waitFor()
  expect(await game.read(vq => vq.dbg.save())).toBe(false)
  expect(await stored(game)).toEqual(JSON.parse(newer))
})

test.extend({ expectedErrors: [/another page/] })(
  'a second tab that was left alone wipes nothing',
  async ({ game }) => {
    await goHome(game)
    const other = await game.page.context().newPage()
    await other.addInitScript(drawFewPixels)
    await other.goto(game.page.url())
    await other.waitForFunction(() => VQ.dbg?.demo())
    // The other tab saves 500 while this one still holds its older state. The pagehide below would
    // be the moment to write that over it.
    await other.evaluate(() => {
      VQ.dbg.data().career.cash = 500
      return VQ.dbg.save()
    })
    await other.close()

    await game.page.evaluate(() => dispatchEvent(new Event('pagehide')))
    expect(await game.text('#fatal')).toContain('另一个页面')
    await game.page.reload()
    // The 500 must have survived, and the reloaded page must take it up.
    expect(await game.until(vq => vq.dbg.demo() && vq.dbg.data().career.cash)).toBe(500)
  },
)

test('without any storage a shift is played to its end, and the next one begins', async ({ game }) => {
  await game.page.addInitScript(() => {
    // Both stores are refused, so the takings can pass from one shift to the next in memory alone.
    for (const store of ['localStorage', 'indexedDB']) {
      Object.defineProperty(window, store, {
        get() {
          throw new DOMException('refused', 'SecurityError')
        },
      })
    }
  })
  await goHome(game)
  await driveOff(game)
  await game.read(vq => {
    vq.dbg.sim().shift.today.gross = 80
    vq.testEndShift()
  })
  await game.press('text=回车库')
  await game.press('text=出晚班')
  // The && hands back the cash once the new shift runs, and it must equal the 80 earned before.
  expect(await game.until(vq => vq.dbg.sim()?.t > 0 && vq.dbg.data().career.cash)).toBe(80)
})
