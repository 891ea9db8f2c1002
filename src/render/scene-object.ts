// What the renderer reads of a drive. Any simulation is one, and so are the scenes behind screens and on posters: whatever
// is optional here may be missing, and what would show it then stays away.
import type { Sim } from '../sim/sim'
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
}
