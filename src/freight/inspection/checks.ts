import { need } from '../../career/inspecting'
import { isNumber, isRecord } from '../../core/checks'

/** Fails with this text when the test does, or can't even be made. */
export function rule(text: string, test: () => unknown): void {
  let holds: unknown = false
  try {
    holds = test()
  } catch {
    // What is so broken that the question throws is damage of the same kind.
  }
  need(holds, text)
}

/** A record without other fields than these. */
export const hasOnly = (value: unknown, fields: readonly string[]): boolean =>
  isRecord(value) && Object.keys(value).every(key => fields.includes(key))

export const isBetween = (value: unknown, least: number, most = Number.POSITIVE_INFINITY): boolean =>
  isNumber(value) && value >= least && value <= most

export const isShort = (value: unknown, longest = 40): boolean => typeof value === 'string' && value.length <= longest

export const isListOf = (value: unknown, test: (entry: unknown) => boolean): boolean =>
  Array.isArray(value) && value.every(test)

export const isSetOf = (value: unknown, test: (entry: unknown) => boolean): boolean =>
  isListOf(value, test) && new Set(value as unknown[]).size === (value as unknown[]).length
