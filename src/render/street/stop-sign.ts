// The rounded sign of a bus stop.
import type { RoadsideKinds } from '../../world/roadside-objects'
import { type Frame, lin } from '../geometry'
import { colors } from '../look/colors'
import { box } from '../shapes'
import type { Chunk } from './chunk'
import { WALK_H } from './ground'
import { postSign } from './sign-kit'

/** m, the floor that the sign is made for: a bus platform. A sidewalk lies lower. */
const FLOOR = 0.22

/** The face of the sign. The panel of its stop is laid over it by whoever knows the route. */
export const STOP_FACE = { x0: -0.64, x1: 0.64, y0: 1.43, y1: 3.97 } as const

const CREAM = lin('#f4efe1')
const GREEN = lin('#20594d')
/** m, lower edge of the band that carries the word */
const HEADER = 3.2

export function stationSign(chunk: Chunk, F: Frame): void {
  box(chunk.B, F, -0.25, 0.25, FLOOR, FLOOR + 0.14, -0.22, 0.18, colors.pole2)
  const { x0, x1, y1 } = STOP_FACE
  const face = postSign(chunk, F, {
    ...STOP_FACE,
    z: 0.132,
    face: CREAM,
    faceInset: 0.05,
    pole: { r: 0.08, r1: 0.065, y: FLOOR + 0.14, top: 1.46, z: 0, sides: 6, cap: false, flange: 0, clamps: false },
    back: [
      { grow: 0, z0: -0.1, z1: 0.1, r: 0.1, col: colors.pole2 },
      { grow: -0.03, z0: 0.09, z1: 0.13, r: 0.07, col: colors.steel },
    ],
  })
  face.rect([x0 + 0.05, x1 - 0.05], [HEADER, y1 - 0.05], GREEN)
  face.text('公交', [0, (HEADER + y1 - 0.05) / 2], 0.4, colors.white)
}

export function drawBusStop(chunk: Chunk, { z, u }: RoadsideKinds['bstop']): void {
  const F = chunk.frameAt(z, u)
  F.oy -= FLOOR - WALK_H
  stationSign(chunk, F)
}
