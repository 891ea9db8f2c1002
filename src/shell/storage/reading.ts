// The one way a save is read: every copy on every channel is judged, the newest is played, and a channel that could not
// be read is never taken for an empty one.

import type { Save } from '../../career/record'
import { contents, judge } from './contents'
import { type Copy, type FoundCopy, foundCopy, newest, type Parse, preserved, readCopy } from './copies'
import { type ChannelName, TIMEOUT } from './store'
import { type Channel, type EarlierSave, listFound, newLine, primaryReady, requiredChannel, type Vault } from './vault'

export type ReadResult =
  | { status: 'loaded'; data: Save; raw: string; recovered: boolean; source: ChannelName | 'cloud' }
  | { status: 'empty'; provisional: boolean }
  | { status: 'error'; newer: boolean; kind: 'newer' | 'damaged'; reason: string }

/** Copies that this game can't judge. They may be worth more than anything it could write. */
const UNSUPPORTED = ['save-version', 'save-newer', 'home-save']

function reasonOf(damage: readonly string[]): string {
  if (damage.includes('save-newer')) return '存档来自更新的游戏版本'
  return damage.some(code => UNSUPPORTED.includes(code)) ? '存档版本或家庭数据校验未通过' : '未找到校验通过的存档'
}

function forget(channel: Channel): void {
  channel.seen = channel.safe = channel.settled = channel.blocked = channel.readable = false
  channel.foreign = []
  channel.record = channel.opened = channel.ring = channel.reads = null
  channel.archived.clear()
}

/** The saves of earlier starts, without the one that is played. */
function listEarlier({ channels }: Vault, parse: Parse, played: string | undefined): EarlierSave[] {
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
async function readArchives(
  { channels, key }: Vault,
  ids: readonly string[],
  parse: Parse,
  timeout: number,
): Promise<FoundCopy[]> {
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
async function protectOtherLines(vault: Vault, copies: readonly Copy[], parse: Parse, timeout: number): Promise<void> {
  const { channels, line } = vault
  if (!line) return
  const isForeign = (copy: Copy): boolean =>
    copy.line
      ? copy.line.id !== line.id && line.pending.length > 0
      : line.pending.includes(copy.name) && line.id !== `legacy-${copy.name}`
  for (const channel of channels) {
    channel.readable = channel.safe
    channel.foreign = copies.filter(copy => copy.name === channel.name && isForeign(copy)).map(copy => foundCopy(copy))
    for (const copy of channel.foreign) listFound(vault, copy)
    if (channel.foreign.length) channel.safe = false
  }
  const kept = await readArchives(vault, line.archives, parse, timeout)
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
export async function readSave(vault: Vault, parse: Parse, timeout = TIMEOUT): Promise<ReadResult> {
  const { channels, flags } = vault
  vault.parse = parse
  vault.line = vault.loaded = vault.attempt = vault.retained = null
  vault.found = []
  vault.earlier = []
  vault.unreadable = []
  flags.canSave = flags.readWarning = flags.provisional = flags.restoring = false
  channels.forEach(forget)

  const passes = await Promise.all(
    channels
      .filter(({ present }) => present)
      .map(async channel => {
        const { copies, ring } = await contents(vault, channel, timeout)
        channel.ring = ring
        channel.safe = copies.every(({ ok }) => ok)
        return judge(vault, channel, copies, parse)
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
  vault.earlier = listEarlier(vault, parse, chosen?.raw)
  if (!chosen) {
    if (failed) vault.line = newLine(vault)
    return { status: 'empty', provisional: flags.provisional }
  }
  vault.line = chosen.line
  vault.loaded = chosen.raw
  await protectOtherLines(vault, copies, parse, timeout)
  const { data, raw, name, backup } = chosen
  const recovered = backup || name !== flags.backend || damage.length > 0
  return { status: 'loaded', data, raw, recovered, source: name }
}
