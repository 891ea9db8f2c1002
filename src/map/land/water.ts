// What is water and what is land. The waters are drawn coarsely, and then give way around cities and roads.
import type { CityId } from '../../atlas/cities'
import { memo, once } from '../../core/memo'
import { beside, type Located, type MapLine, type MapPoint, samples, walk } from '../geometry/pieces'
import { boxOf, chunked, hull, inBox, nearPoly, smoothLine } from '../geometry/shapes'
import { legPose } from '../network/legs'
import type { Roads } from '../network/roads'
import type { MapEdge } from '../network/types'
import type { WaterTable } from '../tables/rows'
import { type WaterBody, type WaterKind, waterBodies } from './water-bodies'

/** A bridge: from `c0` to `c1` along an edge. */
export interface WaterCrossing {
  c0: number
  c1: number
  kind: WaterKind
  name: string
}

/** What the phone's map shows under the roads. */
export interface MapAreas {
  sea: MapLine | null
  lakes: readonly MapLine[]
  rivers: readonly { w: number; pts: MapLine }[]
  cities: readonly { city: CityId; pts: MapLine }[]
}

/** m between points: of a road that keeps water away, of a city's loops, in the search for bridges, of a drawn river */
const SPACING = { road: 10, outline: 20, bridge: 5, drawn: 60 }
const LAKE_POINTS = 24

export function createWater(map: Roads, table: WaterTable) {
  const { shore } = table
  const bodies = once(() => waterBodies(table))
  const pointsOf = (edge: MapEdge, spacing: number) => samples(map.centreTrack(edge), edge.len, spacing)

  const outlines = once(() =>
    map.cityIds.map(city => {
      const junctions = map.nodes.filter(node => node.city === city).map(({ x, y }): Located => [x, y])
      const loops = map.edges.filter(edge => edge.kind === 'loop' && map.node(edge.a)!.city === city)
      const pts = hull([...junctions, ...loops.flatMap(loop => pointsOf(loop, SPACING.outline))])
      return { city, pts, box: boxOf(pts, shore) }
    }),
  )

  const spurLoops = once(() =>
    map.edges
      .filter(edge => edge.kind === 'spur')
      .map(({ a, ka, pieces, r = 0 }) => ({
        centre: beside(walk(legPose(map.node(a)!, ka), pieces.slice(0, 2)), -r),
        r,
      })),
  )

  // Few roads come near water. A coarse box tells which, and only those are ever sampled closely.
  const roadBoxes = once(() => map.edges.map(edge => ({ edge, box: boxOf(pointsOf(edge, 200), 100 + shore) })))
  const roadPoints = memo((edge: MapEdge) => chunked(pointsOf(edge, SPACING.road), shore))

  function besideRoad(body: WaterBody, x: number, y: number): boolean {
    for (const { edge, box } of roadBoxes()) {
      if (!inBox(box, x, y) || body.bridges.includes(edge.id)) continue
      for (const chunk of roadPoints(edge)) {
        if (inBox(chunk.box, x, y) && chunk.pts.some(point => within(point, x, y, shore))) return true
      }
    }
    return false
  }

  const isLand = (body: WaterBody, x: number, y: number): boolean =>
    outlines().some(({ box, pts }) => inBox(box, x, y) && nearPoly(pts, x, y, shore)) ||
    spurLoops().some(({ centre, r }) => within(centre, x, y, r + shore)) ||
    besideRoad(body, x, y)

  function waterAt(x: number, y: number): WaterBody | null {
    for (const body of bodies()) if (body.covers(x, y, 0)) return body.carve && isLand(body, x, y) ? null : body
    return null
  }

  const bridgesOf = memo((edge: MapEdge | null): readonly WaterCrossing[] => {
    if (!edge) return []
    const found: WaterCrossing[] = []
    let previous: WaterBody | null = null
    for (const [x, y, c] of pointsOf(edge, SPACING.bridge)) {
      const body = waterAt(x, y)
      const c1 = Math.min(edge.len, c + SPACING.bridge / 2)
      if (body && body === previous) found[found.length - 1].c1 = c1
      else if (body) found.push({ c0: Math.max(0, c - SPACING.bridge / 2), c1, kind: body.kind, name: body.name })
      previous = body
    }
    return Object.freeze(found.map(bridge => Object.freeze(bridge)))
  })
  const waterCrossings = (id: string): readonly WaterCrossing[] => bridgesOf(map.edge(id))

  return {
    waterAt,
    waterCrossings,
    /** A bridge of the edge reaches within so many m of `c`. */
    bridgeNear: (id: string, c: number, metres: number): boolean =>
      waterCrossings(id).some(({ c0, c1 }) => c1 > c - metres && c0 < c + metres),
    /** Water as it is drawn lies within so many m: a quick test, which knows nothing of the land that it gave way to. */
    nearWater: (x: number, y: number, metres: number): boolean => bodies().some(body => body.covers(x, y, metres)),

    areas: once(
      (): MapAreas => ({
        sea: table.sea?.pts ?? null,
        lakes: table.lakes.map(({ c, rx, ry }) =>
          Array.from({ length: LAKE_POINTS }, (_, k): MapPoint => {
            const angle = (2 * Math.PI * k) / LAKE_POINTS
            return [c[0] + rx * Math.cos(angle), c[1] + ry * Math.sin(angle)]
          }),
        ),
        rivers: table.rivers.map(({ w, pts }) => ({ w, pts: smoothLine(pts, SPACING.drawn) })),
        cities: outlines().map(({ city, pts }) => ({ city, pts })),
      }),
    ),
  }
}

const within = (point: Located, x: number, y: number, metres: number): boolean =>
  (point[0] - x) ** 2 + (point[1] - y) ** 2 < metres * metres

export type Water = ReturnType<typeof createWater>
