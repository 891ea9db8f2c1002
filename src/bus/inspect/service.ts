// Whether the stop service of a saved run can be trusted: every sum is worked out again from its parts.
import { isCount, isNumber, isRecord } from '../../core/checks'
import { eventCost } from '../event-cost'
import { aboard, onboardCount, remaining, stopScore, sumOf } from '../passengers'
import type { BusRun } from '../record'
import type { BusCohort, BusStation } from '../service/record'
import {
  absentOr,
  all,
  COHORT_COUNTS,
  countUpTo,
  EVENT_KINDS,
  type Finding,
  finding,
  isAmount,
  isCursor,
  isFlag,
  isList,
  isOrdinal,
  isPositive,
  isText,
  LEFT_REASONS,
  need,
  oneOf,
  upTo,
} from './checks'

/**
 * While the doors are in use, the door and its station carry the same one of these phases.
 */
const OPEN_PHASES = ['doorsOpening', 'alighting', 'boarding', 'readyToClose', 'seating', 'doorsClosing']
/**
 * A finalized station ends in one of these, and a station that is not finalized may have none of
 * them.
 */
const FINAL_PHASES = ['departed', 'missed', 'passedEmpty', 'passedFull']
const STATION_PHASES = ['approach', ...OPEN_PHASES, ...FINAL_PHASES]
const RUN_PHASES = ['driving', 'offRoute', 'terminalOvershot', 'completed', 'finished']

// biome-ignore format: a list of words
const DOOR_RULES = [
  'stopSpeed', 'stableSeconds', 'longitudinalTolerance', 'minimumGap', 'maximumGap', 'maximumAngle',
  'excellentLongitudinal', 'excellentMinimumGap', 'excellentMaximumGap', 'excellentAngle', 'openingSeconds',
  'closingSeconds', 'baseServiceSeconds', 'alightRate', 'boardRate', 'ordinaryTimeFactor', 'passedAfter',
] as const
// biome-ignore format: a list of words
const QUALITY_RULES = [
  'graceSeconds', 'lateSeconds', 'brakePenalty', 'turnPenalty', 'scrapePenalty', 'crashPenalty', 'redPenalty',
  'recoveryPenalty', 'turnEnter', 'turnExit', 'eventHoldSeconds', 'eventCooldownSeconds',
  'collisionBrakeSuppressionSeconds',
] as const

/**
 * Slack for comparing sums of fractions, in metres for distances and in seconds for event times.
 */
const ROUNDING = 1e-6

/**
 * Proves the frozen rules and the route before anything is computed from them. The records are
 * tested first because the lines below take them apart.
 */
function checkRules({ cfgSnapshot: rules, routeSnapshot: route, seeds }: BusRun): void {
  need(isRecord(rules) && all(rules, isRecord, ['vehicle', 'doors', 'quality', 'kindConfig']), '服务快照缺失')
  const { vehicle, doors, quality, stationBoardRates: rates } = rules
  const { body } = vehicle
  need(isOrdinal(vehicle.capacity) && isRecord(body) && isList(route?.stops) && route.stops.length > 1, '服务快照缺失')
  need(all(body, isAmount, ['front', 'rear', 'width', 'doorForward']), '车辆几何无效')
  // The width has already passed as an amount; here zero is refused as well, as it is for top
  // speed and target time.
  need(body.width > 0 && isPositive(vehicle.vmax) && isPositive(rules.kindConfig.targetSeconds), '车辆或班次参数无效')
  // Covers whatever values are present, including any that the list of door rules does not name.
  // The next line then asks for each named one, so a missing parameter gets its own message.
  need(Object.values(doors).every(isAmount), '车门参数无效')
  need(all(doors, isAmount, DOOR_RULES), '车门参数缺失')
  // The rates are optional, but if given there must be one for each stop, above 0 and at most 1.
  need(
    rates === undefined || (isList(rates, route.stops.length) && rates.every(rate => isPositive(rate) && rate <= 1)),
    '站点上客倍率无效',
  )
  // These rates have already passed as amounts, and this line rules out zero.
  need(doors.alightRate && doors.boardRate && doors.ordinaryTimeFactor, '上下客速率无效')
  need(all(quality, isAmount, QUALITY_RULES), '评分参数缺失')
  // The braking thresholds need only be numbers, with no demand on their sign. brakeMinSpeed may
  // be missing from the rules of a run, but lateSeconds may not be zero.
  need(
    quality.lateSeconds &&
      all(quality, isNumber, ['brakeEnter', 'brakeExit']) &&
      absentOr(quality.brakeMinSpeed, isAmount),
    '评分阈值无效',
  )
  need(all(rules, isCount, ['fareMinor', 'redFineMinor', 'scrapeRepairMinor', 'crashRepairMinor']), '金额快照无效')
  need(isAmount(rules.recoverySeconds) && isRecord(seeds), '恢复参数缺失')
  // Only the demand cursor is required at this point; the other two are checked if they exist.
  need(
    isCursor(seeds.demand) && [seeds.traffic, seeds.weather].every(cursor => cursor === undefined || isCursor(cursor)),
    '随机游标无效',
  )
}

