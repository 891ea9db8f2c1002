// Every stop is settled once, in order: served, rightly passed, or missed.
import { due, onboardCount, remaining, stopScore, waiting } from '../passengers'
import type { BusRun } from '../record'
import { confirmLegs } from './legs'
import type { BusStation, FinalPhase, LeftReason } from './record'
import { report, type ServiceResult } from './result'

export interface PassCheck {
  allowed: boolean
  reason: string
  /** what the stop becomes, when it is allowed */
  phase?: 'passedEmpty' | 'passedFull'
}

export const isEndOfLine = ({ stations }: BusRun, index: number): boolean =>
  index === 0 || index === stations.length - 1

export const isFull = (run: BusRun): boolean => onboardCount(run) >= run.cfgSnapshot.vehicle.capacity

/** Whether the bus may drive past a stop. */
export function passRule(run: BusRun, { index }: BusStation): PassCheck {
  if (isEndOfLine(run, index)) return { allowed: false, reason: '起点和终点必须停靠' }
  if (due(run, index)) return { allowed: false, reason: '本站有乘客下车，请停靠' }
  if (!waiting(run, index)) return { allowed: true, reason: '本站无人上下车，可以通过', phase: 'passedEmpty' }
  if (isFull(run)) return { allowed: true, reason: '已满员且无人下车，可以通过', phase: 'passedFull' }
  return { allowed: false, reason: '本站有候车乘客，请停靠' }
}

/** Leaves behind all who still wait at a stop, and returns how many they are. */
export function addLeft({ cohorts }: BusRun, station: BusStation, reason: LeftReason): number {
  let total = 0
  for (const cohort of cohorts) {
    const left = cohort.origin === station.index ? remaining(cohort) : 0
    cohort.leftBehind += left
    cohort.leftReasons[reason] += left
    total += left
  }
  station.leftReasons[reason] += total
  station.boardCursor = station.queue.length
  return total
}

export function endStation(run: BusRun, station: BusStation, phase: FinalPhase, result: ServiceResult): void {
  if (station.finalized) return
  const { index, excellent, dockingIssue = '' } = station
  const key = `${run.runId}:station:${index}`
  result.facts.push({
    key,
    atSec: run.elapsedSeconds,
    kind: 'station-finalized',
    index,
    phase,
    excellent,
    dockingIssue,
  })
  station.phase = phase
  station.score = stopScore(station)
  station.legal = phase !== 'missed'
  station.finalized = true
  if (phase === 'missed') run.stats.missedStops++
  if (phase === 'departed' && excellent) run.stats.excellentStops++
  run.nextStopIndex = index + 1
  confirmLegs(run, result.facts)
}

/** The bus drove past. Those aboard who wanted to get off ride on to the next stop that it serves. */
export function passStation(run: BusRun, station: BusStation, result: ServiceResult): void {
  const { phase } = passRule(run, station)
  addLeft(run, station, phase ? 'capacity' : 'missedStop')
  endStation(run, station, phase ?? 'missed', result)
  report(result, phase ?? 'missed-stop')
}
