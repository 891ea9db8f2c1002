/*
 * Turns the rider's record, lifetime sums and running shift into the finished texts of the
 * delivery home. Any of these facts may be absent: sums then count as zero, hints are empty, and
 * without a last run there is no receipt. Amounts named Minor are tenths of a yuan, so they are
 * divided by 10 before the caller's `money` writes them.
 */
import type { CareerAccess } from '../../../career/careers'
import type { DeliveryHome } from './garage-model'

export interface DeliveryFacts {
  profile?: { lastRun?: LastRun | null } | null
  lifetime?: Partial<Record<'runs' | 'delivered' | 'incomeMinor' | 'costMinor', number>> | null
  /** the running shift */
  active?: { orders: readonly unknown[]; delivered: number } | null
  access?: CareerAccess
}

interface LastRun {
  delivered: number
  incomeMinor: number
  costMinor: number
  netMinor: number
  adBuff?: { totalMinor: number }
}

/** @param money writes an amount of yuan */
export function projectDeliveryHome(
  { profile, lifetime, active, access }: DeliveryFacts,
  money: (yuan: number) => string,
): DeliveryHome {
  // The `?? {}` is needed for a null `lifetime`, which can't be destructured.
  const { runs = 0, delivered = 0, incomeMinor = 0, costMinor = 0 } = lifetime ?? {}
  const last = profile?.lastRun
  // `netMinor` doesn't hold the blessing, so the receipt's net adds it.
  const blessedMinor = last?.adBuff?.totalMinor ?? 0
  return {
    unlocked: !!access?.unlocked,
    delivered,
    runs,
    net: money((incomeMinor - costMinor) / 10),
    hint: access?.hint ?? '',
    entryLabel: active ? '继续配送' : '开始接单',
    entryHint: active ? `手上 ${active.orders.length} 单 · 已送 ${active.delivered} 单` : '',
    lastRun: last
      ? {
          delivered: last.delivered,
          income: money(last.incomeMinor / 10),
          cost: money(last.costMinor / 10),
          blessed: blessedMinor ? money(blessedMinor / 10) : '',
          net: money((last.netMinor + blessedMinor) / 10),
        }
      : null,
  }
}
