// What a career's record only remembers. When damage is found in it, it alone is given up, and the record stays sound.

import { isRecord } from '../core/checks'

/** A field of a record, and what stands there once it is given up; nothing, unless the record needs it. */
export type Keepsake = readonly [owner: object, field: string, fresh?: unknown]

/** One for each entry of a record; none of what is no record. */
export const entriesOf = (record: unknown): Keepsake[] =>
  isRecord(record) ? Object.keys(record).map(name => [record, name]) : []

/**
 * Gives up as few of them as it takes to make the record sound. False, and nothing is changed, when that is no help.
 * @param keepsakes the most precious first, and each before its own entries
 */
export function giveUpDamaged(keepsakes: readonly Keepsake[], isSound: () => boolean): boolean {
  const fields = keepsakes.map(([owner, field, fresh]) => {
    const record = owner as Record<string, unknown>
    const old = record[field]
    const put = (value: unknown): void => {
      if (value === undefined) delete record[field]
      else record[field] = value
    }
    return { giveUp: () => put(fresh), takeBack: () => put(old) }
  })
  for (const { giveUp } of fields) giveUp()
  const isHelp = isSound()
  for (const { giveUp, takeBack } of fields) {
    takeBack()
    if (isHelp && !isSound()) giveUp()
  }
  return isHelp
}
