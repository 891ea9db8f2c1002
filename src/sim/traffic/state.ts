// What the traffic remembers from one car to the next, and from one step to the next. None of it is saved.
import type { Sim } from '../sim'
import type { TrafficCar } from './car'
import { KeptList } from './kept-list'
import { LeaderIndex } from './leader-index'
import { type Crosser, newCrosser } from './world-ahead'

export interface TrafficState {
  /** stands for the player where a car looks for the one ahead */
  player: { z: number; len: number }
  /** of the last such look: the speed of the car ahead, and whether it is the player */
  aheadV: number
  isPlayerAhead: boolean
  /** the speed of the last one found off the road, and before a cross-street car */
  strangerV: number
  crossV: number
  leaders: LeaderIndex
  /** the player is so slow that he blocks every lane he covers */
  isPlayerSlow: boolean
  /** s for which a car has stood behind the player, and has been locked with him */
  stoodFor: WeakMap<TrafficCar, number>
  lockedFor: WeakMap<TrafficCar, number>
  /** who drives across the road now, for those who drive along it */
  crossing: KeptList<Crosser>
  /** s for which a new street is still filled with oncoming cars, and from where */
  fillT: number
  fillZ: number
}

/** The operations of this folder: they alone may write `sim.trafficState`. */
export type TrafficRoom = ThisType<Sim & { trafficState: TrafficState }>

/** @param length m, of the player's vehicle */
export const newTrafficState = (length: number): TrafficState => ({
  player: { z: 0, len: length },
  aheadV: 0,
  isPlayerAhead: false,
  strangerV: 0,
  crossV: 0,
  leaders: new LeaderIndex(),
  isPlayerSlow: false,
  stoodFor: new WeakMap(),
  lockedFor: new WeakMap(),
  crossing: new KeptList(newCrosser),
  fillT: 0,
  fillZ: 0,
})
