// Behind the red car, from the passenger's "follow it" to the stop beside it, or to its loss. The car stays one of the
// traffic: this only tells it how fast to go and where to stop, and turns the road before it.
import { between } from '../../core/random'
import { REAR } from '../../sim/contact/boxes'
import type { Sim } from '../../sim/sim'
import type { TrafficCar } from '../../sim/traffic/car'
import type { Obstacle } from '../../world/segments'
import { light } from '../../world/signals'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'
import { newChaseLane } from './lanes'
import { type ChaseTask, newChase } from './record'
import { IDEAL } from './target'

/** s of following, between two looks for a car, and between two remarks on average */
const DURATION = [60, 80] as const
const RETRY = 1
const REMARKS = 14
/** m/s of the car: its own, the factor where 80 km/h are allowed, and for a driver so many metres further back than is ideal */
const CRUISE = [13.8, 15.4] as const
const CHASE_K80 = 1.25
const WAITS = { v: 7, within: 60 }
/** m before a junction where its way is told, and where the road turns */
const TOLD = 45
const TURNS = 8
/** m behind the car and past it where it is out of reach; s of that until the passenger worries, and until it is lost */
const CHASE_LOST_GAP = 220
const LOST_PAST = 60
const LOST = { worries: 2, on: 8, stop: 7 }
/** m: from a junction to pull over, the way that this takes, the driver's place behind it and before it; and behind
 * roadworks, for both have to get back to the kerb */
const PULL = { junction: 60, way: 90, behind: 7, before: 14, works: 45 }
/** m behind it and before it within which the driver has stopped with it; s further on until he has missed it */
const PARKED = { behind: 30, before: 40, missed: 5 }
/** s for which it stands afterwards; m to where the passenger gets out without it */
const STAYS = 3
const SET_DOWN = [110, 150] as const

/** The meter runs from now, and for no longer than three times the usual ride and a minute. */
function startNow({ p, shift, t }: Sim, order: TaxiOrder): void {
  order.startZ = p.z
  order.startClock = shift.clock
  order.startT = t
  order.earnUntil = t + 3 * order.expect + 60
}

function release(car: TrafficCar): void {
  car.target = car.pull = false
  car.chaseLane = undefined
}

