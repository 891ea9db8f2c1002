// One moment of the service, and the way back when the bus has lost its route.

import type { BusRun } from '../record'
import { doorZ } from './door-pose'
import { serviceDoors } from './doors'
import { collectTravel, confirmLegs } from './legs'
import { qualityStep, recordEvent } from './quality'
import {
  type BusPose,
  isActive,
  isInterrupted,
  type Motion,
  newResult,
  refused,
  report,
  type ServiceResult,
} from './result'
import type { Service } from './service'
import { isEndOfLine, passStation } from './stations'

/** m: where the door is put back, and the gap that is left to the kerb */
const RETURN = { afterStop: 20, beforeStop: 25, beforeTerminal: 35, gap: 0.6 }

function interrupt(run: BusRun, how: 'offRoute' | 'terminalOvershot', result: ServiceResult): void {
  run[how] = true
  run.phase = how
  result.facts.push({
    key: `${run.runId}:offroute:${run.stats.recoverySeq}`,
    atSec: run.elapsedSeconds,
    kind: 'off-route',
  })
  report(result, how === 'offRoute' ? 'off-route' : 'terminal-overshot')
}

/** Settles the stops that the door has left behind. The first and the last can't be passed. */
function passStations(run: BusRun, at: number, result: ServiceResult): void {
  const { stations, cfgSnapshot } = run
  while (!isInterrupted(run) && at > stations[run.nextStopIndex].z + cfgSnapshot.doors.passedAfter) {
    const index = run.nextStopIndex
    if (isEndOfLine(run, index)) interrupt(run, index ? 'terminalOvershot' : 'offRoute', result)
    else passStation(run, stations[index], result)
  }
}

export function step(
  service: Service,
  dt: number,
  p: BusPose,
  motion: Motion | undefined,
  result: ServiceResult,
): void {
  const { run, world, vehicle } = service
  if (!(dt > 0 && dt < Infinity) || !isActive(run)) return
  run.elapsedSeconds += dt
  run.stableSeconds = Math.abs(p.v) < run.cfgSnapshot.doors.stopSpeed ? run.stableSeconds + dt : 0
  if (motion?.offRoute && !run.offRoute) interrupt(run, 'offRoute', result)
  const isOpen = run.door.phase !== 'closed'
  if (isInterrupted(run)) {
    // All else waits for the way back, but that needs closed doors.
    if (isOpen) serviceDoors(run, dt, result)
    return
  }

  const at = doorZ(world, p, vehicle.body)
  if (motion?.previous && motion.current && motion.distance > 0 && !motion.teleported) {
    const to = motion.current === p ? at : doorZ(world, motion.current, vehicle.body)
    collectTravel(run, doorZ(world, motion.previous, vehicle.body), to, motion.distance, dt)
  }
  qualityStep(run, dt, motion, result)
  if (Number.isFinite(at)) run.lastMotionDoorZ = at
  if (isOpen) serviceDoors(run, dt, result)
  else passStations(run, at, result)
  confirmLegs(run, result.facts)
}

/** With the place where the drive is to put the rear axle, standing. */
export interface Recovery extends ServiceResult {
  targetZ?: number
  targetU?: number
  targetPsi?: number
}

/** Never beyond what the bus has driven itself, and with room to approach the next stop. */
function returnPoint({ stations, nextStopIndex: index, terminalOvershot, lastValidRouteZ }: BusRun): number {
  const { z } = stations[index]
  if (index === 0) return z
  const place = terminalOvershot
    ? z - RETURN.beforeTerminal
    : Math.min(stations[index - 1].z + RETURN.afterStop, lastValidRouteZ, z - RETURN.beforeStop)
  return Math.max(place, stations[0].z)
}

export function recover({ run, vehicle: { body } }: Service): Recovery {
  if (!isActive(run) || !isInterrupted(run)) return refused(run, '当前不需要返回线路')
  if (run.door.phase !== 'closed') return refused(run, '先完成上下客')
  const at = returnPoint(run)
  run.offRoute = run.terminalOvershot = false
  run.phase = 'driving'
  run.stableSeconds = 0
  run.lastMotionDoorZ = at
  run.elapsedSeconds += run.cfgSnapshot.recoverySeconds
  const result = newResult(run, { checkpoint: true, clearInput: true })
  recordEvent(run, 'recovery', `${run.runId}/${++run.stats.recoverySeq}`, result)
  const targetU = run.stations[run.nextStopIndex].edgeU - RETURN.gap - body.width / 2
  return { ...result, targetZ: at - body.doorForward, targetU, targetPsi: 0 }
}
