// An underpass: the road dips between tiled walls, and its middle is covered. Heights count from the lowered road.

import type { Segment } from '../../../world/segments'
import type { Bore, Cutting } from '../../../world/structures/records'
import { DOWN, lin, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { between, crossWall, type Span, sheet, shifted, spanOf, wall } from '../faces'
import { FAR, FAR_DROP, SIDES, WALK_H } from '../ground'
import {
  type BoreWall,
  ceilingLamp,
  DADO,
  hasLamps,
  NAME_INK,
  outside,
  PORTAL,
  type Portal,
  portalIn,
  TUNNEL_LOW,
  TUNNEL_ROOF,
  wallFoot,
  wallsOf,
} from './bores'
import { closeLand } from './land-ends'
import { surfaceRoad } from './surface-road'

const TILE = lin('#d1d4cf')
const GROUT = lin('#a8b0ac')
const GREEN_BAND = lin('#537970')

/** m, from a wall outwards */
const COPING = 0.3
const LAWN = 12
/** m from the street on top: no hedge, no railing */
const HEDGE_GAP = 8
const RAILING_GAP = 10

/** One segment of a cutting, and the height of the ground around it at its two ends. */
interface Stretch {
  cutting: Cutting
  span: Span
  /**
   * Counted from the road at each end, and never below WALK_H.
   */
  bank: Span
  /** where the walls end: at the ground, or under the cover at the ceiling */
  top: Span
}

const middleOf = ([a, b]: Span): number => (a + b) / 2

export function cuttingStructure(chunk: Chunk, s: Segment, cutting: Cutting): void {
  const { approachFrom, approachTo, bankY0, bankY1, bores, wallH, archH } = cutting
  const span = spanOf(s)
  // The bank's height in the world runs straight from bankY0 to bankY1 over the approaches; the
  // road's height is taken off. With banks of 10 and 12 and a road at 5.5, a quarter of the way
  // along gives 10.5 - 5.5 = 5 m, plus WALK_H. Where the road is higher than the bank, WALK_H
  // remains.
  const ground = (z: number, road: number) =>
    WALK_H + Math.max(0, bankY0 + ((bankY1 - bankY0) * (z - approachFrom)) / (approachTo - approachFrom) - road)
  const bank = [ground(span[0], s.y1), ground(span[1], s.y2)] as const
  const stretch: Stretch = { cutting, span, bank, top: s.tunnel ? [wallH + archH, wallH + archH] : bank }
  for (const side of wallsOf(cutting)) {
    tiledWall(chunk, stretch, side)
    if (!side.inner) bankside(chunk, stretch, side)
    if (s.tunnel && hasLamps(cutting, s.z)) ceilingLamp(chunk, s.z, side.lampU, wallH + 0.8 * archH)
  }
  if (s.tunnel) for (const bore of bores) cover(chunk, stretch, bore)
  // Bores are listed from right to left, so the gap runs from the right edge of the second to the
  // left edge of the first.
  if (bores.length > 1) sheet(chunk, span, [bores[1][1], bank], [bores[0][0], bank], colors.concrete)
  // Only the segment that begins exactly at the street's z draws it, so it is not drawn again by
  // its neighbours.
  if (cutting.surfaceRoad?.z === s.z) surfaceRoad(chunk, cutting.surfaceRoad)
}

function tiledWall(chunk: Chunk, { span, top }: Stretch, boreWall: BoreWall): void {
  const { u, side } = boreWall
  // Cuts a height to the wall's top at each end separately, so bands follow a sloping top. With a
  // top of 1 and 2 m, the dark band ends at 1 and 1.2, and the tiles above it shrink to a wedge.
  const capped = (h: number): Span => [Math.min(h, top[0]), Math.min(h, top[1])]
  // `proud` moves a band from the wall towards the road; bands in the same plane as the tiles
  // would flicker.
  const band = (proud: number, low: number, high: number, color: Rgb) => {
    if (Math.max(...top) > low) wall(chunk, span, u - side * proud, capped(low), capped(high), -side, color)
  }
  wallFoot(chunk, span, boreWall)
  band(0, 0, DADO, TUNNEL_LOW)
  band(0, DADO, Number.POSITIVE_INFINITY, TILE)
  band(0.012, 0.75, 1.05, GREEN_BAND)
  for (let h = 1.5; h < Math.max(...top); h += 0.75) band(0.018, h, h + 0.018, GROUT)
  const [z, high] = [middleOf(span), middleOf(top)]
  // One upright joint in the middle of each segment, 1 mm in front of the level ones that it
  // crosses.
  if (high > DADO) wall(chunk, [z - 0.0125, z + 0.0125], u - side * 0.019, DADO, high, -side, GROUT)
}

/** What lies on top beside an outer wall: coping, path, lawn, hedge and railing. */
function bankside(chunk: Chunk, stretch: Stretch, { u, side }: BoreWall): void {
  const { cutting, span, bank } = stretch
  const edge = u + side * COPING
  const lawnEnd = edge + side * LAWN
  // Beyond the lawn the ground drops evenly up to FAR; the same fall is given to closeLand, so
  // that its edge meets the ground.
  const fall = (FAR - Math.abs(lawnEnd)) * FAR_DROP
  // The lawn runs on beneath the path, which therefore lies 12 mm higher.
  const path = shifted(bank, 0.012)
  sheet(chunk, span, [u, bank], [edge, bank], colors.concrete)
  sheet(chunk, span, [edge, bank], [lawnEnd, bank], colors.grass2)
  sheet(chunk, span, [edge, path], [edge + side * 2.8, path], colors.walk)
  sheet(chunk, span, [lawnEnd, bank], [side * FAR, shifted(bank, -fall)], colors.ground)
  if (span[0] === cutting.approachFrom) closeLand(chunk, span[0], -1, side, Math.abs(lawnEnd), -fall, colors.ground)
  if (span[1] === cutting.approachTo) closeLand(chunk, span[1], 1, side, Math.abs(lawnEnd), -fall, colors.ground)

  const z = middleOf(span)
  // Without a street on top the distance is infinite, and hedge and railing stand everywhere. With
  // one, a segment whose middle is 9 m away has a hedge but no railing.
  const toStreet = Math.abs(z - (cutting.surfaceRoad?.z ?? Number.POSITIVE_INFINITY))
  const h = middleOf(bank)
  if (toStreet >= HEDGE_GAP) {
    // Sunk 0.1 m into the lawn. Its near side is 3.15 m from the coping, clear of the path, which
    // ends at 2.8.
    box(chunk.B, chunk.frameAt(z, edge + side * 3.8), -0.65, 0.65, h - 0.1, h + 0.65, -2.5, 2.5, colors.leaf2)
  }
  if (toStreet >= RAILING_GAP) railing(chunk, stretch, edge)
}

function railing(chunk: Chunk, { span, bank }: Stretch, u: number): void {
  for (const h of [0.6, 1.05]) {
    // A bar has no thickness, so it is drawn once for each side it is seen from.
    for (const dir of SIDES) wall(chunk, span, u, shifted(bank, h - 0.05), shifted(bank, h), dir, colors.rail)
  }
  // Posts at a quarter and three quarters keep even distances across segments of equal length.
  for (const share of [0.25, 0.75]) {
    const F = chunk.frameAt(span[0] + (span[1] - span[0]) * share, u)
    const foot = bank[0] + (bank[1] - bank[0]) * share
    box(chunk.B, F, -0.035, 0.035, foot, foot + 1.05, -0.035, 0.035, colors.pole)
  }
}

function cover(chunk: Chunk, { cutting, span, bank, top }: Stretch, bore: Bore): void {
  const [left, right] = bore
  chunk.B.quad(...between(chunk, span, [left, top], [right, top]), DOWN, TUNNEL_ROOF)
  sheet(chunk, span, [left, bank], [right, bank], colors.grass2)
  const portal = portalIn(cutting, span)
  // Under a cover the ceiling is equally high at both ends, but the bank is not: the entrance
  // takes its near end, the exit its far one.
  if (portal) portalFace(chunk, cutting, bore, portal, top[0], bank[portal.dir > 0 ? 0 : 1])
}

function portalFace(chunk: Chunk, { name }: Cutting, bore: Bore, portal: Portal, ceiling: number, bank: number): void {
  crossWall(chunk, portal.z, bore, ceiling, bank, portal.dir, colors.concrete)
  // The frame's z points out of the tunnel at either portal, so the name reads correctly from
  // outside. It lies at 0.13, just in front of the beam's face at 0.1.
  const F = outside(chunk, portal, 0.36, middleOf(bore))
  const half = (bore[1] - bore[0]) / 2
  box(chunk.B, F, -half, half, ceiling, bank + 0.62, -0.1, 0.1, PORTAL)
  textQ(chunk.T, F, text.cell(name), -3, 3, bank - 0.34, bank + 0.38, 0.13, NAME_INK)
}
