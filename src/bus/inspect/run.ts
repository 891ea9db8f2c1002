// Whether the running shift fits the company's books, and is sound in itself.
import type { BusShift } from '../../career/record'
import { isCount, isNumber, isRecord } from '../../core/checks'
import { checkShift } from '../../energy/check-record'
import type { WeatherPlan } from '../../sim/weather-plan'
import { RUN_KINDS, storeItem, WORLD_GENERATION } from '../config'
import { onboardCount, sumOf } from '../passengers'
import type { BusCareer, BusCycle, BusRun } from '../record'
import { BusRefusal } from '../refusal'
import { routeDefinition } from '../routes'
import {
  absentOr,
  all,
  COHORT_COUNTS,
  countUpTo,
  isAmount,
  isCursor,
  isDistinct,
  isFlag,
  isList,
  isOfPlay,
  isOnRoad,
  isOrdinal,
  isPositive,
  LEFT_REASONS,
  need,
  oneOf,
  upTo,
} from './checks'
import { checkFun } from './fun'
import { inspectService, isCohort, isConserved } from './service'

/** The most that a treat adds to the score. */
const BEST_TREAT = 5

/**
 * Finds the cycle whose slot the run occupies and returns it for checkRules. With
 * settledThroughSeq at 1, the run must have number 2 and id bus-2, and nextRunSeq must be 3.
 */
function checkPlace(run: BusRun, bus: BusCareer): BusCycle {
  const { runSeq, runId, slotIndex } = run
  // The definition is asked for first, so an id the game does not define is not used to index the
  // company's routes.
  const cycle = routeDefinition(run.routeId) && bus.routes[run.routeId]?.cycle
  need(
    runSeq === bus.settledThroughSeq + 1 &&
      bus.nextRunSeq === runSeq + 1 &&
      runId === `bus-${runSeq}` &&
      cycle &&
      run.cycleId === cycle.id &&
      countUpTo(slotIndex, cycle.length - 1),
    '活动班次序号无效',
  )
  const slot = cycle.slots[slotIndex]
  need(slot.status === 'active' && slot.runId === runId && slot.runSeq === runSeq, '活动班次和名额不匹配')
  return cycle
}

/**
 * Holds the rules frozen at the start of the run against the cycle. Members, slot budget and pass
 * price must repeat the cycle's figures exactly; fares and rates have no counterpart here and are
 * only checked for their range.
 */
function checkRules(run: BusRun, bus: BusCareer, cycle: BusCycle): void {
  const rules = run.cfgSnapshot
  need(isRecord(rules) && rules.schemaVersion === 1 && isRecord(rules.vehicle), '活动班次配置无效')
  const { vehicle } = rules
  need(
    vehicle.id === run.vehicleId &&
      bus.ownedVehicles.includes(run.vehicleId) &&
      isOrdinal(vehicle.capacity) &&
      isRecord(vehicle.body) &&
      all(vehicle.body, isPositive, ['width', 'wheelbase']) &&
      isRecord(rules.kindConfig) &&
      oneOf(run.kind, RUN_KINDS) &&
      oneOf(rules.starAtStart, [1, 2, 3]) &&
      rules.activeMembers === cycle.activeMembers &&
      rules.slotBudgetMinor === cycle.slots[run.slotIndex].budgetMinor &&
      rules.passPriceMinor === cycle.passPriceMinor &&
      isCount(rules.fareMinor) &&
      isCount(vehicle.energyMinorPerKm) &&
      upTo(rules.conversionRate, 1) &&
      upTo(rules.serviceBonusRate, 1),
    '活动班次配置无效',
  )
  need(absentOr(rules.priceK, isPositive), '油电价格无效')
}

/**
 * Relies on checkPlace having proved that the route has a definition. A snapshot of an older route
 * version passes, one newer than the definition does not.
 */
