// What the rider means by a push of the stick, a drag of the handlebar, or keys.
import { isNumber } from '../../core/checks'
import { clamp } from '../../core/math'
import { norm } from '../district/geometry'
import { deliveryRideConfig, maxSteerAt, type RideConfig, speedFor, turnRadius } from './ride-config'

export interface RideIntent {
  /** "keys", "bar" for the handlebar; anything else is the stick */
  source?: string
  /** −1 to 1: to the right, and forward */
  x?: number
  y?: number
  /** the handlebar's button */
  throttle?: boolean
  brake?: boolean
  /** On foot: running, a factor on the speed, and the heading that `y` goes along. */
  sprint?: boolean
  pace?: number
  basis?: number
}

export interface RideCommand {
  /** 0 to 1 */
  throttle: number
  brake: number
  /** −1 to 1 */
  steer: number
  /** something pulls downwards, and that may turn into backing */
  pull: boolean
  back: boolean
  /** the handlebar's throttle is held */
  gas: boolean
  keys: boolean
}

const IDLE: RideCommand = { throttle: 0, brake: 0, steer: 0, pull: false, back: false, gas: false, keys: false }

export const finite = (value: unknown): number => (isNumber(value) ? value : 0)

/** `full`: the angle from straight up that steers fully. */
function stick(x: number, y: number, C = deliveryRideConfig, full = C.steerFull): RideCommand {
  const push = Math.min(1, norm(x, y))
  if (push < 0.001) return { ...IDLE }
  const angle = Math.atan2(x, y)
  if (Math.abs(angle) > C.brakeAngle) {
    return { ...IDLE, brake: push, steer: clamp(x / 0.7, -1, 1), pull: true, back: true }
  }
  const steer = Math.sign(angle) * clamp((Math.abs(angle) - C.steerDead) / (full - C.steerDead), 0, 1)
  return { ...IDLE, throttle: push, steer }
}

function keys(x: number, y: number): RideCommand {
  const pull = y < 0
  return { ...IDLE, throttle: y > 0 ? 1 : 0, brake: pull ? 1 : 0, steer: clamp(x, -1, 1), pull, back: pull, keys: true }
}

function handlebar(x: number, y: number, gas: boolean, gain: number): RideCommand {
  const brake = clamp(-y, 0, 1)
  const pull = brake > 0
  return {
    ...IDLE,
    throttle: gas && !pull ? 1 : 0,
    brake,
    steer: clamp(x * gain, -1, 1),
    pull,
    back: pull && !gas,
    gas,
  }
}

export function commandOf(intent: RideIntent, C: RideConfig, full: number): RideCommand {
  const x = finite(intent.x)
  const y = finite(intent.y)
  const command =
    intent.source === 'keys'
      ? keys(x, y)
      : intent.source === 'bar'
        ? handlebar(x, y, !!intent.throttle, C.steerFull / full)
        : stick(x, y, C, full)
  return intent.brake ? { ...command, brake: 1, throttle: 0, back: false } : command
}

/** The input's arithmetic, for tools and the console. */
export const deliveryRideInput = { stick, keys, turnRadius, maxSteerAt, speedFor }
