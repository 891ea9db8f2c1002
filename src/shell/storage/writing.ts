// Every write of the save: checked, stamped, written to each channel that may have it, read back, and only then
// counted. The backup is always the state that the channel confirmed before.

import type { SaveLine, StorageFields } from '../../career/record'
import type { Archived } from './copies'
import { isSuperseded } from './other-page'
import { SILENCE, TIMEOUT } from './store'
import {
  backendLabel,
  type Channel,
  type Job,
  newLine,
  nextStamp,
  ready,
  requiredChannel,
  type Slot,
  type Vault,
} from './vault'

export interface WriteOptions {
  /** the player starts anew: a new line that may overwrite what was read */
  reset?: boolean
  /** a switch to another copy, which only its targets take */
  restoration?: { line: SaveLine; archives: Archived[]; targets: Channel[] }
  /** goes into a snapshot slot of each channel first */
  keep?: string
  /** the save that this one replaces, kept beside it */
  retained?: { line: SaveLine; archive: Archived }
}

/** Characters: the browser's small store can't hold five copies of a longer save, as a truck's with its road may be. */
const LONGEST_SNAPSHOT = 900_000

/** -1 when the text needs no slot or none may be used. */
function snapshotSlot(ring: readonly Slot[], text: string): number {
  const readable = ring.filter(({ ok }) => ok)
  if (!readable.length || readable.some(({ raw }) => raw === text)) return -1
  const oldest = readable.reduce((best, slot) => (slot.at < best.at ? slot : best))
  return ring.indexOf(readable.find(({ raw }) => raw === null) ?? oldest)
}

/**
 * The writes of one job in their order, as [key ending, text]; each is told whether its text came back. The last
 * answer says whether the save itself stands.
 */
function* writes(channel: Channel, job: Job, now: number): Generator<[string, string], boolean, boolean> {
  const replaced = job.restore || (channel.resetAt > 0 && job.stamp >= channel.resetAt)
  const backup = replaced ? job.text : (channel.record?.raw ?? job.text)
  const kept = job.keep ?? channel.opened
  channel.opened = null

  const { ring } = channel
  const fits = kept !== null && (channel.name !== 'ls' || kept.length <= LONGEST_SNAPSHOT)
  const slot = ring && fits ? snapshotSlot(ring, kept) : -1
  if (ring && kept !== null && slot >= 0) {
    const at = Math.max(now, ...ring.map(each => each.at + 1))
    const written = yield [`/snap/${slot}`, JSON.stringify({ at, raw: kept })]
    ring[slot] = written ? { ok: true, at, raw: kept } : { ok: false, at: 0, raw: null }
  }
  for (const { id, raw } of job.archives) {
    if (channel.archived.get(id) === raw) continue
    if (!(yield [`/recovery/${id}`, raw])) return false
    channel.archived.set(id, raw)
  }
  return (yield ['/backup', backup]) && (yield ['', job.text])
}

export type Writing = ReturnType<typeof createWriting>

