// We have none of the other hosts, so each has a stand-in. This is what they share: a database of their own, which
// outlives the browser's copies of the save, and calls that a test can tell to go wrong.
import { openDB } from 'idb'

/** What a host keeps for the game. */
export interface Shelf {
  get(key: string): Promise<string | undefined>
  set(key: string, text: string): Promise<unknown>
  remove(key: string): Promise<unknown>
  keys(): Promise<string[]>
}

export function databaseShelf(name: string): Shelf {
  const database = openDB(`stand-in/${name}`, 1, { upgrade: opened => void opened.createObjectStore('kv') })
  return {
    get: async key => (await database).get('kv', key),
    set: async (key, text) => (await database).put('kv', text, key),
    remove: async key => (await database).delete('kv', key),
    keys: async () => (await (await database).getAllKeys('kv')).map(String),
  }
}

/** `late` is ms; `answer` and `error` stand in place of the real outcome. */
export interface Fault {
  never?: true
  late?: number
  answer?: unknown
  error?: unknown
}

/** The page global `standIn`: set it before the game starts, or at any time after. */
export interface StandInControls {
  /** by the name of a call */
  faults: Record<string, Fault | undefined>
  /** every call so far */
  calls: [name: string, values: unknown][]
  /** what the host is, where it may be more than one thing */
  options: Record<string, unknown>
}

export function controls(): StandInControls {
  const page = globalThis as { standIn?: Partial<StandInControls> }
  page.standIn ??= {}
  return Object.assign(page.standIn, { faults: {}, calls: [], options: {}, ...page.standIn })
}

export const hostError = (errMsg: string, errCode = -1) => ({ errCode, errno: errCode, errMsg })

/** The same calls, as a test wants them answered. */
export function withFaults<Calls extends Record<string, (...values: never[]) => Promise<unknown>>>(
  calls: Calls,
): Calls {
  const faulty = Object.entries(calls).map(([name, call]) => [
    name,
    async (...values: never[]) => {
      const { faults, calls: made } = controls()
      const fault = faults[name] ?? {}
      made.push([name, values[0]])
      if (fault.never || fault.late) await new Promise(go => fault.never || setTimeout(go, fault.late))
      if ('error' in fault) throw fault.error
      return 'answer' in fault ? fault.answer : call(...values)
    },
  ])
  return Object.fromEntries(faulty)
}

/** The asynchronous storage that two of the hosts offer. */
export const standInStorage = (shelf: Shelf) => ({
  available: (): boolean => controls().options.storage !== false,
  ...withFaults({
    get: async (key: string): Promise<unknown> => (await shelf.get(key)) ?? null,
    set: shelf.set,
    remove: shelf.remove,
    keys: (): Promise<unknown> => shelf.keys(),
  }),
})

export type HostStorage = ReturnType<typeof standInStorage>
