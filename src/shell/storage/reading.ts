// The one way a save is read: every copy on every channel is judged, the newest is played, and a channel that could not
// be read is never taken for an empty one.

import type { Save } from '../../career/record'
import {
  type Copy,
  type FoundCopy,
  foundCopy,
  isMoment,
  newer,
  newest,
  type Parse,
  preserved,
  readCopy,
  unknownLine,
} from './copies'
import { stampIn } from './other-page'
import { type Answer, type ChannelName, failureDetail, TIMEOUT } from './store'
import {
  type Channel,
  type EarlierSave,
  listFound,
  newLine,
  pickBackend,
  primaryReady,
  probe,
  ready,
  requiredChannel,
  type Slot,
  type Vault,
} from './vault'

export type ReadResult =
  | { status: 'loaded'; data: Save; raw: string; recovered: boolean; source: ChannelName | 'cloud' }
  | { status: 'empty'; provisional: boolean }
  | { status: 'error'; newer: boolean; kind: 'newer' | 'damaged'; reason: string }

export interface RecheckResult {
  /** channels that can take saves from now on */
  confirmed: number
  /** copies of earlier progress that nobody knew of */
  found: number
}

type Stored = Answer<string | null>

/** What the texts of a channel turned out to be. */
interface Findings {
  valid: Copy[]
  /** error codes of the copies that are no save of this game */
  damage: string[]
}

/** Copies that this game can't judge. They may be worth more than anything it could write. */
const UNSUPPORTED = ['save-version', 'save-newer', 'home-save']
const SNAPSHOTS = [0, 1, 2]

function asSlot(answer: Stored): Slot {
  if (!answer.ok) return { ok: false, at: 0, raw: null }
  if (answer.v === null) return { ok: true, at: 0, raw: null }
  try {
    const { at, raw } = JSON.parse(answer.v) as { at?: unknown; raw?: unknown }
    if (typeof raw === 'string' && isMoment(at)) return { ok: true, at, raw }
  } catch {
    // a broken slot
  }
  return { ok: true, at: 0, raw: '' }
}

function reasonOf(damage: readonly string[]): string {
  if (damage.includes('save-newer')) return '存档来自更新的游戏版本'
  return damage.some(code => UNSUPPORTED.includes(code)) ? '存档版本或家庭数据校验未通过' : '未找到校验通过的存档'
}

