// One copy of the progress in a few lines, for the player to tell it from another.

import type { Save } from '../../career/record'
import { money } from '../../core/money'
import type { CloudSaveModel } from '../../ui/settings/models/cloud-save'
import { saveRules } from './rules'

export type SummaryRow = readonly [label: string, text: string]

export interface ListedSummary {
  id: string
  rows: SummaryRow[]
}

/** What the save help shows. */
export interface SaveHelpModel {
  loaded: boolean
  status: string
  /** the last save is not confirmed */
  unsaved: boolean
  /** null where the channel has no cloud save */
  cloud: CloudSaveModel | null
  cloudAllowed: boolean
  /** another copy may be chosen now */
  recoveryAllowed: boolean
  /** the live save, when there is something to compare it with */
  current: SummaryRow[]
  /** progress of another line that was found */
  recoveries: ListedSummary[]
  /** the progress with which earlier visits began */
  earlier: ListedSummary[]
}

export function recoverySummary({ career }: Save, savedAt: number): SummaryRow[] {
  // A copy that is only listed has passed no inspector: the records of its bus and its truck may lack anything.
  const { cars, days, trips, bus, freight, delivery } = career
  const rider = delivery && saveRules.delivery.lifetime(delivery)
  return [
    ['存款', money(career.cash)],
    ['网约车', `${cars.length} 辆 · 出车 ${days || 0} 天 · 完单 ${trips || 0} 单`],
    ...(bus ? [['公交', `运营 ${bus.totals?.runs ?? 0} 班`] as const] : []),
    ...(freight
      ? [['货运', `${freight.owned?.length ?? 0} 辆 · 交付 ${freight.totals?.delivered ?? 0} 单`] as const]
      : []),
    ...(rider ? [['外卖', `配送 ${rider.runs} 班 · 送达 ${rider.delivered} 单`] as const] : []),
    ['保存时间', savedAt ? new Date(savedAt).toLocaleString('zh-CN') : '未记录'],
  ]
}
