// The rounded sign of a bus stop.
import type { RoadsideKinds } from '../../../world/roadside-objects'
import type { Frame } from '../../geometry'
import type { PanelRoute } from '../../look/atlases/station-print'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box } from '../../shapes'
import type { Chunk } from '../chunk'
import { WALK_H } from '../ground'
import { postSign } from './sign-kit'

/** m, the floor that the sign is made for: a bus platform. A sidewalk lies lower. */
const FLOOR = 0.22

const FACE = { x0: -0.64, x1: 0.64, y0: 1.43, y1: 3.97 } as const

/** With a route, the sign of its stop `index`. */
export function stationSign(chunk: Chunk, F: Frame, route?: PanelRoute | null, index?: number): void {
  box(chunk.B, F, -0.25, 0.25, FLOOR, FLOOR + 0.14, -0.22, 0.18, colors.pole2)
  postSign(chunk, F, {
    ...FACE,
    pole: { r: 0.08, r1: 0.065, y: FLOOR + 0.14, top: 1.46, z: 0, sides: 6, cap: false, flange: 0, clamps: false },
    back: [
      { grow: 0, z0: -0.1, z1: 0.1, r: 0.1, col: colors.pole2 },
      { grow: -0.03, z0: 0.09, z1: 0.13, r: 0.07, col: colors.steel },
    ],
  })
  text.stations.draw(chunk.B, chunk.T, F, route, index)
}

export function drawBusStop(chunk: Chunk, { z, u }: RoadsideKinds['bstop']): void {
  const F = chunk.frameAt(z, u)
  F.oy -= FLOOR - WALK_H
  stationSign(chunk, F)
}
