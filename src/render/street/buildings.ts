// Buildings and everything else with a flat ground plan.
import type { BoxObject } from '../../world/roadside-objects'
import { fp, fx, fz, type Vec3 } from '../geometry'
import { facade } from '../look/facade-atlas'
import { box } from '../shapes'
import type { Chunk } from './chunk'
import { wallColor } from './palettes'

/** m, one storey and one window axis; a tile of the atlas shows four by four */
const STOREY = 3.2
const TILE = 4

/**
 * The frame sits at the middle of the ground plan, so the box reaches half its depth and half its
 * length to either side.
 */
export function drawBox(chunk: Chunk, { side, z0, z1, u0, d, h0, h, col, st, hid }: BoxObject): void {
  const frame = chunk.frameAt((z0 + z1) / 2, side * (u0 + d / 2))
  const [x, z] = [d / 2, (z1 - z0) / 2]
  const color = wallColor(col)
  box(chunk.B, frame, -x, x, h0, h0 + h, -z, z, color)
  if (h < 2 * STOREY || !facade.has(st)) return
  const [low, high] = [h0 + STOREY, h0 + h]
  const tile = facade.rect(st)
  // Whole windows only: a wall of 14 m has 14 / 3.2 = 4.375, rounded to 4 axes, which is one tile
  // across. Rows count from one storey up, so the ground floor stays plain.
  const windows = (x0: number, z0: number, x1: number, z1: number, out: Vec3) => {
    const across = Math.round(Math.hypot(x1 - x0, z1 - z0) / STOREY) / TILE
    const up = Math.round((high - low) / STOREY) / TILE
    const uv = [0, 0, across, 0, across, up, 0, up]
    const at = (x: number, y: number, z: number) => fp(frame, x, y, z)
    chunk.F.quad(at(x0, low, z0), at(x1, low, z1), at(x1, high, z1), at(x0, high, z0), out, color, null, uv, tile)
  }
  // Windows hang 2 cm in front of the wall, or the two surfaces would flicker. On the right side
  // the road lies at negative x.
  const road = -side * (x + 0.02)
  windows(road, -z, road, z, fx(frame, -side))
  if (!hid) windows(-x, z + 0.02, x, z + 0.02, fz(frame, 1))
}
