// The room behind a shop's glass. Its walls continue the picture on the back wall, so it shifts as one drives by.
import { type Buf, type Cell, DOWN, fp, fx, fz, lin, mulc, type Point, type Rgb, UP, type Vec3 } from '../../geometry'
import type { Chunk } from '../chunk'
import type { Plot } from './building-frame'
import type { Opening } from './storefronts'

const DAY: Rgb = [0.74, 0.77, 0.8]
const LAMP = lin('#fff1d6')
const LAMP_GLOW: Rgb = [1, 0.86, 0.62]
/** the share of the picture that floor, ceiling and side walls repeat */
const EDGE = 0.035

type Corners = readonly [Point, Point, Point, Point]

/** A picture that faces `out` but is lit as if it faced `normal`. */
function roomQ(B: Buf, corners: Corners, out: Vec3, normal: Vec3, color: Rgb, uv: readonly number[]): void {
  const first = B.nv
  B.quad(...corners, out, color, null, uv)
  for (let i = first; i < B.nv; i++) B.n.set(normal, i * 3)
}

/** `turn` says which of the repeated pictures are mirrored. */
export function drawRoom(chunk: Chunk, plot: Plot, opening: Opening, [l, b, w, h]: Cell, turn: number): void {
  const { F, xi, s } = plot
  const { z0, z1, y0, y1, recess, depth } = opening
  const glass = xi + s * recess
  const back = glass + s * depth
  const street = fx(F, -s)
  const room = chunk.stores
  const at = (x: number, y: number, z: number) => fp(F, x, y, z)
  const count = Math.max(1, Math.round((z1 - z0) / (2 * (y1 - y0))))
  const step = (z1 - z0) / count
  /** Texture positions of a picture at its smaller and its larger z: it reads correctly from the street. */
  const edges = (i: number) => (s > 0 === ((i + turn) % 2 === 0) ? [l, l + w] : [l + w, l])

  for (let i = 0; i < count; i++) {
    const [za, zb] = [z0 + i * step, z0 + (i + 1) * step]
    const [ua, ub] = edges(i)
    const level = (y: number, out: Vec3, atBack: number, atGlass: number, shade: number) => {
      const corners = [at(back, y, za), at(back, y, zb), at(glass, y, zb), at(glass, y, za)] as const
      roomQ(room, corners, out, street, mulc(DAY, shade), [ua, atBack, ub, atBack, ub, atGlass, ua, atGlass])
    }
    const wall = [at(back, y0, za), at(back, y0, zb), at(back, y1, zb), at(back, y1, za)] as const
    roomQ(room, wall, street, street, DAY, [ua, b, ub, b, ub, b + h, ua, b + h])
    level(y0, UP, b, b + EDGE * h, 0.82)
    level(y1, DOWN, b + h, b + (1 - EDGE) * h, 0.62)
  }
  for (const [z, dir, i] of [
    [z0, 1, 0],
    [z1, -1, count - 1],
  ]) {
    const [ua, ub] = edges(i)
    const outer = dir > 0 ? ua : ub
    const inner = outer + EDGE * (dir > 0 ? ub - ua : ua - ub)
    const [low, high] = [b + 0.45 * h, b + 0.6 * h]
    const corners = [at(back, y0, z), at(glass, y0, z), at(glass, y1, z), at(back, y1, z)] as const
    roomQ(room, corners, fz(F, dir), street, mulc(DAY, 0.7), [outer, low, inner, low, inner, high, outer, high])
  }
  downlights(chunk, plot, opening, glass + s * 0.45 * depth)
}

function downlights({ B }: Chunk, { F }: Plot, { z0, z1, y1 }: Opening, x: number): void {
  const count = Math.max(1, Math.round((z1 - z0) / 2.4))
  for (let i = 0; i < count; i++) {
    const z = z0 + ((z1 - z0) * (i + 0.5)) / count
    const at = (dx: number, dz: number) => fp(F, x + dx * 0.16, y1 - 0.01, z + dz * 0.16)
    B.quad(at(-1, -1), at(1, -1), at(1, 1), at(-1, 1), DOWN, LAMP, LAMP_GLOW)
  }
}
