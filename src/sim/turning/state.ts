// What the car's turns are made of. This folder decides it, and whoever takes a car through junctions in another way;
// all others read it.
import type { Intersection } from '../../world/junction'
import type { Sim } from '../sim'
import type { SlowIn, TakenTurn, WorldPose } from '../state'
import type { TurnLine } from './turn-line'
import type { TurnApproach } from './turn-speed'

/** A turn that was refused: the car keeps to `x` until the driver lets go of the wheel. */
export interface RefusedTurn {
  it: Intersection
  /** 1 right, -1 left */
  sign: -1 | 0 | 1
  /** m from the centre line */
  x: number
}

export interface TurnState {
  /** the car is in a junction whose direction is still open */
  isInside: boolean
  /** the last turn that was driven into */
  taken: TakenTurn | null
  /** road position before which a turn may still reach over the yellow line */
  graceZ: number
  /** the driver visibly steers into a turn that is still to come */
  isWanted: boolean
  /** the junction ahead, and the speed (m/s) with which it is approached */
  nearing: Intersection | null
  nearingV: number
  /** the line of the turn that the navigation asks for, before it is decided */
  approach: TurnApproach | null
  /** the line through the junction that the car turns at, when it was decided (s), and to which side */
  line: TurnLine | null
  decidedT: number
  sign: -1 | 0 | 1
  /** at the decision: the entry speed (m/s), the car's yaw rate (rad/s), and the km/h allowed there */
  v0: number
  yaw0: number
  limit: number
  /** what the turn ahead asks of the pedals */
  slowIn: SlowIn
  /** the road is being planned anew after a wrong turn */
  isWrong: boolean
  refused: RefusedTurn | null
  /** the pose with which a junction is left, during that call */
  exitPose: WorldPose | null
  /** passengers take the car as still turning up to this road position */
  calmZ: number
  /** m, the lane that a truck's front wheels keep through the turn */
  bodyLane: number | null
  /** rad/s and rad, the rate of the drift and its target */
  driftV: number
  driftTo: number
  /** largest drift of this turn; its tip is lost */
  driftPeak: number
  isDriftSpoilt: boolean
}

/** The operations of this folder: they alone may write `sim.turnState`, and these fields of the drive. */
export type TurningRoom = ThisType<
  Sim & { turnState: TurnState; junction: { it: Intersection } | null; turnIt: Intersection | null; drift: number }
>

export const newTurnState = (): TurnState => ({
  isInside: false,
  taken: null,
  graceZ: Number.NEGATIVE_INFINITY,
  isWanted: false,
  nearing: null,
  nearingV: 0,
  approach: null,
  line: null,
  decidedT: 0,
  sign: 0,
  v0: 0,
  yaw0: 0,
  limit: 0,
  slowIn: { cap: 0, decel: 0, max: 0 },
  isWrong: false,
  refused: null,
  exitPose: null,
  calmZ: Number.NEGATIVE_INFINITY,
  bodyLane: null,
  driftV: 0,
  driftTo: 0,
  driftPeak: 0,
  isDriftSpoilt: false,
})
