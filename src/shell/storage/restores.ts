// Switching to another copy of the progress. Whatever a switch replaces is kept first, on every channel that it touches.
import type { StorageFields } from '../../career/record'
import { type Archived, archiveOf, foundCopy, preserved, readCopy, validId } from './copies'
import { type Channel, listFound, newLine, nextStamp, ready, requiredChannel, type Vault, withArchives } from './vault'
import type { Writing } from './writing'

/** names the switch that `importSave` begins, for a retry */
export const IMPORT = 'cloud-import'

export function createRestores(vault: Vault, writing: Writing, unconfirmed: () => boolean) {
  const { channels, clock, flags } = vault
  const idle = (): boolean => flags.canSave && !flags.restoring

  const coveredBy =
    (archives: readonly Archived[]) =>
    ({ readable, foreign }: Channel): boolean =>
      readable && foreign.length > 0 && preserved(foreign, vault.found, archives)

  /** The player has seen the copies and keeps what he plays. The next save carries them as archives. */
  function acknowledge(): boolean {
    if (!vault.line || !vault.found.length || !idle()) return false
    const archives = vault.found.map(({ archive }) => archive)
    vault.line = withArchives(
      vault.line,
      archives.map(({ id }) => id),
    )
    for (const channel of channels) {
      if (channel.safe || channel.blocked || !coveredBy(archives)(channel)) continue
      channel.safe = true
      channel.settled = false
    }
    flags.provisional &&= unconfirmed()
    writing.changed()
    return true
  }

  /** Where a switch may write. It opens no channel for ordinary saves. */
  function targetsFor(archives: readonly Archived[]): Channel[] {
    const open = channels.filter(ready)
    const recoverable = channels.filter(channel => channel.writable && !channel.blocked && coveredBy(archives)(channel))
    const required = requiredChannel(vault)
    if (required && !ready(required)) return recoverable.includes(required) ? [...open, required] : []
    return open.length ? open : recoverable
  }

  /** Sends the same job again, to the channels that it was meant for and that have answered. */
  function retryRestore(id: string): Promise<boolean> {
    const { attempt } = vault
    if (attempt?.id !== id || !attempt.job || writing.outOfDate()) return Promise.resolve(false)
    if (!writing.isConfirmed(attempt.job)) {
      writing.renew()
      writing.send(
        attempt.job,
        attempt.targets.filter(channel => !channel.writing),
      )
    }
    return writing.waitFor(attempt.job)
  }

  function switchTo(id: string, current: string): Promise<boolean> {
    const { line, parse, found } = vault
    const chosen = found.find(copy => copy.id === id)
    if (!chosen || !line || !parse || !idle()) return Promise.resolve(false)
    const archives = found.map(({ archive }) => archive)
    try {
      parse(current)
      const stamped: StorageFields = { ...JSON.parse(current), _savedAt: Math.max(clock.now(), vault.stamp) }
      archives.push(archiveOf(line.id, JSON.stringify(stamped)))
    } catch {
      return Promise.resolve(false)
    }
    const targets = targetsFor(archives)
    if (!targets.length) return Promise.resolve(false)
    vault.attempt = { id, job: null, targets }
    flags.restoring = true
    const next = withArchives(
      { ...line, id },
      archives.map(archive => archive.id),
    )
    return writing.write(chosen.raw, { restoration: { line: next, archives, targets } })
  }

  /** Goes back to the save of an earlier start. The present one takes its place among the snapshots. */
  async function restoreEarlier(id: string, current: string): Promise<boolean> {
    const earlier = vault.earlier.find(save => save.id === id)
    if (!earlier || !idle()) return false
    let keep: string
    try {
      vault.parse?.(current)
      keep = JSON.stringify({ ...JSON.parse(current), _savedAt: nextStamp(vault) })
    } catch {
      return false
    }
    flags.restoring = true
    const confirmed = await writing.write(earlier.raw, { keep })
    if (!confirmed) {
      flags.restoring = false
      writing.changed()
    }
    return confirmed
  }

  /**
   * Writes a save and keeps the one that it replaces under an id, as it was stored, for the player to switch back. A
   * retry keeps the very same text.
   * @param original the replaced save, in case none was stored
   */
  async function setRetaining(text: string, original: string, id: string): Promise<boolean> {
    const { parse } = vault
    if (!idle() || !parse || !validId(id)) return false
    const before = vault.retained?.archive.id === id ? vault.retained : null
    const kept =
      before?.archive.raw ?? vault.found.find(copy => copy.id === id)?.archive.raw ?? writing.confirmedRaw() ?? original
    try {
      parse(kept)
      const line = withArchives(before?.line ?? vault.line ?? newLine(vault), [id])
      vault.retained = { line, archive: archiveOf(id, kept) }
    } catch {
      return false
    }
    const { retained } = vault
    if (!(await writing.write(text, { retained }))) return false
    vault.line = retained.line
    listFound(vault, foundCopy(readCopy(retained.archive.raw, parse, channels[0].name, false), id))
    return true
  }

  /** From the next write on, this save lies beside the one that is played, for the player to switch back. */
  function keepBeside(raw: string, id: string): void {
    if (!vault.parse) return
    vault.line = withArchives(vault.line ?? newLine(vault), [id])
    listFound(vault, foundCopy(readCopy(raw, vault.parse, channels[0].name, false), id))
  }

  /** Switches to a save from outside and keeps the originals. */
  async function importSave(text: string, originals: readonly Archived[], keepLocked = false): Promise<boolean> {
    const { parse } = vault
    const targets = channels.filter(ready)
    if (!idle() || !parse || !targets.length) return false
    const archives = vault.found.map(({ archive }) => archive)
    let line = vault.line ?? newLine(vault)
    try {
      parse(text)
      for (const { id, raw } of originals) {
        if (!validId(id) || archives.some(archive => archive.id === id)) return false
        parse(raw)
        archives.push(archiveOf(id, raw))
      }
      line = withArchives(
        line,
        originals.map(({ id }) => id),
      )
    } catch {
      return false
    }
    vault.attempt = { id: IMPORT, job: null, targets }
    flags.restoring = true
    if (!(await writing.write(text, { restoration: { line, archives, targets } }))) return false
    vault.line = line
    for (const { id, raw } of archives) {
      listFound(vault, foundCopy(readCopy(raw, parse, channels[0].name, false), id))
    }
    if (!keepLocked) {
      vault.attempt = null
      flags.restoring = false
    }
    return true
  }

  return {
    acknowledge,
    keepBeside,
    setRetaining,
    importSave,

    /** @param current text of the live save. After a confirmed switch only a reload may follow. */
    restore(id: string, current: string): Promise<boolean> {
      if (id.startsWith('snap-')) return restoreEarlier(id, current)
      return vault.attempt ? retryRestore(id) : switchTo(id, current)
    },
  }
}
