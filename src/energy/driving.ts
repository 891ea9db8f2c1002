// What fuel and charge mean while driving: they run out, the driver is warned, and whoever refuels or strands stands still.
import { CLOCK_RATE } from '../sim/moment'
import { checkShift, EnergyLost } from './check-record'
import { consume, isStranded, warn } from './consumption'
import { newShift } from './records'
import { advance, minutesPerSecond } from './refuelling'
import { advanceRescue } from './rescue'
import type { EnergyRoom } from './state'
import { key } from './vehicles'

/** Below this level the list of stations opens by itself for a driver who has nothing else to do. */
const URGENT = 0.08

export const driving = {
  /** Names the vehicle that is driven. */
  energyKey(): string {
    return key('taxi', this.car.id)
  },

  /** Comes before anything of the drive is built: what can't be read is neither driven with nor written over. */
  energyCheck(): void {
    const { energyVersion, energy } = this.shift
    if (this.demo || energyVersion !== 1 || !energy) return
    if (!checkShift(energy).ok || energy.key !== this.energyKey()) throw new EnergyLost()
  },

  energyInit(): void {
    const { shift, career, world } = this
    if (this.demo || shift.energyVersion !== 1) return
    shift.energy ??= newShift(career, this.energyKey(), { clover: this.ordinaryCharm('clover') })
    // The very record of the shift: every save holds what is true now.
    this.energy = shift.energy
    if (world.mapWorld) {
      this.energy.nav = null
      if (this.energy.listenPause?.reason === 'navigation') delete this.energy.listenPause
    }
    this.energyNoteRoad()
    if (this.energyStationFlow()) this.energyHaltOrders()
  },

  /** It counts, and was not switched off. */
  energyOn(): boolean {
    return !!this.energy && !this.energy.offAt
  },

  /** The vehicle refuels, or has stranded. */
  energyActive(): boolean {
    const { energy } = this
    if (!energy || energy.offAt) return false
    return !!energy.stranded || (!!energy.session && energy.session.phase !== 'cancelled')
  },

  /**
   * Takes this step in place of the drive while the vehicle is held. Time then passes with the minutes of a session, and
   * not at all while the driver makes up his mind.
   */
  energyHold(dt: number): boolean {
    if (!this.energyActive()) return false
    const { p, shift } = this
    const energy = this.energy!
    p.v = p.thr = p.acc = p.xv = p.alat = 0
    const before = energy.session
    if (before?.phase !== 'running') return true
    const minutes = minutesPerSecond(before.minutesTotal) * dt
    const isRescue = before.venue === 'rescue'
    const now = isRescue ? advanceRescue(before, minutes) : advance(before, energy.profile, minutes)
    energy.session = now
    if (!isRescue) energy.level = now.level
    if (now.phase === 'done') this.energyPost()
    const passed = now.minutesDone - before.minutesDone
    if (passed <= 0) return true
    const seconds = passed / CLOCK_RATE
    this.t += seconds
    this.verdictWait(seconds)
    // A bus has a timetable, and sets its clock by it.
    if (energy.profile.career !== 'bus') shift.clock += passed
    this.energyIdle(passed)
    this.wxTick(0)
    return true
  },

  /**
   * Uses up what `km` took.
   * @param km in the vehicle's own unit
   * @param drain factor at high speed, 1 or more
   */
  energyTick(km: number, drain: number): void {
    const energy = this.energy!
    const { profile } = energy
    const before = energy.level
    consume(energy, km * Math.max(1, drain), profile, energy)
    energy.km += km
    this.assistCredit(before - energy.level)
    for (const warning of warn(before, energy.level, energy.warned, energy.level <= 0)) {
      if (warning === URGENT && !this.energyOnDuty()) this.energyState.isListOpen = true
      this.emit('energy-warn', warning, this.energyNearest())
    }
    if (!energy.stranded && isStranded(energy, profile)) this.energyStrand()
  },

  energyStrand(): void {
    const { p, shift } = this
    const energy = this.energy!
    energy.stranded = { seq: ++energy.seq, clock: shift.clock }
    p.v = p.thr = p.brk = p.acc = p.xv = p.alat = 0
    this.emit('energy-stranded', this.energyView()!.stranded)
  },

  /** "trip" has a passenger on board. */
  energyOrderStage(): string {
    const stage = this.order?.stage
    return stage === 'pickup' || stage === 'trip' ? stage : 'none'
  },

  /** Fare kilometres that the passenger on board still has to go. */
  energyNeedKm(): number {
    const { order, p, distanceScale } = this
    return order?.stage === 'trip' ? Math.max(0, ((order.destZ - p.z) * distanceScale) / 1000) : 0
  },

  energyOnDuty(): boolean {
    return !!this.order || !!this.offer
  },

  /** Keeps up with where the car is: the goal, the pause of a taxi driver, and the bay on the ground. */
  energyFrame(): void {
    if (!this.energyOn()) {
      this.energyZone = null
      if (this.world.mapWorld) this.energyResumeOnMap()
      return
    }
    if (this.energyRoadChanged()) this.energyOnRoadChange()
    this.energySearchOn()
    const energy = this.energy!
    if (this.world.mapWorld && !energy.nav) this.energyResumeOnMap()
    this.energyListenSync()
    if (energy.nav && !energy.session && this.energyPassed(energy.nav)) return
    this.energyPaintBay()
  },

  /** Whether the goal was driven past, and is none any more. */
  energyPassed(nav: string): boolean {
    const near = this.energyNearInfo()
    if (this.world.mapWorld) return this.energyPassedOnMap(near)
    const isThere = near.here?.id === nav || near.ahead.some(({ id }) => id === nav)
    if (!isThere && !this.energyStationFlow()) this.energy!.nav = null
    return false
  },

  energyRoadChanged(): boolean {
    return this.energyState.world !== this.world || this.energyState.roadVersion !== this.world.version
  },

  energyNoteRoad(): void {
    this.energyState.world = this.world
    this.energyState.roadVersion = this.world.version
  },

  energyOnRoadChange(): void {
    this.energyNoteRoad()
    if (!this.world.mapWorld) this.energyListenRestore(false, true)
    this.energyForgetNear()
  },

  energyForgetNear(): void {
    this.energyState.near = null
  },
} satisfies EnergyRoom
