/*
 * Holds a saved business cycle to its own arithmetic: members and price must give the budget, the
 * budget must split into the slots, and the slots must add up to the statistics. The shape of the
 * slot list is checked before checkSlots walks it, and the closing totals are then summed from
 * slots already checked.
 */
import { isCount, isRecord } from '../../core/checks'
import { slotBudget } from '../pass-cycle'
import { sumOf } from '../passengers'
import type { BusCycle } from '../record'
import { all, countUpTo, isAmount, isList, isOrdinal, need, upTo } from './checks'

const COUNTS = ['activeMembers', 'pendingNew', 'maxMembersAtStart', 'passPriceMinor', 'budgetMinor'] as const

/** @param isOnlyLine of a record from the time of one line, whose runs follow each other without gaps */
function checkSlots({ slots, length, budgetMinor, startedAfterSeq }: BusCycle, isOnlyLine: boolean): void {
  for (const [index, slot] of slots.entries()) {
    // The share is worked out again from the cycle's budget, and earnings may not exceed it.
    need(
      isRecord(slot) &&
        slot.index === index &&
        slot.budgetMinor === slotBudget(budgetMinor, length, index) &&
        countUpTo(slot.earnedMinor, slot.budgetMinor),
      '班次名额预算无效',
    )
    const { status, runId, runSeq, earnedMinor } = slot
    if (status === 'open') {
      need(runId === null && runSeq === null && !earnedMinor, '未占用名额已有记录')
      continue
    }
    need(status === 'active' || status === 'closed', '班次名额状态未知')
    const before = slots[index - 1]
    // A used slot must follow a closed one with a lower run number, so used slots have no gaps and
    // at most one is active. On a single line the numbers are also consecutive: after run 10,
    // index 2 must hold run 13.
    need(
      isOrdinal(runSeq) &&
        runId === `bus-${runSeq}` &&
        (!before || (before.status === 'closed' && runSeq > before.runSeq!)) &&
        (!isOnlyLine || runSeq === startedAfterSeq + index + 1),
      '班次名额标识或顺序无效',
    )
    // Income belongs to a slot only once it is closed.
    need(status === 'closed' || !earnedMinor, '活动名额已领取收入')
  }
}

export function checkCycle(cycle: BusCycle, isOnlyLine: boolean): void {
  need(
    isRecord(cycle) &&
      all(cycle, isOrdinal, ['id', 'length']) &&
      isCount(cycle.startedAfterSeq) &&
      isList(cycle.slots, cycle.length),
    '经营周期无效',
  )
  for (const field of COUNTS) need(isCount(cycle[field]), `周期字段 ${field} 无效`)
  const { activeMembers, slots, stats } = cycle
  // For example, 20 members at 3000 must give a budget of exactly 60000.
  need(
    activeMembers + cycle.pendingNew <= cycle.maxMembersAtStart &&
      activeMembers * cycle.passPriceMinor === cycle.budgetMinor,
    '月卡人数或预算不一致',
  )
  // A carry is what is left after whole units are taken out, so it stays below 1.
  need(
    all(cycle, carry => isAmount(carry) && carry < 1, ['conversionCarry', 'renewalCarry']),
    '月卡小数余量无效',
  )
  checkSlots(cycle, isOnlyLine)
  const closed = sumOf(slots, slot => Number(slot.status === 'closed'))
  // At least one slot must still be unclosed. Each closed run adds at most 100 to the quality sum
  // and 1 to the coverage sum, so three closed runs allow 300 and 3.
  need(
    closed < cycle.length &&
      isRecord(stats) &&
      stats.closedRuns === closed &&
      isCount(stats.plannedPass) &&
      countUpTo(stats.deliveredPass, stats.plannedPass) &&
      stats.passEarnedMinor === sumOf(slots, slot => slot.earnedMinor) &&
      upTo(stats.qualitySum, closed * 100) &&
      upTo(stats.coverageSum, closed),
    '周期履约统计无效',
  )
}
