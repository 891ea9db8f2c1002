/*
 * Drives the whole save storage through its public methods against two fake stores, on timers that
 * move only when a test moves them. A test usually fills the stores' texts, opens the page with
 * `start`, saves or switches, and then compares the texts and write logs that the stores hold.
 * Reopening goes through `restart`, so that only what was written survives, and no flag or pending
 * job. The variables `ls` and `idb` are shared and made anew before each test; some tests replace
 * them after a restart.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Save } from '../../career/record'
import { deviceClock } from '../clock'
import { FakeStore, type Fault } from './fake-store.fixture'
import { createStorage } from './storage'
import { missingStore } from './store'

/**
 * The tests spell out the key that `createStorage` builds from `NAMESPACE` and `SAVE_KEY`, so it
 * fits only while the build profile sets no other namespace.
 */
const MAIN = 'quarvex/save/1'

/**
 * The version is checked before the career, so `text(1, { v: 10 })` counts as newer although its
 * career is sound. The text `[]` is valid JSON and fails only at the career check.
 */
const parse = (raw: string): Save => {
  const save = JSON.parse(raw)
  if (save.v > 9) throw Object.assign(new Error('newer'), { code: 'save-newer' })
  if (!save.career) throw new Error('invalid career')
  return save
}
/**
 * The extra fields are spread last and can therefore replace `v` or `career`.
 */
const text = (trips: number, fields: object = {}) => JSON.stringify({ v: 3, career: { trips }, ...fields })
const trips = (raw: string | null | undefined) => (raw ? (JSON.parse(raw) as Save).career.trips : null)

/** The page opens on a device. */
async function start(ls: FakeStore, idb: FakeStore) {
  const storage = createStorage([missingStore('nmq'), ls, idb], deviceClock)
  await storage.init()
  // The reading is not awaited yet: a store that doesn't answer is given up only by a timer, and
  // that timer stands still until the next line moves it. The 3000 ms lie beyond `TIMEOUT`, which
  // is 2500.
  const reading = storage.readSave(parse)
  await vi.advanceTimersByTimeAsync(3000)
  return { storage, result: await reading }
}

/** The page is closed and opened again; the device keeps what was written. */
const restart = (...stores: FakeStore[]) => stores.map(({ name, texts }) => new FakeStore(name, new Map(texts)))

/**
 * One default step outlasts `TIMEOUT` (2500) but not `SILENCE` (8000), so callers stop waiting
 * while a silent write still counts as under way.
 */
const pass = (ms = 3000) => vi.advanceTimersByTimeAsync(ms)

let ls: FakeStore
let idb: FakeStore
beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  ls = new FakeStore('ls')
  idb = new FakeStore('idb')
})
afterEach(() => vi.useRealTimers())

test('a save is safe before the calling turn ends, and the backup is the state confirmed before', async () => {
  const { storage, result } = await start(ls, idb)
  expect(result).toEqual({ status: 'empty', provisional: false })
  // Neither promise is awaited and no timer moves, so the checks below see only what was written
  // within this very turn.
  void storage.set(text(1))
  void storage.set(text(2))
  expect([trips(ls.texts.get(MAIN)), trips(ls.texts.get(`${MAIN}/backup`)), storage.lastOk]).toEqual([2, 1, true])
  expect(storage.label()).toBe('浏览器本地存储')
})

test('a slow store gets the job in flight and the newest one', async () => {
  const { storage } = await start(ls, idb)
  idb.faults = ['late']
  for (const n of [1, 2, 3]) void storage.set(text(n))
  await pass(10_000)
  // Three saves lead to four writes, a backup and a main text for each of two jobs. Save 2 is
  // overtaken by 3 while 1 is in flight, which is why the backup holds 1 and not 2.
  expect(idb.log).toHaveLength(4)
  expect([trips(idb.texts.get(MAIN)), trips(idb.texts.get(`${MAIN}/backup`))]).toEqual([3, 1])
})

