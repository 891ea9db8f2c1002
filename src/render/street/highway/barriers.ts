// What keeps cars on the road: steel guard rails and concrete barriers.
import { mulc } from '../../geometry'
import { colors } from '../../look/colors'
import { box, TOP, XN, XP, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { every, sheet, wall } from '../faces'
import type { Side } from '../ground'
import { LINE_E } from '../palettes'

/** m */
const RAIL = { low: 0.5, high: 0.82, thick: 0.1, postEvery: 4 }
const CONCRETE_H = 0.88
const CONCRETE_TOP = mulc(colors.barrier, 1.08)

/** A guard rail on `side` of the road, with its face to the road at lateral `u`, at its end at `endU`. */
export function guard(chunk: Chunk, z0: number, z1: number, u: number, side: Side, endU = u): void {
  const { low, high, thick, postEvery } = RAIL
  const span = [z0, z1] as const
  const front = [u, endU] as const
  const back = [u + side * thick, endU + side * thick] as const
  wall(chunk, span, front, low, high, -side, colors.rail, LINE_E)
  sheet(chunk, span, [front, high], [back, high], colors.rail)
  wall(chunk, span, back, low, high, side, colors.rail)
  for (const z of every(postEvery, span)) {
    const F = chunk.frameAt(z, back[0] + ((endU - u) * (z - z0)) / (z1 - z0) + side * 0.08)
    box(chunk.Dt, F, -0.07, 0.07, 0, 0.78, -0.07, 0.07, colors.pole2, null, TOP | XP | XN | ZP)
  }
}

/** A concrete barrier `w` thick on `side` of the road; its face to the road runs from lateral `u` to `endU`. */
export function jersey(chunk: Chunk, z0: number, z1: number, u: number, side: Side, w: number, endU = u): void {
  const span = [z0, z1] as const
  const front = [u, endU] as const
  const back = [u + side * w, endU + side * w] as const
  wall(chunk, span, front, 0, CONCRETE_H, -side, colors.barrier)
  sheet(chunk, span, [front, CONCRETE_H], [back, CONCRETE_H], CONCRETE_TOP)
  wall(chunk, span, back, 0, CONCRETE_H, side, colors.barrier)
}
