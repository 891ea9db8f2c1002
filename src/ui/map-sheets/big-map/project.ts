// The big map as a record, in pixels of its area. North is up.

import { r1 } from '../../../core/math'
import type { CityMap, MapGoal, MapPoint } from '../../../map/loaded'
import { promiseOf } from '../../../taxi/orders/promise'
import type { Snapshot } from '../../kit/actions'
import type { PhoneDrive } from '../../phone/models/drive'
import {
  areasInBox,
  around,
  degrees,
  isInside,
  type MapArea,
  type MapPin,
  type MapStreet,
  onRealMap,
  phoneMapPose,
  pinAt,
  pinLabel,
} from '../../phone/models/map-shapes'
import { type Projection, pointsOf } from '../../phone/models/point-text'
import { far, spanOf } from '../../phone/models/road-trip'
import type { MapKind } from '../../phone/models/snapshot'
import { type MapSheetView, SHEET_MPU_RANGE, type SheetLines, type Size, sheetLines } from './view'

/**
 * Already projected: pixels from the upper left corner of the area, with y growing downwards.
 */
interface Label {
  x: number
  y: number
  text: string
}

export interface MapSheetSnapshot extends Snapshot {
  width: number
  height: number
  title: string
  kind: MapKind
  /** real streets, not the overview */
  near: boolean
  /**
   * Null when there is neither an offer nor a way with a known length. An empty `next` leaves out
   * its line.
   */
  info: { dest: string; left: string; span: string; next: string } | null
  bar: { width: number; label: string }
  areas: MapArea[]
  streets: MapStreet[]
  /** of cities, and of streets */
  labels: Label[]
  names: Label[]
  /**
   * Points for a polyline; the empty string means that nothing is drawn. The same holds for `job`.
   */
  route: string
  job: string
  pin: MapPin
  pin2: MapPin
  player: MapPoint
  /** degrees */
  playerRot: number
  follow: boolean
  zoomIn: boolean
  zoomOut: boolean
}

/** Trucks know no passengers. */
const TAXI_TITLES: Partial<Record<MapKind, string>> = { pax: '去接乘客', dest: '送乘客', chase: '跟车' }
const STATION_TITLES: Partial<Record<MapKind, string>> = {
  'energy-ev': '去充电',
  'energy-fuel': '去加油',
}
const SCALE_STEPS_KM = [0.2, 0.5, 1, 2, 5, 10, 20, 50, 100]
/** px */
const SHORTEST_BAR = 40
/** Below so many metres per pixel streets are drawn as they are, and named. */
const NEAR = 15
/**
 * Metres per pixel below which streets get names. It has to stay under NEAR, so that the names are
 * sought among real streets and not among the lines of the overview.
 */
const NAMED = 6
const MOST_NAMES = 16
/** px that a character of a name takes, with its air */
const LETTER = 14
/** px that characters reach below their line, with the edge around them */
const UNDERLENGTH = 8
/** m beyond the area that are drawn */
const BEYOND = 80
/** m/s along the last street */
const KERB_PACE = 10

/**
 * Takes the first step that is long enough. With 5 m per pixel and a scale of 2, 0.2 km gives 20
 * px and 0.5 km gives 50 px, so the bar is 50 px wide and says 500 米. If no step reaches 40 px,
 * the longest is used. The steps must therefore stay in ascending order.
 */
function scaleBar(mpu: number, scale: number): MapSheetSnapshot['bar'] {
  const width = (km: number) => (km * 1000) / scale / mpu
  const km = SCALE_STEPS_KM.find(step => width(step) >= SHORTEST_BAR) ?? SCALE_STEPS_KM.at(-1)!
  return { width: r1(width(km)), label: km < 1 ? `${km * 1000} 米` : `${km} 公里` }
}

/** m along its street to a kerb: the guidance ends at the junction before it. */
function lastStreet({ queries, world }: CityMap, goal: MapGoal): number {
  const edge = goal.kind === 'depot' && queries.edge(goal.edge)
  if (!edge) return 0
  // The goal's node and leg tell from which end the street is entered, and so the direction in
  // which the metres to the kerb are counted. Both are compared, because a street may begin and
  // end at the same node.
  const isForward = edge.a === goal.node && edge.ka === goal.leg
  return world.laneAt(edge.id, goal.c, isForward ? 1 : -1) ?? 0
}

/**
 * Running guidance comes first, then the kerb that fits the stage of the order. While the guidance
 * is rerouting the result is null, without falling back to the order.
 */
function wayLeft(sim: PhoneDrive, map: CityMap): { name: string; left: number; secs: number } | null {
  const guide = sim.nav && sim.navGuide?.()
  if (guide) {
    const { kind, dest, left, secs } = guide
    // With 900 m left to the junction and 50 m along the last street, 950 m are shown and 5 s are
    // added.
    const street = lastStreet(map, dest)
    return kind === 'reroute' ? null : { name: dest.name, left: left + street, secs: secs + street / KERB_PACE }
  }
  const { stage, mapPick, mapDest } = sim.order ?? {}
  const kerb = stage === 'pickup' ? mapPick : stage === 'trip' ? mapDest : null
  const left = kerb ? map.routing.curbLeft(sim, kerb) : null
  // A length exists only if there was a kerb, hence the assertion on `kerb`. The time is a plain
  // estimate: 1200 m make 120 s.
  return left === null ? null : { name: kerb!.name, left, secs: left / KERB_PACE }
}

/**
 * A ringing offer takes the place of the current way, with the distance to the passenger as
 * `left`. Otherwise the result is null without a way, even if `next` has a text.
 */
