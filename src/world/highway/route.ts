// The records of a highway run. Positions are metres of road, lengths segments of 5 m.

import type { Dispatch } from '../../map/road/records'
import type { RoadFrame } from '../frames'
import type { Intersection } from '../junction'

/** The service area of a run. */
export interface ServiceArea {
  /** id of its fork */
  goreId: number | null
  name: string
  zGore: number
  zPlaza0: number
  zPlaza1: number
  /** null until the driver has decided */
  taken: boolean | null
  /** the driver was reminded of it */
  warned?: boolean
  /** the main line from its start to the exit fork, the service area included */
  n: number
  /** the main line before the fork */
  kG: number
  /** the main line after the service area */
  n2: number
}

/** One highway trip. The order's owner fills the first fields and may keep more; the road writes where things are. */
export interface HighwayRoute {
  seed: number
  name: string
  /** destination on the exit signs */
  sign: string
  /** name of the exit toll station */
  tname: string
  /** where the entry fork should be */
  zGore: number
  /** where the link road back into the city should end */
  zGoal: number
  /** the main line may be as short or as long as a freight leg needs */
  freightDistance?: boolean
  /** the next approach street leads past the highway */
  giveUp?: boolean

  /** the fork just missed, until the road beyond it is laid */
  from?: Gore | null
  /** the first approach street */
  appLen?: number
  gOn?: Gore
  gOff?: Gore
  /** barriers of the toll plazas */
  zTollIn?: number
  zToll?: number
  /** start and end of the section speed control */
  zSec0?: number
  zSec1?: number
  sa?: ServiceArea | null
  /** end of the link road */
  zCity?: number
  /** missed entries and exits */
  miss?: number
}

export type GoreKind = 'on' | 'off' | 'sa'

/** A highway fork: the ramp leaves to the right. */
export interface Gore {
  id: number
  kind: GoreKind
  /** the last segment before the fork */
  i: number
  /** where the two branches begin */
  z: number
  /** "R" the ramp was taken, "S" it was passed by */
  dir: 'R' | 'S' | null
  rt: HighwayRoute
  seed: number
  /** oncoming width at the fork */
  ow: number
  GF: RoadFrame
  /** an entry with the long ramp */
  rampProfile?: 1
  /** an exit with the long ramp */
  wide?: 1
  /** on the map: what is laid for who passes it straight on */
  mq?: Dispatch
  /** an interchange: its id, and the metres of plain main line behind it */
  hub?: string
  hubStub?: number
  /** m after which a car on the straight branch is gone, for its drawing ends */
  ghostMax?: number
  /** m after which its ramp has led round and back across the road before it, at the same height */
  loop?: number
  /** the fork as a junction, for the oncoming cars that come down its straight branch */
  fit?: Intersection
}

/** "sas" stands for the straight road past a service area, "hw2" for the main line after it. */
export type HighwayPhase = 'app' | 'on' | 'hw' | 'sa' | 'sas' | 'hw2' | 'off'

/** What the next block lays. */
export interface HighwayPlan {
  k: HighwayPhase
  rt: HighwayRoute
}
