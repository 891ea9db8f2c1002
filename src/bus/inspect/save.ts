// The company's inspector. While it refuses a save, nothing is written for any career and no run can be ended: so it
// must never refuse what the game's own rules wrote, at whatever moment they were interrupted.
import type { Save } from '../../career/record'
import { isCount, isRecord } from '../../core/checks'
import { lookUp } from '../../core/plain-data'
import { isShift, vehicle } from '../config'
import { walletMinor } from '../money'
import { type BusCareer, type BusRouteRecord, type BusTotals, RECORD_KEYS, SUMS } from '../record'
import { BusRefusal, invalid, unknownVersion } from '../refusal'
import { routeDefinition, scenarioIds, selectedRoute } from '../routes'
import {
  absentOr,
  all,
  type Finding,
  faultText,
  isAmount,
  isDistinct,
  isList,
  isOrdinal,
  need,
  oneOf,
  SOUND,
} from './checks'
import { checkCycle } from './cycle'
import { checkReceipt } from './receipt'
import { checkBusShift } from './run'

/**
 * The list test comes first, since the others call list methods on it. The starting vehicle
 * bus_short must be among those owned, and the selected one must be owned too.
 */
function checkFleet(bus: BusCareer): void {
  const owned = bus.ownedVehicles
  need(
    isList(owned) &&
      owned.includes('bus_short') &&
      owned.every(vehicle) &&
      isDistinct(owned) &&
      owned.includes(bus.selectedVehicleId) &&
      isCount(bus.settledThroughSeq) &&
      isOrdinal(bus.nextRunSeq) &&
      isRecord(bus.routes),
    '公交车辆或序号无效',
  )
}

function checkRecords(records: NonNullable<BusRouteRecord['funRecords']>): void {
  need(
    isRecord(records) && records.version === 1 && isCount(records.kingUses) && isRecord(records.best),
    '公交纪录版本无效',
  )
  // A key joins route version, scenario and vehicle with colons, as in 3:fair:bus_short. It must
  // have exactly these three parts, and the combo may not be longer than the number of excellent
  // stops.
  for (const [key, best] of Object.entries(records.best)) {
    const parts = key.split(':')
    const isKey = parts.length === 3 && /^\d+$/.test(parts[0]) && oneOf(parts[1], scenarioIds) && vehicle(parts[2])
    need(
      isKey && isRecord(best) && all(best, isCount, RECORD_KEYS) && best.bestCombo <= best.excellentStops,
      '公交纪录无效',
    )
  }
}

function checkLine(id: string, route: BusRouteRecord, isOnlyLine: boolean): void {
  const definition = routeDefinition(id)
  need(
    definition &&
      (!isOnlyLine || id === '101') &&
      isRecord(route) &&
      isOrdinal(route.routeVersion) &&
      route.routeVersion <= definition.route.version &&
      isCount(route.starPoints) &&
      absentOr(route.goodRuns, isCount) &&
      oneOf(route.star, [1, 2, 3]),
    '线路经营进度无效',
  )
  if (route.funRecords !== undefined) checkRecords(route.funRecords)
  checkCycle(route.cycle, isOnlyLine)
}

