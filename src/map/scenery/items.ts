// The records of a fixed layout. Along the road everything counts centre-line metres from the edge's a end; across it,
// from the middle of the lanes that lead from a to b.
import { endOf, type RoadsideObject, rightSide, startOf } from '../../world/roadside-objects'
import type { World } from '../../world/world'

export type Side = -1 | 1

export interface LayoutItem {
  /** a template: worlds get copies of it */
  o: RoadsideObject
  c0: number
  c1: number
  side: Side
  /** of a pole or pylon: where its wire leads when the edge is driven from b to a */
  prev?: number | null
}

export interface StreetLayout {
  items: LayoutItem[]
  /** beside a motorway's main line */
  hw: LayoutItem[]
  /** for each 5 m: the ground beyond the left and the right sidewalk, and the manhole */
  gL: number[]
  gR: number[]
  mh: number[]
}

export const emptyLayout = (): StreetLayout => ({ items: [], hw: [], gL: [], gR: [], mh: [] })

/** The fields by which roadside objects say where they stand: no kind has all of them. */
export interface Placed {
  z: number
  z0?: number
  z1?: number
  z2?: number | null
  u?: number
  u0?: number
  side?: Side
  /** moved out by the oncoming lanes already */
  shL?: boolean
}

export const placeOf = (o: RoadsideObject): Placed => o as Placed

/** An object of a scratch world that began at metre `c` of the edge. */
export function itemOf(object: RoadsideObject, c = 0): LayoutItem {
  const o = { ...object }
  const at = placeOf(o)
  for (const key of ['z', 'z0', 'z1', 'z2'] as const) if (typeof at[key] === 'number') at[key] += c
  return { o, c0: startOf(o), c1: endOf(o), side: rightSide(o) ? 1 : -1 }
}

/** All that stands in a scratch world, each thing once. */
export const objectsOf = (w: World): RoadsideObject[] => [...new Set(w.segs.flatMap(s => s.sp))]

export const overlaps = ({ c0, c1 }: LayoutItem, from: number, to: number): boolean => c1 > from && c0 < to

export const byStart = (a: LayoutItem, b: LayoutItem): number => a.c0 - b.c0

/** m: the longest wire between two poles */
export const WIRE = 45

/** Joins the neighbours of one line of poles or pylons that stand less than `reach` m apart. */
export function wire(poles: readonly LayoutItem[], reach: number): void {
  const line = [...poles].sort(byStart)
  for (const [k, pole] of line.entries()) {
    const to = (other?: LayoutItem): number | null => (other && Math.abs(other.c0 - pole.c0) < reach ? other.c0 : null)
    placeOf(pole.o).z2 = to(line[k + 1])
    pole.prev = to(line[k - 1])
  }
}

/** Turns a copy into what a driver from the other direction sees; `K` is the distance between the two directions' lanes. */
export function mirror(o: RoadsideObject, side: Side, K: number): void {
  const at = placeOf(o)
  if (at.side) at.side = at.side > 0 ? -1 : 1
  if (at.u !== undefined) at.u = -at.u - K
  if (at.u0 !== undefined) at.u0 += side * K
  if (side > 0 && o.t !== 'lamp') at.shL = true
  else if (at.shL) at.shL = false
}
