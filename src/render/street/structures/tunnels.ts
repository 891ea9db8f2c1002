// A tunnel through a mountain: walls, vault, lamps, and portals with the tunnel's name. Its lamps glow by their colour
// alone.
import type { Segment } from '../../../world/segments'
import type { Bore, Tunnel } from '../../../world/structures/records'
import { DOWN, lin, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { box, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { between, crossWall, type Span, spanOf, wall } from '../faces'
import {
  ARCH_PIECES,
  archPoint,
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
import { mountain, mountainHeight } from './mountains'

const TUNNEL_WALL = lin('#8e9697')
const REFLECTOR: Rgb = [0.12, 0.13, 0.12]
/** m, the concrete around an opening */
const RING = 0.75

/**
 * Vaults and name panels go by bore, walls and pillars by wall, so a wall between two bores is
 * handled once from each of them. Without a portal in the span only walls, vaults and mountain are
 * drawn.
 */
export function tunnelStructure(chunk: Chunk, s: Segment, tunnel: Tunnel): void {
  const span = spanOf(s)
  const portal = portalIn(tunnel, span)
  for (const bore of tunnel.bores) {
    vault(chunk, span, tunnel, bore, portal)
    if (portal) namePanel(chunk, tunnel, bore, portal)
  }
  for (const side of wallsOf(tunnel)) {
    sideWall(chunk, span, tunnel, side)
    if (portal) pillar(chunk, tunnel, side, portal)
  }
  mountain(chunk, tunnel, span, portal)
}

/**
 * `side` points out of the bore, so faces look towards -side and whatever is mounted on the wall
 * is shifted that way. The yellow stripe needs its 12 mm, or it would lie in the same plane as the
 * wall.
 */
function sideWall(chunk: Chunk, span: Span, tunnel: Tunnel, boreWall: BoreWall): void {
  const { u, side, lampU } = boreWall
  const [z] = span
  wallFoot(chunk, span, boreWall)
  wall(chunk, span, u, 0, DADO, -side, TUNNEL_LOW)
  wall(chunk, span, u, DADO, tunnel.wallH, -side, TUNNEL_WALL)
  wall(chunk, span, u - side * 0.012, DADO + 0.01, DADO + 0.08, -side, colors.yellow)
  if (!hasLamps(tunnel, z)) return
  // Any higher, and its outer edge would vanish in the flat pieces of the vault.
  ceilingLamp(chunk, z, lampU, tunnel.wallH + 0.8 * tunnel.archH)
  // Its middle is 20 mm in front of the wall and it is 50 mm thick: the back sinks 5 mm into the
  // wall and leaves no gap.
  box(chunk.B, chunk.frameAt(z + 2.5, u - side * 0.02), -0.025, 0.025, 0.5, 0.72, -0.08, 0.08, colors.white, REFLECTOR)
}

/**
 * Neighbouring pieces share an arch point and so meet exactly. At a portal each piece also carries
 * the front above it: a concrete band, then portal wall up to the mountain. The mountain's end
 * caps leave out the strips over the bores, so these must be closed here.
 */
function vault(chunk: Chunk, span: Span, tunnel: Tunnel, bore: Bore, portal: Portal | null): void {
  for (let j = 0; j < ARCH_PIECES; j++) {
    const [a, b] = [archPoint(tunnel, bore, j), archPoint(tunnel, bore, j + 1)]
    chunk.B.quad(...between(chunk, span, a, b), DOWN, TUNNEL_ROOF)
    if (!portal) continue
    const { z, dir } = portal
    const sides = [a[0], b[0]] as const
    // Measured straight up, not across the arch: a point at 5 m gets its upper edge at 5.75.
    const ring = [a[1] + RING, b[1] + RING] as const
    crossWall(chunk, z, sides, [a[1], b[1]], ring, dir, colors.concrete)
    crossWall(chunk, z, sides, ring, [mountainHeight(tunnel, z, a[0]), mountainHeight(tunnel, z, b[0])], dir, PORTAL)
  }
}

/** The outer ones carry boards in black and yellow. */
function pillar(chunk: Chunk, { wallH }: Tunnel, { u, side, inner }: BoreWall, portal: Portal): void {
  // The wall between two bores is narrower than a pillar: its two share one place.
  const x = u + side * (inner ? 0.125 : 0.4)
  // An outer pillar reaches from the wall's face 0.8 m outwards and takes no room from the bore.
  // An inner one stands out 0.175 m in front of its wall.
  const half = inner ? 0.3 : 0.4
  if (inner && side > 0) return
  box(chunk.B, chunk.frameAt(portal.z, x), -half, half, 0, wallH + 0.7, -0.3, 0.3, colors.concrete)
  if (inner) return
  const F = outside(chunk, portal, 0.32, x)
  // Boards of 0.18 m with gaps as high, from 0.3 up to 2.64 m. Even ones are dark, so the row
  // begins and ends with a dark board.
  for (let n = 0; n < 7; n++) {
    box(chunk.B, F, -0.32, 0.32, 0.3 + 0.36 * n, 0.48 + 0.36 * n, -0.025, 0.025, n % 2 ? colors.yellow : TUNNEL_LOW)
  }
}

function namePanel(chunk: Chunk, { name }: Tunnel, [left, right]: Bore, portal: Portal): void {
  const F = outside(chunk, portal, 0.36, (left + right) / 2)
  box(chunk.B, F, -3.4, 3.4, 8, 9.3, -0.12, 0.12, PORTAL)
  // The text lies 0.03 m in front of the panel, whose face is at 0.12.
  textQ(chunk.T, F, text.cell(name), -3, 3, 8.12, 9.17, 0.15, NAME_INK)
}
