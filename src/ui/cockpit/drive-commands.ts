import type { Game } from '../../shell/game'
import type { Blink } from '../../sim/events'
import type { BusComboModel, BusMeterModel } from './king-meter'

export type HornSource = 'wheel-hub' | 'keyboard-h'

/** What a drive lets its driver do. A control works as soon as the drive knows its command. */
export interface DriveCommands {
  /** @param flick a short signal, in place of one that latches */
  stalk?(side: Blink, flick?: boolean): void
  stalkKey?(side: -1 | 1): void
  /** s left of a short signal, 0 for a latched one; it doesn't run down while a finger holds the stalk */
  blinkFlash?: number
  blinkHold?: boolean

  setHi?(on?: boolean): void
  flash?(): void
  beam?(): 0 | 1 | 2
  honk?(): void
  /** a bus sounds its own */
  requestBusHorn?(request: { runId: string; source: HornSource }): void
  run?: { runId: string }

  /** takes the phone's main offer */
  primary?(): void
  reject?(): void
  chatAnswer?(choice: number): void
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
export interface DriveStatus {
  /** a passenger sits in the rain under an open roof */
  roofSoaking?(): boolean

  freightStatus?(): FreightStatus
  /** speed that a road trip may reach here; `open` where it is all the car can do */
  tripSpeed?(): { capKmh: number | null; open: boolean }
  /** @param compact the screen is narrow */
  busMeter?(compact: boolean): { king: BusMeterModel; combo: BusComboModel; active: boolean }
}

/** The running drive, with whatever it knows of all this. */
export const driven = (game: Game): (NonNullable<Game['sim']> & DriveCommands & DriveStatus) | null => game.sim
