// A driver in a rage tails the player, overtakes, cuts in, brakes and is off. Staying calm is a move of style. This sets
// his wanted speed and lane; the traffic drives him.

import { between } from '../../core/random'
import { C } from '../../world/constants'
import { LANES, nearestLane } from '../../world/lanes'
import type { Sim } from '../sim'
import type { TrafficCar } from '../traffic/car'
import { gapBehind, SAME_LANE, sendFromBehind } from './from-behind'
import type { EventRoom, RageEncounter } from './state'

/** m behind the player: where he appears, is noticed, and tails */
const RAGE_BACK = 140
const RAGE_SAY = 50
const TAILS = 12
/** s after which he gives a phase up */
const LIMIT = { come: 40, tail: 30, pass: 20, away: 25 }
/** s of tailing: until the passenger speaks, from which it counts, until he overtakes, and to his next try */
const TAILING = { said: 1.5, counts: 2, enough: 4, again: 1.5 }
const HONKS = [0.5, 1.1] as const
/** m/s by which he is still faster when he has cut in, and m/s² with which he comes down to that */
const CUT_IN = { faster: 1.5, brake: 20 }
/** s after cutting in between which he brakes */
const BRAKES = [0.4, 1.4] as const
/** Who follows him within so many metres, faster than this and for so many seconds, picks a fight. */
const FIGHT = { gap: 10, v: 11, time: 2, comfort: 5 }
const CALM_TIP = 3

const newEncounter = (car: TrafficCar): RageEncounter => ({
  car,
  ...{ phase: 'come', t: 0, close: 0, honkT: 0, cutT: 0, chase: 0 },
  ...{ provoked: false, hit: false, said: false, cut: false },
})

function begin(state: RageEncounter, phase: RageEncounter['phase']): void {
  state.phase = phase
  state.t = 0
}

const hasRoom = (sim: Sim, car: TrafficCar, lane: number, behind: number, ahead: number): boolean =>
  sim.clearAt(lane, car.z - behind, car.z + car.len + ahead, car)

const isInLane = ({ p }: Sim, car: TrafficCar): boolean => Math.abs(car.x - p.x) < SAME_LANE

type Phase = (sim: Sim, car: TrafficCar, state: RageEncounter, dt: number) => void

const PHASES: Record<RageEncounter['phase'], Phase> = {
  come(sim, car, state) {
    const behind = gapBehind(sim, car)
    car.vd = Math.max(sim.p.v + 11, 19)
    if (car.tx === car.x && !sim.world.inInter(car.z, 5)) weave(sim, car, behind)
    if (behind > -1 && behind < RAGE_SAY) {
      begin(state, 'tail')
      sim.rageShows()
      sim.emit('toast', '后面有辆黑车一直按喇叭、闪大灯……稳住，别跟他较劲', 'info')
    } else if (state.t > LIMIT.come || sim.hz || behind < -1) sim.rageEnd()
  },

  tail(sim, car, state, dt) {
    const behind = gapBehind(sim, car)
    const same = isInLane(sim, car)
    car.vd = Math.max(sim.p.v + 6, 15)
    if (same && behind > -1 && behind < TAILS) pester(sim, state, dt)
    if (state.close > TAILING.enough || (!same && behind < 20)) {
      const others = LANES.filter(lane => lane !== nearestLane(sim.p.x))
      const lane = same
        ? others.sort((a, b) => Math.abs(a - car.x) - Math.abs(b - car.x)).find(x => hasRoom(sim, car, x, 6, 12))
        : car.tx
      if (lane === undefined) state.close = TAILING.enough - TAILING.again
      else {
        car.tx = lane
        begin(state, 'pass')
      }
    }
    if (state.t > LIMIT.tail) begin(state, 'away')
  },

  pass(sim, car, state) {
    const { v, x } = sim.p
    const ahead = car.z - sim.frontZ()
    const lane = nearestLane(x)
    car.vd = v + 9
    if (ahead > Math.max(5, 0.3 * v) && Math.abs(car.x - lane) > 0.5 && hasRoom(sim, car, lane, 3, 4)) {
      begin(state, 'cut')
      state.cut = true
      car.tx = lane
      car.vd = Math.min(car.v, Math.max(0, v) + CUT_IN.faster)
      sim.emit('sfx', 'xhorn')
      sim.emit('toast', '它强行别到你前面还急刹！小心！', 'bad')
      sim.react('rageCut', true)
    } else if (ahead > 40 || state.t > LIMIT.pass) begin(state, 'away')
  },

  cut({ p }, car, state, dt) {
    state.cutT += dt
    if (state.cutT >= BRAKES[1]) begin(state, 'away')
    else if (state.cutT > BRAKES[0]) car.vd = Math.max(2, p.v - 4)
    else if (!state.flash && car.v > car.vd) car.v = Math.max(car.vd, car.v - CUT_IN.brake * dt)
  },

  away(sim, car, state, dt) {
    const { v } = sim.p
    const ahead = car.z - sim.frontZ()
    car.vd = Math.max(23, v + 8)
    if (ahead > 0 && ahead < FIGHT.gap && isInLane(sim, car) && v > FIGHT.v && state.chase <= FIGHT.time) {
      state.chase += dt
      if (state.chase > FIGHT.time) {
        state.provoked = true
        sim.react('rageFight', true)
      }
    }
    if (ahead > 150 || ahead < -80 || state.t > LIMIT.away) sim.rageEnd()
  },
}

