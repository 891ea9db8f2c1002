// The last metres before a stop are sampled at fixed times of the run, so that no frame rate changes their judgement.
import { clamp } from '../../core/math'
import type { FunRules } from '../config'
import { brakeSampleCount } from '../inspect/fun'
import { sumOf } from '../passengers'
import type { BusRun } from '../record'
import type { DockingIssue } from '../service/record'
import type { ApproachWindow, BusFunState, BusSkillState, FunFrame } from './record'

const EPS = 1e-6

/** Whether a door at `z` is on the approach to a stop. The first stop has none. */
export function isApproaching(run: BusRun, { windowM }: FunRules, index: number, z: number): boolean {
  const stop = run.stations[index]
  return index > 0 && !!stop && z >= stop.z - windowM && z <= stop.z + run.cfgSnapshot.vehicle.body.front
}

export function windowOf({ windows }: BusSkillState, index: number, bad: boolean): ApproachWindow {
  windows[index] ??= { forwardM: 0, reverseM: 0, maxSpeed: 0, brakeSec: 0, lateralSec: 0, bad }
  return windows[index]
}

export function spoil(window: ApproachWindow, why: NonNullable<ApproachWindow['why']>): void {
  window.bad = true
  window.why ??= why
}

/** The speed fell in every one of the last samples, and fast: a short stab does not count. */
function isHardBraking(samples: readonly number[], rules: FunRules): boolean {
  if (rules.judgeBrake === false || samples.length < brakeSampleCount(rules)) return false
  return samples.every(acc => acc < -EPS) && sumOf(samples, Number) / samples.length < rules.brakeLimit - EPS
}

function measure(window: ApproachWindow, rules: FunRules, moved: number, v: number, acc: number, alat: number): void {
  const { sampleSec } = rules
  window.forwardM += Math.max(0, moved)
  window.reverseM += Math.max(0, -moved)
  window.maxSpeed = Math.max(window.maxSpeed, v)
  window.brakeSec = acc < rules.brakeLimit - EPS ? window.brakeSec + sampleSec : 0
  window.lateralSec = Math.abs(alat) > rules.lateralLimit + EPS ? window.lateralSec + sampleSec : 0
  window.brakeSamples ??= []
  if (window.brakeSamples.push(acc) > brakeSampleCount(rules)) window.brakeSamples.shift()

  if (window.reverseM > rules.reverseLimitM + EPS) spoil(window, 'reverse')
  else if (isHardBraking(window.brakeSamples, rules)) spoil(window, 'brake')
  else if (window.lateralSec + EPS >= rules.holdSec) spoil(window, 'turn')
}

/** @param isSpoiled something went wrong in this step: a window that opens now is bad from the start */
export function sampleApproach({ skill, rules }: BusFunState, run: BusRun, frame: FunFrame, isSpoiled: boolean): void {
  const { sampleSec } = rules
  const { dt, elapsedSec, previous, current, previousDoorZ, stationIndex } = frame
  const start = elapsedSec - dt
  // Time that passed without steps, at a pump for instance, is not sampled afterwards.
  if (skill.nextSampleSec < start) skill.nextSampleSec = Math.ceil(start / sampleSec) * sampleSec
  for (let left = Math.ceil(dt / sampleSec) + 1; left > 0 && skill.nextSampleSec <= elapsedSec + EPS; left--) {
    const share = dt ? clamp((skill.nextSampleSec - start) / dt, 0, 1) : 1
    const z = previousDoorZ + (frame.doorZ - previousDoorZ) * share
    const v = previous.v + (current.v - previous.v) * share
    if (frame.doorPhase === 'closed' && isApproaching(run, rules, stationIndex, z)) {
      const acc = (v - (skill.lastSampleV ?? previous.v)) / sampleSec
      measure(windowOf(skill, stationIndex, isSpoiled), rules, z - skill.lastSampleZ, v, acc, frame.lateralAcc)
    }
    skill.lastSampleZ = z
    skill.lastSampleV = v
    skill.nextSampleSec += sampleSec
  }
}

/** The bus rolled in, rather than crept. */
const hasRolledIn = ({ forwardM, maxSpeed }: ApproachWindow, rules: FunRules): boolean =>
  forwardM + EPS >= rules.minimumForwardM && maxSpeed + EPS >= rules.minimumSpeed

/** What was wrong with the approach to a stop; empty when nothing was, or nothing is known. */
export function stopIssue({ fun }: BusRun, index: number): string {
  const window = fun?.skill.windows[index]
  if (!window) return ''
  if (window.bad) return window.why ?? ''
  return hasRolledIn(window, fun.rules) ? '' : 'slow'
}

/** Whether the approach allows an excellent stop. */
export function stopExcellent({ fun }: BusRun, index: number, dockingIssue: DockingIssue): boolean {
  const window = fun?.skill.windows[index]
  return index > 0 && !dockingIssue && !!window && !window.bad && hasRolledIn(window, fun.rules)
}
