// How a moment of a bus run passes, and how it is written into the run.
import { isNumber } from '../../core/checks'
import { hwTopFor } from '../../sim/car/top-speed'
import type { Blink } from '../../sim/events'
import { CLOCK_RATE } from '../../sim/moment'
import type { DriveInput } from '../../sim/state'
import { step } from '../../sim/step'
import { C } from '../../world/constants'
import { EVERY_ROUTE } from '../manifest'
import type { BusRun, BusRuntime } from '../record'
import type { BusPose, Motion, ServiceResult } from '../service/result'
import { startPose } from '../start-run'
import type { BusRoom } from './sim'

/** km/h; `fast` holds where at least `FAST_FROM` are allowed */
export const TOP_KPH = { town: 55, fast: 85 }
const FAST_FROM = 80
/** game minutes at each end of a snowfall in which too little falls to count */
const SNOW_EDGE = 6
/** m before and behind a turn at a junction in which a long body may cut the corner, and rad by which it may be turned */
const CORNER = { before: 5, behind: 10, cut: C.WALK - 0.5, angle: 1 }
const TOLERANCE = 0.02

/** Filled anew in every step. */
const previous: BusPose = { z: 0, x: 0, psi: 0, v: 0 }
const motion: Motion = { previous, current: previous, distance: 0 }
const mistakes: ServiceResult[] = []

const or = (saved: unknown, otherwise: number): number => (isNumber(saved) ? saved : otherwise)

