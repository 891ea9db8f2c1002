// Where roads pass over each other. Neither is raised: the one that is driven shows the other on a bridge.
import { memo } from '../../core/memo'
import { C } from '../../world/constants'
import { fault } from '../geometry/fault'
import { samples } from '../geometry/pieces'
import { boxesMeet, boxOf, chunked, crossAll } from '../geometry/shapes'
import type { OverpassRow } from '../tables/rows'
import { grouped } from './grouped'
import type { Hubs } from './hubs'
import { isIntercity } from './legs'
import { HW_OFF, MERGE } from './measures'
import type { Roads } from './roads'
import type { Crossing, CrossingEnd, HubRamp, MapEdge, MapNode, RoadCrossing } from './types'

/** m, width of a deck */
const DECK = { motorway: 2 * (HW_OFF + C.HALF + 3), ramp: 9, other: 2 * C.HALF + C.OW + 3 }
/** m: between the points of a road, and between those that tell roughly where it runs; from a cloverleaf's centre to its crossing; of a ramp that still lie on its motorway */
const SPACING = 5
const ROUGH = 200
const NODE_X = 4
const SPLITTING = 40

/** Finds where two roads cross, and describes the place on each. */
export function crossingFinder(map: Roads & Hubs) {
  const trackOf = (road: MapEdge | HubRamp) => ('kind' in road ? map.centreTrack(road) : map.rampTrack(road))
  const areaOf = memo((road: MapEdge | HubRamp) => boxOf(samples(trackOf(road), road.len, ROUGH), ROUGH / 2))
  const lineOf = memo((road: MapEdge | HubRamp) => chunked(samples(trackOf(road), road.len, SPACING)))

  function endAt(road: MapEdge | HubRamp, c: number): CrossingEnd {
    const place = { id: road.id, c, h: trackOf(road)(c)[2] }
    if (!('kind' in road)) return { kind: 'hub', ...place, w: DECK.ramp }
    return { kind: 'edge', ...place, w: road.kind === 'corridor' ? DECK.motorway : DECK.other }
  }

  const between = (a: MapEdge | HubRamp, b: MapEdge): Crossing[] =>
    boxesMeet(areaOf(a), areaOf(b))
      ? crossAll(lineOf(a), lineOf(b)).map(([alongA, alongB]) => ({ a: endAt(a, alongA), b: endAt(b, alongB) }))
      : []
  return { endAt, between }
}

export const crossingSine = ({ a, b }: Crossing): number => Math.abs(Math.sin(a.h - b.h))

/** The ramp slants into the motorway that it joins. */
export const isMerge = (hub: HubRamp, crossing: Crossing): boolean =>
  crossing.b.id === hub.to.edge && crossing.a.c > hub.len - MERGE.metres && crossingSine(crossing) < MERGE.sine

const isCloverleaf = ({ legs, moves }: MapNode): boolean => legs.every((edge, k) => edge && moves?.[k] === (k + 2) % 4)

export function buildCrossings(map: Roads & Hubs, overpasses: readonly OverpassRow[]) {
  const { endAt, between } = crossingFinder(map)

  function overpass({ upper, lower }: OverpassRow): Crossing[] {
    const [a, b] = [map.edge(upper), map.edge(lower)]
    if (!a || !b) fault(`跨线桥 ${upper} × ${lower} 的路不在地图上`)
    const found = between(a, b)
    return found.length ? found : fault(`跨线桥 ${upper} × ${lower} 找不到交叉处`)
  }

  function cloverleaf({ id }: MapNode): Crossing {
    const [a, b] = [0, 1].map(leg => {
      const { edge, fwd } = map.traverse(id, leg)!
      return { ...endAt(edge, fwd ? NODE_X : edge.len - NODE_X), node: id }
    })
    return { a, b }
  }

  const underRamp = (hub: HubRamp): Crossing[] =>
    map.edges
      .filter(isIntercity)
      .flatMap(edge => between(hub, edge))
      .filter(crossing => !(crossing.b.id === hub.from.edge && crossing.a.c < SPLITTING) && !isMerge(hub, crossing))

  const crossings: readonly Crossing[] = [
    ...overpasses.flatMap(overpass),
    ...map.nodes.filter(isCloverleaf).map(cloverleaf),
    ...map.hubs.flatMap(underRamp),
  ]

  const views = crossings.flatMap(({ a, b }) => [
    { own: a, other: b },
    { own: b, other: a },
  ])
  function seenFrom(kind: CrossingEnd['kind']): (id: string) => RoadCrossing[] {
    const ofRoad = grouped(
      views.filter(({ own }) => own.kind === kind),
      ({ own }) => own.id,
    )
    return id =>
      ofRoad(id).map(({ own, other }) => ({
        c: own.c,
        h: own.h,
        own: own.w,
        other: other.id,
        kind: other.kind,
        ang: other.h,
        w: other.w,
      }))
  }
  return { crossings, crossingsOn: seenFrom('edge'), crossingsOnHub: seenFrom('hub') }
}