// Two saves come after a start on an old save; one store fails at one step, the other may be missing altogether.
const FAULTS: Fault[] = ['lose', 'hang', 'hang before writing', 'late']
test.each(
  FAULTS.flatMap(fault =>
    (['ls', 'idb'] as const).flatMap(name => [true, false].map(alone => ({ fault, name, alone }))),
  ),
)('no confirmed progress is lost when $name meets "$fault" (alone: $alone)', async ({ fault, name, alone }) => {
  // The empty entries before the fault shift it by one write per round, so that it strikes at
  // positions 0 to 5 of the sequence of writes.
  for (let step = 0; step < 6; step++) {
    const old = new Map([[MAIN, text(1, { _savedAt: 5 })]])
    const stores = { ls: new FakeStore('ls', new Map(old)), idb: new FakeStore('idb', new Map(old)) }
    if (alone) stores[name === 'ls' ? 'idb' : 'ls'].present = stores[name === 'ls' ? 'idb' : 'ls'].writable = false
    stores[name].faults = [...Array<undefined>(step), fault]
    const { storage } = await start(stores.ls, stores.idb)
    let confirmed = 1
    for (const n of [2, 3]) {
      const saving = storage.set(text(n))
      await pass()
      // A save counts as confirmed if its promise said so or if `lastOk` is set once the wait is
      // over.
      if ((await saving) || storage.lastOk) confirmed = n
    }
    const [lsAgain, idbAgain] = restart(stores.ls, stores.idb) as [FakeStore, FakeStore]
    lsAgain.present = stores.ls.present
    idbAgain.present = stores.idb.present
    const { result } = await start(lsAgain, idbAgain)
    // More than the confirmed progress is allowed, since an unconfirmed write may have landed all
    // the same. A start that loads nothing yields `false`, which fails the comparison.
    expect(result.status === 'loaded' && result.data.career.trips).toBeGreaterThanOrEqual(confirmed)
    // With a second store that works, each save must be confirmed in spite of the fault.
    if (!alone) expect(confirmed).toBe(3)
  }
})

test('a write that ends after the wait still counts, and its store stays locked until then', async () => {
  ls.present = ls.writable = false
  const { storage } = await start(ls, idb)
  // The first write passes and the second is late, so the first save stalls halfway through its
  // two writes.
  idb.faults = [undefined, 'late']
  const first = storage.set(text(1))
  expect(storage.pending).toBe(true)
  await pass()
  expect([await first, storage.pending, storage.lastOk]).toEqual([false, false, false])
  const second = storage.set(text(2))
  // The log has not grown: the second save waits until the late write has answered, although
  // nobody waits for the first save any more.
  expect(idb.log).toHaveLength(2)
  await pass(4000)
  expect([await second, storage.lastOk, trips(idb.texts.get(MAIN))]).toEqual([false, true, 2])
})

test('a retry does not wait for ever for a write that never answers', async () => {
  // The small store holds more than the database, and can't be read at the start.
  ls.texts.set(MAIN, text(8, { _savedAt: 90 }))
  idb.texts.set(MAIN, text(7, { _savedAt: 10 }))
  ls.deaf = true
  const { storage } = await start(ls, idb)
  ls.deaf = false
  idb.faults = ['hang']
  const answers: boolean[] = []
  // The rounds begin 0, 3000, 6000 and 9000 ms after the first save. Only the last begins beyond
  // `SILENCE`, so only there can `reopen`, which renews before `set` is called, leave the hanging
  // write behind. The small store stays closed throughout, because its 8 trips are later than the
  // 7 that the game began with.
  for (const n of [9, 10, 11, 12]) {
    const [, saved] = await Promise.all([storage.reopen(), storage.set(text(n)), pass()])
    answers.push(saved)
  }
  expect(answers).toEqual([false, false, false, true])
  expect([trips(idb.texts.get(MAIN)), trips(ls.texts.get(MAIN)), storage.lastOk]).toEqual([12, 8, true])
})

// Each place is a store and a key ending around a colon, so `idb:/backup` is the database's backup
// and `ls:` the main text. The pair holds trips and time: in the first row 2 trips at time 2 win
// over 9 trips at time 1.
test.each<[string, Record<string, [number, number]>, number]>([
  ['the later time', { 'ls:': [9, 1], 'idb:': [2, 2] }, 2],
  ['more trips', { 'ls:': [4, 1], 'idb:/backup': [7, 1] }, 7],
  ['any time over one that no clock can show', { 'ls:': [4, 1e300], 'idb:': [3, 1] }, 3],
])('of two copies the newer is played: %s', async (_, copies, played) => {
  for (const [place, [n, _savedAt]] of Object.entries(copies)) {
    const [name, ending] = place.split(':') as [string, string]
    const store = name === 'ls' ? ls : idb
    store.texts.set(MAIN + ending, text(n, { _savedAt }))
  }
  const { result } = await start(ls, idb)
  expect(result).toMatchObject({ status: 'loaded', data: { career: { trips: played } } })
})

