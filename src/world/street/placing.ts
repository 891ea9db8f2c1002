// How things get to the roadside: each object is put into the lists of the segments it stands on. `side` is -1 for the
// left and 1 for the right; distances are from the centre line. All draws come from the scenery's stream.
import { C } from '../constants'
import type { BoxObject, RoadsideObject, Side } from '../roadside-objects'
import type { World } from '../world'

/** Which row a thing belongs to: back row, frontage, sidewalk; a tree on the sidewalk has a pit. */
export const ROW = { back: 0, front: 1, walk: 2, pit: 3 } as const

export const placing = {
  /** Puts a point object on its segment; what lies outside the road is dropped. */
  at<T extends RoadsideObject & { z: number }>(o: T): T {
    this.segAt(o.z)?.sp.push(o)
    this.made?.push(o)
    return o
  },

  /** Puts a long object on every segment it covers. */
  span<T extends RoadsideObject & { z0: number; z1: number }>(o: T): T {
    const end = Math.floor((o.z1 - 0.01) / C.SEG)
    for (let i = Math.floor(o.z0 / C.SEG); i <= end; i++) this.segs[i - this.first]?.sp.push(o)
    this.made?.push(o)
    return o
  },

  /** A building or another solid from `z0` to `z1`, `d` deep behind the line `u0`. */
  box(st: string, side: Side, z0: number, z1: number, u0: number, d: number, h: number, L: number): BoxObject {
    const seed = Math.floor(this.r() * 1e9)
    return this.span<BoxObject>({ t: 'box', st, side, z0, z1, z: z0, u0, d, h0: 0, h, L, seed, col: 0 })
  },

  /** The end of an old house is not drawn where the house before it covers it. */
  hide(b: BoxObject): void {
    const i = b.side < 0 ? 0 : 1
    const p = this.lastOld[i]
    if (p && Math.abs(p.z1 - b.z0) <= 0.05 && p.u0 <= b.u0 && p.u0 + p.d >= b.u0 + b.d && p.h >= b.h) b.hid = true
    this.lastOld[i] = b
  },

  /** The ground beyond the sidewalk: 0 plain, 1 park lawn, 3 station paving. */
  ground(side: Side, z0: number, z1: number, g: number): void {
    for (let i = Math.floor(z0 / C.SEG); i < Math.ceil(z1 / C.SEG); i++) {
      const s = this.segs[i - this.first]
      if (s) s[side < 0 ? 'gL' : 'gR'] = g
    }
  },

  tree(side: Side, z: number, u: number, big: boolean, L: number): void {
    const k = this.r()
    const sp = this.r() < (big ? 0.35 : 0.15) ? 1 : 0
    this.at({ t: 'tree', z, u: side * u, k, sp, big: big ? 1.5 + 0.6 * this.r() : 1, L })
  },

  ped(side: Side, z: number, u: number, pose: number): void {
    const ci = Math.floor(8 * this.r())
    const pants = this.r() < 0.6 ? 0 : 1
    const hair = this.r() < 0.3 ? 1 : 0
    this.at({ t: 'ped', z, u: side * u, ci, pants, hair, pose })
  },
} satisfies ThisType<World>