function checkRoad({ routeSnapshot: route, routeId, routeVersion }: BusRun): void {
  need(
    isRecord(route) &&
      route.id === routeId &&
      route.version === routeVersion &&
      isOrdinal(routeVersion) &&
      routeVersion <= routeDefinition(routeId)!.route.version &&
      all(route, isList, ['stops', 'turns']) &&
      route.stops.length > 1,
    '线路快照无效',
  )
  // Stops must lie strictly further along the road one after another: positions 30 and 30 are
  // refused. The first stop has no predecessor to compare with.
  route.stops.forEach((stop, index, stops) => {
    const isNamed = isRecord(stop) && stop.index === index && typeof stop.name === 'string'
    need(isNamed && all(stop, isNumber, ['z', 'edgeU']) && (!index || stop.z > stops[index - 1].z), '站位快照无效')
  })
}

function checkProgress(run: BusRun): void {
  const { p, stats, seeds, actualMeters } = run
  const stops = run.routeSnapshot.stops.length
  // Legs lie between stops, so 5 stops need 4 leg flags but 5 stations.
  need(
    all(run, isAmount, ['elapsedSeconds', 'actualMeters']) &&
      isRecord(p) &&
      all(p, isNumber, ['v', 'psi']) &&
      all(p, isOnRoad, ['z', 'u']) &&
      isList(run.serviceLegs, stops - 1) &&
      run.serviceLegs.every(isFlag) &&
      isList(run.stations, stops) &&
      isList(run.cohorts) &&
      isRecord(stats),
    '公交运行检查点无效',
  )
  // The distance is kept twice, in metres and in kilometres, and the two may drift apart by
  // rounding. The tolerance grows with the distance: 5000 m allows 0.0005 m, and anything below 1
  // m allows 1e-7 m.
  need(
    isRecord(seeds) &&
      isAmount(stats.km) &&
      Math.abs(actualMeters - stats.km * 1000) <= 1e-7 * Math.max(1, actualMeters) &&
      absentOr(stats.boostKm, isAmount),
    '实际里程或随机游标缺失',
  )
  need(isCursor(seeds.demand) && isCursor(seeds.traffic) && isCursor(seeds.weather), '独立随机游标无效')
}

/**
 * A dry shift has null here; undefined is refused. The inner span sa to sb must be given whole or
 * not at all, must lie within a to b, and cannot go with snow. So a 1, b 9, sa 2, sb 5 passes, but
 * without sb it fails.
 */
function isRainPlan(plan: WeatherPlan | null): boolean {
  if (!isRecord(plan)) return plan === null
  const { a, b, sa, sb, kind } = plan
  if (!all(plan, Number.isSafeInteger, ['a', 'b']) || b <= a || !oneOf(kind, [undefined, 'snow'])) return false
  if (sa === undefined && sb === undefined) return true
  return !kind && all(plan, Number.isSafeInteger, ['sa', 'sb']) && a <= sa! && sa! < sb! && sb! <= b
}

/**
 * Checks each cohort by itself first, because the sums over all of them at the end are only
 * meaningful once the single counts are valid. The one set of seen ids is shared by the whole loop
 * to catch a cohort that occurs twice.
 */
function checkPassengers(run: BusRun): void {
  const { cohorts, stats, cfgSnapshot: rules } = run
  const seen = new Set<string>()
  for (const cohort of cohorts) {
    need(isCohort(cohort, run.stations.length, seen), '公交乘客批次无效')
    need(all(cohort, isCount, COHORT_COUNTS), '乘客人数或票款无效')
    const left = cohort.leftReasons
    need(
      isRecord(left) && all(left, isCount, LEFT_REASONS) && isConserved(cohort, rules.fareMinor),
      '乘客守恒或票款不一致',
    )
  }
  // Pass holders are limited by planned riders, not by those who boarded, since the members of the
  // cycle are the pool they come from.
  need(
    sumOf(cohorts, it => (it.ticket === 'pass' ? it.planned : 0)) <= rules.activeMembers &&
      onboardCount(run) <= rules.vehicle.capacity &&
      stats.fareMinor === sumOf(cohorts, it => it.fareRecognizedMinor) &&
      all(stats, isCount, ['finesMinor', 'repairMinor']),
    '车内容量或公交收支无效',
  )
}

