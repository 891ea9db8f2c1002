// A run begins: it takes the next slot of its line's cycle, and freezes every rule, price and passenger that it will meet.
import { isBusInstalled } from '../career/careers'
import type { BusShift, Save, Today } from '../career/record'
import { clone } from '../core/plain-data'
import { saveVersion } from '../core/save-version'
import { shouldEnable } from '../energy/records'
import { ensureChat } from '../family/chat/chat'
import { startShift } from '../social/ad-buffs'
import { ensure, initialState, routeOf } from './career'
import { type BusConfig, type BusVehicle, RUN_KINDS, type RunKind, vehicle, WORLD_GENERATION } from './config'
import { freezeRules } from './frozen-rules'
import { createFun } from './fun/fun'
import { checked } from './inspect/save'
import type { BusRoute } from './manifest'
import { type BusPlan, buildPlan, drawWeather, SALT } from './plan'
import type { BusCareer, BusRun, CycleSlot, SavedPose } from './record'
import { BusRefusal } from './refusal'
import { routeConfig, selectedRoute } from './routes'
import { initService } from './service/record'
import { syncTitles } from './titles'

export interface StartOptions {
  /** without it, the one that is selected */
  vehicleId?: string
  /** of the forecast that the player saw: no other run starts */
  expectedPlanId?: string
  /** without it, one that follows from the run's number and its line */
  seed?: number
}

/** m between the bus and the kerb at the first stop: an excellent docking */
const START_GAP = 0.55

const configOf = (bus: BusCareer): BusConfig => routeConfig(selectedRoute(bus))!

/**
 * `Math.imul` stays exact in 32 bits where a plain product would lose its low digits for large
 * numbers. With a route seed of 101260930, run 1 gets -1539270605 and run 2 gets 1115165156.
 */
const nextSeed = (bus: BusCareer): number => (Math.imul(bus.nextRunSeq, 2654435761) + configOf(bus).route.seed) | 0

/** The plan that a start would take now. Changes nothing. */
export function previewPlan({ career }: Save, kind: RunKind, seed?: number): BusPlan {
  // A career without a bus is previewed from a fresh state that is not stored.
  const bus = career.bus ?? initialState()
  const { id: cycleId, activeMembers } = routeOf(bus).cycle
  const { route, kinds, destinationWeights, fun, doors, scheduleRates } = configOf(bus)
  return buildPlan({
    runSeq: bus.nextRunSeq,
    cycleId,
    kind,
    activeMembers,
    seed: (seed ?? nextSeed(bus)) | 0,
    route,
    kindConfig: kinds[kind],
    destinationWeights,
    funRules: fun,
    doors,
    scheduleRates,
  })
}

/** With the door at the first stop. */
export function startPose({ stops: [first] }: BusRoute, { body }: BusVehicle): SavedPose {
  // The pose is that of the bus, so the door's offset is taken off to bring the door to the stop.
  // Sideways, a kerb at 5.4 and a width of 2.5 give 5.4 - 1.25 - 0.55 = 3.6.
  const [z, u] = [first.z - body.doorForward, first.edgeU - body.width / 2 - START_GAP]
  return { z, u, psi: 0, v: 0, gear: 'D', s: 0, acc: 0, alat: 0 }
}

/**
 * Reads the run number but does not raise it; `start` does that afterwards.
 */
function newRun(bus: BusCareer, slot: CycleSlot, kind: RunKind, car: BusVehicle, seed: number, plan: BusPlan | null) {
  const config = configOf(bus)
  const { route } = config
  const line = routeOf(bus)
  // The plan's values go over the frozen ones, so that the run meets the demand that the forecast
  // was made with.
  const rules = freezeRules(config, line, slot, kind, car)
  if (plan) {
    const { kindConfig, destinationWeights, stationBoardRates } = plan
    Object.assign(rules, { kindConfig, destinationWeights, stationBoardRates })
  }
  // One stream for each purpose, told apart by its salt: a draw for traffic does not shift the
  // weather. `seed` records the start and `state` is what moves on.
  const cursor = (salt: number) => ({ seed: seed ^ salt, state: seed ^ salt })
  const run = initService(
    {
      schemaVersion: 1,
      worldGenerationVersion: WORLD_GENERATION,
      runSeq: bus.nextRunSeq,
      runId: `bus-${bus.nextRunSeq}`,
      routeId: route.id,
      routeVersion: route.version,
      cycleId: line.cycle.id,
      slotIndex: slot.index,
      kind,
      vehicleId: car.id,
      cfgSnapshot: rules,
      routeSnapshot: clone(route),
      seed,
      demandSeed: seed,
      seeds: { demand: cursor(SALT.demand), traffic: cursor(SALT.traffic), weather: cursor(SALT.weather) },
      actualMeters: 0,
      p: startPose(route, car),
    },
    plan?.demand,
  )
  // Weather from a plan is not drawn a second time, so the run gets what the forecast showed.
  run.weatherSnapshot = plan ? plan.weather.rain : drawWeather(run.seeds.weather, rules.kindConfig)
  if (plan) {
    // Lightning goes on in the stream that the weather came from.
    run.seeds.weather.state = plan.weather.stateAfter
    // Without a plan `run.fun` stays unset, and `settle` then leaves the line's fun records alone.
    run.fun = createFun(run, plan)
  }
  return run
}

