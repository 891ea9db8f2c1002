// Mistakes cost points and money, each of them once: the run remembers them by what they were about.
import { isNumber } from '../../core/checks'
import { lookUp } from '../../core/plain-data'
import { eventCost } from '../event-cost'
import { EVENT_KINDS } from '../inspect/checks'
import type { BusRun } from '../record'
import type { DrivingEventRecord, EventKind, ServiceStats } from './record'
import { isActive, type Motion, report, type ServiceResult } from './result'
import { smoothScore, WEIGHT } from './score'

const EPS = 1e-6

/** @param times 1 books it, -1 takes it back */
function book(stats: ServiceStats, { kind, penalty, fine, repair }: DrivingEventRecord, times: 1 | -1): void {
  stats.events[kind] += times
  stats.smoothPenalty += times * penalty
  stats.finesMinor += times * fine
  stats.repairMinor += times * repair
}

/** A bus that hits something stops hard. That is no mistake of its own, even if it was counted a moment ago. */
function excuseBraking({ stats, motionQuality, cfgSnapshot, elapsedSeconds }: BusRun): void {
  const excused = cfgSnapshot.quality.collisionBrakeSuppressionSeconds
  motionQuality.collisionSuppression = Math.max(motionQuality.collisionSuppression, excused)
  motionQuality.brake.held = 0
  const key = stats.lastBrakeRecord ?? ''
  const brake = lookUp(stats.eventRecords, key)
  if (!brake || Math.abs(brake.at - elapsedSeconds) > EPS) return
  book(stats, brake, -1)
  delete stats.eventRecords[key]
  stats.lastBrakeRecord = null
}

/** @param id of the contact, the junction or the manoeuvre. A scrape that becomes a crash costs the difference. */
export function recordEvent(run: BusRun, told: string, id: string | number | undefined, result: ServiceResult): void {
  const kind = (told === 'collision' || told === 'bump' ? 'crash' : told) as EventKind
  if (!isActive(run) || !EVENT_KINDS.includes(kind)) return
  const { stats, runId, elapsedSeconds: at } = run
  const isContact = kind === 'scrape' || kind === 'crash'
  const eventId = `${isContact ? 'contact' : kind}:${id ?? 'unknown'}`
  const record = { kind, ...eventCost(run.cfgSnapshot, kind), at }
  const { severity } = record
  const before = stats.eventRecords[eventId]
  if (before?.severity >= severity) return

  if (isContact) excuseBraking(run)
  const had = smoothScore(run)
  if (before) book(stats, before, -1)
  book(stats, record, 1)
  stats.eventRecords[eventId] = record
  if (kind === 'brake') stats.lastBrakeRecord = eventId
  const scoreLoss = (had - smoothScore(run)) * WEIGHT.smooth
  const key = `${runId}:quality:${eventId}:${severity}`
  result.facts.push({ key, atSec: at, kind: 'quality-recorded', eventId, eventKind: kind, severity, scoreLoss })
  report(result, kind)
}

/**
 * A hard manoeuvre counts when it has lasted a moment; the next one only after this one has ended, and a pause.
 * @param hardness m/s², NaN when it is not judged; hard from `enter` on, and over from `exit` down
 */
function detect(
  run: BusRun,
  kind: 'brake' | 'turn',
  hardness: number,
  enter: number,
  exit: number,
  dt: number,
  result: ServiceResult,
): void {
  const { eventHoldSeconds, eventCooldownSeconds } = run.cfgSnapshot.quality
  const detector = run.motionQuality[kind]
  detector.cooldown = Math.max(0, detector.cooldown - dt)
  if (hardness <= exit) detector.active = false
  if (hardness <= exit || !(hardness >= enter)) detector.held = 0
  else if (!detector.active && detector.cooldown === 0) {
    detector.held += dt
    if (detector.held + EPS < eventHoldSeconds) return
    recordEvent(run, kind, `${run.runId}/${kind}/${++run.stats.eventSeq}`, result)
    detector.active = true
    detector.held = 0
    detector.cooldown = eventCooldownSeconds
  }
}

const measured = (value: unknown): number => (isNumber(value) ? value : Number.NaN)

export function qualityStep(run: BusRun, dt: number, motion: Motion | undefined, result: ServiceResult): void {
  const { brakeEnter, brakeExit, brakeMinSpeed, turnEnter, turnExit } = run.cfgSnapshot.quality
  const { motionQuality } = run
  const isExcused = motionQuality.collisionSuppression > 0
  motionQuality.collisionSuppression = Math.max(0, motionQuality.collisionSuppression - dt)
  // Nobody falls over at a walking pace, however hard the bus stops.
  const isSlow = brakeMinSpeed !== undefined && !(Math.abs(measured(motion?.previous?.v)) >= brakeMinSpeed)
  const braking = isSlow ? -Infinity : isExcused ? Number.NaN : -measured(motion?.acc)
  detect(run, 'brake', braking, -brakeEnter, -brakeExit, dt, result)
  detect(run, 'turn', Math.abs(measured(motion?.alat ?? 0)), turnEnter, turnExit, dt, result)
}
