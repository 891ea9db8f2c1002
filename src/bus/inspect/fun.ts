// Whether the game of skill in a saved run can be trusted: its rules, the king, the samples and the awards.
import { isCount, isNumber, isRecord } from '../../core/checks'
import { lookUp } from '../../core/plain-data'
import { AWARD_POINTS, CHALLENGE_KINDS, type FunRules } from '../config'
import type { ApproachWindow, BusFunState, BusKingState, ChallengeDefinition, FunAward } from '../fun/record'
import { sumOf } from '../passengers'
import type { BusRun } from '../record'
import { scenarioIds } from '../routes'
import {
  absentOr,
  all,
  countUpTo,
  type Finding,
  finding,
  isAmount,
  isDistinct,
  isFlag,
  isList,
  isOrdinal,
  isPositive,
  isText,
  need,
  oneOf,
  upTo,
} from './checks'

// biome-ignore format: a list of words
const POSITIVE_RULES = [
  'durationSec', 'maxUses', 'maxValue', 'sampleSec', 'windowM', 'minimumForwardM', 'minimumSpeed', 'reverseLimitM',
  'holdSec', 'searchM', 'yieldIntervalSec', 'maxTargets', 'lateralLimit',
] as const

/** m from the centre line: the middle of the outer lanes */
const OUTER_LANE = 3.5

/** So many accelerations in a row make a hard braking. */
export const brakeSampleCount = ({ holdSec, sampleSec }: FunRules): number => Math.ceil(holdSec / sampleSec - 1e-6)

/**
 * Accepts any value, so a missing or malformed part fails here before its fields are read.
 */
const isFirstVersion = (record: unknown): boolean => isRecord(record) && record.version === 1

function checkRules(rules: FunRules): void {
  need(all(rules, isPositive, POSITIVE_RULES), '公交乐趣规则无效')
  // Braking is a negative acceleration, hence a limit below zero. The sample interval has a floor
  // because brakeSampleCount divides by it, and a tiny one would allow enormous sample lists.
  need(
    isNumber(rules.brakeLimit) && rules.brakeLimit < 0 && rules.sampleSec >= 0.01 && absentOr(rules.judgeBrake, isFlag),
    '公交采样规则无效',
  )
  // These settings are optional: absence passes, but a value that is present must be in range.
  need(
    absentOr(rules.chargeMultiplier, isPositive) && absentOr(rules.minimumLoadRatio, it => upTo(it, 1)),
    '公交充能规则无效',
  )
  need(
    absentOr(rules.speedMultiplier, it => isNumber(it) && it >= 1 && it <= 2),
    '公交王者速度规则无效',
  )
}

/**
 * Ids must differ because progress is stored by id, and two challenges sharing one would overwrite
 * each other.
 */
export const areChallenges = (list: readonly Omit<ChallengeDefinition, 'evaluateAt'>[]): boolean =>
  list.every(
    it => isRecord(it) && typeof it.id === 'string' && oneOf(it.kind, CHALLENGE_KINDS) && isOrdinal(it.target),
  ) && isDistinct(list.map(({ id }) => id))

/**
 * The comparison with the target binds before the equality, so done must agree with it both ways.
 * For a target of 3, progress 2 with false and 3 with true pass, while 3 with false fails.
 */
export const isProgress = (state: { progress: number; done: boolean } | null, target: number): boolean =>
  isRecord(state) && isCount(state.progress) && state.done === state.progress >= target

/**
 * Accepts only the combinations that the king's own transitions can leave behind.
 */