function checkState(run: BusRun, stops: number): void {
  // nextStopIndex may equal the number of stops: with 5 stops the value 5 means that all have been
  // dealt with.
  need(
    oneOf(run.phase, RUN_PHASES) &&
      all(run, isFlag, ['complete', 'offRoute', 'terminalOvershot']) &&
      all(run, isAmount, ['elapsedSeconds', 'stableSeconds']) &&
      isNumber(run.lastValidRouteZ) &&
      absentOr(run.lastMotionDoorZ, isNumber) &&
      isList(run.cohorts) &&
      isList(run.stations, stops) &&
      countUpTo(run.nextStopIndex, stops) &&
      isRecord(run.door),
    '运行状态无效',
  )
}

/** Whether a cohort is one of its own, and rides from one stop to a later one. */
export function isCohort(cohort: BusCohort, stops: number, seen: Set<string>): boolean {
  // The size is read before the id is added, so a repeated id compares 3 with 3 and fails. Adding
  // it is also how the caller's set learns the id, so this must run once per cohort and set. The
  // destination is tested before the origin, which it limits: with 5 stops they reach 4 and 3 at
  // most.
  return (
    isRecord(cohort) &&
    isText(cohort.cohortId) &&
    seen.size < seen.add(cohort.cohortId).size &&
    countUpTo(cohort.destination, stops - 1) &&
    countUpTo(cohort.origin, cohort.destination - 1) &&
    (cohort.ticket === 'single' || cohort.ticket === 'pass')
  )
}

/** Whether nobody was lost or doubled, and every fare is that of a delivery. */
export function isConserved(cohort: BusCohort, fareMinor: number): boolean {
  // Those left behind must be explained in full: 3 people need reasons such as 2 for capacity and
  // 1 for a missed stop. Only single tickets delivered on time earn a fare, so 4 of them at 200
  // give 800, while passes and late deliveries give 0.
  const { capacity, missedStop, runEnded } = cohort.leftReasons
  return (
    cohort.leftBehind === capacity + missedStop + runEnded &&
    remaining(cohort) >= 0 &&
    aboard(cohort) >= 0 &&
    cohort.fareRecognizedMinor === (cohort.ticket === 'single' ? cohort.deliveredOnTime * fareMinor : 0)
  )
}

function checkCohorts(run: BusRun, stops: number): void {
  // A fresh set for this pass; one already filled by another pass would make each id look like a
  // repeat.
  const seen = new Set<string>()
  for (const cohort of run.cohorts) {
    need(isCohort(cohort, stops, seen) && isRecord(cohort.leftReasons), '乘客批次无效')
    need(all(cohort, isCount, COHORT_COUNTS), '乘客计数无效')
    need(all(cohort.leftReasons, isCount, LEFT_REASONS), '未服务原因无效')
    need(isConserved(cohort, run.cfgSnapshot.fareMinor), '乘客或票款不守恒')
  }
  need(onboardCount(run) <= run.cfgSnapshot.vehicle.capacity, '车内容量超限')
}

