import type { Save } from './save/record'
import type { Saves } from './saves'
import type { Transactions } from './transactions'

/** The screen that owns the frame. */
export type Mode =
  | 'garage'
  | 'drive'
  | 'summary'
  | 'delivery-sample'
  | 'bus-depot'
  | 'bus-receipt'
  | 'freight-board'
  | 'freight-receipt'
  | 'trip-start'
  | 'trip-receipt'

/** What the shell asks of a running drive, whatever its career. */
export interface Drive {
  /** writes the resume checkpoint into the live shift */
  snapshot?(): void
}

/** The controllers of the game and the five fields they share. Controllers add themselves here by name. */
export interface Game {
  /** the live save: replaced whole by a load, a reset and a confirmed transaction, so read it at each use */
  data: Save
  /** null outside a drive */
  sim: Drive | null
  /** drives by itself behind the home screen */
  demo: Drive | null
  mode: Mode
  paused: boolean

  saves: Saves
  transactions: Transactions
}
