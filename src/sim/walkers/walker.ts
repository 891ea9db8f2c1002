// One passer-by. He is never stored, meets nobody's bumper and writes nothing into the drive.
import { wrapAngle } from '../../core/math'
import { between, type Random } from '../../core/random'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import type { Segment } from '../../world/segments'
import type { Band } from './bands'
import { drawLook, type WalkerLook } from './look'

/** m from the kerb between which people walk */
export const A0 = 0.6
export const A1 = C.WALK - 0.4
/** m: his radius, how far two keep apart, and the height of the sidewalk */
export const BODY = 0.28
export const APART = 0.62
export const KERB = 0.15
/** m/s: walking, stepping aside, jogging */
const WALK_V = [1.1, 1.5] as const
export const ASIDE_V = 0.9
export const HURRY = 3.3

export type Side = -1 | 1

/** To a point of a corner; `after` is what he does there. */
export interface GoTo {
  k: 'to'
  x: number
  y: number
  after: 'wait' | 'out' | 'main'
}

export interface Wait {
  k: 'wait'
  /** s waited, and from the red until he notices it */
  t: number
  react: number
  /** where he wants to get */
  x1: number | null
}

/** A way along `y` past a vehicle that stands on the stripes from `near` to `far`. */
export interface Bypass {
  y: number
  near: number
  far: number
  dir: Side
  /** too narrow for two; and where one can wait beside it */
  single: boolean
  waitX: number
  waitY: number
}

export interface Cross {
  k: 'cross'
  x: number
  /** m/s at the start */
  v: number
  line: Bypass | null
  /** points of the line still to reach: 2 before its near end, 1 on it, 0 without one */
  via: 0 | 1 | 2
  waiting: boolean
}

/** Straight on beside the cross street (x) or along the exit's sidewalk (y), between `lo` and `hi`. */
export interface Line {
  k: 'line'
  axis: 'x' | 'y'
  dir: Side
  lo: number
  hi: number
  pref: number
  end: number
}

/** All have every field, whatever their mode: records of one shape are read faster. */
export interface Walker {
  id: number
  look: WalkerLook
  /** on a sidewalk in road coordinates, in a junction's frame, or straight on because his road is gone */
  mode: 'road' | 'if' | 'loose'
  speed: number
  /** m until he looks for a door, and from the kerb where he likes to walk */
  life: number
  pref: number
  /** s still to stand, and without a free lane */
  wait: number
  stuck: number
  dead: boolean

  // His pose in the world. Yaw 0 faces +Z.
  placed: boolean
  wx: number
  wy: number
  wz: number
  yaw: number
  /** the yaw that he turns to while he stands */
  face: number | null
  gait: number
  amp: number
  /** m from the camera */
  d2: number

  // On a sidewalk; at a junction `side` is that of his corner
  z: number
  side: Side
  /** m from the kerb */
  a: number
  dir: Side
  seg: Segment | null
  door: { a: number; enter: boolean } | null
  /** index of the segment in which he last looked for one */
  doorTry: number

  // At a junction
  it: Intersection | null
  x: number
  y: number
  act: GoTo | Wait | Cross | Line | null
  band: Band | null
  from: 'main' | 'out' | 'cross'
  /** null until his first corner; nobody crosses twice */
  wantCross: boolean | null
  crossed: boolean
  /** he came for the red light, besides those on the sidewalks */
  crowd: boolean
  /** m/s, and s for which he keeps to it */
  vx: number
  vy: number
  keep: number
}

export const drawSide = (R: Random): Side => (R() < 0.5 ? 1 : -1)

export function newWalker(id: number, R: Random): Walker {
  const look = drawLook(R)
  const [speed, gait, life] = [between(R, WALK_V), R() * 6.28, between(R, [30, 170])]
  const pref = between(R, R() < 0.3 ? [0.8, 1.3] : [2.3, 3.8])
  // biome-ignore format: by the groups of the record
  return {
    id, look, mode: 'road', speed, life, pref, wait: 0, stuck: 0, dead: false,
    placed: false, wx: 0, wy: 0, wz: 0, yaw: 0, face: null, gait, amp: 0, d2: 0,
    z: 0, side: 1, a: pref, dir: 1, seg: null, door: null, doorTry: -1,
    it: null, x: 0, y: 0, act: null, band: null, from: 'main', wantCross: null, crossed: false, crowd: false,
    vx: 0, vy: 0, keep: 0,
  }
}

/** A step towards `to` of at most `most`. */
export const towards = (from: number, to: number, most: number): number =>
  Math.abs(to - from) <= most ? to : from + Math.sign(to - from) * most

/** Several times faster than `Math.hypot`. */
export const length = (x: number, y: number): number => Math.sqrt(x * x + y * y)

/** Puts his feet there; heading and stride follow from the way that they made. */
export function moved(w: Walker, x: number, y: number, z: number, dt: number, fast = false): void {
  const dx = x - w.wx
  const dz = z - w.wz
  const d = w.placed ? length(dx, dz) : 0
  w.wx = x
  w.wy = y
  w.wz = z
  w.placed = true
  const walks = d > 0.002
  const eased = Math.min(1, 8 * dt)
  if (walks) {
    w.yaw += wrapAngle(Math.atan2(dx, dz) - w.yaw) * eased
    w.gait += d * (fast ? 3 : 4.4)
  } else if (w.face !== null) w.yaw += wrapAngle(w.face - w.yaw) * Math.min(1, 3 * dt)
  w.amp += ((walks ? (fast ? 0.52 : 0.3) : 0) - w.amp) * eased
  // Who stands has his legs together.
  if (!walks && w.amp < 0.02) w.gait += (Math.round(w.gait / Math.PI) * Math.PI - w.gait) * Math.min(1, 6 * dt)
}