export const busStep = {
  /**
   * The vehicle moves first, and what it hits is booked at once. Then the way is counted, the service judges the move,
   * and the game of skill judges what the service decided. The player hears of it all last, when the run is whole again.
   */
  step(dt: number, driver: DriveInput): void {
    const { p, run, shift } = this
    if (this.over && run.complete) this.complete()
    if (this.over || this.ending || !(dt > 0 && dt < Infinity)) return
    if (this.energyActive()) {
      step.step.call(this, dt, driver)
      return
    }
    const { clock } = shift
    const stop = run.nextStopIndex
    previous.z = p.z
    previous.x = p.x
    previous.psi = p.psi
    previous.v = p.v

    mistakes.length = 0
    this.mistakes = mistakes
    this.world.keepWallsAround(p.z)
    this.setTopSpeed()
    step.step.call(this, dt, driver)
    this.mistakes = null

    const distance = Math.max(0, this.moveState.distance) || 0
    this.countWay(distance, clock)
    this.routeLostSeconds = this.isOutside() ? this.routeLostSeconds + dt : 0
    motion.current = p
    motion.distance = distance
    motion.acc = (p.v - previous.v) / dt
    motion.alat = p.alat
    motion.offRoute = this.routeLostSeconds >= (run.routeSnapshot.offRouteSeconds ?? EVERY_ROUTE.offRouteSeconds)
    const result = this.service.step(dt, p, motion)
    for (const { events, facts } of mistakes) {
      result.checkpoint = true
      result.events.push(...events)
      result.facts.push(...facts)
    }
    this.keepTime()

    this.advanceFun(result, stop, motion, dt)
    this.feedback(result)
    this.aim()
    if (result.completed) this.complete()
    this.chat.tick(dt)
    this.finishEscape()
  },

  /** Time and clock follow from the run's own time, whatever has moved that. */
  keepTime(): void {
    const { elapsedSeconds, cfgSnapshot } = this.run
    this.t = elapsedSeconds
    this.shift.clock = cfgSnapshot.kindConfig.startClock + elapsedSeconds * CLOCK_RATE
  },

  topK(): number {
    const { fun } = this.run
    return fun?.king.phase === 'active' && !this.over && !this.ending ? (fun.rules.speedMultiplier ?? 1.1) : 1
  },

  /** Behind a fast road the limit falls with the bus: it never cuts the speed. */
  setTopSpeed(): void {
    const { p, car } = this
    const physics = this.physics!
    const isFast = (this.world.segAt(p.z)?.lim ?? 0) >= FAST_FROM
    const rolling = Math.min(physics.topKph!, (Math.abs(p.v) * 3.6) / this.topK())
    physics.topKph = isFast ? TOP_KPH.fast : Math.max(TOP_KPH.town, rolling)
    physics.vmax = isFast ? hwTopFor(TOP_KPH.fast / 3.6, car.acc) : undefined
  },

  /** @param since the clock when the step began */
  countWay(metres: number, since: number): void {
    if (!metres) return
    const { run, speedDrain } = this
    const { stats, weatherSnapshot: weather } = run
    const { clock } = this.shift
    const km = metres / 1000
    stats.km += km
    run.actualMeters = stats.km * 1000
    if (weather?.kind === 'snow' && clock > since) {
      const minutes = Math.max(0, Math.min(clock, weather.b - SNOW_EDGE) - Math.max(since, weather.a + SNOW_EDGE))
      stats.snowMeters = Math.min(run.actualMeters, stats.snowMeters! + (metres * minutes) / (clock - since))
    }
    if (this.energyOn()) this.energyTick(km, speedDrain)
    else if (speedDrain > 1) stats.boostKm = (stats.boostKm ?? 0) + km * (speedDrain - 1)
  },

  /** Whether the body is where no bus of this line belongs. */
  isOutside(): boolean {
    const { p, world } = this
    const { turns, offRouteMargin: margin = EVERY_ROUTE.offRouteMargin, offRouteAngle } = this.run.routeSnapshot
    const { x0, x1, z0, z1 } = this.playerBounds()!
    if (z0 < -margin || z1 > world.serviceEnd) return true
    let isTurning = false
    for (const { junction, start, end } of turns) {
      isTurning ||= !!junction && z1 > start - CORNER.before && z0 < end + CORNER.behind
    }
    const atStation = Math.max(world.energyBodyRightLimit(z0), world.energyBodyRightLimit(z1)) > C.HALF + 0.01
    const angle = isTurning || atStation ? CORNER.angle : (offRouteAngle ?? EVERY_ROUTE.offRouteAngle)
    if (Math.abs(p.psi) > angle) return true
    if (x0 >= -C.HALF && x1 <= C.HALF) return false
    const allowed = isTurning ? Math.max(margin, CORNER.cut) : margin
    return this.collisionRoadOutside(this.playerBox(), p.z) > allowed + TOLERANCE
  },

  /** The doors have closed at the terminal. */
  complete(): void {
    if (this.isEndTold) return
    this.service.finish(true)
    this.over = this.isEndTold = true
    this.letGoOfControls('terminal')
    this.checkpoint('terminal')
    this.emit('bus-over', { complete: true, run: this.run })
  },

  checkpoint(reason: string): void {
    this.snapshot()
    this.emit('bus-checkpoint', { reason })
  },

  snapshot(): BusRun {
    const { run, maxFront, hi, blink, blinkAuto, blinkFlash, wxSaid, stSaid, routeLostSeconds } = this
    const { boltT, boom } = this.weatherState
    const { x: u, z, psi, v, gear, steer, acc, alat, xv } = this.p
    run.p = { u, z, psi, v, gear, steer, acc, alat, xv }
    run.simVersion = 1
    run.actualMeters = run.stats.km * 1000
    const signals = { hi, blink, blinkAuto, blinkFlash }
    run.runtime = { maxFront, ...signals, wxSaid, stSaid, boltT, boom: boom && { ...boom }, routeLostSeconds }
    return run
  },

  /** Takes up where the last snapshot left off. The pedals are never restored. */
  restore(): void {
    const { p, run } = this
    const saved = { ...run.p }
    const start = startPose(run.routeSnapshot, run.cfgSnapshot.vehicle)
    p.z = or(saved.z, start.z)
    p.x = or(saved.u, start.u)
    for (const field of ['psi', 'v', 'steer', 'acc', 'alat', 'xv'] as const) p[field] = or(saved[field], 0)
    p.gear = saved.gear === 'R' ? 'R' : 'D'
    this.keepTime()
    // On the way down from a fast road, too.
    this.physics!.topKph = TOP_KPH.fast

    const runtime: Partial<BusRuntime> = { ...run.runtime }
    this.routeLostSeconds = or(runtime.routeLostSeconds, this.routeLostSeconds)
    this.setOutHere(isNumber(runtime.maxFront) ? runtime.maxFront : undefined)
    this.restoreWeather(runtime)
    // What the car has set itself, it sets again.
    const side = runtime.blinkAuto ? 0 : (Math.sign(or(runtime.blink, 0)) as Blink)
    this.restoreSignals(side, side && or(runtime.blinkFlash, 0), runtime.hi === true)
  },
} satisfies BusRoom
