// The ground and the tools of a destination: boxes, gates, canopies and its name. Places are given by the road position
// and by the distance from the road's middle on the destination's side; left of the road everything is mirrored.

import { C } from '../../../world/constants'
import type { VenueObject } from '../../../world/roadside-objects'
import { type Cell, Fr, type Frame, fp, fx, lin, type Rgb, UP } from '../../geometry'
import { mark } from '../../light/marks'
import { colors } from '../../look/colors'
import { venueCell } from '../../look/materials'
import { ALL5, artX, box, CLOSED, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { shopColor, weathered } from '../palettes'

/** m, the building line */
export const E = C.HALF + C.WALK

const COLORS: Record<string, Rgb> = {
  hospital: lin('#c0392b'),
  school: lin('#2e7d4f'),
  station: lin('#1f5fa8'),
  rail: lin('#1d5fae'),
  airport: lin('#1f5fa8'),
  metro: lin('#c0392b'),
  mall: weathered(lin('#8e44ad')),
  market: weathered(lin('#d35400')),
  office: lin('#2c3e50'),
  hotel: lin('#8a6d3b'),
  stadium: lin('#16a085'),
  resi: lin('#7f6a4f'),
  park: lin('#2e7d32'),
  old: lin('#8b2f23'),
  site: lin('#2c3e50'),
  port: lin('#1f6f8b'),
  factory: lin('#6d4c41'),
}

export interface Gate {
  /** road positions of its posts */
  a: number
  b: number
  u: number
  h: number
  /** m, thickness of the beam with the name */
  beam: number
  color: Rgb
  cap: Rgb
  ink: Rgb
}

export type Site = ReturnType<typeof createSite>

/** Span and drop-off spot as a driver sees them who comes the other way. */
function venueMirror(v: VenueObject, zc: number): VenueObject {
  const mirror = <T extends { z0: number; z1: number }>(span: T): T => ({
    ...span,
    z0: 2 * zc - span.z1,
    z1: 2 * zc - span.z0,
  })
  return {
    ...mirror(v),
    dz: 2 * zc - v.dz,
    main: v.main && mirror(v.main),
    tower: v.tower && mirror(v.tower),
  }
}

export function createSite(chunk: Chunk, record: VenueObject) {
  const { B, V } = chunk
  const zc = (record.z0 + record.z1) / 2
  const isLeft = record.side < 0
  const v = isLeft ? venueMirror(record, zc) : record
  const K = record.K ?? 0
  const F = frameOf(chunk, zc, isLeft ? K : null)
  const name = (): Cell | null => (v.label ? venueCell(v.label) : null)

  /** The height follows the width where a name would be too long. */
  const lettering = (height: number, widest: number) => Math.min(widest, 4 * height)

  const site = {
    chunk,
    F,
    v,
    /** road position of the drop-off spot */
    spot: v.dz,
    color: v.kind in COLORS ? COLORS[v.kind] : shopColor(v.sc),

    /** Depth in the frame of a road position. */
    at: (z: number): number => zc - z,

    /** The real road position and lateral place. */
    road: (z: number, u: number): { z: number; u: number } => (isLeft ? { z: 2 * zc - z, u: -K - u } : { z, u }),

    solid(
      za: number,
      zb: number,
      u0: number,
      u1: number,
      y0: number,
      y1: number,
      color: Rgb,
      faces?: number,
      glow?: Rgb,
    ): void {
      box(B, F, u0, u1, y0, y1, zc - zb, zc - za, color, glow, faces ?? (y0 > C.CAM_H ? CLOSED : ALL5))
      if (y0 > 1 || y1 < 3 || Math.min(zb - za, u1 - u0) < 2) return
      mark(chunk, 'block', Fr(fp(F, 0, 0, zc - (za + zb) / 2), F.rx, F.rz), u0, u1, (zb - za) / 2, y1)
    },

    /** The name, to be read from the road, on a plane along it. */
    roadText(z: number, u: number, y: number, height: number, widest: number, color: Rgb = colors.white): void {
      const w = lettering(height, widest)
      if (w > 0) artX(V, F, u - 0.03, zc - z - w / 2, zc - z + w / 2, y, y + w / 4, -1, name(), color)
    },

    /** The name, to be read by who approaches, on a plane across the road. */
    frontText(z: number, u: number, y: number, height: number, widest: number, color: Rgb = colors.white): void {
      const w = lettering(height, widest)
      if (w > 0) textQ(V, F, name(), u - w / 2, u + w / 2, y, y + w / 4, zc - z, color)
    },

    /** On both visible faces of the main building. */
    facadeName(y: number, color?: Rgb): void {
      const { main } = v
      if (!main) return
      site.roadText((main.z0 + main.z1) / 2, main.u0 - 0.06, y, 2.5, main.z1 - main.z0 - 4, color)
      site.frontText(main.z0 - 0.08, main.u0 + main.d / 2, y, 2.5, main.d - 2, color)
    },

    canopy(a: number, b: number, u0: number, u1: number, y: number, color: Rgb): void {
      site.solid(a, b, u0, u1, y, y + 0.35, color)
      const between = b - a - 2
      const step = Math.max(4, between / Math.max(1, Math.round(between / 7)))
      for (let z = a + 1; z <= b - 0.9; z += step) {
        site.solid(z - 0.12, z + 0.12, u0 + 0.35, u0 + 0.6, 0, y, colors.steel)
      }
    },

    gate({ a, b, u, h, beam, color, cap, ink }: Gate): void {
      for (const z of [a, b]) site.solid(z - 0.4, z + 0.4, u, u + 0.8, 0, h, color)
      site.solid(a, b, u + 0.1, u + 0.7, h - beam, h - 0.05, color)
      site.solid(a - 0.7, b + 0.7, u - 0.3, u + 1.1, h, h + 0.35, cap)
      site.roadText((a + b) / 2, u + 0.1, h - beam + 0.1, beam - 0.25, b - a - 1.4, ink)
    },

    /** Raised ground that follows the road. */
    slab(a: number, b: number, u0: number, u1: number, y0: number, y1: number, color: Rgb): void {
      const [start, end] = [site.road(a, u0), site.road(b, u1)]
      const [z0, z1] = [Math.min(start.z, end.z), Math.max(start.z, end.z)]
      const inner = site.road(a, u0).u
      const outer = site.road(a, u1).u
      const side = Math.sign(outer - inner)
      const wall = (za: number, ua: number, zb: number, ub: number, out: readonly [number, number, number]) =>
        B.quad(chunk.P(za, ua, y0), chunk.P(zb, ub, y0), chunk.P(zb, ub, y1), chunk.P(za, ua, y1), out, color)
      for (let z = z0; z < z1; ) {
        const next = Math.min(z1, (Math.floor(z / C.SEG) + 1) * C.SEG)
        const top = [chunk.P(z, inner, y1), chunk.P(next, inner, y1), chunk.P(next, outer, y1)] as const
        B.quad(...top, chunk.P(z, outer, y1), UP, color)
        const right = fx(chunk.frameAt(z, 0), side)
        wall(z, inner, next, inner, [-right[0], 0, -right[2]])
        wall(z, outer, next, outer, right)
        z = next
      }
      for (const [z, dir] of [
        [z0, 1],
        [z1, -1],
      ]) {
        const { rx, rz } = chunk.frameAt(z, 0)
        wall(z, inner, z, outer, [-rz * dir, 0, rx * dir])
      }
    },
  }
  return site
}

/** Left of the road it is turned round, and stands beyond the oncoming lanes. */
function frameOf(chunk: Chunk, zc: number, left: number | null): Frame {
  if (left === null) return chunk.frameAt(zc, 0)
  const { ox, oy, oz, rx, rz } = chunk.frameAt(zc, -left)
  return Fr([ox, oy, oz], -rx, -rz)
}
