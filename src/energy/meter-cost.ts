import { PRICE_K } from '../core/money'

/** Whole yuan; the little more lets sums that only just miss a half count as one. */
const charged = (yuan: number): number => Math.floor(yuan * PRICE_K + 1e-8 + 0.5)

/**
 * Charges energy by distance, where no tank or battery is kept. The shift pays whole yuan of the running total, so the
 * fractions of single steps never add up to an error.
 */
export function addMeterCost(today: { energy: number; meterCost?: number }, yuan: number): void {
  const before = today.meterCost ?? 0
  today.meterCost = before + yuan
  today.energy += charged(today.meterCost) - charged(before)
}
