// The four kinds of moving cars. The records are stored whole with a truck's road: plain finite data only, no
// helper fields. What a car remembers besides lives in WeakMaps of the simulation.
import type { ChaseLane } from '../../taxi/chase/record'
import type { Intersection } from '../../world/junction'
import type { JunctionPath } from '../../world/junction-path'

export type VehicleType = 'bus' | 'truck' | 'taxi' | 'suv' | 'hatch' | 'car' | 'semi' | 'amb'

/** A car in the player's direction, from `newCar`: its body covers `z` to `z + len`. Absent fields are not needed. */
export interface TrafficCar {
  kind: 'car'
  /** m, rear end */
  z: number
  /** m, lateral centre */
  x: number
  /** m, lane centre it steers to; equals `x` outside a lane change */
  tx: number
  /** m/s */
  v: number
  /** m/s, wanted */
  vd: number
  /** m/s, wanted on a 60 km/h road */
  v6?: number
  len: number
  w: number
  /** index into the actors' paint colours */
  col: number
  type: VehicleType
  brake?: boolean
  /** m/s, sideways in the last step */
  xv?: number
  /** s, last step in which it moved sideways */
  laneT?: number
  /** spawned behind the player and not yet near */
  back?: boolean
  /** contact with the player: held until, since, and how far back it may roll (m) */
  playerContactUntil?: number
  playerContactFrom?: number
  playerBackLimit?: number
  /** release from a deadlock with the standing player: until when (s) it is free, may merge past him, and where it began
   * to back off (m) */
  unlockUntil?: number
  unlockMerge?: number
  unlockBackFrom?: number
  /** s */
  hazardUntil?: number
  /** hit by the player once already: never charged again */
  crashed?: boolean
  /** kind of motorway piece under its front, '' in the city */
  hz?: string
  tHold?: boolean
  booth?: number
  saFlow?: string | number
  gz?: string | number
  amb?: boolean
  rage?: boolean
  rival?: boolean
  rcome?: boolean
  /** the car that a passenger wants followed */
  target?: boolean
  pull?: boolean
  pullWait?: number
  chaseLane?: ChaseLane
  chaseLeaveAt?: number
  /** m, where its front has to stop */
  stopZ?: number
  parked?: boolean
  leaveAt?: number
  /** m, smallest gap to the player alongside */
  nm?: number
  nmDone?: boolean
  mapIncident?: string
  opposite?: boolean
  yaw?: number
}

export const isAmbulance = ({ type }: { type: VehicleType }): boolean => type === 'amb'

/** s and m: a car has never changed lanes, nor has the player passed it */
const NEVER = -99
export const NOT_PASSED = 99

/**
 * A car as it joins the traffic. All get the same fields in the same order, used or not: a browser reads records of one
 * shape about twice as fast, and the traffic does little else. So whatever an ordinary car may get on its way is here
 * already, and `undefined` takes the place of `delete`; neither is stored. `part` is what a part in an event brings.
 */
export function newCar(car: Omit<TrafficCar, 'kind' | 'tx'>): TrafficCar {
  const { z, x, v, vd, v6, len, w, col, type, hz, ...part } = car
  return {
    kind: 'car',
    z,
    x,
    tx: x,
    v,
    vd,
    v6,
    len,
    w,
    col,
    type,
    brake: false,
    xv: 0,
    laneT: NEVER,
    back: false,
    nm: NOT_PASSED,
    nmDone: false,
    hz,
    tHold: undefined,
    booth: undefined,
    saFlow: undefined,
    gz: undefined,
    playerContactUntil: undefined,
    playerContactFrom: undefined,
    playerBackLimit: undefined,
    unlockUntil: undefined,
    unlockMerge: undefined,
    unlockBackFrom: undefined,
    hazardUntil: undefined,
    crashed: undefined,
    ...part,
  }
}

export const frontOf = (car: TrafficCar): number => car.z + car.len

/** How a car frees itself from a contact with the player. Positions in metres along its own way. */
export interface Contact {
  /** it never backs beyond */
  backLimit: number
  /** where it found its way ahead blocked */
  forwardBlockedAt?: number | null
  blocked?: boolean
  /** of its last step: 1 ahead, -1 back, 0 neither; m/s */
  direction?: -1 | 0 | 1
  speed?: number
}

/** A car on the road across a junction, in the frame of that junction; 4.5 m by 1.8 m. */
export interface CrossCar {
  kind: 'xcar'
  /** +1 drives to the right of the main road's direction */
  dir: 1 | -1
  /** m, centre along the cross street */
  u: number
  /** m, main-road z of its lane */
  z: number
  v: number
  v0: number
  col: number
  honk: boolean
  /** s it still stands after a crash */
  dead: number
  hold?: boolean
  gone?: boolean
  /** until when it waits, s */
  playerCrossContact?: Contact & { until: number }
  crashed?: boolean
}

/** A car that left the player's road at a junction or fork and drives on in world coordinates. */
export interface GhostCar {
  type: VehicleType
  col: number
  /** m, centre */
  x: number
  y: number
  z: number
  /** rad, 0 faces -Z */
  th: number
  v: number
  vd: number
  len: number
  w: number
  /** m, road z of the centre when it left */
  z0: number
  /** m driven since, and after how many it may vanish */
  d: number
  dmax: number
  /** s */
  t: number
  crashed?: boolean
  it?: Intersection
  yieldBoxes?: boolean
  /** rad left of its turn, the side and the radius (m) */
  arc?: number
  turn?: 1 | -1
  R?: number
  /** m that it drives before it turns */
  lead?: number
  unseen?: boolean
}

/** A car towards the player: its front is at `z`, its body covers `z` to `z + len`. */
export interface OncomingCar {
  z: number
  x: number
  v: number
  vd: number
  v6: number
  len: number
  w: number
  type: VehicleType
  col: number
  brake: boolean
  /** s it still stands after a crash */
  dead: number
  honk: boolean
  /** the junction whose path it follows, the path, and its front along it (m) */
  it: Intersection | null
  P: JunctionPath | null
  s: number
  lane: 0 | 1
  /** m along the path, -1 without a stop line */
  sStop: number
  toRoad: boolean
  avoidLane?: 0 | 1
  /** s */
  lockT?: number
  crashed?: boolean
  touchT?: number
  hazardUntil?: number
  kind?: 'car'
  mapIncident?: string
  opposite?: boolean
  yaw?: number
  parked?: boolean
}
