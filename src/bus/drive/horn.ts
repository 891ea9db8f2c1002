// The horn, and the king whom it calls: the game of skill is fed from here, and its effects reach the road from here.
import { boundsOn } from '../../sim/car/body'
import type { TrafficCar } from '../../sim/traffic/car'
import { C } from '../../world/constants'
import { funView, type HornCommand, type HornResult, horn as judgeHorn, stepFun, type YieldPort } from '../fun/fun'
import type { FunEffect, FunFrame } from '../fun/record'
import { onboardCount } from '../passengers'
import { doorZ } from '../service/door-pose'
import { isInterrupted, type Motion, type ServiceResult } from '../service/result'
import type { BusRoom } from './sim'

/** m ahead in which an ordinary horn is heard; s between two tips */
const REACH = 45
const AGAIN = 3
/** m from a junction in which no car makes way, and the bus asks for none */
const JUNCTION = { car: 12, bus: 8 }
/** m that a car needs behind and before it in its new lane */
const GAP = { behind: 8, ahead: 12 }

interface YieldAttempt {
  car: TrafficCar
  lane: number
}

/** Filled anew in every step. */
const frame = {} as FunFrame

export const horn = {
  requestBusHorn(command: HornCommand): HornResult {
    const { run, p } = this
    const now = {
      runId: run.runId,
      gear: this.moveState.gearWant ?? p.gear,
      speedMps: Math.abs(p.v),
      limitMps: this.limit() / 3.6,
      doorsClosed: run.door.phase === 'closed',
      ended: this.over || this.ending || isInterrupted(run),
    }
    const result: HornResult = run.fun
      ? judgeHorn(run.fun, command, now, this.yieldPort())
      : { outcome: 'ordinary', checkpoint: false, effects: [] }
    if (result.outcome === 'ordinary') this.honk()
    this.emit('sfx', 'horn')
    this.funEffects(result.effects)
    if (result.reason === 'NO_SAFE_TARGET' && this.t - this.noRoomToldAt >= AGAIN) {
      this.noRoomToldAt = this.t
      this.emit('toast', '前方暂无让道空间，王者机会保留', 'info')
    }
    if (result.checkpoint) this.checkpoint('king')
    return result
  },

  /** It angers nobody. */
  honk(): boolean {
    return this.yieldAhead(this.aheadCar(REACH))
  },

  flashAhead(): void {
    if (!this.beginFlash() || !this.honk() || !this.markTold('toldFlash')) return
    this.emit('toast', '连闪远光，前车有空时会让道', 'info')
  },

  /** The lane into which a car in the bus's way can move safely. */
  yieldLane(car: TrafficCar): number | null {
    const { p, world } = this
    const { searchM } = this.run.fun!.rules
    const { x, z, len, type } = car
    const front = this.frontZ()
    if (car.parked || car.crashed || car.tx !== x || z < front || z - front > searchM) return null
    if (Math.abs(x - p.x) > (car.w + this.body.width) / 2 + 0.2) return null
    if (world.inInter(z, JUNCTION.car) || world.inInter(z + len, JUNCTION.car)) return null
    if (world.inInter(front, JUNCTION.bus) || this.lightGap(front, p.v) < searchM) return null
    for (const side of [-1, 1] as const) {
      const lane = Math.round(x / C.LANE + side) * C.LANE
      if (Math.abs(lane) > C.LANE || (lane < 0 && (type === 'bus' || type === 'truck'))) continue
      const isClear = this.clearAt(lane, z - GAP.behind, z + len + GAP.ahead, car) && !this.alongside(car, lane, 1.5)
      if (isClear && this.sideFree(car, x + side * 0.2, false) && this.swingRoom(car, side) > 0.2) return lane
    }
    return null
  },

  yieldPort(): YieldPort<YieldAttempt> {
    return {
      peek: () =>
        this.cars
          .map(car => ({ car, lane: this.yieldLane(car) }))
          .filter((attempt): attempt is YieldAttempt => attempt.lane !== null)
          .sort((a, b) => a.car.z - b.car.z),
      commit: ({ car, lane }) => {
        // The car before it may just have taken the gap.
        if (this.yieldLane(car) !== lane) return false
        car.tx = lane
        this.yielding.add(car)
        return true
      },
    }
  },

  /**
   * Lets the game of skill judge what the service has decided; it may ask for a checkpoint too.
   * @param stop the next one when the step began
   * @param move of a step; between two steps none, or the word that the bus was put elsewhere
   */
  advanceFun(result: ServiceResult, stop: number, move?: Motion | 'recovered', dt = 0): void {
    const { run, p, world, body } = this
    const { fun } = run
    if (!fun) return
    const motion = typeof move === 'object' ? move : null
    const previous = motion?.previous ?? p
    const { z0, z1 } = this.playerSpan()
    // Where the last step ended, this one began.
    const goesOn = frame.current === p && frame.tick === fun.cursor.tick && !!motion
    frame.previousDoorZ = goesOn ? frame.doorZ : doorZ(world, previous, body)
    frame.previousFrontZ = goesOn ? frame.frontZ : boundsOn(world, body, previous).z1
    frame.tick = fun.cursor.tick + 1
    frame.dt = dt
    frame.elapsedSec = run.elapsedSeconds
    frame.previous = previous
    frame.current = p
    frame.doorZ = this.doorZ()
    frame.frontZ = z1
    frame.rearZ = z0
    frame.distanceM = motion?.distance ?? 0
    frame.lateralAcc = motion?.alat ?? 0
    frame.stationIndex = stop
    frame.onboard = onboardCount(run)
    frame.capacity = run.cfgSnapshot.vehicle.capacity
    frame.doorPhase = run.door.phase
    frame.offRoute = isInterrupted(run)
    frame.recovered = move === 'recovered'
    frame.completed = run.complete
    const { checkpoint, effects } = stepFun(run, frame, result.facts)
    result.checkpoint ||= checkpoint
    this.funEffects(effects)
    if (fun.king.phase === 'active' && run.elapsedSeconds >= fun.cursor.nextYieldSec) this.clearTheWay()
  },

  clearTheWay(): void {
    const { run } = this
    const { cursor, rules } = run.fun!
    cursor.nextYieldSec = run.elapsedSeconds + rules.yieldIntervalSec
    const moving = this.cars.filter(car => this.yielding.has(car) && car.tx !== car.x).length
    const { peek, commit } = this.yieldPort()
    for (const attempt of peek().slice(0, Math.max(0, rules.maxTargets - moving))) commit(attempt)
  },

  funEffects(effects: readonly FunEffect[]): void {
    if (!effects.length) return
    const { p, run } = this
    if (effects.some(({ kind }) => kind === 'activated')) {
      if (p.gear === 'D' && p.v > 0) p.v = Math.min(p.v, this.physics!.topKph! / 3.6) * this.topK()
      this.chat.king()
    }
    this.emit('bus-fun', { runId: run.runId, seq: ++run.fun!.feedbackSeq, effects, view: funView(run) })
  },
} satisfies BusRoom
