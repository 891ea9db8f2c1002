/*
 * Checks the receipt that a save keeps of its last settled run. checkReceipt ties the receipt to
 * the sequence number its caller passes, then goes through money, optional driving metrics and the
 * optional fun summary, which checkHighlights compares with the receipt around it. Shapes are
 * tested before the fields inside them are read, so the order of the checks matters.
 */
import { isCount, isRecord } from '../../core/checks'
import { vehicle } from '../config'
import type { BusFunSummary } from '../fun/record'
import { type BusRunReceipt, MONEY, netOf, RECORD_KEYS } from '../record'
import { scenarioIds } from '../routes'
import {
  absentOr,
  all,
  EVENT_KINDS,
  isAmount,
  isDistinct,
  isFlag,
  isList,
  isOrdinal,
  isText,
  need,
  oneOf,
  upTo,
} from './checks'
import { areChallenges, isProgress } from './fun'

const MOST_KING_USES = 3

function checkHighlights(fun: BusFunSummary, { runId, complete }: BusRunReceipt): void {
  // The chain stops at its first false part, so the lengths are read only once both fields are
  // known to be lists.
  need(
    isRecord(fun) &&
      fun.version === 1 &&
      fun.runId === runId &&
      fun.complete === complete &&
      isText(fun.planId) &&
      oneOf(fun.scenario, scenarioIds) &&
      isOrdinal(fun.routeVersion) &&
      vehicle(fun.vehicleId) &&
      all(fun, isCount, [...RECORD_KEYS, 'smoothStops', 'kingUses']) &&
      fun.bestCombo <= fun.excellentStops &&
      fun.kingUses <= MOST_KING_USES &&
      all(fun, isList, ['challenges', 'records']) &&
      fun.challenges.length <= 2 &&
      fun.records.length <= RECORD_KEYS.length &&
      absentOr(fun.peakHero, isFlag),
    '公交收班高光无效',
  )
  need(areChallenges(fun.challenges) && fun.challenges.every(it => isProgress(it, it.target)), '公交收班挑战无效')
  // The comparison binds tighter than the equality: isNew must say whether current beats previous,
  // so 5 after 5 is not new.
  need(
    fun.records.every(
      it =>
        isRecord(it) &&
        oneOf(it.key, RECORD_KEYS) &&
        isCount(it.previous) &&
        it.current === fun[it.key] &&
        it.isNew === it.current > it.previous,
    ) && isDistinct(fun.records.map(({ key }) => key)),
    '公交收班纪录无效',
  )
}

export function checkReceipt(receipt: BusRunReceipt, runSeq: number): void {
  need(
    isRecord(receipt) &&
      receipt.schemaVersion === 1 &&
      receipt.runSeq === runSeq &&
      receipt.runId === `bus-${runSeq}` &&
      isRecord(receipt.money),
    '最后收车单无效',
  )
  const { money, metrics, fun } = receipt
  // The net sum alone may be negative, as costs can exceed income.
  need(
    MONEY.every(sum => (sum === 'netMinor' ? Number.isSafeInteger(money[sum]) : isCount(money[sum]))) &&
      all(money, it => absentOr(it, isOrdinal), ['storeMinor', 'towMinor']),
    '收车单金额无效',
  )
  need(money.netMinor === netOf(money), '收车单净额不一致')
  if (metrics?.events !== undefined) {
    need(isRecord(metrics.events) && all(metrics.events, isCount, EVENT_KINDS), '收车单驾驶事件无效')
  }
  if (metrics?.snowMeters !== undefined) {
    // The tiny slack absorbs rounding between two separately summed distances.
    need(
      isAmount(metrics.distanceMeters) && upTo(metrics.snowMeters, metrics.distanceMeters + 1e-6),
      '收车单雪天里程无效',
    )
  }
  if (fun !== undefined) checkHighlights(fun, receipt)
}
