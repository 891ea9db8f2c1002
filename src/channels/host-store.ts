// What the storages of all hosts have in common.
import { type Answer, PROBE_KEY, type Probe, type Store, settle, TIMEOUT } from '../shell/storage/store'

/** Asks for the list of keys once for all reads of a pass. An answer that is no list of texts is null. */
export function keyLists(ask: () => Promise<unknown>) {
  const lists = new WeakMap<object, Promise<Answer<string[] | null>>>()
  const checked = (keys: unknown) => (Array.isArray(keys) && keys.every(key => typeof key === 'string') ? keys : null)
  return (timeout: number, pass: object = {}) => {
    if (!lists.has(pass)) lists.set(pass, settle(ask().then(checked), timeout))
    return lists.get(pass)!
  }
}

type Write = (key: string, text: string) => Promise<unknown>

/** Waits for the host however long he takes: a write that is given up could land on top of a later one. */
export const putThrough =
  (write: Write, read: Store['read']): Store['put'] =>
  async (key, text) => {
    try {
      await write(key, text)
    } catch {
      return false
    }
    const answer = await read(key, TIMEOUT)
    return answer.ok && answer.v === text
  }

export async function probeThrough(present: boolean, write: Write, read: Store['read']): Promise<Probe> {
  const value = `p${Date.now()}`
  const answer = present && (await settle(write(PROBE_KEY, value), TIMEOUT)).ok && (await read(PROBE_KEY, TIMEOUT))
  return { present, writable: !!answer && answer.ok && answer.v === value }
}
