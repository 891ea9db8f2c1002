// The mountain over a bored tunnel. Beside a highway it grows out of the fields before the portal and sinks behind the exit.
import { clamp } from '../../../core/math'
import { rng } from '../../../core/random'
import type { Segment } from '../../../world/segments'
import type { Tunnel } from '../../../world/structures/records'
import type { World } from '../../../world/world'
import { lin, mulc, UP } from '../../geometry'
import { colors } from '../../look/colors'
import { cyl, ico } from '../../shapes'
import type { Chunk } from '../chunk'
import { crossWall, type Span, spanOf, wall } from '../faces'
import { FAR, FAR_DROP, GH, WALK_H } from '../ground'
import { PORTAL, type Portal } from './bores'

const ROCK = lin('#6b7767')
const RIDGE = lin('#55794e')

/** m: from the ridge to the mountain's foot; of road over which it grows; of portal wall beside the bores */
const FOOT = 155
const APPROACH = 50
const PORTAL_WALL = 18
/** lateral positions at which the slopes bend */
const LEFT_SLOPE = [-FAR, -155, -105, -65, -40]
const RIGHT_SLOPE = [26, 45, 75, 115, 165, FAR]

/** Trees of one row: least lateral position and its spread, least size and its spread. */
const TREE_ROW = [
  [-58, 20, 0.9, 0.4],
  [43, 18, 1, 0.4],
  [-4, 10, 0.7, 0.35],
  [-95, 20, 1, 0.5],
  [90, 20, 1, 0.5],
] as const

const outerEdges = ({ bores }: Tunnel): Span => [bores[bores.length - 1][0], bores[0][1]]

/** m above the road. The ridge wanders sideways along the tunnel. */
export function mountainHeight(tunnel: Tunnel, z: number, u: number): number {
  const p = clamp((z - tunnel.from) / (tunnel.to - tunnel.from), 0, 1)
  const crest = Math.sin(Math.PI * p)
  const [left, right] = outerEdges(tunnel)
  const d = Math.abs(u - ((left + right) / 2 + 18 * crest - 9 * Math.sin(2 * Math.PI * p)))
  const fall = Math.cos((Math.min(1, d / FOOT) * Math.PI) / 2)
  const folds = 2.5 * Math.sin(0.055 * u + 5 * p) + 1.4 * Math.sin(0.12 * u - 3 * p)
  const h = WALK_H + (14 + 72 * crest) * fall ** 1.45 + folds * fall * crest
  const least = u >= left && u <= right ? tunnel.wallH + tunnel.archH + 5 : h
  return Math.max(h, least) - Math.max(0, d - FOOT) * FAR_DROP
}

const faded = (tunnel: Tunnel, z: number, u: number, fade: number): number =>
  WALK_H + (mountainHeight(tunnel, z, u) - WALK_H) * fade

/** The surface between the lateral positions `us`, at a share of its height. */
function mountainSkin(chunk: Chunk, tunnel: Tunnel, span: Span, us: readonly number[], fades: Span): void {
  const [near, far] = span.map((z, end) => us.map(u => chunk.P(z, u, faded(tunnel, z, u, fades[end]))))
  for (let k = 1; k < us.length; k++) {
    const color = mulc(RIDGE, 0.98 + 0.035 * Math.sin(0.08 * (us[k - 1] + us[k]) + 0.031 * span[0]))
    chunk.B.tri(near[k - 1], near[k], far[k], UP, color)
    chunk.B.tri(near[k - 1], far[k], far[k - 1], UP, mulc(color, 0.985))
  }
}

function mountainTree(chunk: Chunk, tunnel: Tunnel, z: number, u: number, k: number, fade = 1): void {
  const F = chunk.frameAt(z, u)
  F.oy += faded(tunnel, z, u, fade)
  cyl(chunk.B, F, 0, 0, 0, 0.18 * k, 0.1 * k, 3.2 * k, 5, colors.trunk)
  ico(chunk.B, F, 0, 4.5 * k, 0, 2.4 * k, 2.8 * k, 2.2 * k, colors.leaf2, colors.leaf, rng(Math.trunc(37 * z + 71 * u)))
}

/** The mountain over one segment of its tunnel. */
export function mountain(chunk: Chunk, tunnel: Tunnel, span: Span, portal: Portal | null): void {
  const [left, right] = outerEdges(tunnel)
  const over = [left - PORTAL_WALL, -13, -6.3, 1, right + PORTAL_WALL, ...tunnel.bores.flat()]
  const us = [...LEFT_SLOPE, ...over, ...RIGHT_SLOPE].sort((a, b) => a - b)
  mountainSkin(chunk, tunnel, span, us, [1, 1])
  if (portal) endCaps(chunk, tunnel, us, portal)
  if ((span[0] - tunnel.from) % 20) return
  const draw = rng(Math.trunc(19 * tunnel.from + 37 * span[0]))
  for (const [u, spread, size, more] of TREE_ROW) {
    mountainTree(chunk, tunnel, span[0] + 1 + 3 * draw(), u + spread * draw(), size + more * draw())
  }
}

/** Closes the mountain around the openings. */
function endCaps(chunk: Chunk, tunnel: Tunnel, us: readonly number[], { z, dir }: Portal): void {
  const [left, right] = outerEdges(tunnel)
  for (let k = 1; k < us.length; k++) {
    const sides = [us[k - 1], us[k]] as const
    const middle = (sides[0] + sides[1]) / 2
    if (tunnel.bores.some(([a, b]) => middle > a && middle < b)) continue
    const top = [mountainHeight(tunnel, z, sides[0]), mountainHeight(tunnel, z, sides[1])] as const
    const isWall = middle >= left - PORTAL_WALL && middle <= right + PORTAL_WALL
    crossWall(chunk, z, sides, Math.min(0, ...top) - WALK_H, top, dir, isWall ? PORTAL : RIDGE)
  }
}

/** The highway tunnel whose mountain reaches a segment outside it. */
export function mountainNear(world: World, { z }: Segment): Tunnel | undefined {
  for (const ahead of [APPROACH, -APPROACH]) {
    const tunnel = world.segAt(z + ahead)?.tunnel
    if (tunnel?.version === 1 && tunnel.bores.length === 2) return tunnel
  }
}

/** The slopes and wing walls beside the road before a portal. */
export function mountainApproach(chunk: Chunk, s: Segment, tunnel: Tunnel): void {
  const span = spanOf(s)
  const portal = s.z < tunnel.from ? tunnel.from : tunnel.to
  const fade = (z: number) => Math.max(0, 1 - Math.abs(z - portal) / APPROACH)
  const fades = [fade(span[0]), fade(span[1])] as const
  const [left, right] = outerEdges(tunnel)
  mountainSkin(chunk, tunnel, span, [...LEFT_SLOPE, left - 0.4], fades)
  mountainSkin(chunk, tunnel, span, [right + 0.4, ...RIGHT_SLOPE], fades)
  for (const u of [left - 0.4, right + 0.4]) {
    const top = [faded(tunnel, span[0], u, fades[0]), faded(tunnel, span[1], u, fades[1])] as const
    wall(chunk, span, u, GH, top, -Math.sign(u), ROCK)
  }
  if (s.i % 4) return
  const z = s.z + 2.5
  mountainTree(chunk, tunnel, z, -58, 0.9, fade(z))
  mountainTree(chunk, tunnel, z, 43, 1.1, fade(z))
}
