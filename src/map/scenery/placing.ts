// From a fixed layout into a world: every world gets copies, turned round where the edge is driven from b to a.
import { wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import { endOf, type RoadsideKinds, type RoadsideObject, startOf } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import { hasSigns } from '../../world/street/building-record'
import type { World } from '../../world/world'
import { clearOf } from '../road/intercity/overpasses'
import { crossing, driven, type Stretch } from '../road/traversal'
import { type LayoutItem, mirror, placeOf, WIRE } from './items'
import { flipSigns } from './quarters/sign-fitting'

/** Whether a thing from metre `s0` to `s1` of the stretch's line is wanted. */
export type Keep = (s0: number, s1: number) => boolean

/**
 * The kept items as objects of the road on which `stretch` lies.
 * @param begins which of them this stretch puts up, by their first metre; wires also lead to those of the next one
 */
export function copies(
  { run, i0, s0, off }: Stretch,
  items: readonly LayoutItem[],
  keep: Keep,
  begins: (from: number) => boolean = () => true,
): RoadsideObject[] {
  const onLane = crossing(run, 0, off)
  const metre = (c: number): number => onLane(driven(run, c))
  const z = (c: number): number => i0 * C.SEG + metre(c) - s0
  const ends = (c0: number, c1: number): [number, number] => (run.fwd ? [c0, c1] : [c1, c0])
  const span = <T extends { z0: number; z1: number }>(part: T): T => {
    const [from, to] = ends(part.z0, part.z1)
    return { ...part, z0: z(from), z1: z(to) }
  }
  const made: RoadsideObject[] = []
  for (const item of items) {
    const [from, to] = ends(item.c0, item.c1)
    if (!begins(metre(from)) || !keep(metre(from), metre(to))) continue
    const o = { ...item.o }
    const at = placeOf(o)
    at.z = z(from)
    if (at.z0 !== undefined) at.z0 = at.z
    if (at.z1 !== undefined) at.z1 = z(to)
    // The end of a house is covered by its neighbour only in the direction in which they were made.
    if (o.t === 'box' && o.hid) o.hid = false
    if (o.t === 'venue')
      Object.assign(o, { dz: z(o.dz), main: o.main && span(o.main), tower: o.tower && span(o.tower) })
    if (o.t === 'pyl' || o.t === 'upole') {
      const next = run.fwd ? o.z2 : item.prev
      o.z2 = typeof next === 'number' && keep(metre(next), metre(next)) ? z(next) : null
    }
    if (!run.fwd) turnRound(o, item, 2 * off)
    made.push(o)
  }
  return made
}

function turnRound(o: RoadsideObject, { side }: LayoutItem, K: number): void {
  mirror(o, side, K)
  if (hasSigns(o)) o.sgn = flipSigns(o.sgn)
  if (o.t === 'flora' || o.t === 'wood') o.flip = 1
  if (o.t === 'spurMark') {
    o.dz = -(o.dz ?? 0)
    o.rot = wrapAngle((o.rot ?? 0) + Math.PI)
  }
}

/** What stands on no segment is dropped. */
export function place(w: World, ...args: Parameters<typeof copies>): void {
  for (const copy of copies(...args)) {
    const o = w.ovps && w.segAt(startOf(copy)) ? clearOf(w, copy, w.ovps) : copy
    if (o) hang(w, o)
  }
}

function hang(w: World, o: RoadsideObject): void {
  const begin = w.first * C.SEG
  if (o.t !== 'box' && o.t !== 'venue') {
    w.segAt(startOf(o))?.sp.push(o)
    return
  }
  // A long thing is drawn from its first segment: where the road begins inside it, from the road's.
  if (o.z0 < begin && o.z1 > begin) {
    o.seg0 = w.first
    if (o.t === 'venue') o.z = begin
  }
  if (o.t === 'box') w.span(o)
  else w.at(o)
}

/** Takes things off the road that stand between two positions, a long one from all of its segments. */
export function removeObjects(w: World, from: number, to: number, isGone: (o: RoadsideObject) => boolean): void {
  const gone = new Set(w.segmentsBetween(from, to).flatMap(s => s.sp.filter(isGone)))
  let [first, last] = [from, to]
  for (const o of gone) {
    first = Math.min(first, startOf(o))
    last = Math.max(last, endOf(o))
  }
  // Other worlds may share the segments that lose nothing.
  for (const s of w.segmentsBetween(first, last)) if (s.sp.some(o => gone.has(o))) s.sp = s.sp.filter(o => !gone.has(o))
  const poles = [...gone].filter(o => o.t === 'upole')
  if (poles.length) cutWires(w.segmentsBetween(first - WIRE, last), poles)
}

/** No wire ends in the air where a pole has stood. */
function cutWires(segments: readonly Segment[], gone: readonly RoadsideKinds['upole'][]): void {
  const isLoose = (o: RoadsideObject): o is RoadsideKinds['upole'] =>
    o.t === 'upole' && gone.some(({ z, u }) => z === o.z2 && u === o.u)
  for (const s of segments) if (s.sp.some(isLoose)) s.sp = s.sp.map(o => (isLoose(o) ? { ...o, z2: null } : o))
}
