// The end of the service, and what can be read from its record.
import { clamp } from '../../core/math'
import { aboard, onboardCount, sumOf, waiting } from '../passengers'
import type { BusRun } from '../record'
import { dockingReview } from './docking'
import { confirmLegs } from './legs'
import { type BusCohort, type BusStation, UNKNOWN_SERVICE } from './record'
import { addLeft } from './stations'

/** Of the three parts of the service score. */
export const WEIGHT = { stops: 0.4, smooth: 0.4, time: 0.2 }

/** Freezes a run. After an early end nobody waits and nobody is aboard; the doors stay as they were. */
export function endService(run: BusRun, complete: boolean): BusRun {
  // An unknown version throws before anything is written, so the run stays as it was loaded.
  if (run.serviceVersion !== 1) throw new Error(UNKNOWN_SERVICE)
  // Ending a run again in the same way returns it untouched, so nobody is counted as left or
  // interrupted twice. Ending it in the other way throws.
  if (run.phase === 'finished') {
    if (run.complete !== complete) throw new Error('公交结算类型与已冻结班次不一致')
    return run
  }
  // Each branch makes its checks before its first write, so a refused ending leaves the run
  // unchanged. An early end moves the people into leftBehind and interruptedOnboard; a complete
  // one requires that the last stop is departed, the doors are closed and nobody is aboard.
  if (!complete) {
    if (run.complete) throw new Error('终点服务已经完成，请正常收车')
    for (const station of run.stations) addLeft(run, station, 'runEnded')
    for (const cohort of run.cohorts) cohort.interruptedOnboard += aboard(cohort)
  } else if (run.stations.at(-1)!.phase !== 'departed' || run.door.phase !== 'closed' || onboardCount(run)) {
    throw new Error('公交终点服务尚未完成')
  }
  run.complete = complete
  run.phase = 'finished'
  // No facts list is passed here, so legs confirmed at the very end change the record but are not
  // reported as facts.
  confirmLegs(run)
  return run
}

/**
 * The floor keeps a heavy penalty from eating into the other parts of the score: 120 points give
 * 0, not -20.
 */
export const smoothScore = ({ stats }: BusRun): number => Math.max(0, 100 - stats.smoothPenalty)

/**
 * A stop score of 90 with perfect smoothness and time gives 36 + 40 + 20 = 96. The treat is added
 * after rounding, and the sum is capped at 100.
 */
function scores(run: BusRun, stopScore: number) {
  const { kindConfig, quality } = run.cfgSnapshot
  // Nothing is late until both the target and the grace are used up. A quarter of lateSeconds
  // beyond that gives a time score of 75, and a full lateSeconds or more gives 0.
  const late = Math.max(0, run.elapsedSeconds - kindConfig.targetSeconds - quality.graceSeconds)
  const timeScore = clamp(100 - (late / quality.lateSeconds) * 100, 0, 100)
  const smooth = smoothScore(run)
  const earned = Math.round(WEIGHT.stops * stopScore + WEIGHT.smooth * smooth + WEIGHT.time * timeScore)
  return { Q: Math.min(100, earned + (run.treat?.q ?? 0)), stopScore, smoothScore: smooth, timeScore }
}

const stopPoints = ({ stations }: BusRun): number => sumOf(stations, ({ score }) => score)

function legsOf({ serviceLegs }: BusRun) {
  // Number turns each covered leg into 1, so 7 covered legs of 9 give a coverage of about 0.78.
  const coveredLegs = sumOf(serviceLegs, Number)
  return { coveredLegs, coverage: coveredLegs / serviceLegs.length }
}

/** As the run would be settled now: a stop that is still ahead counts 0. */
export function serviceQuality(run: BusRun) {
  const { complete, stations } = run
  const parts = scores(run, stopPoints(run) / stations.length)
  const legs = legsOf(run)
  // An unfinished run has its Q scaled by coverage for renewal: 90 with a third of the legs
  // covered becomes 30. A star needs a complete run in which each stop is settled and none was
  // missed.
  return {
    ...parts,
    ...legs,
    complete,
    renewalQuality: complete ? parts.Q : parts.Q * legs.coverage,
    starEligible: complete && stations.every(({ finalized, legal }) => finalized && legal),
  }
}
export type RunQuality = ReturnType<typeof serviceQuality>

/** For the driver: only the stops behind him count. */
export const liveServiceScore = (run: BusRun): number =>
  scores(run, run.nextStopIndex ? stopPoints(run) / run.nextStopIndex : 100).Q

export function stationMetrics(run: BusRun, station: BusStation) {
  const { index, name, phase, boarded, deliveredOnTime, deliveredLate, score, excellent, finalized, legal } = station
  // Without a recorded dwell the service time stands in for it, which works only because
  // serviceSeconds is unpacked first.
  const { serviceSeconds, dwellSeconds = serviceSeconds, dockingIssue = '' } = station
  return {
    index,
    name,
    phase,
    planned: station.queue.length,
    waiting: waiting(run, index),
    boarded,
    deliveredOnTime,
    deliveredLate,
    leftReasons: { ...station.leftReasons },
    score,
    excellent,
    dockingIssue,
    review: dockingReview(dockingIssue),
    serviceSeconds,
    dwellSeconds,
    finalized,
    legal,
  }
}

export function serviceMetrics(run: BusRun) {
  const { cohorts, stats, elapsedSeconds, complete } = run
  // A record without km counts as 0, and distanceMeters falls back on km only when actualMeters is
  // absent.
  const { finesMinor, repairMinor, km = 0, excellentStops, missedStops, snowMeters } = stats
  const sum = (count: (cohort: BusCohort) => number) => sumOf(cohorts, count)
  const fareMinor = sum(it => it.fareRecognizedMinor)
  // The reasons and event counts are copied, so a caller who changes the metrics does not change
  // the run. snowMeters appears as a key only if the run has recorded it.
  return {
    planned: sum(it => it.planned),
    boarded: sum(it => it.boarded),
    deliveredOnTime: sum(it => it.deliveredOnTime),
    deliveredLate: sum(it => it.deliveredLate),
    leftBehind: sum(it => it.leftBehind),
    interruptedOnboard: sum(it => it.interruptedOnboard),
    fareRecognizedMinor: fareMinor,
    /** delivered on time, by ticket */
    normalSingles: sum(it => (it.ticket === 'single' ? it.deliveredOnTime : 0)),
    pass: sum(it => (it.ticket === 'pass' ? it.deliveredOnTime : 0)),
    plannedPass: sum(it => (it.ticket === 'pass' ? it.planned : 0)),
    capacityLeftBehind: sum(it => it.leftReasons.capacity),
    missedLeftBehind: sum(it => it.leftReasons.missedStop),
    runEndedLeftBehind: sum(it => it.leftReasons.runEnded),
    onboardCount: onboardCount(run),
    ...legsOf(run),
    totalLegs: run.serviceLegs.length,
    elapsedSeconds,
    complete,
    fareMinor,
    finesMinor,
    repairMinor,
    km,
    distanceMeters: run.actualMeters ?? km * 1000,
    excellentStops,
    missedStops,
    events: { ...stats.events },
    ...(snowMeters !== undefined && { snowMeters }),
    stations: run.stations.map(station => stationMetrics(run, station)),
  }
}
export type RunMetrics = ReturnType<typeof serviceMetrics>
