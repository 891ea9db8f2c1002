/*
 * Plays random but repeatable histories of a player on two fake stores and checks that no
 * confirmed progress has gone. A map holds the highest trips confirmed for each line, and a visit
 * that can read the database at its start compares it with the save that was loaded and the copies
 * offered for recovery. The texts pass from visit to visit, while the stores and the storage are
 * made anew.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Save } from '../../career/record'
import { rng } from '../../core/random'
import { deviceClock } from '../clock'
import { FakeStore, type Fault } from './fake-store.fixture'
import { createStorage } from './storage'
import { missingStore } from './store'

const FAULTS: Fault[] = ['lose', 'hang', 'hang before writing', 'late']
const parse = (raw: string): Save => JSON.parse(raw)
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** A line of play is told by its days; its trips only rise. */
interface Progress {
  trips: number
  days: number
}
const text = (career: Progress) => JSON.stringify({ v: 3, career })

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }))
afterEach(() => void vi.useRealTimers())

/** Visits in which the database fails at random while the player saves, keeps and switches. */
async function play(seed: number): Promise<void> {
  const R = rng(seed)
  const confirmed = new Map([[1, 500]])
  let ls = new FakeStore('ls')
  let idb = new FakeStore('idb', new Map([['quarvex/save/1', text({ trips: 500, days: 1 })]]))

  for (let visit = 0; visit < 8; visit++) {
    ls = new FakeStore('ls', new Map(ls.texts))
    idb = new FakeStore('idb', new Map(idb.texts))
    // At its start the first visit can't read the old save of 500 trips, so it begins a second
    // line with days 2. The last visit can always read.
    idb.deaf = visit === 0 || (visit < 7 && R() < 0.35)
    idb.faults = Array.from({ length: 60 }, () => (R() < 0.1 ? FAULTS[Math.floor(R() * FAULTS.length)] : undefined))
    const storage = createStorage([missingStore('nmq'), ls, idb], deviceClock)
    await storage.init()
    const reading = storage.readSave(parse)
    await pass(6000)
    const result = await reading
    const career: Progress = result.status === 'loaded' ? { ...result.data.career } : { trips: 0, days: 2 }

    const there = [career, ...storage.recoveryList().map(({ data }) => data.career)]
    for (const [line, trips] of idb.deaf ? [] : confirmed) {
      const kept = there.filter(({ days }) => days === line).map(copy => copy.trips)
      // With no copy of the line left, Math.max gives -Infinity and the check fails as well. More
      // trips than confirmed are fine, since a save reported as failed may still have been
      // written.
      expect(Math.max(...kept), `seed ${seed}, visit ${visit}, line ${line}`).toBeGreaterThanOrEqual(trips)
    }

    for (let step = 0; step < 6; step++) {
      const choice = R()
      const others = storage.recoveryList()
      if (choice < 0.6) {
        career.trips++
        if (await storage.set(text(career))) confirmed.set(career.days, career.trips)
      } else if (choice < 0.75) {
        idb.deaf = false
        await Promise.all([R() < 0.5 ? storage.recheck() : storage.reopen(), pass(6000)])
      } else if (choice < 0.87) storage.acknowledge()
      else if (others.length) {
        const { id } = others[Math.floor(R() * others.length)]
        if (await storage.restore(id, text(career))) confirmed.set(career.days, career.trips)
        break
      }
    }
    // Ten seconds outlast the 6000 ms of a late write; without them the next visit can start while
    // such answers are still open.
    if (R() < 0.5) await pass(10_000)
  }
}

test('whatever the player keeps or switches to, no line of play loses a confirmed trip', async () => {
  for (let seed = 1; seed <= 200; seed++) await play(seed)
})
