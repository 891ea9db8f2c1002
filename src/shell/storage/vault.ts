// What reading, writing and restoring share about the one save and the channels that hold it.

import type { SaveLine } from '../../career/record'
import type { Clock } from '../clock'
import type { CloudSave } from '../cloud/cloud-save'
import { type Archived, type Copy, type FoundCopy, newer, type Parse } from './copies'
import type { ChannelName, Probe, Store } from './store'

/** A place for the save as it was at an earlier start. */
export interface Slot {
  /** false: the read or the write failed, so nobody knows what it holds */
  ok: boolean
  at: number
  /** null when empty; a broken slot holds the empty text and may be overwritten */
  raw: string | null
}

/** One state of the save on its way to the channels. */
export interface Job {
  text: string
  stamp: number
  /** a switch to another copy, which becomes its own backup */
  restore: boolean
  /** goes into a snapshot slot first */
  keep: string | null
  /** kept beside the save before it is touched */
  archives: Archived[]
}

export interface Channel {
  readonly name: ChannelName
  readonly store: Store
  present: boolean
  writable: boolean
  /** both copies were read and nothing here needs protection: ordinary saves may come */
  safe: boolean
  /** its main copy was read, so a later change to it shows */
  seen: boolean
  /** a later read found copies here; it is not read again */
  settled: boolean
  /** a later read found a damaged or newer copy here: never written before the next start */
  blocked: boolean
  /** the copies could be read; `foreign` are those of other lines */
  readable: boolean
  foreign: FoundCopy[]
  /** the lock: an object of the job in flight, held until the store answers */
  writing: object | null
  /** when the store was asked for the step that it has not answered, ms */
  askedAt: number
  /** the write in flight takes longer than anyone waits */
  timedOut: boolean
  queued: Job | null
  /** the text last confirmed here, or after a read (stamp 0) the newest valid copy */
  record: { raw: string; confirmed: number } | null
  /** stamp of a reset that this channel has not confirmed, else 0 */
  resetAt: number
  /** the main copy as it was read, until the first write */
  opened: string | null
  ring: Slot[] | null
  /** archives confirmed here since the start, by id */
  archived: Map<string, string>
  /** main and backup of the last read, for the diagnostics */
  reads: string[] | null
  probe: Pick<Probe, 'detail' | 'build'>
}

export interface StorageFlags {
  /** the first writable channel */
  backend: ChannelName | 'none' | null
  /** the newest save is confirmed */
  lastOk: boolean
  /** the newest save is still on its way */
  pending: boolean
  /** a switch to another copy has begun: only it may write */
  restoring: boolean
  /** the save was read, so it may be written */
  canSave: boolean
  /** a save was loaded although a channel could not be read */
  readWarning: boolean
  /** a new game is played although a channel could not be read */
  provisional: boolean
  /** another page has saved since this one read */
  superseded: boolean
  /** called after every change */
  onChange: (() => void) | null
}

/** A switch to another copy that is not confirmed yet. */
export interface RestoreAttempt {
  id: string
  job: Job | null
  targets: Channel[]
}

export interface EarlierSave {
  id: string
  raw: string
  data: Copy['data']
  at: number
  savedAt: number
}

export interface Vault {
  readonly clock: Clock
  readonly cloud: CloudSave | null
  /** full key of the main copy; the keys of all others begin with it */
  readonly key: string
  readonly channels: readonly Channel[]
  readonly flags: StorageFlags
  parse: Parse | null
  /** the highest time stamp seen or given */
  stamp: number
  /** every stamp of a main copy that this page has read or given */
  readonly knownStamps: Set<number>
  latest: Job | null
  /** the newest text was no valid save */
  rejected: boolean
  line: SaveLine | null
  found: FoundCopy[]
  /** the text of the copy that the game started with */
  loaded: string | null
  earlier: EarlierSave[]
  attempt: RestoreAttempt | null
  retained: { archive: Archived; line: SaveLine } | null
  unreadable: { label: string; raw: string }[]
}

