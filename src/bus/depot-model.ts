// The company between two runs, as plain data for the depot, the garage and the home screen. Stores nothing.
import type { Save } from '../career/record'
import { PRICE_K } from '../core/money'
import { clone } from '../core/plain-data'
import { bestStar, initialState, nextStarGoodRuns, routeOf, stateStar } from './career'
import { BUS_CONFIG, type BusConfig, goodRuns, isShift, RUN_KINDS } from './config'
import { inspect } from './inspect/save'
import { configuredMinor, walletMinor } from './money'
import { onboardCount } from './passengers'
import { forecast } from './plan'
import { percent } from './receipt'
import type { BusCareer, BusRun } from './record'
import { routeConfig, routeIds, routes, routeUnlocked, selectedRoute } from './routes'
import { previewPlan } from './start-run'

const BUSES = Object.values(BUS_CONFIG.vehicles)
/** by star */
const WILLINGNESS = ['', ' · 办卡意愿提高', ' · 办卡意愿最高']

/**
 * `isFree` means that no shift is running. A line that was never selected may have no record yet;
 * it shows one star, because `stateStar` cannot read a missing one.
 */
function routeRow(bus: BusCareer, id: string, isFree: boolean) {
  const { name, theme, passengers, duration, limitText, unlockRuns } = routes[id]
  const selected = id === selectedRoute(bus)
  const unlocked = routeUnlocked(bus, id)
  return {
    ...{ id, name, theme, passengers, duration, limitText, selected, unlocked },
    unlockText: `累计完成 ${unlockRuns} 班后开放`,
    star: bus.routes[id] ? stateStar(bus.routes[id]) : 1,
    canSelect: isFree && !selected && unlocked,
  }
}

/**
 * Any shift, also one of another career, blocks buying and starting.
 */
function vehicleRows(bus: BusCareer, { career, shift }: Save) {
  const run = isShift(shift) ? shift.bus : null
  return BUSES.map(({ id, name, capacity, unlockStar, ...prices }) => {
    const owned = bus.ownedVehicles.includes(id)
    // The best star on any line counts, not the one on the selected line. With one star everywhere
    // the large bus, which needs two, is locked; a bus already owned never is.
    const locked = !owned && bestStar(bus) < unlockStar
    const priceMinor = configuredMinor(prices.priceMinor)
    // The bus that is out keeps the price factor its run began with, or 1 if the run recorded
    // none. The others show the current factor.
    const priceK = run?.vehicleId === id ? (run.cfgSnapshot.priceK ?? 1) : PRICE_K
    return {
      ...{ id, name, capacity, priceMinor, owned, locked },
      energyMinorPerKm: configuredMinor(prices.energyMinorPerKm) * priceK,
      canPurchase: !shift && !owned && !locked && walletMinor(career.cash) >= priceMinor,
      canStart: !shift && owned,
      selected: id === bus.selectedVehicleId,
    }
  })
}

/**
 * One text for each star, in order. The index here starts at 0, so `star` 1 is the driver's second
 * star and takes the second entry of `WILLINGNESS`. Lines without passes have no member cap to
 * show and list their bonus rates instead.
 */
function starBenefits({ memberCaps, serviceBonusRates }: BusConfig, passes: boolean): string[] {
  if (!passes) return serviceBonusRates.map(rate => `服务奖励 ${percent(rate)}`)
  return memberCaps.map((cap, star) => `月卡上限 ${cap} 人${WILLINGNESS[star]}`)
}

/**
 * Names come from the rules that the run copied at its start, so the row describes the run as it
 * was begun, even if the configuration has changed since.
 */
function runRow(run: BusRun) {
  const { runId, kind, vehicleId, elapsedSeconds, nextStopIndex, cfgSnapshot: rules } = run
  const names = { kindName: rules.kindConfig.name, vehicleName: rules.vehicle.name }
  return { runId, kind, vehicleId, ...names, elapsedSeconds, nextStopIndex, onboardCount: onboardCount(run) }
}

/**
 * Takes for granted a save that `inspect` has accepted: the selected line's record and
 * configuration are read without a check.
 */
function soundDepot(save: Save) {
  const { career, shift } = save
  // Before the App is installed the depot shows a fresh company. It is held only in this variable
  // and not put into the career.
  const bus = career.bus ?? initialState()
  const routeId = selectedRoute(bus)
  const line = routeOf(bus)
  const { cycle } = line
  const config = routeConfig(routeId)!
  const { passes, duration, limitText } = routes[routeId]
  // The higher of the stored star and the one earned by good runs. With 3 good runs and a stored
  // star of 1 this gives 2, and `nextStarGoodRuns(2)` then reads the threshold 6; at 3 stars it
  // gives null.
  const star = stateStar(line)
  // Souvenirs and the last receipt are copied, so that a screen which changes its model leaves the
  // save alone. Forecasts stay empty during a shift, when no run can be started, and where the
  // line's `fun` rules are switched off.
  return {
    ok: true as const,
    reason: '',
    routeId,
    routeName: config.route.name,
    passes,
    duration,
    limitText,
    souvenirs: [...(line.souvenirs ?? [])],
    routes: routeIds.map(id => routeRow(bus, id, !shift)),
    star,
    goodRuns: goodRuns(line),
    nextStarGoodRuns: nextStarGoodRuns(star),
    goodRunScore: config.goodRunScore,
    starBenefits: starBenefits(config, passes),
    cycleId: cycle.id,
    activeMembers: cycle.activeMembers,
    pendingNew: cycle.pendingNew,
    slotsLeft: cycle.slots.filter(({ status }) => status === 'open').length,
    totalSlots: cycle.length,
    budgetMinor: cycle.budgetMinor,
    earnedMinor: cycle.stats.passEarnedMinor,
    cashMinor: walletMinor(career.cash),
    selectedVehicleId: bus.selectedVehicleId,
    /** a start that sends such a `planId` back gets exactly that run */
    forecasts: shift || !config.fun.enabled ? [] : RUN_KINDS.map(kind => forecast(previewPlan(save, kind), BUSES)),
    vehicles: vehicleRows(bus, save),
    kinds: RUN_KINDS.map(id => ({ id, name: config.kinds[id].name, targetSeconds: config.kinds[id].targetSeconds })),
    /** a shift of any other career is running */
    activeTaxi: !!shift && !isShift(shift),
    activeRun: isShift(shift) ? runRow(shift.bus) : null,
    lastReceipt: clone(bus.lastReceipt ?? null),
  }
}

/**
 * Derived from what `soundDepot` returns, so a new field there reaches the screens' type by
 * itself. The literal `ok: true` lets a caller tell the two forms of the model apart.
 */
export type SoundDepot = ReturnType<typeof soundDepot>
export type DepotModel = SoundDepot | { ok: false; reason: string; routeName: string }

/**
 * Inspection comes first because `soundDepot` would fail on a damaged record. A refused save
 * yields the reason and the first line's name, since the selected line cannot be relied on then.
 */
export function depotModel(save: Save): DepotModel {
  const { ok, reason } = inspect(save)
  return ok ? soundDepot(save) : { ok, reason, routeName: BUS_CONFIG.route.name }
}
