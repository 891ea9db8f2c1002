// The stop service as it stands in a run. Nothing of it lives only in memory. Positions are those of the front door.
import { clone } from '../../core/plain-data'
import { BUS_CONFIG, vehicle } from '../config'
import type { BusStop } from '../manifest'
import type { BusRun, RunHead, RunRules } from '../record'
import { buildDemandPlan, type DemandPlan, type PlannedCohort } from './demand'

export type OpenPhase = 'doorsOpening' | 'alighting' | 'boarding' | 'seating' | 'readyToClose' | 'doorsClosing'
export type DoorPhase = 'closed' | OpenPhase
export type FinalPhase = 'departed' | 'missed' | 'passedEmpty' | 'passedFull'
export type DockingIssue = '' | 'close' | 'far'
export type EventKind = 'brake' | 'turn' | 'scrape' | 'crash' | 'red' | 'recovery'
export type EventCounts = Record<EventKind, number>

/** The bus was full, did not stop, or never came. */
export type LeftReason = 'capacity' | 'missedStop' | 'runEnded'

/** All passengers with the same way and ticket. */
export interface BusCohort extends PlannedCohort {
  cohortId: string
  boarded: number
  deliveredOnTime: number
  /** got off at a later stop, and paid nothing */
  deliveredLate: number
  leftBehind: number
  /** were aboard when the run was ended early */
  interruptedOnboard: number
  fareRecognizedMinor: number
  leftReasons: Record<LeftReason, number>
}

export interface BusStation extends BusStop {
  /** while the doors serve it, theirs */
  phase: 'approach' | OpenPhase | FinalPhase
  /** each waiting passenger's cohort; those before `boardCursor` have boarded or were left behind */
  queue: number[]
  boardCursor: number
  boarded: number
  deliveredOnTime: number
  deliveredLate: number
  leftReasons: Record<LeftReason, number>
  finalized: boolean
  /** served, or rightly passed */
  legal: boolean
  /** as it was judged when the doors opened */
  excellent: boolean
  dockingIssue?: DockingIssue
  score: number
  /** the time that doors and passengers took; and that with the driver's wait, which older runs don't know */
  serviceSeconds: number
  dwellSeconds?: number
}

/** It keeps the queue and counts of its last opening. */
export interface BusDoor {
  phase: DoorPhase
  stationIndex: number
  /** s spent on the present movement or passenger */
  timer: number
  /** s until the first passenger moves */
  baseRemaining: number
  alightQueue: number[]
  alightCursor: number
  /** the stop's `boarded` at the opening, and how many will get on */
  boardStarted: number
  boardPlanned: number
  /** on all times of this opening */
  factor: number
}

export interface DrivingEventRecord {
  kind: EventKind
  /** only a worse one replaces it */
  severity: number
  penalty: number
  fine: number
  repair: number
  /** s of the run */
  at: number
}

export interface ServiceStats {
  fareMinor: number
  finesMinor: number
  repairMinor: number
  smoothPenalty: number
  excellentStops: number
  missedStops: number
  /** the last numbers given to a hard brake or turn, and to a return to the route */
  eventSeq: number
  recoverySeq: number
  events: EventCounts
  /** by a key of the contact, junction or manoeuvre: none is charged twice */
  eventRecords: Record<string, DrivingEventRecord>
  lastBrakeRecord?: string | null
  /** the drive writes these three; `boostKm` is what high speed costs on top */
  km: number
  snowMeters?: number
  boostKm?: number
}

/** Watches for a hard brake, or a hard turn. */
export interface Detector {
  /** s for which it has been hard */
  held: number
  /** it was counted, and has not ended */
  active: boolean
  cooldown: number
}

export interface ServiceRecord {
  serviceVersion: 1
  phase: 'driving' | 'offRoute' | 'terminalOvershot' | 'completed' | 'finished'
  /** the doors have closed at the terminal */
  complete: boolean
  offRoute: boolean
  terminalOvershot: boolean
  elapsedSeconds: number
  /** for which the bus has stood */
  stableSeconds: number
  cohorts: BusCohort[]
  stations: BusStation[]
  /** the first stop that is not settled */
  nextStopIndex: number
  door: BusDoor
  /** by leg: whether it was served, and what was driven of it, in order and never touching */
  serviceLegs: boolean[]
  legTravel: { ranges: [from: number, to: number][] }[]
  /** the furthest that the bus really drove, and where it was at the last step */
  lastValidRouteZ: number
  lastMotionDoorZ?: number
  stats: ServiceStats
  /** `collisionSuppression`: s for which braking is not judged */
  motionQuality: { brake: Detector; turn: Detector; collisionSuppression: number }
}

export const UNKNOWN_SERVICE = '无法识别公交服务存档版本'

