// The road of a bus line. It is laid whole from the line's manifest, the same every time, and then never turns, forks or
// forgets: a saved run goes on on the road that it left. The small worlds of a junction's scenery share these
// operations but none of the fields, so no operation that the base calls may read them.
import { clone } from '../../core/plain-data'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { intersection, intersectionSegment } from '../../world/junction'
import { turnD } from '../../world/junction-shape'
import { endOf, type RoadsideObject, startOf } from '../../world/roadside-objects'
import type { Obstacle } from '../../world/segments'
import { World } from '../../world/world'
import { type BusRoute, type BusStop, EVERY_ROUTE, type RouteSignal, TOWN_LIMIT } from '../manifest'
import type { BusStation } from '../service/record'
import { energyFuelBays, energyServiceArea } from './route-energy'
import {
  decorate,
  height,
  JUNCTION_ROOM,
  limitSigns,
  meanderCurve,
  overlaps,
  PLATFORM_ROOM,
  removeObjects,
  structures,
} from './route-scenery'

/** The versions are those of the shift and the run: an older run keeps its older road. */
export interface BusWorldOptions {
  bridgeVersion?: number
  tunnelVersion?: number
  worldGenerationVersion?: number
  energyVersion?: number
  /** what the run's scenario parks in the lanes */
  obstacles?: readonly Obstacle[]
}

/** m of road beyond the end of the service, so that nobody sees it end */
const BEYOND = 1000
/** segments whose roadside is solved at once */
const BLOCK = 36
/** m from the centre line: a building that stands back so far leaves room for a platform */
const SET_BACK = C.HALF + 3.2
/** of cross streets that the manifest does not name, by the signal's index */
const CROSS_STREETS = ['人民路', '育才路', '滨江大道']
const TWO_WAY = { owIn: C.OW, owS: C.OW, owX: C.OW, xd: 0 } as const

/** m around the bus in which walls count, and after which they are chosen anew */
const WALLS = { reach: 100, again: 30 }

const isWall = ({ kind }: Obstacle): boolean => kind === 'tunnelWall' || kind === 'bridgeRail'

function curveAt(route: BusRoute, z: number): number {
  const turn = route.turns.findLast(({ start, end }) => start <= z && z < end)
  if (!turn) return meanderCurve(route, z)
  if (turn.junction) return turnD(TWO_WAY, turn.dir)[Math.floor((z - turn.start) / C.SEG)] * 5
  return (turn.angle * 25) / (turn.end - turn.start)
}

function blocksPlatform(o: RoadsideObject, stops: readonly BusStop[]): boolean {
  if (o.t === 'bstop') return true
  // It lies far behind the platform, and the tea garden's stop is named after it.
  if (o.t === 'busLandscape') return false
  const { u = C.HALF, side = 1 } = o as { u?: number; side?: number }
  if (u < C.HALF || side < 0) return false
  if (o.t === 'box' && o.st !== 'shelter' && o.st !== 'kiosk' && o.u0 >= SET_BACK) return false
  return stops.some(({ z }) => overlaps(startOf(o), endOf(o), z, PLATFORM_ROOM))
}

export class BusWorld extends World {
  declare route: BusRoute
  declare busStops: BusStop[]
  readonly routeId: string
  declare routeVersion: number
  /** of the first stop and the last */
  readonly routeStart: number
  readonly routeEnd: number
  readonly routeLength: number
  /** a bus whose front is beyond has left the route */
  readonly serviceEnd: number
  readonly worldGenerationVersion: number
  /** the stops of the run that is driven here, for those who draw their queues */
  busStopStates: readonly BusStation[] = []
  private walls?: Obstacle[]
  private wallsAround = Number.NEGATIVE_INFINITY

  /** @throws when a bridge or tunnel of the manifest does not fit its place */
  constructor(manifest: BusRoute, options: BusWorldOptions = {}) {
    super(manifest.seed | 0)
    const route = clone(manifest)
    this.route = route
    this.bus = true
    this.routeId = route.id
    this.routeVersion = this.version = route.version
    this.busStops = clone(route.stops)
    this.routeStart = route.stops[0].z
    this.routeEnd = route.stops.at(-1)!.z
    this.routeLength = route.length
    this.serviceEnd = this.routeEnd + (route.tail ?? EVERY_ROUTE.tail)
    this.worldGenerationVersion = options.worldGenerationVersion ?? 0

    // The order decides which objects survive, and where the scenery's stream stands.
    this.beginAgain(options.obstacles ?? [])
    this.layRoad()
    decorate(this)
    this.layPlatforms()
    if (options.energyVersion === 1) this.energyVersion = 1
    if (this.worldGenerationVersion < 1) energyServiceArea(this)
    route.signals.forEach((spec, index) => void this.signal(spec, index))
    if (route.structures) structures(this)
    else this.seekStructures(options)
    // A station looks for its place among junctions and structures.
    energyFuelBays(this)
    if (this.worldGenerationVersion < 1) return
    energyServiceArea(this)
    if (!route.profile) limitSigns(this)
  }

