// Where two roads cross outside the cities, the one that is not driven passes overhead. Trees, plants and gantries keep
// clear of its deck, piers and embankments, whichever of them is placed first.
import { wrapAngle } from '../../../core/math'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import type { RoadsideKinds, RoadsideObject } from '../../../world/roadside-objects'
import type { World } from '../../../world/world'
import { network } from '../../network/build'
import type { OverpassShape } from '../records'
import { type Stretch, zAt } from '../traversal'

/** m: underside and top of the deck, length of an embankment */
const OV_Y = 6
const OV_TOP = 7.3
const OV_BANK = 70
/** m: how far a gantry moves at most, and how far behind the road's beginning a bridge is forgotten */
const GANTRY_MOVE = 120
const FORGOTTEN = 600

/** A ramp that passes its own motorway is laid in the same world: either bridge would stand across the other road. */
export const selfCross = (hub: string, edge: string): boolean => network().hub(hub)!.from.edge === edge

export function overpasses(w: World, stretch: Stretch): void {
  const { run, i0, n, off } = stretch
  if (w.lite) return
  for (const crossing of network().crossingsOn(run.edge.id)) {
    if (crossing.kind === 'hub' && selfCross(crossing.other, run.edge.id)) continue
    const z = zAt(stretch, crossing.c)
    const rot = crossing.ang - crossing.h - (run.fwd ? 0 : Math.PI)
    if (z >= i0 * C.SEG && z < (i0 + n) * C.SEG) addOverpass(w, z, -off, rot, crossing)
  }
}

/** @param rot how far the other road is turned to the right */
export function addOverpass(w: World, z: number, u: number, rot: number, widths: { w: number; own: number }): void {
  const shape = shapeOf(w, w.at({ t: 'ovp', z, u, rot: wrapAngle(rot), w: widths.w, own: widths.own }))
  w.ovps = [...(w.ovps ?? []).filter(other => other.z > w.first * C.SEG - FORGOTTEN), shape]
  const gantries: RoadsideKinds['gantry'][] = []
  for (const s of w.segmentsBetween(z - shape.reach, z + shape.reach)) {
    const kept = s.sp.flatMap(o => {
      if (o.t !== 'gantry' || !gantryOnBridge(w, o.z, [shape])) return clearOf(w, o, [shape]) ?? []
      gantries.push(o)
      return []
    })
    if (kept.length < s.sp.length || kept.some((o, k) => o !== s.sp[k])) s.sp = kept
  }
  for (const gantry of gantries) w.at({ ...gantry, z: gantryClear(w, gantry.z) })
}

const frame = emptyFrame()

function shapeOf(w: World, { z, u, rot, w: width, own }: RoadsideKinds['ovp']): OverpassShape {
  const cos = Math.cos(rot)
  const sin = Math.sin(rot) || 1e-6
  const { x, z: worldZ, rx, rz } = w.frame(z, frame)
  const hw = width / 2
  const ww = hw + 1.5 * OV_TOP
  const L = (own / 2 + 3.5 + hw * Math.abs(cos)) / Math.max(0.25, Math.abs(sin)) + 12
  const piers = [-1, 1].map(side => {
    const X = side * (own / 2 + 2.7)
    const ends = [(1 - hw - X * cos) / sin, (hw - 1 - X * cos) / sin]
    return { X, z0: Math.min(...ends), z1: Math.max(...ends) }
  })
  const [Rx, Rz] = [rx * cos - rz * sin, rz * cos + rx * sin]
  return { z, x0: x + rx * u, z0: worldZ + rz * u, rx, rz, Rx, Rz, hw, ww, L, piers, reach: L + OV_BANK + ww + 10 }
}

/** How near to a bridge's parts something must not come, m: deck, piers, and the embankment's height under it. */
interface Margins {
  deck?: number
  pier: number
  mound?: number
}

function collides(w: World, z: number, u: number, shapes: readonly OverpassShape[], margins: Margins): boolean {
  return shapes.some(shape => {
    if (Math.abs(shape.z - z) >= shape.reach) return false
    const { deck, pier, mound } = margins
    const { rx, rz, Rx, Rz, hw, L } = shape
    const f = w.frame(z, frame)
    const dx = f.x + f.rx * u - shape.x0
    const dz = f.z + f.rz * u - shape.z0
    // Across and back along the road below, then the road above.
    const [fx, fz] = [rx * dx + rz * dz, rx * dz - rz * dx]
    const [across, along] = [Math.abs(Rx * dx + Rz * dz), Math.abs(Rx * dz - Rz * dx)]
    return (
      (deck !== undefined && across <= hw + deck && along <= L + deck) ||
      shape.piers.some(({ X, z0, z1 }) => Math.abs(fx - X) < 0.5 + pier && fz > z0 - pier && fz < z1 + pier) ||
      (mound !== undefined && moundHeight(shape, across, along) > mound)
    )
  })
}

function moundHeight({ hw, ww, L }: OverpassShape, across: number, along: number): number {
  if (along < L || along > L + OV_BANK) return 0
  const left = 1 - (along - L) / OV_BANK
  const foot = hw + (ww - hw) * left
  return across <= hw ? OV_TOP * left : across < foot ? (OV_TOP * left * (foot - across)) / (foot - hw) : 0
}

/** What remains of a tree or a clump of plants beside the bridges; anything else stays as it is. */
export function clearOf(w: World, o: RoadsideObject, shapes: readonly OverpassShape[]): RoadsideObject | null {
  if (o.t === 'tree') {
    const { z, u, k, big = 1, sp } = o
    const crown = (1.4 + 0.7 * k) * big
    const isTall = 0.15 + (sp ? 2.7 : 2.3) * big + 2 * crown > OV_Y - 0.3
    return collides(w, z, u, shapes, { deck: isTall ? crown : undefined, pier: crown, mound: 1 }) ? null : o
  }
  if (o.t !== 'flora') return o
  const way = o.flip ? -1 : 1
  const isLaid = (z: number): boolean => !!w.segAt(z)
  const p = o.p.filter(([dz, du]) => {
    const z = o.z + way * dz
    return !collides(w, isLaid(z) ? z : o.z, o.u + way * du, shapes, { pier: 1.1 })
  })
  return p.length === o.p.length ? o : p.length ? { ...o, p } : null
}

function gantryOnBridge(w: World, z: number, shapes: readonly OverpassShape[]): boolean {
  for (let u = -C.HALF - 1.15; u <= C.HALF + 3.7; u += 0.5) {
    if (collides(w, z, u, shapes, { deck: 3, pier: 1, mound: 0.3 })) return true
  }
  return false
}

/** The nearest free place for a gantry, rather earlier than later; `z` itself where there is none. */
export function gantryClear(w: World, z: number): number {
  const { ovps } = w
  if (!ovps || !w.segAt(z)) return z
  for (let d = 0; d <= GANTRY_MOVE; d += C.SEG) {
    for (const at of [z - d, z + d]) if (w.segAt(at) && !gantryOnBridge(w, at, ovps)) return at
  }
  return z
}
