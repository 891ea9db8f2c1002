// The cross-section of a street: asphalt with its lines in the middle, kerb, sidewalk, plot and far ground on each side.
import { C } from '../../world/constants'
import type { Segment } from '../../world/segments'
import { colors } from '../look/colors'
import type { Chunk } from './chunk'

/** m, heights above the asphalt that keep layers apart */
const LINE_H = 0.012
const WALK_H = 0.15
/** m, width of the level plot beyond the sidewalk, and where all ground ends */
const PLOT = 45
const FAR = 260
/** fall of the far ground, so that it never covers another road */
const FAR_DROP = 0.08

const PLOTS = [colors.ground, colors.grass, colors.plaza, colors.gasG]

export function cityRoad(chunk: Chunk, s: Segment): void {
  const z0 = s.z
  const z1 = z0 + C.SEG
  chunk.strip(z0, z1, -C.HALF - s.ow, C.HALF, 0, (s.i >> 1) % 2 ? colors.road : colors.road2)
  if (s.kind === 2) return
  roadside(chunk, s, -1)
  roadside(chunk, s, 1)
  if (s.kind === 1) return
  const line = (u: number, color = colors.line) => chunk.strip(z0, z1, u - 0.08, u + 0.08, LINE_H, color)
  if (s.solid || s.i % 3 === 0) {
    line(-C.LANE / 2)
    line(C.LANE / 2)
  }
  if (!s.ow) return
  line(-C.HALF - 0.13, colors.yellow)
  line(-C.HALF + 0.13, colors.yellow)
  if (s.solidO || s.i % 3 === 0) line(-C.HALF - C.LANE)
}

function roadside(chunk: Chunk, s: Segment, side: -1 | 1): void {
  const kerb = side > 0 ? C.HALF : C.HALF + s.ow
  const edge = kerb + C.WALK
  const plot = PLOTS[side > 0 ? s.gR : s.gL] ?? colors.ground
  const band = (u0: number, u1: number, h0: number, h1: number, color: typeof plot) =>
    chunk.slopeStrip(s.z, s.z + C.SEG, side * u0, side * u1, h0, h1, color)
  band(kerb - 0.38, kerb - 0.23, LINE_H, LINE_H, colors.line)
  chunk.curbFace(s.z, s.z + C.SEG, side * kerb, -side)
  band(kerb, kerb + 0.3, WALK_H, WALK_H, colors.curb)
  band(kerb + 0.3, edge, WALK_H, WALK_H, s.i % 2 ? colors.walk : colors.walk2)
  band(edge, edge + PLOT, WALK_H, WALK_H, plot)
  band(edge + PLOT, FAR, WALK_H, WALK_H - (FAR - edge - PLOT) * FAR_DROP, colors.ground)
}
