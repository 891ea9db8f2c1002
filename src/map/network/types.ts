// The built network. Three lengths run along a road: `c` along its centre line from the a end; `s` along the lane line, from
// the junction that a drive left; and a ramp's own.
import type { CityId } from '../../atlas/cities'
import type { District } from '../../world/constants'
import type { MapPose, Pieces } from '../geometry/pieces'
import type { JunctionRow, LandmarkRow, LinkRow, Roadside, ServiceArea, Side, StationRow } from '../tables/rows'

/** A city's crossroads, whose four legs are numbered clockwise from about north; or a motorway junction. */
export interface MapNode extends Partial<Pick<JunctionRow, 'near' | 'name' | 'bear' | 'moves'>> {
  id: string
  city: CityId | null
  /** row and column in its city, from 0 */
  r?: number
  c?: number
  x: number
  y: number
  /** bearing of leg 0 */
  th: number
  dist: District
  /** the edge at each leg */
  legs: readonly (string | null)[]
  /** how many legs are left empty, and the first of them */
  gap?: number
  tee?: number
  /** a motorway junction: follow its `moves`, never `turnLeg` */
  jct?: true
}

/** `corridor` is a motorway, `prov` a provincial road; a `loop` joins two legs at a city's edge or round a park. */
export type EdgeKind = 'street' | 'loop' | 'corridor' | 'prov' | 'spur'

export interface MapEdge extends Partial<LandmarkRow>, Partial<Pick<LinkRow, 'lead' | 'leads' | 'bends'>> {
  id: string
  kind: EdgeKind
  name: string
  /** of the whole street, where this stretch has a name of its own */
  base?: string
  /** the atlas's road */
  road?: string
  ring?: boolean
  /** its end nodes and their legs; a spur and a corner loop have both ends at one node */
  a: string
  ka: number
  b: string
  kb: number
  sa: readonly ServiceArea[]
  dist: District
  /** km/h */
  lim: number
  /** one-way: 1 from a to b, -1 from b to a */
  one?: Side
  bow?: number
  /** a loop that comes back by the next leg clockwise (1), or by the one before */
  corner?: Side
  /** a loop that bends like a street */
  auto?: true
  /** radius of a spur's or a U-turn's loop */
  r?: number
  reach?: number
  /** the centre line, from a to b */
  pieces: Pieces
  len: number
}

/** Where a ramp leaves or joins a motorway. */
export interface RampEnd {
  edge: string
  /** driven from a to b */
  fwd: boolean
  /** m of centre line: along that drive, from the a end, and from the node `at` */
  c: number
  ab: number
  d: number
  at: string
}

export interface HubRamp {
  id: string
  name: string
  r: number
  from: RampEnd
  to: RampEnd
  /** both in the motorway's own lanes */
  start: MapPose
  end: MapPose
  pieces: Pieces
  len: number
}

export interface CrossingEnd {
  kind: 'edge' | 'hub'
  id: string
  c: number
  /** the road's heading there, and the width of its deck */
  h: number
  w: number
  /** the motorway junction at which it lies */
  node?: string
}

/** Two roads that pass over each other. */
export interface Crossing {
  a: CrossingEnd
  b: CrossingEnd
}

/** A crossing as one of its roads sees it. */
export interface RoadCrossing {
  c: number
  h: number
  own: number
  /** the other road: its id, kind, heading and width */
  other: string
  kind: CrossingEnd['kind']
  ang: number
  w: number
}

export interface MapStation extends Roadside, Pick<StationRow, 'id' | 'kind'> {
  name: string
}

export interface StartSpot {
  node: string
  leg: number
  s: number
}

/** The drive along the edge that leaves a node by a leg. */
export interface Traversal {
  edge: MapEdge
  /** from a to b */
  fwd: boolean
  to: string
  toLeg: number
  /** the centre line as it is driven */
  center: Pieces
  /** the lane line: its pieces, its start and its length */
  pieces: Pieces
  start: MapPose
  len: number
}

/** A traversal with what routes need of it. */
export interface Hop extends Traversal {
  /** the centre line's start and length */
  p0: MapPose
  clen: number
  /** the ramps that split off, the nearest first */
  hubs: readonly { id: string; s: number }[]
}
