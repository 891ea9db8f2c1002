/*
 * Lets several storages work on the same two maps, as pages of one device do, and checks that a
 * save is confirmed only for a page that knows the latest one. Each step draws one act: open,
 * close, move the clock or save. The step's number is the trips saved, so each save can be told
 * from the others.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Save } from '../../career/record'
import { rng } from '../../core/random'
import { deviceClock } from '../clock'
import { FakeStore } from './fake-store.fixture'
import { createStorage } from './storage'
import { missingStore } from './store'

const parse = (raw: string): Save => JSON.parse(raw)
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000_000 }))
afterEach(() => void vi.useRealTimers())

/** Up to three pages of one device save in turn, are closed and opened, while its clock jumps and its database is slow. */
async function play(seed: number): Promise<void> {
  const R = rng(seed)
  const device = { ls: new Map<string, string>(), idb: new Map<string, string>() }
  const pages: { began: number; storage: ReturnType<typeof createStorage> }[] = []
  const confirmed = { trips: 0, by: pages[0] }
  const where = (trips: number) => `seed ${seed}, trip ${trips}`

  async function open(): Promise<void> {
    const idb = new FakeStore('idb', device.idb)
    idb.faults = Array.from({ length: 40 }, () => (R() < 0.2 ? 'late' : undefined))
    const storage = createStorage([missingStore('nmq'), new FakeStore('ls', device.ls), idb], deviceClock)
    await storage.init()
    const result = await storage.readSave(parse)
    const began = result.status === 'loaded' ? result.data.career.trips : 0
    expect(began, where(confirmed.trips)).toBe(confirmed.trips)
    pages.push({ began, storage })
  }

  for (let trips = 1; trips <= 50; trips++) {
    const choice = R()
    // With three pages open, a draw below 0.15 falls through and closes one.
    if (!pages.length || (choice < 0.15 && pages.length < 3)) await open()
    else if (choice < 0.25) pages.splice(Math.floor(R() * pages.length), 1)
    else if (choice < 0.35) vi.setSystemTime(Date.now() + (R() - 0.5) * 1e8)
    else {
      const page = pages[Math.floor(R() * pages.length)]
      if (!(await page.storage.set(JSON.stringify({ v: 3, career: { trips } })))) continue
      // A page may take over only if it began with the last confirmed save. If A confirms 5 and B
      // then opens, B begins at 5 and may save 7; after that a save confirmed for A would fail
      // here.
      if (confirmed.by !== page) expect(page.began, where(trips)).toBe(confirmed.trips)
      Object.assign(confirmed, { trips, by: page })
      if (R() < 0.3) await pass(7000)
    }
  }
}

test('of several pages none writes over what another has saved, whatever the clock says', async () => {
  for (let seed = 1; seed <= 100; seed++) await play(seed)
})
