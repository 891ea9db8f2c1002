// An ambulance comes up from behind. Making way earns a little service score and blocking it costs more; who can't make
// way, or is busy with a passenger, is not judged.

import { clamp } from '../../core/math'
import type { OrderStage } from '../../taxi/types'
import { C } from '../../world/constants'
import { nearestLane } from '../../world/lanes'
import { distance } from '../contact/boxes'
import { isAmbulance, type TrafficCar } from '../traffic/car'
import { gapBehind, SAME_LANE, sendFromBehind } from './from-behind'
import { type EventRoom, newAmbulanceEncounter } from './state'

/** m from the player: where it appears, where it waits for room, where it is gone */
const APPEARS = 110
const CLOSE = 30
const GONE = { ahead: 500, behind: 160 }
/** m/s: what it wants more than the player, between these */
const SPEED = { more: 6, least: 21, most: 33 }
/** s: to give way, until the passenger urges, until it is blocked; excuses after business and after a crash */
const AMB_YIELD_SEC = 3
const URGES = 2.5
const BLOCKED = 7
const GRACE = 8
const AFTER_CRASH = 5
/** m/s below which the player stands; below which, within so many metres of his stop, he is about to */
const STANDS = 2
const STOPPING = { v: 4, within: 40 }
const PENALTY = { score: 0.03, comfort: 8 }
const REWARD = { score: 0.01, tip: 3 }
const BUSY: readonly OrderStage[] = ['board', 'ready', 'arrive', 'bill', 'alight', 'paid']

export const ambulance = {
  spawnAmb(): void {
    const v = Math.max(this.p.v + 4, 13)
    const car = sendFromBehind(this, APPEARS, { v, vd: SPEED.least, len: 5.4, w: 2.05, col: 0, type: 'amb', amb: true })
    if (!car) return
    this.amb = car
    this.eventState.ambulance = newAmbulanceEncounter()
    this.emit('toast', '后方救护车鸣笛，看后视镜，给它让道！', 'info')
    this.emit('siren', true)
  },

  /** One that took another way is on the player's road again. */
  ambReturns(car: TrafficCar): void {
    car.amb = true
    this.amb = car
    this.emit('siren', true)
  },

  /** It has left the road. */
  ambLeaves(): void {
    this.amb = null
    this.emit('siren', false)
  },

  /** m to the ambulance, also to one that has taken another way than the road; null without one */
  sirenAway(): number | null {
    const { amb, p } = this
    if (amb) return Math.abs(amb.z - p.z)
    const leaving = this.ghosts.find(isAmbulance)
    const away = leaving ? distance(leaving, this.playerPose()) : GONE.ahead
    return away < GONE.ahead ? away : null
  },

  ambTick(dt: number): void {
    const { amb, p } = this
    const state = this.eventState.ambulance
    if (!amb) return
    if (amb.z - p.z > GONE.ahead || p.z - amb.z - amb.len > GONE.behind) {
      this.dropCar(this.cars.indexOf(amb))
      return
    }
    if (state.passed || state.blocked) return
    amb.vd = clamp(p.v + SPEED.more, SPEED.least, SPEED.most)
    this.watchAmbulance(amb, dt)
    if (state.stuck > BLOCKED) this.ambBlocked()
    else if (amb.z > this.frontZ()) this.ambPassed()
  },

  watchAmbulance(amb: TrafficCar, dt: number): void {
    const { p } = this
    const state = this.eventState.ambulance
    state.grace = this.ambExcused() ? GRACE : Math.max(0, state.grace - dt)
    state.excused = state.grace > 0
    const isHeld = p.v < STANDS && (this.t - this.contactState.crashT < AFTER_CRASH || this.playerQueued())
    const cannot = isHeld || this.playerBoxedIn()
    const behind = gapBehind(this, amb)
    const isClose = Math.abs(amb.x - p.x) < SAME_LANE && behind > -1 && behind < CLOSE && !state.excused
    state.win = Math.max(0, state.win + (isClose ? dt : -dt))
    state.go = state.excused || cannot || state.win >= AMB_YIELD_SEC

    const atRed = p.v < STANDS && this.lightGap(this.frontZ(), p.v) < 25
    const holdsUp = isClose && amb.v < amb.vd - 2 && !atRed && !cannot
    state.stuck = Math.max(0, state.stuck + (holdsUp ? dt : -dt / 2))
    if (state.stuck <= URGES || state.said) return
    state.said = true
    this.react('amb', true)
  },

  ambBlocked(): void {
    const { career, order } = this
    const state = this.eventState.ambulance
    state.blocked = state.go = true
    career.score = Math.max(1, career.score - PENALTY.score)
    this.count('ambBlock')
    this.emit('toast', `没让开车道，挡住救护车了！服务分 -${PENALTY.score}`, 'bad')
    this.emit('sfx', 'bad')
    if (order?.stage === 'trip') {
      order.comfort -= PENALTY.comfort * order.pax.tag.mul
      order.calm = 0
    }
    this.breakStreak()
  },

  ambPassed(): void {
    const { career } = this
    const state = this.eventState.ambulance
    state.passed = true
    if (state.detour) {
      this.emit('toast', '救护车从旁边绕过去了', 'info')
      return
    }
    this.count('ambOk')
    career.score = Math.min(5, career.score + REWARD.score)
    this.style(`礼让救护车 · 服务分 +${REWARD.score}`, REWARD.tip)
    this.react('ambOk')
  },

  /** It drives round the player, who gets no praise for that unless he was excused. */
  ambPullsOut(): void {
    const state = this.eventState.ambulance
    if (!state.excused) state.detour = true
  },

  ambFallsBack(): void {
    this.eventState.ambulance.detour = false
  },

  ambExcused(): boolean {
    const { order, p } = this
    if (this.energyActive()) return true
    if (!order) return false
    if (BUSY.includes(order.stage)) return true
    // Behind another car the destination moves.
    if (p.v >= STOPPING.v || order.chase?.state === 'on' || order.chase?.state === 'waiting') return false
    return Math.abs((order.stage === 'pickup' ? order.z : order.destZ) - p.z) < STOPPING.within
  },

  /** Something stands right before him. */
  playerQueued(): boolean {
    const { x } = this.p
    const front = this.playerSpan().z1
    const [from, to] = [front - 1, front + 8]
    const isAhead = (o: { z: number; x: number }) => o.z > from && o.z < to && Math.abs(o.x - x) < 2
    if (this.cars.some(car => !car.amb && (car.v < STANDS || car.parked) && isAhead(car))) return true
    return this.world.obst.some(o =>
      o.kind === 'work'
        ? o.z < to && o.z + o.len > from && Math.abs(o.x - x) < (o.w + 1.8) / 2
        : o.kind === 'car' && isAhead(o),
    )
  },

  playerBoxedIn(): boolean {
    const { p, world } = this
    const [from, to] = [p.z - 10, p.z + 8]
    const isFree = (lane: number) => {
      if (Math.abs(lane) > 3.6 || !world.laneOk(lane, from) || !world.laneOk(lane, to)) return false
      const takes = (o: { z: number; len: number }, x: number) =>
        o.z < to && o.z + o.len > from && Math.abs(x - lane) < 2.2
      return (
        !this.cars.some(car => !car.amb && (takes(car, car.x) || takes(car, car.tx))) &&
        !world.obst.some(o => takes(o, o.x))
      )
    }
    return !isFree(nearestLane(p.x) - C.LANE) && !isFree(nearestLane(p.x) + C.LANE)
  },
} satisfies EventRoom
