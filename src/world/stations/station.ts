// Where vehicles refuel and recharge: one record per station, found through the station's sign.
import type { RoadsideObject } from '../roadside-objects'

export type StationKind = 'fuel' | 'combo' | 'charge' | 'sa_fuel' | 'sa_ev'
export type Supply = 'fuel' | 'charge'

/** A stretch of the road: positions along it and lateral limits, metres. */
export interface RoadRect {
  z0: number
  z1: number
  u0: number
  u1: number
}

/** Keeps the points with a·z + b·u ≤ c; (a, b) is a unit normal. */
export interface HalfPlane {
  a: number
  b: number
  c: number
}

/** A convex drivable area: a rectangle without its cut-off corners. */
export interface StationArea extends RoadRect {
  cuts: HalfPlane[]
}

/** A mouth in the kerb, from `z0` to `z1`, and where its centre line meets the apron and the right lane's centre. */
export interface StationMouth {
  z0: number
  z1: number
  apron: number
  road: number
}

export interface StationBay {
  kind: Supply
  zone: RoadRect
  /** a bay that serves both */
  kinds?: Supply[]
}

/** The lines between which a forecourt is painted and driven. */
export interface ForecourtLines {
  /** slopes of the kerbs, metres outwards per metre along the road */
  gentle: number
  steep: number
  /** lateral position of the apron's road side and of its far side */
  edge: number
  right: number
  headEnd: number
  tailStart: number
  islandZ0: number
  islandZ1: number
  nose: number
  islandEnd: number
}

interface StationRecord {
  id: string
  kind: StationKind
  venue: 'city' | 'sa'
  name: string
  /** centre along the road */
  z: number
  /** where a car stops beside the kerb */
  zone: RoadRect
  side: 1
}

/** A station at which cars stop beside the kerb, and every station of a service area. */
export interface KerbStation extends StationRecord {
  layoutVersion?: undefined
}

/** A station with a forecourt to drive into. */
export interface DriveInStation extends StationRecord {
  layoutVersion: 2
  bounds: RoadRect
  layout: ForecourtLines
  areas: StationArea[]
  /** the first of `areas` */
  apron: StationArea
  /** the entry, then the exit */
  entrances: [StationMouth, StationMouth]
  bays: [StationBay, StationBay]
}

export type EnergyStation = KerbStation | DriveInStation

export function supplies(st: EnergyStation, supply: Supply): boolean {
  const without: StationKind[] = supply === 'fuel' ? ['charge', 'sa_ev'] : ['fuel', 'sa_fuel']
  return !without.includes(st.kind)
}

/** The station that an object announces. */
export const stationOf = (o: RoadsideObject): EnergyStation | undefined =>
  o.t === 'gsign' || o.t === 'sabay' ? o.station : undefined
