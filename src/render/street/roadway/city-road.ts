// The cross-section of a street: asphalt with its lines in the middle, kerb, sidewalk and land on each side.

import { C } from '../../../world/constants'
import type { Segment } from '../../../world/segments'
import { fp, fz, type Rgb, UP } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { spanOf } from '../faces'
import {
  FAR,
  FAR_DROP,
  GH,
  KERB_W,
  kerb,
  LINE_H,
  land,
  MARK_H,
  OPEN_FAR,
  OPEN_NEAR,
  PLOT,
  SIDES,
  type Side,
  WALK_H,
} from '../ground'
import { linkSide } from '../highway/toll-plaza'
import { BANKF } from '../palettes'
import { stationApron } from '../stations/station-apron'
import { parapet } from '../structures/bridges'
import { canalBank, canalRail, lowShoreland, shoreEnds, shoreSide } from '../structures/shores'
import { leftExitOwned } from './corners'
import { ARROWS, laneArrow, laneArrows } from './lane-arrows'
import { wornLanes } from './worn-lanes'

const PLOTS = [colors.ground, colors.grass, colors.plaza, colors.gasG, colors.grass]
/** the ground code of the open country, which goes on behind the plots */
const MEADOW = 4

export function cityRoad(chunk: Chunk, s: Segment): void {
  for (const side of SIDES) {
    if (openness(s, side)) openSide(chunk, s, side)
    else if (side > 0 && s.energyCityStation) stationApron(chunk, s, s.energyCityStation)
    else pavedSide(chunk, s, side)
  }
  const left = -C.HALF - s.ow
  wornLanes(chunk, s, left, C.HALF, () => chunk.strip(s.z, s.z + C.SEG, left, C.HALF, 0, asphalt(s)))
  lines(chunk, s)
  if (s.rarr) laneArrow(chunk, s.z, C.LANE, ARROWS.L, -1)
  if (s.arrow) laneArrows(chunk, s)
  if (s.mh) manhole(chunk, s)
}

/** The asphalt changes its shade every 10 m. */
const asphalt = ({ i }: Segment): Rgb => ((i >> 1) % 2 ? colors.road : colors.road2)

const openness = (s: Segment, side: Side): number => (side < 0 ? s.openL : s.openR) ?? 0

const kerbLine = (s: Segment, side: Side): number => (side < 0 ? C.HALF + s.ow : C.HALF)

function edgeLine(chunk: Chunk, s: Segment, side: Side, u: number): void {
  chunk.strip(s.z, s.z + C.SEG, side * (u - 0.38), side * (u - 0.23), LINE_H, colors.line)
}

function pavedSide(chunk: Chunk, s: Segment, side: Side): void {
  const { z: z0, i } = s
  const z1 = z0 + C.SEG
  const u = kerbLine(s, side)
  const edge = u + C.WALK
  walkStart(chunk, s, side)
  beyondWalk(chunk, s, side, edge)
  if (side < 0 && leftExitOwned(chunk.world, s)) return
  kerb(chunk, z0, z1, side, u)
  chunk.strip(z0, z1, side * (u + KERB_W), side * edge, WALK_H, i % 2 ? colors.walk : colors.walk2)
  chunk.strip(z0, z1, side * (u + 1.05), side * (u + 1.35), WALK_H + 0.003, colors.tactile)
  edgeLine(chunk, s, side, u)
  if (i % 8 === 2 && !s.bridge && !s.tunnel && !s.tunnelApproach) drain(chunk, z0 + 1, side, u)
}

/** What lies beyond the sidewalk's edge: a parapet, a bank, a shore, or land. */
function beyondWalk(chunk: Chunk, s: Segment, side: Side, edge: number): void {
  if (s.tunnel || s.tunnelApproach || (chunk.world.goreRoadOnly && !s.bridge)) return
  const span = spanOf(s)
  const width = (side > 0 && s.flatR) || PLOT
  const ground = side < 0 ? s.gL : s.gR
  const flat = PLOTS[ground]
  const slope = ground === MEADOW ? flat : colors.ground
  const shore = shoreEnds(s, side)
  if (s.bridge?.style === 'canal') canalRail(chunk, span, side * edge)
  else if (s.bridge) parapet(chunk, span, side * edge, side)
  else if (s.canalBank) canalBank(chunk, s, side, edge, s.canalBank)
  else if (shore) {
    const far = (u: number) => WALK_H - Math.max(0, u - edge - width) * FAR_DROP
    shoreSide(chunk, s, side, shore, {
      from: edge,
      h: WALK_H,
      far,
      drop: -2.2,
      flat,
      slope,
      bank: BANKF,
    })
  } else if (width < PLOT && s.dth * (edge + PLOT) > C.SEG) {
    // Inside a tight bend the land would fold over: it ends at the bend's middle, where that of its neighbours meets.
    chunk.strip(...span, edge, C.SEG / s.dth, WALK_H, flat)
  } else land(chunk, ...span, side, edge, PLOT, flat, slope)
}

