// The road in pieces of 5 m: their record, how the next one is laid, and what can be asked about a road position.
import type { Decor, MainToll, MapTag, TripTag } from '../map/road/records'
import type { VehicleType } from '../sim/traffic/car'
import { C, type District } from './constants'
import type { Direction, Intersection } from './junction'
import type { RoadsideObject, Side } from './roadside-objects'
import type { DriveInStation } from './stations/station'
import type { Bridge, CanalBank, Shore, Tunnel } from './structures/records'
import type { World } from './world'

/** 60 km/h because of the old town or a school zone; empty without a reason. A bus line gives its own, in words. */
export type LimitReason = 'old' | 'sch' | '' | (string & {})

/** What bounds a highway's carriageway on one side: see `eL` and `eR`. */
export type RoadEdge = 'med' | 'wall' | 'rail' | 'hw' | 'open' | 'plaza' | 'gore'

/**
 * 5 m of road, in metres and radians unless stated. Stored roads are compared field by field: a segment of a generated
 * road is made with the first group in this order, and the others follow in the order in which they are first set.
 */
export interface Segment {
  i: number
  /** 5 · `i`, where it starts */
  z: number
  /** heading change times 5: an arc of radius R has 25 / R; positive turns right */
  curve: number
  /** height at the start and at the end */
  y1: number
  y2: number
  /** 0 road, 1 edge of a junction (stop line, far zebra), 2 inside a junction */
  kind: 0 | 1 | 2
  /** solid lane lines */
  solid: boolean
  /** carries a stop line */
  stop: boolean
  sp: RoadsideObject[]
  inter: Intersection | null
  /** ground beyond the sidewalks: 0 plain, 1 park lawn, 3 station paving, 4 meadows up to the horizon */
  gL: number
  gR: number
  /** lateral position of a manhole cover, 0 for none */
  mh: number
  /** world position and heading at the start */
  X: number
  Z: number
  th: number
  /** heading change over the segment */
  dth: number
  /** oncoming width, 0 or 7 */
  ow: number
  /** km/h */
  lim: number
  limW: LimitReason

  /** lane arrows */
  arrow?: boolean
  /** solid line between the oncoming lanes, and their stop line, behind a junction */
  solidO?: boolean
  stopO?: boolean
  dist?: District
  /** school zone */
  sch?: 1
  /** the whole lowered stretch of a cutting */
  tunnelApproach?: Tunnel
  tunnel?: Tunnel
  bridge?: Bridge
  /** the junction's left corner reaches into this segment: no left side of its own */
  cornerL?: boolean
  /** how far the zebra moves out for a two-way cross street */
  xo?: number

  /** highway: ramp, merge, main line, widening at a toll plaza, toll plaza, service-area plaza */
  hw?: 'ramp' | 'mrg' | 'hw' | 'wid' | 'toll' | 'sa'
  /** left edge of the open lanes at the start and at the end */
  pL?: number
  pL2?: number
  eL?: RoadEdge
  eR?: RoadEdge
  ramp?: 'on' | 'off' | 'sa'
  /** barrier position of the toll plaza it belongs to */
  zb?: number
  /** it is a piece of the other carriageway alone, whose portal stands at this road position */
  oncomingApproach?: number
  /** id of the service area's fork */
  sa?: number
  /** thick merge line, opposite carriageway, fields, solid line and arrow of the exit lane */
  ml?: boolean
  opp?: boolean | number
  fld?: number
  xl?: number
  rarr?: number
  /** an open side: 1 shoulder and grass, 2 a narrow strip beside another branch, 3 low grass before the nose */
  openL?: number
  openR?: number
  /** id of the fork whose scenery draws this segment */
  gs?: number

  energyCityStation?: DriveInStation
  /** changes whenever the station content of the segment does */
  energyCityLayoutStamp?: string
  /** changes whenever a destination building does */
  venueStamp?: string
  /** the last usable fuel and charging station at or before the segment */
  energyFuelZ?: number
  energyEvZ?: number
  /** beside a freight warehouse: no station here */
  energyDock?: 1
  /** on a truck's road: the city whose look it has */
  freightCity?: string

