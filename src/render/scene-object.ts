// What the renderer reads of a drive. Any simulation is one, and so are the scenes behind screens and on posters: whatever
// is optional here may be missing, and what would show it then stays away.
import type { Sim } from '../sim/sim'
import type { GoreKind } from '../world/highway/route'
import type { Direction, Intersection } from '../world/junction'
import type { World } from '../world/world'

type Needed = 'p' | 't' | 'playerPose' | 'bump' | 'cars' | 'hour'

type Offered =
  | 'body'
  | 'rumble'
  | 'shake'
  | 'roll'
  | 'drift'
  | 'demo'
  | 'gloom'
  | 'storm'
  | 'wet'
  | 'snow'
  | 'snowCover'
  | 'flashT'
  | 'king'
  | 'race'
  | 'junction'
  | 'marker'
  | 'zone'
  | 'energyZone'
  | 'toll'

export interface SceneObject extends Pick<Sim, Needed>, Partial<Pick<Sim, Offered>> {
  world: World
  /** headlights: 0 off, 1 dipped, 2 high */
  beam?(): 0 | 1 | 2
  /** the next turn that navigation asks for; `junctionOnly` leaves bends of a bus route out */
  nextTurn?(junctionOnly?: boolean): NextTurn | null
  /** the road to the destination, as far as it can be told */
  navTarget?(): RoutePreview | null
}

export interface NextTurn {
  dir: Direction
  /** a ramp has only the frame and the position of its fork */
  it: Intersection
  /** m */
  d: number
  /** of a bus route, from `start` to `end` */
  bus?: boolean
  start?: number
  end?: number
  /** onto or off a highway */
  ramp?: GoreKind
  /** after the car that is followed */
  chase?: boolean
}

export interface RoutePreview {
  /** where to turn before the destination, and its road position after each turn */
  turns: Intersection[]
  zs: number[]
}