const newChannel = (store: Store): Channel => ({
  name: store.name,
  store,
  present: false,
  writable: false,
  safe: false,
  seen: false,
  settled: false,
  blocked: false,
  readable: false,
  foreign: [],
  writing: null,
  askedAt: 0,
  timedOut: false,
  queued: null,
  record: null,
  resetAt: 0,
  opened: null,
  ring: null,
  archived: new Map(),
  reads: null,
  probe: {},
})

/** @param stores in the order in which they are trusted */
export const newVault = (stores: readonly Store[], key: string, clock: Clock, cloud: CloudSave | null): Vault => ({
  clock,
  cloud,
  key,
  channels: stores.map(newChannel),
  flags: {
    backend: null,
    lastOk: true,
    pending: false,
    restoring: false,
    canSave: false,
    readWarning: false,
    provisional: false,
    superseded: false,
    onChange: null,
  },
  parse: null,
  stamp: 0,
  knownStamps: new Set(),
  latest: null,
  rejected: false,
  line: null,
  found: [],
  loaded: null,
  earlier: [],
  attempt: null,
  retained: null,
  unreadable: [],
})

export const ready = (channel: Channel): boolean => channel.writable && channel.safe

/** The host's own storage works, so that a failing one of the browser worries nobody. */
export function primaryReady({ channels: [primary] }: Vault): boolean {
  return !!primary && primary.present && ready(primary)
}

/** The channel without which no save counts as confirmed, if there is one. */
export const requiredChannel = ({ channels }: Vault): Channel | undefined =>
  channels.find(({ present, store }) => present && store.required)

/** Null until the stores have been probed. */
export const backendLabel = ({ channels, flags: { backend } }: Vault): string | null =>
  backend && (channels.find(({ name }) => name === backend)?.store.label ?? '不可用')

/** Ordered by time even when the device's clock goes back. */
export function nextStamp(vault: Vault): number {
  vault.stamp = Math.max(vault.clock.now(), vault.stamp + 1)
  vault.knownStamps.add(vault.stamp)
  return vault.stamp
}

/** Begins a line of play whose copies win over all others. It has still to reach the channels that were not read. */
export const newLine = ({ clock, channels }: Vault): SaveLine => ({
  version: 1,
  id: `${clock.now().toString(36)}-${crypto.getRandomValues(new Uint32Array(2)).reduce((id, n) => id + n.toString(36), '')}`,
  pending: channels.filter(({ present, safe }) => present && !safe).map(({ name }) => name),
  archives: [],
})

export const withArchives = (line: SaveLine, ids: readonly string[]): SaveLine => ({
  ...line,
  archives: [...new Set([...line.archives, ...ids])],
})

/** Remembers a copy of another line for the player to choose. True when its id is new. */
export function listFound(vault: Vault, copy: FoundCopy): boolean {
  if (!vault.line || copy.id === vault.line.id) return false
  const at = vault.found.findIndex(({ id }) => id === copy.id)
  if (at < 0) vault.found.push(copy)
  else if (newer(copy, vault.found[at])) vault.found[at] = copy
  return at < 0
}

export function pickBackend({ channels, flags }: Vault): void {
  flags.backend = channels.find(({ writable }) => writable)?.name ?? 'none'
}

export async function probe(channel: Channel): Promise<void> {
  const { present, writable, ...told } = await channel.store.probe()
  channel.present = present
  channel.writable = writable
  channel.probe = told
}

export function diagnostics(vault: Vault): string {
  const { channels } = vault
  const state = ({ present, writable }: Channel) => (!present ? '不可用' : writable ? '可写' : '未确认可写')
  return [
    `客户端构建：${channels[0]?.probe.build || '未知'}`,
    `保存通道：${backendLabel(vault) ?? '尚未确认'}`,
    ...channels.flatMap(channel => [
      `${channel.store.label}：${state(channel)}${channel.probe.detail ? ` / ${channel.probe.detail}` : ''}`,
      ...(channel.reads ? [`  主档：${channel.reads[0]}`, `  备份：${channel.reads[1]}`] : []),
    ]),
  ].join('\n')
}
