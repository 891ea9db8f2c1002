import type { RoadRandom } from '../../core/random'
import type { District } from '../../world/constants'
import type { RoadFrame } from '../../world/frames'
import { stubWorld } from '../../world/junction-scene'
import { World } from '../../world/world'

/** A street's district drifts at low draws of the road's stream: with this one it stays what the map says. */
const noDrift: RoadRandom = Object.assign(() => 0.99, { a: 0 })

export type Origin = Pick<RoadFrame, 'x' | 'y' | 'z' | 'th'>

export const NOWHERE: Origin = { x: 0, y: 0, z: 0, th: 0 }

/**
 * An empty road that lends the scenery code of generated roads and lays nothing by itself. It takes no flag from any
 * drive: what is made in it is the same for all.
 */
export function scratch({ x, y, z, th }: Origin, road: string, ow: number, seed: number, dist: District): World {
  const source: World = Object.assign(Object.create(World.prototype), { dist, mapWorld: true })
  const w = stubWorld(source, seed, x, y, z, th, 0, road, ow)
  w.rs = noDrift
  return w
}
