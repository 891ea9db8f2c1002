// Concrete poles along the kerb, with their wires.

import type { RoadsideKinds } from '../../../world/roadside-objects'
import { fx, lin } from '../../geometry'
import { markRound } from '../../light/marks'
import { box, cyl } from '../../shapes'
import type { Chunk } from '../chunk'
import { drawWire } from './wires'

const POLE = lin('#8a877f')
const INSULATOR = lin('#cbc8bf')
const TRANSFORMER = lin('#7d8783')
const WIRE = lin('#2a2c2e')

/** lateral offset, drop below the top, sag */
const WIRES = [
  [-0.55, 0.32, 0.45],
  [0, 0.32, 0.45],
  [0.55, 0.32, 0.45],
  [0.18, 2.3, 0.7],
  [-0.12, 2.65, 0.8],
] as const

export function drawUtilityPole(chunk: Chunk, { z, z2, u, h, tr }: RoadsideKinds['upole']): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  const side = Math.sign(u)
  markRound(chunk, 'post', F, 0.1, h)
  // The pole starts at 0.15 m, so its top is h + 0.15, while the wires count from h: a drop of
  // 0.32 puts them 0.47 m below the top, within the height of the insulators.
  const top = 0.15 + h
  cyl(B, F, 0, 0.15, 0, 0.16, 0.11, h, 6, POLE)
  // Short, so that the wires clear awnings and signs.
  box(B, F, -0.7, 0.7, top - 0.62, top - 0.5, -0.06, 0.06, POLE)
  for (const x of [-0.55, 0, 0.55]) box(B, F, x - 0.045, x + 0.045, top - 0.5, top - 0.3, -0.045, 0.045, INSULATOR)
  // It hangs on the side of the pole that is away from the road.
  if (tr) cyl(B, F, side * 0.4, top - 3.4, 0, 0.3, 0.3, 1.1, 6, TRANSFORMER, null, true)
  // Each pole draws the span that leads to z2; one without a z2 still stands, but no wires start
  // from it.
  if (z2 == null) return
  for (const [offset, drop, sag] of WIRES) {
    const wire = { z, z2, u: u + offset, h: h - drop, sag, pieces: 4, thick: 0.035, color: WIRE }
    drawWire(chunk, wire, fx(F, -side))
  }
}
