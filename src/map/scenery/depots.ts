// A city's freight depot, for the driver who has it on his right.
import { C } from '../../world/constants'
import { endOf, type RoadsideKind, rightSide, startOf } from '../../world/roadside-objects'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { type Stretch, zAt } from '../road/traversal'
import { removeObjects } from './placing'
import { isInside, isOnRight } from './stations'

/** m before and behind it that its yard takes, and from which a wire may lead into the yard */
const YARD = 48
const WIRES = 100

const MAKES_WAY: ReadonlySet<RoadsideKind> = new Set([
  'box',
  'tree',
  'lamp',
  'ped',
  'bikes',
  'blade',
  'bstop',
  'upole',
  'pav',
  'crane',
])

export function depots(w: World, stretch: Stretch): void {
  for (const { city, edge, c, side } of network().depotsOn(stretch.run.edge.id)) {
    const z = zAt(stretch, c)
    if (!isOnRight(stretch, side) || !isInside(stretch, z) || w.lite) continue
    const [from, to] = [z - YARD, z + YARD]
    removeObjects(w, from, to, o => MAKES_WAY.has(o.t) && rightSide(o) && endOf(o) > from && startOf(o) < to)
    for (const o of w.segmentsBetween(z - WIRES, z + WIRES).flatMap(s => s.sp)) {
      if (o.t === 'upole' && o.u > 0 && o.z2 && o.z2 > from && o.z2 < to) o.z2 = null
    }
    w.at({ t: 'freightWarehouse', z, u: C.HALF + 0.6, city, depot: true })
    w.depots = [...(w.depots ?? []), { city, edge, z }]
  }
}
