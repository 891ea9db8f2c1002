import { isCount } from './checks'

/**
 * The whole-save format version. A save from a newer game is never rewritten, so whatever an older game would damage
 * raises the version; plain new fields inside `career` need no raise.
 */
const LATEST = 9
/** What has an older one is written in this. */
const FIRST = 3
/** From here on prices are 10 % higher and stored with each shift. */
const PRICED = 9
const PRICED_MORTGAGE_MINOR = 165000

interface Versioned {
  v?: unknown
  career?: unknown
  shift?: unknown
}

/** A field anywhere inside stored data of unknown shape. */
function at(value: unknown, ...path: string[]): unknown {
  let found = value
  for (const name of path) found = (found as Record<string, unknown> | null | undefined)?.[name]
  return found
}

const writable = (v: unknown): v is number => isCount(v) && v >= FIRST && v <= LATEST

function raise(save: Versioned, v: number): void {
  if (!writable(v)) throw new Error(`未知存档版本 ${v}`)
  if (!writable(save.v) || save.v < v) save.v = v
}

const paysTodaysPrices = ({ career, shift }: Versioned): boolean =>
  at(career, 'homeEstate', 'mortgage', 'principalMinor') === PRICED_MORTGAGE_MINOR ||
  at(shift, 'energy', 'profile', 'priceK') !== undefined ||
  at(shift, 'bus', 'cfgSnapshot', 'priceK') !== undefined ||
  at(shift, 'delivery', 'priceK') !== undefined ||
  at(shift, 'today', 'meterCost') !== undefined

export const saveVersion = Object.freeze({
  first: FIRST,
  latest: LATEST,
  readable: (v?: unknown): boolean => v === undefined || v === 1 || v === 2 || writable(v),
  newer: (v: unknown): boolean => typeof v === 'number' && Number.isFinite(v) && v > LATEST,
  writable,
  raise,
  raisePriceVersion(save: Versioned): void {
    if (paysTodaysPrices(save)) raise(save, PRICED)
  },
})