/** Every shift has it; a bus books nothing there. */
const unusedToday = (): Today => ({
  ...{ gross: 0, comm: 0, tips: 0, fines: 0, serviceFees: 0, repair: 0, energy: 0, bonus: 0 },
  ...{ trips: 0, stars: [], km: 0, cancels: 0, tasks: [] },
})

function shiftFor(run: BusRun, day: number): BusShift {
  const { startClock } = run.cfgSnapshot.kindConfig
  return {
    service: 'bus',
    kind: 'day',
    bridgeVersion: 1,
    tunnelVersion: 4,
    day,
    clock: startClock,
    start: startClock,
    // No clock ends it.
    end: 1e9,
    rain: clone(run.weatherSnapshot),
    today: unusedToday(),
    bus: run,
  }
}

/** On a candidate. */
export function start(save: Save, asked: string, { vehicleId, expectedPlanId, seed }: StartOptions = {}): BusRun {
  // The refusals below all come before the slot is taken and the run number raised, so a refused
  // start uses up neither.
  checked(save)
  const { career } = save
  if (!isBusInstalled(career)) throw new BusRefusal('bus-app-missing', '请先安装VelmoraQuilmet')
  if (save.shift) throw new BusRefusal('bus-active-shift', '请先继续或结算当前班次')
  const kind = RUN_KINDS.find(known => known === asked)
  if (!kind) throw new BusRefusal('bus-kind', '请选择高峰或平峰')
  const bus = ensure(career)
  const line = routeOf(bus)
  // An empty id falls back to the selected bus as well, because of `||`.
  const car = vehicle(vehicleId || bus.selectedVehicleId)
  if (!car || !bus.ownedVehicles.includes(car.id)) throw new BusRefusal('bus-vehicle', '请选择已拥有的公交')
  const slot = line.cycle.slots.find(({ status }) => status === 'open')
  if (!slot) throw new BusRefusal('bus-cycle', '本期班次尚未完成结算')
  // Tests the number after this one, since that is what gets stored once the run has taken its
  // own.
  if (!Number.isSafeInteger(bus.nextRunSeq + 1)) throw new BusRefusal('bus-sequence', '公交班次序号超出范围')
  // `??` lets a seed of 0 through as a seed that was asked for.
  const runSeed = seed ?? nextSeed(bus)
  if (!Number.isSafeInteger(runSeed)) throw new BusRefusal('bus-seed', '公交客流种子无效')
  // With `fun` switched off there is no plan, and a start that expects one is refused as stale.
  const plan = configOf(bus).fun.enabled ? previewPlan(save, kind, runSeed) : null
  if (expectedPlanId && plan?.planId !== expectedPlanId) {
    throw new BusRefusal('bus-stale-plan', '班次预报已变化，请重新选择')
  }
  syncTitles(save)

  // The seed is cut to 32 bits just as `previewPlan` does it, so plan and run share the same
  // number.
  const run = newRun(bus, slot, kind, car, runSeed | 0, plan)
  Object.assign(slot, { status: 'active', runId: run.runId, runSeq: run.runSeq })
  // Raised after the plan and the run have both used it; earlier, the run would carry another
  // number than its forecast.
  bus.nextRunSeq++
  bus.selectedVehicleId = car.id
  line.routeVersion = run.routeVersion
  // Counts settled runs, early ends included, so the first shift has day 1.
  const shift = shiftFor(run, bus.totals.runs + 1)
  save.shift = shift
  if (shouldEnable(career, shift)) shift.energyVersion = 1
  // Blessings in store become active on this shift, so it has to exist by now.
  startShift(career, shift, 'bus')
  ensureChat(career.fam, 'bus')
  saveVersion.raisePriceVersion(save)
  // Checked again with the run in place, so that a start which breaks the record fails here and
  // not at settling.
  checked(save)
  return run
}
