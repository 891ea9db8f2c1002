// What a closed shift has to tell of its fuel and charge. Money in minor units of 0.1 yuan.

import type { Shift } from '../career/record'
import { isCount } from '../core/checks'
import { receiptCounts } from './receipts'
import { quote } from './refuelling'
import { fullRange } from './vehicles'
import type { EnergyKind } from './view'

export interface EnergySummary {
  kind: EnergyKind
  /** it was paid for fuel and for charge */
  mixed?: true
  /** for refuelling and for rescues */
  paidMinor: number
  rescueMinor: number
  /** null when older receipts hide how many there were */
  sessions: number | null
  rescues: number | null
  /** percent */
  from: number
  to: number
  /** switched off during the shift */
  off: boolean
  /** what the way of this shift is worth at a city station: explains, and is never charged */
  usedMinor: number
}

export function energySummary(shift: Shift): EnergySummary | null {
  if (shift.kind === 'delivery' || shift.energyVersion !== 1 || !shift.energy) return null
  const { energy } = shift
  const { profile, paidMinor, rescueMinor, startLevel, level, offAt, km, mixed } = energy
  const used = Math.round((km / fullRange(profile)) * quote(profile, 0, 1, 'city').priceMinor)
  return {
    kind: profile.kind,
    ...(mixed && { mixed }),
    paidMinor,
    rescueMinor,
    ...receiptCounts(energy),
    from: Math.round(startLevel * 100),
    to: Math.round(level * 100),
    off: !!offAt,
    // Absurd figures of a damaged save pass its check, and must not reach the receipt.
    usedMinor: isCount(used) ? used : 0,
  }
}
