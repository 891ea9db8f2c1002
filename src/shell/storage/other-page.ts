// The game can be open twice on one device. The page that finds another's save there is out of date, and must not write
// its own over it. Only a store that answers at once is asked: the last write of a closing page may not wait.
import type { Vault } from './vault'

const STAMP = '"_savedAt":'

/** Found without parsing, for it is looked for before every write. 0 when there is none. */
export function stampIn(text: unknown): number {
  const at = typeof text === 'string' ? text.lastIndexOf(STAMP) + STAMP.length : 0
  return at < STAMP.length ? 0 : Number.parseFloat((text as string).slice(at, at + 24)) || 0
}

/** Looks for a stamp that this page has neither read nor given. Once one is found, nothing is written any more. */
export function isSuperseded({ channels, flags, key, knownStamps }: Vault): boolean {
  flags.superseded ||= channels.some(({ store, seen }) => {
    const stamp = seen ? stampIn(store.peek?.(key)) : 0
    return stamp !== 0 && !knownStamps.has(stamp)
  })
  return flags.superseded
}