/** Returns how many runs all lines have settled, and how many slots they hold for a running one. */
function checkLines(bus: BusCareer, { shift }: Save): { settled: number; active: number } {
  const selected = selectedRoute(bus)
  // The missing ledger version marks a company with a single line; this choice also decides below
  // where the number of settled runs comes from.
  const isOnlyLine = bus.routeLedgerVersion === undefined
  need(
    (isOnlyLine || bus.routeLedgerVersion === 1) &&
      routeDefinition(selected) &&
      lookUp(bus.routes, selected) &&
      bus.routes[101],
    '公交线路选择无效',
  )
  const sums = { settled: 0, active: 0 }
  // Shared by all lines, because a run may occupy only one slot in the whole company.
  const seen = new Set<string | null>()
  for (const [id, route] of Object.entries(bus.routes)) {
    checkLine(id, route, isOnlyLine)
    const { cycle, souvenirs } = route
    // An active slot needs a bus shift on the very line that holds it, and that line must be the
    // selected one.
    if (cycle.slots.some(slot => slot.status === 'active')) {
      need(isShift(shift) && shift.bus?.routeId === id && id === selected, '活动班次线路不一致')
      sums.active++
    }
    for (const { status, runId, runSeq } of cycle.slots) {
      if (status === 'open') continue
      // A running run is one ahead of the settled ones. With 1 run settled, a closed slot may hold
      // number 1 at most and an active slot number 2.
      const latest = bus.settledThroughSeq + Number(status === 'active')
      need(!seen.has(runId) && runSeq! <= latest, '线路班次序号重复或超前')
      seen.add(runId)
    }
    // A single line has settled all runs of the company, so the company's own number serves. A
    // cycle that began after run 4 and has closed 2 runs must give 6.
    const settled = isOnlyLine ? bus.settledThroughSeq : route.settledRuns
    need(settled === cycle.startedAfterSeq + cycle.stats.closedRuns, '线路经营累计与周期不一致')
    sums.settled += settled
    need(
      souvenirs === undefined ||
        (isList(souvenirs) && souvenirs.every(id => typeof id === 'string') && isDistinct(souvenirs)),
      '线路收藏无效',
    )
  }
  return sums
}

function checkTotals(totals: BusTotals): void {
  need(isRecord(totals) && isAmount(totals.actualMeters), '累计统计无效')
  for (const sum of SUMS) {
    need(sum === 'netMinor' ? Number.isSafeInteger(totals[sum]) : isCount(totals[sum]), `累计统计字段 ${sum} 无效`)
  }
  need(totals.completeRuns <= totals.runs, '完成班次数无效')
}

/**
 * Goes from the outside in: the frame of the save, the version, the vehicles, the lines, the
 * totals, then shift and receipt. Later steps read fields that earlier ones have proved, so the
 * order cannot be changed freely.
 */
function validate(save: Save): void {
  need(isRecord(save) && isRecord(save.career), '没有有效司机进度')
  const { career, shift } = save
  const { bus } = career
  need(bus != null || !isShift(shift), '活动公交缺少经营记录')
  // A career without a bus company has nothing more to check, and the line above has already
  // refused a bus shift in it.
  if (bus == null) return
  // Called only for its refusal of cash that is no valid number; the result is not needed.
  walletMinor(career.cash)
  if (!isRecord(bus) || bus.schemaVersion !== 1) throw unknownVersion()
  checkFleet(bus)
  const { settled, active } = checkLines(bus, save)
  const { totals, settledThroughSeq, lastReceipt } = bus
  checkTotals(totals)
  // The runs are counted three ways: in the totals, by sequence number and summed over the lines.
  // All three must agree.
  need(totals.runs === settledThroughSeq && settled === settledThroughSeq, '经营累计与结算序号不一致')
  // With a bus shift exactly one slot is active. Without one no slot may be, and the next run
  // number must directly follow the last settled one.
  if (isShift(shift)) {
    need(active === 1, '活动班次缺少名额')
    checkBusShift(shift, bus)
  } else need(!active && bus.nextRunSeq === settledThroughSeq + 1, '活动名额没有可恢复的班次')
  // Null is right only before the first settlement. A missing receipt is accepted as it is, and
  // any other must belong to the last settled run.
  if (lastReceipt === null) need(!settledThroughSeq, '已结算班次缺少收车单')
  else if (lastReceipt !== undefined) checkReceipt(lastReceipt, settledThroughSeq)
}

/** Never throws, whatever stands in the save. */
export function inspect(save: Save): Finding & { code?: BusRefusal['code'] } {
  try {
    validate(save)
    return SOUND
  } catch (error) {
    // Reading a field of a damaged record can throw an ordinary error. It is turned into a refusal
    // here, so callers meet one kind of result.
    const { code, message } = error instanceof BusRefusal ? error : invalid(faultText(error))
    return { ok: false, reason: message, code }
  }
}

/** Every operation begins and ends with it. */
export function checked(save: Save): void {
  const { ok, code, reason } = inspect(save)
  // The code is set whenever ok is false, which is what the assertion relies on.
  if (!ok) throw new BusRefusal(code!, reason)
}
