// Books the awards that the driving deserves, charges the king with them, and judges the horn that calls him.
import { clamp } from '../../core/math'
import { clone } from '../../core/plain-data'
import { BUS_CONFIG } from '../config'
import { onboardCount, sumOf } from '../passengers'
import { type BusPlan, forecast, selectChallenges } from '../plan'
import type { BusRun } from '../record'
import type { ServiceFact } from '../service/result'
import * as king from './king'
import type { BusFunState, BusFunSummary, ChallengeView, FunAward, FunEffect, FunFrame } from './record'
import { advance, createSkill, finalAwards } from './skill'

/** A hero of the rush hour delivers this share of all riders, or of those whom his bus can take. */
const HERO = { ofPlanned: 0.8, ofDeliverable: 0.9 }

export function createFun(run: BusRun, plan: BusPlan): BusFunState {
  const { vehicle } = run.cfgSnapshot
  const rules = clone(BUS_CONFIG.fun)
  const challenges = selectChallenges(plan, vehicle)
  const { planId: id, scenario } = plan
  return {
    version: 1,
    rules,
    plan: {
      version: 1,
      id,
      scenario,
      forecast: forecast(plan, [vehicle]),
      obstacles: clone(plan.obstacles),
      challenges,
    },
    skill: createSkill(run, challenges, rules.sampleSec),
    king: king.create(),
    awarded: {},
    feedbackSeq: 0,
    cursor: { tick: 0, elapsedSec: 0, nextYieldSec: 0 },
    closedSummary: null,
  }
}

export interface FunStep {
  checkpoint: boolean
  effects: readonly FunEffect[]
  /** those that were new */
  awards: readonly FunAward[]
}

const QUIET: FunStep = Object.freeze({ checkpoint: false, effects: [], awards: [] })

/** The fuller the bus, the more a point charges. */
function accept(fun: BusFunState, proposed: readonly FunAward[], load: number): Omit<FunStep, 'checkpoint'> {
  if (!proposed.length) return QUIET
  const { chargeMultiplier = 2, minimumLoadRatio = 0.5 } = fun.rules
  const rate = Math.max(minimumLoadRatio, clamp(load || 0, 0, 1))
  const before = fun.king.value
  const awards: FunAward[] = []
  const effects: FunEffect[] = []
  for (const award of proposed) {
    if (fun.awarded[award.key]) continue
    fun.awarded[award.key] = { ...award }
    awards.push(award)
    effects.push(...king.award(fun.king, award.points * chargeMultiplier * rate, fun.rules))
  }
  if (awards.length) effects.push({ kind: 'awards', awards, chargedPoints: fun.king.value - before })
  return { effects, awards }
}

/** Filled anew in every step. */
const proposed: FunAward[] = []

/** After every step of the service, and after every action that gave facts. */
export function stepFun(run: BusRun, frame: FunFrame, facts: readonly ServiceFact[]): FunStep {
  const { fun } = run
  if (!fun || fun.closedSummary || frame.tick <= fun.cursor.tick) return QUIET
  const { combo } = fun.skill
  proposed.length = 0
  const isGrave = advance(fun, run, frame, facts, proposed)
  const { effects: charged, awards } = accept(fun, proposed, frame.onboard / frame.capacity)
  const reigned = king.tick(fun.king, frame.dt, isGrave ? 'quality' : null, fun.rules)
  fun.cursor.tick = frame.tick
  fun.cursor.elapsedSec = frame.elapsedSec
  const hasChanged = awards.length > 0 || fun.skill.combo !== combo
  if (!hasChanged && !reigned.length && !frame.completed) return QUIET
  // At the terminal there is nothing left to announce.
  const effects = frame.completed ? king.finish(fun.king) : [...charged, ...reigned]
  return { checkpoint: hasChanged || effects.length > 0, effects, awards }
}

export interface HornCommand {
  runId: string
  source: string
}

/** The drive at the moment of the horn. */
export interface HornContext {
  runId: string
  gear: string
  speedMps: number
  limitMps: number
  doorsClosed: boolean
  /** over, ending or interrupted */
  ended: boolean
}

