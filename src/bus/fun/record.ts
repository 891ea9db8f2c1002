// The game of skill that a run carries beside its service. It earns no money: clean driving charges the king.
import type { BusAward, BusEffect } from '../../sim/events'
import type { Obstacle } from '../../world/segments'
import type { CHALLENGE_KINDS, FunRules } from '../config'
import type { PlanForecast } from '../plan'
import type { DrivingRecord } from '../record'
import type { DoorPhase, EventKind } from '../service/record'
import type { BusPose } from '../service/result'

export type ChallengeKind = (typeof CHALLENGE_KINDS)[number]

export interface ChallengeDefinition {
  id: string
  kind: ChallengeKind
  target: number
  evaluateAt: 'station' | 'leg' | 'settlement'
}

export interface ChallengeView extends Omit<ChallengeDefinition, 'evaluateAt'> {
  progress: number
  done: boolean
}

export type ScenarioObstacle = Obstacle & { id: string }

export interface FunAward {
  /** run, kind and what it was for, joined with colons: each is given once */
  key: string
  kind: BusAward
  points: number
}

export type FunEffect = BusEffect

/** What was sampled on the last metres before a stop. */
export interface ApproachWindow {
  forwardM: number
  reverseM: number
  maxSpeed: number
  /** for which braking, and turning, have been beyond their limits without a break */
  brakeSec: number
  lateralSec: number
  bad: boolean
  /** the first thing that spoiled it */
  why?: EventKind | 'reverse'
  /** the last accelerations, m/s² */
  brakeSamples?: number[]
}

export interface BusSkillState {
  runId: string
  /** s of the run */
  nextSampleSec: number
  /** by the index of the stop */
  windows: Record<string, ApproachWindow>
  /** by the id of the turn; `lateralSec` is all the time beyond the limit */
  turns: Record<string, { entered: boolean; bad: boolean; done: boolean; lateralSec: number }>
  /** door and speed at the last sample */
  lastSampleZ: number
  lastSampleV?: number
  finalizedStations: boolean[]
  legs: { bad: boolean; loaded: boolean }[]
  challenges: Record<string, { progress: number; done: boolean }>
  /** excellent stops in a row */
  combo: number
  bestCombo: number
  /** three counts of the same stops */
  excellentStops: number
  smoothStops: number
  onePassStops: number
}

export interface BusKingState {
  phase: 'charging' | 'ready' | 'active' | 'exhausted'
  /** the charge */
  value: number
  remainingSec: number
  uses: number
}

export interface BusFunState {
  version: 1
  rules: FunRules
  plan: {
    version: 1
    id: string
    scenario: string
    /** for the run's own bus */
    forecast: PlanForecast
    obstacles: ScenarioObstacle[]
    challenges: ChallengeDefinition[]
  }
  skill: BusSkillState
  king: BusKingState
  awarded: Record<string, FunAward>
  /** how many reports the drive has made of it */
  feedbackSeq: number
  /** the last step, and the time of the run at which cars are next asked to make way */
  cursor: { tick: number; elapsedSec: number; nextYieldSec: number }
  closedSummary: BusFunSummary | null
}

/** The highlights of a receipt. */
export interface BusFunSummary extends DrivingRecord {
  version: 1
  runId: string
  routeId: string
  routeName: string
  routeVersion: number
  vehicleId: string
  complete: boolean
  planId: string
  scenario: string
  smoothStops: number
  kingUses: number
  peakHero?: boolean
  challenges: ChallengeView[]
  /** against the best complete run with this scenario and bus */
  records: { key: keyof DrivingRecord; previous: number; current: number; isNew: boolean }[]
}

/** One step of the drive, or an action between two steps with a `dt` of 0. Nothing keeps it: it may be filled anew. */
export interface FunFrame {
  /** one above the cursor's */
  tick: number
  dt: number
  /** after the step */
  elapsedSec: number
  previous: BusPose
  current: BusPose
  /** positions along the route of the door and of the body's ends */
  previousDoorZ: number
  doorZ: number
  previousFrontZ: number
  frontZ: number
  rearZ: number
  distanceM: number
  lateralAcc: number
  /** the next stop when the step began */
  stationIndex: number
  onboard: number
  capacity: number
  doorPhase: DoorPhase
  /** off the route, or past the terminal */
  offRoute: boolean
  /** the bus was put back, or freed */
  recovered: boolean
  completed: boolean
}
