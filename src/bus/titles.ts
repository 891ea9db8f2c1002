// Titles follow from settled results alone. The save keeps only the last receipt, so whatever a single run showed is
// taken from it at its settlement and lives on as a best value.
import type { Save } from '../career/record'
import { isCount, isRecord } from '../core/checks'
import { lookUp } from '../core/plain-data'
import { stateStar } from './career'
import { BUS_CONFIG } from './config'
import { inspect } from './inspect/save'
import type { BusCareer, BusRunReceipt, BusTitles } from './record'

/** The first stop of a run never counts. */
const STOPS = BUS_CONFIG.route.stops.length - 1

/** A stored value above its ceiling is damage, and counts as 0. */
const CEILINGS = {
  completeRuns: Infinity,
  delivered: Infinity,
  quality: 100,
  star: 3,
  members: Infinity,
  excellentStops: STOPS,
  bestCombo: STOPS,
  onePassStops: STOPS,
  calmRun: 1,
  allStops: 1,
  peakDelivered: Infinity,
  marketQuality: 100,
  schoolQuality: 100,
  stadiumQuality: 100,
  snowPercent: 100,
  shortComplete: 1,
  largeComplete: 1,
  vehicles: 2,
}
export type BestKey = keyof typeof CEILINGS

/** By title id: the best value that earns it. Their words stand in title-wall.ts. */
export const GOALS = {
  first_run: ['completeRuns', 1],
  ten_runs: ['completeRuns', 10],
  hundred_riders: ['delivered', 100],
  thousand_riders: ['delivered', 1000],
  quality_service: ['quality', 95],
  two_stars: ['star', 2],
  three_stars: ['star', 3],
  pass_trust: ['members', 30],
  stop_expert: ['excellentStops', 5],
  stop_combo: ['bestCombo', 3],
  smooth_stops: ['onePassStops', 3],
  calm_run: ['calmRun', 1],
  all_stops: ['allStops', 1],
  peak_ferry: ['peakDelivered', 40],
  market_line: ['marketQuality', 90],
  school_line: ['schoolQuality', 90],
  stadium_line: ['stadiumQuality', 90],
  snow_ferry: ['snowPercent', 50],
  both_buses: ['vehicles', 2],
  fifty_runs: ['completeRuns', 50],
} as const satisfies Record<string, readonly [key: BestKey, target: number]>
export type TitleId = keyof typeof GOALS

export const TITLE_IDS = Object.keys(GOALS) as TitleId[]

const BY_VEHICLE: Record<string, BestKey> = { bus_short: 'shortComplete', bus_large: 'largeComplete' }
const BY_SCENARIO: Record<string, BestKey> = {
  market: 'marketQuality',
  school: 'schoolQuality',
  stadium: 'stadiumQuality',
}

type Raise = (key: BestKey | null, value: unknown) => void

const listOf = <T>(list: T[] | undefined): T[] => (Array.isArray(list) ? list : [])

/** The inspector vouches for little of a receipt but its money: older ones lack much. */
function readReceipt(receipt: BusRunReceipt, raise: Raise): void {
  const { Q, fun } = receipt
  const metrics: Partial<BusRunReceipt['metrics']> = receipt.metrics ?? {}
  raise('members', receipt.activeMembers)
  raise('members', receipt.renewal?.nextMembers)
  raise('excellentStops', listOf(metrics.stations).filter(it => it?.index > 0 && it.finalized && it.excellent).length)
  raise('excellentStops', fun?.excellentStops)
  raise('bestCombo', fun?.bestCombo)
  raise('onePassStops', fun?.challenges.find(({ kind }) => kind === 'one-pass-stops')?.progress)
  if (!receipt.complete) return

  const { events, missedStops, deliveredLate, deliveredOnTime, snowMeters = 0, distanceMeters = 0 } = metrics
  raise('quality', Q)
  raise(lookUp(BY_SCENARIO, fun?.scenario), Q)
  raise(lookUp(BY_VEHICLE, receipt.vehicleId), 1)
  if (events && events.brake + events.turn + events.scrape + events.crash === 0) raise('calmRun', 1)
  if (missedStops === 0 && deliveredLate === 0) raise('allStops', 1)
  if (receipt.kind === 'peak') raise('peakDelivered', deliveredOnTime)
  if (distanceMeters > 0) raise('snowPercent', Math.floor(100 * Math.min(1, snowMeters / distanceMeters)))
}

/** The record as it should be now; stores nothing. */
export function currentTitles(bus: BusCareer): BusTitles & { best: Record<BestKey, number> } {
  const keys = Object.keys(CEILINGS) as BestKey[]
  const best = Object.fromEntries(keys.map(key => [key, 0])) as Record<BestKey, number>
  const raise: Raise = (key, value) => {
    if (key && isCount(value) && value <= CEILINGS[key]) best[key] = Math.max(best[key], value)
  }
  for (const key of keys) raise(key, bus.titles?.best?.[key])
  raise('completeRuns', bus.totals.completeRuns)
  raise('delivered', bus.totals.deliveredOnTime)
  // The two titles for stars name this line.
  raise('star', stateStar(bus.routes[101]))
  for (const { cycle, funRecords } of Object.values(bus.routes)) {
    raise('members', cycle.activeMembers)
    for (const [key, record] of Object.entries(funRecords?.best ?? {})) {
      raise('excellentStops', record.excellentStops)
      raise('bestCombo', record.bestCombo)
      raise(lookUp(BY_VEHICLE, key.split(':')[2]), 1)
    }
  }
  if (bus.lastReceipt) readReceipt(bus.lastReceipt, raise)
  best.vehicles = best.shortComplete + best.largeComplete

  const earned = TITLE_IDS.filter(id => wasEarned(bus, id) || best[GOALS[id][0]] >= GOALS[id][1])
  return { schemaVersion: 2, earned: Object.fromEntries(earned.map(id => [id, true])), best }
}

const wasEarned = ({ titles }: BusCareer, id: TitleId): boolean => titles?.earned?.[id] === true

export const hasNewerTitles = ({ titles }: BusCareer): boolean =>
  isRecord(titles) && ![undefined, 1, 2].includes(titles.schemaVersion)

/** Brings the record up to date, and returns the titles that it did not have. */
export function syncTitles(save: Save): TitleId[] {
  const bus = save.career?.bus
  if (!bus || !inspect(save).ok || hasNewerTitles(bus)) return []
  const titles = currentTitles(bus)
  const fresh = TITLE_IDS.filter(id => titles.earned[id] && !wasEarned(bus, id))
  bus.titles = titles
  return fresh
}
