/*
 * Plays whole visits to the page, from reading the save to the first screen, against fake stores
 * and a fake clock. Each test fills the stores, lets a visit run and then looks at what the player
 * saw, what is in memory and what was written. A second visit is made by reopening the first, so
 * that it meets what the first one left behind. The cases go from a plain first visit over
 * damaged, newer and silent stores to resets, and end with questions whose ground shifts before
 * the answer takes effect.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Save } from '../../career/record'
import { saveVersion } from '../../core/save-version'
import { newGame } from '../save/defaults'
import fiveCareers from '../save/five-careers-save.fixture.json'
import { FakeStore } from '../storage/fake-store.fixture'
import { reopened, testGame } from '../test-game.fixture'

/**
 * Both stores hold the save under this key, and a second copy under the same key with /backup.
 */
const MAIN = 'quarvex/save/1'
/**
 * The async form lets promises settle between timers, which a chain of reads and timeouts needs.
 */
const pass = (ms = 100) => vi.advanceTimersByTimeAsync(ms)

/** The text of a save that someone has played. */
function played(trips: number, fields: object = {}): string {
  const save = newGame()
  // With both choices marked as made, the start goes past the first-run questions. Later fields
  // win, so a test can override these.
  Object.assign(save.career, { trips, orientSet: true, wheelSet: true }, fields)
  return JSON.stringify({ ...save, _savedAt: 1000 + trips })
}

