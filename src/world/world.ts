// The endless road of one drive: a centre line in pieces of 5 m that grows ahead of the car and is trimmed behind it.
// It is a pure function of the seed, the version flags and the order of the operations called: a stored drive replays
// them and compares the road field by field. So no field may be added to a world, segment, junction or obstacle without
// need, and none may move.
import type { BusRoute, BusStop } from '../bus/manifest'
import { compose, type Operations } from '../core/compose'
import { type RoadRandom, rng } from '../core/random'
import type { Dispatch, LaidDepot, OverpassShape } from '../map/road/records'
import { blocks } from './blocks'
import { C, type District, LIM, TWO_P } from './constants'
import { type Hood, pickDist } from './districts'
import { frames } from './frames'
import { approaches } from './highway/approach'
import { forks } from './highway/forks'
import { mainLine } from './highway/main-line'
import { ramps } from './highway/ramps'
import { highwayRoadside } from './highway/roadside'
import type { Gore, HighwayPlan } from './highway/route'
import { highwayRun } from './highway/run'
import { serviceArea } from './highway/service-area'
import { tollPlazas } from './highway/toll-plaza'
import type { Intersection } from './junction'
import { junctionScene } from './junction-scene'
import { limits } from './limits'
import { ROADS } from './names'
import { roadWorks } from './road-works'
import type { BoxObject, RoadsideObject } from './roadside-objects'
import { type LimitChange, type LimitReason, type Obstacle, type Segment, segments } from './segments'
import { stationCoverage } from './stations/coverage'
import { driveInStations } from './stations/drive-in'
import { stationRemoval } from './stations/removal'
import { stationSpace } from './stations/space'
import { tidying } from './street/declutter'
import { frontage } from './street/frontage'
import { layout } from './street/layout'
import { placing } from './street/placing'
import { sidewalk } from './street/sidewalk'
import { bridges } from './structures/bridges'
import { carving } from './structures/carving'
import { surfaceRoads } from './structures/surface-roads'
import { tunnels } from './structures/tunnels'
import { turns } from './turns'

/** A road prepared for a turn that may come. */
export interface PreparedTurn {
  it: Intersection
  dir: 'L' | 'R'
  /** the world's `version` when it was made */
  ver: number
  w: World
}

export class World {
  /** 1: bridges */
  declare bridgeVersion?: 1
  /** 1 bored tunnels, 2 cuttings, 3 cuttings with a road across, 4 as 3 with bored tunnels on highways */
  declare tunnelVersion?: 1 | 2 | 3 | 4
  /** 1: energy stations and service areas */
  declare energyVersion?: 1
  /** 1: stations are never much more than 4 km away */
  declare energyStationVersion?: 1
  /** 2: stations with a forecourt */
  declare taxiStationLayoutVersion?: 2

  /** shapes the road */
  declare rs: RoadRandom
  /** only decorates it */
  declare r: RoadRandom
  /** without gaps; the first has index `first` */
  declare segs: Segment[]
  declare first: number
  /** m, height where the next segment starts */
  declare lastY: number
  /** in road order */
  declare inters: Intersection[]
  declare obst: Obstacle[]
  declare gores: Gore[]
  /** what is left to build of a highway run */
  declare plan: HighwayPlan | null
  /** district and name of the road being laid */
  declare dist: District
  declare road: string
  /** of the roadside solver: sides solved, attempts needed, sides given up */
  declare stats: { solved: number; tries: number; fallback: number }
  /** the last old house on the left and on the right */
  declare lastOld: [BoxObject | null, BoxObject | null]
  /** world position and heading (rad) where the next segment starts */
  declare X: number
  declare Z: number
  declare th: number
  /** the next block follows a junction */
  declare after: boolean
  /** raised by every change of road that was already laid */
  declare version: number
  /** the next id of a junction or fork is their sum */
  declare idB: number
  declare idN: number
  declare seed: number
  declare fk: { L?: PreparedTurn; R?: PreparedTurn } | null
  /** m, oncoming width of the road being laid: 0 or 7 */
  declare ow: number
  /** km/h and its reason, for new segments */
  declare lim: number
  declare limWhy: LimitReason
  declare lims: LimitChange[]

  /** first segment that the last turn or cut laid anew */
  declare turnAt?: number
  /** the prepared road that the last turn took over */
  declare adoptW?: World | null

