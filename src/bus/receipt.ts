// The words of a receipt, and what its screen needs beside it.
import type { Save } from '../career/record'
import { clone, lookUp } from '../core/plain-data'
import { inspect } from './inspect/save'
import { walletMinor } from './money'
import { STOP_SCORE } from './passengers'
import type { BusRun, BusRunReceipt } from './record'
import { routeConfig, routeDefinition } from './routes'
import type { RunMetrics } from './service/score'
import { titleNames } from './title-wall'

/** So many left behind at one stop are worth a word. */
const CROWD = 3

export const percent = (share: number): string => `${Math.round(share * 100)}%`

/** @param isRenewed the cycle with the new cap has begun already */
export function starBenefit(routeId: string, star: number, isRenewed: boolean): string {
  const { memberCaps, serviceBonusRates } = routeConfig(routeId)!
  if (!routeDefinition(routeId)!.passes) return `服务奖励提高到 ${percent(serviceBonusRates[star - 1])}`
  return `${isRenewed ? '新一期' : '下一期起'}月卡上限 ${memberCaps[star - 1]} 人，乘客办卡意愿更高`
}

/** The one thing that the driver should take from this run. */
export function briefReview(
  { stations, complete, routeId, vehicleId }: BusRun,
  metrics: RunMetrics,
  reserved: number,
): string {
  const missed = stations.find(({ phase }) => phase === 'missed')
  if (missed) return `${missed.name}漏停，下一班提前减速并确认站点。`

  const { name, leftReasons } = stations.reduce((a, b) => (b.leftReasons.capacity > a.leftReasons.capacity ? b : a))
  // Who drives the large bus already can't do more.
  if (leftReasons.capacity >= CROWD && vehicleId !== 'bus_large')
    return `${name}有 ${leftReasons.capacity} 人因满员没坐上车，可以考虑大容量公交。`

  const passes = routeDefinition(routeId)?.passes ?? true
  if (!complete) {
    const paid = passes ? '月卡按实际履约结算' : '票款按实际送达结算'
    return `完成 ${metrics.coveredLegs}/${metrics.totalLegs} 段服务，${paid}；提前收车不增加成长点。`
  }
  const ordinary = stations.filter(({ score }) => score === STOP_SCORE.ordinary).length
  if (ordinary) return `有 ${ordinary} 站停靠合格，练习靠站位置能缩短上下客时间。`

  const { brake, turn } = metrics.events
  if (brake || turn) return `本班急刹 ${brake} 次、急转 ${turn} 次，提前减速会更平稳。`
  const outlook = passes ? `新增预约 ${reserved} 人下期生效。` : '平稳驾驶让这一趟旅行更舒服。'
  return `正常送达 ${metrics.deliveredOnTime} 人，${outlook}`
}

export interface BusReceiptModel extends BusRunReceipt {
  newTitleNames: string[]
  /** of the save; what follows is known only while it is sound */
  ok: boolean
  reason: string
  cashMinor?: number
  currentActiveMembers?: number
  currentPendingNew?: number
  currentCycleId?: number
}

export function receiptModel(receipt: BusRunReceipt, save: Save): BusReceiptModel {
  const { ok, reason } = inspect(save)
  const model = { ...clone(receipt), newTitleNames: titleNames(receipt.newTitles), ok, reason }
  if (!ok) return model
  const cycle = lookUp(save.career.bus?.routes ?? {}, receipt.routeId ?? '101')?.cycle
  return {
    ...model,
    cashMinor: walletMinor(save.career.cash),
    currentActiveMembers: cycle?.activeMembers,
    currentPendingNew: cycle?.pendingNew,
    currentCycleId: cycle?.id,
  }
}
