// Large data that most visits never need: recordings, music, pictures. It is fetched when it is asked for. Some hosts let
// a download hang without a word, so nobody waits long; what comes late is used all the same.
import type { Clock } from '../clock'

/** The contents of a package: a record, which a module exports as default. */
export type PackageData = Record<string, unknown>

/**
 * Fetches a package.
 * @param attempt counts from 0. A browser keeps a stuck or failed module under its address for good: each attempt goes to
 * an address of its own, see `packageModule`
 */
export type PackageSource = (attempt: number) => Promise<{ default?: unknown }>

export interface Packages {
  /** Rejects when the package is not there in time: code "timeout", while it goes on loading. */
  load(name: string): Promise<PackageData>
  /** Whoever took the data over gives its memory back: it is emptied, for as long as the page lives. */
  release(name: string): void
  /** Hears once how the download that is under way ends, also after the time for it was up. */
  onArrive(name: string, arrived: () => void, failed?: (error: Error) => void): void
}

/** ms that anyone waits */
export const PATIENCE = 8000
/** ms after which a download counts as dead */
const DEAD = 60_000

/** The source of a module that was imported with `?package`. */
export const packageModule =
  (address: string): PackageSource =>
  attempt =>
    import(/* @vite-ignore */ attempt ? `${address}?retry=${attempt}` : address)

/** The source of a package that is data alone: once it is released, nothing of it stays in memory. */
export const packageFile =
  (address: string): PackageSource =>
  async attempt => {
    const answer = await fetch(attempt ? `${address}?retry=${attempt}` : address)
    if (!answer.ok) throw new Error(`${answer.status} for ${address}`)
    return { default: await answer.json() }
  }

interface Shelf {
  data: PackageData | null
  released: boolean
  attempts: number
  /** the newest download, and when it began */
  flight: { since: number } | null
  request: Promise<PackageData> | null
  settle: ((outcome: PackageData | Error) => void) | null
  listeners: Map<() => void, ((error: Error) => void) | undefined>
}

const newShelf = (): Shelf => ({
  data: null,
  released: false,
  attempts: 0,
  flight: null,
  request: null,
  settle: null,
  listeners: new Map(),
})

function clear(data: PackageData): void {
  for (const key of Object.keys(data)) delete data[key]
}

export function createPackages(sources: Readonly<Record<string, PackageSource>>, clock: Clock): Packages {
  const shelves = new Map(Object.keys(sources).map(name => [name, newShelf()]))

  function tell(shelf: Shelf, outcome: PackageData | Error): void {
    shelf.settle?.(outcome)
    const listeners = [...shelf.listeners]
    shelf.listeners.clear()
    for (const [arrived, failed] of listeners) {
      try {
        if (outcome instanceof Error) failed?.(outcome)
        else arrived()
      } catch (error) {
        console.error('[package]', error)
      }
    }
  }

  async function fetchModule(name: string, attempt: number): Promise<PackageData | Error> {
    try {
      const data = (await sources[name](attempt)).default
      if (typeof data === 'object' && data !== null) return data as PackageData
      return new Error(`Package resource missing data: ${name}`)
    } catch (cause) {
      return new Error(`Package resource unavailable: ${name}`, { cause })
    }
  }

  async function download(name: string, shelf: Shelf): Promise<void> {
    if (shelf.flight && clock.now() - shelf.flight.since < DEAD) return
    const flight = { since: clock.now() }
    shelf.flight = flight
    const outcome = await fetchModule(name, shelf.attempts++)
    const newest = shelf.flight === flight
    if (newest) shelf.flight = null
    if (outcome instanceof Error) {
      if (newest) tell(shelf, outcome)
    } else if (shelf.released) clear(outcome)
    else if (!shelf.data) {
      // The first copy counts, also one that was given up.
      shelf.data = outcome
      tell(shelf, outcome)
    }
  }

  function request(name: string, shelf: Shelf): Promise<PackageData> {
    const answer = new Promise<PackageData>((resolve, reject) => {
      const stop = clock.after(PATIENCE, () => {
        const late = new Error(`Package resource timed out: ${name}`)
        shelf.settle?.(Object.assign(late, { code: 'timeout' }))
      })
      shelf.settle = outcome => {
        shelf.settle = null
        stop()
        if (outcome instanceof Error) {
          shelf.request = null
          reject(outcome)
        } else resolve(outcome)
      }
    })
    // Whoever doesn't look at the answer can do without the package.
    answer.catch(() => {})
    return answer
  }

  return {
    load(name) {
      const shelf = shelves.get(name)
      if (!shelf) return Promise.reject(new Error(`Unknown package resource: ${name}`))
      if (shelf.request) return shelf.request
      if (shelf.data) return Promise.resolve(shelf.data)
      shelf.request = request(name, shelf)
      void download(name, shelf)
      return shelf.request
    },

    release(name) {
      const shelf = shelves.get(name)
      if (!shelf) return
      shelf.released = true
      if (shelf.data) clear(shelf.data)
    },

    onArrive(name, arrived, failed) {
      const shelf = shelves.get(name)
      if (shelf?.data) clock.after(0, arrived)
      else if (shelf?.flight) shelf.listeners.set(arrived, failed)
    },
  }
}
