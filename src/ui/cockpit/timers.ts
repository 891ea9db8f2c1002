/** Timers that can be stopped together. */
export interface Timers {
  /** @returns stops it */
  after(ms: number, work: () => void): () => void
  stopAll(): void
}

export function createTimers(): Timers {
  const running = new Set<ReturnType<typeof setTimeout>>()
  return {
    after(ms, work) {
      // A timer leaves the set before its work runs, so stopAll deals only with timers still
      // waiting, and work may start new ones.
      const timer = setTimeout(() => {
        running.delete(timer)
        work()
      }, ms)
      running.add(timer)
      return () => {
        running.delete(timer)
        clearTimeout(timer)
      }
    },
    stopAll() {
      for (const timer of running) clearTimeout(timer)
      running.clear()
    },
  }
}