/** The cars ahead that could make way, the nearest first, and the request to one of them. */
export interface YieldPort<Attempt> {
  peek(): readonly Attempt[]
  commit(attempt: Attempt): boolean
}

type HornRefusal = 'STALE_RUN' | 'RUN_ENDED' | 'LIMIT_REACHED' | 'NOT_READY' | 'DOOR_OPEN' | 'REVERSE' | 'TOO_FAST'

export interface HornResult {
  outcome: 'activated' | 'ordinary'
  reason?: HornRefusal | 'NO_SAFE_TARGET'
  checkpoint: boolean
  effects: readonly FunEffect[]
}

function hornRefusal(fun: BusFunState, { runId, source }: HornCommand, now: HornContext): HornRefusal | null {
  if (runId !== now.runId) return 'STALE_RUN'
  if (now.ended || fun.closedSummary) return 'RUN_ENDED'
  if (fun.king.uses >= fun.rules.maxUses) return 'LIMIT_REACHED'
  if (fun.king.phase !== 'ready') return 'NOT_READY'
  if (!now.doorsClosed) return 'DOOR_OPEN'
  if (now.gear !== 'D') return 'REVERSE'
  if (now.speedMps > now.limitMps + 1e-6) return 'TOO_FAST'
  return source === 'wheel-hub' || source === 'keyboard-h' ? null : 'NOT_READY'
}

/** The king comes only when a car really makes way; else he stays ready. */
export function horn<Attempt>(
  fun: BusFunState,
  command: HornCommand,
  now: HornContext,
  cars: YieldPort<Attempt>,
): HornResult {
  const reason = hornRefusal(fun, command, now) ?? (cars.peek().some(it => cars.commit(it)) ? null : 'NO_SAFE_TARGET')
  if (reason) return { outcome: 'ordinary', reason, checkpoint: false, effects: [] }
  return { outcome: 'activated', checkpoint: true, effects: king.activate(fun.king, fun.rules) }
}

const challengeViews = ({ plan, skill }: BusFunState): ChallengeView[] =>
  plan.challenges.map(({ id, kind, target }) => ({ id, kind, target, ...skill.challenges[id] }))

export function funView({ fun }: Pick<BusRun, 'fun'>) {
  if (!fun) return null
  const { phase, value, remainingSec } = fun.king
  return {
    ...fun.king,
    /** of the charge, or of his time */
    percent: phase === 'active' ? (remainingSec / fun.rules.durationSec) * 100 : value,
    combo: fun.skill.combo,
    scenario: fun.plan.scenario,
    challenges: challengeViews(fun),
  }
}
export type FunView = NonNullable<ReturnType<typeof funView>>

function highlights(fun: BusFunState, run: BusRun, complete: boolean): BusFunSummary {
  const { runId, routeId, routeVersion, vehicleId } = run
  const { excellentStops, smoothStops, bestCombo } = fun.skill
  const { totalPlanned, vehicles } = fun.plan.forecast
  const delivered = sumOf(run.cohorts, cohort => cohort.deliveredOnTime)
  const heroic = Math.floor(Math.min(HERO.ofPlanned * totalPlanned, HERO.ofDeliverable * vehicles[0].deliverable))
  return {
    version: 1,
    runId,
    routeId,
    routeName: run.routeSnapshot.name,
    routeVersion,
    vehicleId,
    complete,
    planId: fun.plan.id,
    scenario: fun.plan.scenario,
    excellentStops,
    smoothStops,
    bestCombo,
    kingUses: fun.king.uses,
    delivered,
    peakHero: complete && run.kind === 'peak' && totalPlanned > 0 && delivered >= heroic,
    challenges: challengeViews(fun),
    records: [],
  }
}

/** Closes the record for good, and returns a copy of its highlights. */
export function finalizeFun(fun: BusFunState, run: BusRun, complete: boolean): BusFunSummary {
  if (!fun.closedSummary) {
    accept(fun, finalAwards(fun, run, complete), onboardCount(run) / run.cfgSnapshot.vehicle.capacity)
    king.finish(fun.king)
    fun.closedSummary = highlights(fun, run, complete)
  }
  if (fun.closedSummary.complete !== complete) throw new Error('公交表现结算类型不一致')
  return clone(fun.closedSummary)
}
