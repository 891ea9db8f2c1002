import type { RunRules } from './record'
import type { DrivingEventRecord, EventKind } from './service/record'

/** What a mistake costs by the rules of a run: points of smoothness, and minor units. */
export const eventCost = (rules: RunRules, kind: EventKind): Omit<DrivingEventRecord, 'kind' | 'at'> => ({
  severity: kind === 'crash' ? 2 : 1,
  penalty: rules.quality[`${kind}Penalty`] ?? 0,
  fine: kind === 'red' ? rules.redFineMinor : 0,
  repair: kind === 'scrape' ? rules.scrapeRepairMinor : kind === 'crash' ? rules.crashRepairMinor : 0,
})