function isKing(king: BusKingState, { maxValue, maxUses, durationSec }: FunRules): boolean {
  if (!isRecord(king)) return false
  const { phase, value, uses, remainingSec } = king
  if (!upTo(value, maxValue) || !countUpTo(uses, maxUses) || !upTo(remainingSec, durationSec)) return false
  // Activation counts the use and empties the charge, and a reign with no time left has already
  // ended.
  if (phase === 'active') return uses > 0 && value === 0 && remainingSec > 0
  if (remainingSec !== 0) return false
  // The number of uses is not asked for here, since the end of a run exhausts him from whatever
  // phase he was in.
  if (phase === 'exhausted') return value === 0
  // Exact equality is enough because award sets a full charge to the maximum itself. A king with
  // no uses left can be neither charging nor ready, as tick sends him to exhausted.
  return uses < maxUses && phase === (value === maxValue ? 'ready' : 'charging')
}

function isWindow(window: ApproachWindow, rules: FunRules): boolean {
  if (!isRecord(window)) return false
  // The samples may be absent, and otherwise may not outnumber what a hard braking needs: a hold
  // of 0.5 s sampled every 0.1 s allows 5.
  const samples = window.brakeSamples
  return (
    isFlag(window.bad) &&
    all(window, isAmount, ['forwardM', 'reverseM', 'maxSpeed', 'brakeSec', 'lateralSec']) &&
    (samples === undefined || (isList(samples) && samples.length <= brakeSampleCount(rules) && samples.every(isNumber)))
  )
}

/** A whole number from `least` to below `end`, written plainly. */
const isIndex = (text: string, least: number, end: number): boolean =>
  /^(0|[1-9]\d*)$/.test(text) && Number(text) >= least && Number(text) < end

/**
 * The counts stop at one below the number of stops, because the first stop is never judged: ten
 * stops allow nine. The combo cannot exceed its best, nor the best the number of excellent stops.
 * Windows may exist for some stops only, but each turn and challenge needs its entry.
 */
function isSkill({ skill, rules, plan }: BusFunState, run: BusRun): boolean {
  const stops = run.stations.length
  return (
    isRecord(skill) &&
    skill.runId === run.runId &&
    isAmount(skill.nextSampleSec) &&
    isNumber(skill.lastSampleZ) &&
    absentOr(skill.lastSampleV, isNumber) &&
    all(skill, it => countUpTo(it, stops - 1), [
      'combo',
      'bestCombo',
      'excellentStops',
      'smoothStops',
      'onePassStops',
    ]) &&
    skill.combo <= skill.bestCombo &&
    skill.bestCombo <= skill.excellentStops &&
    isList(skill.finalizedStations, stops) &&
    skill.finalizedStations.every(isFlag) &&
    isList(skill.legs, run.serviceLegs.length) &&
    skill.legs.every(leg => isFlag(leg?.bad) && isFlag(leg.loaded)) &&
    all(skill, isRecord, ['windows', 'turns', 'challenges']) &&
    Object.entries(skill.windows).every(([index, window]) => isIndex(index, 0, stops) && isWindow(window, rules)) &&
    run.routeSnapshot.turns.every(({ id }) => {
      const turn = lookUp(skill.turns, id)
      return turn && all(turn, isFlag, ['entered', 'bad', 'done']) && isAmount(turn.lateralSec)
    }) &&
    plan.challenges.every(({ id, target }) => isProgress(lookUp(skill.challenges, id), target))
  )
}

/** Whether what an award was given for has happened. */
function isDeserved({ skill, plan }: BusFunState, kind: FunAward['kind'], id: string): boolean {
  // The direct lookup relies on isSkill having passed, which proves that each challenge of the
  // plan has a state.
  if (kind === 'challenge') return plan.challenges.some(it => it.id === id) && skill.challenges[id].done
  // Whether the turn is bad is not asked: backing into it after the award can still spoil it, so a
  // bad mark does not contradict the award.
  if (kind === 'clean-turn') return lookUp(skill.turns, id)?.done === true
  // For a leg only the index is checked, for the same reason: a later mistake can mark it bad
  // while the bus is still heading for the same stop.
  if (kind === 'clean-leg') return isIndex(id, 0, skill.legs.length)
  // What remains are the two awards for stops. They start at index 1 and need the stop to be
  // finalized.
  return isIndex(id, 1, skill.finalizedStations.length) && skill.finalizedStations[Number(id)]
}

