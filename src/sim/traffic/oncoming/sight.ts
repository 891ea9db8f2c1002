// What the houses along the road hide from the player: a car may come out of a side street only from behind them.
import { C } from '../../../world/constants'
import type { World } from '../../../world/world'
import { type Box, boxOverlap, type GroundPose } from '../../contact/boxes'
import { buildingBox } from '../../contact/targets'

/** m: what is lower hides no car */
const HOUSE = 3
/** m from a car's middle to beyond its ends */
const ENDS = [-3, 0, 3]

/** The houses at the road between two places along it. */
function housesAt(world: World, z0: number, z1: number): Box[] {
  const houses: Box[] = []
  for (let z = z0; z < z1; z += C.SEG) {
    for (const o of world.segAt(z)?.sp ?? []) {
      if (o.t === 'box' && o.h >= HOUSE && !o.h0) houses.push(buildingBox(world, o))
    }
  }
  return houses
}

/** Whether houses that stand between two places along the road hide a whole car from somebody. */
export function isBehindHouses(world: World, z0: number, z1: number, eye: GroundPose, car: Box): boolean {
  const houses = housesAt(world, z0, z1)
  return ENDS.every(end => {
    const dx = car.x + Math.sin(car.th) * end - eye.x
    const dz = car.z - Math.cos(car.th) * end - eye.z
    const line = { x: eye.x + dx / 2, z: eye.z + dz / 2, th: Math.atan2(dx, -dz), len: Math.hypot(dx, dz), w: 0.05 }
    return houses.some(house => boxOverlap(line, house))
  })
}
