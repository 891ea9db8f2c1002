// What bored tunnels and covered cuttings share: walls, portals, lamps.
import type { Bore, Tunnel } from '../../../world/structures/records'
import { DOWN, Fr, type Frame, lin, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../chunk'
import { around, between, type Span } from '../faces'
import type { Side } from '../ground'

export const TUNNEL_LOW = lin('#4f5c62')
export const TUNNEL_ROOF = lin('#626c70')
export const PORTAL = lin('#d4d0c5')
export const NAME_INK = lin('#a5433e')
export const LAMP: Rgb = [1.1, 0.92, 0.64]

/** m: the dark lower part of a wall */
export const DADO = 1.2
/** flat pieces of a vault */
export const ARCH_PIECES = 12
/** m from one lamp to the next, and from a lamp's segment to its middle */
export const LAMP_EVERY = 15
export const LAMP_MIDDLE = 2.1

export interface BoreWall {
  u: number
  /** of its bore */
  side: Side
  /** it stands between two bores */
  inner: boolean
  /** lateral position of the lamps beside it */
  lampU: number
}

export function wallsOf({ bores }: Tunnel): BoreWall[] {
  return bores.flatMap(([left, right], k): BoreWall[] => {
    const [middle, reach] = [(left + right) / 2, (0.55 * (right - left)) / 2]
    return [
      { u: left, side: -1, inner: k < bores.length - 1, lampU: middle - reach },
      { u: right, side: 1, inner: k > 0, lampU: middle + reach },
    ]
  })
}

/** Point `j` of a vault, from the top of the left wall to that of the right one. */
export function archPoint({ wallH, archH }: Tunnel, [left, right]: Bore, j: number): [u: number, h: number] {
  const angle = (j * Math.PI) / ARCH_PIECES
  return [(left + right) / 2 - ((right - left) / 2) * Math.cos(angle), wallH + archH * Math.sin(angle)]
}

export interface Portal {
  z: number
  /** 1 at the entrance, which looks at approaching traffic; -1 at the exit */
  dir: 1 | -1
}

export function portalIn({ from, to }: Tunnel, [z0, z1]: Span): Portal | null {
  if (z0 === from) return { z: from, dir: 1 }
  return z1 === to ? { z: to, dir: -1 } : null
}

/** A frame `before` m outside a portal, whose z points out of the tunnel. */
export function outside(chunk: Chunk, { z, dir }: Portal, before: number, u: number): Frame {
  const { ox, oy, oz, rx, rz } = chunk.frameAt(z - dir * before, u)
  return Fr([ox, oy, oz], dir * rx, dir * rz)
}

export const hasLamps = ({ from }: Tunnel, z: number): boolean => (z - from) % LAMP_EVERY === 0

export function ceilingLamp(chunk: Chunk, z: number, u: number, h: number): void {
  chunk.B.quad(...between(chunk, around(z + LAMP_MIDDLE, 1.1), [u - 0.12, h], [u + 0.12, h]), DOWN, colors.lightN, LAMP)
}

/** The road's paving stops short of the wall. */
export function wallFoot(chunk: Chunk, [z0, z1]: Span, { u, side, inner }: BoreWall): void {
  if (!inner) chunk.strip(z0, z1, u - side * 0.35, u, -0.02, colors.concrete)
}
