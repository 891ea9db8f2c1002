import type { Answer, Probe, Store } from './store'

const QUOTA_ERRORS = ['QuotaExceededError', 'NS_ERROR_DOM_QUOTA_REACHED']

/**
 * The device's small synchronous store.
 * @param area asked anew each time: some browsers throw on the mere access
 */
export function createLocalStore(area: () => Storage | undefined, probeKey: string, now: () => number): Store {
  /** A full store may still update what it holds; an empty one at its quota (private browsing) holds nothing. */
  function heldThoughFull(storage: Storage, error: unknown): boolean {
    try {
      return QUOTA_ERRORS.includes((error as Error | undefined)?.name ?? '') && storage.length > 0
    } catch {
      return false
    }
  }

  async function probe(): Promise<Probe> {
    let storage: Storage | undefined
    try {
      storage = area()
    } catch {
      return { present: true, writable: false }
    }
    if (!storage) return { present: false, writable: false }
    try {
      const value = `p${now()}`
      storage.setItem(probeKey, value)
      const writable = storage.getItem(probeKey) === value
      storage.removeItem(probeKey)
      return { present: true, writable }
    } catch (error) {
      return { present: true, writable: heldThoughFull(storage, error) }
    }
  }

  async function read(key: string): Promise<Answer<string | null>> {
    try {
      const storage = area()
      return storage ? { ok: true, v: storage.getItem(key) } : { ok: false }
    } catch (error) {
      return { ok: false, error }
    }
  }

  function peek(key: string): string | null {
    try {
      return area()?.getItem(key) ?? null
    } catch {
      return null
    }
  }

  function put(key: string, text: string): boolean {
    try {
      const storage = area()
      storage?.setItem(key, text)
      return storage?.getItem(key) === text
    } catch {
      return false
    }
  }

  return { name: 'ls', label: '浏览器本地存储', probe, read, peek, put }
}
