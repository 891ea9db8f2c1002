// How money that was earned comes into the wallet and the books. Amounts are minor units of 0.1 yuan.
import { type BuffSettlement, type BuffTotals, settle } from '../social/ad-buffs'
import { fixLedger } from './ledger'
import type { Career, Shift } from './record'

/** A sum in yuan, grown by minor units. */
export const plusMinor = (yuan: number | undefined, minor: number): number =>
  (Math.round((yuan || 0) * 10) + minor) / 10

export function earn(career: Career, minor: number): void {
  // First the books: a ledger that is begun now opens with the money before.
  const ledger = fixLedger(career)
  ledger.net = plusMinor(ledger.net, minor)
  career.cash = plusMinor(career.cash, minor)
  career.net = plusMinor(career.net, minor)
}

export interface PaidBuffs {
  lines: BuffSettlement['lines']
  totalMinor: number
}

/** What blessings bring goes to the wallet alone: neither the run's net nor the family's week knows of it. */
export function payBuffs(career: Career, shift: Shift, totals: BuffTotals): { adBuff?: PaidBuffs } {
  const { lines, total } = settle(shift, totals)
  const totalMinor = Math.round(total * 10)
  if (totalMinor) {
    earn(career, totalMinor)
    const ledger = fixLedger(career)
    ledger.adBuff = plusMinor(ledger.adBuff, totalMinor)
  }
  return lines.length ? { adBuff: { lines, totalMinor } } : {}
}