  /** Drops the first road that every world lays; the streams stay where it left them. */
  private beginAgain(obstacles: readonly Obstacle[]): void {
    this.segs = []
    this.obst = clone([...obstacles])
    this.lastOld = [null, null]
    this.X = this.Z = this.th = this.lastY = 0
    this.road = this.route.name
    this.ow = C.OW
    this.lim = this.route.limit ?? TOWN_LIMIT
    this.limWhy = ''
    this.dist = 1
  }

  private layRoad(): void {
    const count = Math.ceil((this.serviceEnd + BEYOND) / C.SEG) + 1
    for (let z = 0; z < count * C.SEG; z += C.SEG) this.add(curveAt(this.route, z), height(this.route, z + C.SEG), 0)
    for (let i = 0; i < count; i += BLOCK) this.street(i, Math.min(BLOCK, count - i))
  }

  private layPlatforms(): void {
    removeObjects(this, o => blocksPlatform(o, this.busStops))
    for (const { z, edgeU: u, name, index } of this.busStops) {
      this.at({ t: 'busPlatform', z, u, name, index, routeName: this.route.name })
    }
  }

  signal({ z, off = 0, name, dir }: RouteSignal, index: number): void {
    const i0 = Math.floor(z / C.SEG)
    const dist = this.distAt(z)
    const it = intersection({
      id: `bus-signal-${index}`,
      zStop: z,
      off,
      name: name ?? CROSS_STREETS[index] ?? CROSS_STREETS[0],
      road: this.road,
      i0,
      dir: dir ?? 'S',
      fixed: true,
      seed: (this.seed + 7919 * (index + 1)) | 0,
      dist,
      distO: dist,
      ...TWO_WAY,
      IF: this.frame(z, emptyFrame()),
    })
    this.inters.push(it)
    // The junction brings its own corners, and the first stretch of every exit.
    removeObjects(this, o => overlaps(startOf(o), endOf(o), z, JUNCTION_ROOM))
    for (let k = 0; k < 6; k++) intersectionSegment(this.seg(i0 + k), it, k).sp = []
    for (let i = Math.max(0, i0 - 8); i < i0; i++) this.seg(i).solid = true
    if (dir && i0 >= 4) this.seg(i0 - 4).arrow = true
  }

  /** One bridge and one tunnel, wherever they fit between stops and signals. */
  private seekStructures({ bridgeVersion, tunnelVersion: version }: BusWorldOptions): void {
    const { stops, signals } = this.route
    const last = Math.floor(this.routeEnd / C.SEG) - 20
    const isTaken = (fromSignal: number) => (z: number) =>
      stops.some(stop => Math.abs(stop.z - z) < 70) || signals.some(signal => Math.abs(signal.z - z) < fromSignal)
    if (bridgeVersion === 1) {
      this.bridgeVersion = 1
      this.bridgeRun(60, last, 30, 48, isTaken(100))
    }
    if (version === 1 || version === 2 || version === 3 || version === 4) {
      this.tunnelVersion = version
      const [shortest, longest] = version === 1 ? [30, 54] : [80, 120]
      this.tunnelRun(60, last, shortest, longest, isTaken(120))
    }
  }

  /** Every car walks `obst` in every step, and only the bus can hit a wall or rail: those far from `z` are kept aside. */
  keepWallsAround(z: number): void {
    if (Math.abs(z - this.wallsAround) < WALLS.again) return
    this.wallsAround = z
    this.walls ??= this.obst.filter(isWall)
    const near = this.walls.filter(wall => wall.z < z + WALLS.reach && wall.z + wall.len > z - WALLS.reach)
    this.obst = [...this.obst.filter(o => !isWall(o)), ...near]
  }

  /** Beyond the line the road goes on straight, flat and bare. */
  override ensure(i: number): void {
    while (this.last() < i) Object.assign(this.add(0, 0, 0, true), { ow: C.OW, dist: 3 })
  }

  override trim(): void {}

  override turn(): boolean {
    return false
  }

  override fork(): null {
    return null
  }
}
