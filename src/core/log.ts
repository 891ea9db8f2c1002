// The rules know no page, but every place they run in has a console.
declare const console: Record<'warn' | 'error', (...parts: unknown[]) => void>

/** For a failure that the game survives, and that would otherwise leave no trace. */
export const logFailure = (level: 'warn' | 'error', topic: string, error: unknown): void =>
  console[level](`[${topic}]`, error)
