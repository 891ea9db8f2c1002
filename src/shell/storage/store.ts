import { type Clock, deviceClock } from '../clock'

/**
 * Where a save can live, the host's own storage first. The names stand inside saves. No host that this game is built
 * for has a storage yet; the browser's two hold the save.
 */
export const ORDER = ['nmq', 'ls', 'idb'] as const
export type ChannelName = (typeof ORDER)[number]

export const LABELS: Readonly<Record<ChannelName | 'none', string>> = {
  nmq: '平台本地存储',
  ls: '浏览器本地存储',
  idb: 'IndexedDB（备用通道）',
  none: '不可用',
}

/** ms that anyone waits for a store; the work itself goes on */
export const TIMEOUT = 2500

/** What became of a request. A late answer is no answer, and neither means that the store is empty. */
export type Answer<Value> = { ok: true; v: Value } | { ok: false; error?: unknown; timeout?: true }

export interface Probe {
  /** the store exists on this device */
  present: boolean
  /** a text was written and read back */
  writable: boolean
  /** for the diagnostics */
  detail?: string
}

/** One physical store of texts. Nothing here ever throws or rejects. */
export interface Store {
  readonly name: ChannelName
  probe(): Promise<Probe>
  /** null only when the key is known to be absent */
  read(key: string, timeout: number): Promise<Answer<string | null>>
  /** The text at once, where the store can tell; else, and when it fails, null. */
  peek?(key: string): string | null
  /**
   * Writes and reads back; true when the same text came back. Answers only when the store does, however long it takes,
   * and in the calling turn when the store can, so that a page closed right after a save still holds it.
   */
  put(key: string, text: string): boolean | Promise<boolean>
}

/** Waits for a promise without ever rejecting. A time-out ends the waiting, not the work. */
export function settle<Value>(promise: Promise<Value>, ms: number, clock: Clock = deviceClock): Promise<Answer<Value>> {
  return new Promise(resolve => {
    const stop = clock.after(ms, () => resolve({ ok: false, timeout: true }))
    promise.then(
      v => resolve({ ok: true, v }),
      error => resolve({ ok: false, error }),
    )
    promise.then(stop, stop)
  })
}

interface HostError {
  errCode?: unknown
  code?: unknown
  name?: unknown
  errMsg?: unknown
  message?: unknown
}

export function failureDetail(answer: Answer<unknown>): string {
  if (answer.ok) return '未确认'
  if (answer.timeout) return '超时'
  if (!answer.error) return '未确认'
  const error = answer.error as HostError
  const text = String(error.errMsg ?? error.message ?? '').slice(0, 120)
  return `${error.errCode ?? error.code ?? error.name ?? 'Error'}: ${text}`
}

/** A store that this build does not have. */
export const missingStore = (name: ChannelName): Store => ({
  name,
  probe: async () => ({ present: false, writable: false, detail: '接口不可用' }),
  read: async () => ({ ok: false }),
  put: () => false,
})
