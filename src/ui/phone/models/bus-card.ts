// What the phone of a bus shows; the bus's own projection makes it.
import type { PassengerFlow } from './bus-platform'
import type { ShownDistance } from './strip-line'

export interface BusStopCard {
  kind: 'bus'
  /** off the route, or past the terminus */
  interrupted: boolean
  recoverReason: string
  recoverLabel: string
  canRecover: boolean
  complete: boolean
  /** the doors are not closed */
  open: boolean
  atStop: boolean
  approaching: boolean
  stopNo: number
  totalStops: number
  stopName: string
  distance: ShownDistance
  doorPhase: PassengerFlow['phase']
  doorLabel: string
  alightDone: number
  alightTotal: number
  boardDone: number
  boardTotal: number
  /** "40%" */
  alightProgress: string
  boardProgress: string
  load: string
  /** at the stop ahead */
  alightCount: number
  waiting: number
  onboardCount: number
  capacity: number
  serviceScore: number
  /** from which a run is a good one, while it still can be */
  goodRunScore: number
  goodRunPossible: boolean
  /** the stops after this one */
  stations: { name: string; index: number }[]
  canPass: boolean
  passReason: string
  /** what is missing before the doors may open */
  arrivalHint: string
  dockingWarning: boolean
  review: string
  excellent: boolean
  flow: PassengerFlow
  energyRow: EnergyRow | null
  onePass: OnePassTask | null
  visit?: BusVisit | null
  door?: BusDoor
  passengerChat?: { id: string; text: string } | null
}

/** The door switch beside the pedals. */
export interface BusDoor {
  label: string
  phase: string
  enabled: boolean
  stateLabel: string
  reason: string
  open: boolean
}

/** Fuel or charge in one line, with what can be done about it. */
export interface EnergyRow {
  text: string
  action?: string
  label?: string
  cancelAction?: string
  cancelLabel?: string
  /** The tank runs low: however long the card is, its button stays in sight. */
  low?: boolean
}

/** A photo at a scenic stop. */
export interface BusVisit {
  label: string
  done: boolean
}

/** Three excellent stops in one run. */
export interface OnePassTask {
  runId: string
  progress: number
  target: number
  done: boolean
  state: 'hidden' | 'approach' | 'adjust' | 'ready' | 'missed' | 'complete'
}

/** What a passenger pays at the door; 0.1 yuan. */
export interface BoardingIncome {
  id: string
  profile: string
  ticket: string
  fareMinor: number
}
