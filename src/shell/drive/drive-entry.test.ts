/*
 * Takes a taxi shift from the home screen into its drive and checks what may come in between:
 * pictures that are late or fail, a player who has gone elsewhere, a pause, and the first placing
 * of the wheel. Tests start from atHome and read the result from the game and from seen, which
 * holds the screen and the toasts. Where the wait itself matters, unprepared puts in a renderer
 * whose promise the test settles by hand.
 */
import { expect, test, vi } from 'vitest'
import type { Game } from '../game'
import { testGame } from '../test-game.fixture'

/**
 * Loading comes first, because the flags are set on the career that the loaded game holds.
 */
async function atHome() {
  const set = testGame()
  await set.game.loading.load()
  Object.assign(set.game.data.career, { orientSet: true, wheelSet: true })
  set.game.firstScreen.start()
  return set
}

/** A renderer that has yet to make the scene ready. */
function unprepared(game: Game) {
  let prepared = false
  // A placeholder: the Promise constructor runs its function at once, so the real finish is in
  // place before unprepared returns.
  let finish = (_error?: Error) => {}
  const work = new Promise<void>((resolve, reject) => {
    finish = error => {
      // Set before the promise settles: the entry asks prepared() again once the wait is over, and
      // a false there would send it into another wait.
      prepared = !error
      if (error) reject(error)
      else resolve()
    }
  })
  const renderer = { prepared: () => prepared, prepare: vi.fn(() => work) }
  game.renderer = renderer as unknown as Game['renderer']
  return { renderer, finish: (error?: Error) => finish(error) }
}

test('a shift begins, is saved, and goes on with the same record', async () => {
  const { game, seen, ls } = await atHome()
  game.shifts.start('day')
  const { shift } = game.data
  expect(game).toMatchObject({ mode: 'drive', paused: false, sim: { shift, career: game.data.career } })
  expect(seen.screen).toBe('drive')
  expect(seen.toasts[0]).toMatch(/^早高峰来了，开工！/)
  expect(JSON.parse(ls.texts.get('quarvex/save/1')!).shift).toMatchObject({ kind: 'day', day: 1 })

  const first = game.sim
  // Sets up by hand what leaving a drive leaves behind: no sim, but the shift still in the data. A
  // new start is then refused, while enter() builds another drive around the same shift object.
  Object.assign(game, { mode: 'garage', sim: null })
  game.shifts.start('night')
  expect([game.sim, seen.toasts.at(-1)]).toEqual([null, '请先继续或结束当前班次，并返回养家首页出车'])
  game.driveEntry.enter()
  expect(game.sim).not.toBe(first)
  expect(game.sim?.shift).toBe(shift)
})

test('the taxi only starts from its own home', async () => {
  const { game, seen } = await atHome()
  game.data.career.homeApp = 'bus'
  // The text of the whole record is compared, so a refused start may not leave even a small change
  // in it.
  const before = JSON.stringify(game.data)
  game.shifts.start('day')
  expect(JSON.stringify(game.data)).toBe(before)
  expect(seen.toasts).toHaveLength(1)
})

test('the drive waits for its pictures, whatever is pressed meanwhile', async () => {
  const { game, seen } = await atHome()
  const { finish, renderer } = unprepared(game)
  game.shifts.start('day')
  game.driveEntry.enter()
  // The second press meets a wait that is already pending and returns early: one prepare call, one
  // toast, and no drive yet.
  expect([renderer.prepare.mock.calls.length, game.sim]).toEqual([1, null])
  expect(seen.toasts).toEqual(['正在准备驾驶画面，请稍候'])
  finish()
  await vi.waitFor(() => expect(game.mode).toBe('drive'))
})

/**
 * The first case drops the wait itself. The other two leave it standing, but fail the comparison
 * with the place where it began.
 */
const MEANWHILE: [string, (set: Awaited<ReturnType<typeof atHome>>) => void][] = [
  ['opened another screen', ({ game }) => game.preparation.cancel()],
  ['switched the career', ({ game }) => Object.assign(game.data.career, { homeApp: 'bus' })],
  ['looked away', ({ seen }) => Object.assign(seen, { hidden: true })],
]
test.each(MEANWHILE)('pictures that come after the player %s start no drive', async (_, act) => {
  const set = await atHome()
  const { finish } = unprepared(set.game)
  set.game.shifts.start('day')
  act(set)
  finish()
  await vi.waitFor(() => expect(set.game.preparation.pending).toBe(false))
  expect([set.game.mode, set.game.sim]).toEqual(['garage', null])
})

test('pictures that fail can be tried again', async () => {
  const { game, seen } = await atHome()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const first = unprepared(game)
  game.shifts.start('day')
  // An error leaves prepared false. The player reads the entry's own text, not the message of this
  // error.
  first.finish(new Error('画面恢复后请重试'))
  await vi.waitFor(() => expect(seen.toasts.at(-1)).toBe('驾驶画面准备失败，请重试继续出车'))
  // A settled promise can't be used again, so the second try needs a renderer with a new one.
  const second = unprepared(game)
  game.driveEntry.enter()
  second.finish()
  await vi.waitFor(() => expect(game.mode).toBe('drive'))
})

test('pause stops the drive once, saves it, and counts no time until it goes on', async () => {
  const { game, seen } = await atHome()
  // Outside a drive, pausing does nothing.
  game.pausing.pause()
  expect(game.paused).toBe(false)
  game.shifts.start('day')
  // Spied on only after the start, so that the start's own saves don't count. The second pause
  // finds the game paused and returns before saving, which leaves one call.
  const save = vi.spyOn(game.saves, 'save')
  game.pausing.pause()
  game.pausing.pause()
  expect([game.paused, seen.screen, save.mock.calls.length]).toEqual([true, 'pause', 1])
  const restart = vi.spyOn(game.loop, 'restartClock')
  game.pausing.resume()
  expect([game.paused, restart.mock.calls.length]).toEqual([false, 1])
})

test('before his first drive the player places the wheel, and is greeted only after that', async () => {
  const { game, seen } = await atHome()
  const edit = vi.spyOn(game.cockpit, 'edit').mockImplementation(() => {})
  game.shifts.start('day')
  expect(seen.toasts).toEqual([])
  // The second argument of edit is the greeting. Calling it by hand plays the player who is done
  // with the wheel; until then no toast may appear.
  edit.mock.calls[0][1]!()
  expect(seen.toasts[0]).toMatch(/^早高峰来了，开工！/)

  // With whSet true the next entry greets at once, so edit stays at its one call.
  game.data.career.whSet = true
  game.driveEntry.enter()
  expect(edit).toHaveBeenCalledOnce()
})
