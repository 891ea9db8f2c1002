// Records that the state of a drive is made of.
import type { DailyRun, ShiftBase, TaxiMapResume } from '../career/record'
import type { Intersection } from '../world/junction'

/** What others see of a folder's own state: they write neither its fields nor the lists and records in them. */
export type Visible<State> = { readonly [Field in keyof State]: Readonly<State[Field]> }

/** The driver's controls. One record serves all steps of a frame: never write into it. */
export interface DriveInput {
  /** -1 left to 1 right */
  steer: number
  gas: boolean
  brake: boolean
}

export type Gear = 'D' | 'R'

/** The player's car in road coordinates. */
export interface Player {
  /** m along the centre line */
  z: number
  /** m from the centre line, right positive */
  x: number
  /** m/s along the heading; never positive in R, never negative in D */
  v: number
  /** smoothed steering, -1 to 1 */
  steer: number
  /** throttle and brake, 0 to 1 */
  thr: number
  brk: number
  /** m/s², smoothed */
  acc: number
  /** m/s to the right */
  xv: number
  gear: Gear
  /** rad, heading relative to the road */
  psi: number
  /** m/s² to the right */
  alat: number
  /** rad by which the car slides off its heading on snow */
  snowSlip: number
}

/** A car that stands straight in the road, in D. */
export function standingPlayer(z: number, x: number): Player {
  return { z, x, v: 0, steer: 0, thr: 0, brk: 0, acc: 0, xv: 0, gear: 'D', psi: 0, alat: 0, snowSlip: 0 }
}

/** What the turn ahead asks of the pedals: the speed not to exceed now, the braking to begin, and its limit. */
export interface SlowIn {
  /** m/s */
  cap: number
  /** m/s²; 0 asks for none */
  decel: number
  max: number
}

/** The last turn that was taken, for whoever judges an accident. */
export interface TakenTurn {
  it: Intersection
  dir: 'L' | 'R'
  /** the directions that the car's lane allowed, as letters */
  allowed: string
  /** to the right on red */
  red: boolean
  /** signalled */
  sig: boolean
}

/** A pose in the world: metres, heading 0 faces -Z and right turns are positive. */
export interface WorldPose {
  x: number
  y: number
  z: number
  th: number
}

type AlwaysThere = 'clock' | 'end' | 'today'

/** A running shift; scenes that drive themselves have only its clock and `today`. */
export interface DrivenShift extends Partial<Omit<ShiftBase, AlwaysThere>>, Pick<ShiftBase, AlwaysThere> {
  kind?: string
  service?: string
  daily?: DailyRun | null
  bus?: unknown
  freight?: unknown
  delivery?: unknown
  taxiMap?: TaxiMapResume
  /** price level frozen at the start */
  priceK?: number
  roofOpen?: boolean
}

/** The body of a bus or truck, measured from its reference point. */
export interface LongBody {
  /** m */
  front: number
  rear: number
  width: number
  wheelbase: number
  /** m, the driver's eye and the front door */
  driverForward?: number
  driverLeft?: number
  cameraHeight?: number
  doorForward?: number
}

/** Top mode while it runs. */
export interface KingMode {
  /** s left, and s it was given */
  t: number
  t0: number
  /** yuan earned in it */
  earn: number
  /** s since its last income */
  acc: number
}

/** The delivery rider who turns onto the road. */
export interface Ebike {
  /** m, rear end and centre */
  z: number
  x: number
  tx: number
  /** m/s */
  v: number
  len: number
  w: number
  /** s since the last phase began */
  t: number
  phase: 'door' | 'wait' | 'in' | 'ride' | 'out'
  /** lying on the road; hit before, and left alone since */
  hit: boolean
  hurt: boolean
  near: boolean
  done: boolean
  /** shirt */
  col: number
  /** s */
  dur: number
  wait: number
  yaw: number
  /** what he is riding round */
  pass?: { z: number; len: number }
}

export interface TollBarrier {
  /** m, the barrier line */
  z: number
  /** by lane, 0 down to 1 up */
  lift: number[]
  done: boolean
}
