/** Time as the shell meets it. Tests hand in a clock of their own. */
export interface Clock {
  /** ms since 1970 */
  now(): number
  /** Does the work once, later; the answer calls it off. */
  after(ms: number, work: () => void): () => void
}

export const deviceClock: Clock = {
  now: () => Date.now(),
  after(ms, work) {
    const timer = setTimeout(work, ms)
    return () => clearTimeout(timer)
  },
}