test('a line that began beside an unread save wins over older lines, whatever their time', async () => {
  const _recovery = { version: 1, id: 'new-line', pending: ['idb'], archives: [] }
  ls.texts.set(MAIN, text(1, { _savedAt: 10, _recovery }))
  idb.texts.set(MAIN, text(50, { _savedAt: 99 }))
  const { storage, result } = await start(ls, idb)
  expect(result).toMatchObject({ data: { career: { trips: 1 } } })
  await storage.set(text(2))
  // The database keeps its 50 trips untouched, and they are offered to the player as one unseen
  // copy.
  expect([idb.log, storage.unseen()]).toEqual([[], 1])
})

// In the first two rows a sound save with 9 trips lies in the other store. It is still not played,
// because a save over a copy that can't be judged might destroy it.
test.each([
  ['a newer game wrote one copy', text(9), text(1, { v: 10 }), 'newer'],
  ['a copy carries a mark that nobody knows', text(9), text(1, { _recovery: null }), 'damaged'],
  ['every copy is damaged', '{', '[]', 'damaged'],
])('nothing is written when %s', async (_, main, backup, kind) => {
  ls.texts.set(MAIN, main)
  idb.texts.set(`${MAIN}/backup`, backup)
  const { storage, result } = await start(ls, idb)
  expect(result).toMatchObject({ status: 'error', kind })
  expect(await storage.set(text(1))).toBe(false)
  expect([...ls.log, ...idb.log]).toEqual([])
  expect(storage.diagnostics()).not.toContain(backup)
})

test('one damaged copy beside a sound one is repaired by the next save', async () => {
  ls.texts.set(MAIN, 'torn').set(`${MAIN}/backup`, text(4))
  const { storage, result } = await start(ls, idb)
  expect(result).toMatchObject({ status: 'loaded', recovered: true, data: { career: { trips: 4 } } })
  expect(await storage.set(text(5))).toBe(true)
  // The backup keeps the 4 trips; the torn main text must not take the place of the only sound
  // copy.
  expect([trips(ls.texts.get(MAIN)), trips(ls.texts.get(`${MAIN}/backup`))]).toEqual([5, 4])
})

test('the save of each start is kept once in a ring of three, and can be played again', async () => {
  for (let n = 1; n <= 5; n++) {
    // The system time jumps back here, so the order of the snapshots can't rest on the clock
    // alone.
    if (n === 4) vi.setSystemTime(10)
    const { storage } = await start(ls, idb)
    await storage.set(text(n))
    // A second save within the same start must not use up another place in the ring.
    await storage.set(text(n, { again: true }))
    await pass()
    ;[ls, idb] = restart(ls, idb) as [FakeStore, FakeStore]
  }
  const { storage } = await start(ls, idb)
  const earlier = storage.earlierList()
  // Start n finds the save of start n - 1, so starts 2 to 5 keep 1 to 4, and the fourth snapshot
  // pushes out the first. Save 5 is the one being played and not yet a snapshot.
  expect(earlier.map(({ data }) => data.career.trips)).toEqual([4, 3, 2])
  expect(await storage.restore(earlier[1].id, text(6))).toBe(true)
  // A confirmed switch leaves `restoring` set, so ordinary saves are refused until the page is
  // opened again.
  expect(await storage.set(text(7))).toBe(false)
  ;[ls, idb] = restart(ls, idb) as [FakeStore, FakeStore]
  const again = await start(ls, idb)
  expect(again.result).toMatchObject({ data: { career: { trips: 3 } } })
  expect(again.storage.earlierList().map(({ data }) => data.career.trips)).toContain(6)
})

/** A new game was begun while the old save could not be read; then it is found. */
async function foundOldSave() {
  idb.texts.set(MAIN, text(50, { _savedAt: 900 })).set(`${MAIN}/backup`, text(49, { _savedAt: 800 }))
  idb.deaf = true
  const { storage, result } = await start(ls, idb)
  expect(result).toEqual({ status: 'empty', provisional: true })
  expect(await storage.set(text(0))).toBe(true)
  idb.deaf = false
  // The main text and the backup count as one find, and the newer, with 50 trips, is listed.
  // Nothing is confirmed, because the database stays closed to saves until the player chooses.
  expect(await storage.recheck()).toEqual({ confirmed: 0, found: 1 })
  await storage.set(text(1))
  expect([idb.log, storage.unseen(), storage.recoveryList()[0]?.data.career.trips]).toEqual([[], 1, 50])
  return storage
}

