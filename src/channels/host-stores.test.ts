/*
 * Checks the save stores of three hosts against imitated hosts that keep their texts in memory. A
 * test sets options or faults on the shared `controls()`, opens a store over a map of texts and
 * looks at what the whole storage, or a single read, makes of the answers. `opened` puts the
 * host's store ahead of two fake browser stores, and `soon` drives the faked clock that the
 * waiting depends on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceClock } from '../shell/clock'
import { newGame } from '../shell/save/defaults'
import { parseSave } from '../shell/save/parse'
import { FakeStore } from '../shell/storage/fake-store.fixture'
import { createStorage } from '../shell/storage/storage'
import type { Store } from '../shell/storage/store'
import { standInHost } from './nembla/stand-in'
import { createStore as nemblaStore } from './nembla/store'
import { createStore as pimboStore } from './pimbo/store'
import { createStore as sorvikStore } from './sorvik/store'
import { controls, hostError, type StandInControls, standInStorage } from './stand-in'
import { forgetControls, memoryShelf } from './stand-in.fixture'

const STORES = {
  nembla: (texts?: Map<string, string>) => nemblaStore(standInHost(memoryShelf(texts), memoryShelf())),
  pimbo: (texts?: Map<string, string>) => pimboStore(standInStorage(memoryShelf(texts))),
  sorvik: (texts?: Map<string, string>) => sorvikStore(standInStorage(memoryShelf(texts))),
}
type Host = keyof typeof STORES

/**
 * The promise is already running when the clock moves on. Without these 9000 ms a silent host
 * would hang the test, since no faked timer fires by itself.
 */
const soon = async <Value>(promise: Promise<Value>) =>
  (await Promise.all([promise, vi.advanceTimersByTimeAsync(9000)]))[0]

async function opened(host: Store) {
  // The browser stores are new at each opening, so what a second opening finds can only come from
  // the host's map.
  const storage = createStorage([host, new FakeStore('ls'), new FakeStore('idb')], deviceClock)
  await soon(storage.init())
  return { storage, result: await soon(storage.readSave(parseSave)) }
}

const saveWith = (cash: number): string => JSON.stringify({ ...newGame(), career: { ...newGame().career, cash } })

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  forgetControls()
})

test.each<[Host, string]>([
  ['nembla', '平台本地存储'],
  ['pimbo', 'Pimbo 本地存储'],
  ['sorvik', 'Sorvik本地存储'],
])("%s keeps the save when the browser's copies are gone", async (host, label) => {
  const texts = new Map<string, string>()
  const { storage } = await opened(STORES[host](texts))
  expect([await soon(storage.set(saveWith(12))), storage.label()]).toEqual([true, label])
  expect((await opened(STORES[host](texts))).result).toMatchObject({ data: { career: { cash: 12 } } })
})

// Build 9459999 is 9459.999 thousand, just below the 9460 that the store asks for. `'x'` is no
// number and ends as build 0, which is read but not written.
test.each<[Partial<StandInControls>, string]>([
  [{}, '9520000.*平台本地存储：可写 / 读写已确认'],
  [{ options: { lateBuild: true } }, '9520000.*平台本地存储：可写'],
  [{ options: { build: 9_459_999 } }, '平台本地存储：不可用 / 客户端版本或写入接口不支持'],
  [{ options: { build: 'x' } }, '客户端构建：未知.*未确认可写 / 客户端版本未知\n  主档：无存档'],
  [{ options: { without: ['getStorage'] } }, '不可用 / 接口不可用'],
  [{ faults: { setStorage: { never: true } } }, '未确认可写 / 探测写入：超时'],
  [{ faults: { getStorage: { answer: { data: 'x' } } } }, '探测回读：结果不一致'],
])('nembla with %j is told in the diagnostics', async (host, text) => {
  Object.assign(controls(), host)
  expect((await opened(STORES.nembla())).storage.diagnostics()).toMatch(new RegExp(text, 's'))
})

const FAILED = 'a failed read'
// The list of keys settles what an empty answer means: null for a listed key is a failure, for an
// unlisted one it is no save. With a broken list the host's own complaint decides. Two silent
// calls of 2500 ms, one after the other, still end within the 9000 of `soon`.
test.each<[Host, StandInControls['faults'], listed: boolean, unknown]>([
  ['nembla', { getStorage: { answer: { data: null } } }, true, FAILED],
  ['nembla', { getStorage: { answer: { data: null } } }, false, null],
  ['nembla', { getStorage: { answer: { data: '' } } }, true, ''],
  ['nembla', { getStorage: { answer: { data: '' } } }, false, null],
  ['nembla', { getStorage: { error: hostError('data not found') } }, true, FAILED],
  ['nembla', { getStorageInfo: { answer: { keys: 'x' } } }, false, null],
  ['nembla', { getStorage: { never: true }, getStorageInfo: { never: true } }, false, FAILED],
  ['pimbo', { get: { answer: null } }, true, FAILED],
  ['pimbo', { get: { answer: '' } }, true, ''],
  ['pimbo', { keys: { answer: [1] } }, false, FAILED],
  ['sorvik', { get: { error: hostError('busy') } }, false, FAILED],
])('%s answering %j for a key that it holds (%s) gives %j', async (host, faults, listed, expected) => {
  controls().faults = faults
  const answer = await soon(STORES[host](new Map(listed ? [['key', 'text']] : [])).read('key', 2500))
  expect(answer.ok ? answer.v : FAILED).toBe(expected)
})

// The map is empty, so the reads have to consult the list; the probe asks the host directly and
// adds no call for it.
test('a read of the save asks for the list of keys once', async () => {
  await opened(STORES.nembla())
  expect(controls().calls.filter(([name]) => name === 'getStorageInfo')).toHaveLength(1)
})

test("on sorvik the browser's copies confirm no save", async () => {
  const { storage } = await opened(STORES.sorvik())
  controls().faults.set = { error: hostError('full') }
  expect([await soon(storage.set(saveWith(1))), storage.lastOk]).toEqual([false, false])
  controls().faults = {}
  expect([await soon(storage.set(saveWith(2))), storage.lastOk]).toEqual([true, true])
})
