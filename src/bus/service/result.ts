// What the service tells whoever drives it: it makes no sound, shows nothing and saves nothing by itself.

import type { RouteProfile } from '../manifest'
import type { Ticket } from './demand'
import type { DockingIssue, EventKind, FinalPhase, ServiceRecord } from './record'

/** The middle of the rear axle, in road coordinates. */
export interface BusPose {
  z: number
  x: number
  psi: number
  v: number
}

/** One step of the drive. */
export interface Motion {
  previous: BusPose
  current: BusPose
  /** m driven */
  distance: number
  /** m/s², along the way and across it */
  acc?: number
  alat?: number
  teleported?: boolean
  /** the drive judges that the bus has left the route */
  offRoute?: boolean
}

export type ServiceEventName =
  | 'doors-opening'
  | 'poor-stop'
  | 'doors-opened'
  | 'alight'
  | 'board'
  | 'capacity'
  | 'ready-to-close'
  | 'doors-closing'
  | 'doors-closed'
  | 'passedEmpty'
  | 'passedFull'
  | 'missed-stop'
  | 'off-route'
  | 'terminal-overshot'
  | EventKind

/** A record is an event of the drive as it stands. */
export type ServiceEvent =
  | ServiceEventName
  | { type: 'bus-board'; a: { id: string; profile: RouteProfile; ticket: Ticket; fareMinor: number } }
  | { type: 'toast'; a: string; b: 'info' }

/** What the service has decided, for the game of skill. */
export type ServiceFact = { key: string; atSec: number } & (
  | { kind: 'station-finalized'; index: number; phase: FinalPhase; excellent: boolean; dockingIssue: DockingIssue }
  | { kind: 'quality-recorded'; eventId: string; eventKind: EventKind; severity: number; scoreLoss: number }
  | { kind: 'off-route' }
  | { kind: 'leg-covered'; index: number }
)

export interface ServiceResult {
  ok: boolean
  /** why not */
  reason?: string
  /** the run must be saved now */
  checkpoint: boolean
  /** pedals, wheel and gear lever are let go */
  clearInput: boolean
  /** the doors closed at the terminal just now */
  completed: boolean
  /** the bus may not move off */
  locked: boolean
  events: ServiceEvent[]
  facts: ServiceFact[]
}

export const isActive = (run: ServiceRecord): boolean => !run.complete && run.phase !== 'finished'

export const isInterrupted = (run: ServiceRecord): boolean => run.offRoute || run.terminalOvershot

/** So every run begins with the service of its first stop. */
export const isLocked = (run: ServiceRecord): boolean =>
  !isActive(run) || isInterrupted(run) || run.door.phase !== 'closed' || run.nextStopIndex === 0

export const newResult = (run: ServiceRecord, fields?: Partial<ServiceResult>): ServiceResult => ({
  ok: true,
  checkpoint: false,
  clearInput: false,
  completed: false,
  locked: isLocked(run),
  events: [],
  facts: [],
  ...fields,
})

export const refused = (run: ServiceRecord, reason: string): ServiceResult => newResult(run, { ok: false, reason })

/** Something happened that must not be lost. */
export function report(result: ServiceResult, ...events: ServiceEvent[]): void {
  result.checkpoint = true
  result.events.push(...events)
}
