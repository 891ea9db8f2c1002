// The ground of an energy station with a forecourt: it takes the place of the street's right side. Its kerbs are the lines
// along which cars collide, so what looks paved can be driven on.

import { C } from '../../../world/constants'
import type { Segment } from '../../../world/segments'
import type { DriveInStation } from '../../../world/stations/station'
import type { Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { type Span, shifted } from '../faces'
import { KERB_W, LINE_H, land, PLOT, WALK_H } from '../ground'

/** m, the bands of a forecourt lie in this order above each other */
const FORECOURT_H = 0.001
const KERB_H = 0.152
const TACTILE_H = 0.153
const PLANTED_H = 0.155

/** Lateral position of the kerb behind the forecourt. */
export function stationOuterU({ bounds, layout }: DriveInStation, z: number): number {
  const { right, steep, gentle } = layout
  return Math.min(right, C.HALF + steep * (z - bounds.z0), C.HALF + gentle * (bounds.z1 - z))
}

/** Lateral position of the island's kerb towards the forecourt; the road's own kerb line where there is no island. */
export function stationIslandU({ layout }: DriveInStation, z: number): number {
  const { edge, steep, gentle, nose, islandZ0, islandZ1, islandEnd } = layout
  if (z <= nose || z >= islandEnd) return C.HALF
  if (z < islandZ0) return C.HALF + gentle * (z - nose)
  return z > islandZ1 ? C.HALF + steep * (islandEnd - z) : edge
}

/** From a to b, cut wherever one of the station's lines bends: between two cuts all of them are straight. */
export function stationKinks({ bounds, layout }: DriveInStation, a: number, b: number): number[] {
  const { steep, gentle, headEnd, tailStart, nose, islandZ0, islandZ1, islandEnd } = layout
  const sidewalk = [bounds.z0 + C.WALK / steep, bounds.z1 - C.WALK / gentle]
  // The tips of the island, where it is no wider than one or two kerb stones.
  const tips = [1, 2].flatMap(n => [nose + (n * KERB_W) / gentle, islandEnd - (n * KERB_W) / steep])
  const bends = [...sidewalk, headEnd, tailStart, nose, islandZ0, islandZ1, islandEnd, ...tips]
  return [a, ...bends.filter(z => z > a && z < b).sort((p, q) => p - q), b]
}

const atLeast = ([a, b]: Span, u: number): Span => [Math.max(a, u), Math.max(b, u)]
const atMost = ([a, b]: Span, u: number): Span => [Math.min(a, u), Math.min(b, u)]

export function stationApron(chunk: Chunk, s: Segment, st: DriveInStation): void {
  const a = Math.max(s.z, st.bounds.z0)
  const b = Math.min(s.z + C.SEG, st.bounds.z1)
  const { right } = st.layout
  chunk.strip(a, b, C.HALF, right, FORECOURT_H, colors.gasG)
  land(chunk, a, b, 1, right, C.HALF + C.WALK + PLOT - right)
  const walk = s.i % 2 ? colors.walk : colors.walk2
  const cuts = stationKinks(st, a, b)
  for (let k = 1; k < cuts.length; k++) piece(chunk, st, cuts[k - 1], cuts[k], walk)
}

function piece(chunk: Chunk, st: DriveInStation, a: number, b: number, walk: Rgb): void {
  const { edge, right, islandZ0, islandZ1 } = st.layout
  const band = (from: Span, to: Span, h: number, color: Rgb) =>
    chunk.bandStrip(a, b, from[0], to[0], from[1], to[1], h, color)
  const strip = (u0: number, u1: number, h: number, color: Rgb) => chunk.strip(a, b, u0, u1, h, color)

  const outer: Span = [stationOuterU(st, a), stationOuterU(st, b)]
  const behind = shifted(outer, KERB_W)
  band(outer, behind, KERB_H, colors.curb)
  chunk.curbFaceAlong(a, outer[0], b, outer[1], -1)
  band(behind, [edge, edge], WALK_H, walk)
  band(atLeast(behind, edge), [right, right], WALK_H, colors.grass)

  const island: Span = [stationIslandU(st, a), stationIslandU(st, b)]
  if (Math.max(...island) <= C.HALF + 0.01) return
  const roadside = C.HALF + KERB_W
  const top = shifted(island, -KERB_W)
  band([C.HALF, C.HALF], atMost(island, roadside), KERB_H, colors.curb)
  chunk.curbFace(a, b, C.HALF, -1)
  strip(C.HALF - 0.38, C.HALF - 0.23, LINE_H, colors.line)
  band(atLeast(top, roadside), island, KERB_H, colors.curb)
  chunk.curbFaceAlong(a, island[0], b, island[1], 1)
  band([roadside, roadside], top, WALK_H, walk)
  const middle = (a + b) / 2
  if (middle <= islandZ0 || middle >= islandZ1) return
  strip(C.HALF + 1.05, C.HALF + 1.35, TACTILE_H, colors.tactile)
  strip(C.HALF + 2.5, edge - KERB_W, PLANTED_H, colors.grass)
}
