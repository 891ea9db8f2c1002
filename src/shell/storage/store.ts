import { buildProfile } from '../../core/build-profile'
import { type Clock, deviceClock } from '../clock'

/** Where a save can live: a host's own storage, and the browser's two. The names stand inside saves. */
export type ChannelName = 'nmq' | 'pim' | 'sorvik' | 'ls' | 'idb'

export const NAMESPACE = buildProfile.storageNamespace ?? 'quarvex'
export const PROBE_KEY = `${NAMESPACE}/probe`

/** ms that anyone waits for a store; the work itself goes on */
export const TIMEOUT = 2500
/** ms after which a single write is taken for one that never answers; slow devices have needed six seconds */
export const SILENCE = 8000

/** What became of a request. A late answer is no answer, and neither means that the store is empty. */
export type Answer<Value> = { ok: true; v: Value } | { ok: false; error?: unknown; timeout?: true; detail?: string }

export interface Probe {
  /** the store exists on this device */
  present: boolean
  /** a text was written and read back */
  writable: boolean
  /** for the diagnostics */
  detail?: string
  /** of the host's app */
  build?: number
}

/** One physical store of texts. Nothing here ever throws or rejects. */
export interface Store {
  readonly name: ChannelName
  /** its name for the player */
  readonly label: string
  /** where it is present, a save that only others hold is not confirmed */
  readonly required?: boolean
  probe(): Promise<Probe>
  /**
   * Null only when the key is known to be absent.
   * @param pass the same object for reads that go side by side, and may share what they ask
   */
  read(key: string, timeout: number, pass?: object): Promise<Answer<string | null>>
  /** The text at once, where the store can tell; else, and when it fails, null. */
  peek?(key: string): string | null
  /**
   * Writes and reads back; true when the same text came back. Answers only when the store does, however long it takes,
   * and in the calling turn when the store can, so that a page closed right after a save still holds it.
   */
  put(key: string, text: string): boolean | Promise<boolean>
  /**
   * Leaves behind whatever has not answered, and asks the device anew. Only a store has it whose writes happen in the order
   * in which they were asked for: one that is left behind may still arrive, but never over a later one.
   */
  renew?(): void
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
  if (answer.detail) return answer.detail
  if (answer.timeout) return '超时'
  if (!answer.error) return '未确认'
  const error = answer.error as HostError
  const text = String(error.errMsg ?? error.message ?? '').slice(0, 120)
  return `${error.errCode ?? error.code ?? error.name ?? 'Error'}: ${text}`
}

/** In the place of a host's storage, where there is none. */
export const missingStore = (name: ChannelName): Store => ({
  name,
  label: '平台本地存储',
  probe: async () => ({ present: false, writable: false, detail: '接口不可用' }),
  read: async () => ({ ok: false }),
  put: () => false,
})
