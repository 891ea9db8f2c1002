/*
 * Tests changes that must happen exactly once, under a fake clock and with a storage that can be
 * told to lose or hang writes. A change is made on a copy of the save, and the live data is
 * checked before and after the write is confirmed. The promise of begin or retry is often kept
 * while the clock is moved on, because a failing write settles only as time passes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Save } from '../../career/record'
import type { Drive } from '../game'
import { saveRules } from '../save/rules'
import { reopened, testGame } from '../test-game.fixture'

const pass = (ms = 3000) => vi.advanceTimersByTimeAsync(ms)

/**
 * Leaves one working storage, so that the faults set on ls alone decide whether a write is
 * confirmed. The toasts are emptied at the end, and each test sees just its own.
 */
async function started(cash = 100) {
  const made = testGame()
  made.idb.present = made.idb.writable = false
  // Awaited only after the clock has moved: under fake timers, waiting for it first could hang.
  const loading = made.game.loading.load()
  await pass(100)
  await loading
  made.game.data.career.cash = cash
  await made.game.saves.save()
  made.seen.toasts.length = 0
  return made
}

const buy = (save: Save) => {
  save.career.cash -= 30
  save.career.cars.push('c2')
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a purchase whose write fails twice is paid once', async () => {
  const made = await started()
  const { game, ls } = made
  const mutation = vi.fn(buy)
  const after = vi.fn()
  // One loss for begin and one for the first retry; the second retry gets through.
  ls.faults = ['lose', 'lose']
  const begun = game.transactions.begin('assist', 'asset', '确认购车', mutation, after)
  await pass()
  expect(await begun).toBe(false)
  const { raw } = game.transactions.open!
  expect(game.transactions.open).toMatchObject({ busy: false, error: expect.stringContaining('不会再次扣款') })

  // The first retry is under way, so the second finds the transaction busy, and a plain save is
  // refused while one is open.
  const retried = game.transactions.retry()
  expect([await game.transactions.retry(), await game.saves.save()]).toEqual([false, false])
  await pass()
  expect([await retried, game.data.career.cash, game.transactions.open?.raw]).toEqual([false, 100, raw])

  // Cash goes from 100 to 70 only now, by taking over the candidate made at the start; the
  // mutation is not run again.
  expect(await game.transactions.retry()).toBe(true)
  expect([game.data.career.cash, mutation.mock.calls.length, after.mock.calls.length]).toEqual([70, 1, 1])
  expect(game.transactions.open).toBeNull()
  const again = reopened(made)
  const loading = again.game.loading.load()
  await pass(100)
  await loading
  expect(again.game.data.career).toMatchObject({ cash: 70, cars: ['c1', 'c2'] })
})

test('while one change is open no other begins', async () => {
  const { game, ls } = await started()
  ls.faults = ['hang']
  void game.transactions.begin('assist', 'asset', '', buy)
  const other = vi.fn()
  // begin sets the open transaction before it first waits, so this call already finds it, though
  // the first was not awaited.
  expect(await game.transactions.begin('taxi', 'settle', '', other)).toBe(false)
  expect(other).not.toHaveBeenCalled()
})

test('a change that fails is told and leaves everything as it was', async () => {
  const { game, seen } = await started()
  // The throw comes after the copy was charged; the copy is thrown away, and the live cash stays
  // 100.
  const begun = game.transactions.begin('assist', 'asset', '', save => {
    buy(save)
    throw new Error('车库满了')
  })
  expect([await begun, game.transactions.open, game.data.career.cash, seen.toasts]).toEqual([
    false,
    null,
    100,
    ['车库满了'],
  ])
})

test('a purchase waits for a confirmed save, the end of a shift does not', async () => {
  const { game, seen, ls } = await started()
  // The lost save leaves lastOk false. That holds up a purchase, but a settlement passes, as its
  // run is over and must be booked.
  ls.faults = ['lose']
  await Promise.all([game.saves.save(), pass()])
  seen.toasts.length = 0
  expect(await game.transactions.begin('assist', 'asset', '', buy)).toBe(false)
  expect(seen.toasts).toEqual(['请先确认当前进度保存成功，再进行购买'])
  const receipt = { net: 12 }
  const after = vi.fn()
  expect(await game.transactions.begin('bus', 'settle', '', () => receipt, after)).toBe(true)
  expect(after).toHaveBeenCalledWith(receipt)
})

test('a drive earns for the new save before anyone hears of it', async () => {
  const { game } = await started()
  const shift = { kind: 'day', clock: 500, today: { gross: 5 }, energy: { level: 3 } }
  Object.assign(game.data, { shift })
  game.sim = { career: game.data.career, shift, energy: shift.energy } as unknown as Drive
  // The new save is a parsed copy with other objects, so a drive still holding the old ones would
  // earn into records that are no longer saved. It must be led over before this callback.
  await game.transactions.begin('assist', 'asset', '', buy, () => {
    expect(game.sim?.career).toBe(game.data.career)
    expect(game.sim?.shift).toBe(game.data.shift)
    expect(game.sim?.energy).toBe(game.sim?.shift.energy)
  })
  // Without this the test would also pass if the callback were never run.
  expect.assertions(3)
})

test('a change of the home that changes nothing is not written', async () => {
  const { game, ls } = await started()
  const writes = ls.log.length
  expect(await game.transactions.begin('home', 'buy', '', () => ({ ok: true, changed: false }))).toBe(true)
  expect(await game.transactions.begin('home', 'buy', '', () => ({ ok: false }))).toBe(false)
  expect(ls.log).toHaveLength(writes)
})

test('a freight run without its road is ended quietly, and stays beside the save', async () => {
  const { game, ls } = await started()
  // Refused as long as there is a shift: the live save counts as a lost road, and the candidate
  // passes once its shift is gone.
  vi.spyOn(saveRules.freight, 'inspect').mockImplementation(({ shift }) =>
    shift ? { ok: false, code: 'FREIGHT_ROAD_MISMATCH', reason: '' } : { ok: true },
  )
  vi.spyOn(saveRules.freight, 'endUnrecoverable').mockImplementation(save => {
    save.shift = null
    return { city: '落霞' }
  })
  Object.assign(game.data, { shift: { service: 'freight', kind: 'freight', freight: { schemaVersion: 1, seq: 4 } } })
  const after = vi.fn()
  ls.faults = ['lose', 'lose', 'lose']
  expect(game.transactions.recoverFreight(after)).toBe(true)
  // A lost write takes 2500 ms, and the pauses grow by 400. After two losses and one pause the
  // repair waits out the second pause of 800, still busy and without an error; only the third loss
  // is shown.
  await pass(2500 + 400 + 2500)
  expect(game.transactions.open).toMatchObject({ busy: true, error: '' })
  await pass(800 + 2500)
  expect(game.transactions.open).toMatchObject({ busy: false, error: expect.any(String) })
  expect(await game.transactions.retry()).toBe(true)
  expect([game.data.shift, after.mock.calls.length]).toEqual([null, 1])
  // The replaced save is kept under an id made of the repair, the run's seq of 4 and the time.
  expect(game.storage.recoveryList()[0]?.id).toMatch(/^freight-4-/)
})
