// What lies below and beside a bridge's road: water, deck, piers, and towers with their cables. The deck follows the
// road; the water is level in the world.

import { C } from '../../../world/constants'
import type { Segment } from '../../../world/segments'
import type { Bridge } from '../../../world/structures/records'
import { DOWN, lin, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import { box, CLOSED } from '../../shapes'
import type { Chunk } from '../chunk'
import { between, every, type Span, sheet, spanOf, wall } from '../faces'
import { FAR, SIDES, type Side, WALK_H } from '../ground'
import { BANKF, WATER_MAP } from '../palettes'
import { closeLand } from './land-ends'

const CABLE = lin('#d0d9da')
/** the river of generated roads, which needs no material of its own */
const WATER = lin('#427e89')
const WATER_GLOW: Rgb = [0.015, 0.025, 0.03]
const CONCRETE = colors.barrier

/** m */
const HIGHWAY_DECK: Span = [-21.1, 8.55]
const UNDERSIDE = -0.9
const SEA_WIDTH = 1200
const PARAPET = {
  thick: 0.24,
  postEvery: 2.5,
  bands: [
    [0, 0.26],
    [1.08, 1.16],
  ],
} as const
const PIER_EVERY = 40
const HANGER_EVERY = 10
/** m: the lowest point of a cable, and how far it hangs outside the deck */
const CABLE_LOW = 1.2
const CABLE_OUT = 0.7

export function bridgeStructure(chunk: Chunk, s: Segment, bridge: Bridge): void {
  const edges: Span = s.hw ? HIGHWAY_DECK : [-C.HALF - C.WALK - s.ow, C.HALF + C.WALK]
  const level = [bridge.waterY - s.y1, bridge.waterY - s.y2] as const
  const span = spanOf(s)
  water(chunk, span, level, bridge)
  deck(chunk, span, edges)
  if (s.z > bridge.from && (s.z - bridge.from) % PIER_EVERY === 0) pier(chunk, s.z, edges, level[0])
  if (span[0] === bridge.from) bridgehead(chunk, bridge, -1, edges, level[0])
  if (span[1] === bridge.to) bridgehead(chunk, bridge, 1, edges, level[1])
  if (bridge.style !== 'canal') suspension(chunk, span, edges, rigOf(bridge), bridge.from)
}

function water(chunk: Chunk, span: Span, level: Span, { style }: Bridge): void {
  const far = style === 'sea' ? SEA_WIDTH : FAR
  if (style) sheet(chunk, span, [-far, level], [far, level], WATER_MAP[style], undefined, chunk.W)
  else sheet(chunk, span, [-far, level], [far, level], WATER, WATER_GLOW)
}

function deck(chunk: Chunk, span: Span, [left, right]: Span): void {
  chunk.B.quad(...between(chunk, span, [left, UNDERSIDE], [right, UNDERSIDE]), DOWN, CONCRETE)
  wall(chunk, span, left, UNDERSIDE, WALK_H, -1, CONCRETE)
  wall(chunk, span, right, UNDERSIDE, WALK_H, 1, CONCRETE)
}

/** The concrete parapet of a street's bridge. It is pierced: a closed one would hide all water from a driver's eye. */
export function parapet(chunk: Chunk, span: Span, u: number, side: Side): void {
  const back = u + side * PARAPET.thick
  for (const [low, high] of PARAPET.bands) {
    wall(chunk, span, u, low, high, -side, CONCRETE)
    wall(chunk, span, back, low, high, side, CONCRETE)
    sheet(chunk, span, [u, high], [back, high], CONCRETE)
  }
  for (const z of every(PARAPET.postEvery, span)) {
    box(chunk.B, chunk.frameAt(z, (u + back) / 2), -0.09, 0.09, WALK_H, 1.1, -0.09, 0.09, CONCRETE)
  }
}

function pier(chunk: Chunk, z: number, [left, right]: Span, water: number): void {
  const F = chunk.frameAt(z, 0)
  box(chunk.B, F, left + 1, right - 1, -1.5, UNDERSIDE, -0.65, 0.65, CONCRETE)
  for (const x of [left + 2, right - 2]) box(chunk.B, F, x - 0.6, x + 0.6, water - 1, -1.5, -0.65, 0.65, CONCRETE)
}

/** The abutment at the near end (-1) or the far one (1), and the river's bank beside it. */
function bridgehead(chunk: Chunk, bridge: Bridge, end: -1 | 1, [left, right]: Span, water: number): void {
  const z = end < 0 ? bridge.from : bridge.to
  box(chunk.B, chunk.frameAt(z, 0), left, right, water, UNDERSIDE, -0.55, 0.55, CONCRETE)
  // The banks of a canal slope down by themselves.
  if (bridge.style === 'canal') return
  for (const side of SIDES) closeLand(chunk, z, end, side, side < 0 ? -left : right, water, BANKF)
}

/** Where the towers stand and the cables are anchored, and how high the towers are. */
export interface Rig {
  towers: Span
  anchors: Span
  height: number
}

export function rigOf({ from, to, style }: Pick<Bridge, 'from' | 'to' | 'style'>): Rig {
  if (style === 'sea') {
    const middle = from + C.SEG * Math.round((to - from) / 10)
    return { towers: [middle - 120, middle + 120], anchors: [middle - 250, middle + 250], height: 30 }
  }
  const inside = Math.floor((to - from) / 20) * C.SEG
  return { towers: [from + inside, to - inside], anchors: [from, to], height: 15 }
}

export function cableHeight({ towers, anchors, height }: Rig, z: number): number {
  const middle = (towers[0] + towers[1]) / 2
  const half = z <= middle ? 0 : 1
  const peak = towers[half]
  const anchor = (half ? z > peak : z < peak) ? anchors[half] : middle
  return CABLE_LOW + (height - 2.8) * Math.max(0, 1 - Math.abs(z - peak) / (Math.abs(anchor - peak) || 1))
}

function suspension(chunk: Chunk, span: Span, [left, right]: Span, rig: Rig, from: number): void {
  const { B } = chunk
  const [z] = span
  const { height } = rig
  const F = chunk.frameAt(z, 0)
  if (rig.towers.includes(z)) {
    for (const x of [left - 1.2, right + 0.3]) box(B, F, x, x + 0.9, -1, height, -1, 1, CONCRETE)
    box(B, F, left - 1.2, right + 1.2, height - 1.5, height - 0.6, -0.55, 0.55, CONCRETE, null, CLOSED)
  }
  const low = [cableHeight(rig, z), cableHeight(rig, span[1])] as const
  const hasHanger = (z - from) % HANGER_EVERY === 0 && low[0] > CABLE_LOW + 0.2
  for (const u of [left - CABLE_OUT, right + CABLE_OUT]) {
    for (const dir of SIDES) wall(chunk, span, u, low, [low[0] + 0.12, low[1] + 0.12], dir, CABLE)
    if (hasHanger) box(B, F, u - 0.04, u + 0.04, CABLE_LOW, low[0], -0.04, 0.04, CABLE)
  }
}
