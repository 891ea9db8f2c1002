// Slows the car in time for a turn: every point of the line has a speed at which its bend can be borne, and the pedals keep
// to the lowest that lies ahead. Out of the bend the driver may accelerate at once.
import { type Intersection, isTurn } from '../../world/junction'
import { FRONT } from '../contact/boxes'
import type { SlowIn } from '../state'
import { selectTurnPath, turnLat } from './choose-line'
import { TURN_HARD_BRAKE, TURN_LATE, TURN_SLOW_BRAKE } from './limits'
import { turnProjection } from './road-switch'
import type { TurningRoom } from './state'
import { intervalAt, type TurnLine } from './turn-line'

/** The line of a turn that is still to come, and what it was made for. */
export interface TurnApproach {
  it: Intersection
  dir: 'L' | 'R'
  /** of the world */
  version: number
  /** m, the car's lateral position */
  x: number
  path: TurnLine | null
}

/** m/s², the braking for a turn that was entered at no more than these km/h */
const LATE_BRAKE = 5
const FAST_KMH = 70
/** A turn that may still be missed is approached with this share of what the car bears. */
const CAREFUL = 0.9
/** m along the line that count as here */
const HERE = 0.5
/** km/h from which a turn is prepared before it is decided; m before it, at least */
const PREPARE_KMH = 45
const PREPARE_D = 35
/** m sideways after which the line is looked for again */
const MOVED = 0.3

export const turnSpeed = {
  /** What the turn ahead asks of the pedals; good until the next call. */
  turnSlowIn(): SlowIn | null {
    const { p, turnState: turn } = this
    const { slowIn, line: committed } = turn
    if (this.real() || this.body || this.demo || p.v <= 0.5) return null
    const line = committed ?? this.turnApproachPath()
    if (!line || p.z >= line.z1) return null
    const v0 = committed ? turn.v0 || p.v : p.v
    const lat = turnLat(v0, this.car.corner, this.lateralGrip()) * (committed ? 1 : CAREFUL)
    slowIn.cap = Number.POSITIVE_INFINITY
    slowIn.decel = 0
    slowIn.max = committed ? (v0 * 3.6 > FAST_KMH ? TURN_HARD_BRAKE : LATE_BRAKE) : TURN_SLOW_BRAKE
    const { zs, ks, ss } = line
    const here = intervalAt(line, p.z)
    const along = ss[here] + ((ss[here + 1] - ss[here]) * (p.z - zs[here])) / (zs[here + 1] - zs[here])
    for (let i = here; i < zs.length; i++) {
      const k = Math.abs(ks[i])
      if (k < 1e-4) continue
      const d = ss[i] - along
      if (d <= HERE) slowIn.cap = Math.min(slowIn.cap, Math.sqrt(lat / k))
      else slowIn.decel = Math.max(slowIn.decel, (p.v * p.v - lat / k) / (2 * d))
    }
    return slowIn
  },

  /** The line of the turn that the navigation asks for: a fast car has to brake before the driver turns the wheel. */
  turnApproachPath(): TurnLine | null {
    const { p, world, turnState: turn } = this
    const known = turn.approach
    const front = p.z + FRONT
    const it = world.nextInter(front - TURN_LATE)
    const isNear = it && it.zStop - front <= Math.max(PREPARE_D, (p.v * p.v) / 6 + 8)
    const dir = isNear && !it.dir && p.gear !== 'R' ? this.planDir(it) : null
    turn.approach = null
    if (!it || !isTurn(dir)) return null
    const isKnown = known?.it === it && known.dir === dir && known.version === world.version
    if (!isKnown && p.v * 3.6 <= PREPARE_KMH) return null
    const isGood = isKnown && Math.abs(known.x - p.x) <= MOVED
    turn.approach = isGood ? known : { it, dir, version: world.version, x: p.x, path: this.previewAssistTurn(it, dir) }
    return turn.approach.path
  },

  /**
   * Goes once through what a drive does rarely and within one step. The first line through a junction takes ten times as
   * long as those after it: too long for a picture, but not for a screen that is still dark.
   */
  rehearse(): void {
    const it = this.world.nextInter(this.p.z)
    if (!it) return
    if (!it.noR) this.previewAssistTurn(it, 'R')
    if (!it.noL) this.previewAssistTurn(it, 'L')
  },

  /** The line that a turn would take, found on a copy of the road. */
  previewAssistTurn(it: Intersection, dir: 'L' | 'R'): TurnLine | null {
    const world = this.world.shadow(true)
    const turned = world.branch(it, dir)
    const car = this.turningCar()
    const at = turnProjection(world, car.pose, this.p.z)
    return selectTurnPath(
      { ...car, world, p: { ...at, v: this.p.v, steer: 0 }, pose: { ...car.pose, road: at.z } },
      turned,
      dir,
    )
  },
} satisfies TurningRoom