  /** a copy that lays road only, no scenery */
  declare lite?: boolean
  /** a copy whose road was taken over: it lays no more */
  declare dead?: boolean
  /** the older generation whose rules a stored road follows; not enumerable, like `noEntryToll` */
  declare roadGen?: number
  /** highways are entered without a toll plaza */
  declare noEntryToll?: 1
  /** 1: long hauls get service areas */
  declare freightSAVersion?: 1
  /** exits as wide as entries */
  declare wideRamps?: boolean | number
  /** every new junction shows green */
  declare allGreen?: boolean
  /** a road of the map, and what it lays next */
  declare mapWorld?: boolean
  declare mq?: Dispatch
  /** the game day whose incidents it shows, and those that it leaves out because the car was resumed there */
  declare incidentDay?: number
  declare resumeIncidents?: readonly string[]
  /** what it has laid so far; copies of the world share these lists: replace them, never push */
  declare depots?: readonly LaidDepot[]
  declare ovps?: readonly OverpassShape[]
  /** a road trip: the motorway announces what needs slowing down */
  declare openRoad?: boolean
  /** the quarter of a street of the map */
  declare hood?: Hood | null
  /** what stands in the cell that a `hood` is about to dress */
  declare made?: RoadsideObject[] | null
  /** raised whenever a destination building takes or leaves its place */
  declare venueN?: number
  /** a fixed bus route, its manifest and its stops */
  declare bus?: boolean
  declare route?: BusRoute
  declare routeVersion?: number
  declare busStops?: BusStop[]
  /** the exit of a junction, seen from it */
  declare junctionStub?: boolean
  /** m: the road comes out of another's side, and has no sidewalk before here */
  declare networkMouthUntil?: number
  /** m of `pre` segments before its road begins */
  declare zOff?: number
  /** the branch of a map interchange that is not driven: it stands there as bare road */
  declare goreRoadOnly?: boolean

  constructor(
    seed: number,
    bridgeVersion?: number,
    tunnelVersion?: number,
    energyVersion?: number,
    energyStationVersion?: number,
    taxiStationLayoutVersion?: number,
    variant?: unknown,
  ) {
    this.prepare(variant)
    if (bridgeVersion === 1) this.bridgeVersion = 1
    if (tunnelVersion === 1 || tunnelVersion === 2 || tunnelVersion === 3 || tunnelVersion === 4) {
      this.tunnelVersion = tunnelVersion
    }
    if (energyVersion === 1) {
      this.energyVersion = 1
      if (energyStationVersion === 1) this.energyStationVersion = 1
      if (taxiStationLayoutVersion === 2) this.taxiStationLayoutVersion = 2
    }
    this.startStreams(seed)
    this.segs = []
    this.first = 0
    this.lastY = 0
    this.inters = []
    this.obst = []
    this.gores = []
    this.plan = null
    this.dist = pickDist(-1, this.rs())
    this.road = ROADS[Math.floor(this.rs() * ROADS.length)]
    this.stats = { solved: 0, tries: 0, fallback: 0 }
    this.lastOld = [null, null]
    this.X = 0
    this.Z = 0
    this.th = 0
    this.after = false
    this.version = 0
    this.idB = 0
    this.idN = 1
    this.seed = seed
    this.fk = null
    // A stream of its own: the road's must not move.
    this.ow = rng(seed ^ 0x2c1b3c6d)() < TWO_P[this.dist] ? C.OW : 0
    this.lim = LIM.city
    this.limWhy = ''
    this.lims = []
    for (let i = 0; i < 30; i++) this.add(0, 0, 0)
    this.street(0, 30)
    this.startLimit()
    this.energyFill(0, this.last())
  }

  /** Comes first: a variant takes here what its own operations need while the first road is laid. */
  prepare(_variant: unknown): void {}
}

/** What a road can do, one table a room. */
const rooms = [
  segments,
  frames,
  blocks,
  turns,
  junctionScene,
  limits,
  roadWorks,
  carving,
  tunnels,
  bridges,
  surfaceRoads,
  layout,
  placing,
  frontage,
  sidewalk,
  tidying,
  stationCoverage,
  driveInStations,
  stationRemoval,
  stationSpace,
  highwayRun,
  approaches,
  ramps,
  mainLine,
  highwayRoadside,
  serviceArea,
  tollPlazas,
  forks,
] as const

export interface World extends Operations<typeof rooms> {}
compose(World, ...rooms)
