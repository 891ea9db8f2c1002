// The seven-city map is fetched when somebody first drives on it. Until then it is null here, and whoever can do without it
// does. Map coordinates are metres, x to the east and y to the north; bearings are radians from north, clockwise.
import type { Direction } from '../world/junction'
import type { StationKind } from '../world/stations/station'
import type { MapWorldQueries } from './road/queries'

export type MapPoint = readonly [x: number, y: number]
export type MapLine = readonly MapPoint[]
export type MapPose = readonly [x: number, y: number, bearing: number]

/** Straights and arcs; only the map reads them. */
export type MapPieces = readonly unknown[]

export type StreetKind = 'street' | 'loop' | 'corridor' | 'prov' | 'spur' | 'ramp'

export interface MapEdge {
  id: string
  kind: StreetKind
  name: string
  /** its end nodes */
  a: string
  b: string
  /** m */
  len: number
}

/** Where on the map a place of the road lies. */
export interface MapPosition {
  edge: string
  /** driven from the edge's a end to its b end */
  fwd: boolean
  /** the junction that was left, and the leg by which it was */
  from: string
  leg: number
  /** the interchange on whose ramp it lies */
  hub?: string
  /** m since the junction, or along the ramp */
  s: number
}

/** A place at the kerb: `c` m from the edge's a end. */
export interface CurbTarget {
  edge: string
  c: number
  name: string
}

/** An energy station. */
export interface MapStop {
  id: string
  name: string
  kind: StationKind
  venue: 'city' | 'sa'
}

export interface RoutePlan {
  steps: readonly { node: string; edge?: string | null; dir?: Direction; len: number }[]
  /** the goal lies on the road that the car is on */
  direct?: boolean
}

export interface MapGoal {
  kind: string
  name: string
  city?: string
  edge?: string
  c?: number
}

/** A route that a drive follows. */
export interface MapNavigation {
  dest: MapGoal
  plan: RoutePlan
  /** the current step */
  i: number
}

export interface MapQueries {
  areas(): {
    sea: MapLine | null
    lakes: readonly MapLine[]
    rivers: readonly { w: number; pts: MapLine }[]
    cities: readonly { city: string; pts: MapLine }[]
  }
  edge(id: string): MapEdge | null
  node(id: string): { x: number; y: number; city?: string } | null
  /** `metres` along straights and arcs */
  walk(from: MapPose, pieces: MapPieces, metres: number): MapPose
}

/** Lines are made of a point every `step` metres. */
export interface MapRouting {
  overview(): readonly { id: string; kind: StreetKind; pts: MapLine }[]
  cityLabels(): readonly { city: string; name: string; x: number; y: number }[]
  /** the centre line of the road that leaves a junction by a leg, and its length */
  hop(node: string, leg: number): { p0: MapPose; center: MapPieces; clen: number } | null
  rampPts(hub: string, step: number): MapLine
  trim(line: MapLine, metres: number): MapLine
  /** the car is past the split of an interchange, and may still take either branch */
  open(sim: object, at: MapPosition): boolean
  /** from the car to where the line of the route begins */
  approach(at: MapPosition, plan: RoutePlan, step: number): MapLine
  line(plan: RoutePlan, step: number, spacing: number, most: number, stop?: { edge: string; c: number }): MapLine
  pathTo(sim: object, target: CurbTarget, step: number): MapLine | null
  pathBetween(from: CurbTarget, to: CurbTarget, step: number): MapLine | null
  curbPose(target: CurbTarget): MapPoint
  goalPose(goal: MapGoal): MapPose
  /** the nearest energy stations for the vehicle, those on its route first, and the one it drives to */
  stationsAhead(sim: object): readonly {
    stop: MapStop
    /** billed metres, and km of fuel or charge that the way takes */
    distanceM: number
    needKm: number
    onRoute: boolean
  }[]
  energyDestination(stop: MapStop): MapGoal
  /** m along the road, negative once passed; null on another road */
  stopLeft(at: MapPosition, stop: MapStop): number | null
  /** a route from the road on which the car has left the last one */
  planBack(at: MapPosition, goal: MapGoal, options?: unknown): RoutePlan | null
  /** names along the route */
  chain(plan: RoutePlan, step: number, edge: string): string[]
}

/** The whole map, once all of it is there. */
export interface CityMap {
  queries: MapQueries
  routing: MapRouting
  world: MapWorldQueries
}

let arrived: CityMap | null = null

export const cityMap = (): CityMap | null => arrived

export function mapArrived(map: CityMap | null): void {
  arrived = map
}