/** How often a cohort stands in a part of a queue. */
function timesIn(queue: readonly number[], cohort: number, from: number, to = queue.length): number {
  let times = 0
  // The position from is included and to is not, so a cursor can be passed as the end to count
  // what lies before it.
  for (let at = from; at < to; at++) if (queue[at] === cohort) times++
  return times
}

/**
 * A station repeats the name and place of its stop, and the copies must agree. The cursor may
 * stand at the end of the queue, which means that nobody is left in it.
 */
function checkStationFields({ routeSnapshot }: BusRun, station: BusStation, index: number): void {
  const stop = routeSnapshot.stops[index]
  need(
    isRecord(station) &&
      station.index === index &&
      station.name === stop.name &&
      station.z === stop.z &&
      station.edgeU === stop.edgeU &&
      isList(station.queue) &&
      countUpTo(station.boardCursor, station.queue.length) &&
      isRecord(station.leftReasons) &&
      oneOf(station.phase, STATION_PHASES) &&
      all(station, isFlag, ['finalized', 'legal', 'excellent']) &&
      countUpTo(station.score, 100) &&
      isAmount(station.serviceSeconds) &&
      absentOr(station.dwellSeconds, isAmount),
    '站点或队列无效',
  )
  const issue = station.dockingIssue
  // A stop with a docking issue cannot count as excellent too.
  need(oneOf(issue, [undefined, '', 'close', 'far']) && !(issue && station.excellent), '停靠评价无效')
  need(all(station, isCount, ['boarded', 'deliveredOnTime', 'deliveredLate']), '站点乘客计数无效')
}

/**
 * Works out the figures of one station again from the cohorts. Boarding and people left behind are
 * summed by origin, deliveries on time by destination.
 */
function checkStation(run: BusRun, station: BusStation): void {
  const { cohorts } = run
  const { index, queue, boardCursor, phase, legal, score } = station
  // Each entry of the queue is the position of a cohort in the run's list and stands for one
  // person. An entry that points nowhere, or to a cohort from another stop, fails.
  need(
    queue.every(entry => isCount(entry) && cohorts[entry]?.origin === index),
    '固定队列引用无效',
  )
  // A cohort of 3 planned riders must stand in the queue 3 times. Those before the cursor have
  // been decided, so if 2 of its entries lie there, boarded and left behind must add up to 2.
  need(
    cohorts.every(
      ({ origin, planned, boarded, leftBehind }, entry) =>
        origin !== index ||
        (timesIn(queue, entry, 0) === planned && timesIn(queue, entry, 0, boardCursor) === boarded + leftBehind),
    ),
    '队列与上客游标不一致',
  )
  const fromHere = (count: (cohort: BusCohort) => number) => sumOf(cohorts, it => (it.origin === index ? count(it) : 0))
  for (const reason of LEFT_REASONS) {
    need(station.leftReasons[reason] === fromHere(it => it.leftReasons[reason]), '站点未服务原因不一致')
  }
  // The comparison binds tighter than the equality: a station is finalized exactly when its index
  // lies before the next stop.
  need(
    station.boarded === fromHere(it => it.boarded) &&
      station.deliveredOnTime === sumOf(cohorts, it => (it.destination === index ? it.deliveredOnTime : 0)) &&
      station.finalized === index < run.nextStopIndex,
    '站点服务顺序不一致',
  )
  const isFinal = oneOf(phase, FINAL_PHASES)
  // A finalized station is legal unless it was missed, and its score must equal the one worked out
  // anew. The first and last stops must have been departed from; with 5 stops only 1, 2 and 3 may
  // be missed or passed.
  if (station.finalized) {
    need(isFinal && legal === (phase !== 'missed') && score === stopScore(station), '站点评分无效')
    need(phase === 'departed' || (index > 0 && index < run.stations.length - 1), '起终站未停靠')
  } else need(score === 0 && !legal && !isFinal, '未完成站点已有分数')
}

