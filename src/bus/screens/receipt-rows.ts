// The lines of a run's receipt, in the player's words.
import { formatBuffLines, formatMoney, formatStars } from '../../core/figures'
import { r1 } from '../../core/math'
import { energyDetails } from '../../energy/screens/lines'
import type { ReceiptDetail } from '../../ui/kit/receipt/receipt'
import { kindNameOf } from '../forecast'
import type { BusReceiptModel } from '../receipt'
import { STAR_NAMES } from './menu-sheet'

export interface Row {
  label: string
  value: string
  negative?: boolean
  details?: readonly ReceiptDetail[]
}

type Station = BusReceiptModel['metrics']['stations'][number]

/**
 * The order of the keys is the order in which mistakesLine names the mistakes, whatever order they
 * happened in.
 */
const MISTAKES = { brake: '急刹', turn: '急转', scrape: '剐蹭', crash: '碰撞', red: '闯红灯' } as const
/**
 * Partial on purpose: a phase that is not listed falls through to the wording that stationRow
 * picks for an unfinished stop.
 */
const STATES: Partial<Record<Station['phase'], string>> = {
  departed: '完成停靠',
  passedEmpty: '无人上下 · 正常通过',
  passedFull: '满员无下客 · 正常通过',
  missed: '漏站',
}

/**
 * Missing, NaN and infinite scores become a dash, while a real 0 is still shown as 0.
 */
export const score = (value?: number): string => (Number.isFinite(value) ? String(r1(value!)) : '—')

/** Receipts of older games don't say whether the run was a good one. */
export const isRated = ({ goodRun }: BusReceiptModel): boolean => goodRun !== undefined

/**
 * Looks in the metrics first, then on the receipt itself, and ends with an empty list, so callers
 * can map and filter without a check.
 */
export const stationsOf = (receipt: BusReceiptModel): readonly Station[] =>
  receipt.metrics?.stations ?? receipt.stations ?? []

/**
 * Only an explicit false in passes drops the cycle; a receipt without the field keeps it. The slot
 * counts from 0, so cycle 1 with slot 0 reads 第 1 期第 1 班.
 */
export function runLine(receipt: BusReceiptModel): string {
  const { complete, passes, cycleId, slotIndex } = receipt
  const cycle = passes === false ? '' : ` · 第 ${cycleId} 期第 ${slotIndex + 1} 班`
  return `${complete ? '完整跑完本班' : '提前结束本班'} · ${kindNameOf(receipt)}${cycle}`
}

/**
 * Without scoreParts the three partial scores become three dashes, as each one goes through score
 * on its own.
 */
export function scoreRows({ Q, completedLegs = 0, totalLegs = 5, scoreParts: parts }: BusReceiptModel): Row[] {
  const three = [parts?.stopScore, parts?.smoothScore, parts?.timeScore].map(score)
  return [
    { label: '当班服务分', value: score(Q) },
    { label: '服务路段', value: `${completedLegs} / ${totalLegs}` },
    { label: '停靠 / 平稳 / 准点', value: three.join(' / ') },
  ]
}

/**
 * Kinds with a zero or missing count are dropped. With none left the result is an empty string,
 * for which Note draws nothing.
 */
export function mistakesLine({ smoothEvents }: BusReceiptModel): string {
  const counts = Object.entries(MISTAKES).flatMap(([kind, name]) => {
    const count = smoothEvents?.[kind as keyof typeof MISTAKES]
    return count ? `${name} ${count} 次` : []
  })
  return counts.length ? `平稳扣分：${counts.join(' · ')}` : ''
}

export function reputation(receipt: BusReceiptModel): string {
  const verdict = receipt.goodRun ? ' · 好评班 +1' : ' · 本班未计好评'
  return formatStars(receipt.starAfter) + (isRated(receipt) ? verdict : '')
}

/**
 * The checks run from the strongest reason to the weakest: a run that ended early or missed a stop
 * is told so even if its score is high enough.
 */
export function goodRunHint(receipt: BusReceiptModel): string {
  const { complete, goodRun, goodRunScore, Q, nextStarGoodRuns: needed, goodRunsAfter, starAfter } = receipt
  if (!isRated(receipt)) return ''
  if (!complete) return '提前收车不计好评班'
  const missed = stationsOf(receipt).filter(({ phase }) => phase === 'missed').length
  const scored = `服务分 ${score(Q)}，达到 ${goodRunScore} ${goodRun ? '分好评线' : '分才算好评班'}`
  // Names start with one star at index 0, so starAfter itself points at the next star: with 1
  // star, index 1 is 二星. If 3 good runs are needed and 2 are done, 1 remains. Null means there is
  // no further star to name.
  const way = needed === null ? '' : ` · 距${STAR_NAMES[starAfter]}还差 ${needed - goodRunsAfter} 个好评班`
  return (missed ? `漏停 ${missed} 站，本班不算好评班` : scored) + way
}