export function createWriting(vault: Vault) {
  const { channels, clock, cloud, flags } = vault
  const waiting = new Set<{ job: Job; resolve: (confirmed: boolean) => void }>()
  let reported = 0

  function witnesses(): readonly Channel[] {
    const required = requiredChannel(vault)
    return required ? [required] : channels
  }

  /** A later confirmed save confirms every earlier one. */
  const isConfirmed = (job: Job): boolean => witnesses().some(({ record }) => record && record.confirmed >= job.stamp)

  function newestConfirmed() {
    const records = witnesses().flatMap(({ record }) => (record?.confirmed ? [record] : []))
    return records.sort((a, b) => b.confirmed - a.confirmed)[0]
  }

  function tellCloud(): void {
    const newest = cloud && newestConfirmed()
    if (!newest || newest.confirmed <= reported) return
    reported = newest.confirmed
    cloud.saved(newest.raw)
  }

  /** Brings the flags up to date and tells everyone who waits. What listeners do wrong must not stop the writes. */
  function changed(): void {
    const { latest } = vault
    if (latest && !vault.rejected) {
      flags.lastOk = isConfirmed(latest)
      flags.pending = !flags.lastOk && channels.some(({ writing, timedOut }) => writing && !timedOut)
    }
    for (const { job, resolve } of [...waiting]) if (isConfirmed(job)) resolve(true)
    for (const tell of [tellCloud, () => flags.onChange?.()]) {
      try {
        tell()
      } catch (error) {
        console.error('[save]', error)
      }
    }
  }

  /** Another page has saved meanwhile: whoever listens is told. */
  function outOfDate(): boolean {
    if (isSuperseded(vault)) changed()
    return flags.superseded
  }

  /** True as soon as the job is confirmed, else what is known after a while. The write goes on. */
  function waitFor(job: Job): Promise<boolean> {
    if (isConfirmed(job)) return Promise.resolve(true)
    return new Promise(resolve => {
      const stop = clock.after(TIMEOUT, () => entry.resolve(isConfirmed(job)))
      const entry = {
        job,
        resolve(confirmed: boolean) {
          stop()
          waiting.delete(entry)
          resolve(confirmed)
        },
      }
      waiting.add(entry)
    })
  }

  /** Does a job step by step, in this very turn where the store answers in it. Once the lock was taken from it, it stops. */
  function perform(channel: Channel, job: Job, lock: object): boolean | Promise<boolean> {
    const steps = writes(channel, job, clock.now())
    const advance = (written?: boolean): boolean | Promise<boolean> => {
      if (channel.writing !== lock) return false
      const step = steps.next(written as boolean)
      if (step.done) return step.value
      const [ending, text] = step.value
      channel.askedAt = clock.now()
      const answer = channel.store.put(vault.key + ending, text)
      return typeof answer === 'boolean' ? advance(answer) : answer.then(advance)
    }
    return advance()
  }

  /** Starts the waiting job of a channel unless one is in flight. A store that never answers keeps its lock until `renew`. */
  function pump(channel: Channel): void {
    const job = channel.queued
    if (!job || channel.writing) return
    const lock = {}
    channel.queued = null
    channel.writing = lock
    channel.timedOut = false
    const stop = clock.after(TIMEOUT, () => {
      channel.timedOut = true
      changed()
    })
    const finish = (written: boolean): void => {
      if (channel.writing !== lock) return
      stop()
      channel.writing = null
      if (written) {
        channel.record = { raw: job.text, confirmed: job.stamp }
        if (channel.resetAt <= job.stamp) channel.resetAt = 0
      }
      changed()
      pump(channel)
    }
    const outcome = perform(channel, job, lock)
    if (typeof outcome === 'boolean') finish(outcome)
    else void outcome.then(finish, () => finish(false))
  }

  function send(job: Job, targets: readonly Channel[]): void {
    for (const channel of targets) channel.queued = job
    for (const channel of channels) pump(channel)
    changed()
  }

  /** The player tries again: a store that failed or fell silent is asked anew, where no late write can do harm. */
  function renew(): void {
    for (const channel of channels) {
      const answers = channel.writing ? clock.now() - channel.askedAt < SILENCE : ready(channel)
      if (answers || !channel.store.renew) continue
      channel.store.renew()
      channel.writing = null
      pump(channel)
    }
  }

  function decorate(save: object): void {
    try {
      cloud?.decorate(save)
    } catch {
      delete (save as { _pimCloud?: unknown })._pimCloud
    }
  }

  /** The stamped text of a valid save. Throws for any other. */
  function stamped(text: string, line: SaveLine | null): string {
    const save = JSON.parse(text) as StorageFields
    decorate(save)
    delete save._recovery
    if (line) save._recovery = line
    save._savedAt = nextStamp(vault)
    return JSON.stringify(save)
  }

  /** The copies that the player keeps beside his save travel with every write. */
  function keptArchives(): Archived[] {
    const ids = vault.line?.archives ?? []
    return vault.found.filter(({ id }) => ids.includes(id)).map(({ archive }) => archive)
  }

  /**
   * Writes a save in the calling turn as far as the channels allow. True once one of them has read it back, false when
   * it was refused or nothing is known after a while.
   */
  function write(text: string, options: WriteOptions = {}): Promise<boolean> {
    const { reset = false, restoration, keep = null, retained } = options
    if ((!flags.canSave && !reset) || outOfDate()) return Promise.resolve(false)
    let job: Job
    try {
      vault.parse?.(text)
      if (reset) {
        vault.line = newLine(vault)
        vault.found = []
      }
      job = {
        text: stamped(text, restoration?.line ?? retained?.line ?? vault.line),
        stamp: vault.stamp,
        restore: !!restoration,
        keep,
        archives: [...(restoration?.archives ?? keptArchives()), ...(retained ? [retained.archive] : [])],
      }
    } catch {
      vault.rejected = true
      flags.lastOk = false
      flags.pending = false
      changed()
      return Promise.resolve(false)
    }
    vault.rejected = false
    vault.latest = job
    if (restoration && vault.attempt) vault.attempt.job = job
    if (reset) {
      flags.canSave = true
      flags.readWarning = false
      for (const channel of channels) channel.resetAt = job.stamp
    }
    const targets = restoration?.targets ?? channels.filter(ready)
    send(job, targets)
    return targets.length ? waitFor(job) : Promise.resolve(false)
  }

  return {
    write,
    send,
    renew,
    waitFor,
    changed,
    isConfirmed,
    outOfDate,

    flush(): Promise<boolean> {
      if (vault.rejected) return Promise.resolve(false)
      return vault.latest ? waitFor(vault.latest) : Promise.resolve(flags.lastOk)
    },

    label(): string {
      const { latest } = vault
      const holder = latest && channels.find(({ record }) => record && record.confirmed >= latest.stamp)
      return holder?.store.label ?? backendLabel(vault) ?? '检测中…'
    },

    confirmedRaw: (): string | null => newestConfirmed()?.raw ?? vault.loaded,
  }
}
