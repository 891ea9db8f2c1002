// How money that was earned comes into the wallet and the books. Amounts are minor units of 0.1 yuan.
import { minorOf, plusMinor } from '../core/money'
import { type BuffSettlement, type BuffTotals, settle } from '../social/ad-buffs'
import { fixLedger } from './ledger'
import type { Career, Ledger, Shift } from './record'

/** What work earned, or cost. Returns the ledger, for the columns that say what it was. */
export function earn(career: Career, minor: number): Ledger {
  // First the books: a ledger that is begun now opens with the money before.
  const ledger = fixLedger(career)
  ledger.net = plusMinor(ledger.net, minor)
  career.cash = plusMinor(career.cash, minor)
  career.net = plusMinor(career.net, minor)
  return ledger
}

export interface PaidBuffs {
  lines: BuffSettlement['lines']
  totalMinor: number
}

/** What blessings bring goes to the wallet alone: neither the run's net nor the family's week knows of it. */
export function payBuffs(career: Career, shift: Shift, totals: BuffTotals): { adBuff?: PaidBuffs } {
  const { lines, total } = settle(shift, totals)
  const totalMinor = minorOf(total)
  if (totalMinor) {
    const ledger = earn(career, totalMinor)
    ledger.adBuff = plusMinor(ledger.adBuff, totalMinor)
  }
  return lines.length ? { adBuff: { lines, totalMinor } } : {}
}
