// What a shift owes and is owed reaches the cash at each delivery, at each swap and at the close, and never twice.
import { earn } from '../../career/earnings'
import type { Career } from '../../career/record'
import { deliveryConfig } from '../constants'
import { add, count } from '../profile'
import type { DeliveryProfile, DeliveryRun } from '../record'

/** The electricity so far. */
export function energyOf({ energy, swapMinor = 0, rideDistance, priceK }: DeliveryRun): number {
  if (energy === 'swap') return swapMinor
  const minor = (rideDistance / 1000) * deliveryConfig.energyPerKmMinor
  return priceK ? Math.round((minor / 10) * priceK) * 10 : Math.round(minor)
}

/** All costs so far, posted or not. */
export const dueCost = (run: DeliveryRun): number => energyOf(run) + (run.repairMinor ?? 0)

/** On a candidate. Returns what was due. */
export function postCosts(career: Career, profile: DeliveryProfile, run: DeliveryRun): number {
  const { repairMinor = 0, postedRepairMinor = 0, fineMinor = 0, postedFineMinor = 0 } = run
  const electricity = Math.max(0, energyOf(run) - (run.postedCostMinor - postedRepairMinor))
  const repairs = Math.max(0, repairMinor - postedRepairMinor)
  const fines = Math.min(repairs, Math.max(0, fineMinor - postedFineMinor))
  const amount = electricity + repairs
  if (amount <= 0) return 0

  const ledger = earn(career, -amount)
  add(ledger, 'energy', electricity)
  add(ledger, 'repair', repairs - fines)
  add(ledger, 'fines', fines)
  count(run, 'postedFineMinor', fines)
  count(run, 'postedRepairMinor', repairs)
  run.postedCostMinor += amount
  profile.totals.costMinor += amount
  return amount
}

/** On a candidate. What insurers pay is no income of the shift. */
export function postClaims(career: Career, run: DeliveryRun): number {
  const due = (run.claimMinor ?? 0) - (run.postedClaimMinor ?? 0)
  if (due <= 0) return 0
  const ledger = earn(career, due)
  add(ledger, 'bonus', due)
  add(ledger.bk, 'ins', due)
  count(run, 'postedClaimMinor', due)
  return due
}
