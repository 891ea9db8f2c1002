import { isRecord } from '../core/checks'
import { r1 } from '../core/math'
import type { Career, LaterSpending, Ledger, SpendingGroup } from './record'
import { BK } from './today'

/** What a shift has earned and cost goes into sums of the same names. */
export const BOOKED = [
  'gross',
  'comm',
  'tips',
  'bonus',
  'energy',
  'fines',
  'serviceFees',
  'store',
  'tow',
  'toll',
  'hotel',
  'repair',
] as const
const TOTALS = ['open', 'shifts', ...BOOKED, 'net', 'gift'] as const
const SPENDING = ['wish', 'car', 'gear', 'home', 'mortgage', 'titleGuide'] as const satisfies readonly SpendingGroup[]

type Owner = Pick<Career, 'cash' | 'days'> & { led?: unknown }

function completed(sums: unknown, keys: readonly string[]): Record<string, unknown> {
  const record = isRecord(sums) ? sums : {}
  for (const key of keys) if (!Number.isFinite(record[key])) record[key] = 0
  return record
}

/** The career's ledger in order: begun when it is missing, with a 0 for every sum that can't be read. */
export function fixLedger(career: Owner): Ledger {
  const stored = career.led
  const led = completed(isRecord(stored) ? stored : { since: career.days || 0, open: career.cash || 0 }, TOTALS)
  led.bk = completed(led.bk, BK)
  led.sp = completed(led.sp, SPENDING)
  if (led.adBuff !== undefined && !Number.isFinite(led.adBuff)) led.adBuff = 0
  career.led = led
  return led as unknown as Ledger
}

/** Books yuan that the player spent. */
export function spend(career: Owner, group: SpendingGroup | LaterSpending, yuan: number): void {
  const { sp } = fixLedger(career)
  sp[group] = r1((Number.isFinite(sp[group]) ? sp[group]! : 0) + yuan)
}
