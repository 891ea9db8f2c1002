// An order is handed over and paid. Its pay is paid however late it is: lateness costs the bonuses, and stars.
import { earn } from '../../career/earnings'
import type { Save } from '../../career/record'
import { deliveryConfig as C, type Handoff } from '../constants'
import type { Point } from '../district/geometry'
import { canDeliver } from '../orders/orders'
import { shiftPeriod } from '../periods'
import { add, count, unlessEmpty } from '../profile'
import type { DeliveryOrder, DeliveryReceipt, DeliveryRun } from '../record'
import { advance, orderOf, type Work, workOf } from '../shift'
import { titleFor } from '../shop/titles'
import { serve } from '../standing'
import { postClaims, postCosts } from './costs'
import { isSpilled, rate, tip } from './rating'
import { rushStep } from './rush'

export interface DeliveryResult extends DeliveryReceipt {
  stars: number
  title: string
  /** why stars were lost */
  reasons: string[]
  /** the part of the tip that is for the water */
  waterMinor: number
  newTitle: boolean
}

/** Counts the delivery into the run's streak, and tells what being on time earns. */
function punctuality(run: DeliveryRun, order: DeliveryOrder, onTime: boolean) {
  // Reads `run.time`, so `advance` must have moved the clock first. Accepted at 0, due at 100 and
  // handed over at 70, an order for 160 has 30 s left, counts as early and earns 16 more.
  const { dueAt, acceptedAt, payMinor } = order
  const isEarly = onTime && !isSpilled(order) && dueAt - run.time >= C.earlyShare * (dueAt - acceptedAt)
  const earlyMinor = isEarly ? Math.round(payMinor * C.earlyRate) : 0
  if (earlyMinor) count(run, 'early')
  // A late delivery breaks the streak, while `bestCombo` keeps the longest one.
  const combo = onTime ? (run.combo ?? 0) + 1 : 0
  run.combo = combo
  run.bestCombo = Math.max(run.bestCombo ?? 0, combo)
  // The first step that fits wins, so `C.combo` must list the longest streaks first; otherwise a
  // long streak would be paid as a short one.
  const comboMinor = C.combo.find(([streak]) => combo >= streak)?.[1] ?? 0
  return { earlyMinor, comboMinor, combo, bonusMinor: (onTime ? order.bonusMinor : 0) + earlyMinor + comboMinor }
}

/**
 * Splits the income over three ledger columns whose sum must stay `incomeMinor`: the pay, the
 * bonuses with the rush prize, and the tips. A new kind of income needs a place here too.
 */
function book({ career }: Save, { shift, run, profile }: Work, receipt: DeliveryReceipt, stars: number): void {
  const { payMinor, bonusMinor, incomeMinor, tipMinor = 0, rushMinor = 0 } = receipt
  const ledger = earn(career, incomeMinor)
  add(ledger, 'gross', payMinor)
  add(ledger, 'bonus', bonusMinor + rushMinor)
  add(ledger, 'tips', tipMinor)
  profile.totals.incomeMinor += incomeMinor
  run.postedIncomeMinor += incomeMinor
  if (shift.adBuff) {
    count(run, 'adPayMinor', payMinor)
    count(run, 'adTipMinor', tipMinor)
  }

  // The lifetime totals and the run share these counters, so one loop keeps them in step.
  for (const totals of [profile.totals, run]) {
    totals.delivered++
    if (receipt.onTime) totals.onTime++
  }
  serve(profile, stars)
  count(run, 'starSum', stars)
  count(run, 'rated')
  // Newest first; the oldest fall off beyond the limit.
  profile.receipts = [receipt, ...profile.receipts].slice(0, C.receipts)
  run.orders = run.orders.filter(order => order.id !== receipt.orderId)
  profile.revision++
}

/** On a candidate. `handoff`: what he did at the door of a flat. */
export function deliver(data: Save, id: string, time: number, at: Point, handoff?: Handoff | null): DeliveryResult {
  // Checked before anything is written, so a refusal leaves `data` as it was. The non-null
  // assertions below rely on this check.
  const { ok, reason } = canDeliver(data, id, at)
  if (!ok) throw new Error(reason || '这单不能送达')
  const work = workOf(data)!
  const { shift, run, profile } = work
  const order = orderOf(data, id)!
  const now = advance(shift, time)
  const onTime = now <= order.dueAt
  const rain = run.weather === 'rain'
  const raincoat = !!profile.gear.raincoat
  const period = shiftPeriod(shift)

  const { stars, reasons } = rate(order, now, rain && !raincoat, handoff, !!profile.gear.heatBag)
  const waterMinor = order.water === 'got' ? C.waterTipMinor : 0
  // The water is paid for on top of the drawn tip, even when lateness or lost stars bring that to
  // 0.
  const tipMinor = tip(profile, order, onTime, stars, period) + waterMinor
  // Counts late deliveries as well, unlike the streak.
  const rush = rushStep(run, shift.clock, period)
  const { bonusMinor, earlyMinor, comboMinor, combo } = punctuality(run, order, onTime)
  const title = titleFor(order, { onTime, stars, rain, raincoat, period: period.id, handoff })
  // Costs and claims are settled apart: they appear on the receipt, but `incomeMinor` contains
  // neither of them.
  const costMinor = postCosts(data.career, profile, run)
  const claimMinor = postClaims(data.career, run)

  const { merchantId, addressId, kind, payMinor } = order
  // Optional amounts are left off when there is nothing to tell, so readers need a default, as
  // `book` has. The `&&` keeps the rush count and the streak off a receipt on which they paid
  // nothing.
  const receipt = {
    ...{ orderId: id, runId: run.runId, merchantId, addressId, kind, payMinor, bonusMinor },
    incomeMinor: payMinor + bonusMinor + tipMinor + rush.minor,
    costMinor,
    onTime,
    lateSeconds: onTime ? 0 : Math.round(now - order.dueAt),
    deliveredAt: now,
    stars,
    ...unlessEmpty({ tipMinor, claimMinor, rushMinor: rush.minor, rushCount: rush.minor && rush.count }),
    ...unlessEmpty({ earlyMinor, comboMinor, combo: comboMinor && combo }),
    title,
  }
  book(data, work, receipt, stars)
  profile.titles ??= {}
  // `count` raises the title's number and returns it, so 1 means that it was earned for the first
  // time.
  return { ...receipt, reasons, waterMinor, newTitle: count(profile.titles, title) === 1 }
}