function checkDoor({ door, stations, cohorts, cfgSnapshot, phase, nextStopIndex }: BusRun): void {
  const { stationIndex, alightQueue, alightCursor } = door
  const isOpen = door.phase !== 'closed'
  // The station index is tested before it is used to look up how many have boarded there.
  need(
    (!isOpen || oneOf(door.phase, OPEN_PHASES)) &&
      countUpTo(stationIndex, stations.length - 1) &&
      all(door, isAmount, ['timer', 'baseRemaining']) &&
      isList(alightQueue) &&
      countUpTo(alightCursor, alightQueue.length) &&
      countUpTo(door.boardStarted, stations[stationIndex].boarded) &&
      isCount(door.boardPlanned) &&
      (door.factor === 1 || door.factor === cfgSnapshot.doors.ordinaryTimeFactor),
    '车门游标无效',
  )
  // People may get off here or have missed an earlier stop, but nobody is let off before the
  // destination. An entry without a cohort yields undefined, and that comparison is false.
  need(
    alightQueue.every(entry => isCount(entry) && cohorts[entry]?.destination <= stationIndex),
    '下客队列无效',
  )
  // A run that is ended early leaves its doors as they were.
  if (isOpen && phase !== 'finished') {
    need(stationIndex === nextStopIndex && stations[stationIndex].phase === door.phase, '车门与当前站不一致')
    // Those behind the cursor are already off. A cohort bound for this stop or an earlier one with
    // 2 people still aboard must therefore occur exactly twice from the cursor on.
    need(
      cohorts.every(
        (it, entry) => it.destination > stationIndex || timesIn(alightQueue, entry, alightCursor) === aboard(it),
      ),
      '下客游标与在车人数不一致',
    )
  }
  // Among the stations still to be served, only the one with its doors in use may have left the
  // approach phase.
  need(
    stations.every(it => it.finalized || it.phase === (isOpen && it.index === stationIndex ? door.phase : 'approach')),
    '尚未服务的站点阶段无效',
  )
}

/**
 * A complete run has dealt with all its stops, closed its doors and let everyone off. The phase
 * finished fits an incomplete run too, because a run can be ended early, but completed does not.
 */
function checkCompletion(run: BusRun, stops: number): void {
  const { complete, phase } = run
  const isThrough = run.nextStopIndex === stops
  need(
    complete
      ? isThrough && run.door.phase === 'closed' && !onboardCount(run) && oneOf(phase, ['completed', 'finished'])
      : !isThrough && phase !== 'completed',
    '终点完成状态无效',
  )
}

/** Whether a leg is served: both of its stops were dealt with rightly, and the bus drove all the way between them. */
export function isServed({ stations, legTravel, cfgSnapshot }: BusRun, leg: number): boolean {
  const [from, to] = [stations[leg], stations[leg + 1]]
  if (!from.finalized || !from.legal || !to.finalized || !to.legal) return false
  // The bus need not halt exactly at the mark. With a tolerance of 2 and stops at 30 and 660, a
  // single range must start by 32.00001 and reach 657.99999; two ranges with a gap between them do
  // not add up to a served leg.
  const slack = cfgSnapshot.doors.longitudinalTolerance + 1e-5
  return legTravel[leg].ranges.some(([start, end]) => start <= from.z + slack && end >= to.z - slack)
}

function checkLegs(run: BusRun, legs: number): void {
  const { serviceLegs, legTravel, stations } = run
  need(isList(serviceLegs, legs) && isList(legTravel, legs), '路段覆盖缺失')
  for (let leg = 0; leg < legs; leg++) {
    need(isFlag(serviceLegs[leg]) && isRecord(legTravel[leg]) && isList(legTravel[leg].ranges), '路段覆盖无效')
    // Lets the first range start anywhere inside the leg. After it each range must begin beyond
    // the end of the last, so 30 to 99 followed by 99 to 660 is refused: ranges that touch should
    // have been one.
    let before = -Infinity
    for (const range of legTravel[leg].ranges) {
      need(isList(range, 2) && range.every(isNumber), '实际行驶区间无效')
      const [start, end] = range
      const isInside = start >= stations[leg].z - ROUNDING && end <= stations[leg + 1].z + ROUNDING
      need(before < start && start < end && isInside, '实际行驶区间无效')
      before = end
    }
    // Works in one direction only: a leg marked as served needs the proof, while an unmarked leg
    // is not questioned.
    need(!serviceLegs[leg] || isServed(run, leg), '路段缺少实际履约')
  }
}

