// The records of tunnels, cuttings, bridges and the roads that cross over them. Metres; road positions and heights.
import type { RoadFrame } from '../frames'

/** Lateral interval that a tunnel encloses. */
export type Bore = [left: number, right: number]

interface Bored {
  /** the covered stretch */
  from: number
  to: number
  name: string
  wallH: number
  /** rise of the vault above the walls */
  archH: number
  bores: Bore[]
}

export interface BoredTunnel extends Bored {
  version: 1
}

/** The road dips into a trench with a covered middle. */
export interface Cutting extends Bored {
  version: 2
  /** the whole lowered stretch with its open ramps */
  approachFrom: number
  approachTo: number
  /** ground at its two ends, and the road under the cover */
  bankY0: number
  bankY1: number
  bottomY: number
  depth: number
  surfaceRoad?: SurfaceRoad
}

export type Tunnel = BoredTunnel | Cutting

/** A road that crosses over a cutting, along the right vector of its frame. */
export interface SurfaceRoad {
  version: 1
  id: string
  /** where it crosses the road below */
  z: number
  halfWidth: number
  /** width of each sidewalk */
  walk: number
  halfLength: number
  frame: RoadFrame
  seed: number
}

export interface Bridge {
  version: 1
  from: number
  to: number
  waterY: number
  /** the level middle lies between the two ramps */
  upEnd: number
  downStart: number
  crestY: number
  /** of the crest above the higher bank */
  rise: number
  name: string
  /** what a bridge of the map crosses */
  style?: 'canal' | 'river' | 'sea'
}

/** The ground slopes down to a canal over `bank` m before and behind its bridge. */
export type CanalBank = Pick<Bridge, 'from' | 'to' | 'waterY'> & { bank: number }

/**
 * Distances from the centre line: where the water begins, where it ends, and where the level land ends. `blend` is 0 where
 * the water is close and 1 where it is far; `open` water has no opposite bank.
 */
export type ShoreEnd = readonly [
  shore: number,
  outer: number,
  level: number,
  blend: number,
  style?: string,
  open?: boolean,
]

/** Water beside a road of the map, at the start and at the end of a segment. */
export interface Shore {
  a: ShoreEnd
  b: ShoreEnd
  k: 'river' | 'sea'
  /** near a bridge: the highest that the water may lie in the world, at the start and at the end */
  ya?: number
  yb?: number
}

/** A car on a surface road: a layer of its own above the traffic. */
export interface SurfaceCar {
  id: string
  layer: 'surface'
  roadId: string
  roadZ: number
  /** along the surface road, and across it */
  u: number
  lane: number
  x: number
  y: number
  z: number
  /** rad */
  heading: number
  slope: number
  /** m/s */
  v: number
  len: number
  w: number
  col: number
  type: 'car'
}