  // Only on roads of the map
  mapAt?: MapTag
  /** m of the lane line from the junction that was left, or along an interchange's ramp */
  mapS?: number
  tripAt?: TripTag
  /** the toll plaza of the main line to which it belongs */
  mt?: MainToll
  /** the way back along a scenic road: the oncoming lanes are those on which the car drove out */
  noOnc?: 1
  /** stands for the missing leg of a junction */
  dead?: boolean
  /** m below itself, where the same stretch is driven a second time */
  under?: number
  /** carries objects only */
  pre?: boolean
  /** a one-way street: the left lanes run in the driving direction too */
  one?: boolean
  /** the exit that the next junction lacks, for lane arrows painted before that junction exists */
  arrowT?: Direction
  /** the inner side of a sharp bend, on the right: the width of its level plot before a shore */
  flatR?: number
  /** the mouth of a side street */
  networkOpening?: { side: Side }
  /** scenery that spans several segments beside the road */
  decor?: Decor
  /** water on the left and on the right */
  wL?: Shore
  wR?: Shore
  canalBank?: CanalBank
}

/**
 * No road of the map is stored, so its segments have all fields from the start: a browser reads records of one shape
 * faster, and the drive does so thousands of times in each frame.
 */
// biome-ignore format: a list of names
const FIELDS: Record<keyof Segment, undefined> = {
  i: undefined, z: undefined, curve: undefined, y1: undefined, y2: undefined, kind: undefined, solid: undefined,
  stop: undefined, sp: undefined, inter: undefined, gL: undefined, gR: undefined, mh: undefined, X: undefined,
  Z: undefined, th: undefined, dth: undefined, ow: undefined, lim: undefined, limW: undefined, arrow: undefined,
  solidO: undefined, stopO: undefined, dist: undefined, sch: undefined, tunnelApproach: undefined, tunnel: undefined,
  bridge: undefined, cornerL: undefined, xo: undefined, hw: undefined, pL: undefined, pL2: undefined, eL: undefined,
  eR: undefined, ramp: undefined, zb: undefined, oncomingApproach: undefined, sa: undefined, ml: undefined,
  opp: undefined, fld: undefined, xl: undefined, rarr: undefined, openL: undefined, openR: undefined, gs: undefined,
  energyCityStation: undefined, energyCityLayoutStamp: undefined, venueStamp: undefined, energyFuelZ: undefined,
  energyEvZ: undefined, energyDock: undefined, freightCity: undefined, mapAt: undefined, mapS: undefined,
  tripAt: undefined, mt: undefined, noOnc: undefined, dead: undefined, under: undefined, pre: undefined,
  one: undefined, arrowT: undefined, flatR: undefined, networkOpening: undefined, decor: undefined, wL: undefined,
  wR: undefined, canalBank: undefined,
}

/** A thing that stands in or beside the lanes. */
export interface Obstacle {
  kind: 'car' | 'work' | 'tunnelWall' | 'bridgeRail'
  /** rear end */
  z: number
  /** lateral centre */
  x: number
  v: 0
  len: number
  w: number
  parked: true
  brake?: boolean
  /** a parked car's colour and shape */
  col?: number
  type?: VehicleType
  tunnel?: Tunnel
  bridge?: Bridge
  /** id of the day's incident that it belongs to */
  mapIncident?: string
  opposite?: boolean
  yaw?: number
  /** a wreck, and the warning triangle that stands before it */
  accidentScene?: boolean
  hazardAlways?: boolean
  warning?: WarningTriangle
  /** s of the drive: the player hit it, and when it drives off */
  crashed?: boolean
  leaveAt?: number
  /** marks of a car in a traffic lane; no stored form holds them */
  readonly parkingViolation?: 'lane'
  readonly parkingWarning?: true
}

export interface WarningTriangle {
  z: number
  x: number
  /** someone knocked it over */
  fallen: boolean
  opposite?: boolean
}

/** Where the speed limit changes: into or out of the old town, a school zone begins or ends. */
export interface LimitChange {
  z: number
  lim: number
  why: 'old' | 'oldEnd' | 'sch' | 'schEnd' | ''
  /** the driver was told */
  said?: boolean
}

/** A parked car blocks a lane against the rules. The marks stay out of every stored form: set them again on loading. */
export function markParking<T extends object>(car: T): T {
  return Object.defineProperties(car, {
    parkingViolation: { value: 'lane', configurable: true },
    parkingWarning: { value: true, configurable: true },
  })
}

