// The company's record in the career: how it begins, and what can be read from it.
import type { Career } from '../career/record'
import { isRecord } from '../core/checks'
import { BUS_CONFIG, goodRuns, star } from './config'
import { cycleFor } from './pass-cycle'
import { type BusCareer, type BusRouteRecord, type BusTotals, SUMS } from './record'
import { invalid, unknownVersion } from './refusal'
import { routeConfig, selectedRoute } from './routes'

export function newRoute(id: string): BusRouteRecord {
  const config = routeConfig(id)!
  const cycle = cycleFor(1, Math.min(config.initialMembers, config.memberCaps[0]), 1, config)
  return { routeVersion: config.route.version, star: 1, starPoints: 0, goodRuns: 0, settledRuns: 0, cycle }
}

const zeroTotals = (): BusTotals => Object.fromEntries(['actualMeters', ...SUMS].map(sum => [sum, 0])) as never

export const initialState = (): BusCareer => ({
  schemaVersion: 1,
  routeLedgerVersion: 1,
  selectedRouteId: '101',
  ownedVehicles: ['bus_short'],
  selectedVehicleId: 'bus_short',
  nextRunSeq: 1,
  settledThroughSeq: 0,
  totals: zeroTotals(),
  lastReceipt: null,
  routes: { 101: newRoute('101') },
})

/** Begins the record where there is none. One that exists is never built anew, and nothing is given twice. */
export function ensure(career: Career): BusCareer {
  if (!isRecord(career)) throw invalid('没有有效司机进度')
  career.bus ??= initialState()
  const { bus } = career
  if (!isRecord(bus) || bus.schemaVersion !== 1) throw unknownVersion()
  if (bus.routeLedgerVersion === undefined) {
    bus.routes[101].settledRuns = bus.settledThroughSeq
    bus.selectedRouteId = '101'
    bus.routeLedgerVersion = 1
  }
  return bus
}

export const routeOf = (bus: BusCareer, id = selectedRoute(bus)): BusRouteRecord => bus.routes[id]

export const stateStar = (route: BusRouteRecord): number => Math.max(route.star ?? 1, star(goodRuns(route)))

export const bestStar = (bus: BusCareer): number => Math.max(1, ...Object.values(bus.routes).map(stateStar))

/** The good runs that the star after this one needs; null after the last. */
export const nextStarGoodRuns = (reached: number): number | null => BUS_CONFIG.goodRunThresholds[reached] ?? null
