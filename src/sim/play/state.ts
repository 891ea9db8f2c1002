// What the play around good driving remembers beyond the player's running success, which the screens show.
import type { Random } from '../../core/random'
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'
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
  /** s to the next look for a street race */
  raceIn: number
  racer: Racer | null
  /** style moves in this visit to the street */
  roadMoves: number
}

/** The operations of this folder: they alone may write `sim.playState`. */
export type PlayRoom = ThisType<Sim & { playState: PlayState }>

export const newPlayState = (chance: Random): PlayState => ({ raceIn: 20 + chance() * 20, racer: null, roadMoves: 0 })