export const following = {
  startChase(order: TaxiOrder): void {
    const car = this.findChaseTarget()
    order.chase = { ...newChase(), dur: between(this.chance, DURATION), retry: RETRY }
    startNow(this, order)
    this.clearMarker()
    if (car) this.bindChaseTarget(order, car)
    else this.sayAs('chaseWait', '先保持安全车距，等目标车辆出现')
  },

  bindChaseTarget(order: TaxiOrder, car: TrafficCar): void {
    Object.assign(order.chase!, { car, state: 'on' })
    car.chaseLane = newChaseLane(this.t)
    order.destZ = car.z
    this.marker = { kind: 'chase', z: car.z + car.len / 2, u: car.x, col: null }
    this.zone = null
    this.sayLine('chaseStart')
  },

  chaseTick(dt: number): void {
    const { order } = this
    const chase = order?.chase
    if (!chase || chase.state === 'done' || chase.state === 'lost') return
    if (!chase.car) this.awaitTarget(order, chase, dt)
    else if (!this.cars.includes(chase.car)) this.chaseLost()
    else if (chase.state === 'on') this.followTarget(order, chase, chase.car, dt)
    else this.stopWithTarget(order, chase, chase.car, dt)
  },

  /** Waiting earns nothing. */
  awaitTarget(order: TaxiOrder, chase: ChaseTask, dt: number): void {
    startNow(this, order)
    chase.retry -= dt
    if (chase.retry > 0) return
    chase.retry = RETRY
    const car = this.findChaseTarget()
    if (!car) return
    this.bindChaseTarget(order, car)
    this.emit('phone')
  },

  followTarget(order: TaxiOrder, chase: ChaseTask, car: TrafficCar, dt: number): void {
    this.turnBeforeTarget(chase, car)
    if (chase.state !== 'on') return
    const gap = car.z - this.frontZ()
    order.destZ = car.z + car.len / 2
    if (this.marker) {
      this.marker.z = order.destZ
      this.marker.u = car.x
    }
    chase.t += dt
    chase.vd0 ??= Math.min(car.vd, between(this.chance, CRUISE))
    const cruise = chase.vd0 * (this.limK(car.z + car.len + 25, car.z) > 1 ? CHASE_K80 : 1)
    car.vd = cruise + (WAITS.v - cruise) * Math.min(1, Math.max(0, gap - IDEAL) / WAITS.within)

    const isFar = (gap > CHASE_LOST_GAP || gap < -LOST_PAST) && !this.waitsAtRed()
    chase.lost = Math.max(0, chase.lost + (isFar ? dt : -dt / 2))
    if (isFar && chase.lost > LOST.worries) this.react('chaseFar')
    if (this.chance() < dt / REMARKS) this.react('chase')
    if (chase.lost > LOST.on) this.chaseLost()
    else if (chase.t > chase.dur && !this.world.inInter(car.z, PULL.junction)) this.pullTargetOver(order, chase, car)
  },

  turnBeforeTarget(chase: ChaseTask, car: TrafficCar): void {
    const front = car.z + car.len
    const it = this.world.nextInter(front - 0.5)
    if (!it || it.dir || it.zStop - front >= TOLD) return
    const dir = this.planDir(it) ?? 'S'
    if (chase.turnSaid !== it.id && dir !== 'S') this.react(dir === 'L' ? 'chaseLeft' : 'chaseRight', true)
    chase.turnSaid = it.id
    if (it.zStop - front < TURNS) this.applyTurn(it, dir)
  },

  waitsAtRed(): boolean {
    const { p } = this
    const it = this.world.nextInter(p.z + 1.5)
    return !!it && p.v < 1.5 && it.zStop - this.frontZ() < 35 && light(it, this.t) !== 'g'
  },

  pullTargetOver(order: TaxiOrder, chase: ChaseTask, car: TrafficCar): void {
    chase.state = 'stop'
    const stopZ = this.fixZ(car.z + car.len + PULL.way)
    const isJustBefore = ({ kind, z, len }: Obstacle) => kind === 'work' && z < stopZ && z + len > stopZ - PULL.works
    const works = this.world.obst.findLast(isJustBefore)
    car.stopZ = works ? this.fixZ(works.z + works.len + PULL.works) : stopZ
    car.pull = true
    order.destZ = car.stopZ - car.len - PULL.behind
    this.setMarker('dest', order.destZ)
    this.sayLine('chasePull')
    this.emit('phone')
  },

  /** The place to stop is behind the car, or before it for who has passed it: nobody needs to reverse. */
  stopWithTarget(order: TaxiOrder, chase: ChaseTask, car: TrafficCar, dt: number): void {
    const front = car.z + car.len
    const isThere = Math.abs(car.stopZ! - front) < 15
    const rear = isThere && car.v < 0.5 ? car.z : car.stopZ! - car.len
    const ahead = this.frontZ() > car.z + car.len / 2
    const destZ = ahead ? rear + car.len + PULL.before : rear - PULL.behind
    if (Math.abs(destZ - order.destZ) > 0.5) {
      order.destZ = destZ
      this.setMarker('dest', destZ)
    }
    if (ahead !== chase.ahead) {
      chase.ahead = ahead
      this.emit('phone')
    }
    chase.passT = isThere && car.v <= 1 && this.p.z - REAR - front >= PARKED.before ? chase.passT + dt : 0
    if (car.z - this.frontZ() > CHASE_LOST_GAP) chase.lost += dt
    if (chase.passT >= PARKED.missed) this.missDestination(order)
    if (chase.passT >= PARKED.missed || chase.lost > LOST.stop) this.chaseLost()
  },

  chaseParked(): boolean {
    const { p } = this
    const chase = this.order?.chase
    if (chase?.state !== 'stop' || !chase.car || chase.car.v > 1 || !this.standsAtKerb()) return false
    const { z, len } = chase.car
    const [before, behind] = [p.z - REAR - z - len, z - this.frontZ()]
    return (before > -1 && before < PARKED.before) || (behind > -1 && behind < PARKED.behind)
  },

  chaseWin(): void {
    const chase = this.order?.chase
    if (chase?.state !== 'stop' || !chase.car) return
    chase.state = 'done'
    release(chase.car)
    Object.assign(chase.car, { parked: true, v: 0, chaseLeaveAt: this.t + STAYS })
    this.count('chaseOk')
    this.sayLine('chaseWin')
    this.style('跟车成功', 0)
  },

  /** The ride goes on to a kerb ahead, like any other. */
  chaseLost(): void {
    const { order } = this
    const chase = order?.chase
    if (!chase || chase.state === 'done' || chase.state === 'lost') return
    chase.state = 'lost'
    if (chase.car) {
      release(chase.car)
      chase.car.stopZ = undefined
      this.plainCar(chase.car)
    }
    order.flags.lost = true
    order.destZ = this.fixZ(this.p.z + between(this.chance, SET_DOWN))
    this.setMarker('dest', order.destZ)
    this.count('chaseLost')
    this.sayLine('chaseLost')
    this.emit('toast', '跟丢了……乘客要在前面下车', 'bad')
    this.emit('sfx', 'bad')
    this.breakStreak()
    this.emit('phone')
  },
} satisfies TaxiRoom
