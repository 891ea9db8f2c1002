// Damaged optional data is repaired piece by piece, so that it costs the player no more than itself.

import { isRecord } from '../../core/checks'

export type Fields = Record<string, unknown>

export const oneOf =
  <Value>(...values: readonly Value[]) =>
  (value: unknown): value is Value =>
    (values as readonly unknown[]).includes(value)

/** The entries of a record as `repair` gives them back; undefined drops one. What is no record becomes an empty one. */
export function repaired<Value>(
  record: unknown,
  repair: (value: unknown, key: string) => Value | undefined,
): Record<string, Value> {
  if (!isRecord(record)) return {}
  const entries = Object.entries(record).map(([key, value]) => [key, repair(value, key)] as const)
  return Object.fromEntries(entries.filter((entry): entry is [string, Value] => entry[1] !== undefined))
}

/** A copy that can't be played. The code tells the storage what kind of trouble it is. */
export const refusal = (message: string, code?: string): Error =>
  Object.assign(new Error(message), code ? { code } : {})