export const segments = {
  /** Index of the last segment. */
  last(): number {
    return this.first + this.segs.length - 1
  },

  /** Segment `i`, built if need be; the oldest one for an index that was trimmed away. */
  seg(i: number): Segment {
    if (i > this.last()) this.ensure(i)
    return this.segs[Math.min(Math.max(i - this.first, 0), this.segs.length - 1)]
  },

  ensure(i: number): void {
    while (this.last() < i) this.block()
  },

  /** Appends a segment that ends at height `y`; a bare one has neither lamps, manholes nor oncoming lanes. */
  add(curve: number, y: number, kind: Segment['kind'], bare?: boolean): Segment {
    const i = this.first + this.segs.length
    const laid: Segment = {
      i,
      z: i * C.SEG,
      curve,
      y1: this.lastY,
      y2: y,
      kind,
      solid: false,
      stop: false,
      sp: [],
      inter: null,
      gL: 0,
      gR: 0,
      mh: 0,
      X: this.X,
      Z: this.Z,
      th: this.th,
      dth: curve / 5,
      ow: bare ? 0 : this.ow,
      lim: this.lim,
      limW: this.limWhy,
    }
    const s = this.mapWorld ? { ...FIELDS, ...laid } : laid
    this.lastY = y
    this.advance(s.dth)
    this.segs.push(s)
    if (kind === 0 && !bare && !this.lite) this.streetFittings(s)
    return s
  },

  /** Moves the pen 5 m along the chord of an arc that turns by `dth`. */
  advance(dth: number): void {
    const mid = this.th + dth / 2
    this.X += 5 * Math.sin(mid)
    this.Z -= 5 * Math.cos(mid)
    this.th += dth
  },

  /** A lamp every 50 m on either side, and now and then a manhole. */
  streetFittings(s: Segment): void {
    if (s.i % 10 === 0) s.sp.push({ t: 'lamp', u: -5.75 - this.ow, side: -1, z: s.z })
    if (s.i % 10 === 5) s.sp.push({ t: 'lamp', u: 5.75, side: 1, z: s.z })
    if (this.r() < 0.07) {
      const side = this.r() < 0.5 ? -1 : 1
      s.mh = side * (0.9 + 3 * this.r())
    }
  },

  newId(): number {
    return this.idB + this.idN++
  },

  /** Drops the road more than 150 m behind `z`, in batches of at least 200 segments. */
  trim(z: number): void {
    let i = Math.floor(z / 5) - 30
    for (const g of this.gores) {
      // Traffic of a service area drives in from 180 m before its fork.
      const sa = g.kind === 'sa' && g.dir !== 'S' && g.rt.sa
      if (sa && z <= sa.zPlaza1 + 300) i = Math.min(i, Math.floor((g.z - 180) / 5))
    }
    const n = i - this.first
    if (n < 200) return
    this.segs.splice(0, n)
    this.first = i
    const zMin = 5 * i
    this.inters = this.inters.filter(it => it.zEnd >= zMin)
    this.obst = this.obst.filter(o => o.z >= zMin)
    // A fork's scenery paves the 31 segments behind it.
    this.gores = this.gores.filter(g => g.z + 155 >= zMin)
    this.lims = this.lims.filter(l => l.z >= zMin)
  },

  /** The segment that contains `z`, or null; builds nothing. */
  segAt(z: number): Segment | null {
    return this.segs[Math.floor(z / 5) - this.first] ?? null
  },

  owAt(z: number): number {
    return this.segAt(z)?.ow ?? 0
  },

  /** Left edge of the open lanes. */
  pLAt(z: number): number {
    const s = this.segAt(z)
    if (!s?.hw) return -C.HALF
    return s.pL! + ((s.pL2! - s.pL!) * (z - s.z)) / 5
  },

  /** Whether the lane centred at `x` is open to traffic. Where a road leads back over itself, its left one is taken. */
  laneOk(x: number, z: number): boolean {
    return x > (this.segAt(z)?.under ? -C.LANE / 2 : this.pLAt(z) + 1.4)
  },

  curveAt(z: number): number {
    return this.seg(Math.floor(z / 5)).curve
  },

  distAt(z: number): District {
    const s = this.seg(Math.floor(z / 5))
    return s.dist ?? s.inter?.dist ?? this.dist
  },

  /** The junction that reaches within `pad` of `z`. */
  inInter(z: number, pad: number): Intersection | null {
    const { inters } = this
    for (let i = 0; i < inters.length; i++) {
      if (z >= inters[i].zStop - pad && z <= inters[i].zEnd + pad) return inters[i]
    }
    return null
  },

  /** The first junction whose stop line is not yet passed at `z`. */
  nextInter(z: number): Intersection | null {
    const { inters } = this
    for (let i = 0; i < inters.length; i++) if (inters[i].zStop >= z) return inters[i]
    return null
  },
} satisfies ThisType<World>
