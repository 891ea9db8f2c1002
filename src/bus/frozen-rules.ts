// The rules and prices with which a run begins, and the repair of a saved run's copy of them.
import { mendFrozen } from '../career/frozen'
import type { Save } from '../career/record'
import { PRICE_K } from '../core/money'
import { clone, lookUp } from '../core/plain-data'
import { stateStar } from './career'
import { type BusConfig, type BusVehicle, isShift, type RunKind, vehicle } from './config'
import { configuredMinor } from './money'
import type { BusRouteRecord, CycleSlot, RunRules } from './record'
import { routeConfig } from './routes'

export function freezeRules(
  config: BusConfig,
  line: BusRouteRecord,
  slot: CycleSlot,
  kind: RunKind,
  bus: BusVehicle,
): RunRules {
  const star = stateStar(line)
  return clone({
    schemaVersion: 1,
    priceK: PRICE_K,
    vehicle: {
      ...bus,
      priceMinor: configuredMinor(bus.priceMinor),
      energyMinorPerKm: configuredMinor(bus.energyMinorPerKm),
    },
    kindConfig: config.kinds[kind],
    starAtStart: star,
    activeMembers: line.cycle.activeMembers,
    slotBudgetMinor: slot.budgetMinor,
    fareMinor: configuredMinor(config.fareMinor),
    passPriceMinor: line.cycle.passPriceMinor,
    conversionRate: config.conversionRates[star - 1],
    serviceBonusRate: config.serviceBonusRates[star - 1],
    quality: config.quality,
    doors: config.doors,
    destinationWeights: config.destinationWeights,
    loadAccelerationReduction: config.loadAccelerationReduction,
    loadBrakeReduction: config.loadBrakeReduction,
    recoverySeconds: config.recoverySeconds,
    redFineMinor: configuredMinor(config.redFineMinor),
    scrapeRepairMinor: configuredMinor(config.scrapeRepairMinor),
    crashRepairMinor: configuredMinor(config.crashRepairMinor),
  })
}

/** Runs of older games lack these, and are driven without. */
const LATER = ['priceK', 'density', 'seatingSeconds', 'brakeMinSpeed']

/** Puts right what a saved run has frozen, where it can't have come from the game's tables. */
export function mendRun({ career, shift }: Save): void {
  if (!isShift(shift) || shift.bus?.serviceVersion !== 1) return
  const run = shift.bus
  const config = routeConfig(run.routeId)
  const line = lookUp(career.bus?.routes ?? {}, run.routeId)
  const slot = line?.cycle?.slots?.[run.slotIndex]
  const bus = vehicle(run.vehicleId)
  if (!config || !slot || !bus || !lookUp(config.kinds, run.kind)) return
  mendFrozen(run, { cfgSnapshot: freezeRules(config, line, slot, run.kind, bus) }, LATER)
  // A road that has changed has another version.
  if (run.routeVersion === config.route.version) run.routeSnapshot = clone(config.route)
}
