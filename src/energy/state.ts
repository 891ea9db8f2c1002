// What a drive has found out about fuel and charge. The tank itself is `sim.energy`, which is saved.
import type { MapNavigation } from '../map/loaded'
import type { Sim } from '../sim/sim'
import type { RoadRect } from '../world/stations/station'
import type { World } from '../world/world'
import type { Interrupted, StationGoal } from './on-map'
import type { NearStations } from './stations'
import type { RefuelOption } from './view'

export interface EnergyState {
  /** the list of stations lies on the phone */
  isListOpen: boolean
  /** the last search for stations, when it was made (s), and how far ahead it looked (m) */
  near: NearStations | null
  nearT: number
  look: number
  /** the road for the last search may not be laid so far yet */
  isLaying: boolean
  /** what can be chosen in the session with this number */
  options: { seq: number; list: RefuelOption[] } | null
  /** the road for which all this holds */
  world: World | null
  roadVersion: number
  /** on the map: the station driven to, the navigation that it interrupted, and the one that is to go on */
  goal: StationGoal | null
  interrupted: MapNavigation | null
  resumes: Interrupted | null
}

/** The operations of this folder: they alone may write `sim.energyState`, and these fields of the drive. */
export type EnergyRoom = ThisType<Sim & { energyState: EnergyState; energyZone: (RoadRect & { col: string }) | null }>

export const newEnergyState = (): EnergyState => ({
  isListOpen: false,
  near: null,
  nearT: 0,
  look: 6000,
  isLaying: false,
  options: null,
  world: null,
  roadVersion: 0,
  goal: null,
  interrupted: null,
  resumes: null,
})
