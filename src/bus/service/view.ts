// The running service as the phone and the door button see it.
import { BUS_CONFIG } from '../config'
import { due, onboardCount } from '../passengers'
import type { BusRun } from '../record'
import { type DockingCheck, ENDED, eligibility } from './docking'
import { doorZ } from './door-pose'
import { alightSeconds, boardSeconds } from './doors'
import { type BusPose, isActive, isInterrupted, isLocked } from './result'
import { liveServiceScore, serviceQuality, stationMetrics } from './score'
import type { Service } from './service'
import { type PassCheck, passRule } from './stations'

/**
 * The door record turned into counts for display. The cursors move smoothly because the time spent
 * on the present passenger is added as a part of one.
 */
export function doorView(run: BusRun) {
  const { door, stations, routeSnapshot } = run
  const { phase, timer } = door
  // With the doors closed the counts read 0, whatever the door record still holds from the last
  // opening.
  const whileOpen = (count: number): number => (phase === 'closed' ? 0 : count)
  const processedAlight = whileOpen(door.alightCursor)
  const plannedAlight = whileOpen(door.alightQueue.length)
  // `boarded` belongs to the station, so what it stood at in `boardStarted` is taken off: 7
  // boarded with a start of 3 shows 4.
  const processedBoard = whileOpen(stations[door.stationIndex].boarded - door.boardStarted)
  const plannedBoard = whileOpen(door.boardPlanned)
  // Tested so that no fraction is added once the plan is met. With 2 of 3 out and half of the time
  // gone the cursor reads 2.5, and at 3 of 3 it stays 3.
  const isAlighting = phase === 'alighting' && processedAlight < plannedAlight
  const isBoarding = phase === 'boarding' && processedBoard < plannedBoard
  return {
    phase,
    locked: isLocked(run),
    profile: routeSnapshot.profile ?? 'community',
    /** with the fraction of the passenger who is in the door */
    alightCursor: processedAlight + (isAlighting ? Math.min(1, timer / alightSeconds(run)) : 0),
    boardCursor: processedBoard + (isBoarding ? Math.min(1, timer / boardSeconds(run)) : 0),
    processedAlight,
    plannedAlight,
    processedBoard,
    plannedBoard,
  }
}

/**
 * The button follows the phase, and the docking check counts while the doors are closed. An ended
 * run that is ready to close falls through to the last return, so its button stays disabled.
 */
function doorAction(run: BusRun, { ok, reason }: DockingCheck): { enabled: boolean; label: string; reason: string } {
  const { phase } = run.door
  if (phase === 'closed') return { enabled: ok, label: '开门', reason }
  if (phase === 'readyToClose' && isActive(run)) return { enabled: true, label: '关门出站', reason: '' }
  if (phase === 'seating') return { enabled: false, label: '等待落座', reason: '老人正在落座，稍等片刻再出发' }
  return { enabled: false, label: phase === 'doorsClosing' ? '正在关门' : '上下客中', reason: '请等待上下客完成' }
}

function timeStatus({ elapsedSeconds, cfgSnapshot: { kindConfig, quality } }: BusRun): string {
  // Both limits are inclusive: with a target of 600 and a grace of 60, 600 is still in time, 660
  // slightly late and 661 late.
  if (elapsedSeconds <= kindConfig.targetSeconds) return '时间充裕'
  return elapsedSeconds <= kindConfig.targetSeconds + quality.graceSeconds ? '略有延误' : '延误'
}

/**
 * Worked out afresh from the run at each call. Without a pose the distance reads 0.
 */
export function serviceView(service: Service, p: BusPose | null) {
  const { run, world, vehicle } = service
  const { runId, nextStopIndex, offRoute, terminalOvershot, elapsedSeconds, complete } = run
  const { fareMinor, finesMinor, repairMinor, km, excellentStops, missedStops, events } = run.stats
  // `goodRunPossible` below reads these too: one finalized station that is not legal turns it
  // false, while stations still ahead do not count against it.
  const stations = run.stations.map(station => stationMetrics(run, station))
  // The index may pass the last station once the terminal is served; with 10 stations an index of
  // 10 is held at 9.
  const shown = Math.min(nextStopIndex, stations.length - 1)
  const station = run.stations[shown]
  const docking = eligibility(service, p)
  // An ended run is refused here, before `passRule` is asked.
  const canPass: PassCheck = isActive(run) ? passRule(run, station) : { allowed: false, reason: ENDED }
  return {
    runId,
    routeName: run.routeSnapshot.name,
    nextStopIndex,
    totalStops: stations.length,
    /** the next one, or the terminal; `distance` is m ahead of the door */
    stop: { ...stations[shown], distance: p ? station.z - doorZ(world, p, vehicle.body) : 0 },
    onboardCount: onboardCount(run),
    capacity: vehicle.capacity,
    alightCount: due(run, shown),
    door: doorView(run),
    eligibility: docking,
    doorAction: doorAction(run, docking),
    canPass,
    offRoute,
    terminalOvershot,
    canRecover: isActive(run) && isInterrupted(run) && run.door.phase === 'closed',
    elapsedSeconds,
    targetSeconds: run.cfgSnapshot.kindConfig.targetSeconds,
    timeStatus: timeStatus(run),
    complete,
    liveServiceScore: liveServiceScore(run),
    goodRunScore: BUS_CONFIG.goodRunScore,
    goodRunPossible: stations.every(({ finalized, legal }) => !finalized || legal),
    quality: serviceQuality(run),
    stats: { fareMinor, finesMinor, repairMinor, km, excellentStops, missedStops, events: { ...events } },
    stations,
  }
}
export type ServiceView = ReturnType<typeof serviceView>
