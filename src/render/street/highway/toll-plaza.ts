// The pavement of a toll plaza, where the road fans out to seven lanes and closes again. Its outline is the world's, so
// that what is drawn is what is driven.
import { cellChance } from '../../../core/hash'
import { C } from '../../../world/constants'
import { HW } from '../../../world/highway/constants'
import { PLAZA } from '../../../world/highway/plaza-outline'
import type { RoadsideKind, RoadsideObject } from '../../../world/roadside-objects'
import type { Segment } from '../../../world/segments'
import type { World } from '../../../world/world'
import { lin, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { every, type Span, sheet, spanOf, terrain, wall } from '../faces'
import { drawTree } from '../greenery/trees'
import { FAR, GH, KERB_W, OPEN_FAR, SIDES, type Side, WALK_H } from '../ground'
import { fields } from './fields'
import { highwayAsphalt, paintLine } from './markings'

const CONCRETE = lin('#8f8e8a')
/** The canopy's white tubes: headlamps and street lamps alone would make pale concrete beige by night. */
const CONCRETE_GLOW: Rgb = [0, 0.022, 0.065]
const JOINT = lin('#7c7b77')
export const PLAZA_YELLOW = lin('#e3b62c')
const RUMBLE_GLOW: Rgb = [0.1, 0.075, 0.01]

/** m from the barrier: solid lines begin, the islands begin, lines go on */
const SOLID_BEFORE = 22
export const NOSE_BEFORE = 10.2
const TAIL_BEHIND = 9
/** m from the centre line: the island beside the three middle lanes */
const MIDDLE_ISLAND = 5.7
const LANE_LINE = C.LANE / 2

/** The barrier's position. The widening that a fork's scenery draws does not know it, but is as long as any. */
function barOf(world: World, s: Segment): number {
  if (s.zb) return s.zb
  let first = s.i
  while (world.segAt((first - 1) * C.SEG)?.hw === 'wid') first--
  return (first + HW.WN + HW.BAR) * C.SEG
}

/** Left edge of the open lanes at `z` in a segment. */
const lanesLeft = (s: Segment, z: number): number => (s.hw ? s.pL! + ((s.pL2! - s.pL!) * (z - s.z)) / C.SEG : -C.HALF)

/** Something that runs straight from one end of a segment to the other. */
const along = (s: Segment, z: number, at: (z: number) => number): number =>
  at(s.z) + ((at(s.z + C.SEG) - at(s.z)) * (z - s.z)) / C.SEG

/** The kerbs at `z` in a segment of a plaza, as they are drawn. */
export function plazaEdges(world: World, s: Segment, z: number): { left: number; right: number } {
  const bar = barOf(world, s)
  return {
    left: along(s, z, at => PLAZA.edgeL(bar - at, lanesLeft(s, at))),
    right: along(s, z, at => PLAZA.edgeR(bar - at)),
  }
}

/** One segment of a plaza. */
interface Plaza {
  s: Segment
  bar: number
  /** lateral positions at both ends of a stretch */
  kerb(side: Side, span: Span, inset?: number): Span
  edgeLine(side: Side, z: number): number
}

export function plazaRoad(chunk: Chunk, s: Segment): void {
  const bar = barOf(chunk.world, s)
  const kerbAt = (side: Side, z: number) => plazaEdges(chunk.world, s, z)[side < 0 ? 'left' : 'right']
  // At its ends an edge line continues that of the ramp, and of the street.
  const inset = (z: number) => (z < bar ? 0.97 - 0.57 * PLAZA.flare(bar - z) : 1.1 - 0.7 * PLAZA.flare(bar - z))
  const plaza: Plaza = {
    s,
    bar,
    kerb: (side, [z0, z1], by = 0) => [kerbAt(side, z0) - side * by, kerbAt(side, z1) - side * by],
    edgeLine: (side, z) => kerbAt(side, z) - side * along(s, z, inset),
  }
  const span = spanOf(s)
  if (s.hw === 'toll') {
    across(chunk, plaza, span, 0, 0, CONCRETE, CONCRETE_GLOW)
    across(chunk, plaza, [s.z, s.z + 0.08], 0, 0.006, JOINT)
  } else across(chunk, plaza, span, 0, 0, highwayAsphalt(s))
  laneLines(chunk, plaza)
  rumbleStrips(chunk, plaza)
  for (const side of SIDES) {
    paintLine(chunk, span, [plaza.edgeLine(side, span[0]), plaza.edgeLine(side, span[1])], 0.15)
    roadside(chunk, plaza, side)
  }
}

function across(chunk: Chunk, { kerb }: Plaza, span: Span, inset: number, h: number, color: Rgb, glow?: Rgb): void {
  sheet(chunk, span, [kerb(-1, span, inset), h], [kerb(1, span, inset), h], color, glow)
}

function laneLines(chunk: Chunk, plaza: Plaza): void {
  const { s, bar, kerb } = plaza
  const [z0, z1] = spanOf(s)
  const solid: Span = [Math.max(z0, bar - SOLID_BEFORE), Math.min(z1, bar - NOSE_BEFORE)]
  const isDashed = z1 <= bar - SOLID_BEFORE || z0 >= bar + TAIL_BEHIND
  const painted = (period: number, length: number): Span | null => {
    if (solid[1] > solid[0]) return solid
    return isDashed && s.i % period === 0 ? [z0, z0 + length] : null
  }
  const [middle, outer] = [painted(3, 4), painted(2, 2.5)]
  const [left, right] = [Math.max(...kerb(-1, [z0, z1])), Math.min(...kerb(1, [z0, z1]))]
  for (const side of SIDES) {
    const u = side * LANE_LINE
    if (middle && u - left >= 1.2 && right - u >= 1.2) paintLine(chunk, middle, u, 0.16)
    if (outer) outerLines(chunk, plaza, side, outer)
  }
}

/** Each follows the island that it leads to, and drops out where the plaza is still too narrow for it. */
function outerLines(chunk: Chunk, { s, bar, edgeLine }: Plaza, side: Side, span: Span): void {
  let last = [LANE_LINE, LANE_LINE]
  for (const island of [MIDDLE_ISLAND, ...PLAZA.OUT]) {
    const distances = span.map(z => {
      const closed = side > 0 || island === MIDDLE_ISLAND ? MIDDLE_ISLAND : PLAZA.ISL - lanesLeft(s, z)
      return closed + (island - closed) * PLAZA.flare(bar - z)
    })
    if (distances.some((d, end) => d < last[end] + 2.2 || d > side * edgeLine(side, span[end]) - 1.2)) continue
    paintLine(chunk, span, [side * distances[0], side * distances[1]], 0.15)
    last = distances
  }
}

function rumbleStrips(chunk: Chunk, plaza: Plaza): void {
  const { GROUPS, BARS, BAR_W } = PLAZA.MARK
  for (const group of GROUPS) {
    for (const offset of BARS) {
      const z = plaza.bar - group + offset
      if (z >= plaza.s.z && z < plaza.s.z + C.SEG)
        across(chunk, plaza, [z, z + BAR_W], 0.6, 0.014, PLAZA_YELLOW, RUMBLE_GLOW)
    }
  }
}

function roadside(chunk: Chunk, { s, kerb }: Plaza, side: Side): void {
  const span = spanOf(s)
  const [face, back, foot] = [0, KERB_W, 1.6].map(out => kerb(side, span, -out))
  wall(chunk, span, face, 0, WALK_H, -side, colors.curb)
  sheet(chunk, span, [face, WALK_H], [back, WALK_H], colors.curb)
  terrain(chunk, span, [back, WALK_H], [foot, GH], colors.grass2, s)
  if (chunk.world.goreRoadOnly) return
  terrain(chunk, span, [foot, GH], [side * OPEN_FAR, GH], colors.grass2)
  const from = Math.max(side * face[0], side * face[1]) + 9
  // On the right no other road can lie; the left faces the main line.
  if (side > 0) fields(chunk, ...span, side, from, FAR, true)
  else fields(chunk, ...span, side, from, 118, 'cut')
}

const SIGNS: readonly RoadsideKind[] = ['sign', 'wsign', 'guide', 'gsign', 'freightCitySign']

/** The row of trees along the road from a toll plaza into town. It leaves room for signs and the way to the station's yard. */
export function linkSide(chunk: Chunk, s: Segment, side: Side, bar: number): void {
  for (const z of every(10, spanOf(s))) {
    const hides = (o: RoadsideObject) =>
      SIGNS.includes(o.t) && 'u' in o && side * Number(o.u) > 0 && Math.abs(Number(o.z) - z) < 4
    if ((side < 0 && z >= bar + 24 && z <= bar + 34) || s.sp.some(hides)) continue
    drawTree(chunk, { z, u: side * (C.HALF + C.WALK), k: cellChance(z, side + 7) })
  }
}
