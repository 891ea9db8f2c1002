// The bill as the driver reads it, line by line, and what he finds in his account.
import { fmtG } from '../../../core/figures'
import { r1 } from '../../../core/math'
import { COMM } from '../../../core/money'
import { billedIncome, ROCKET } from '../../../taxi/fare/bill'
import { FARE, farePerMin, fareV2, KM_IN_BASE, taxiFareMultiplier } from '../../../taxi/fare/fare'
import type { TaxiBill } from '../../../taxi/types'
import type { PhoneDrive } from './drive'
import { bigFactor, weatherWord } from './offer-card'
import type { PhoneOptions } from './options'

/**
 * One line of the bill. Label and amount are finished texts, so sign, currency and rounding are
 * settled where the row is made.
 */
export interface BillRow {
  label: string
  amount: string
  /** bonus, deduction, total, toll, income */
  className?: 'pb-bn' | 'pb-cut' | 'pb-sum' | 'pb-toll' | 'pb-net'
  /**
   * Set on the service fee row when the rate is below COMM; it holds what the medal function of
   * PhoneOptions returns for the driver's level.
   */
  medal?: string
}

export interface BillCard {
  kind: 'bill'
  km: string
  mins: number
  rows: BillRow[]
}

/**
 * Unlike a BillRow, this keeps its amount as a number, negative for a deduction, so the sign and
 * the format are left to whoever shows it.
 */
export interface PaidChip {
  label: string
  /** yuan */
  amount: number
}

/** Fees without the cleaning of the car. */
export const missedFees = ({ serviceFees = 0, cleaningFee = 0 }: { serviceFees?: number; cleaningFee?: number }) =>
  r1(serviceFees - cleaningFee)

/**
 * Rows are pushed in reading order: how the fare came about, its total, then extras and
 * deductions, and the income last. Moving a call to `add` moves its line on the bill.
 */
export function projectFareBill(sim: PhoneDrive, bill: TaxiBill, { medal }: PhoneOptions): BillCard {
  const { fare, toll, speedBonus, lawBonus, missedDest, cleaningFee, fastR } = bill
  const rows: BillRow[] = [...fareRows(bill)]
  const add = (label: string, amount: string, className?: BillRow['className'], more?: Partial<BillRow>) =>
    rows.push({ label, amount, className, ...more })

  add('合计车费', `¥${fare.toFixed(1)}`, 'pb-sum')
  // Zero is falsy, so a ride without a toll gets no row; the bonuses and deductions below are left
  // out in the same way.
  if (toll) add('高速费（乘客承担）', `¥${toll.toFixed(1)}`, 'pb-toll')
  // A rate under COMM is credited to the driver's level: the row then bears the short name of his
  // tier instead of 平台, and a medal.
  const isCheap = bill.comm < COMM
  const { short } = sim.lv.tier
  const service = `${isCheap ? short : '平台'}服务费 ${Math.round(bill.comm * 100)}%`
  // The fee is a share of `fare` alone, with the toll not added: a fare of 40 at a rate of 0.2
  // reads -¥8.0.
  add(service, `-¥${r1(fare * bill.comm).toFixed(1)}`, 'pb-cut', isCheap ? { medal: medal(sim.lv.t) } : {})
  if (speedBonus) add(`${fastR >= ROCKET ? '极速' : '提前'}送达奖励`, `+¥${speedBonus.toFixed(1)}`, 'pb-bn')
  if (lawBonus) add('全程不超速奖励', `+¥${lawBonus.toFixed(1)}`, 'pb-bn')
  const missed = missedFees(bill)
  if (missed) add(`错过终点扣费 · ${missedDest} 次`, `-¥${missed.toFixed(1)}`, 'pb-cut')
  if (cleaningFee) add('乘客吐车清洁费', `-¥${cleaningFee.toFixed(1)}`, 'pb-cut')
  // Taken from billedIncome and not summed from the rows, which are rounded one by one. The sign
  // goes before the currency, so -3.2 reads -¥3.2.
  const net = billedIncome(bill)
  add('本单收入', `${net < 0 ? '-' : ''}¥${Math.abs(net).toFixed(1)}`, 'pb-net')
  return { kind: 'bill', km: bill.km.toFixed(1), mins: bill.mins, rows }
}