/** A gully in the gutter. */
function drain(chunk: Chunk, z: number, side: Side, kerb: number): void {
  const u = side * (kerb - 0.16)
  chunk.strip(z - 0.32, z + 0.32, u - 0.1, u + 0.1, 0.006, colors.dark)
  for (const bar of [-0.22, -0.03, 0.16]) chunk.strip(z + bar, z + bar + 0.035, u - 0.1, u + 0.1, 0.008, colors.steel)
}

/**
 * A side without a sidewalk: shoulder, slope and low grass. Beside a fork the grass is a narrow strip, and before its nose
 * nothing else is drawn, for the other branch begins there.
 */
function openSide(chunk: Chunk, s: Segment, side: Side): void {
  const { z: z0 } = s
  const z1 = z0 + C.SEG
  const u = kerbLine(s, side)
  const kind = openness(s, side)
  const isBare = chunk.world.goreRoadOnly
  const grass = (from: number, to: number) => chunk.strip(z0, z1, side * from, side * to, GH, colors.grass2)
  edgeLine(chunk, s, side, u)
  if (kind === 3) {
    if (!isBare) grass(u, OPEN_NEAR)
    return
  }
  chunk.strip(z0, z1, side * u, side * (u + 0.8), 0, colors.shoulder)
  chunk.slope(z0, z1, side * (u + 0.8), 0, side * (u + 1.6), GH, colors.grass2, s)
  if (isBare) return
  const shore = kind !== 2 && shoreEnds(s, side)
  if (shore) shoreSide(chunk, s, side, shore, lowShoreland(u + 1.6))
  else grass(u + 1.6, kind === 2 ? OPEN_NEAR : OPEN_FAR)
  if (s.zb) linkSide(chunk, s, side, s.zb)
}

/** Where sidewalk and plot begin behind low grass, their end face: else the sky would show through the step. */
function walkStart(chunk: Chunk, s: Segment, side: Side): void {
  const before = chunk.world.segAt(s.z - C.SEG)
  const open = before && (before.hw ? 1 : openness(before, side))
  // Where a scenic road leaves its loop, the way back lies on the ground of the way there.
  if (!open || (open === 3 && s.ow)) return
  const u = kerbLine(s, side)
  const edge = u + C.WALK
  const F = chunk.frameAt(s.z, 0)
  const at = (x: number, y: number) => fp(F, side * x, y, 0)
  const face = (from: number, to: number, color: Rgb) =>
    chunk.groundQuad(at(from, GH), at(to, GH), at(to, WALK_H), at(from, WALK_H), fz(F, 1), color, undefined, true)
  face(u, open === 3 || chunk.world.goreRoadOnly ? edge : FAR, colors.curb)
  if (open === 3) face(edge, OPEN_NEAR, colors.grass)
}

function lines(chunk: Chunk, s: Segment): void {
  const { z, ow } = s
  const dash = s.i % 3 === 0
  const line = (u: number) => chunk.strip(z, z + C.SEG, u - 0.08, u + 0.08, LINE_H, colors.line)
  if (s.solid || dash) {
    line(-C.LANE / 2)
    line(C.LANE / 2)
  } else if (s.xl) line(C.LANE / 2)
  if (!ow) return

  const outer = -C.HALF - ow
  const isSolid = s.one ? s.solid : s.solidO
  const first = s.one ? -C.HALF : -C.HALF - C.LANE
  if (isSolid || dash) for (let u = first; u > outer + 1; u -= C.LANE) line(u)
  if (s.one) return
  for (const u of [-C.HALF - 0.2, -C.HALF + 0.06]) chunk.strip(z, z + C.SEG, u, u + 0.14, LINE_H, colors.yellow)
  if (s.stopO) chunk.strip(z + 0.05, z + 0.5, outer, -C.HALF - 0.2, MARK_H, colors.line)
}

function manhole(chunk: Chunk, { z, mh }: Segment): void {
  const F = chunk.frameAt(z + C.SEG / 2, mh)
  const at = (k: number) => fp(F, 0.36 * Math.cos((k * Math.PI) / 4), 0.008, 0.36 * Math.sin((k * Math.PI) / 4))
  for (let k = 1; k < 7; k++) chunk.B.tri(at(0), at(k), at(k + 1), UP, colors.mh)
}
