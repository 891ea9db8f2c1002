// Who drives behind the home screen: the middle lane, calmly, and straight on wherever there is a way.
import { clamp } from '../../core/math'
import { C } from '../../world/constants'
import { FRONT, REAR } from '../contact/boxes'
import type { DriveInput } from '../state'
import { allowSpeed } from '../traffic/following'
import { TIGHT } from '../traffic/leader'
import { UNDERSTEER, WHEELBASE } from './drivetrain'
import { deltaToWheel } from './handling'
import type { CarRoom } from './state'

/** m/s, at most, and in tight bends */
const CRUISE = 12
const BEND = 6
/** m/s above its goal from which it brakes: below, it only lets go of the gas */
const BRAKES = 1.2
/** m before roadworks from which it looks for another lane, and behind them until it comes back */
const WORKS = 150
const PAST = 8
/** m before them where it waits for the next lane: nearer it could not steer out; and rad by which it turns to do so */
const WAITS = 13
const STEERS_OUT = 0.45
const LANE_CHANGE = 0.15

export const autopilot = {
  /** Fills the driver's record, once a frame. */
  autoInput(input: DriveInput): void {
    const { p } = this
    const goal = this.goalSpeed()
    input.gas = p.v < goal - 0.4
    input.brake = p.v > goal + BRAKES
    const most = p.v < BEND && this.worksAhead(p.x) < 2 * WAITS ? STEERS_OUT : LANE_CHANGE
    const heading = clamp((this.goalLane() - p.x) * 0.12, -most, most)
    const v = Math.max(2, p.v)
    const rate = (heading - p.psi) * 1.8 + (v * this.world.curveAt(p.z)) / C.SEG ** 2
    const delta = Math.atan((rate * (WHEELBASE + UNDERSTEER * v * v)) / v)
    input.steer = clamp(deltaToWheel(delta) / this.steerK(), -1, 1)
  },

  /** The middle lane, or the one beside roadworks as soon as it is free. */
  goalLane(): number {
    const { p, cars, world } = this
    const isOpen = (lane: number) =>
      !world.obst.some(o => Math.abs(o.x - lane) < 2.1 && o.z < p.z + WORKS && o.z + o.len > p.z - PAST)
    const lane = [0, -C.LANE, C.LANE].find(isOpen) ?? 0
    const here = Math.round(p.x / C.LANE) * C.LANE
    const isTaken = cars.some(
      car =>
        Math.abs(car.x - lane) < 2.1 &&
        car.z < p.z + FRONT + 6 &&
        car.z + car.len > p.z - REAR - 6 - 3 * Math.max(0, car.v - p.v),
    )
    return isTaken ? here : lane
  },

  /** m to what stands in a lane. */
  worksAhead(lane: number): number {
    return this.obstacleAhead({ z: this.p.z - REAR, len: REAR + FRONT }, lane)
  },

  /** Follows whoever is ahead, stops at red lights, and is careful in tight bends. */
  goalSpeed(): number {
    const { p } = this
    let pace = allowSpeed(this.playerLeader(p.z - REAR), this.trafficState.aheadV)
    const works = this.worksAhead(p.x)
    if (works < WORKS && this.worksAhead(this.goalLane()) < WORKS) pace = Math.min(pace, allowSpeed(works - WAITS, 0))
    // Who brakes for yellow is that much too fast all the way, and must not take it for a reason to drive on.
    const stop = allowSpeed(this.lightGap(p.z + FRONT, p.v - BRAKES), 0)
    const isTight = [0, 4, 12].some(ahead => Math.abs(this.world.curveAt(p.z + ahead)) > TIGHT)
    return Math.min(isTight ? BEND : CRUISE, pace, stop)
  },
} satisfies CarRoom