/** How the fare came about: newer ones add their factors up, and say so in percent. */
function* fareRows(bill: TaxiBill): Generator<BillRow> {
  const { km, mins, mult, carProduct, surge, rain, fareVersion, serviceMultiplier = 1, waivedMins } = bill
  const isAdded = fareV2(fareVersion)
  // A factor of 1.2 reads +20% on a bill whose factors are added up, and as a × factor on an older
  // one.
  const factor = (m: number) => (isAdded ? `+${Math.round((m - 1) * 100)}%` : `×${fmtG(m)}`)
  // A ride shorter than the distance in the base fare gives 0 here, not a negative charge; its row
  // is still shown, with ¥0.00.
  const far = Math.max(0, km - KM_IN_BASE)
  yield { label: '起步价（含 2 公里）', amount: `¥${FARE.base.toFixed(2)}` }
  yield { label: `里程费 ${far.toFixed(1)} 公里`, amount: `¥${(far * FARE.perKm).toFixed(2)}` }
  yield { label: `时长费 ${mins} 分钟`, amount: `¥${(mins * farePerMin(fareVersion)).toFixed(2)}` }
  // The car's own factor keeps its × in both versions, while the surcharges below go through
  // `factor`.
  if (mult > 1) yield { label: carProduct ? `车型（${carProduct}）` : '车型', amount: `×${mult}` }
  if (surge > 1) yield { label: '时段加价', amount: factor(surge) }
  if (rain > 1) yield { label: `${weatherWord(bill)}加价`, amount: factor(rain) }
  if (bill.big) yield { label: '远途大单', amount: factor(bigFactor(bill)), className: 'pb-bn' }
  if (serviceMultiplier > 1) {
    yield { label: bill.serviceLabel || '多人接送', amount: factor(serviceMultiplier), className: 'pb-bn' }
  }
  // The joint factor gets a row only where surcharges are added, since percentages alone don't
  // show what the fare was multiplied by.
  const all = taxiFareMultiplier(bill)
  if (isAdded && all > 1) yield { label: '加价合计 · 先相加再计费', amount: `×${fmtG(all)}` }
  if (bill.detoured) yield { label: '绕行里程与耗时', amount: '不收费', className: 'pb-cut' }
  // These two rows belong together: elapsedMins is the time the ride took, while the time row
  // above charges `mins`.
  if (waivedMins > 0) {
    yield { label: '实际用时', amount: `${bill.elapsedMins} 分钟` }
    yield { label: '长时间停留减免', amount: `${waivedMins} 分钟不收费`, className: 'pb-cut' }
  }
}

/** Everything that the ride brought, the tips by what they were given for. */
export function paidChips(bill: TaxiBill): PaidChip[] {
  const { speedBonus, lawBonus, fastR, styleTip, racerTip, chatTip, regGift, tip, reg, chase, cleaningFee } = bill
  const giftFrom = reg?.name ? `${reg.name}的心意` : '心意'
  // What is left of the tip once the named parts are taken out: of 10 with 3 for style and 2 for
  // the chat, 5 remain. It is held at 0 below, so parts that exceed the tip can't show up as a
  // deduction.
  const rest = tip - styleTip - racerTip - chatTip - regGift
  const parts: [label: string, amount: number][] = [
    [fastR >= ROCKET ? '极速送达' : '提前送达', speedBonus],
    ['不超速', lawBonus],
    ['技术打赏', styleTip],
    ['疾驰打赏', racerTip],
    ['聊得投机', chatTip],
    [giftFrom, regGift],
    [chase === 'ok' ? '跟车小费' : '乘客小费', Math.max(0, rest)],
    ['错过终点扣费', -missedFees(bill)],
    ['清洁费', -cleaningFee],
  ]
  // Parts of 0 drop out, but the fare stays even at 0, so the list is never empty.
  const chips: [string, number][] = [['车费', bill.income], ...parts.filter(([, amount]) => amount)]
  return chips.map(([label, amount]) => ({ label, amount: r1(amount) }))
}
