// Judges the driving: stops, legs, turns and the run's challenges. It reads what the service has decided, and proposes
// awards; it owns nothing of passengers, doors or money.
import { AWARD_POINTS } from '../config'
import type { BusRun } from '../record'
import type { DockingCheck } from '../service/docking'
import { isDrivable } from '../service/legs'
import type { EventKind } from '../service/record'
import { isActive, isInterrupted, type ServiceFact } from '../service/result'
import { isApproaching, sampleApproach, spoil, windowOf } from './approach'
import type { BusFunState, BusSkillState, ChallengeDefinition, ChallengeKind, FunAward, FunFrame } from './record'

/** From this share of its seats on, a bus is loaded. */
export const LOADED = 0.75

const EPS = 1e-6

/**
 * Everything starts unjudged, with one entry for each turn, stop, leg and challenge, since the
 * judges below look them up without creating them. Approach windows alone start empty and are
 * added as stops come near.
 */
export function createSkill(run: BusRun, challenges: readonly ChallengeDefinition[], sampleSec: number): BusSkillState {
  const { stops, turns } = run.routeSnapshot
  return {
    runId: run.runId,
    nextSampleSec: run.elapsedSeconds + sampleSec,
    windows: {},
    turns: Object.fromEntries(turns.map(({ id }) => [id, { entered: false, bad: false, done: false, lateralSec: 0 }])),
    lastSampleZ: stops[0].z,
    lastSampleV: run.p.v,
    finalizedStations: stops.map(() => false),
    legs: run.serviceLegs.map(() => ({ bad: false, loaded: false })),
    challenges: Object.fromEntries(challenges.map(({ id }) => [id, { progress: 0, done: false }])),
    combo: 0,
    bestCombo: 0,
    excellentStops: 0,
    smoothStops: 0,
    onePassStops: 0,
  }
}

/**
 * The key is the same whenever the same thing is judged again, which lets a repeat be recognised.
 */
const awardFor = ({ runId }: BusSkillState, kind: FunAward['kind'], id: string | number): FunAward => ({
  key: `${runId}:${kind}:${id}`,
  kind,
  points: AWARD_POINTS[kind],
})

/**
 * The number passed in is the new total, not an increase. With a target of 3, totals of 1 and 2
 * only move the progress, 3 marks it done and proposes the award, and 4 still moves the progress
 * but proposes nothing.
 */
function progress({ skill, plan }: BusFunState, kind: ChallengeKind, reached: number, awards: FunAward[]): void {
  for (const { id, target } of plan.challenges.filter(challenge => challenge.kind === kind)) {
    const state = skill.challenges[id]
    state.progress = reached
    if (state.done || reached < target) continue
    state.done = true
    awards.push(awardFor(skill, 'challenge', id))
  }
}

/** Something went wrong here: the leg, the approach and the turn that the bus is in are no longer clean. */
function invalidate({ skill, rules }: BusFunState, run: BusRun, frame: FunFrame, why: EventKind): void {
  const index = frame.stationIndex
  // Leg 0 joins stops 0 and 1, so a bus heading for stop 2 is on leg 1. The clamp charges a
  // mistake made before the first stop to leg 0.
  const leg = skill.legs[Math.max(0, index - 1)]
  if (leg) leg.bad = true
  // A stop that is still too far off and has no window yet is left alone, so an early mistake does
  // not spoil its approach.
  if (skill.windows[index] || isApproaching(run, rules, index, frame.doorZ)) spoil(windowOf(skill, index, true), why)
  for (const { id, start, end } of run.routeSnapshot.turns) {
    // A turn is spoiled while any part of the body is in it, from the front reaching its start
    // until the rear has passed its end.
    if (frame.frontZ >= start && frame.rearZ <= end) skill.turns[id].bad = true
  }
}

