// Small tools for what a run keeps in the save.
import { OFFENCES } from '../sim/law/speed-limits'

export type LawFlags = Record<(typeof OFFENCES)[number], boolean>

/** Exactly the offences that a run records. */
export const lawFlags = (flags: Readonly<Record<string, unknown>>): LawFlags =>
  Object.fromEntries(OFFENCES.map(offence => [offence, !!flags[offence]])) as LawFlags

/** Throws unless the value is a record or list without other keys than these. */
export function checkedFields<T>(value: T, allowed: readonly string[]): T & object {
  if (typeof value !== 'object' || value === null || Object.keys(value).some(key => !allowed.includes(key))) {
    throw new Error('货运检查点字段无法识别')
  }
  return value
}
