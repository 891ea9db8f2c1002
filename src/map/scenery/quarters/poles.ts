// Utility poles on the kerb. The layout strings their wires, once it knows which of them stay.
import type { Random } from '../../../core/random'
import { C } from '../../../world/constants'
import type { Cell } from '../../../world/districts'
import type { World } from '../../../world/world'

const POLE_U = C.HALF + 0.9
/** m: a cell's length; every other one has a pole */
const CELL = 15
/** m into its cell, the best place first: that is midway between the cell's trees */
const SPOTS = [7.5, 1.5, 13.5]
/** m to lamps and signs */
const ROOM = 1.5

export function wirePole(w: World, { side, z0, z1 }: Cell, rg: Random): void {
  if (Math.round(z0 / CELL) % 2) return
  const isTaken = (z: number): boolean =>
    [z - 2, z + 2]
      .flatMap(end => w.segAt(end)?.sp ?? [])
      .some(o => (o.t === 'lamp' || o.t === 'bstop' || o.t === 'sign') && o.u * side > 0 && Math.abs(o.z - z) < ROOM)
  const z = SPOTS.map(spot => z0 + spot).find(z => z < z1 - 0.5 && !isTaken(z))
  if (z === undefined) return
  const pole = {
    t: 'upole' as const,
    side,
    z,
    u: side * POLE_U,
    h: 8.2 + 0.9 * rg(),
    tr: rg() < 0.18 ? 1 : 0,
    z2: null,
  }
  w.at(pole)
}
