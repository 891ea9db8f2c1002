// The doors open at a press, let people off and on one by one, and wait for a second press to close.

import { aboard, onboardCount, remaining, waiting } from '../passengers'
import type { BusRun } from '../record'
import { ENDED, eligibility } from './docking'
import { served } from './experience'
import type { BusStation, OpenPhase } from './record'
import { isActive, newResult, refused, report, type ServiceResult } from './result'
import type { Service } from './service'
import { addLeft, endStation, isFull } from './stations'

/** s that are as good as none */
const INSTANT = 1e-7
/**
 * Bounds the rounds of one `serviceDoors` call, since a step that takes no time does not use up
 * `dt`.
 */
const MOST_ROUNDS = 1000

/**
 * Keeps the door and its station in the same phase, and starts the new phase with a fresh timer.
 * `door.stationIndex` must already name the right stop.
 */
function enter({ door, stations }: BusRun, phase: OpenPhase): void {
  door.phase = stations[door.stationIndex].phase = phase
  door.timer = 0
}

export function requestDoor(service: Service): ServiceResult {
  const { run, vehicle } = service
  const { door, cohorts, nextStopIndex: index } = run
  if (!isActive(run)) return refused(run, ENDED)
  const pressed = { checkpoint: true, clearInput: true }
  // Only in this phase does a press close the doors. In the other open phases it goes on to
  // `eligibility`, which refuses while the door is not closed.
  if (door.phase === 'readyToClose') {
    enter(run, 'doorsClosing')
    return newResult(run, { ...pressed, events: ['doors-closing'] })
  }
  const { ok, reason, excellent = false, dockingIssue = '' } = eligibility(service, service.p)
  if (!ok) return refused(run, reason)

  const { doors } = run.cfgSnapshot
  // Writes into the run's own station, so the judgement made now stays with the stop however long
  // the doors are open.
  const station = Object.assign(run.stations[index], { excellent, dockingIssue })
  door.stationIndex = index
  // Stretches or shortens the base time and the time of each passenger, but not the opening and
  // closing of the doors.
  door.factor = excellent ? 1 : doors.ordinaryTimeFactor
  door.baseRemaining = doors.baseServiceSeconds * door.factor
  // One entry for each person getting off, holding the index of the cohort: two aboard from cohort
  // 3 give [3, 3]. `<=` also takes those whose stop was passed earlier.
  door.alightQueue = cohorts.flatMap((it, entry) =>
    it.destination <= index ? Array<number>(aboard(it)).fill(entry) : [],
  )
  door.alightCursor = 0
  door.boardStarted = station.boarded
  // Those getting off free their places first. With 30 places, 28 aboard, 5 getting off and 10
  // waiting, 7 are planned.
  door.boardPlanned = Math.min(waiting(run, index), vehicle.capacity - onboardCount(run) + door.alightQueue.length)
  enter(run, 'doorsOpening')
  return newResult(run, { ...pressed, events: dockingIssue ? ['doors-opening', 'poor-stop'] : ['doors-opening'] })
}

/** s that one passenger takes at this opening. */
export const alightSeconds = ({ door, cfgSnapshot }: BusRun): number => door.factor / cfgSnapshot.doors.alightRate

/**
 * A rate divides the time: a factor of 1.5 at a `boardRate` of 0.5 makes 3 s, and a station rate
 * of 2 halves that. A stop without its own rate counts as 1.
 */
export const boardSeconds = ({ door, cfgSnapshot: { doors, stationBoardRates } }: BusRun): number =>
  door.factor / doors.boardRate / (stationBoardRates?.[door.stationIndex] ?? 1)

function alight(run: BusRun, station: BusStation, result: ServiceResult): void {
  const { door, stats } = run
  const cohort = run.cohorts[door.alightQueue[door.alightCursor]]
  if (aboard(cohort) <= 0) throw new Error('公交下客游标与在车人数不一致')
  door.alightCursor++
  // Cohort and station must count alike. Whoever gets off after his own stop is late, and his fare
  // is not recognized.
  const isOnTime = cohort.destination === station.index
  const count = isOnTime ? 'deliveredOnTime' : 'deliveredLate'
  cohort[count]++
  station[count]++
  if (isOnTime && cohort.ticket === 'single') {
    cohort.fareRecognizedMinor += run.cfgSnapshot.fareMinor
    stats.fareMinor += run.cfgSnapshot.fareMinor
  }
  report(result, 'alight')
}

