// A hand on the steering wheel: how its turning becomes steering, and when it was only a press on the horn.
import { clamp, wrapAngle } from '../../../core/math'

/** Where the finger is, seen from the wheel's centre. */
export interface WheelPoint {
  /** rad, clockwise on the screen */
  angle: number
  /** share of the wheel's diameter */
  reach: number
}

export interface Hand {
  pointerId: number
  pointerType: string
  /** the browser sends this pointer's events to the wheel */
  captured: boolean
}

interface Grab extends Hand {
  angle: number
  /** ms */
  began: number
  /** ms, last real turn; -Infinity before */
  turned: number
  /** rad, all steps together */
  travel: number
  onHub: boolean
  direction: -1 | 0 | 1
  /** the finger is so near to the centre that its angle says nothing */
  lost: boolean
}

export interface Release {
  /** the finger was lifted, not taken by the system */
  lifted: boolean
  /** it left at the screen's edge */
  atEdge: boolean
  /** ms */
  now: number
}

/** What the wheel does when nobody holds it. */
export interface Free {
  /** -1 left, 1 right, 0 no key or both */
  key: number
  /** m/s */
  speed: number
  realistic: boolean
}

const DEAD = 0.12
const HUB = 0.2
/** rad; a larger step against the last direction means that the finger went on round the wheel */
const FLIP = (5 * Math.PI) / 6
/** rad; less is no turn */
const STILL = 0.01
const HORN = { travel: 0.15, ms: 350 }
/** s for which an easy wheel waits for a finger that slid off, and ms after a turn in which every end counts as one */
const SLIP_HOLD = 0.3
const SLIP_AFTER = 120
/** of full lock in a second, by keyboard */
const KEY_RATE = 0.8
/** how fast the wheel returns, of its angle in a second; in the realistic feel by m/s of speed */
const RETURN = { keys: 3, easy: 6, realistic: 0.16 }

export interface SteeringWheel {
  /** -1 full left to 1 full right */
  readonly steer: number
  readonly hand: Hand | null
  grab(hand: Hand, at: WheelPoint, now: number): void
  /** @param lock rad from the middle to full lock */
  turn(at: WheelPoint, lock: number, now: number): void
  /** @returns whether it was a press on the horn */
  letGo(release: Release): boolean
  /** Time passes: keys turn the wheel, and it returns by itself. */
  pass(dt: number, free: Free): void
  /** A drive begins. */
  centre(): void
}

export function createSteeringWheel(): SteeringWheel {
  let steer = 0
  let held: Grab | null = null
  let byKeys = false
  /** s */
  let slip = 0

  function turn({ angle, reach }: WheelPoint, lock: number, now: number): void {
    if (!held) return
    if (reach < DEAD) {
      held.lost = true
      return
    }
    let step = held.lost ? 0 : wrapAngle(angle - held.angle)
    held.lost = false
    held.angle = angle
    if (Math.abs(step) > FLIP && step * held.direction < 0) step += 2 * Math.PI * held.direction
    held.travel += Math.abs(step)
    if (Math.abs(step) > STILL) {
      held.turned = now
      held.direction = step > 0 ? 1 : -1
    }
    steer = clamp(steer + step / lock, -1, 1)
  }

  function letGo({ lifted, atEdge, now }: Release): boolean {
    if (!held) return false
    const { onHub, travel, began, turned } = held
    held = null
    if (!lifted || atEdge || now - turned < SLIP_AFTER) slip = SLIP_HOLD
    return lifted && onHub && travel < HORN.travel && now - began < HORN.ms
  }

  function pass(dt: number, { key, speed, realistic }: Free): void {
    if (key) {
      steer = clamp(steer + key * dt * KEY_RATE, -1, 1)
      byKeys = true
      slip = 0
    } else if (held) {
      return
    } else if (slip > 0 && !byKeys && !realistic) {
      slip -= dt
    } else {
      const rate = byKeys ? RETURN.keys : realistic ? Math.abs(speed) * RETURN.realistic : RETURN.easy
      steer -= steer * Math.min(1, dt * rate)
    }
  }

  return {
    get steer() {
      return steer
    },
    get hand() {
      return held
    },
    grab(hand, { angle, reach }, now) {
      const turned = Number.NEGATIVE_INFINITY
      held = { ...hand, angle, began: now, turned, travel: 0, onHub: reach < HUB, direction: 0, lost: reach < DEAD }
      byKeys = false
      slip = 0
    },
    turn,
    letGo,
    pass,
    centre() {
      held = null
      byKeys = false
      steer = slip = 0
    },
  }
}
