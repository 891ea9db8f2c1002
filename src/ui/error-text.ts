export const BUS_FAILED = '公交状态暂时不可用，请保留存档并查看存档帮助'

/** What the engine throws speaks English, and of things that no player knows. */
const ENGINE_ERRORS = [TypeError, RangeError, ReferenceError, SyntaxError]

/** What to tell the player: the sentence with which a rule refused. Anything else goes to the console. */
export function busError(error: unknown): string {
  const isRefusal = error instanceof Error && !ENGINE_ERRORS.some(kind => error instanceof kind)
  if (isRefusal && error.message) return error.message
  console.error('[rules]', error)
  return BUS_FAILED
}
