// What the play around good driving remembers. The top mode and the race that run now are known to the whole drive:
// `sim.king`, `sim.race`.
import type { Random } from '../../core/random'
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'
import type { KingMode } from '../state'
import type { TrafficCar } from '../traffic/car'

export interface StreetRace {
  car: TrafficCar
  it: Intersection
  state: 'wait' | 'go' | 'done'
  /** m, road position of the finish */
  finish: number
  /** s in this state */
  t: number
}

/** The racer on its way to a red light. */
export interface Racer {
  car: TrafficCar
  it: Intersection
  t: number
  red?: boolean
}

export interface PlayState {
  /** style moves in a row, and points towards the top mode */
  streak: number
  kingPts: number
  /** s to the next look for a street race */
  raceIn: number
  racer: Racer | null
  /** the street whose visit is counted, and style moves in it */
  road: string
  roadMoves: number
}

/** The operations of this folder: they alone may write `sim.playState`, and these fields of the drive. */
export type PlayRoom = ThisType<Sim & { playState: PlayState; king: KingMode | null; race: StreetRace | null }>

/** @param kingPts with which the drive begins */
export const newPlayState = (chance: Random, road: string, kingPts = 0): PlayState => ({
  streak: 0,
  kingPts,
  raceIn: 20 + chance() * 20,
  racer: null,
  road,
  roadMoves: 0,
})
