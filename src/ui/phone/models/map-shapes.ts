// What the phone's maps have in common: their record, and how lines and areas of the map become points of a drawing that is
// 200 units wide.
import { type CityMap, cityMap, type MapLine, type MapPoint, type MapPose } from '../../../map/loaded'
import { emptyFrame } from '../../../world/frames'
import { type MapMode, mapUnder, type PhoneDrive } from './drive'
import { type Projection, pointsOf, pointText } from './point-text'
import type { MapKind } from './snapshot'

export interface PhoneMapSnapshot {
  height: number
  mode: MapMode
  /** name of the mode, for the button that changes it */
  toggle: string | null
  /** a press opens the large map */
  open: boolean
  /** km/h */
  limit: number | null
  /** where areas and streets lie in the picture, as a transform */
  ground: string
  /** null on generated roads */
  areas: MapArea[] | null
  /** the generated road and the blocks beside it, as points */
  road: string
  leftBlocks: string
  rightBlocks: string
  streets: MapStreet[]
  /** path data of the oncoming lanes and of the line before them */
  opposingPath: string
  yellowPath: string
  crosses: { points: string; opposing: boolean }[]
  route: string
  /** from the passenger to his destination */
  job: string
  labels: { x: string; y: string; text: string }[]
  light: { point: [x: string, y: string]; state: 'g' | 'y' | 'r' } | null
  /** the road is the player's turf */
  gold: boolean
  player: [x: number, y: number]
  /** degrees */
  playerRot: number
  pin: MapPin
  pin2?: MapPin
}

export interface MapArea {
  kind: 'sea' | 'lake' | 'river' | 'city'
  points: string
  /** of a river */
  width: number
}

export interface MapStreet {
  kind: string
  points: string
}

export interface MapPin {
  shown: boolean
  transform: string
  kind: MapKind
  label: string
}

export const WIDTH = 200

export const MAP_MODE_LABELS: Record<MapMode, string> = { near: '附近', city: '城区', all: '全程' }

const PIN_LABELS: Partial<Record<MapKind, string>> = {
  stop: '站',
  pax: '起',
  chase: '追',
  'energy-ev': '电',
  'energy-fuel': '油',
}
export const pinLabel = (kind: MapKind): string => PIN_LABELS[kind] ?? '终'

export const emptyPhoneMap: PhoneMapSnapshot = {
  height: 96,
  mode: 'near',
  toggle: null,
  open: false,
  limit: null,
  ground: '',
  areas: null,
  road: '',
  leftBlocks: '',
  rightBlocks: '',
  streets: [],
  opposingPath: '',
  yellowPath: '',
  crosses: [],
  route: '',
  job: '',
  labels: [],
  light: null,
  gold: false,
  player: [100, 84],
  playerRot: 0,
  pin: { shown: false, transform: '', kind: 'pax', label: '起' },
}

export function pinAt(project: Projection, point: MapPoint | null | undefined, kind: MapKind, label: string): MapPin {
  const transform = point ? `translate(${pointText(project(point[0], point[1]))})` : ''
  return { shown: Boolean(point), transform, kind, label }
}

export type Bounds = readonly [minX: number, minY: number, maxX: number, maxY: number]

export function boundsOf(lines: readonly (MapLine | null | undefined)[]): Bounds | null {
  let box: [number, number, number, number] | null = null
  for (const line of lines) {
    for (const [x, y] of line ?? []) {
      box ??= [x, y, x, y]
      box = [Math.min(box[0], x), Math.min(box[1], y), Math.max(box[2], x), Math.max(box[3], y)]
    }
  }
  return box
}

export const around = ([x, y]: MapPoint, halfWidth: number, halfHeight = halfWidth): Bounds => [
  x - halfWidth,
  y - halfHeight,
  x + halfWidth,
  y + halfHeight,
]

const overlap = (a: Bounds, b: Bounds): boolean => a[0] < b[2] && b[0] < a[2] && a[1] < b[3] && b[1] < a[3]

export const isInside = ([x, y]: MapPoint, [x0, y0, x1, y1]: Bounds): boolean => x > x0 && x < x1 && y > y0 && y < y1

interface AreaShape {
  kind: MapArea['kind']
  line: MapLine
  width: number
  box: Bounds
}

/** The map never changes: its areas are measured once. */
const shapes = new WeakMap<CityMap, AreaShape[]>()

/** Cities lie above the water. */
function mapAreaShapes(map: CityMap): AreaShape[] {
  let known = shapes.get(map)
  if (!known) {
    const { sea, lakes, rivers, cities } = map.queries.areas()
    const shape = (kind: MapArea['kind'], line: MapLine, width = 0): AreaShape => {
      const [x0, y0, x1, y1] = boundsOf([line]) ?? [0, 0, 0, 0]
      const half = width / 2
      return { kind, line, width, box: [x0 - half, y0 - half, x1 + half, y1 + half] }
    }
    known = [
      ...(sea ? [shape('sea', sea)] : []),
      ...lakes.map(lake => shape('lake', lake)),
      ...rivers.map(({ w, pts }) => shape('river', pts, w)),
      ...cities.map(({ pts }) => shape('city', pts)),
    ]
    shapes.set(map, known)
  }
  return known
}

/** @param scale units for a metre */
export const areasInBox = (map: CityMap, box: Bounds, project: Projection, scale: number): MapArea[] =>
  mapAreaShapes(map)
    .filter(area => overlap(area.box, box))
    .map(({ kind, line, width }) => ({
      kind,
      points: pointsOf(line, project),
      width: Number((width * scale).toFixed(2)),
    }))

/** The map, for a drive that is on it. */
export const onRealMap = (sim: PhoneDrive): CityMap | null => mapUnder(sim, cityMap())

/** The open road of a road trip knows no limit. */
const NO_LIMIT = 999

export function shownLimit(sim: PhoneDrive): number | null {
  const limit = sim.limit()
  return limit === NO_LIMIT ? null : limit
}

const road = emptyFrame()

/** Where the car is on the map, and where it faces. */
export function phoneMapPose({ world, p }: PhoneDrive): MapPose {
  const { x, z, th, rx, rz } = world.frame(p.z, road)
  return [x + rx * p.x, -(z + rz * p.x), th + p.psi]
}

export const degrees = (radians: number): number => (radians * 180) / Math.PI
