// What traffic cars did at the last junction, for whoever judges an accident. No stored record of a car holds it.
import type { Direction } from '../../world/junction'

/** A way through it, from where it began. */
export interface CarTurn {
  fromX: number
  fromZ: number
  /** heading as the judge takes it: π less the road's */
  fromYaw: number
  /** m, the lane's middle, and the directions that it allowed, as letters */
  lane: number
  allowed: string
  dir: Direction
  /** m of road: the stop line, and the end of the corner */
  start: number
  end: number
}

/** Written when a car commits to a turn; a ghost takes over its car's. */
export const carTurns = new WeakMap<object, CarTurn>()
/** Ghosts that drive straight on through their junction. */
export const straightGhosts = new WeakSet<object>()