/** A run of an older game lacks some rules: it gets those of line 101, the only one there was. */
function completeSnapshots(run: RunHead): void {
  const { doors, quality, destinationWeights, fareMinor, recoverySeconds, kinds, route } = BUS_CONFIG
  const { redFineMinor, scrapeRepairMinor, crashRepairMinor, initialMembers } = BUS_CONFIG
  const frozen: Partial<RunRules> & { cycleMembers?: number } = run.cfgSnapshot ?? {}
  const usual = {
    ...{ doors, quality, destinationWeights, fareMinor, recoverySeconds },
    ...{ redFineMinor, scrapeRepairMinor, crashRepairMinor },
    vehicle: vehicle(run.vehicleId ?? 'bus_short'),
    kindConfig: kinds[run.kind ?? 'peak'],
    activeMembers: frozen.cycleMembers ?? initialMembers,
  }
  const missing = Object.entries(usual).filter(([rule]) => !(rule in frozen))
  run.cfgSnapshot = Object.assign(frozen as RunRules, clone(Object.fromEntries(missing)))
  run.routeSnapshot ??= clone(route)
}

/** Older runs stored a bare seed, or nothing. */
function demandCursor(run: RunHead & { seq?: number }): { seed: number; state: number } {
  const stored: { seed: number; state?: number } | number =
    run.seeds?.demand ?? run.demandSeed ?? (run.seq ?? 1) * 2654435761 + run.routeSnapshot.seed
  const { seed, state = seed | 0 } = typeof stored === 'number' ? { seed: stored, state: undefined } : stored
  return { seed, state }
}

const nobodyLeft = (): Record<LeftReason, number> => ({ capacity: 0, missedStop: 0, runEnded: 0 })
const atRest = (): Detector => ({ held: 0, active: false, cooldown: 0 })

function freshRecord({ runId, routeSnapshot: { stops } }: RunHead, plan: DemandPlan): ServiceRecord {
  const nobody = { boarded: 0, deliveredOnTime: 0, deliveredLate: 0 }
  return {
    serviceVersion: 1,
    phase: 'driving',
    complete: false,
    offRoute: false,
    terminalOvershot: false,
    elapsedSeconds: 0,
    stableSeconds: 0,
    cohorts: plan.cohorts.map((cohort, index) => ({
      cohortId: `${runId}/${cohort.origin}/${index}`,
      ...cohort,
      ...nobody,
      leftBehind: 0,
      interruptedOnboard: 0,
      fareRecognizedMinor: 0,
      leftReasons: nobodyLeft(),
    })),
    stations: stops.map(({ name, z, edgeU }, index) => ({
      ...{ index, name, z, edgeU },
      phase: 'approach',
      queue: [...plan.queues[index]],
      boardCursor: 0,
      ...nobody,
      leftReasons: nobodyLeft(),
      finalized: false,
      legal: false,
      excellent: false,
      dockingIssue: '',
      score: 0,
      serviceSeconds: 0,
      dwellSeconds: 0,
    })),
    nextStopIndex: 0,
    door: {
      phase: 'closed',
      stationIndex: 0,
      timer: 0,
      baseRemaining: 0,
      alightQueue: [],
      alightCursor: 0,
      boardStarted: 0,
      boardPlanned: 0,
      factor: 1,
    },
    serviceLegs: stops.slice(1).map(() => false),
    legTravel: stops.slice(1).map(() => ({ ranges: [] })),
    lastValidRouteZ: stops[0].z,
    stats: {
      fareMinor: 0,
      finesMinor: 0,
      repairMinor: 0,
      smoothPenalty: 0,
      km: 0,
      excellentStops: 0,
      missedStops: 0,
      eventSeq: 0,
      recoverySeq: 0,
      events: { brake: 0, turn: 0, scrape: 0, crash: 0, red: 0, recovery: 0 },
      eventRecords: {},
    },
    motionQuality: { brake: atRest(), turn: atRest(), collisionSuppression: 0 },
  }
}

/**
 * Gives a run its passengers and stops, once.
 * @param prepared the passengers of the run's plan; without one they are drawn now
 */
export function initService(run: RunHead & Partial<BusRun>, prepared?: DemandPlan): BusRun {
  if (run.serviceVersion === 1) return run as BusRun
  if (run.serviceVersion !== undefined || run.cohorts || run.stations) throw new Error(UNKNOWN_SERVICE)
  completeSnapshots(run)
  const route = run.routeSnapshot
  if (!(route.stops?.length >= 2)) throw new Error('公交线路至少需要两站')
  const { seed, state } = demandCursor(run)
  const plan = prepared ?? buildDemandPlan({ ...run.cfgSnapshot, route, seed, initialState: state })
  run.seeds = { ...run.seeds, demand: { seed, state: plan.demandStateAfter } }
  const record = freshRecord(run, plan)
  const { events, eventRecords } = record.stats
  record.stats = { ...record.stats, ...run.stats, events, eventRecords }
  if (route.profile) run.experience = { version: 1, visits: [], encounters: [] }
  return Object.assign(run, record) as BusRun
}
