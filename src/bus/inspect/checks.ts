// What all inspectors ask, and what only the company's do.
export * from '../../career/inspecting'

export function isCursor(cursor: { seed: number; state: number } | undefined): boolean {
  // The bitwise or turns its operand into a signed 32-bit integer, so only such integers equal
  // their own result: -1 passes, while 4294967295 becomes -1 and fails, as do fractions.
  return !!cursor && Number.isSafeInteger(cursor.seed) && cursor.state === (cursor.state | 0)
}

export const EVENT_KINDS = ['brake', 'turn', 'scrape', 'crash', 'red', 'recovery'] as const
export const LEFT_REASONS = ['capacity', 'missedStop', 'runEnded'] as const
export const COHORT_COUNTS = [
  'planned',
  'boarded',
  'deliveredOnTime',
  'deliveredLate',
  'leftBehind',
  'interruptedOnboard',
  'fareRecognizedMinor',
] as const
