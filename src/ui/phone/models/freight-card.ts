import type { EnergyRow } from './bus-card'

/** What the phone of a truck shows; the run's own projection makes it. */
export interface FreightCard {
  kind: 'freight'
  phaseName: string
  /** on the way to the loading bay */
  pickup: boolean
  loading: boolean
  /** loads or unloads now */
  operating: boolean
  /** the cargo is aboard */
  loaded: boolean
  arriving: boolean
  completed?: boolean
  /** a run of several legs */
  king: { index: number; total: number } | null
  cargoName: string
  /** kg */
  weight: number
  vehicleId: string
  cargo: string
  /** units on each pallet */
  loadUnits: number
  /** percent */
  operationProgress: number
  operationLabel: string
  canOperate: boolean
  remainingLabel: string
  wholeRemainingLabel: string
  destination: string
  /** percent of the cargo that is whole */
  health: number
  /** being in time pays */
  urgent: boolean
  late: boolean
  timeLabel: string
  swayWarning: boolean
  fatigue: number
  fatigueTone: string
  tired: boolean
  fatigueLabel: string
  fatigueRecovering: boolean
  rest: 'nap' | 'rest' | null
  canNap: boolean
  energy?: string
  energyRow?: EnergyRow | null
}