/**
 * A run without this record is sound only if its route has no profile. Otherwise each collected id
 * must be distinct and belong to a card of the frozen route.
 */
function isExperience({ experience, routeSnapshot: route }: BusRun): boolean {
  if (experience === undefined) return !route.profile
  const isCollected = (list: 'visits' | 'encounters'): boolean => {
    const ids = experience[list]
    return isList(ids) && isDistinct(ids) && ids.every(id => route[list]?.some(card => card.id === id))
  }
  // Optional chaining lets a null record fail here instead of throwing.
  return experience?.version === 1 && isCollected('visits') && isCollected('encounters')
}

function checkExtras({ treat, tow }: BusRun): void {
  need(
    treat === undefined ||
      (isRecord(treat) &&
        isOrdinal(treat.minor) &&
        countUpTo(treat.q, BEST_TREAT) &&
        typeof treat.station === 'number' &&
        (treat.item === undefined || storeItem(treat.item))),
    '服务区零食记录无效',
  )
  need(tow === undefined || (isRecord(tow) && all(tow, isOrdinal, ['minor', 'count'])), '拖车救援记录无效')
}

/**
 * A run that carries no world version is accepted; one that carries a version must not exceed the
 * current one.
 */
export const isKnownWorld = ({ worldGenerationVersion }: BusRun): boolean =>
  absentOr(worldGenerationVersion, generation => countUpTo(generation, WORLD_GENERATION))

function checkRun(run: BusRun, bus: BusCareer): void {
  // Both version tests come before the field checks, so that a save of a newer game is refused as
  // bus-version and not reported as damaged.
  if (!isRecord(run) || run.schemaVersion !== 1) {
    throw new BusRefusal('bus-version', '无法识别正在运营的公交数据版本，请保留存档')
  }
  if (!isKnownWorld(run)) {
    throw new BusRefusal('bus-version', '公交世界版本暂不支持，请保留存档')
  }
  // The inner call runs first and supplies the cycle. Later steps build on both: checkRoad looks
  // up the definition without a test, and checkPassengers reads the frozen fare and capacity.
  checkRules(run, bus, checkPlace(run, bus))
  checkRoad(run)
  need(isOfPlay(run), '公交运行数值超出范围')
  checkProgress(run)
  need(isRainPlan(run.weatherSnapshot), '天气快照无效')
  checkPassengers(run)
  need(isExperience(run), '线路体验记录无效')
  checkExtras(run)
  if (run.fun !== undefined) checkFun(run.fun, run)
  // The service inspector returns a finding and does not throw, so its reason is turned into a
  // refusal here.
  const { ok, reason } = inspectService(run)
  need(ok, reason || '站点检查点无效')
}

export function checkBusShift({ bus: run, energyVersion, energy, rain }: BusShift, bus: BusCareer): void {
  checkRun(run, bus)
  // The key ties the energy progress to the vehicle of this run, so progress made with another
  // vehicle is refused.
  if (energyVersion === 1 && energy != null) {
    need(checkShift(energy).ok && energy.key === `bus:${run.vehicleId}`, '补能进度无法识别')
  }
  const planned = run.weatherSnapshot
  // The plan is held by both the shift and the run, and loading from JSON makes two separate
  // objects of it. They are therefore compared mark by mark, and a run without a plan needs null
  // in the shift.
  need(
    planned
      ? isRecord(rain) && (['a', 'b', 'sa', 'sb', 'kind'] as const).every(mark => rain[mark] === planned[mark])
      : rain === null,
    '天气计划与班次快照不一致',
  )
}