/**
 * Compares the stored totals with sums over cohorts, stations and event records. A change to how
 * any of them is counted during a run has to be matched here, or sound saves will be refused.
 */
function checkStats({ stats, cohorts, stations, cfgSnapshot, elapsedSeconds }: BusRun): void {
  need(
    isRecord(stats) &&
      all(stats, isRecord, ['events', 'eventRecords']) &&
      all(stats, isAmount, ['km', 'smoothPenalty']) &&
      stats.fareMinor === sumOf(cohorts, it => it.fareRecognizedMinor) &&
      stats.excellentStops === sumOf(stations, it => Number(it.phase === 'departed' && it.excellent)) &&
      stats.missedStops === sumOf(stations, it => Number(it.phase === 'missed')) &&
      all(stats, isCount, ['eventSeq', 'recoverySeq']),
    '运行统计无效',
  )
  need(stats.snowMeters === undefined || upTo(stats.snowMeters, stats.km * 1000 + ROUNDING), '雪天行驶里程无效')
  const records = Object.values(stats.eventRecords)
  for (const record of records) {
    need(isRecord(record) && oneOf(record.kind, EVENT_KINDS), '驾驶事件记录无效')
    // The cost is worked out from the rules frozen in the run, so later changes to the current
    // rules do not make old records wrong.
    const { severity, penalty, fine, repair } = eventCost(cfgSnapshot, record.kind)
    need(
      record.severity === severity &&
        record.penalty === penalty &&
        record.fine === fine &&
        record.repair === repair &&
        upTo(record.at, elapsedSeconds + ROUNDING),
      '驾驶事件记录无效',
    )
  }
  // Goes through all kinds, so one that did not occur must be stored as 0 and cannot be left out.
  for (const kind of EVENT_KINDS) {
    need(stats.events[kind] === sumOf(records, it => Number(it.kind === kind)), '驾驶事件次数不一致')
  }
  need(
    stats.smoothPenalty === sumOf(records, it => it.penalty) &&
      stats.finesMinor === sumOf(records, it => it.fine) &&
      stats.repairMinor === sumOf(records, it => it.repair),
    '驾驶扣分或费用不一致',
  )
}

function checkDetectors({ motionQuality }: BusRun): void {
  need(isRecord(motionQuality) && isAmount(motionQuality.collisionSuppression), '驾驶阈值检查点缺失')
  for (const it of [motionQuality.brake, motionQuality.turn]) {
    need(isRecord(it) && isAmount(it.held) && isAmount(it.cooldown) && isFlag(it.active), '驾驶阈值游标无效')
  }
}

/**
 * Turns the first failed check into a finding whose reason carries the prefix below. The rules and
 * the state come first, since the later checks index stops, stations and cohorts without testing
 * them again.
 */
export const inspectService = (run: BusRun): Finding =>
  finding(() => {
    need(isRecord(run) && run.serviceVersion === 1, '无法识别服务版本')
    checkRules(run)
    const stops = run.routeSnapshot.stops.length
    checkState(run, stops)
    checkCohorts(run, stops)
    run.stations.forEach((station, index) => {
      checkStationFields(run, station, index)
      checkStation(run, station)
    })
    const late = (it: { deliveredLate: number }) => it.deliveredLate
    // A cohort does not tell at which stop its late riders got off, so late deliveries can only be
    // compared as totals for the whole run.
    need(sumOf(run.stations, late) === sumOf(run.cohorts, late), '晚下车计数不一致')
    checkDoor(run)
    checkCompletion(run, stops)
    checkLegs(run, stops - 1)
    checkStats(run)
    checkDetectors(run)
  }, '公交服务存档无效：')
