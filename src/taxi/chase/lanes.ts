// The followed car changes lanes only when that is worth it, never back and forth, and the passenger calls it out.
import type { TrafficCar } from '../../sim/traffic/car'
import { allowSpeed } from '../../sim/traffic/following'
import { C } from '../../world/constants'
import type { TaxiRoom } from '../state'
import type { ChaseLane } from './record'

/** s after a change until the next, and until one back */
const REST = 3
const REST_BACK = 6
/** It is stuck after so many seconds below this speed, so near behind something. */
const STUCK = { time: 1.5, v: 0.5, gap: 5 }

export const newChaseLane = (now: number): ChaseLane => ({
  ...{ changing: false, returning: false, ready: now, reverseReady: now },
  ...{ dir: 0, saidTx: null, blocked: 0 },
})

const isJammed = ({ chaseLane }: TrafficCar, gap: number): boolean =>
  !!chaseLane && chaseLane.blocked >= STUCK.time && gap < STUCK.gap

export const chaseLanes = {
  chaseLaneTick(car: TrafficCar, dt: number): void {
    car.chaseLane ??= newChaseLane(this.t)
    const { chaseLane: lane, x, tx } = car
    lane.blocked = car.v < STUCK.v ? lane.blocked + dt : 0
    if (tx === x) {
      if (lane.changing)
        Object.assign(lane, { returning: false, ready: this.t + REST, reverseReady: this.t + REST_BACK })
      lane.saidTx = null
    } else if (lane.saidTx !== tx) {
      lane.saidTx = tx
      if (!car.pull && !lane.returning) this.react(tx > x ? 'chaseLaneR' : 'chaseLaneL', true)
    }
    lane.changing = tx !== x
  },

  /** @param gap m to whoever is ahead of it now, who drives at `leaderV` */
  chaseLaneAllowed(car: TrafficCar, x: number, gap: number, leaderV: number): boolean {
    const { chaseLane: lane, vd } = car
    if (car.pull || !lane) return true
    const isBack = Math.sign(x - car.x) === -lane.dir
    if (this.t < (isBack ? lane.reverseReady : lane.ready) && !isJammed(car, gap)) return false
    const newGap = this.leader(car, x)
    const gain = Math.min(vd, allowSpeed(newGap, this.trafficState.aheadV)) - Math.min(vd, allowSpeed(gap, leaderV))
    return gain >= 2 || (gain >= -0.3 && newGap >= gap + 20 && (newGap > 90 || this.trafficState.aheadV >= leaderV + 2))
  },

  chaseLaneStarted({ chaseLane, x, tx }: TrafficCar): void {
    if (chaseLane) Object.assign(chaseLane, { changing: true, returning: false, dir: Math.sign(tx - x) })
  },

  chaseLaneReturning(car: TrafficCar): void {
    if (car.chaseLane) Object.assign(car.chaseLane, { changing: true, returning: true })
    car.pullWait = 0
  },

  /** Whether it has to go round something on the left to get to its stop. */
  chasePullDetour(car: TrafficCar, gap: number): boolean {
    const { stopZ = Number.NEGATIVE_INFINITY, z, len, x } = car
    return isJammed(car, gap) && stopZ - z - len > 15 && x > -3.4
  },

  /** Half-way to the kerb and stuck beside somebody, it would block two lanes: it goes back. */
  pullTick(car: TrafficCar, dt: number): void {
    const { x, tx, z, len, stopZ = z } = car
    const isHalfWay = tx !== x && !car.chaseLane?.returning && car.v < STUCK.v && stopZ - z - len > 10
    car.pullWait = isHalfWay && !this.clearAt(tx, z - 1, z + len + 3, car) ? (car.pullWait ?? 0) + dt : 0
    const back = tx - Math.sign(tx - x) * C.LANE
    if (car.pullWait <= STUCK.time || Math.abs(back) > C.LANE) return
    car.tx = back
    this.chaseLaneReturning(car)
  },
} satisfies TaxiRoom