/** Into the player's lane when he is near, else past whoever is slower. */
function weave(sim: Sim, car: TrafficCar, behind: number): void {
  const next = nearestLane(car.x + Math.sign(nearestLane(sim.p.x) - car.x) * C.LANE)
  if (behind < 70 && !isInLane(sim, car) && hasRoom(sim, car, next, 6, 10)) car.tx = next
  else if (sim.leader(car, car.x) < 35 && !sim.trafficState.isPlayerAhead && sim.trafficState.aheadV < car.vd - 3) {
    car.tx = LANES.find(lane => Math.abs(lane - car.x) === C.LANE && hasRoom(sim, car, lane, 9, 10)) ?? car.tx
  }
}

function pester(sim: Sim, state: RageEncounter, dt: number): void {
  state.close += dt
  state.honkT -= dt
  if (state.honkT <= 0) {
    state.honkT = between(sim.chance, HONKS)
    sim.emit('sfx', 'xhorn')
  }
  if (state.close <= TAILING.said || state.said) return
  state.said = true
  sim.react('rageTail', true)
}

export const rageDriver = {
  spawnRage(): void {
    const { v, z } = this.p
    if (this.world.inInter(z, 60)) return
    const speeds = { v: Math.max(v + 6, 14), vd: Math.max(v + 11, 19) }
    const car = sendFromBehind(this, RAGE_BACK, { ...speeds, len: 4.7, w: 1.95, col: 1, type: 'suv', rage: true })
    if (car) this.rage = newEncounter(car)
  },

  /** A car that was urged too often begins with the braking. */
  rageFromFlash(car: TrafficCar, by: 'horn' | 'flash'): void {
    car.rage = true
    car.tx = car.x
    this.rageShows()
    this.rage = { ...newEncounter(car), phase: 'cut', cutT: -0.6, cut: true, flash: true, by }
    this.emit('sfx', 'xhorn')
    const text =
      by === 'horn'
        ? '前车被你按毛了：不让道，还冲你按喇叭……别跟他较劲'
        : '前车被你闪毛了：不让道，还冲你按喇叭……别跟他较劲'
    this.emit('toast', text, 'bad')
    this.react(by === 'horn' ? 'rageHorn' : 'rageFlash', true)
  },

  /** Once in a drive. */
  rageShows(): void {
    this.eventState.hasRaged = true
  },

  /** The player honks or flashes. While the other only tails him, that is not held against him. */
  rageProvoke(): void {
    const { rage } = this
    if (rage && rage.phase !== 'tail' && Math.abs(rage.car.z - this.p.z) < RAGE_SAY) rage.provoked = true
  },

  rageTick(dt: number): void {
    const { rage } = this
    if (!rage) return
    rage.t += dt
    if (this.cars.includes(rage.car)) PHASES[rage.phase](this, rage.car, rage, dt)
    else this.rageEnd()
  },

  rageEnd(): void {
    const { rage: state, order } = this
    if (!state) return
    state.car.rage = false
    this.plainCar(state.car)
    this.rage = null
    if (state.hit || (!state.cut && state.close <= TAILING.counts)) return
    if (!state.provoked) {
      this.count('rageCalm')
      this.style('不跟路怒较劲 · 平安最重要', CALM_TIP)
      this.react('rageCalm', true)
      return
    }
    this.emit('toast', '跟路怒较劲不值得，家里还等你吃饭', 'info')
    if (order?.stage !== 'trip') return
    order.comfort -= FIGHT.comfort
    order.calm = 0
  },
} satisfies EventRoom
