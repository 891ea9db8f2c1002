// Members pay for a few runs in advance: a cycle, whose budget has a slot for each run.
import { isCount } from '../core/checks'
import { BUS_CONFIG, type BusConfig } from './config'
import { configuredMinor } from './money'
import type { BusCycle } from './record'
import { BusRefusal } from './refusal'

/** The first slots take what can't be divided. */
export const slotBudget = (budgetMinor: number, length: number, index: number): number =>
  Math.floor(budgetMinor / length) + (index < budgetMinor % length ? 1 : 0)

/**
 * What renew hands on from the cycle before; where left out, each begins at 0.
 */
type Inherited = Partial<Pick<BusCycle, 'conversionCarry' | 'renewalCarry' | 'startedAfterSeq'>>

/**
 * Begins a cycle with every slot open and the whole budget shared out. With 3 members at 35 minor
 * units and 4 runs, 105 is split into 27, 26, 26 and 26.
 */
export function cycleFor(
  id: number,
  members: number,
  star: number,
  config: BusConfig = BUS_CONFIG,
  { conversionCarry = 0, renewalCarry = 0, startedAfterSeq = 0 }: Inherited = {},
): BusCycle {
  const length = config.cycleLength
  const passPriceMinor = configuredMinor(config.passPriceMinor)
  const budgetMinor = members * passPriceMinor
  // A length of 0 would leave the budget without slots, and renew divides by the length.
  if (!isCount(length) || length < 1 || !isCount(budgetMinor)) throw new BusRefusal('bus-config', '公交周期配置无效')
  // Stars count from 1. Members aren't cut to the cap here; renew does that before it calls.
  const cap = config.memberCaps[star - 1]
  // At the cap the conversion carry is dropped, while the renewal carry is kept.
  return {
    id,
    length,
    startedAfterSeq,
    activeMembers: members,
    pendingNew: 0,
    maxMembersAtStart: cap,
    passPriceMinor,
    budgetMinor,
    slots: Array.from({ length }, (_, index) => ({
      index,
      budgetMinor: slotBudget(budgetMinor, length, index),
      status: 'open',
      runId: null,
      runSeq: null,
      earnedMinor: 0,
    })),
    conversionCarry: members >= cap ? 0 : conversionCarry,
    renewalCarry,
    stats: { closedRuns: 0, qualitySum: 0, coverageSum: 0, plannedPass: 0, deliveredPass: 0, passEarnedMinor: 0 },
  }
}
