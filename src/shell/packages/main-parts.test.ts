/*
 * Checks how the game waits for a part that is downloaded on demand. `withPart` gives the game a
 * single made-up part, `bus`, and a `download` function with which a test decides when the fetch
 * ends and whether it succeeds. The tests then look at the toasts, at whether `proceed` ran, and
 * at how often the part was installed or settled a run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BusPart } from '../../bus/screens/part'
import type { Shift } from '../../career/record'
import { deviceClock } from '../clock'
import { saveRules } from '../save/rules'
import { testGame } from '../test-game.fixture'
import { createMainParts, type MainPart } from './main-parts'
import { PATIENCE } from './packages'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => void vi.useRealTimers())

/** A game with one made-up part, whose downloads the test ends. */
async function withPart() {
  const { game, seen } = testGame()
  await game.loading.load()
  game.firstScreen.pickAct('go')
  // Clearing the shift leaves no finished run behind for a second settlement.
  const settle = vi.fn(() => {
    game.data.shift = null
  })
  const install = vi.fn(() => {
    game.bus = { settle } as Partial<BusPart> as BusPart
  })
  let end: (came: boolean) => void = () => {}
  const bus = () =>
    new Promise<{ default: MainPart }>((resolve, reject) => {
      // Set anew at every fetch, so `download` ends the latest one.
      end = came => (came ? resolve({ default: { install } }) : reject(new Error('offline')))
    })
  game.mainParts = createMainParts(game, deviceClock, { bus })
  // Drops what the setup may have shown, so that the tests compare their own toasts alone.
  seen.toasts.length = 0
  const download = (came: boolean) => {
    end(came)
    // Moves no time, but lets the promise callbacks that wait for the download run.
    return vi.advanceTimersByTimeAsync(0)
  }
  return { game, seen, install, settle, download }
}

test('a door waits for its part, says when it failed, and opens at the next press', async () => {
  const { game, seen, install, download } = await withPart()
  const proceed = vi.fn()
  // The taxi has no row among the sources, so it counts as ready from the start.
  expect(game.mainParts.prepare('taxi', proceed)).toBe(true)
  expect(game.mainParts.prepare('bus', proceed)).toBe(false)
  await download(false)
  expect(seen.toasts).toEqual(['正在加载，请稍候', '加载失败，请重试'])
  expect(proceed).not.toHaveBeenCalled()

  game.mainParts.prepare('bus', proceed)
  // A press and a plain load want the part at once, and it must still be installed a single time.
  void game.mainParts.load('bus')
  await download(true)
  expect([proceed.mock.calls.length, install.mock.calls.length]).toEqual([1, 1])
  expect(game.mainParts.prepare('bus', proceed)).toBe(true)
})

test('a part that comes after the player has left is entered, and leads him nowhere', async () => {
  const { game, download } = await withPart()
  const proceed = vi.fn()
  game.mainParts.prepare('bus', proceed)
  // The player is no longer where he pressed, so the part is installed but `proceed` is dropped.
  game.mode = 'summary'
  await download(true)
  expect([game.mainParts.ready('bus'), proceed.mock.calls.length]).toEqual([true, 0])
})

test.each([
  ['in time', 0, []],
  ['late', PATIENCE + 1000, ['加载失败，请重试']],
])('a finished run waits for its part, and is settled once when that comes %s', async (_, delay, toasts) => {
  const { game, seen, settle, download } = await withPart()
  // The shift below is a bare stub, so the verdict of the save rules on it is fixed as good.
  const inspector = vi.spyOn(saveRules.bus, 'inspect').mockReturnValue({ ok: true, reason: '' })
  game.data.shift = { service: 'bus', bus: { complete: true } } as Shift
  void game.mainParts.loadForSave().then(game.firstScreen.start)
  // With no delay, `loadForSave` is still waiting when the part comes. At PATIENCE + 1000 ms it
  // has given up with a toast, and the first screen has started without the part; the late install
  // starts that screen again, which settles the run.
  await vi.advanceTimersByTimeAsync(delay)
  expect(game.data.shift).not.toBeNull()
  await download(true)
  inspector.mockRestore()
  expect([settle.mock.calls, seen.toasts]).toEqual([[[true]], toasts])
})