function board(run: BusRun, station: BusStation, result: ServiceResult): void {
  const cohort = run.cohorts[station.queue[station.boardCursor]]
  if (remaining(cohort) <= 0) throw new Error('公交上客队列与计划人数不一致')
  cohort.boarded++
  station.boarded++
  station.boardCursor++
  const { ticket } = cohort
  // The cursor has already moved on, so the first passenger of a stop has number 1, and the number
  // does not repeat at that stop.
  const id = `${run.runId}/${station.index}/${station.boardCursor}`
  // Goes only into the reported event. The run's fare total grows in `alight`, when the passenger
  // arrives on time.
  const fareMinor = ticket === 'single' ? run.cfgSnapshot.fareMinor : 0
  const profile = run.routeSnapshot.profile ?? 'community'
  report(result, 'board', { type: 'bus-board', a: { id, profile, ticket, fareMinor } })
}

function awaitClosing(run: BusRun, result: ServiceResult): void {
  enter(run, 'readyToClose')
  report(result, 'ready-to-close')
}

function endBoarding(run: BusRun, station: BusStation, result: ServiceResult): void {
  if (addLeft(run, station, 'capacity')) report(result, 'capacity')
  // `boarded` counts over the whole stop, so it is compared with its value at this opening: if
  // nobody got on now, there is no seating time.
  if (run.cfgSnapshot.doors.seatingSeconds && station.boarded > run.door.boardStarted) {
    enter(run, 'seating')
    report(result)
  } else awaitClosing(run, result)
}

function depart(run: BusRun, station: BusStation, result: ServiceResult): void {
  // Set directly instead of through `enter`, because 'closed' is a phase of the door and not of a
  // station.
  run.door.phase = 'closed'
  endStation(run, station, 'departed', result)
  served(run, station, result)
  // The bus must stand for the full time again before `isStanding` accepts it.
  run.stableSeconds = 0
  result.clearInput = true
  report(result, 'doors-closed')
  if (run.nextStopIndex < run.stations.length) return
  // Everyone has arrived: there is no route left to return to.
  run.offRoute = false
  run.complete = result.completed = true
  run.phase = 'completed'
}

/** Spends `dt` on as many passengers and movements as it reaches. One that is begun goes on at the next call. */
export function serviceDoors(run: BusRun, dt: number, result: ServiceResult): void {
  const { door } = run
  const { doors } = run.cfgSnapshot
  const station = run.stations[door.stationIndex]
  // Read before `spend` adds to `serviceSeconds`; otherwise a station without `dwellSeconds` would
  // count this call's time twice.
  const dwelt = station.dwellSeconds ?? station.serviceSeconds
  let left = dt

  function spend(most: number): number {
    const spent = Math.max(0, Math.min(left, most))
    left -= spent
    station.serviceSeconds += spent
    return spent
  }
  // Finishes a step or saves its progress in the timer. With 0.8 s of 1 s done and 0.5 s left, it
  // spends 0.2 s, returns true and leaves 0.3 s for the next round.
  function isOver(seconds: number): boolean {
    door.timer += spend(seconds - door.timer)
    if (door.timer + INSTANT < seconds) return false
    door.timer = 0
    return true
  }

  for (let round = 0; round < MOST_ROUNDS && left > INSTANT; round++) {
    const { phase } = door
    // Waiting for the driver uses no service time, so the rest of `dt` stays unspent.
    if (phase === 'closed' || phase === 'readyToClose') break
    if (phase === 'doorsOpening') {
      if (!isOver(doors.openingSeconds)) break
      enter(run, 'alighting')
      report(result, 'doors-opened')
    } else if (phase === 'alighting') {
      // The base time runs out before the first passenger moves, and is spent even when nobody
      // gets off.
      if (door.baseRemaining > 0) door.baseRemaining -= spend(door.baseRemaining)
      else if (door.alightCursor >= door.alightQueue.length) enter(run, 'boarding')
      else if (isOver(alightSeconds(run))) alight(run, station, result)
    } else if (phase === 'boarding') {
      // Asked again before each passenger, so boarding stops as soon as the bus is full.
      if (station.boardCursor >= station.queue.length || isFull(run)) endBoarding(run, station, result)
      else if (isOver(boardSeconds(run))) board(run, station, result)
    } else if (phase === 'seating') {
      if (isOver(doors.seatingSeconds ?? 0)) awaitClosing(run, result)
    } else if (phase === 'doorsClosing') {
      if (isOver(doors.closingSeconds)) depart(run, station, result)
    } else throw new Error('无法识别公交车门状态')
  }
  // While the doors are open the whole `dt` counts, the driver's wait included. Once they have
  // closed, only the part used counts: closing 0.4 s into a step of 1 s adds 0.4.
  station.dwellSeconds = dwelt + (door.phase === 'closed' ? dt - left : dt)
}
