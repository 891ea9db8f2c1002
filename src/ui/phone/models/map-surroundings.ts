// The small map where the car drives on the seven-city map: water, cities and streets around it, and the planned way.

import { HOME_CITY } from '../../../atlas/cities'
import type { CityMap, MapLine, MapPoint } from '../../../map/loaded'
import { emptyFrame } from '../../../world/frames'
import { ROADS } from '../../../world/names'
import type { PhoneDrive } from './drive'
import { areasInBox, around, degrees, type MapArea, type MapStreet, onRealMap, phoneMapPose, WIDTH } from './map-shapes'
import type { MapView } from './mini-map'
import { type Projection, pointText, textOf } from './point-text'
import { runs, steps } from './road-lines'
import type { MapKind } from './snapshot'

/** Units by which a drawn street may miss its own line */
const OFF = 0.12
/** m between the points of the way */
const SPACING = 20

/** m that the car drives until its surroundings are written anew: up to there the same drawing is only moved and turned */
const STILL = 60

/** What lies around a place, in units from there. */
interface Ground {
  map: CityMap
  place: MapPoint
  scale: number
  height: number
  /** streets of the player's turf */
  owned: number
  areas: MapArea[]
  streets: MapStreet[]
}
let ground: Ground | undefined

export function surroundings(sim: PhoneDrive, map: CityMap, view: MapView, roads: Record<string, unknown> = {}) {
  const { height, scale, turn, project } = view
  const [x, y] = phoneMapPose(sim)
  const turf = sim.mapTaxi ? roads : {}
  const owned = Object.keys(turf).length
  const isKnown = ground?.map === map && ground.scale === scale && ground.height === height && ground.owned === owned
  if (!isKnown || Math.hypot(x - ground!.place[0], y - ground!.place[1]) > STILL) {
    ground = { map, place: [x, y], scale, height, owned, ...layers(map, [x, y], view, turf) }
  }
  const { place, areas, streets } = ground!
  const unmapped = unmappedRoad(sim, view, fromPlace(place, scale))
  return {
    road: '',
    leftBlocks: '',
    rightBlocks: '',
    opposingPath: '',
    yellowPath: '',
    crosses: [],
    ground: `translate(${pointText(project(place[0], -place[1]))}) rotate(${(-degrees(turn)).toFixed(2)})`,
    areas,
    streets: unmapped.length ? [...streets, ...unmapped] : streets,
  }
}

/** Of a point on the ground of the world. */
const fromPlace =
  ([x, y]: MapPoint, scale: number): Projection =>
  (X, Z) => [(X - x) * scale, (Z + y) * scale]

function layers(map: CityMap, place: MapPoint, { height, carY, scale }: MapView, roads: Record<string, unknown>) {
  const radius = Math.hypot(WIDTH / 2, Math.max(carY, height - carY)) / scale + 40 + STILL
  const project = fromPlace(place, scale)
  return {
    areas: areasInBox(map, around(place, radius), (x, y) => project(x, -y), scale),
    streets: map.world.streetsNear(place[0], -place[1], radius).map(({ id, kind, pts }) => ({
      kind: isTurf(map, id, roads) ? `${kind} turf` : kind,
      points: textOf(thinned(pts, project)),
    })),
  }
}

export function isTurf({ queries }: CityMap, id: string, roads: Record<string, unknown> = {}): boolean {
  const edge = queries.edge(id)
  if (edge?.kind !== 'street' || !roads[edge.name]) return false
  return (ROADS as readonly string[]).includes(edge.name) && queries.node(edge.a)?.city === HOME_CITY
}

/** Without the points that lie on the way between others: each costs time whenever the map is painted. */
export function thinned(line: MapLine, project: Projection): MapPoint[] {
  const points = line.map(([x, y]) => project(x, y))
  let from = 0
  return points.filter((_, i) => {
    const isKept = i === 0 || i === points.length - 1 || isBent(points, from, i + 1)
    if (isKept) from = i
    return isKept
  })
}

/** Whether a straight line from one point to another would miss what lies between them. */
function isBent(points: readonly MapPoint[], from: number, to: number): boolean {
  const [[x, y], [toX, toY]] = [points[from], points[to]]
  const [dx, dy] = [toX - x, toY - y]
  const most = OFF * Math.hypot(dx, dy)
  for (let i = from + 1; i < to; i++) {
    if (Math.abs((points[i][0] - x) * dy - (points[i][1] - y) * dx) > most) return true
  }
  return false
}

const frame = emptyFrame()

/** Service areas and their ramps are laid with the road: the map doesn't know them. */
function unmappedRoad({ world }: PhoneDrive, { z0, z1, step }: MapView, project: Projection): MapStreet[] {
  const isUnmapped = (z: number) => {
    const segment = world.segAt(z)
    return Boolean(segment && (segment.sa !== undefined || segment.ramp === 'sa' || segment.ramp === 'on'))
  }
  const at = (z: number) => {
    const { x, z: Z } = world.frame(z, frame)
    return project(x, Z)
  }
  return runs(z0, z1, isUnmapped).map(([from, to]) => ({
    kind: 'corridor',
    points: textOf([...steps(from, to, step), to].map(at)),
  }))
}

/** The kerb at which the ride of a map taxi ends. */
export function kerbOf({ mapTaxi, nav }: PhoneDrive): { edge: string; c: number } | undefined {
  return mapTaxi && nav?.dest.kind === 'depot' ? nav.dest : undefined
}

const lengthOf = (line: MapLine): number =>
  line.reduce((sum, [x, y], i) => sum + (i ? Math.hypot(x - line[i - 1][0], y - line[i - 1][1]) : 0), 0)

/** The next `most` m of the planned way in map coordinates; null without one. */
export function routeOnMap(sim: PhoneDrive, kind: MapKind, most: number): MapLine | null {
  const map = onRealMap(sim)
  const { nav } = sim
  if (!map || !nav || !(kind === 'free' || sim.mapTaxi)) return null
  const here = map.world.locate(sim.world, sim.p.z)
  if (!here) return []
  const { routing } = map
  const kerb = kerbOf(sim)
  if (routing.open(sim, here)) {
    return routing.trim(routing.line(nav.plan, nav.i, SPACING, most + here.s, kerb), here.s)
  }
  const approach = routing.approach(here, nav.plan, SPACING)
  const left = most - lengthOf(approach)
  return left > 0 ? [...approach, ...routing.line(nav.plan, nav.i, SPACING, left, kerb)] : approach
}

export function goalOnMap(sim: PhoneDrive): MapPoint | null {
  const map = onRealMap(sim)
  const { nav } = sim
  if (!map || !nav) return null
  const place = nav.dest.kind === 'station' ? nav.dest : kerbOf(sim)
  if (place) return map.routing.curbPose(place)
  const node = map.queries.node(nav.plan.steps.at(-1)?.node ?? '')
  return node && [node.x, node.y]
}
