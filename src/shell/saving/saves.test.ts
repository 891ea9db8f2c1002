/*
 * Tests saving in place with whole games from the fixtures: what is written, when it is written,
 * and when a save is refused. Each test loads a game first, since nothing is saved before that,
 * then changes the live data and checks the answer of save() against the stored text, the toasts
 * or the status line. Pages that share a device are made by handing one game's stores to another.
 */
import { expect, test, vi } from 'vitest'
import { runningCompany } from '../../bus/company.fixture'
import type { Save } from '../../career/record'
import { ensure } from '../../delivery/profile'
import { hauling } from '../../freight/haulier.fixture'
import { newGame } from '../save/defaults'
import { saveRules } from '../save/rules'
import { reopened, testGame } from '../test-game.fixture'

test('a damaged delivery record costs the rider what he did since the last save, and the others nothing', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { game, ls } = testGame()
  await game.loading.load()
  const rider = ensure(game.data.career)
  rider.totals.runs = 3
  await game.saves.save()

  // rider is still the live record, so this damages what the next save would write. That save
  // falls back to the delivery part kept from the last confirmed one, with 3 runs.
  rider.totals.runs = -1
  const truck = hauling()
  game.data.shift = truck.shift
  game.data.career.freight = truck.career.freight
  game.data.career.cash = 44
  expect(await game.saves.save()).toBe(true)
  const { career, shift } = JSON.parse(ls.texts.get('quarvex/save/1') ?? '') as Save
  expect([career.delivery?.totals.runs, career.cash, shift?.service]).toEqual([3, 44, 'freight'])
  expect(warn).toHaveBeenCalledOnce()
})

test('a save takes the checkpoint and is written before the caller goes on', async () => {
  const { game, ls } = testGame()
  expect(await game.saves.save()).toBe(false)
  await game.loading.load()
  const save = runningCompany()
  game.data = save
  // The snapshot changes the bus record inside the live save, as a drive does at a checkpoint; it
  // must run before the text is made.
  Object.assign(game, { sim: { snapshot: () => Object.assign(save.shift.bus, { at: 7 }) } })
  void game.saves.save()
  game.sim = null
  expect(ls.texts.get('quarvex/save/1')).toContain('"at":7')
})

async function started(made = testGame()) {
  await made.game.loading.load()
  return made
}

test('of two pages on one device, the one that is out of date writes nowhere any more', async () => {
  const first = await started()
  await first.game.saves.save()
  // Built on the first page's stores, so its save makes the first page's state out of date.
  const second = await started(testGame(first.ls, first.idb))
  second.game.data.career.cash = 500
  expect(await second.game.saves.save()).toBe(true)

  const halt = vi.spyOn(first.game.loop, 'halt')
  // Even a reset is refused here: a page left behind must not replace newer progress with a new
  // game.
  expect([await first.game.saves.save(), await first.game.saves.save(true)]).toEqual([false, false])
  expect(halt).toHaveBeenCalledWith(expect.anything(), 'storage', expect.stringContaining('另一个页面'))
  // The refused attempts of the first page have not cost the second its right to write.
  expect(await second.game.saves.save()).toBe(true)
  expect((await started(reopened(first))).game.data.career.cash).toBe(500)
})

// The stamps are compared with the 2000 that the readable storage holds. With 1000 or nothing in
// the failed one, the retry may write to it; with 3000 it would overwrite newer progress, so the
// change stays unconfirmed and nothing is written there.
test.each([
  ['is empty', null, true],
  ['holds an older state', 1000, true],
  ['holds a newer state', 3000, false],
])('a storage that failed at the start and %s: a retry opens it only without loss', async (_, stamp, opens) => {
  vi.useFakeTimers()
  const made = testGame()
  const { game, ls, idb } = made
  const store = ({ texts }: typeof ls, _savedAt: number) =>
    texts.set('quarvex/save/1', JSON.stringify({ ...newGame(), _savedAt }))
  store(ls, 2000)
  if (stamp) store(idb, stamp)
  Object.assign(idb, { deaf: true, writable: false })
  await Promise.all([started(made), vi.advanceTimersByTimeAsync(3000)])
  expect([game.storage.readWarning, game.loading.untouched()]).toEqual([true, true])

  // The lost writes keep the change open, so that there is something to retry once the other
  // storage answers again.
  ls.faults = ['lose', 'lose', 'lose', 'lose']
  void game.transactions.begin('navigation', 'switch', '', ({ career }) => career.days++)
  await vi.advanceTimersByTimeAsync(3000)
  Object.assign(idb, { deaf: false, writable: true })
  const [confirmed] = await Promise.all([game.transactions.retry(), vi.advanceTimersByTimeAsync(3000)])
  expect([confirmed, idb.log.length > 0, game.loading.untouched()]).toEqual([opens, opens, !opens])
  vi.useRealTimers()
})

test('a record that its inspector refuses is not written, and the player is told so once', async () => {
  const { game, seen } = await started()
  const inspector = vi
    .spyOn(saveRules.trip, 'inspect')
    .mockReturnValue({ ok: false, code: 'trip', reason: '旅程数据异常' })
  expect([await game.saves.save(), await game.saves.save()]).toEqual([false, false])
  // The inspection refuses before the storage is touched, so lastOk stays true and the status gets
  // its suffix from the objection alone. The second save meets the same objection and adds no
  // toast.
  expect([seen.toasts, game.saves.status(), game.storage.lastOk]).toEqual([
    ['旅程数据异常'],
    '浏览器本地存储（保存未确认）',
    true,
  ])
  inspector.mockRestore()
  // A passed inspection lifts the objection, and the suffix goes with it.
  await game.saves.save()
  expect(game.saves.status()).toBe('浏览器本地存储')
})

test('a change whose result could not be read again does not open', async () => {
  const { game, seen } = await started()
  // JSON has no NaN and would store null for the cash. The candidate is read back from its text
  // before the transaction opens, so the change is dropped there.
  const changed = game.transactions.begin('assist', 'asset', '', ({ career }) => {
    career.cash = Number.NaN
  })
  expect([await changed, game.transactions.open, seen.toasts]).toEqual([
    false,
    null,
    [expect.stringContaining('原档已保留')],
  ])
})
