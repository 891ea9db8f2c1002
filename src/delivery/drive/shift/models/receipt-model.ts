// The receipt of a shift, as lines of text.
import { formatBuffLines } from '../../../../core/figures'
import { money } from '../../../../core/money'
import type { FamilyRecord } from '../../../../family/record'
import { format } from '../../../../family/text'
import { periodById, playMinutes } from '../../../periods'
import type { DeliveryLastRun } from '../../../record'
import { amount } from '../labels'

export type ReceiptLine = [label: string, value: string, detail?: string]

export interface ReceiptModel {
  summary: string
  /** what adds up to `net`, and what else there is to say */
  money: ReceiptLine[]
  net: string
  facts: ReceiptLine[]
  /**
   * Empty when the family said nothing or when no names were passed to fill into the message.
   */
  family: string
}

/**
 * Lets the lists below be written as `condition && row`: a count of 0, an empty text or a missing
 * value drops its row, and the order of the others stays.
 */
const shown = (lines: (ReceiptLine | false | 0 | '' | null | undefined)[]) => lines.filter(line => !!line)

/**
 * Without a `start` the change is 0 and the bracket is left out. From 4.80 to 4.85 it reads
 * 4.85（+0.05）; a change under 0.005 is dropped, since it would print as 0.00.
 */
function serviceText(score: number, start = score): string {
  const change = score - start
  return score.toFixed(2) + (Math.abs(change) >= 0.005 ? `（${change > 0 ? '+' : ''}${change.toFixed(2)}）` : '')
}

export function receiptModel(run: DeliveryLastRun, names?: FamilyRecord | null): ReceiptModel {
  const { adBuff, cancelled, early, family, mortgage, rank, service, stars, swaps, violations } = run
  // The first three take part in sums and comparisons, so a missing one must be 0 to keep NaN out
  // of the money rows. `claimMinor` is only tested and needs no default.
  const { bestCombo = 0, repairMinor = 0, fineMinor = 0, claimMinor } = run
  // `costMinor` includes the repairs, and `repairMinor` in turn includes the fines; each is taken
  // out once so that no cost is listed twice. With 900, 700 and 200 the rows are 200 for power,
  // 500 for repairs and 200 for fines, 900 again.
  const powerMinor = run.costMinor - repairMinor
  const [said] = family?.msgs ?? []
  const summary = [
    periodById(run.period)?.name,
    run.weather === 'rain' && '雨天',
    `骑了 ${playMinutes(run.playSeconds)} 分钟`,
    `送达 ${run.delivered} 单`,
    `准时 ${run.onTime} 单`,
    cancelled && `取消 ${cancelled} 单`,
  ]
  // `adBuff` has its own row and is added to `netMinor` for `net`, so the two must stay in step.
  return {
    summary: summary.filter(Boolean).join(' · '),
    money: shown([
      ['配送收入', amount(run.incomeMinor)],
      ['电费', (powerMinor ? '-' : '') + amount(powerMinor)],
      repairMinor > fineMinor && ['修车', `-${amount(repairMinor - fineMinor)}`],
      fineMinor && ['罚款、医药费', `-${amount(fineMinor)}`],
      adBuff && ['加护', `+${amount(adBuff.totalMinor)}`, formatBuffLines(adBuff.lines)],
    ]),
    net: amount(run.netMinor + (adBuff?.totalMinor ?? 0)),
    facts: shown([
      // In his savings and in the family's week, though no income of the shift.
      claimMinor && ['对方保险赔的', amount(claimMinor)],
      stars && ['顾客平均评分', `${stars.toFixed(1)} 星`],
      service && ['服务分', serviceText(service, run.serviceStart)],
      bestCombo >= 3 && ['最长准时连击', `${bestCombo} 单`],
      early && ['提前送达', `${early} 单`],
      violations && ['路上违章', `${violations} 次`],
      swaps && ['换电', `${swaps} 次`],
      rank && ['骑手等级', rank],
      family?.add && ['计入家庭小目标', money(family.add)],
      mortgage?.paidMinor && ['房贷还款', `-${amount(mortgage.paidMinor)}`],
    ]),
    family: said && names ? format(said[1], names) : '',
  }
}
