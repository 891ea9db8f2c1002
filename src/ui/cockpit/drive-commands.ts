import type { Game } from '../../shell/game'
import type { PassengerFlow } from '../phone/models/bus-platform'
import type { BusComboModel, BusMeterModel } from './overlay/king-meter'

export type HornSource = 'wheel-hub' | 'keyboard-h'

/** What only some drives let their driver do. */
export interface DriveCommands {
  /** a bus sounds its own */
  requestBusHorn?(request: { runId: string; source: HornSource }): void
  run?: { runId: string }
}

export interface FreightStatus {
  phase: 'pickup' | 'loading' | 'unloading' | 'transit' | 'completed'
  operationSeconds: number
  /** the load sways dangerously */
  swaying: boolean
  /** of the load, and of the driver: 0 to 100 */
  health: number
  fatigue: number
  cargo: string
}

/** What the screen shows of a drive that has it. */
export interface DriveReadings {
  freightStatus?(): FreightStatus
  /** how well a driver sees who gets tired */
  sight?(): 'clear' | 'asleep' | 'blurred'
  /** speed that a road trip may reach here; `open` where it is all the car can do */
  tripSpeed?(): { capKmh: number | null; open: boolean }
  /** who is in the door of a bus; null while it is closed */
  passengerFlow?(): PassengerFlow | null
  /** @param compact the screen is narrow */
  busMeter?(compact: boolean): { king: BusMeterModel; combo: BusComboModel; active: boolean }
}

/** The running drive, with whatever it knows of all this. */
export const driven = (game: Game): (NonNullable<Game['sim']> & DriveCommands & DriveReadings) | null => game.sim
