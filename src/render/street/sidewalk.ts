// What stands on the sidewalk.
import type { RoadsideKinds } from '../../world/roadside-objects'
import { colors } from '../look/colors'
import { box } from '../shapes'
import type { Chunk } from './chunk'

/** m, the glowing head */
const LAMP_H = 8.55

/**
 * The arm reaches 1.6 m against `side`: for side 1 it spans -1.6 to 0, and the glowing point sits
 * at its tip, u - 1.6.
 */
export function drawLamp(chunk: Chunk, { z, u, side }: RoadsideKinds['lamp']): void {
  const frame = chunk.frameAt(z, u)
  const arm = -side * 1.6
  box(chunk.B, frame, -0.07, 0.07, 0, LAMP_H, -0.07, 0.07, colors.pole)
  box(chunk.B, frame, Math.min(0, arm), Math.max(0, arm), LAMP_H, LAMP_H + 0.1, -0.05, 0.05, colors.pole)
  const head = chunk.P(z, u + arm, LAMP_H)
  chunk.pts.push(...head)
}
