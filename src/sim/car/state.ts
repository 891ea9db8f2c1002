// The move that the car makes in this step, and what driver and lever have done before. Collisions look back at the move, so
// whoever puts the car elsewhere calls `beginMove` or `forgetMove`.
import { FRONT } from '../contact/boxes'
import type { Sim } from '../sim'
import type { Gear, WorldPose } from '../state'
import type { KnownBounds } from './body'

export interface MoveState {
  /** where this step began, on the road, and where the car's front was when the last one ended */
  from: { z: number; x: number; psi: number }
  front: number
  /** the move in the world, null for long bodies and a car that drives itself */
  sweep: { from: WorldPose; to: WorldPose } | null
  /** m that the car really came in it */
  distance: number
  /** before the collisions of this step: m/s, and whether the car was off the road */
  v: number
  isOffRoad: boolean
  /** the driver's braking, and the speed at which he began the step */
  pressing: boolean
  v0: number
  /** m/s² sideways on a passenger, and rad/s of the charm on the mirror */
  load: number
  swayRate: number
  /** the room that a long body takes */
  bounds: KnownBounds
  /** a long body cuts the kerb in a right turn, until it stands inside again */
  cutsKerb: boolean
  /** the accelerator is pressed though the car may not drive now */
  pressesInVain: boolean
  /** a gear to engage once the car stands */
  gearWant: Gear | null
  /** the lever stays where it is: the car may not drive now (passengers, doors) */
  gearLock: boolean
  /** the player knows the reverse gear, or was told; s on the brake at a standstill */
  knowsReverse: boolean
  brakeHeldFor: number
}

/** The operations of this folder: they alone may write `sim.moveState`, and these fields of the drive. */
export type CarRoom = ThisType<
  Sim & {
    moveState: MoveState
    maxFront: number
    speedDrain: number
    sway: number
    roll: number
    shake: number
    rumble: number
  }
>

export const newMoveState = (): MoveState => ({
  from: { z: 30, x: 0, psi: 0 },
  front: 30 + FRONT,
  sweep: null,
  distance: 0,
  v: 0,
  isOffRoad: false,
  pressing: false,
  v0: 0,
  load: 0,
  swayRate: 0,
  bounds: { z: Number.NaN, x: 0, psi: 0, bounds: null },
  cutsKerb: false,
  pressesInVain: false,
  gearWant: null,
  gearLock: false,
  knowsReverse: false,
  brakeHeldFor: 0,
})