test('an old save found later is never overwritten before the player kept the new game', async () => {
  const storage = await foundOldSave()
  expect(storage.acknowledge()).toBe(true)
  expect(storage.provisional).toBe(false)
  await storage.set(text(2))
  await pass()
  // The order matters: the old save lies in the ring and in an archive before the backup and the
  // main text are overwritten, so a break at any step leaves a copy of it.
  expect(idb.log.map(key => key.slice(MAIN.length))).toEqual(['/snap/0', '/recovery/legacy-idb', '/backup', ''])
  const again = await start(...(restart(ls, idb) as [FakeStore, FakeStore]))
  expect(again.result).toMatchObject({ data: { career: { trips: 2 } } })
  expect([again.storage.unseen(), again.storage.recoveryList()[0]?.data.career.trips]).toEqual([0, 50])
})

test('the player can switch to the old save and back, and loses neither', async () => {
  let storage = await foundOldSave()
  expect(await storage.restore('legacy-idb', text(3))).toBe(true)
  // Each round needs a fresh page, since a switch locks the one before. The first loads 50 and
  // saves 51; the second loads the 3 that was set aside, finds 51 beside it and saves 5.
  for (const [played, other, next] of [
    [50, 3, 51],
    [4, 51, 5],
  ] as const) {
    ;[ls, idb] = restart(ls, idb) as [FakeStore, FakeStore]
    const again = await start(ls, idb)
    storage = again.storage
    expect(again.result).toMatchObject({ data: { career: { trips: played === 4 ? 3 : 50 } } })
    const [found] = storage.recoveryList()
    expect([found?.data.career.trips, storage.unseen()]).toEqual([other, 0])
    await storage.set(text(next))
    await pass()
    expect(trips(idb.texts.get(MAIN))).toBe(next)
    expect(await storage.restore(found!.id, text(next))).toBe(true)
  }
})

test('a switch that no store confirms locks the save; a retry sends the very same text', async () => {
  const storage = await foundOldSave()
  ls.faults = ['lose']
  const first = storage.restore('legacy-idb', text(3))
  await pass()
  expect([await first, storage.restoring, await storage.set(text(9))]).toEqual([false, true, false])
  expect([trips(ls.texts.get(MAIN)), idb.log]).toEqual([1, []])
  expect(await storage.restore('other', text(9))).toBe(false)
  // The text with 9 trips is ignored: a retry sends the stored job again, whose archive was made
  // from the 3 trips of the first try.
  expect(await storage.restore('legacy-idb', text(9))).toBe(true)
  expect(trips(ls.texts.get(MAIN))).toBe(50)
})

test('a reset writes what could be read and nothing else, and its backup is the new game', async () => {
  ls.texts.set(MAIN, '{').set(`${MAIN}/backup`, '{')
  idb.deaf = true
  const { storage, result } = await start(ls, idb)
  expect(result).toMatchObject({ status: 'error', kind: 'damaged' })
  // The reset flag lifts the refusal that damaged copies cause, but the database, which never
  // answered, still gets no write.
  expect(await storage.set(text(0), true)).toBe(true)
  expect([trips(ls.texts.get(`${MAIN}/backup`)), idb.log]).toEqual([0, []])
})

test('a save that replaces a broken run keeps it under the same text however often it is tried', async () => {
  ls.texts.set(MAIN, text(7, { shift: 'broken' }))
  idb.present = idb.writable = false
  const { storage } = await start(ls, idb)
  // The third write is lost, so the first try fails after two writes have gone through.
  ls.faults = [undefined, undefined, 'lose']
  const first = storage.setRetaining(text(7), text(8), 'trip-1')
  await pass()
  expect([await first, storage.recoveryList()]).toEqual([false, []])
  // The same id finds the text kept by the first try, so the retry can't archive a half-finished
  // result instead. The text with 8 trips would serve only if no save had been stored.
  expect(await storage.setRetaining(text(7), text(8), 'trip-1')).toBe(true)
  expect(storage.recoveryList().map(({ id }) => id)).toEqual(['trip-1'])
  const again = await start(...(restart(ls, idb) as [FakeStore, FakeStore]))
  expect(again.storage.recoveryList()[0]?.data.shift).toBe('broken')
})

test('a save from outside keeps what it replaces', async () => {
  const { storage } = await start(ls, idb)
  await storage.set(text(1))
  // The bad id is refused before the switch locks anything, which is why the next import can go
  // ahead at once.
  expect(await storage.importSave(text(9), [{ id: 'Not an id', raw: text(1) }])).toBe(false)
  expect(await storage.importSave(text(9), [{ id: 'mine', raw: text(1) }])).toBe(true)
  await pass()
  const again = await start(...(restart(ls, idb) as [FakeStore, FakeStore]))
  expect(again.result).toMatchObject({ data: { career: { trips: 9 } } })
  expect(again.storage.recoveryList()).toMatchObject([{ id: 'mine', data: { career: { trips: 1 } } }])
})