function checkAwards(fun: BusFunState, runId: string): void {
  for (const [key, award] of Object.entries(fun.awarded)) {
    // An unknown kind finds no points and fails the check below, before isDeserved can take it for
    // a stop award.
    const points = lookUp(AWARD_POINTS, award?.kind)
    const prefix = `${runId}:${award?.kind}:`
    need(points && award.points === points && award.key === key && key.startsWith(prefix), '公交奖励记录无效')
    // The id is cut off by the length of the prefix, not split at colons, so an id containing a
    // colon stays whole.
    need(isDeserved(fun, award.kind, key.slice(prefix.length)), '公交奖励引用无效')
  }
  const awards = Object.values(fun.awarded)
  const times = (kind: string) => sumOf(awards, award => Number(award.kind === kind))
  const { excellentStops, smoothStops, onePassStops } = fun.skill
  // judgeStop raises both counts and proposes both awards together, so a missing or additional
  // award shows up as a difference here.
  need(
    times('excellent-stop') === excellentStops && times('smooth-stop') === smoothStops && onePassStops <= smoothStops,
    '公交表现与奖励记录不一致',
  )
}

export function checkFun(fun: BusFunState, run: BusRun): void {
  // The checks run from the outside in: versions and shapes first, then rules, then the state
  // measured against those rules. Moving a later check forward could make it read fields that
  // nobody has examined.
  need(isFirstVersion(fun) && all(fun, isFirstVersion, ['rules', 'plan']), '公交乐趣版本或计划无效')
  const { rules, plan, cursor, king, closedSummary: closed } = fun
  need(
    isCount(fun.feedbackSeq) &&
      isText(plan.id) &&
      oneOf(plan.scenario, scenarioIds) &&
      all(plan, isList, ['challenges', 'obstacles']) &&
      plan.challenges.length <= 2 &&
      isRecord(fun.awarded) &&
      isCount(cursor?.tick) &&
      all(cursor, isAmount, ['elapsedSec', 'nextYieldSec']),
    '公交乐趣版本或计划无效',
  )
  checkRules(rules)
  const { forecast } = plan
  // The forecast must name the same plan and scenario and hold exactly one vehicle, the run's own,
  // which cannot deliver more passengers than are planned.
  need(
    forecast?.planId === plan.id &&
      forecast.scenario === plan.scenario &&
      isCount(forecast.totalPlanned) &&
      isList(forecast.vehicles, 1) &&
      forecast.vehicles[0]?.vehicleId === run.vehicleId &&
      countUpTo(forecast.vehicles[0].deliverable, forecast.totalPlanned),
    '公交高光预报引用无效',
  )
  need(areChallenges(plan.challenges), '公交挑战无效')
  need(isKing(king, rules), '公交王者检查点无效')
  // This has to come before checkAwards, which reads the turns, challenges and finalized stops
  // without testing their shape.
  need(isSkill(fun, run), '公交驾驶表现检查点无效')
  for (const it of plan.obstacles) {
    // Only standing cars are accepted as obstacles, so one with any speed fails even if it is
    // marked as parked.
    const isParked = isRecord(it) && typeof it.id === 'string' && it.kind === 'car' && it.parked && it.v === 0
    need(
      isParked && all(it, isNumber, ['z', 'x']) && Math.abs(it.x) <= OUTER_LANE && all(it, isPositive, ['len', 'w']),
      '公交情境障碍无效',
    )
  }
  checkAwards(fun, run.runId)
  // A run without a summary passes. With one, the king must be exhausted, the phase in which
  // finish leaves him, and the summary must agree with the run on whether it was completed.
  need(
    !closed ||
      (isFirstVersion(closed) &&
        closed.runId === run.runId &&
        closed.complete === run.complete &&
        king.phase === 'exhausted'),
    '公交高光结算无效',
  )
}

export const inspectFun = (fun: BusFunState, run: BusRun): Finding => finding(() => checkFun(fun, run))
