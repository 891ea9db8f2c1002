// People who stand on the sidewalk and look at the street.

import type { RoadsideKinds } from '../../world/roadside-objects'
import type { Pose } from '../actors/people/look'
import { drawPerson } from '../actors/people/person'
import { looks } from '../actors/people/waiting-looks'
import { markRound } from '../light/marks'
import type { Chunk } from './chunk'
import { WALK_H } from './ground'
import { PEDC } from './palettes'

const POSES: readonly Pose[] = ['stand', 'phone', 'wave']

export function drawStanding(chunk: Chunk, { z, u, ci, pants = 0, hair, pose }: RoadsideKinds['ped']): void {
  const { ox, oy, oz, rx, rz } = chunk.frameAt(z, u)
  const side = Math.sign(u)
  // A quarter turn of the road's frame, its direction chosen by the side of the road; `u` must not
  // be 0, or the right axis would have no length.
  const F = { ox, oy: oy + WALK_H, oz, rx: -side * rz, rz: side * rx }
  const look = looks[(ci + 2 * pants) % looks.length]
  markRound(chunk, 'post', F, 0.15, 1.7)
  // `shirt` and `longHair` override the chosen look, so they must follow the spread. A missing or
  // unknown pose finds no entry and becomes 'stand'.
  drawPerson(chunk.Dt, F, {
    ...look,
    shirt: PEDC[ci],
    longHair: look.longHair || hair === 1,
    far: true,
    pose: POSES[Number(pose)] ?? 'stand',
  })
}
