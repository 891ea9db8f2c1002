// What a host tells the game at its start. Its shape is the host's own: a challenge may lie anywhere near the top.
import { CHALLENGE_KEY } from './challenge'

const DEEPEST = 4

/** The first one, depth first; undefined when there is none. */
export function findSnapshot(data: unknown, depth = 0): unknown {
  if (typeof data !== 'object' || !data || depth > DEEPEST) return undefined
  const own = Object.keys(data)
  const read = (key: string): unknown => {
    try {
      return Reflect.get(data, key) ?? undefined
    } catch {
      // A member of the host's that refuses to be read.
      return undefined
    }
  }
  let found = own.includes(CHALLENGE_KEY) ? read(CHALLENGE_KEY) : undefined
  for (const key of own) found ??= findSnapshot(read(key), depth + 1)
  return found
}
