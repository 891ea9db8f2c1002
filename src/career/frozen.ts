// What a run copied from a table at its start. Its numbers are its own: the game's balance may change while it is under
// way. All else, as names, colours and marks, is the table's for good, and so is whatever can't have come from there.
import { isNumber, isRecord } from '../core/checks'
import { clone } from '../core/plain-data'
import { isAmount, isOfPlay } from './inspecting'

/** No balance has ever changed a number so much. */
const MOST_CHANGE = 10

type Fields = Record<string, unknown>

function canBeFrom(usual: unknown, value: unknown): boolean {
  if (Array.isArray(usual)) {
    return Array.isArray(value) && value.every(entry => usual.some(known => canBeFrom(known, entry)))
  }
  if (!isNumber(usual)) return value === usual
  return isNumber(value) && (value >= 0 || usual < 0) && Math.abs(value) <= MOST_CHANGE * Math.max(1, Math.abs(usual))
}

/** Every edition of the game sets what a vehicle costs. */
const isPrice = (field: string, value: unknown): boolean => field === 'priceMinor' && isAmount(value) && isOfPlay(value)

/**
 * Puts a frozen copy right, in place.
 * @param later fields that copies of older games lack by right
 */
export function mendFrozen(copy: unknown, table: object, later: readonly string[] = []): void {
  if (!isRecord(copy)) return
  for (const [field, usual] of Object.entries(table as Fields)) {
    const value = copy[field]
    if (value === undefined && later.includes(field)) continue
    if (isRecord(usual) && isRecord(value)) mendFrozen(value, usual, later)
    else if (!canBeFrom(usual, value) && !isPrice(field, value)) copy[field] = clone(usual)
  }
}