/** The mistake that a fact tells of, if it is judged here. */
function mistakeOf(fact: ServiceFact, { rules }: BusFunState): EventKind | null {
  if (fact.kind === 'quality-recorded') {
    // Only an explicit false switches brake judging off; rules that lack the setting still judge
    // it.
    return fact.eventKind === 'brake' && rules.judgeBrake === false ? null : fact.eventKind
  }
  // Leaving the route and missing a stop are both treated as a recovery, which advance counts as
  // grave.
  return fact.kind === 'off-route' || (fact.kind === 'station-finalized' && fact.phase === 'missed') ? 'recovery' : null
}

function judgeTurns(fun: BusFunState, run: BusRun, frame: FunFrame, isContinuous: boolean, awards: FunAward[]): void {
  const { skill, rules } = fun
  const { previousFrontZ, frontZ, rearZ } = frame
  for (const { id, start, end } of run.routeSnapshot.turns) {
    const turn = skill.turns[id]
    // The front has to cross the start in one believable step. For a turn starting at 100, moving
    // from 99.8 to 100.3 enters it, while a bus set down at 110 does not and can earn nothing
    // there unless it goes back and drives in.
    if (isContinuous && previousFrontZ <= start + EPS && frontZ >= start) turn.entered = true
    if (!turn.entered || turn.done || frontZ < start) continue
    if (rearZ <= end) {
      // Time beyond the limit adds up over the whole turn, even when it comes in separate bursts.
      if (Math.abs(frame.lateralAcc) > rules.lateralLimit + EPS) turn.lateralSec += frame.dt
    } else if (isContinuous) {
      // Marked done whether or not it was clean, so each turn is judged once.
      turn.done = true
      if (!turn.bad && turn.lateralSec <= rules.holdSec + EPS) awards.push(awardFor(skill, 'clean-turn', id))
    }
  }
}

function judgeLeg(fun: BusFunState, index: number, awards: FunAward[]): void {
  const leg = fun.skill.legs[index]
  if (!leg || leg.bad) return
  awards.push(awardFor(fun.skill, 'clean-leg', index))
  // The loaded flag was set when the stop that opens this leg was finalized. One such leg is the
  // whole achievement, so the total passed is a plain 1.
  if (leg.loaded) progress(fun, 'loaded-clean-leg', 1, awards)
}

type StationFact = Extract<ServiceFact, { kind: 'station-finalized' }>

function judgeStop(fun: BusFunState, { index, phase, excellent }: StationFact, frame: FunFrame, awards: FunAward[]) {
  const { skill } = fun
  // A stop counts once; a repeated fact must not raise the combo or the counts again.
  if (skill.finalizedStations[index]) return
  skill.finalizedStations[index] = true
  const leg = skill.legs[index]
  // The load is taken as the bus leaves for the leg of the same index: 30 aboard with a capacity
  // of 40 is 0.75 and counts as loaded. The last stop opens no leg.
  if (leg && phase !== 'missed') leg.loaded = frame.onboard / frame.capacity >= LOADED - EPS
  // The first stop sets the load of its leg but earns nothing. A missed stop needs no reset of the
  // combo here, because advance has already cleared it.
  if (phase !== 'departed' || index === 0) return
  skill.combo = excellent ? skill.combo + 1 : 0
  if (!excellent) return
  skill.bestCombo = Math.max(skill.bestCombo, skill.combo)
  skill.excellentStops++
  skill.smoothStops++
  awards.push(awardFor(skill, 'excellent-stop', index), awardFor(skill, 'smooth-stop', index))
  progress(fun, 'one-pass-stops', ++skill.onePassStops, awards)
}

/**
 * Judges one step, and adds what it deserves to `awards`.
 * @returns whether it brought a mistake grave enough to end the combo and the king: more than a hard brake or turn
 */
