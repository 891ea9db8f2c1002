// Between a ramp and the road that goes on: hatched pavement, and a crash cushion where it ends.
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { UP } from '../../geometry'
import { colors } from '../../look/colors'
import { box, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { sheet } from '../faces'
import { LINE_H } from '../ground'
import { LINE_E, WARNING, WARNING_E } from '../palettes'

type ForkArea = RoadsideKinds['gorea']

/** m along the road */
const STRIPE = { first: 1.5, every: 2.5, width: 0.45, shortest: 0.8 }
const CUSHION_BLOCK = 0.7

export function goreArea(chunk: Chunk, area: ForkArea): void {
  const { pts } = area
  if (pts.length < 2) return
  const ramp = chunk.world.pLAt(pts[0][0])
  // The branch that is not driven lies lower, but the hatching reaches over the other one's pavement.
  const { lower } = chunk
  chunk.lower = 0
  for (let k = 1; k < pts.length; k++) {
    const [[z0, u0], [z1, u1]] = [pts[k - 1], pts[k]]
    sheet(chunk, [z0, z1], [[k > 1 ? u0 : ramp, u1], 0], [ramp, 0], colors.hwRoad)
  }
  hatching(chunk, area, ramp)
  chunk.lower = lower
}

/** Every stripe advances as far as it crosses. */
function hatching(chunk: Chunk, { pts, lw = 0.1 }: ForkArea, ramp: number): void {
  const throughEdge = (z: number): number => {
    let k = 1
    while (k < pts.length - 1 && z > pts[k][0]) k++
    const [[z0, u0], [z1, u1]] = [pts[k - 1], pts[k]]
    return u0 + ((u1 - u0) * (z - z0)) / (z1 - z0 || 1)
  }
  const onThrough = (z: number) => chunk.P(z, throughEdge(z) - lw, LINE_H)
  const onRamp = (z: number) => chunk.P(z, ramp + 0.1, LINE_H)
  const end = pts[pts.length - 1][0] - 3 * CUSHION_BLOCK
  const { first, every, width, shortest } = STRIPE
  for (let z = pts[0][0] + first; ; z += every) {
    const across = z + Math.max(shortest, ramp - throughEdge(z))
    if (!(across + width <= end)) return
    chunk.B.quad(onThrough(z), onThrough(z + width), onRamp(across + width), onRamp(across), UP, colors.line, LINE_E)
  }
}

export function drawCushion(chunk: Chunk, { z, u }: RoadsideKinds['cush']): void {
  const F = chunk.frameAt(z, u)
  for (let k = 0; k < 3; k++) {
    const [color, glow] = k === 1 ? [colors.black, null] : [WARNING, WARNING_E]
    box(chunk.B, F, -0.4, 0.4, 0, 0.95, -(k + 1) * CUSHION_BLOCK, -k * CUSHION_BLOCK, color, glow)
  }
  box(chunk.B, F, -0.25, 0.25, 0.3, 0.65, 0, 0.015, colors.black, null, ZP)
}
