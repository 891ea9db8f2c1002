// The map's fixed destinations: their buildings take the place of the street's own.
import type { Sliced } from '../../core/sliced'
import { C } from '../../world/constants'
import type { BoxObject, RoadsideObject, VenueBlock } from '../../world/roadside-objects'
import { venueCampus } from '../../world/venues/kinds'
import { EDGE, venueParts } from '../../world/venues/parts'
import { network } from '../network/build'
import { MEASURES } from '../network/measures'
import type { MapEdge } from '../network/types'
import { itemOf, type LayoutItem, mirror, overlaps, placeOf, type Side, type StreetLayout } from './items'
import { cutBox } from './quarters/sign-fitting'

/** m of an ordinary place before and beyond its door */
const PLACE_BACK = 24
const PLACE_AHEAD = 16
/** m: the gap to its neighbours, the shortest rest of one that stays, and the view of its door that trees leave free */
const GAP = 0.5
const SHORTEST = 6
const DOOR = 10

/** Centre-line metres. */
interface Plot {
  side: Side
  z0: number
  z1: number
  door: number
}

export function* placeLayout(out: StreetLayout, edge: MapEdge): Sliced {
  for (const { id, kind, name, c, side } of network().placesOn(edge.id)) {
    yield
    const campus = venueCampus(kind, name)
    const [back, ahead] = campus ? [MEASURES.PLACE_HALF, MEASURES.PLACE_HALF] : [PLACE_BACK, PLACE_AHEAD]
    // It is built for the driver who has it on his right; `turned` leads there and back.
    const turned = (z: number): number => (side > 0 ? z : edge.len - z)
    const parts = venueParts(kind, name, turned(c), `place:${id}`, turned(c) - back, turned(c) + ahead)
    const span = <T extends { z0: number; z1: number }>(part: T): T =>
      side > 0 ? part : { ...part, z0: turned(part.z1), z1: turned(part.z0) }
    const { z0, z1 } = span(parts)
    out.items = out.items.flatMap(item => makeWay(item, { side, z0, z1, door: c }))
    for (const part of [...parts.boxes, ...parts.decor]) {
      // The far side of a large site is the street's.
      if (part.t === 'tree' && part.u < 0) continue
      const o: RoadsideObject = part.t === 'tree' ? { ...part, z: turned(part.z) } : { ...span(part), z: span(part).z0 }
      if (o.t === 'venue') {
        const block = (b?: VenueBlock | null) => (b ? span(b) : null)
        Object.assign(o, { trees: [], K: C.OW, dz: c, main: block(o.main), tower: block(o.tower) })
      }
      if (side < 0) mirror(o, 1, C.OW)
      out.items.push(itemOf(o))
    }
    const lawn = campus || kind === 'park' ? 1 : 0
    out[side > 0 ? 'gR' : 'gL'].fill(lawn, Math.floor(z0 / C.SEG), Math.floor((z1 - 0.01) / C.SEG) + 1)
  }
}

/** What remains of something that the street had put there. The sidewalk keeps its furniture. */
function makeWay(item: LayoutItem, { side, z0, z1, door }: Plot): LayoutItem[] {
  const { o } = item
  if (item.side !== side) return [item]
  const far = (o.t === 'box' ? o.u0 + o.d : Math.abs(placeOf(o).u ?? 0)) - (side < 0 ? C.OW : 0)
  const isBehindWalk = far > EDGE + (o.t === 'box' ? 0.2 : -0.2)
  const isOn = (margin: number): boolean => overlaps(item, z0 - margin, z1 + margin)
  switch (o.t) {
    case 'box':
      return isOn(GAP) && isBehindWalk ? outerPieces(o, z0 - GAP, z1 + GAP) : [item]
    case 'blade':
      return isOn(2) ? [] : [item]
    case 'tree':
      return isOn(0) && (isBehindWalk || Math.abs(o.z - door) < DOOR) ? [] : [item]
    case 'pav':
    case 'ped':
    case 'crane':
      return isOn(GAP) && isBehindWalk ? [] : [item]
    default:
      return [item]
  }
}

function outerPieces(box: BoxObject, from: number, to: number): LayoutItem[] {
  const pieces = [cutBox(box, { z1: from, cut: 'a' }), cutBox(box, { z: to, z0: to, cut: 'b' })]
  return pieces.filter(({ z0, z1 }) => z1 - z0 >= SHORTEST).map(piece => itemOf(piece))
}
