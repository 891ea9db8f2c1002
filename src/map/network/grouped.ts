const NONE: readonly never[] = Object.freeze([])

/** The items that have a key, in their order: always the same list, and an empty one for a key that none has. */
export function grouped<T>(items: readonly T[], keyOf: (item: T) => string): (key: string) => readonly T[] {
  const groups = new Map<string, readonly T[]>()
  for (const item of items) groups.set(keyOf(item), Object.freeze([...(groups.get(keyOf(item)) ?? NONE), item]))
  return key => groups.get(key) ?? NONE
}
