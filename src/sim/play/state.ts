// What the play around good driving remembers beyond the player's running success, which the screens show.
import type { Intersection } from '../../world/junction'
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

export const newPlayState = (): PlayState => ({ raceIn: 0, racer: null, roadMoves: 0 })