/**
 * Income is positive and costs are negative, so that the rows before the buff add up to netMinor.
 * The buff is not part of that sum; broughtHome adds it on top.
 */
export function moneyRows({ money, routeId, passes, energy, adBuff }: BusReceiptModel): Row[] {
  const row = (label: string, minor: number, details?: readonly ReceiptDetail[]): Row => ({
    ...{ label, details },
    value: formatMoney(minor),
    negative: minor < 0,
  })
  // Takes the cost as a positive amount and negates it. Zero or missing gives an empty list, so
  // the spread below adds no row.
  const cost = (label: string, minor = 0): Row[] => (minor ? [row(label, -minor)] : [])
  return [
    row(routeId === 'T1' ? '正确送达的团客票款' : '正确送达的散客票款', money.ticketMinor),
    ...(passes === false ? [] : [row('本班月卡收入', money.passMinor)]),
    row('服务奖励', money.bonusMinor),
    row('油 / 电费', -money.energyMinor, energy && energyDetails({ ...energy, usedMinor: 0 }, money.energyMinor / 10)),
    ...cost('交通罚款', money.finesMinor),
    ...cost('修车', money.repairMinor),
    ...cost('服务区请团客吃喝', money.storeMinor),
    ...cost('拖车救援', money.towMinor),
    ...(adBuff ? [row('加护', adBuff.totalMinor, [{ label: formatBuffLines(adBuff.lines) }])] : []),
  ]
}

/**
 * A net of 500 and a buff of 50 are formatted as 550 minor units, which is 55 yuan.
 */
export const broughtHome = ({ money, adBuff }: BusReceiptModel): string =>
  formatMoney(money.netMinor + (adBuff?.totalMinor ?? 0))

/** What he has now, and what of it went to the home at once. */
export function savings({ cashMinor, mortgage }: BusReceiptModel): string {
  // Tests for undefined and not for falsy, so that a balance of 0 is still told.
  if (cashMinor === undefined) return ''
  // An instalment of 2200 minor units reads 房贷还款 -¥220; with no mortgage or nothing paid, only the
  // savings remain.
  const instalment = mortgage?.paidMinor ? `房贷还款 ${formatMoney(-mortgage.paidMinor)} · ` : ''
  return `${instalment}存款 ${formatMoney(cashMinor)}`
}

/**
 * The current counts win over those recorded in the receipt, and a current count of 0 also wins. A
 * renewal adds a fourth row and changes the note.
 */
export function passBusiness(receipt: BusReceiptModel): { rows: Row[]; note: string } {
  const { cycleClosed, renewal, currentActiveMembers, currentPendingNew } = receipt
  const rows = [
    {
      label: cycleClosed ? '新一期有效月卡' : '本期有效月卡',
      value: `${currentActiveMembers ?? receipt.activeMembers} 人`,
    },
    { label: '下期预约', value: `${currentPendingNew ?? receipt.pendingNew} 人` },
    { label: '本班新增预约', value: `+${receipt.newReservations} 人` },
  ]
  if (!renewal) return { rows, note: '本班新增的预约将在下一期生效。月卡收入不会因开关门或重复查看收车单再次到账。' }
  return {
    rows: [...rows, { label: '本期续卡 / 流失', value: `${renewal.renewed} 人 / ${renewal.lost} 人` }],
    note: `预约 ${renewal.pendingAdded} 人已加入下一期，新一期共 ${renewal.nextMembers} 名月卡用户。`,
  }
}

/**
 * Place counts from 0 and serves only to name a stop that has no name: place 2 becomes 第 3 站. The
 * state comes from the phase if STATES knows it, otherwise from whether the early end left riders
 * behind.
 */
export function stationRow(station: Station, place: number) {
  const { name, phase, finalized, excellent, leftReasons: left } = station
  // Marked needs both a bad kind and at least one person, so a zero is never highlighted.
  const count = (label: string, people = 0, isBad = false) => ({ label, people, marked: isBad && people > 0 })
  // Service time and position are appended only for a departed stop; one that was passed without
  // stopping shows its score alone.
  const served = ` · 服务用时 ${Math.round(station.serviceSeconds)} 秒${excellent ? ' · 停靠位置很好' : ''}`
  return {
    name: name || `第 ${place + 1} 站`,
    state: STATES[phase] ?? (left?.runEnded ? '提前结束' : '未完成服务'),
    look: phase === 'missed' ? 'missed' : finalized ? (excellent ? 'excellent' : 'served') : '',
    counts: [
      count('上车', station.boarded),
      count('正确下车', station.deliveredOnTime),
      count('晚下车', station.deliveredLate),
      count('满员未载', left?.capacity, true),
      count('漏站未载', left?.missedStop, true),
      ...(left?.runEnded ? [count('提前结束未载', left.runEnded)] : []),
    ],
    review: station.review ?? '',
    score: finalized ? `停靠得分 ${score(station.score)}${phase === 'departed' ? served : ''}` : '',
  }
}
