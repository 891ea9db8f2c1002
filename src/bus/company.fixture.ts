// A bus company for tests, and a driver who needs no simulation: he moves a pose along the lane and presses the button.
import type { BusShift, Save } from '../career/record'
import { NEWEST_LOG } from '../core/newest-log'
import { clone } from '../core/plain-data'
import { newGame } from '../shell/save/defaults'
import { boundsOn } from '../sim/car/body'
import { selectRoute } from './depot'
import { BusWorld } from './drive/world'
import { stepFun } from './fun/fun'
import type { FunEffect } from './fun/record'
import { install } from './install'
import type { BusRun } from './record'
import { routes } from './routes'
import { doorZ } from './service/door-pose'
import {
  type BusPose,
  isActive,
  isInterrupted,
  type Motion,
  type ServiceEvent,
  type ServiceResult,
} from './service/result'
import { Service } from './service/service'
import { settle } from './settle'
import { type StartOptions, start } from './start-run'

/** A driver of the gold tier who has just installed the App, and has `cash` yuan left. */
export function newCompany(cash = 0): Save {
  const save = newGame()
  Object.assign(save.career, { grow: 30, cash: 6600 + cash, led: undefined, seenVer: NEWEST_LOG })
  install(save)
  return save
}

/** A company with a run under way. */
export function runningCompany(kind = 'peak', options?: StartOptions): Save & { shift: BusShift } {
  const save = newCompany()
  start(save, kind, options)
  return save as Save & { shift: BusShift }
}

const worlds = new Map<string, BusWorld>()

export function worldOf(routeId: string): BusWorld {
  if (!worlds.has(routeId)) worlds.set(routeId, new BusWorld(routes[routeId].route))
  return worlds.get(routeId)!
}

/** m/s and m/s² of a careful driver */
const CRUISE = 13
const BRAKING = 1.5

export class TestDriver {
  readonly run: BusRun
  readonly service: Service
  p: BusPose
  /** s of a step: long ones keep the tests quick */
  dt = 0.25
  readonly events: ServiceEvent[] = []
  readonly effects: FunEffect[] = []
  /** called whenever the game would save */
  onCheckpoint = (): void => {}

  constructor(readonly save: Save) {
    this.run = (save.shift as BusShift).bus
    this.service = new Service(this.run, worldOf(this.run.routeId))
    this.p = this.service.p!
  }

  /** m from the door to the next stop */
  get ahead(): number {
    const { run, service } = this
    return run.stations[run.nextStopIndex].z - doorZ(service.world, this.p, service.vehicle.body)
  }

  /** What a drive does with an answer of the service. */
  private follow<Result extends ServiceResult>(act: () => Result, motion?: Motion, recovered = false): Result {
    const { run, service } = this
    const { world, vehicle } = service
    const stationIndex = run.nextStopIndex
    const result = act()
    const { previous = this.p, distance = 0, alat = 0 } = motion ?? {}
    const { z0, z1 } = boundsOn(world, vehicle.body, this.p)
    const frame = {
      tick: (run.fun?.cursor.tick ?? 0) + 1,
      dt: motion ? this.dt : 0,
      elapsedSec: run.elapsedSeconds,
      previous,
      current: this.p,
      previousDoorZ: doorZ(world, previous, vehicle.body),
      doorZ: doorZ(world, this.p, vehicle.body),
      previousFrontZ: boundsOn(world, vehicle.body, previous).z1,
      frontZ: z1,
      rearZ: z0,
      distanceM: distance,
      lateralAcc: alat,
      stationIndex,
      onboard: service.onboardCount(),
      capacity: vehicle.capacity,
      doorPhase: run.door.phase,
      offRoute: isInterrupted(run),
      recovered,
      completed: run.complete,
    }
    const fun = stepFun(run, frame, result.facts)
    this.events.push(...result.events)
    this.effects.push(...fun.effects)
    const { z, x: u, psi, v } = this.p
    Object.assign(run.p, { z, u, psi, v })
    if (result.checkpoint || fun.checkpoint) this.onCheckpoint()
    return result
  }

  /** One step at speed `v`. */
  step(v = 0, how: Pick<Motion, 'acc' | 'alat' | 'offRoute'> = {}): ServiceResult {
    const { run, service, dt, p: previous } = this
    const speed = service.locked() ? 0 : v
    this.p = { ...previous, z: previous.z + speed * dt, v: speed }
    const motion = { previous, current: this.p, distance: Math.abs(speed * dt), ...how }
    run.stats.km += motion.distance / 1000
    run.actualMeters = run.stats.km * 1000
    return this.follow(() => service.step(dt, this.p, motion), motion)
  }

  /** Goes on at speed `v` for a time. */
  hold(seconds: number, v = 0, how?: Parameters<TestDriver['step']>[1]): void {
    for (let steps = Math.round(seconds / this.dt); steps > 0; steps--) this.step(v, how)
  }

  press(): ServiceResult {
    return this.follow(() => this.service.requestDoor())
  }

  mistake(kind: string, id: string | number): ServiceResult {
    return this.follow(() => this.service.recordEvent(kind, id))
  }

  recover(): ServiceResult {
    const result = this.service.recover()
    if (result.ok) this.service.p = this.p = { z: result.targetZ!, x: result.targetU!, psi: 0, v: 0 }
    return this.follow(() => result, undefined, result.ok)
  }

  /** What a careful driver does next. It follows from the run and the pose alone. */
  act(): void {
    const { run, service } = this
    const { phase } = run.door
    if (phase === 'readyToClose' || service.eligibility(this.p).ok) this.press()
    else if (isInterrupted(run) && phase === 'closed') this.recover()
    else {
      const ahead = Math.max(0, this.ahead)
      this.step(ahead < 0.01 ? 0 : Math.min(CRUISE, Math.sqrt(2 * BRAKING * ahead), ahead / this.dt))
    }
  }

  /** Drives carefully until something holds, or to the end. */
  until(isThere: () => boolean = () => false): this {
    for (let left = 100_000; isActive(this.run) && !isThere(); left--) {
      if (!left) throw new Error(`Stuck at stop ${this.run.nextStopIndex}: ${this.service.eligibility().reason}`)
      this.act()
    }
    return this
  }

  /** Until stop `index` is the next one. */
  serveUpTo(index: number): this {
    return this.until(() => this.run.nextStopIndex >= index)
  }

  /** Drives past the next stop. */
  skipStop(): this {
    const { run } = this
    const index = run.nextStopIndex
    while (run.nextStopIndex === index && !this.service.locked()) this.step(CRUISE)
    return this
  }
}

/** Starts a run, drives it without a fault, and settles it. */
export function goodRun(save: Save, kind = 'peak', options?: StartOptions): ReturnType<typeof settle> {
  start(save, kind, options)
  new TestDriver(save).until()
  return settle(save, true)
}

let veteran: Save | undefined

/** A company with the four complete runs that open every line. */
export function veteranCompany(): Save {
  if (!veteran) {
    veteran = newCompany()
    selectRoute(veteran, '202')
    for (let runs = 0; runs < 4; runs++) goodRun(veteran)
  }
  return clone(veteran)
}
