// Damaged optional data is repaired piece by piece, so that it costs the player no more than itself.

import { isNumber, isRecord } from '../../core/checks'

export type Fields = Record<string, unknown>

/** A number that can still be added to and rounded. No play comes near the limit. */
export const isSum = (value: unknown): value is number => isNumber(value) && Math.abs(value) < 1e14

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
