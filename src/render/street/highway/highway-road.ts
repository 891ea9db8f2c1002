// One segment of main line, merge, ramp or service area: the lanes with their lines, and what bounds them on each side.

import { cellChance } from '../../../core/hash'
import { ease } from '../../../core/math'
import { C } from '../../../world/constants'
import { HW } from '../../../world/highway/constants'
import type { Segment } from '../../../world/segments'
import type { Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { every, type Span, sheet, shifted, spanOf, terrain } from '../faces'
import { drawTree } from '../greenery/trees'
import { GH, OPEN_FAR, OPEN_NEAR, type Side } from '../ground'
import { ARROWS, laneArrow } from '../roadway/lane-arrows'
import { wornLanes } from '../roadway/worn-lanes'
import { lowShoreland, shoreEnds, shoreSide } from '../structures/shores'
import { guard, jersey } from './barriers'
import { fields } from './fields'
import { highwayAsphalt, paintLine } from './markings'
import { oppositeRoad } from './opposite-road'

const H = C.HALF
const LANE_LINE = C.LANE / 2
/** m: an edge line's middle lies this far inside the lanes, on a city street further */
const EDGE_INSET = 0.175
const CITY_INSET = 0.305
/** m left of the centre line: where the opposite carriageway's shoulder ends, and its ground begins */
const OPPOSITE_END = 20.8
const OPPOSITE_GROUND = 21.1
/** m: the guard rail beside the main line and beside a ramp, and the segments of a ramp over which the two meet */
const RAIL_U = { main: H + 3.15, ramp: H + 1 }
const FLARE = 4

export function hwRoad(chunk: Chunk, s: Segment): void {
  const left: Span = [s.pL ?? -H, s.pL2 ?? -H]
  wornLanes(chunk, s, Math.max(...left, -H), H, () => sheet(chunk, spanOf(s), [left, 0], [H, 0], highwayAsphalt(s)))
  if (s.hw !== 'ramp') laneLines(chunk, s, Math.max(...left))
  if (s.rarr) laneArrow(chunk, s.z, C.LANE, ARROWS.L, -1)
  if (s.eR !== 'plaza') edgeLines(chunk, s, left)
  rightSide(chunk, s)
  if (s.eL === 'med') medianSide(chunk, s, left)
  else leftSide(chunk, s, left)
}

function laneLines(chunk: Chunk, s: Segment, left: number): void {
  const { z, i } = s
  for (const u of [-LANE_LINE, LANE_LINE]) {
    if (u < left + 0.3) continue
    if (u > 0 && s.xl) paintLine(chunk, spanOf(s), u, 0.16)
    else if (u > 0 && s.ml) {
      if (i % 2 === 0) paintLine(chunk, [z, z + 3], u, 0.44)
    } else if (i % 3 === 0 && s.eR !== 'plaza') paintLine(chunk, [z, z + 4], u, 0.16)
  }
}

function edgeLines(chunk: Chunk, s: Segment, left: Span): void {
  const parted = s.hw === 'ramp' && s.eL === 'gore' ? parting(chunk, s) : [1, 1]
  const moved = (from: number, to: Span): Span => [from + (to[0] - from) * parted[0], from + (to[1] - from) * parted[1]]
  const right = H - EDGE_INSET
  paintLine(chunk, spanOf(s), moved(s.ramp === 'on' ? H - CITY_INSET : right, [right, right]), 0.15)
  const color = s.eL === 'med' ? colors.yellow : colors.line
  paintLine(chunk, spanOf(s), moved(LANE_LINE, [left[0] + EDGE_INSET, left[1] + EDGE_INSET]), 0.15, color)
}

/** Before a fork's nose, a ramp's lines move from those of the lane it was to their own place: how far, 0 to 1. */
function parting({ world }: Chunk, s: Segment): Span {
  const count = (step: number): number => {
    let n = 0
    while (world.segAt(s.z + step * (n + 1))?.eL === 'gore') n++
    return n
  }
  const before = count(-C.SEG)
  const all = before + 1 + count(C.SEG)
  return [ease(before / all), ease((before + 1) / all)]
}

/** A bridge, a tunnel or a cutting brings its own surroundings. */
const isOnStructure = (s: Segment): boolean => !!(s.bridge || s.tunnel || s.tunnelApproach)

/** Paving from the lanes' right edge on, and a grass slope behind it. Returns the slope's foot. */
function verge(chunk: Chunk, s: Segment, paved: number, slope: number, color: Rgb = colors.shoulder): number {
  const [z0, z1] = spanOf(s)
  chunk.strip(z0, z1, H, H + paved, 0, color)
  if (slope) chunk.slope(z0, z1, H + paved, 0, H + paved + slope, GH, colors.grass2, s)
  return H + paved + slope
}

function rightSide(chunk: Chunk, s: Segment): void {
  const [z0, z1] = spanOf(s)
  switch (s.eR) {
    case 'hw':
      guard(chunk, z0, z1, RAIL_U.main, 1)
      if (isOnStructure(s)) verge(chunk, s, 3.3, 0)
      else countryside(chunk, s, 1, verge(chunk, s, 3.3, 1.3), true)
      break
    case 'rail':
      rampRail(chunk, s)
      rampSide(chunk, s, verge(chunk, s, 1.15, 1.25))
      break
    case 'plaza':
      countryside(chunk, s, 1, verge(chunk, s, HW.SA.PAVE, 0.8, highwayAsphalt(s)))
      break
    case 'gore':
      countryside(chunk, s, 1, H)
      break
    default:
      countryside(chunk, s, 1, verge(chunk, s, 0.8, 0.8))
  }
}

/** At both ends of a ramp its rail swings out to the main line's. */
function rampRail(chunk: Chunk, s: Segment): void {
  /** Segments of ramp between this one and the main line. A fork's own scenery begins with the ramp. */
  const toMain = (step: number): number => {
    let n = 0
    while (n < FLARE && chunk.world.segAt(s.z + step * (n + 1))?.eR === 'rail') n++
    const beyond = chunk.world.segAt(s.z + step * (n + 1))
    return (beyond ? beyond.eR === 'hw' : step < 0 && s.eL === 'gore') ? n : FLARE
  }
  const [before, after] = [toMain(-C.SEG), toMain(C.SEG)]
  const at = (segments: number) => RAIL_U.main + (RAIL_U.ramp - RAIL_U.main) * Math.min(1, segments / FLARE)
  const u: Span = [at(Math.min(before, after + 1)), at(Math.min(before + 1, after))]
  guard(chunk, ...spanOf(s), u[0], 1, u[1])
  if (Math.min(before, after) < FLARE)
    sheet(chunk, spanOf(s), [RAIL_U.ramp + 0.15, 0], [shifted(u, 0.15), 0], colors.shoulder)
}

/** Fields or grass from the distance `from` on, down to the water where the road may have a shore. */
function countryside(chunk: Chunk, s: Segment, side: Side, from: number, mayHaveShore = false): void {
  if (chunk.world.goreRoadOnly) return
  const [z0, z1] = spanOf(s)
  const shore = mayHaveShore && shoreEnds(s, side)
  if (!s.fld) chunk.strip(z0, z1, side * from, side * OPEN_FAR, GH, colors.grass2)
  else if (!shore) fields(chunk, z0, z1, side, from)
  else
    shoreSide(chunk, s, side, shore, { ...lowShoreland(from), fields: end => fields(chunk, z0, z1, side, from, end) })
}

/** Grass, and beside the ramps of a junction poplars and fields: these end before the ramp's bend would fold them. */
function rampSide(chunk: Chunk, s: Segment, from: number): void {
  if (chunk.world.goreRoadOnly) return
  const [z0, z1] = spanOf(s)
  chunk.strip(z0, z1, from, OPEN_FAR, GH, colors.grass2)
  if (s.ramp !== 'on' && s.ramp !== 'off') return
  fields(chunk, z0, z1, 1, 32, 118, true)
  for (const z of every(9, [z0, z1])) {
    drawTree(chunk, { z, u: H + 7 + 1.5 * cellChance(z, 11), big: 1.15, k: cellChance(z, 13), sp: 1 })
  }
}

function medianSide(chunk: Chunk, s: Segment, left: Span): void {
  const span = spanOf(s)
  sheet(chunk, span, [left, 0], [shifted(left, -0.75), 0], colors.shoulder)
  jersey(chunk, ...span, -H - 0.75, -1, 0.45)
  if (s.opp) {
    oppositeRoad(chunk, s, highwayAsphalt(s))
    chunk.strip(...span, -OPPOSITE_GROUND, -OPPOSITE_END, 0, colors.shoulder)
  }
  if (isOnStructure(s)) return
  const edge = s.opp ? OPPOSITE_GROUND : H + 1.2
  chunk.slope(...span, -edge, 0, -edge - 1.3, GH, colors.grass2, s)
  countryside(chunk, s, -1, edge + 1.3, true)
}

function leftSide(chunk: Chunk, s: Segment, left: Span): void {
  const span = spanOf(s)
  const out = (by: number) => shifted(left, -by)
  const grass = (from: Span, to: Span | number) => {
    if (!chunk.world.goreRoadOnly) terrain(chunk, span, [from, GH], [to, GH], colors.grass2)
  }
  const slope = (from: number, to: number) => terrain(chunk, span, [out(from), 0], [out(to), GH], colors.grass2, s)
  if (s.eL === 'gore') {
    grass(left, out(OPEN_NEAR))
    return
  }
  const isPlaza = s.eL !== 'wall' && s.eR === 'plaza'
  const paved = isPlaza ? HW.SA.PAVE : 0.5
  sheet(chunk, span, [left, 0], [out(paved), 0], isPlaza ? highwayAsphalt(s) : colors.shoulder)
  if (s.eL === 'wall') {
    jersey(chunk, ...span, left[0] - paved, -1, 0.4, left[1] - paved)
    slope(0.9, 1.6)
    grass(out(1.6), out(OPEN_NEAR))
    // The motorway that an interchange's ramp has left brings no land. This lies lower, under the fields where there are any.
    if (s.mapAt?.hub && !chunk.world.goreRoadOnly)
      terrain(chunk, span, [out(OPEN_NEAR), GH], [-OPEN_FAR, GH - 1], colors.grass2)
    return
  }
  slope(paved, paved + 0.8)
  if (left[0] === left[1]) countryside(chunk, s, -1, paved + 0.8 - left[0])
  else grass(out(paved + 0.8), -OPEN_FAR)
}
