// What a run does to its cycle. It earns its slot as far as it serves the line; content riders reserve a pass; after the
// last run the members renew, as many as the service deserved.
import { clamp } from '../core/math'
import type { BusConfig } from './config'
import { addTo, exactFraction } from './money'
import { cycleFor } from './pass-cycle'
import type { BusCycle, CycleSlot, Renewal } from './record'
import type { RunMetrics } from './service/score'

/** The share of the members who stay in any case, and what quality and fulfilment add to it at their best. */
const RENEWAL = { least: 0.85, quality: 0.1, fulfillment: 0.05 }

export const passShare = (slot: CycleSlot, { coveredLegs, totalLegs }: RunMetrics): number =>
  Math.floor((slot.budgetMinor * coveredLegs) / totalLegs)

/** 0 up to a score of 50, 1 from 90 on. */
export const qualityFactor = (Q: number): number => clamp((Q - 50) / 40, 0, 1)

/** After a complete run. Returns the number of new reservations. */
export function convert(cycle: BusCycle, metrics: RunMetrics, Q: number, rate: number): number {
  const availability = metrics.planned ? clamp(metrics.boarded / metrics.planned, 0, 1) : 1
  const expected = metrics.normalSingles * rate * qualityFactor(Q) * availability
  const converted = exactFraction(cycle.conversionCarry + expected)
  const room = cycle.maxMembersAtStart - cycle.activeMembers - cycle.pendingNew
  const reserved = Math.min(room, Math.floor(converted))
  cycle.pendingNew += reserved
  cycle.conversionCarry = reserved === room ? 0 : exactFraction(converted - Math.floor(converted))
  return reserved
}

/** @param quality the run's score; of an early end, only as far as it served the line */
export function closeSlot({ stats }: BusCycle, slot: CycleSlot, metrics: RunMetrics, quality: number): void {
  slot.status = 'closed'
  slot.earnedMinor = passShare(slot, metrics)
  stats.closedRuns++
  stats.qualitySum = exactFraction(stats.qualitySum + quality)
  stats.coverageSum = exactFraction(stats.coverageSum + metrics.coverage)
  addTo(stats, 'plannedPass', metrics.plannedPass)
  addTo(stats, 'deliveredPass', metrics.pass)
  addTo(stats, 'passEarnedMinor', slot.earnedMinor)
}

/** What follows a cycle whose slots are all closed, at the star that the line has now. */
export function renew(cycle: BusCycle, star: number, config: BusConfig): { renewal: Renewal; next: BusCycle } {
  const { id, length, activeMembers, pendingNew, budgetMinor, conversionCarry, stats } = cycle
  const quality = stats.qualitySum / length
  const fulfillment = stats.plannedPass ? stats.deliveredPass / stats.plannedPass : stats.coverageSum / length
  const earned = RENEWAL.least + (RENEWAL.quality * quality) / 100 + RENEWAL.fulfillment * fulfillment
  const rate = clamp(earned, RENEWAL.least, 1)
  const staying = exactFraction(activeMembers * rate + cycle.renewalCarry)
  const renewed = Math.min(activeMembers, Math.floor(staying))
  const renewalCarry = renewed === activeMembers ? 0 : exactFraction(staying - Math.floor(staying))
  const nextMembers = Math.min(config.memberCaps[star - 1], renewed + pendingNew)
  const startedAfterSeq = cycle.startedAfterSeq + length
  return {
    renewal: {
      rate,
      quality,
      fulfillment,
      renewed,
      lost: activeMembers - renewed,
      pendingAdded: pendingNew,
      nextMembers,
      nextCycleId: id + 1,
      budgetMinor,
      earnedMinor: stats.passEarnedMinor,
      expiredMinor: budgetMinor - stats.passEarnedMinor,
    },
    next: cycleFor(id + 1, nextMembers, star, config, { conversionCarry, renewalCarry, startedAfterSeq }),
  }
}
