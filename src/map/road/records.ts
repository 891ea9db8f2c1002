// What a road of the map carries beyond a generated one. Types only: the road's own records name them.
import type { CityId } from '../../atlas/cities'
import type { RoadFrame } from '../../world/frames'
import type { World } from '../../world/world'
import type { StartSpot } from '../network/types'

/** The drive along an edge to which a segment belongs; one frozen record for all segments of a stretch. */
export interface MapTag {
  edge: string
  /** driven from the edge's a end to its b end */
  fwd: boolean
  /** the junction that was left, and the leg by which it was */
  from: string
  leg: number
  /** the interchange on whose ramp it lies; the other fields then name the motorway that the ramp leaves */
  hub?: string
}

export interface RoadTag {
  k: 'road'
  /** its id in the atlas; connectors and the ring have none */
  road: string | null
  from: CityId
  to: CityId
  /** m: the road position abreast of the junction that was left, and the length of the lane line */
  z0: number
  len: number
}

/** Where on a journey a segment lies: in a city, between two, or on the last stretch into one. */
export type TripTag = { k: 'city'; city: CityId } | RoadTag | { k: 'exit'; city: CityId; road: string | null }

/** A toll plaza on the main line, where a motorway leaves or enters a city. */
export interface MainToll {
  kind: 'out' | 'in'
  road: string | null
  /** name of the motorway */
  way: string
  city: CityId
  name: string
}

/**
 * "sas" is the straight road past a service area, "main2" the main line after it, "cont" the next motorway, "rural2" the
 * next piece of a provincial road.
 */
export type Phase = 'gate0' | 'main' | 'sa' | 'sas' | 'main2' | 'hub' | 'cont' | 'gate1' | 'rural' | 'rural2' | 'city1'

/** Metres of the lane line, and to the right of it. */
export interface LanePoint {
  s: number
  lat: number
}

export interface BoardRow {
  name: string
  km: string
}

/** What the next block lays. Copies of a world and its forks share the record: it is frozen, and replaced whole. */
export interface Dispatch {
  node: string
  leg: number
  /** the leg is the one that a T-junction lacks */
  dead?: true
  /** a street that is begun in its middle */
  at0?: LanePoint

  // Between cities
  /** none: the city stretch */
  ph?: Phase
  /** m of the lane line where the phase begins */
  s?: number
  tag?: RoadTag
  /** the median barrier begins here, behind crash cushions */
  cush?: 0 | 1
  /** what the first stretch of main line shows: the cities ahead, and how far there is no exit */
  board?: readonly BoardRow[]
  noexit?: string
  /** whose fork comes next */
  hub?: string
  sa?: string
  /** the fork that was just passed straight on: its scenery draws the first segments */
  gs?: number
}

export type MapWorld = World & { mq: Dispatch }

/** Where a drive goes on after the game was closed. Saves hold it. */
export interface ResumeSpot extends StartSpot {
  ph: 'street' | 'main' | 'rural'
  /** m by which the road lay to the right of the map's line */
  lat: number
}

/** A freight depot as it was laid. */
export interface LaidDepot {
  city: CityId
  edge: string
  z: number
}

/** The other direction's toll plaza or service area: small worlds beside the road, built when first looked at. */
export interface Decor {
  id: string
  z0: number
  zEnd: number
  origin: RoadFrame
  scene(): { ws: World[]; lower: number[] }
}

/** The ground that a road passing overhead takes. Metres. */
export interface OverpassShape {
  /** road position of the crossing */
  z: number
  /** the crossing in the world */
  x0: number
  z0: number
  /** to the right of the road below, and of the road above */
  rx: number
  rz: number
  Rx: number
  Rz: number
  /** half of: the deck's width, the embankment's foot at the deck, the deck's length */
  hw: number
  ww: number
  L: number
  piers: readonly { X: number; z0: number; z1: number }[]
  /** along the road below, nothing further away is concerned */
  reach: number
}

/** A parked car, an accident or roadworks on a street, for one day. Positions are centre-line metres from the a end. */
export interface Incident {
  id: string
  edge: string
  /** 1 on the lanes from a to b */
  side: 1 | -1
  kind: 'parking' | 'accident' | 'work'
  /** all of it, with the warning before it */
  c0: number
  c1: number
  /** where the thing itself begins for those who drive up to it, and its length */
  c: number
  len: number
  /** middle of its lane, in its own direction */
  lane: number
  col: number
  type: 'suv' | 'car'
}

/** Where a landmark stands on the map, and where it faces. */
export interface Landmark {
  /** of its edge */
  id: string
  kind: string
  x: number
  y: number
  h: number
  /** m to the water, or the depth of the airport */
  dw?: number
  /** m, radius of the corner loop around it */
  R?: number
}

/** A car on `edge` within `r` m of the point has arrived at the landmark. */
export interface EndSpot {
  id: string
  edge: string
  name: string
  mark: string
  x: number
  y: number
  r: number
}
