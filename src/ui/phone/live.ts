import { useEffect, useState } from 'preact/hooks'

/** A value that changes in every frame: only the component that reads it is drawn again. */
export interface Live<Value> {
  value: Value
  set(value: Value): void
  watch(changed: () => void): () => void
}

export function live<Value>(value: Value): Live<Value> {
  const watchers = new Set<() => void>()
  return {
    value,
    set(next) {
      this.value = next
      for (const changed of watchers) changed()
    },
    watch(changed) {
      watchers.add(changed)
      return () => void watchers.delete(changed)
    },
  }
}

export function useLive<Value>(source: Live<Value> | undefined): Value | undefined {
  const [, draw] = useState(0)
  useEffect(() => source?.watch(() => draw(count => count + 1)), [source])
  return source?.value
}
