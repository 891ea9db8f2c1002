// Hoardings of building sites, railings of residential blocks, and clipped hedges.

import { clamp } from '../../../core/math'
import type { BoxObject } from '../../../world/roadside-objects'
import { fp, fx, mixc, type Rgb } from '../../geometry'
import { mark } from '../../light/marks'
import { colors } from '../../look/colors'
import { ENDS, TOP, ZP } from '../../shapes'
import { across, bframe, part, REAR, ROAD } from '../buildings/building-frame'
import type { Chunk } from '../chunk'
import { BCOL } from '../palettes'

/** What is printed on a hoarding: two rows of hills before a blue sky, the far one first. */
const SKY = BCOL[16]
/**
 * The near row stands 0.03 m before the hoarding and the far one 0.015 m, so the near hills cover
 * the far ones and neither lies in the plane of the sky.
 */
const HILLS = [
  { color: mixc(SKY, colors.white, 0.3), count: 5, top: 1.75, proud: 0.015 },
  { color: mixc(SKY, colors.white, 0.1), count: 7, top: 1.2, proud: 0.03 },
]

/**
 * Only the road face has its white base and coping as separate bands; rear and ends are one blue
 * piece. The last layer has no height, since it is just the lid.
 */
export function fence(chunk: Chunk, b: BoxObject): void {
  const { B } = chunk
  const plot = bframe(chunk, b)
  const { F, L2, xi, xo, s } = plot
  const layer = (y0: number, y1: number, color: Rgb, faces: number) =>
    part(B, plot, xi, xo, y0, y1, -L2, L2, color, null, faces)
  layer(0, 0.35, colors.white, ROAD)
  layer(0.35, 2.38, SKY, ROAD)
  layer(2.38, 2.6, colors.white, ROAD)
  layer(0, 2.6, SKY, REAR | ENDS)
  layer(2.6, 2.6, colors.white, TOP)
  for (const { color, count, top, proud } of HILLS) {
    const step = (2 * L2) / count
    // Places count in steps from the -L2 end. With L2 10 and 5 hills a step is 4 m: the first
    // foot, at place -0.4, would lie at -11.6 and is clamped to -10, so no hill sticks out past
    // the hoarding.
    const at = (y: number, place: number) => fp(F, xi - s * proud, y, clamp(place * step - L2, -L2, L2))
    for (let i = 0; i < count; i++) {
      const peak = top - 0.35 * (i % 2)
      B.tri(at(0.35, i - 0.4), at(0.35, i + 1.4), at(peak, i + 0.5), fx(F, -s), color)
    }
  }
  mark(chunk, 'block', F, xi, xo + s, L2, 2.6)
}

/** m, from post to post and from picket to picket */
const POST_STEP = 2.5
const PICKET_STEP = 0.45

/** A railing along the line of its road face. */
export function rail(chunk: Chunk, b: BoxObject): void {
  const plot = bframe(chunk, b)
  const { L2, xi } = plot
  const faces = b.both ? ROAD | REAR : ROAD
  const piece = (buffer: Chunk['B'], thick: number, y0: number, y1: number, z0: number, z1: number, more = 0) =>
    part(buffer, plot, xi - thick / 2, xi + thick / 2, y0, y1, z0, z1, BCOL[17], null, faces | more)
  piece(chunk.B, 0.08, 1.58, 1.68, -L2, L2, TOP)
  piece(chunk.B, 0.08, 0.12, 0.22, -L2, L2, TOP)
  // The small tolerance keeps the last post when rounding carries z slightly past L2: with L2 5,
  // posts stand at -5, -2.5, 0, 2.5 and 5.
  for (let z = -L2; z <= L2 + 1e-6; z += POST_STEP) piece(chunk.Dt, 0.1, 0, 1.68, z - 0.05, z + 0.05, ZP)
  for (let z = -L2 + PICKET_STEP; z < L2; z += PICKET_STEP) piece(chunk.Dt, 0.03, 0.22, 1.58, z - 0.015, z + 0.015)
}

export function hedge(chunk: Chunk, b: BoxObject): void {
  const plot = bframe(chunk, b)
  const { L2 } = plot
  const [x0, x1] = across(plot)
  part(chunk.B, plot, x0, x1, 0.1, b.h, -L2, L2, BCOL[18])
  // The leaves come on top of b.h, so a hedge with h 1 ends at 1.12 m.
  part(chunk.B, plot, x0 + 0.05, x1 - 0.05, b.h, b.h + 0.12, -L2, L2, colors.leafA)
  mark(chunk, 'low', plot.F, x0, x1, L2)
}
