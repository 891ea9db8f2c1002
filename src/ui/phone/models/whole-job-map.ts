// The small map with the whole way on it, north up: to the passenger and on to where he wants to go.

import type { CityMap, MapLine, MapNavigation, MapPoint, MapPosition, RoutePlan } from '../../../map/loaded'
import type { TaxiOrder } from '../../../taxi/types'
import { emptyFrame } from '../../../world/frames'
import type { PhoneDrive } from './drive'
import {
  areasInBox,
  around,
  type Bounds,
  boundsOf,
  degrees,
  emptyPhoneMap,
  isInside,
  MAP_MODE_LABELS,
  onRealMap,
  type PhoneMapSnapshot,
  phoneMapPose,
  pinAt,
  pinLabel,
  shownLimit,
  WIDTH,
} from './map-shapes'
import { kerbOf } from './map-surroundings'
import { type Projection, pointsOf } from './point-text'
import { steps } from './road-lines'
import type { MapKind } from './snapshot'

/** m between the points of long lines */
const SPACING = 60
/** m around everything, both sides together */
const MARGIN = 900
/** The picture moves in steps of this many m, so that what stands still need not be drawn anew. */
const GRID = 50
/** The sign of the speed limit covers the upper corner, from this share of the width left of the middle; it yields to the car. */
const SIGN_FROM_MIDDLE = 0.22

export interface RouteLines {
  nav: MapNavigation | null
  /** the way that is left */
  line: MapLine
  /** the road that the car is on, from end to end */
  whole: MapLine
}

export function mapRouteLines(sim: PhoneDrive): RouteLines {
  const map = onRealMap(sim)
  const nav = sim.nav ?? null
  const here = map?.world.locate(sim.world, sim.p.z)
  if (!map || !here) return { nav, line: [], whole: [] }
  return { nav, line: nav ? wayLeft(sim, map, here, nav) : wayToBay(sim), whole: roadUnder(map, here) }
}

/** A truck whose bay lies on this very street has no navigation: the street leads there. */
function wayToBay(sim: PhoneDrive): MapLine {
  const bay = sim.mapTaxi ? null : sim.navTarget()
  if (!bay) return []
  return [...steps(sim.p.z, bay.z, SPACING), bay.z].map(z => {
    const { x, z: south } = bay.w.frame(z, emptyFrame())
    return [x, -south]
  })
}

/** Both lines change when the car takes another road. */
let road = { key: '', line: [] as MapLine }
let route: { plan?: RoutePlan; i?: number; line: MapLine } = { line: [] }

function roadUnder({ queries, routing }: CityMap, { from, leg, hub }: MapPosition): MapLine {
  const key = hub ? `hub:${hub}` : `${from}:${leg}`
  if (road.key !== key) {
    const line = hub ? routing.rampPts(queries.hub(hub)!, SPACING) : routing.wayPts(routing.hop(from, leg)!, SPACING)
    road = { key, line }
  }
  return road.line
}

const at = ([x, y]: readonly [number, number, number]): MapPoint => [x, y]

function wayLeft(sim: PhoneDrive, { routing }: CityMap, here: MapPosition, { plan, i }: MapNavigation): MapLine {
  if (route.plan !== plan || route.i !== i) {
    route = { plan, i, line: routing.line(plan, i, SPACING, Number.POSITIVE_INFINITY, kerbOf(sim)) }
  }
  if (routing.open(sim, here)) return routing.trim(route.line, here.s)
  return [...routing.approach(here, plan, SPACING), ...route.line]
}

const jobs = new WeakMap<TaxiOrder, { ends: unknown[]; line: MapLine | null }>()