export function advance(
  fun: BusFunState,
  run: BusRun,
  frame: FunFrame,
  facts: readonly ServiceFact[],
  awards: FunAward[],
): boolean {
  // Mistakes are applied before anything is judged. If a scrape and the end of a leg come in the
  // same step, the leg must already be bad when judgeLeg looks at it.
  const isLost = frame.offRoute || frame.recovered
  let isGrave = isLost
  let isSpoiled = false
  for (const fact of facts) {
    const mistake = mistakeOf(fact, fun)
    if (!mistake) continue
    invalidate(fun, run, frame, mistake)
    isSpoiled = true
    // A hard brake or turn spoils the leg, approach and turn, but leaves the combo standing.
    if (mistake !== 'brake' && mistake !== 'turn') isGrave = true
  }
  const moved = Math.abs(frame.doorZ - frame.previousDoorZ)
  // A change of position that the distance driven, the time and the top speed cannot account for
  // is no driving, so it must neither enter nor finish a turn.
  const isContinuous = !isLost && isDrivable(moved, frame.distanceM, frame.dt, run.cfgSnapshot.vehicle.vmax)
  if (!isContinuous) invalidate(fun, run, frame, 'recovery')
  // This comes before judgeStop, so an excellent stop in the same step starts a new combo at 1.
  if (isGrave) fun.skill.combo = 0

  sampleApproach(fun, run, frame, isSpoiled || !isContinuous)
  judgeTurns(fun, run, frame, isContinuous, awards)
  for (const fact of facts) {
    if (fact.kind === 'leg-covered') judgeLeg(fun, fact.index, awards)
    else if (fact.kind === 'station-finalized') judgeStop(fun, fact, frame, awards)
  }
  return isGrave
}

/** What can only be won at the end. */
export function finalAwards(fun: BusFunState, run: BusRun, complete: boolean): FunAward[] {
  const { kindConfig, quality } = run.cfgSnapshot
  const { missedStops, events } = run.stats
  // Hard braking and hard turns are left out of the sum, so they do not cost this challenge.
  const isCalm = missedStops + events.scrape + events.crash + events.red + events.recovery === 0
  // The grace is included to the second: with a target of 1200 s and 60 s of grace, 1260 s is
  // still on time.
  const isOnTime = run.elapsedSeconds <= kindConfig.targetSeconds + quality.graceSeconds
  const awards: FunAward[] = []
  if (complete && isCalm && isOnTime) progress(fun, 'calm-on-time', 1, awards)
  return awards
}

/** The challenge of the excellent stops, as it stands at the stop ahead. */
export interface OnePassView {
  available: boolean
  runId: string
  stationIndex: number
  progress: number
  target: number
  done: boolean
  state: 'hidden' | 'approach' | 'adjust' | 'ready' | 'missed' | 'complete'
}

function stopState(run: BusRun, fun: BusFunState, docking: DockingCheck, doorZ: number): OnePassView['state'] {
  const station = run.stations[run.nextStopIndex]
  // Index 0 is hidden too, as the first stop earns no award.
  if (!station?.index || !isActive(run)) return 'hidden'
  if (isInterrupted(run)) return 'missed'
  const { passedAfter, longitudinalTolerance } = run.cfgSnapshot.doors
  const ahead = station.z - doorZ
  // Written as a negated range so that a door position of NaN, the default, fails both comparisons
  // and gives hidden.
  if (!(ahead <= fun.rules.windowM + EPS && ahead >= -passedAfter - EPS)) return 'hidden'
  // Once the door has left its closed phase the docking is settled, so the verdict kept on the
  // station counts, not the present position.
  if (run.door.phase !== 'closed') return station.excellent ? 'ready' : 'missed'
  if (fun.skill.windows[station.index]?.bad) return 'missed'
  if (docking.ok && docking.excellent) return 'ready'
  return ahead > longitudinalTolerance + EPS ? 'approach' : 'adjust'
}

export function onePassView(run: BusRun, docking: DockingCheck, doorZ = Number.NaN): OnePassView {
  const { fun, runId, nextStopIndex: stationIndex } = run
  const challenge = fun?.plan.challenges.find(({ kind }) => kind === 'one-pass-stops')
  if (!fun || !challenge) {
    return { available: false, runId, stationIndex, progress: 0, target: 3, done: false, state: 'hidden' }
  }
  const { id, target } = challenge
  const { progress, done } = fun.skill.challenges[id]
  const state = done ? 'complete' : stopState(run, fun, docking, doorZ)
  // The count goes on after the target is met, so it is capped for display: 5 of 3 shows as 3.
  return { available: true, runId, stationIndex, progress: Math.min(target, progress), target, done, state }
}
