// The street that crosses over an underpass, with its lamps and houses. In its frames x runs across it, in the direction
// of the road below, and z along it.

import type { Building } from '../../../world/street/building-record'
import type { SurfaceRoad } from '../../../world/structures/records'
import { DOWN, Fr, type Frame, fp, fx, type Rgb, UP, type Vec3 } from '../../geometry'
import { colors } from '../../look/colors'
import { box, CLOSED } from '../../shapes'
import { building } from '../buildings/buildings'
import type { Chunk } from '../chunk'
import type { Span } from '../faces'
import { FAR_DROP, LINE_H, SIDES, WALK_H } from '../ground'
import { LINE_E } from '../palettes'
import { LAMP } from './bores'

/** m along the street, from the middle of the road below */
const LEVEL = 40
/**
 * Pieces are straight, so the bends 40 m to either side fall on a joint only while halfLength is a
 * multiple of 5.
 */
const PIECE = 5
const LAMPS = [-85, -51, -17, 17, 51, 85]
const BLOCKS = [
  { u: -75, st: 'office', h: 24 },
  { u: -35, st: 'resi', h: 16 },
  { u: 35, st: 'office', h: 24 },
  { u: 75, st: 'resi', h: 16 },
] as const

/**
 * Up to 40 m either way the street is level; beyond that it sinks with the distance, at u = 75 by
 * 35 * FAR_DROP. Road, lamps and houses all get their place here, so they sink together.
 * Subtracting O turns world coordinates into the chunk's own.
 */
function frameOn({ O }: Chunk, { frame: { x, y, z, rx, rz } }: SurfaceRoad, u: number, h = 0): Frame {
  const drop = Math.max(0, Math.abs(u) - LEVEL) * FAR_DROP
  return Fr([x + rx * u - O[0], y - drop + h - O[1], z + rz * u - O[2]], rz, -rx)
}

export function surfaceRoad(chunk: Chunk, road: SurfaceRoad): void {
  // The last piece is laid whole even where less is left: a halfLength of 12 gives pieces from -12
  // to 13.
  for (let u = -road.halfLength; u < road.halfLength; u += PIECE) piece(chunk, road, u)
  for (const u of LAMPS) lamp(chunk, frameOn(chunk, road, u))
  BLOCKS.forEach(({ u, st, h }, k) => {
    for (const s of SIDES) {
      const place = { z: road.z, z0: road.z, z1: road.z, side: s, u0: 8, d: 8, h0: 0 }
      // Two houses that face each other share a seed but not a `col`: for k = 2 they get 7 and 6,
      // and none of the eight repeats. `xi` and `xo` must agree with u0 and u0 + d, here 8 and 16.
      const house: Building = { t: 'box', st, h, ...place, col: 3 * k + (s < 0 ? 1 : 0), seed: road.seed + k, shop: -1 }
      building(chunk, house, { F: frameOn(chunk, road, u, WALK_H), L2: 7, xi: 8 * s, xo: 16 * s, s })
    }
  })
}

function piece(chunk: Chunk, road: SurfaceRoad, u: number): void {
  const [A, B] = [frameOn(chunk, road, u), frameOn(chunk, road, u + PIECE)]
  const face = ([x0, x1]: Span, [y0, y1]: Span, out: Vec3, color: Rgb, glow?: Rgb) =>
    chunk.B.quad(fp(A, x0, y0, 0), fp(A, x1, y1, 0), fp(B, x1, y1, 0), fp(B, x0, y0, 0), out, color, glow)
  const kerb = road.halfWidth
  const edge = kerb + road.walk
  face([-kerb, kerb], [0, 0], UP, colors.road)
  for (const side of SIDES) {
    const flat = (from: number, to: number, h: number, color: Rgb, glow?: Rgb) =>
      face([side * from, side * to], [h, h], UP, color, glow)
    // One normal serves the whole piece, because both its frames point the same way.
    const upright = (x: number, heights: Span, dir: number, color: Rgb) =>
      face([side * x, side * x], heights, fx(A, dir), color)
    flat(kerb, edge, WALK_H, colors.walk)
    flat(edge, edge + 6, -0.15, colors.grass2)
    upright(kerb, [0, WALK_H], -side, colors.curb)
    // From the road below one sees the parapet's back.
    for (const dir of SIDES) upright(edge, [0.45, 0.85], dir, colors.rail)
    flat(edge, edge + 0.12, 0.85, colors.rail)
    flat(kerb - 0.24, kerb - 0.16, LINE_H, colors.white, LINE_E)
    // Each side lays one strip; together they make a double line with a gap of 0.08 m.
    flat(0.04, 0.12, LINE_H, colors.yellow, LINE_E)
  }
}

function lamp({ B }: Chunk, F: Frame): void {
  const x = 5.15
  box(B, F, x - 0.07, x + 0.07, 0, 5.5, -0.07, 0.07, colors.pole2)
  box(B, F, x - 1.6, x + 0.1, 5.35, 5.5, -0.18, 0.18, colors.pole2, null, CLOSED)
  const at = (out: number, z: number) => fp(F, x - out, 5.33, z)
  // Hangs 0.02 m below the arm's underside at 5.35, so that the two faces do not coincide.
  B.quad(at(0.8, -0.16), at(1.5, -0.16), at(1.5, 0.16), at(0.8, 0.16), DOWN, colors.lightN, LAMP)
}