/** From the passenger who is still to be picked up to where he wants to go. */
export function offerJobPath(sim: PhoneDrive): MapLine | null {
  const map = onRealMap(sim)
  const { order } = sim
  if (!map || !sim.mapTaxi || order?.stage !== 'pickup') return null
  const { mapPick, mapDest } = order
  if (!mapPick || !mapDest) return null
  let job = jobs.get(order)
  if (job?.ends[0] !== mapPick || job.ends[1] !== mapDest) {
    const line = map.routing.pathBetween(mapPick, mapDest, SPACING)
    job = { ends: [mapPick, mapDest], line: line?.length ? line : null }
    jobs.set(order, job)
  }
  return job.line
}

/** The kerb that a map taxi drives to now. */
export function mapGoalPose(sim: PhoneDrive): MapPoint | null {
  const map = onRealMap(sim)
  const { stage, mapPick, mapDest } = (sim.mapTaxi && sim.order) || {}
  const target = stage === 'pickup' ? mapPick : stage === 'trip' ? mapDest : null
  return map && target ? map.routing.curbPose(target) : null
}

type Still = Pick<PhoneMapSnapshot, 'areas' | 'streets' | 'labels'>
let still: { key: string; map?: CityMap; layers: Still } = { key: '', layers: emptyPhoneMap }

/** @param aspect height by width of the place on the phone */
export function projectPhoneMapWhole(
  sim: PhoneDrive,
  kind: MapKind,
  height: number,
  aspect: number,
): PhoneMapSnapshot | null {
  const map = onRealMap(sim)
  if (!map) return null
  const pose = phoneMapPose(sim)
  const { nav, line, whole } = mapRouteLines(sim)
  const job = offerJobPath(sim)
  const goal = mapGoalPose(sim)
  const here = at(pose)
  const box = boundsOf([[here], line, nav || line.length || goal ? null : whole, job, goal && [goal]])
  if (!box) return null

  const [x0, y0, x1, y1] = box
  const [seenWidth, seenHeight] = aspect > height / WIDTH ? [height / aspect, height] : [WIDTH, WIDTH * aspect]
  const fit = Math.min(seenWidth / (x1 - x0 + MARGIN), seenHeight / (y1 - y0 + MARGIN))
  const scale = Number(fit.toPrecision(2))
  const [x, y] = [(x0 + x1) / 2, (y0 + y1) / 2].map(middle => Math.round(middle / GRID) * GRID) as [number, number]
  const project: Projection = (px, py) => [WIDTH / 2 + (px - x) * scale, height / 2 - (py - y) * scale]
  const key = [x, y, scale, height].join(':')
  if (still.key !== key || still.map !== map) {
    const seen = around([x, y], (WIDTH / 2 + 5) / scale, (height / 2 + 5) / scale)
    still = { key, map, layers: stillLayers(map, seen, project, scale) }
  }
  const player = project(here[0], here[1]) as [number, number]
  const isUnderSign = player[0] < WIDTH / 2 - seenWidth * SIGN_FROM_MIDDLE && player[1] < height / 2
  return {
    ...emptyPhoneMap,
    ...still.layers,
    height,
    mode: 'all',
    toggle: MAP_MODE_LABELS.all,
    open: true,
    limit: isUnderSign ? null : shownLimit(sim),
    route: pointsOf(line.length ? [here, ...line] : [], project),
    job: pointsOf(job ?? [], project),
    player,
    playerRot: degrees(pose[2]),
    pin: pinAt(project, line.at(-1) ?? goal, kind, pinLabel(kind)),
    pin2: pinAt(project, job?.at(-1), 'dest', pinLabel('dest')),
  }
}

const stillLayers = (map: CityMap, seen: Bounds, project: Projection, scale: number): Still => ({
  areas: areasInBox(map, seen, project, scale),
  streets: map.routing
    .overview()
    .filter(({ pts }) => pts.some(point => isInside(point, seen)))
    .map(({ kind, pts }) => ({ kind, points: pointsOf(pts, project) })),
  labels: map.routing
    .cityLabels()
    .filter(({ x, y }) => isInside([x, y], seen))
    .map(({ x, y, name }) => {
      const [lx, ly] = project(x, y)
      return { x: lx.toFixed(1), y: ly.toFixed(1), text: name }
    }),
})