async function visit(made: ReturnType<typeof testGame>, ms = 100) {
  // The load must not be awaited before the clock moves: its timers stand still until then, and a
  // silent store would hang the test.
  const loading = made.game.loading.load()
  await pass(ms)
  await loading
  return made
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('the first visit asks for screen and wheel side, the second one goes home with what was earned', async () => {
  const made = await visit(testGame())
  const { game, seen, ls } = made
  expect(seen.screen).toMatchObject({
    orient: true,
    land: true,
    left: true,
    actions: ['land', 'port', 'wl', 'wr', 'go'],
  })
  // Reading alone writes nothing on a first visit; the first save comes with the player's choice.
  expect(ls.log).toEqual([])
  // The unknown action in the middle is ignored and must neither end the choice nor undo it. The
  // two before it set land and left to false.
  for (const action of ['port', 'wr', 'jump', 'go']) game.firstScreen.pickAct(action)
  expect(seen.screen).toBe('home')
  game.data.career.cash = 12.5
  void game.saves.save()

  const again = await visit(reopened(made))
  expect(again.seen.screen).toBe('home')
  expect(again.game.data.career).toMatchObject({ cash: 12.5, land: false, wheelL: false })
  // The second visit saves what it has loaded, which leaves both stores with the same text.
  expect(again.idb.texts.get(MAIN)).toBe(again.ls.texts.get(MAIN))
})

test('a test drive that the address asks for follows the choice of the first visit', async () => {
  const made = testGame()
  const startTrial = vi.fn()
  made.seen.address += '?debug&trip'
  // The start opens such a drive only outside a host and through the trip part, so both are
  // replaced here.
  Object.assign(made.game, { channel: {}, trip: { startTrial } })
  const { game } = await visit(made)
  // The start stops at the choice before it looks at the address, so only accepting the choice can
  // begin the drive.
  game.firstScreen.pickAct('go')
  expect(startTrial).toHaveBeenCalledOnce()
})

test.each([
  [
    'a newer game',
    JSON.stringify({ v: saveVersion.latest + 1, career: {} }),
    { newer: true, kind: 'newer' },
    ['save-retry'],
  ],
  ['nobody who can be read', '{', { newer: false, kind: 'damaged' }, ['save-retry', 'save-help', 'reset-game']],
])('a save written by %s stays untouched', async (_, text, failure, actions) => {
  const made = testGame()
  made.ls.texts.set(MAIN, text)
  const { game, seen } = await visit(made)
  expect(seen.screen).toMatchObject({
    waiting: false,
    failure: { stage: '读取存档', startup: false, ...failure },
    actions,
  })
  // Saving is refused as long as no save has been loaded, so the unread text cannot be
  // overwritten.
  expect([await game.saves.save(), game.saves.status()]).toEqual([false, '读取未完成，未写入'])
  seen.answers = [true, true]
  await game.resetGame()
  // Even with two yeses only the damaged save is reset. The newer one keeps its text, whose empty
  // career has no cash.
  expect(game.saves.loaded).toBe(failure.kind === 'damaged')
  expect(JSON.parse(made.ls.texts.get(MAIN) ?? '').career?.cash).toBe(failure.kind === 'damaged' ? 0 : undefined)
})

test('a start that breaks after the reading keeps the save from being written, and says where it broke', async () => {
  const made = testGame()
  made.ls.texts.set(MAIN, played(5))
  // Settings are applied after the save counts as loaded but before the start first writes it, so
  // this error is a startup failure with nothing written yet.
  made.game.cockpit.applyLook = () => {
    throw new Error('没有画布')
  }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { game, seen } = await visit(made)
  expect(seen.screen).toMatchObject({
    failure: { stage: '恢复设置', message: '没有画布', startup: true },
    actions: ['save-retry', 'save-help'],
  })
  expect([await game.saves.save(), made.ls.log]).toEqual([false, []])
})

test('a damaged receipt or record is given up, told and kept beside the save, and no career is held up by it', async () => {
  const made = testGame()
  // The fixture is shared with the next test, so the damage goes into a copy.
  const save = structuredClone(fiveCareers)
  const { bus, freight } = save.career
  // Cloned before the damage below, to serve as the expected values.
  const { titles, totals, points } = structuredClone(freight)
  Object.assign(bus.lastReceipt.money, { netMinor: 'x' })
  Object.assign(freight, { lastReceipt: {} })
  Object.assign(freight.titles.counts, { nobody: 1 })
  made.ls.texts.set(MAIN, JSON.stringify(save))
  const { game, seen } = await visit(made)
  expect(seen.toasts.at(-1)).toContain('原来的存档另存了一份')
  // This is the damaged receipt, which must turn up again in the kept copy.
  const { lastReceipt, ...company } = bus
  expect(game.data.career.bus).toMatchObject(company)
  expect(game.data.career.bus).not.toHaveProperty('lastReceipt')
  expect(game.data.career.freight).toMatchObject({ titles, totals, points, lastReceipt: null })
  // The exact comparison is needed here: toMatchObject above would let the unknown title pass.
  expect(game.data.career.freight!.titles).toEqual(titles)
  expect(await game.saves.save()).toBe(true)

  const again = await visit(reopened(made))
  const [kept] = again.game.storage.recoveryList()
  expect(kept.data.career.bus).toMatchObject({ lastReceipt })
  // The loss is told once; the next visit reads a sound save and stays quiet.
  expect([again.seen.toasts, again.game.storage.unseen()]).toEqual([[], 0])
})

test('whoever is held by a record that is more than a memory goes back to the progress of an earlier visit', async () => {
  let made = testGame()
  made.ls.texts.set(MAIN, JSON.stringify(fiveCareers))
  // Two visits leave an earlier state to go back to: 7 days from the first, 8 from the second.
  for (const days of [7, 8]) {
    await visit(made)
    made.game.data.career.days = days
    expect(await made.game.saves.save()).toBe(true)
    made = reopened(made)
  }
  for (const { texts } of [made.ls, made.idb]) {
    // Puts a 1 before the number, so that 4 would read 14: still valid JSON, but a sequence that
    // the bus record contradicts. All four copies are changed, or an intact one could be read
    // instead.
    for (const key of [MAIN, `${MAIN}/backup`]) texts.set(key, texts.get(key)!.replace('"settledThroughSeq":', '$&1'))
  }
  const { game, seen } = await visit(made)
  expect([await game.saves.save(), seen.toasts.at(-1)]).toEqual([false, expect.stringContaining('公交进度无法继续')])
  game.saveHelp.open()
  const [latest] = seen.help!.earlier
  expect(await made.answerHelp(`restore:${latest.id}`)).toEqual({ ok: true })
  const again = await visit(reopened(made))
  expect([again.game.data.career.days, await again.game.saves.save()]).toEqual([7, true])
})

test('a store that does not answer is asked again, and what it held is offered when it does', async () => {
  const made = testGame()
  const { game, seen, idb } = made
  idb.texts.set(MAIN, played(50))
  idb.deaf = true
  // An empty answer that is only provisional is read again with more patience, so the clock has to
  // cover both reads.
  await visit(made, 2500 + 8000 + 100)
  // The game has begun on a new save beside the old one.
  expect(game.data.career.trips).toBe(0)
  game.firstScreen.pickAct('go')
  expect(game.saves.status()).toBe('浏览器本地存储 · 原存档待确认')
  await pass(1500 + 8000)
  idb.deaf = false
  expect(seen.help).toBeNull()
  await pass(5000)
  // The found progress is offered and not swapped in, since the player may have begun to play.
  expect(seen.help).toMatchObject({
    recoveryAllowed: true,
    recoveries: [{ id: 'legacy-idb', rows: expect.arrayContaining([['网约车', '1 辆 · 出车 0 天 · 完单 50 单']]) }],
    current: [['存款', '¥0.0'], expect.anything()],
    earlier: [],
  })
  expect(await made.answerHelp('restore:legacy-idb')).toEqual({ ok: true })
  expect(seen.reloads).toBe(1)
  expect((await visit(reopened(made))).game.data.career.trips).toBe(50)
})

test('a store that stays silent is asked six times', async () => {
  const made = testGame()
  made.idb.deaf = true
  await visit(made, 11_000)
  // Watched only from here on, so the reads of the visit itself do not count.
  const recheck = vi.spyOn(made.game.storage, 'recheck')
  await pass(3_600_000)
  expect(recheck).toHaveBeenCalledTimes(6)
})

test('without any storage the game is played and says that nothing is safe', async () => {
  const [ls, idb] = [new FakeStore('ls'), new FakeStore('idb')]
  // One store can be read but not written, the other is not there at all.
  ls.writable = idb.present = idb.writable = false
  const { game, seen } = await visit(testGame(ls, idb))
  game.firstScreen.pickAct('go')
  for (let n = 0; n < 2; n++) expect(await game.saves.save()).toBe(false)
  expect(seen.screen).toBe('home')
  // Repeated failures bring one warning, not one for each save.
  expect(seen.toasts.filter(text => text.includes('还没有确认成功'))).toHaveLength(1)
  expect(game.saves.status()).toBe('不可用（保存未确认）')
})

test('a reset needs two answers and leaves nothing of the old game', async () => {
  const made = testGame()
  made.ls.texts.set(MAIN, played(5, { cash: 900 }))
  const { game, seen } = await visit(made)
  // The second answer is no, so the money must still be there.
  seen.answers = [true, false]
  await game.resetGame()
  expect(game.data.career.cash).toBe(900)
  seen.answers = [true, true]
  await game.resetGame()
  expect(seen.screen).toMatchObject({ orient: true })
  // The backup has to be replaced too, or the old game could come back from it.
  const copies = ['', '/backup'].map(ending => JSON.parse(made.ls.texts.get(MAIN + ending) ?? '') as Save)
  expect(copies.map(({ career }) => career.cash)).toEqual([0, 0])
})

test.each([
  ['nothing changed', () => {}, true, false],
  ['a commit replaced the save', (game: { data: Save }) => (game.data = structuredClone(game.data)), false, false],
  ['the drive ended', (game: { sim: unknown }) => (game.sim = null), false, true],
])('a yes counts only for what was asked: %s', async (_, meanwhile, goesOn, paused) => {
  const { game, seen } = await visit(testGame())
  Object.assign(game, { mode: 'drive', sim: {} })
  seen.answers = [true]
  // Not awaited yet, so that the change happens between the question and its answer.
  const asked = game.askConfirm('?', () => 'done')
  meanwhile(game)
  // The replaced save has equal content and still voids the yes, so it is the object that counts
  // and not its values.
  expect([await asked, game.paused]).toEqual([goesOn ? 'done' : false, paused])
})