function infoOf(sim: PhoneDrive, map: CityMap, { offer, job }: SheetLines): MapSheetSnapshot['info'] {
  if (offer) {
    const { pax, pickKm, km } = offer
    const span = `全程约 ${km.toFixed(1)} 公里 · 约 ${promiseOf(sim, offer).mins} 分钟`
    return { dest: pax.dest, left: `接驾 ${pickKm.toFixed(1)} 公里`, span, next: '' }
  }
  const way = wayLeft(sim, map)
  const next = job && sim.order?.km ? `接到后送客约 ${sim.order.km} 公里` : ''
  return way && { dest: way.name, left: far(sim, way.left), span: spanOf(way.secs), next }
}

/**
 * A taxi's titles win over those of the stations. Without a taxi, `dest` matches neither table and
 * ends as 导航 or 地图.
 */
const titleOf = ({ mapTaxi }: PhoneDrive, kind: MapKind, nav: boolean): string =>
  (mapTaxi && TAXI_TITLES[kind]) || STATION_TITLES[kind] || (nav ? '导航' : '地图')

/**
 * Takes both texts as centred on x. Names of 3 and 5 characters collide when they are less than 56
 * px apart sideways and less than 18.2 px in height.
 */
const covers = (a: Label, b: Label): boolean =>
  Math.abs(a.y - b.y) < LETTER * 1.3 && Math.abs(a.x - b.x) < ((a.text.length + b.text.length) * LETTER) / 2

/**
 * Builds one picture from the drive and the view, without changing either. Null means that the
 * drive isn't on a real map.
 */
export function projectMapSheet(
  sim: PhoneDrive,
  mapKind: MapKind,
  view: MapSheetView,
  [width, height]: Size,
): MapSheetSnapshot | null {
  const map = onRealMap(sim)
  if (!map) return null
  const { mpu, follow } = view
  const [carX, carY, heading] = phoneMapPose(sim)
  // While following, the view's own centre is ignored and the car's place is read anew for each
  // snapshot.
  const [cx, cy] = follow ? [carX, carY] : [view.cx, view.cy]
  // Map y grows to the north and pixel y downwards, hence the minus. In an area of 360 × 480 at 2
  // m per pixel, a point 100 m east and 50 m north of the centre lands on 230, 215.
  const project: Projection = (x, y) => [r1(width / 2 + (x - cx) / mpu), r1(height / 2 - (y - cy) / mpu)]
  // Half of each side in metres, plus the edge: 360 px at 2 m per pixel reach 440 m.
  const reach = [width, height].map(side => (side / 2) * mpu + BEYOND)
  const seen = around([cx, cy], reach[0], reach[1])
  const labelAt = ([px, py]: MapPoint, text: string): Label => {
    const [x, y] = project(px, py)
    return { x, y, text }
  }

  const near = mpu < NEAR
  // The world counts z against the map's y, so the centre goes in with its sign turned and the
  // points are turned back. The radius is the diagonal of the reach, so that the corners of the
  // area get their streets as well.
  const roads = near
    ? map.world
        .streetsNear(cx, -cy, Math.hypot(...reach))
        .map(run => ({ ...run, pts: run.pts.map(([x, z]): MapPoint => [x, -z]) }))
    : map.routing.overview().filter(({ pts }) => pts.some(point => isInside(point, seen)))
  const labels = map.routing
    .cityLabels()
    .filter(({ x, y }) => isInside([x, y], seen))
    .map(({ x, y, name }) => labelAt([x, y], name))
    // A city at the lower edge keeps the feet of its name.
    .map(label => (label.y > height ? label : { ...label, y: Math.min(label.y, height - UNDERLENGTH) }))
  const names: Label[] = []
  // Earlier names keep their place: a later one is dropped if it repeats a text or covers a city
  // or a name already set. A street made of several edges is thus named once.
  for (const { id, pts } of mpu < NAMED ? roads : []) {
    const edge = map.queries.edge(id)
    // The middle by count of points, not by length.
    const middle = pts[Math.floor(pts.length / 2)]
    if (edge?.kind !== 'street' || !isInside(middle, seen) || names.length === MOST_NAMES) continue
    const name = labelAt(middle, edge.name)
    if (![...labels, ...names].some(other => other.text === name.text || covers(other, name))) names.push(name)
  }

  const lines = sheetLines(sim)
  const { offer, nav, line, job, goal } = lines
  // An offer is shown as a pickup, whatever kind the caller passed.
  const kind = offer ? 'pax' : mapKind
  // The route starts at the car itself, so no gap opens between the car and the line. The first
  // pin stands at the end of that line, or at the goal if there is none; the second at the end of
  // the job. The zoom buttons switch off 1% before the limits, at 0.808 and 247.5, so a tiny
  // rounding difference can't leave one enabled at its end.
  return {
    ...{ width, height, kind, near, labels, names, follow },
    title: offer ? '新订单' : titleOf(sim, kind, nav),
    info: infoOf(sim, map, lines),
    bar: scaleBar(mpu, sim.distanceScale),
    areas: areasInBox(map, seen, project, 1 / mpu),
    streets: roads.map(({ kind, pts }) => ({ kind, points: pointsOf(pts, project) })),
    route: nav ? pointsOf([[carX, carY], ...line], project) : '',
    job: pointsOf(job ?? [], project),
    pin: pinAt(project, (nav && line.at(-1)) || goal, kind, pinLabel(kind)),
    pin2: pinAt(project, job?.at(-1), 'dest', pinLabel('dest')),
    player: project(carX, carY),
    playerRot: degrees(heading),
    zoomIn: mpu > SHEET_MPU_RANGE.min * 1.01,
    zoomOut: mpu < SHEET_MPU_RANGE.max * 0.99,
  }
}
