// What the renderer reads of a drive. Any simulation is one, and so are the scenes behind screens and on posters: whatever
// is optional here may be missing, and what would show it then stays away.
import type { Sim } from '../sim/sim'
import type { WorldPose } from '../sim/state'
import type { TrafficCar } from '../sim/traffic/car'
import type { GoreKind } from '../world/highway/route'
import type { Direction, Intersection } from '../world/junction'
import type { EnergyStation, RoadRect, StationBay } from '../world/stations/station'
import type { World } from '../world/world'

type Needed = 'p' | 't' | 'playerPose' | 'bump' | 'cars' | 'hour'

type Offered =
  | 'car'
  | 'body'
  | 'rumble'
  | 'shake'
  | 'roll'
  | 'drift'
  | 'demo'
  | 'weatherState'
  | 'flashT'
  | 'king'
  | 'onc'
  | 'ghosts'
  | 'order'
  | 'hz'
  | 'race'
  | 'junction'
  | 'marker'
  | 'zone'
  | 'energyZone'
  | 'toll'
  | 'shift'
  | 'dangerZone'
  | 'amb'
  | 'ebike'
  | 'rage'

export interface SceneObject extends Pick<Sim, Needed>, Partial<Pick<Sim, Offered>> {
  world: World
  /** nobody walks the streets */
  walkersOff?: boolean
  /** the driver sits inside a tunnel */
  sheltered?(): boolean
  /** headlights: 0 off, 1 dipped, 2 high */
  beam?(): 0 | 1 | 2
  /** the next turn that navigation asks for; `junctionOnly` leaves bends of a bus route out */
  nextTurn?(junctionOnly?: boolean): NextTurn | null
  /** the road to the destination, as far as it can be told */
  navTarget?(): RoutePreview | null
  /** the entry lane nearest to the car from which `dir` is allowed, m from the centre line */
  turnGuideLane?(it: Intersection, dir: Direction): number | null
  /** the first turn of the navigation that is still to be taken before road position `z` */
  turnBefore?(z: number): Intersection | null
  /** where the stop marker stands as navigation will lead there */
  pinPos?(out: PinPlace, farthest: number): PinPlace | null
  /** the car of the same lane less than `d` metres ahead */
  aheadCar?(d: number): TrafficCar | null

  /** a bus: where it has to stop next */
  dockingView?(): DockView | null
  /** its run, and how many are still to board at a stop */
  run?: { runId: string; stations: readonly { boardCursor: number }[] } | null
  busWaitingCount?(index: number): number

  /** a truck, and how far its load presses the seat down, m */
  freight?: boolean
  cargoCameraOffset?(): number

  energy?: EnergyState | null
  energyNearInfo?(anew: boolean): { here: EnergyStation | null; ahead: StationNear[] }
  /** the bay of a station that serves this vehicle */
  energyBay?(station: EnergyStation): StationBay | null
}

export interface DockView {
  runId: string
  visible: boolean
  /** the bus stands where its doors may open, and in the best range */
  ready: boolean
  excellent: boolean
  /** the best range with the door's place in its middle, and the range in which the doors open */
  zone?: (RoadRect & { doorZ?: number; doorU?: number }) | null
  outer?: RoadRect | null
}

export interface PinPlace extends WorldPose {
  /** its road position; `pv`: on the road behind turns that are still to come */
  zr: number
  pv: boolean
}

interface EnergyState {
  /** id of the station that the driver navigates to */
  nav?: string | null
  /** out of use */
  offAt?: unknown
  /** being refuelled or charged */
  session?: unknown
  profile?: { kind: 'fuel' | 'ev' }
}

interface StationNear {
  id: string
  compatible: boolean
  /** null while its stretch of the map's road is not built */
  station: EnergyStation | null
}

export interface NextTurn {
  dir: Direction
  /** a ramp has only the frame and the position of its fork */
  it: Intersection
  /** m; a ramp has none */
  d?: number
  /** of a bus route, from `start` to `end` */
  bus?: boolean
  start?: number
  end?: number
  /** onto or off a highway */
  ramp?: GoreKind | 'hub'
  /** after the car that is followed */
  chase?: boolean
}

export interface RoutePreview {
  /** where to turn before the destination, and its road position after each turn */
  turns: Intersection[]
  zs: number[]
}
