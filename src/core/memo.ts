/** Works a value out when it is first asked for. */
export function once<T>(make: () => T): () => T {
  let kept: { value: T } | undefined
  return () => {
    kept ??= { value: make() }
    return kept.value
  }
}

/** The same for each of a bounded number of keys: nothing is ever forgotten. */
export function memo<Key, T>(make: (key: Key) => T): (key: Key) => T {
  const kept = new Map<Key, T>()
  return key => {
    if (!kept.has(key)) kept.set(key, make(key))
    return kept.get(key) as T
  }
}
