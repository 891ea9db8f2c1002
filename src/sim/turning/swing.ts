// What the sweep of a long body means before a corner: for the traffic behind it, and for its driver.

import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import { nearestLane } from '../../world/lanes'
import type { Sim } from '../sim'
import type { TrafficCar } from '../traffic/car'
import type { TurningRoom } from './state'
import type { Sweep, Tracks } from './turn-sweep'

/** The ground that a big vehicle sweeps inside a right turn. `key` changes with all that is drawn. */
export interface DangerZone extends Pick<Tracks, 'rear' | 'front'> {
  it: Intersection
  key: string
}

/** m before the stop line from which the traffic keeps behind, the danger zone shows, and a car alongside is told of */
const SWING_NEAR = 45
const DZ_NEAR = 120
const SWING_TIP = 30
/** m before it in which the inner wheels are told of: with the navigation, with the signal alone, and at the latest */
const LANE_TIP = 220
const LANE_TIP_BLINK = 80
const LANE_TIP_LAST = 15
/** m before the line from which the danger zone holds, and behind the junction until which */
const HOLDS = 2
const UNTIL = 10

/** What was last answered to a drive: the traffic asks for every car, and the picture in every frame. */
const swings = new WeakMap<Sim, { t: number; z: number; blink: number; zone: (Sweep & { it: Intersection }) | null }>()
const dangers = new WeakMap<Sim, DangerZone>()

export const swing = {
  /** The side of the signal. */
  signalSide(): 'L' | 'R' | null {
    return this.blink ? (this.blink > 0 ? 'R' : 'L') : null
  },

  /** The side to which the navigation leads at a junction. */
  plannedSide(it: Intersection): 'L' | 'R' | null {
    const next = this.nextTurn()
    return next?.it === it && next.dir !== 'S' ? next.dir : null
  },

  /** The band of the road that the signalled turn ahead will sweep. */
  swingZone(): (Sweep & { it: Intersection }) | null {
    const { t, p, blink } = this
    const dir = this.signalSide()
    if (!dir || !this.body || this.demo) return null
    const known = swings.get(this)
    if (known?.t === t && known.z === p.z && known.blink === blink) return known.zone
    const { z0, z1 } = this.playerSpan()
    const it = this.world.inters.find(({ zEnd }) => z0 <= zEnd)
    const turns = it && it.zStop - z1 <= SWING_NEAR && mayTurn(it, dir)
    const zone = turns ? { it, ...this.turnSweep(it, dir, nearestLane(p.x))! } : null
    swings.set(this, { t, z: p.z, blink, zone })
    return zone
  },

  dangerZone(): DangerZone | null {
    if (this.demo || !this.bigBody()) return null
    const { z0, z1 } = this.playerSpan()
    const it = this.world.inters.find(({ zEnd }) => zEnd + UNTIL > z0)
    if (!it?.IF || it.noR) return null
    const ahead = it.zStop - z1
    const last = dangers.get(this)
    // The lane means nothing while the body turns.
    if (ahead < HOLDS && last?.it === it && (it.dir ?? 'R') === 'R') return last
    const wanted = ahead < HOLDS ? it.dir : ahead <= DZ_NEAR && (this.signalSide() ?? this.plannedSide(it))
    if (wanted !== 'R' || nearestLane(this.p.x) !== C.LANE || !mayTurn(it, 'R')) {
      dangers.delete(this)
      return null
    }
    if (last?.it === it) return last
    const { key, track } = this.turnSweep(it, 'R', C.LANE)!
    const zone = { it, key: [it.id, it.IF.x, it.IF.z, it.IF.th, key].join('|'), rear: track!.rear, front: track!.front }
    dangers.set(this, zone)
    return zone
  },

  /** Each of the two tips comes once at a junction. */
  swingTip(): void {
    if (!this.body) return
    const front = this.frontZ()
    const it = this.world.nextInter(front)
    if (!it || it.zStop - front >= LANE_TIP) return
    const planned = this.plannedSide(it)
    const dir = this.signalSide() ?? planned
    if (!dir || !mayTurn(it, dir)) return
    const ahead = it.zStop - front
    const lane = nearestLane(this.p.x)
    const isInTime = ahead > LANE_TIP_LAST && (planned === 'R' || ahead < LANE_TIP_BLINK)
    if (dir === 'R' && lane === C.LANE && !it.laneTip && isInTime && this.bigBody()) {
      it.laneTip = true
      const why = planned === 'R' ? '前方右转，大车有内轮差' : '大车右转有内轮差'
      this.emit('toast', `${why}，请减速并留足转角空间`, 'info')
      return
    }
    if (it.swingTip || ahead > SWING_TIP) return
    const car = this.carInSweep(this.turnSweep(it, dir, lane)!)
    if (!car) return
    it.swingTip = true
    const isRight = car.x > this.p.x
    const danger = isRight === (dir === 'R') ? '拐弯时后轮会往里切' : '拐弯时车身会扫过去'
    this.emit('toast', `${isRight ? '右' : '左'}侧有车并排，${danger}，等它过去再拐`, 'info')
  },

  /** A car beside the body that its turn would reach. */
  carInSweep({ lo, hi }: Sweep): TrafficCar | undefined {
    const { x0, x1, z0, z1 } = this.playerSpan()
    return this.cars.find(({ parked, x, z, len, w }) => {
      const [left, right] = [x - w / 2, x + w / 2]
      const isBeside = z + len >= z0 - 1 && z <= z1 - 2 && (right <= x0 || left >= x1)
      return !parked && isBeside && right + 0.3 > lo && left - 0.3 < hi
    })
  },
} satisfies TurningRoom

const mayTurn = (it: Intersection, dir: 'L' | 'R'): boolean => !it[`no${dir}`] && (it.dir ?? dir) === dir
