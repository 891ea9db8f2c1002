// What the map's tables hold. Saves refer to the network that is built from them: whoever changes a table raises
// `MAP_VERSION`. Only places and landmarks can change freely.
import type { CityId } from '../../atlas/cities'
import type { District } from '../../world/constants'
import type { VenueKind } from '../../world/venues/kinds'
import type { Corner } from '../geometry/bends'
import type { MapPoint } from '../geometry/pieces'

/** The directions of legs 0 to 3 in a city's grid. */
export type Compass = 'N' | 'E' | 'S' | 'W'

/** 1: on the right of whoever drives from an edge's a end to its b end; -1: across the road. */
export type Side = 1 | -1

type ByKey<T> = Readonly<Record<string, T>>

/** A junction's key is "r3c2", counted from 1 in the north-west; a street's "r3c2-r3c3", west or north end first. */
export interface CityRow {
  /** of its nodes' ids */
  prefix: string
  /** m from the origin: x of each column, y of each row */
  cols: readonly number[]
  rows: readonly number[]
  origin: MapPoint
  shape: ByKey<readonly [east: number, north: number, degrees: number]>
  colNames: readonly string[]
  rowNames: readonly string[]
  /** counted from 0 */
  dist(row: number, column: number): District
  /** of the loops that close the city's edge */
  loopNames: Readonly<Record<Compass, string>>
  /** m that a street bulges to its right, where there is room */
  bows?: ByKey<number>
  /** junctions left out inside the city, the names of the loops around them, and junctions left out at its edge */
  holes?: readonly string[]
  holeNames?: readonly string[]
  cut?: readonly string[]
  /** streets left out: both ends become T-junctions */
  gaps?: readonly string[]
  oneway?: ByKey<Side>
  /** stretches with a name of their own */
  renames?: ByKey<string>
  /** legs at the city's edge that stay empty */
  open?: readonly (readonly [Compass, number])[]
}

/** A leg at a city's edge, by its column or row; or a leg of a motorway junction. */
export type Port = readonly [city: CityId, side: Compass, n: number] | readonly [junction: `@${string}`, leg: number]

export interface ServiceArea {
  id: string
  name: string
  /** m from the a end to the middle of its plaza */
  s: number
}

/** The first and last corner lie so many m out along the legs at the two ends; `sig` is a spiral's length in radii. */
export interface LinkBends {
  first: readonly [metres: number, radius: number]
  mid: readonly Corner[]
  last: readonly [metres: number, radius: number]
  sig: number
}

export interface LinkRow {
  id: string
  kind: 'corridor' | 'prov'
  name: string
  /** the atlas's road that it is a part of */
  road: string | null
  a: Port
  b: Port
  /** m of straight road at both ends, or at each */
  lead: number
  leads?: readonly [number, number]
  bends: { straight: 1 } | LinkBends
  sa?: readonly ServiceArea[]
  ring?: true
}

export type LandmarkKind = 'pier' | 'lighthouse' | 'tower' | 'pavilion' | 'airport' | 'wheel' | 'windmill' | 'balloons'

export interface LandmarkRow {
  mark: LandmarkKind
  place: string
}

/** A dead end that turns round a loop of radius `r`, some `reach` m out. */
export interface SpurRow extends LandmarkRow {
  id: string
  city: CityId
  side: Compass
  n: number
  name: string
  reach: number
  r: number
}

/** Motorways meet here at a tangent: no lights, and one way on for each way in. */
export interface JunctionRow {
  id: string
  near: CityId
  name: string
  x: number
  y: number
  /** outwards, of each leg that exists */
  bear: readonly (number | null)[]
  /** from the leg by which a car comes to the one by which it leaves */
  moves: Readonly<Partial<Record<number, number>>>
}

/** A ramp splits `dA` m before `fromAt` and merges `dB` m after `toAt`; a cloverleaf's loop has it the other way round. */
export interface HubRow {
  id: string
  name: string
  from: string
  fromAt: string
  fromAway?: true
  dA: number
  to: string
  toAt: string
  toToward?: true
  dB: number
  r?: number
  /** the senses of its two turns, where the shortest won't do */
  turns?: readonly [Side, Side]
}

export interface OverpassRow {
  upper: string
  lower: string
}

/** Something beside a road, `c` m along its centre line from the a end. */
export interface Roadside {
  edge: string
  c: number
  side: Side
}

/** Without a side there is a station on each. */
export interface StationRow extends Omit<Roadside, 'side'> {
  id: string
  kind: 'fuel' | 'charge' | 'combo'
  name?: string
  side?: Side
}

export interface Depot extends Roadside {
  city: CityId
}

export interface Place extends Roadside {
  id: string
  city: CityId
  kind: VenueKind
  name: string
  /** its page in the road book */
  area: District
}

export type StartRow = readonly [node: string, leg: number, metres: number]

export interface TerrainTable {
  hills: readonly (readonly [x: number, y: number, height: number, sigma: number])[]
  /** m that the ground approaches where hills overlap */
  cap: number
  /** m that a road stays at 0 around its ends, service areas and hubs, and m in which it then rises */
  flat: number
  blend: number
  /** the share of the ground's height that a motorway follows */
  hw: number
  /** m of level road on each side of a station, and most m back to the slope */
  stationFlat: number
  stationBlend: number
}

export interface WaterRow {
  name: string
  /** 1: it gives way to cities and roads, except those that cross it on `bridges` */
  carve: 0 | 1
  bridges?: readonly string[]
}

export interface WaterTable {
  /** m of land that is left where water gives way */
  shore: number
  sea: (WaterRow & { pts: readonly MapPoint[] }) | null
  rivers: readonly (WaterRow & { w: number; pts: readonly MapPoint[] })[]
  lakes: readonly (WaterRow & { c: MapPoint; rx: number; ry: number })[]
}
