// What a receipt says of a run, and how its money is listed.
import { RELATION } from '../offers'
import type { FreightMoney, FreightRunReceipt } from '../record'
import { rules } from '../terms'
import { signed } from './parts'
import type { ReceiptSnapshot } from './snapshots'

/**
 * Receipts that carry no intactHealth of their own are measured by the current rules; the others
 * keep the limit they were settled with.
 */
const isIntact = ({ health, intactHealth = rules.intactHealth }: FreightRunReceipt): boolean => health >= intactHealth

/**
 * Praise for the tags under a delivered run. Health of exactly 100 takes the first text, and a
 * lower health that still passes isIntact takes the second, so the two never appear together.
 */
export function highlights(receipt: FreightRunReceipt): string[] {
  const { complete, health, money } = receipt
  const earned = [
    health === 100 ? '货物完好' : isIntact(receipt) && '稳妥送达',
    !!money.lawMinor && '守法奖励',
    !!money.onTimeMinor && '准时送达',
  ]
  // Tests that failed leave false in the list, which the filter drops. A run that was ended early
  // gets no tags, even if its money holds a reward.
  return complete ? earned.filter(text => text !== false) : []
}

/** By the kinds of road that were driven. */
const WHERE_TO_REST: Partial<Record<number, string>> = {
  1: '长途记得中途去服务区买杯咖啡提提神。',
  2: '长途记得中途到路边加油站停车歇一会。',
}
/**
 * Used when roads is neither 1 nor 2. The value is a bit mask, so a run over both kinds has 1 | 2
 * = 3 and gets the advice for both.
 */
const REST_ANYWHERE = '长途记得中途歇一歇：高速去服务区买杯咖啡，省道到路边加油站停车。'

/**
 * A receipt without a rulesVersion counts as version 1.
 */
const isOfOldRules = ({ rulesVersion = 1 }: FreightRunReceipt): boolean => rulesVersion === 1

/**
 * The first case that matches wins, so the order ranks the news: not delivered, damaged cargo,
 * fatigue, lateness, then plain thanks. A damaged delivery by a tired driver speaks of the damage
 * only.
 */
export function review(receipt: FreightRunReceipt): string {
  const { money, roads } = receipt
  const isOld = isOfOldRules(receipt)
  if (!receipt.complete)
    return `未交付不收运费，只结算实际支出${isOld ? '' : '和对方保险赔付'}。下次继续挑一单合适的货。`
  if (!isIntact(receipt))
    return `提前减速、留足车距，${isOld ? '下一趟把完整送达奖带回家。' : '完整度越高，货主小费和口碑越好。'}`
  if (money.fatigued) return `疲劳驾驶交付，这单没有守法奖励。${WHERE_TO_REST[roads] ?? REST_ANYWHERE}`
  if (!money.onTimeMinor && isOld) return '货物稳稳到了。下次选单时留意路线时间和到货要求。'
  // Reached under newer rules only, since the line above has already answered for late runs of the
  // old ones. Other cargo without an on-time reward falls through to the thanks.
  if (!money.onTimeMinor && receipt.cargoId === 'urgent') return '货物稳稳到了。急件迟到只少准时奖，固定运费照常结算。'
  return receipt.relation >= RELATION.known ? '几趟合作都很放心，下次还找你。' : '货收到了，多谢，路上辛苦！'
}

/** A row without a label is not of this run. */
type Labels = Partial<Record<Exclude<keyof FreightMoney, 'fatigued'>, string | false>>

/**
 * Names the money rows by the rules the run was settled under. The order of the keys is the order
 * of the rows on the receipt.
 */
function labelsOf(receipt: FreightRunReceipt): [income: Labels, costs: Labels] {
  const { king, cargoId } = receipt
  const isOld = isOfOldRules(receipt)
  const income = isOld
    ? { onTimeMinor: '准时奖励', intactMinor: '完整送达奖' }
    : {
        tipMinor: '货主小费',
        lawMinor: '守法奖励',
        kingMinor: !!king && '王者交付奖',
        onTimeMinor: cargoId === 'urgent' && '急件准时奖',
        insuranceMinor: '对方保险赔付',
      }
  const costs = {
    commissionMinor: !isOld && '平台抽成',
    energyMinor: '实际油费',
    tollMinor: '过路费',
    damageMinor: isOld && '货损扣款',
    finesMinor: isOld ? '违规罚款' : '交通罚款',
    repairMinor: '修车费',
    storeMinor: '服务区便利店',
    towMinor: '拖车救援',
  }
  return [{ fareMinor: '固定运费', ...income }, costs]
}

export function feeGroups(receipt: ReceiptSnapshot, showZero: boolean) {
  // Amounts are stored unsigned by side, and sign turns costs negative: a toll of 500 is shown as
  // signed(-500).
  const rowsOf = (labels: Labels, sign: number) =>
    (Object.keys(labels) as (keyof Labels)[]).flatMap(key => {
      // Older receipts may lack a column; Number(undefined) is NaN, and || 0 turns it into zero.
      const [label, minor, details] = [labels[key], Number(receipt.money[key]) || 0, receipt.moneyDetails[key]]
      // A label of false hides the row even when zeros are shown. A zero amount still gets its row
      // if it has details to explain. Returning [] lets flatMap leave the row out.
      return label && (showZero || minor || details?.length) ? { label, amount: signed(sign * minor), details } : []
    })
  const [income, costs] = labelsOf(receipt)
  const groups = [
    { heading: '运费与奖励', rows: rowsOf(income, 1) },
    { heading: '本趟支出', rows: rowsOf(costs, -1) },
  ]
  // A group without rows would leave a bare heading.
  return groups.filter(({ rows }) => rows.length)
}
