// The move of a step, as all those know it who look back at it.
import { wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import type { DriveInput } from '../state'
import { TRIMMED } from '../step'
import type { CarRoom } from './state'

export const stepMove = {
  /** It begins where the car is now: also when somebody has just put it there. */
  beginMove(): void {
    const { p } = this
    const { from } = this.moveState
    from.z = p.z
    from.x = p.x
    from.psi = p.psi
  },

  /** The next step compares with where the front is now: whoever puts the car elsewhere made no jump. */
  noteFront(): void {
    this.moveState.front = this.frontZ()
  },

  /** The car has driven to where it is now. */
  endMove(): void {
    this.noteFront()
    this.maxFront = Math.max(this.maxFront, this.moveState.front)
  },

  /** The drive begins here, or goes on. @param reached where its front had come before */
  setOutHere(reached?: number): void {
    this.noteFront()
    this.maxFront = reached ?? this.moveState.front
  },

  /** The car was lifted to where it is. */
  forgetMove(): void {
    const { moveState: move } = this
    this.beginMove()
    move.sweep = null
    move.distance = 0
    move.bounds.z = Number.NaN
    this.noteFront()
  },

  /** Something has cut the move short, or led it on. */
  noteDistance(metres: number): void {
    this.moveState.distance = metres
  },

  /** The sideways load on a passenger follows the turn that was really made, assists included. */
  feelTurn(dt: number, heading0: number): void {
    const riding = this.order?.stage === 'trip'
    this.moveState.load = riding ? (this.p.v * wrapAngle(this.worldHeading() - heading0)) / dt : this.p.alat
  },

  /** Neither reverse gear nor turning round leads back into road that is trimmed away. */
  keepOnRoadLeft(): void {
    const { p, world, moveState: move } = this
    const { from, sweep } = move
    if (p.z >= world.first * C.SEG + TRIMMED || p.z >= from.z) return
    Object.assign(p, from)
    p.v = p.acc = p.xv = p.alat = move.load = move.distance = 0
    if (sweep) Object.assign(sweep.to, sweep.from)
  },

  /** Whether a long body cuts the kerb now. */
  noteKerbCut(cuts: boolean): void {
    this.moveState.cutsKerb = cuts
  },

  /** What a collision in this step will be judged by: it changes the speed itself. */
  noteBeforeContact(v0: number, offRoad: boolean, driver: DriveInput): void {
    const { moveState: move } = this
    if (!this.demo) this.brakeTick(driver)
    move.pressing = driver.brake
    move.v0 = v0
    move.v = this.p.v
    move.isOffRoad = this.body ? this.standsOffRoad() : offRoad
  },
} satisfies CarRoom
