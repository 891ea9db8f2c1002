// The scenery of a street: the generator of endless roads fills a scratch world, and what would collide with the cross
// streets, the stations or the plaza is left out.
import { strHash } from '../../core/hash'
import { rng } from '../../core/random'
import type { Sliced } from '../../core/sliced'
import { C } from '../../world/constants'
import type { RoadsideObject } from '../../world/roadside-objects'
import { hasSigns } from '../../world/street/building-record'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { CARRIAGE, MEASURES, STOP } from '../network/measures'
import type { MapEdge } from '../network/types'
import { CITY } from '../road/intercity/cross-section'
import { NOWHERE, scratch } from '../road/scratch'
import {
  itemOf,
  type LayoutItem,
  objectsOf,
  overlaps,
  placeOf,
  type Side,
  type StreetLayout,
  WIRE,
  wire,
} from './items'
import { createDressing } from './quarters/dressing'
import { fitFace } from './quarters/sign-fitting'
import { SIGNS } from './quarters/sign-tables'
import { busyOf, hoodFor } from './quarters/streets'

/** m: so near to a junction's centre a corner belongs to one street only, which builds there `OWN` deep */
const CLEAR = 90
const OWN = 85
/** codes of ground: a filling station's, and the open country's */
export const PAVING = 3
export const MEADOW = 4

const { STATION_HALF } = MEASURES

/** @param end of a road between cities: the city stretch at that end */
export function* streetLayout(out: StreetLayout, edge: MapEdge, c0: number, n: number, end?: 'a' | 'b'): Sliced {
  const key = end ? `${edge.id}:${end}` : edge.id
  const w = scratch(NOWHERE, edge.name, C.OW, strHash(`layout:${key}`), edge.dist)
  const hood = hoodFor(edge, end)
  const dressing =
    hood &&
    createDressing(hood, w.r, { set: SIGNS[hood.id], rg: rng(strHash(`signs:${key}`)), busy: busyOf(edge, hood) })
  w.hood = dressing
  for (let k = 0; k < n; k++) w.add(0, 0, 0)
  yield* w.streetSlices(0, n)
  yield
  takeGround(out, edge, w, c0)
  yield
  const stations = network().stationsOn(edge.id)
  const isInCity = (item: LayoutItem): boolean => !end || (end === 'a' ? item.c1 <= CITY : item.c0 >= edge.len - CITY)
  const isOnStation = (item: LayoutItem): boolean =>
    stations.some(({ c, side }) => side === item.side && overlaps(item, c - STATION_HALF, c + STATION_HALF))
  const items = objectsOf(w)
    .filter(o => !dressing?.off.has(o) && belongs(o, edge))
    .map(o => itemOf(o, c0))
    .filter(item => isInCity(item) && !isOnStation(item) && clearsJunctions(item, edge))
  for (const { o } of items) if (hasSigns(o)) o.sgn = fitFace(o, o.sgn)
  for (const side of [-1, 1])
    wire(
      items.filter(item => item.o.t === 'upole' && item.side === side),
      WIRE,
    )
  out.items.push(...items)
}

function takeGround(out: StreetLayout, edge: MapEdge, w: World, c0: number): void {
  const stations = network().stationsOn(edge.id)
  const plain = isAvenue(edge) ? MEADOW : 0
  for (const s of w.segs) {
    const c = c0 + s.z + C.SEG / 2
    const i = Math.floor(c / C.SEG)
    const code = (drawn: number, side: Side): number => {
      if (stations.some(st => st.side === side && Math.abs(c - st.c) < STATION_HALF - 15)) return PAVING
      return !drawn || drawn === PAVING || c < CLEAR || c > edge.len - CLEAR ? plain : drawn
    }
    out.gL[i] = code(s.gL, -1)
    out.gR[i] = code(s.gR, 1)
    out.mh[i] = s.mh
  }
}

/** Roads out of the grid lead through meadows. */
const isAvenue = ({ kind }: MapEdge): boolean => kind === 'loop' || kind === 'spur'

/** Avenues have only trees and lamps, and filling stations stand only where the map has them. */
function belongs(o: RoadsideObject, edge: MapEdge): boolean {
  if (isAvenue(edge)) return o.t === 'tree' || o.t === 'lamp'
  return o.t === 'box' ? o.st !== 'canopy' && o.st !== 'mart' : o.t !== 'pump' && o.t !== 'gsign'
}

/** m from the street's centre line to the far side of a thing */
function depth({ o, side }: LayoutItem): number {
  const { u, u0 = 0 } = placeOf(o)
  return (o.t === 'box' ? o.u0 + o.d : Math.abs(u ?? u0)) + side * CARRIAGE
}

/**
 * The corner on the right of a car that leaves a junction belongs to its street, up to the stop line. Opposite the stem
 * of a T-junction both streets build up to the centre, and close the row.
 */
function clearsJunctions(item: LayoutItem, edge: MapEdge): boolean {
  const { o, side } = item
  const fromA = item.c0
  const fromB = edge.len - item.c1
  if (o.t === 'lamp' || o.t === 'upole') return Math.min(fromA, fromB) > STOP + (o.t === 'upole' ? 4 : 0)
  const deep = depth(item)
  const clears = (distance: number, node: string, leg: number, isOnRight: boolean): boolean => {
    if (distance >= CLEAR) return true
    const isClosed = !network().node(node)!.legs[(leg + (isOnRight ? 1 : 3)) % 4]
    return deep <= OWN && (isClosed ? distance >= 0 : isOnRight && distance >= STOP)
  }
  return deep < CLEAR && clears(fromA, edge.a, edge.ka, side > 0) && clears(fromB, edge.b, edge.kb, side < 0)
}
