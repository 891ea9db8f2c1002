// What stands beside the road. Producers of scenery put these records into the segments' lists `sp`; the street
// drawing turns each into triangles by its kind `t` and never changes one. Metres, road coordinates.
import type { Intersection } from './junction'
import type { DriveInStation, EnergyStation } from './stations/station'

interface Standing {
  /** road position */
  z: number
  /** lateral position of the base or pole, right positive */
  u: number
}

interface Spanning {
  /** equal to `z0` */
  z: number
  z0: number
  z1: number
  /** the world's first segment, when the thing began before it (a road restored in the middle of a building) */
  seg0?: number
}

/** Of the road: left, right. */
export type Side = -1 | 1

/** Marks what belongs to an energy station: the station's id. */
interface StationPart {
  /** of a station with a forecourt */
  energyCity?: string
  /** of a station that was placed because the next one was too far away */
  energyFallback?: string
}

/** A building or another solid with a flat ground plan: the fields of its sub-kind `st` are optional here. */
export interface BoxObject extends Spanning, StationPart {
  t: 'box'
  st: string
  side: Side
  /** from the centre line to the near face; the far face is at `u0 + d` */
  u0: number
  d: number
  h0: number
  h: number
  seed: number
  /** index into the wall colours */
  col: number
  /** the end that faces the driver is covered by the building before it */
  hid?: boolean | number
  serviceArea?: boolean
  /** a railing seen from both sides */
  both?: boolean | number
  [detail: string]: unknown
}

/** Where a building of a destination stands, for what is drawn onto it. */
export type VenueBlock = Pick<BoxObject, 'z0' | 'z1' | 'u0' | 'd' | 'h'>

export interface VenueObject extends Spanning {
  t: 'venue'
  side: Side
  /** position of the entrance */
  dz: number
  kind: string
  label: string
  sc: number
  main: VenueBlock | null
  tower?: VenueBlock | null
  campus?: unknown
  /** lateral offset that mirrors a venue on the left */
  K?: number
  [detail: string]: unknown
}

/** Tufts of a plant cluster: along and lateral offset, atlas tile, height, turn, brightness, height of its ground. */
export type Tuft = readonly [dz: number, du: number, tile: number, h: number, turn: number, light: number, up?: number]

/** One record type for each kind `t`. */
export interface RoadsideKinds {
  box: BoxObject
  venue: VenueObject
  blade: { t: 'blade'; z: number; side: Side; u0: number; text: string; sc: number; hz?: number }
  upole: Standing & { t: 'upole'; h: number; tr?: number; z2?: number | null }
  tree: Standing & { t: 'tree'; k: number; sp?: number; big?: number; L?: number }
  lamp: Standing & { t: 'lamp'; side: Side }
  ped: Standing & { t: 'ped'; ci: number; pants?: number; hair?: number; pose?: number | string }
  bikes: Standing & { t: 'bikes'; z1: number; col: number }
  pav: Standing & { t: 'pav' }
  crane: Standing & { t: 'crane'; side: Side; h: number; jib: number }
  light: Standing & { t: 'light'; it: Intersection }
  sign: Standing & { t: 'sign'; lim?: number; limit?: number; plate?: string }
  guide: Standing & {
    t: 'guide'
    /** name of the road straight ahead; without one there is no way straight on */
    road?: string | null
    cross: string
    crossL?: string
    noL?: boolean
    noR?: boolean
    /** that way runs against a one-way street */
    wS?: boolean
    wR?: boolean
    wL?: boolean
  }
  noentry: Standing & { t: 'noentry' }
  oneway: Standing & { t: 'oneway' }
  cone: Standing & { t: 'cone' }
  wbar: Standing & { t: 'wbar'; dir: -1 | 0 | 1; opposite?: boolean }
  wsign: Standing & { t: 'wsign'; opposite?: boolean }
  pump: Standing & StationPart & { t: 'pump'; side: Side; kind?: 'pump' | 'charger' }
  gsign: Standing & { t: 'gsign'; side: Side; station?: EnergyStation; energyFallback?: string }
  /** the stopping zone of a service area's pumps or chargers */
  sabay: Standing & { t: 'sabay'; station: EnergyStation }
  'energy-ahead': Standing & { t: 'energy-ahead'; name: string; distance: string }
  /** the painted ground of the forecourt of station `layout` */
  'energy-city-ground': Spanning & { t: 'energy-city-ground'; layout: DriveInStation; energyFallback?: string }
  bstop: Standing & { t: 'bstop' }
  busPlatform: Standing & { t: 'busPlatform'; index: number }
  busLandscape: Standing & { t: 'busLandscape'; style: 'field' | 'tea' | 'lake' | 'sea' }
  freightWarehouse: Standing & { t: 'freightWarehouse'; city: string; depot?: boolean; name?: string }
  freightCitySign: Standing & { t: 'freightCitySign'; city: string }
  freightLandscape: Standing & { t: 'freightLandscape'; style: 'mountain' | 'rural' | 'industrial' }
  gantry: { t: 'gantry'; z: number; kind: 'exit' | 'sa' | 'sec0' | 'sec1'; a?: string; b?: string; sub?: string }
  hsign: Standing & {
    t: 'hsign'
    a?: string
    b?: string
    dist?: string | number
    hub?: string | boolean
    sa?: string | boolean
    one?: string
  }
  dboard: Standing & { t: 'dboard'; rows: { name: string; km: string }[] }
  sasign: Standing & { t: 'sasign'; name: string }
  salot: { t: 'salot'; z: number; u0: number; u1: number; lift?: number; pave0?: number }
  pcar: Standing & { t: 'pcar'; truck?: boolean | number; col: number }
  cush: Standing & { t: 'cush' }
  /** cross-sections [z, u] along the ramp, from the sharp tip to the nose */
  gorea: { t: 'gorea'; pts: [z: number, u: number][]; lw?: number }
  toll: { t: 'toll'; z: number; name: string; mt?: 'entry' | 'in' | 'out' }
  hill: Standing & { t: 'hill'; w: number; h: number; d: number; k: number; wood?: boolean | number }
  pyl: Standing & { t: 'pyl'; z2?: number | null }
  wood: Standing & { t: 'wood'; z1: number; h: number; k: number; flip?: boolean | number }
  flora: Standing & { t: 'flora'; p: Tuft[]; flip?: boolean | number }
  spurMark: Standing & {
    t: 'spurMark'
    kind: string
    dz?: number
    rot?: number
    dw?: number
    rEdge?: number
    rc?: number
  }
  ovp: Standing & { t: 'ovp'; rot: number; w: number; own: number }
}

export type RoadsideKind = keyof RoadsideKinds
export type RoadsideObject = RoadsideKinds[RoadsideKind]

/** Where kinds of objects say that they stand: no kind has all of these. */
interface Place {
  z: number
  z0?: number
  z1?: number
  u?: number
  u0?: number
  side?: Side
}

/** The road positions between which an object stands. */
export function startOf(o: RoadsideObject): number {
  const { z, z0 = z } = o as Place
  return z0
}

export function endOf(o: RoadsideObject): number {
  const { z, z1 = z } = o as Place
  return z1
}

/** Lateral position of the face or pole nearest to the road; right positive. */
export function nearEdge(o: RoadsideObject): number {
  const { u, u0 = 0, side = 1 } = o as Place
  return u ?? side * u0
}

export function rightSide(o: RoadsideObject): boolean {
  const { side, u = 0 } = o as Place
  return side ? side > 0 : u >= 0
}
