// The inspectors read a stored record as if it were what its type says, and ask of every field whether it is. What is so
// broken that the question throws is damage too. They change nothing and copy nothing: they run before every write.
import { isCount, isNumber } from '../core/checks'

export interface Finding {
  ok: boolean
  /** empty when it is ok */
  reason: string
}

export const SOUND = Object.freeze({ ok: true, reason: '' })

class Fault extends Error {}

export function need(holds: unknown, text: string): asserts holds {
  if (!holds) throw new Fault(text)
}

/** The text of the check that failed, or of one that could not even be made. */
export const faultText = (error: unknown): string => (error instanceof Fault ? error.message : '记录结构不完整')

export function finding(check: () => void, prefix = ''): Finding {
  try {
    check()
    return SOUND
  } catch (error) {
    return { ok: false, reason: prefix + faultText(error) }
  }
}

export type Test = (value: unknown) => boolean

export const isAmount = (value: unknown): value is number => isNumber(value) && value >= 0
export const isPositive = (value: unknown): value is number => isNumber(value) && value > 0
/** 1, 2, 3 … */
export const isOrdinal = (value: unknown): value is number => isCount(value) && value >= 1
export const isFlag: Test = value => typeof value === 'boolean'
export const isText: Test = value => typeof value === 'string' && value !== ''
export const isList = (value: unknown, length?: number): boolean =>
  Array.isArray(value) && (length === undefined || value.length === length)
export const isListOf = (value: unknown, test: Test): boolean => Array.isArray(value) && value.every(test)

export const isBetween = (value: unknown, least: number, most = Number.POSITIVE_INFINITY): boolean =>
  isNumber(value) && value >= least && value <= most
export const upTo = (value: unknown, most: number): boolean => isAmount(value) && value <= most
export const countUpTo = (value: unknown, most: number): boolean => isCount(value) && value <= most
export const oneOf = (value: unknown, known: readonly unknown[]): boolean => known.includes(value)
export const absentOr = (value: unknown, test: Test): boolean => value === undefined || test(value)
export const isDistinct = (list: readonly unknown[]): boolean => new Set(list).size === list.length

/** No play comes near it, and what stays below can still be reckoned with. */
const MOST = 1e12

/** Whether every number in a record, however deep, is one of play. Those that no text can hold are stored as none. */
export const isOfPlay: Test = value =>
  typeof value === 'object' && value !== null
    ? Object.values(value).every(isOfPlay)
    : !isNumber(value) || Math.abs(value) <= MOST

/** m: the road is laid up to wherever a vehicle is said to be. */
export const isOnRoad: Test = place => isNumber(place) && Math.abs(place) <= 1e6

/** Whether all these fields of a record pass. */
export function all<T>(record: T, test: Test, fields: readonly (keyof T)[]): boolean {
  for (const field of fields) if (!test(record[field])) return false
  return true
}
