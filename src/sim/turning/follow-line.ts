// The entertainment handling carries the car along the line of a turn and lets it drift a little. The drift is for the
// eye and the tyre sound only: the car itself stays on the line.
import { clamp, wrapAngle } from '../../core/math'
import { turnHelp } from '../car/handling'
import type { TurningRoom } from './state'
import { type LinePoint, turnPathAt } from './turn-line'

/** rad towards the line for each metre beside it, and at most */
const PULL = 0.3
const PULL_MAX = 0.15
/** rad/s for each radian off the wanted heading */
export const ALIGN = 3
/** s in which the line takes over from the driver's own turning */
const HANDOVER = 0.15
/** rad/s, straightening against the turn before it begins */
const COUNTER = 0.7
/** rad/s, into the turn: who turns the wheel too late for his line swings wide of it, and isn't spun around */
const QUICKEST = 2.4
/** m/s, entry speeds of no drift and of a full one */
const DRIFT_V0 = 7
const DRIFT_V1 = 13
/** m/s² at which the drift is full */
const DRIFT_LOAD = 8
/** rad, by the car's level */
const DRIFT_RAD = [0.045, 0.1, 0.17, 0.21, 0.25] as const
/** rad/s, of the spring that swings the tail out */
const DRIFT_W = 7

/** A level of the car catalogue, 1 to 5. */
export const carLevel = (n = 3): number => clamp(Math.round(n), 1, 5)

const point: LinePoint = { x: 0, th: 0, k: 0 }

export const lineFollowing = {
  /** The line at the car, null beside it. One that lies behind is dropped; passengers still feel the end of the turn. */
  lineHere(): LinePoint | null {
    const { p, turnState: turn } = this
    const { line } = turn
    if (!line || this.real()) return null
    if (p.z > line.z1 + 2) {
      turn.line = null
      turn.calmZ = p.z + Math.max(12, 2 * p.v)
      this.driftTip()
      return null
    }
    return turnPathAt(line, p.z, point)
  },

  /** The heading in the world after one step along the line. */
  followLine(dt: number, yaw: number, aim: LinePoint, heading: number): number {
    const { p, turnState: turn } = this
    const { line, sign: side } = turn
    const forward = p.v > 0
    const carried = forward && (line?.late || line?.unsafe)
    const help = carried ? 1 : forward ? Math.max(0.85, turnHelp(p.v)) : turnHelp(p.v)
    // In reverse the tail leads, so the nose points the other way.
    const pull = clamp((aim.x - p.x) * PULL * (forward ? 1 : -1), -PULL_MAX, PULL_MAX)
    let rate = (1 - help) * yaw + help * (aim.k * p.v + wrapAngle(aim.th + pull - heading) * ALIGN)
    if (forward && !line?.fromCar) {
      const taken = clamp((this.t - turn.decidedT) / HANDOVER, 0, 1)
      rate = taken * rate + (1 - taken) * turn.yaw0
    }
    if (forward && rate * side < -COUNTER) rate = -COUNTER * side
    const load = Math.abs(aim.k) * p.v * p.v
    const grip = Math.max(this.lateralGrip(), forward ? load * 1.2 + 1 : 0)
    const most = Math.min(QUICKEST, grip / Math.max(1, Math.abs(p.v)))
    const quick = clamp((Math.max(p.v, turn.v0) - DRIFT_V0) / (DRIFT_V1 - DRIFT_V0), 0, 1)
    if (quick > 0 && p.v > 2 && aim.k * side > 0) {
      turn.driftTo = this.driftMax() * quick * clamp(load / DRIFT_LOAD, 0, 1) * side
    }
    return heading + clamp(rate, -most, most) * dt
  },

  driftMax(): number {
    return DRIFT_RAD[carLevel(this.car.drift) - 1]
  },

  /** Swings the tail towards its target, never to the wrong side. */
  driftTick(dt: number, offRoad: boolean): void {
    const { order, turnState: turn } = this
    const { driftTo, sign } = turn
    turn.driftTo = 0
    turn.driftV += (DRIFT_W ** 2 * (driftTo - this.drift) - 2 * DRIFT_W * turn.driftV) * dt
    this.drift += turn.driftV * dt
    if (this.drift * sign < 0 || (driftTo === 0 && Math.abs(this.drift) < 1e-4)) this.drift = turn.driftV = 0
    if (!turn.line) return
    turn.driftPeak = Math.max(turn.driftPeak, Math.abs(this.drift))
    const isUnpaid = order?.stage === 'trip' && order.pax.tag.id === 'racer' && !this.tripEarning(order)
    if (offRoad || isUnpaid) this.spoilDrift()
  },

  /** Nobody pays for the drift of this turn. */
  spoilDrift(): void {
    this.turnState.isDriftSpoilt = true
  },

  /** The next turn begins anew. */
  forgetDrift(): void {
    this.turnState.driftPeak = 0
    this.turnState.isDriftSpoilt = false
  },
} satisfies TurningRoom