export function createReading(vault: Vault, changed: () => void) {
  const { channels, flags, key } = vault
  let rechecking: Promise<RecheckResult> | null = null

  function forget(channel: Channel): void {
    channel.seen = channel.safe = channel.settled = channel.blocked = channel.readable = false
    channel.foreign = []
    channel.record = channel.opened = channel.ring = channel.reads = null
    channel.archived.clear()
  }

  async function contents({ store }: Channel, timeout: number): Promise<{ copies: Stored[]; ring: Slot[] }> {
    const pass = {}
    const read = (ending: string) => store.read(key + ending, timeout, pass)
    const [copies, slots] = await Promise.all([
      Promise.all(['', '/backup'].map(read)),
      Promise.all(SNAPSHOTS.map(slot => read(`/snap/${slot}`))),
    ])
    return { copies, ring: slots.map(asSlot) }
  }

  /** Judges the main copy and the backup of a channel. Their texts are never quoted in a message. */
  function judge(channel: Channel, copies: readonly Stored[], parse: Parse): Findings {
    const findings: Findings = { valid: [], damage: [] }
    channel.reads = copies.map((answer, part) => {
      if (!answer.ok) return `读取失败 / ${failureDetail(answer)}`
      const raw: unknown = answer.v
      if (raw === null) return '无存档'
      try {
        const copy = readCopy(raw, parse, channel.name, part === 1)
        if (copy.line?.pending.some(name => !channels.some(known => known.name === name))) throw unknownLine()
        vault.stamp = Math.max(vault.stamp, copy.stamp)
        findings.valid.push(copy)
        return '有效存档'
      } catch (thrown) {
        const { code, name } = thrown as { code?: string; name?: string }
        findings.damage.push(code ?? '')
        if (typeof raw !== 'string') return `校验失败 / ${code ?? name} / ${typeof raw}`
        vault.unreadable.push({ label: `${channel.store.label} · ${part ? '备份' : '主档'}`, raw })
        return `校验失败 / ${code ?? name} / ${raw.length} 字符`
      }
    })
    const [main] = copies
    channel.opened = main?.ok ? main.v : null
    // Only the first look counts: what a later one finds anew was written by another page.
    if (!channel.seen) vault.knownStamps.add(stampIn(channel.opened))
    channel.seen ||= !!main?.ok
    const best = newest(findings.valid)
    channel.record = best ? { raw: best.raw, confirmed: 0 } : null
    return findings
  }

  /** The saves of earlier starts, without the one that is played. */
  function listEarlier(parse: Parse, played: string | undefined): EarlierSave[] {
    const seen = new Set([played, ''])
    const list: EarlierSave[] = []
    for (const { name, ring } of channels) {
      for (const { at, raw } of ring ?? []) {
        if (raw === null || seen.has(raw)) continue
        seen.add(raw)
        try {
          const { data, stamp } = readCopy(raw, parse, name, false)
          list.push({ id: `snap-${name}-${at}`, raw, data, at, savedAt: stamp || at })
        } catch {
          // stays in its slot, but is not offered
        }
      }
    }
    return list.sort((a, b) => b.at - a.at)
  }

  /** The copies that the player chose to keep beside this line of play, wherever they can still be read. */
  async function readArchives(ids: readonly string[], parse: Parse, timeout: number): Promise<FoundCopy[]> {
    const reads = channels
      .filter(({ present }) => present)
      .flatMap(({ name, store }) =>
        ids.map(async id => {
          const answer = await store.read(`${key}/recovery/${id}`, timeout)
          try {
            return answer.ok && answer.v !== null ? foundCopy(readCopy(answer.v, parse, name, false), id) : null
          } catch {
            return null
          }
        }),
      )
    return (await Promise.all(reads)).filter(copy => copy !== null)
  }

  /** Finds what other lines of play left on the channels, and closes a channel until nothing there can be lost. */
  async function protectOtherLines(copies: readonly Copy[], parse: Parse, timeout: number): Promise<void> {
    const line = vault.line
    if (!line) return
    const isForeign = (copy: Copy): boolean =>
      copy.line
        ? copy.line.id !== line.id && line.pending.length > 0
        : line.pending.includes(copy.name) && line.id !== `legacy-${copy.name}`
    for (const channel of channels) {
      channel.readable = channel.safe
      channel.foreign = copies
        .filter(copy => copy.name === channel.name && isForeign(copy))
        .map(copy => foundCopy(copy))
      for (const copy of channel.foreign) listFound(vault, copy)
      if (channel.foreign.length) channel.safe = false
    }
    const kept = await readArchives(line.archives, parse, timeout)
    for (const copy of kept) listFound(vault, copy)
    const archives = kept.map(({ archive }) => archive)
    for (const channel of channels) {
      const { foreign } = channel
      if (!channel.readable || !foreign.length) continue
      // A switch may have ended between backup and main: then the old main has its archive already.
      const switched = copies.some(copy => copy.name === channel.name && copy.line?.id === line.id)
      const allKept = foreign.every(({ id }) => archives.some(archive => archive.id === id))
      const allSeen = foreign.every(({ id }) => line.archives.includes(id))
      channel.safe = (switched && allKept) || (allSeen && preserved(foreign, vault.found, archives))
    }
  }

  /** Reads the save anew. Whatever an earlier read left is forgotten, but not the time nor a write in flight. */
  async function read(parse: Parse, timeout = TIMEOUT): Promise<ReadResult> {
    vault.parse = parse
    vault.line = vault.loaded = vault.attempt = vault.retained = null
    vault.found = []
    vault.earlier = []
    vault.unreadable = []
    rechecking = null
    flags.canSave = flags.readWarning = flags.provisional = flags.restoring = false
    channels.forEach(forget)

    const passes = await Promise.all(
      channels
        .filter(({ present }) => present)
        .map(async channel => {
          const { copies, ring } = await contents(channel, timeout)
          channel.ring = ring
          channel.safe = copies.every(({ ok }) => ok)
          return judge(channel, copies, parse)
        }),
    )
    const copies = passes.flatMap(({ valid }) => valid)
    const damage = passes.flatMap(pass => pass.damage)
    if (damage.some(code => UNSUPPORTED.includes(code)) || (damage.length && !copies.length)) {
      flags.lastOk = false
      const isNewer = damage.includes('save-newer')
      return { status: 'error', newer: isNewer, kind: isNewer ? 'newer' : 'damaged', reason: reasonOf(damage) }
    }

    const failed = channels.some(({ present, safe }) => present && !safe)
    const unread = failed && !primaryReady(vault)
    flags.readWarning = unread && copies.length > 0
    flags.provisional = unread && !copies.length
    if (flags.provisional && requiredChannel(vault)) flags.lastOk = false
    flags.canSave = true

    // A marked line was begun where something could not be read: no unmarked copy may win over it by its time.
    const marked = copies.filter(({ line }) => line)
    const chosen = newest(marked.length ? marked : copies)
    vault.earlier = listEarlier(parse, chosen?.raw)
    if (!chosen) {
      if (failed) vault.line = newLine(vault)
      return { status: 'empty', provisional: flags.provisional }
    }
    vault.line = chosen.line
    vault.loaded = chosen.raw
    await protectOtherLines(copies, parse, timeout)
    const { data, raw, name, backup } = chosen
    const recovered = backup || name !== flags.backend || damage.length > 0
    return { status: 'loaded', data, raw, recovered, source: name }
  }

  /** The game may still have to be confirmed against a channel that nobody could read. */
  const unconfirmed = (): boolean =>
    !primaryReady(vault) &&
    channels.some(
      ({ present, blocked, safe, settled, writable }) => present && !blocked && ((!safe && !settled) || !writable),
    )

  async function recheckChannel(
    channel: Channel,
    parse: Parse,
    timeout: number,
    stale: () => boolean,
    result: RecheckResult,
  ): Promise<void> {
    const { copies, ring } = await contents(channel, timeout)
    if (stale()) return
    if (copies.some(({ ok }) => !ok)) {
      channel.reads = copies.map(answer =>
        !answer.ok ? `读取失败 / ${failureDetail(answer)}` : answer.v === null ? '无存档' : '已读到',
      )
      return
    }
    const { valid, damage } = judge(channel, copies, parse)
    channel.ring = ring
    if (!valid.length && !damage.length) {
      channel.safe = true
      if (channel.writable) result.confirmed++
      return
    }
    channel.settled = channel.readable = true
    channel.blocked = damage.length > 0
    channel.foreign = valid.map(copy => foundCopy(copy))
    result.found += channel.foreign.filter(copy => listFound(vault, copy)).length
  }

  async function recheckAll(parse: Parse, timeout: number, result: RecheckResult): Promise<void> {
    const { line } = vault
    const stale = (): boolean => vault.line !== line || flags.restoring
    const unread = channels.filter(({ present, safe, settled }) => present && !safe && !settled)
    await Promise.all(unread.map(channel => recheckChannel(channel, parse, timeout, stale, result)))
    const locked = channels.filter(
      ({ present, writable, blocked, safe, settled }) => present && !writable && !blocked && (safe || settled),
    )
    await Promise.all(
      locked.map(async channel => {
        await probe(channel)
        if (!channel.writable) return
        pickBackend(vault)
        if (channel.safe) result.confirmed++
      }),
    )
    if (vault.line === line) flags.provisional = unconfirmed()
  }

  /** A copy of the line that is played, and no later state of it than the one that the game began with. */
  function isOutgrown(copy: Copy, parse: Parse): boolean {
    if (vault.loaded === null || copy.line?.id !== vault.line?.id) return false
    return !newer(copy, readCopy(vault.loaded, parse, copy.name, false))
  }

  async function reopenChannel(channel: Channel, parse: Parse): Promise<void> {
    await probe(channel)
    if (!channel.writable || channel.safe) return
    const { copies, ring } = await contents(channel, TIMEOUT)
    if (flags.restoring || channel.safe || channel.settled || copies.some(({ ok }) => !ok)) return
    const { valid, damage } = judge(channel, copies, parse)
    channel.ring = ring
    channel.safe = !damage.length && valid.every(copy => isOutgrown(copy, parse))
  }

  return {
    read,

    /** The player tries again: a channel that failed at the start is opened if it has recovered and holds nothing to lose. */
    async reopen(): Promise<void> {
      const { parse } = vault
      const closed = channels.filter(channel => channel.present && !ready(channel) && !channel.blocked)
      if (!parse || !flags.canSave || flags.restoring || !closed.length) return
      await Promise.all(closed.map(channel => reopenChannel(channel, parse)))
      pickBackend(vault)
      flags.readWarning &&= channels.some(({ present, safe }) => present && !safe)
      flags.provisional &&= unconfirmed()
      changed()
    },

    unconfirmed,

    /** Reads again what could not be read at the start. Copies found there wait for the player's choice. */
    recheck(timeout = TIMEOUT): Promise<RecheckResult> {
      if (rechecking) return rechecking
      const result: RecheckResult = { confirmed: 0, found: 0 }
      const { parse } = vault
      if (!flags.provisional || !vault.line || !parse || flags.restoring) return Promise.resolve(result)
      const running = recheckAll(parse, timeout, result)
        .catch(error => console.error('[save]', error))
        .then(() => {
          if (rechecking === running) rechecking = null
          changed()
          return result
        })
      rechecking = running
      return running
    },
  }
}
