// The ground beside the roads. Level plots come first; beyond them the land falls away, so that where it reaches another
// road it lies metres below instead of covering it. Metres; heights above the road's surface.
import { C } from '../../world/constants'
import type { Rgb } from '../geometry'
import { colors } from '../look/colors'
import type { Chunk } from './chunk'

export type Side = -1 | 1
export const SIDES = [-1, 1] as const

/** Painted lines, and what is painted over them. */
export const LINE_H = 0.012
export const MARK_H = 0.013
/** Kerbs, sidewalks and plots. */
export const WALK_H = 0.15
/** Grass and verges where there is no sidewalk: below every road surface, for roads of several sceneries overlap. */
export const GH = -0.12
export const KERB_W = 0.3
export const PLOT = 45
/** where all ground ends, from the centre line */
export const FAR = 260
/** how far grass reaches on an open side: to the horizon, or to the branch beside it */
export const OPEN_FAR = 220
export const OPEN_NEAR = 24
/** fall of the far ground per metre */
export const FAR_DROP = 0.08

/** A level plot from lateral `from` on, and the falling land behind it. */
export function land(
  chunk: Chunk,
  z0: number,
  z1: number,
  side: Side,
  from: number,
  width = PLOT,
  color: Rgb = colors.ground,
  beyond: Rgb = colors.ground,
): void {
  const edge = from + width
  chunk.strip(z0, z1, side * from, side * edge, WALK_H, color)
  chunk.slopeStrip(z0, z1, side * edge, side * FAR, WALK_H, WALK_H - (FAR - edge) * FAR_DROP, beyond)
}

/** The kerb stones at lateral `u` and their face towards the carriageway. */
export function kerb(chunk: Chunk, z0: number, z1: number, side: Side, u: number): void {
  chunk.strip(z0, z1, side * u, side * (u + KERB_W), WALK_H, colors.curb)
  chunk.curbFace(z0, z1, side * u, -side)
}

/** A plain roadside: kerb, sidewalk and land, without lines. */
export function sideFill(chunk: Chunk, z0: number, z1: number, side: Side, u: number): void {
  const edge = u + C.WALK
  kerb(chunk, z0, z1, side, u)
  chunk.strip(z0, z1, side * (u + KERB_W), side * edge, WALK_H, colors.walk)
  land(chunk, z0, z1, side, edge)
}
