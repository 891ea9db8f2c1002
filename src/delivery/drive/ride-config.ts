// How the e-bike and its rider move: m, s and rad, unless a comment says otherwise.
import { frozen } from '../../core/frozen'
import { deliveryConfig } from '../constants'

const kmh = (speed: number) => speed / 3.6
const degrees = (angle: number) => (angle * Math.PI) / 180

export const deliveryRideConfig = frozen({
  /** the comfortable speed on the road, dry and in rain */
  topSpeed: kmh(50),
  rainTop: kmh(45),
  /** m/s², and the share of it that has faded at `accelRef` */
  accel: 3.6,
  accelFade: 0.55,
  accelRef: kmh(40),
  /** m/s² */
  brake: 6,
  rainBrake: 5,
  coast: 1.6,
  capDecel: 4,

  /** Full throttle creeps this share beyond the comfortable speed; at `overDrainAt` of the way it drains `overDrain` more. */
  overShare: 0.33,
  overDrain: 1,
  overDrainAt: 0.9,
  /** On the sidewalk the comfortable speed sinks to this; the seconds that takes, and those to recover. */
  walkFloor: kmh(25),
  walkFade: 3,
  walkRecover: 2,

  /** the lean that is drawn: its share of the true one, the largest, 1/s */
  leanShare: 0.5,
  leanMax: 0.21,
  leanRate: 3,

  wheelbase: deliveryConfig.wheelbase as number,
  maxSteer: 0.65,
  /** rad/s outwards, and back */
  steerRate: 3.5,
  centerRate: 5,
  /** the cubic share of the steering's curve */
  steerExpo: 0.3,
  /** the tightest radius at rest, its growth with the speed and with its square, and its factor in rain */
  turnBase: 1.7,
  turnPerSpeed: 0.2,
  turnPerSpeed2: 0.02,
  rainTurn: 1.15,
  /** Within this angle of the street, and above this speed, a bike that is not steered lines itself up. */
  alignWindow: degrees(12),
  alignRate: 0.35,
  alignSpeed: 2,

  reverseSpeed: kmh(8),
  reverseAccel: 2.4,
  /** how long to pull before he backs: a key, a finger, and a finger whose pull has just stopped the bike */
  reverseDelay: 0.15,
  reverseHold: 0.4,
  brakeReverseHold: 0.8,
  stopSpeed: 0.3,

  /** angles of the stick from straight up */
  brakeAngle: degrees(110),
  steerDead: degrees(6),
  steerFull: degrees(55),
  steerLevels: { low: degrees(70), mid: degrees(55), high: degrees(45) },

  /** the sine of the angle up to which the bike slides along an obstacle, and the speed lost for each unit of it */
  glance: 0.5,
  glanceLoss: 0.5,
  bikeRadius: 0.3,
  bikeHalf: 0.55,

  actorRadius: 0.24,
  walkSpeed: 1.8,
  runSpeed: deliveryConfig.runSpeed as number,
  walkAccel: 10,

  fixedStep: 1 / 120,
})

export type RideConfig = typeof deliveryRideConfig

/** The tightest circle at a speed. */
export function turnRadius(speed: number, C = deliveryRideConfig, wet = false): number {
  return (C.turnBase + C.turnPerSpeed * Math.abs(speed) + C.turnPerSpeed2 * speed * speed) * (wet ? C.rainTurn : 1)
}

export function maxSteerAt(speed: number, C = deliveryRideConfig, wet = false): number {
  return Math.min(C.maxSteer, Math.atan(C.wheelbase / turnRadius(speed, C, wet)))
}

/** The speed at which the tightest circle has this radius. */
export function speedFor(radius: number, C = deliveryRideConfig, wet = false): number {
  const { turnPerSpeed2: a, turnPerSpeed: b } = C
  const c = C.turnBase - radius / (wet ? C.rainTurn : 1)
  return c >= 0 ? 0 : (-b + Math.sqrt(b * b - 4 * a * c)) / (2 * a)
}
