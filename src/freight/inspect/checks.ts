import { isListOf, need } from '../../career/inspecting'
import { isRecord } from '../../core/checks'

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

export const isShort = (value: unknown, longest = 40): boolean => typeof value === 'string' && value.length <= longest

export const isSetOf = (value: unknown, test: (entry: unknown) => boolean): boolean =>
  isListOf(value, test) && new Set(value as unknown[]).size === (value as unknown[]).length
