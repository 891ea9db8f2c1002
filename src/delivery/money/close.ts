// The end of a shift. The money moves in this order: costs, claims, blessings, the family's week, the mortgage.

import { payBuffs } from '../../career/earnings'
import { fixLedger } from '../../career/ledger'
import type { Career, Save } from '../../career/record'
import { isNumber } from '../../core/checks'
import { r1 } from '../../core/math'
import { clone } from '../../core/plain-data'
import { settleMortgage } from '../../family/home/mortgage'
import { goalChange } from '../../family/home/retired-goal'
import { type FamilySettlement, settle } from '../../family/settle'
import type { BuffTotals } from '../../social/ad-buffs'
import { deliveryConfig } from '../constants'
import { periodAfter, shiftPeriod } from '../periods'
import { count, unlessEmpty } from '../profile'
import type { DeliveryLastRun, DeliveryRun, RiderPose } from '../record'
import { advance, carried, copyPose, isRiderPose, runOf, type Work, workOf } from '../shift'
import { rank, serve, serviceScore } from '../standing'
import { dueCost, energyOf, postClaims, postCosts } from './costs'

/** `carrying`: meals in his box; `cancels`: all orders in hand. */
export function canClose(data: Save): { ok: false; reason: '' } | { ok: true; carrying: number; cancels: number } {
  const run = runOf(data)
  return run ? { ok: true, carrying: carried(data).length, cancels: run.orders.length } : { ok: false, reason: '' }
}

/** The yuan on which blessings count, so far. */
export function adTotals(data: Save): BuffTotals {
  const run = runOf(data)
  return run ? { income: (run.adPayMinor ?? 0) / 10, tip: (run.adTipMinor ?? 0) / 10, energy: energyOf(run) / 10 } : {}
}

const netOf = (run: DeliveryRun): number => run.postedIncomeMinor - Math.max(run.postedCostMinor, dueCost(run))

/** The shift's income if he closed now. */
export function pendingNetMinor(data: Save): number {
  const run = runOf(data)
  return run ? Math.max(0, netOf(run)) : 0
}

/** What the family's week would gain then: there, what insurers pay counts too. */
export function pendingFamilyNetMinor(data: Save): number {
  const run = runOf(data)
  return run ? Math.max(0, netOf(run) + (run.claimMinor ?? 0)) : 0
}

/** A shift without a delivery is no day of work: not for the family, and not in the ledger. */
export function bringHome(career: Career, minor: number, delivered: number): FamilySettlement | null {
  if (delivered > 0) fixLedger(career).shifts++
  const homecoming = { app: 'delivery', delivery: { delivered }, advanceDay: delivered > 0 }
  return career.fam ? settle(career.fam, Math.max(0, minor) / 10, homecoming) : null
}

function blameForCancelling({ run, profile }: Work, wasted: number): void {
  const { cancelStars, wasteStars } = deliveryConfig.serviceScore
  if (wasted) count(profile.totals, 'cancelled', wasted)
  serve(profile, cancelStars, run.orders.length - wasted)
  serve(profile, wasteStars, wasted)
}

function summaryOf({ shift, run, profile }: Work, family: FamilySettlement | null): DeliveryLastRun {
  const { runId, delivered, onTime, postedIncomeMinor: incomeMinor, postedCostMinor: costMinor, serviceStart } = run
  return {
    ...{ runId, delivered, onTime, cancelled: run.orders.length, incomeMinor, costMinor },
    netMinor: incomeMinor - costMinor,
    playSeconds: Math.round(run.time),
    stars: run.rated ? r1((run.starSum ?? 0) / run.rated) : 0,
    violations: run.violations ?? 0,
    repairMinor: run.postedRepairMinor ?? 0,
    family,
    homeGoalChange: goalChange(),
    ...unlessEmpty({ fineMinor: run.postedFineMinor, claimMinor: run.postedClaimMinor }),
    service: serviceScore(profile),
    ...(isNumber(serviceStart) && { serviceStart }),
    ...unlessEmpty({ bestCombo: run.bestCombo, early: run.early }),
    ...(run.energy === 'swap' && { swaps: run.swaps }),
    weather: run.weather ?? 'clear',
    rank: rank(profile).name,
    period: shiftPeriod(shift).id,
  }
}

/**
 * On a candidate. Orders in hand are cancelled.
 * @param force also with meals in his box
 * @param excused it is not the player's doing, and is not held against him
 */
export function close(
  data: Save,
  time: number,
  at?: RiderPose | null,
  force = false,
  excused = false,
): DeliveryLastRun {
  const work = workOf(data)
  if (!work) throw new Error('当前没有外卖班次')
  const wasted = carried(data).length
  if (wasted && !force) throw new Error(`手上还有 ${wasted} 份餐没送`)
  const { career } = data
  const { shift, run, profile } = work
  advance(shift, time)

  postCosts(career, profile, run)
  postClaims(career, run)
  const buffs = payBuffs(career, shift, adTotals(data))
  const broughtMinor = run.postedIncomeMinor - run.postedCostMinor + (run.postedClaimMinor ?? 0)
  const family = bringHome(career, broughtMinor, run.delivered)
  const mortgage = settleMortgage(career)

  if (!excused) blameForCancelling(work, wasted)
  if (run.delivered > 0) {
    profile.totals.runs++
    profile.period = periodAfter(shiftPeriod(shift)).id
  }
  if (run.energy === 'swap') profile.battery = run.battery
  profile.pose = copyPose(isRiderPose(at) ? at : run.pose)
  profile.lastRun = { ...summaryOf(work, family), ...unlessEmpty({ mortgage }), ...buffs }
  profile.revision++
  data.shift = null
  return clone(profile.lastRun)
}
