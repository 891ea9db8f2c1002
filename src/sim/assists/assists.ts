// What the bought assists do while driving. They help whoever drives, and tell him so only by lamps.
import { clamp } from '../../core/math'
import { FULL_BRAKE, type Hold } from '../car/pedals'
import type { DriveInput } from '../state'
import * as records from './assist-records'
import type { Threat } from './emergency-braking'
import type { AssistRoom } from './state'

/** km/h */
const CRUISE_MIN = 20
const CRUISE_MAX = 200
const CRUISE_STEP = 5
/** m/s from which the emergency brake takes over, and below which the car stands */
const AEB_MIN_V = 10 / 3.6
const STANDING = 0.05
/** s after which a driver who keeps the accelerator down gets the standing car back */
const HAND_BACK = 1

/** A part of the braking energy returns to the battery, of a car of so many kg. */
const REGEN = { mass: 1800, efficiency: 0.55, kWhPerKm: 0.15 }
/** The most that can wait to be recovered, and the part of what was used that does. */
const CREDIT = { most: 0.01, share: 0.3 }
/** s for which it is shown */
const REGEN_SHOWN = 0.2
const JOULES_PER_KWH = 3.6e6

const NONE: records.Equipment = Object.freeze({})
/** The driver's own record stays as it is: others read it in this step. */
const braking: DriveInput = { steer: 0, gas: false, brake: true }

/** The car stands under the emergency brake. */
export interface AebStop {
  /** s */
  at: number
  /** the driver has let go of the accelerator since */
  repress: boolean
}

export const assists = {
  assistEquipment(): records.Equipment {
    const { career, demo } = this
    return demo || !career.driverAssist ? NONE : records.equipment(career, this.energyKey())
  },

  /** The camera in the mirror; empty where the vehicle can't have one. */
  mirrorState(): ReturnType<typeof records.mirrorState> {
    return records.mirrorState(this.career, this.energyKey())
  },

  /** No assist may act now. */
  assistLocked(): boolean {
    const { demo, over, ending, order, p, body } = this
    if (demo || over || (ending && !order) || p.gear !== 'D' || this.energyActive() || this.isHeld()) return true
    return !body && (order?.stage === 'bill' || order?.stage === 'paid')
  },

  /** No assist acts on; the emergency brake may take hold anew. */
  letGo(): void {
    this.cancelCruise()
    this.assistState.threat = null
    this.assistState.regenUntil = 0
  },

  // Cruise control

  cancelCruise(): void {
    this.cruiseKmh = 0
  },

  /** km/h that it holds now, 0 while it is off */
  cruiseShown(): number {
    return this.cruiseKmh
  },

  /** km/h, the highest for which it can be set */
  cruiseMax(): number {
    return CRUISE_MAX
  },

  /** It is set for no more than so many km/h from now on. */
  lowerCruise(kmh: number): void {
    this.cruiseKmh = Math.min(this.cruiseKmh, kmh)
  },

  /** @param change km/h more or less; 0 switches. False when the car can't. */
  setCruise(change: number): boolean {
    const { p, cruiseKmh } = this
    if (!this.assistEquipment().cruise || this.assistLocked() || this.moveState.gearWant) {
      this.cancelCruise()
      return false
    }
    const within = (kmh: number) => clamp(kmh, CRUISE_MIN, this.cruiseMax())
    if (cruiseKmh) {
      this.cruiseKmh = change ? within(cruiseKmh + change) : 0
      return true
    }
    const kmh = p.v * 3.6
    if (change || kmh < CRUISE_MIN || p.brk > 0.05 || this.aebHolds()) return false
    this.cruiseKmh = within(Math.floor(kmh / CRUISE_STEP) * CRUISE_STEP)
    return true
  },

  // Emergency brake

  /** Whether it brakes now, or keeps the car standing. */
  aebHolds(): boolean {
    return this.assistState.threat !== null
  },

  /** The controls as this step shall follow them. */
  assistInput(driver: DriveInput, { lock, autoStop }: Hold): DriveInput {
    const { aeb, cruise } = this.assistEquipment()
    const locked = this.assistLocked()
    if (!cruise || driver.brake || lock || autoStop || this.moveState.gearWant || locked) this.cancelCruise()
    const held = this.heldThreat(driver)
    const mayBrake = aeb && !locked && (held || this.p.v >= AEB_MIN_V)
    this.assistState.threat = mayBrake ? this.assistThreat(held) : null
    if (!this.aebHolds()) return driver
    this.cancelCruise()
    braking.steer = driver.steer
    return braking
  },

  /**
   * What the car brakes for already. Once it stands the driver gets it back: at once when he presses the accelerator
   * anew, after a second when he never let go.
   */
  heldThreat(driver: DriveInput): Threat | null {
    const { assistState: assist } = this
    if (!assist.threat || this.p.v >= STANDING) assist.stop = null
    else assist.stop ??= { at: this.t, repress: false }
    const stop = assist.stop
    if (stop && !driver.gas) stop.repress = true
    const handsBack = stop && driver.gas && (stop.repress || this.t - stop.at >= HAND_BACK)
    return handsBack ? null : assist.threat
  },

  // Recovery of braking energy

  /** Only what was used can come back. @param used share of a full battery */
  assistCredit(used: number): void {
    if (used > 0 && this.assistEquipment().regen) {
      this.assistState.regenCredit = Math.min(CREDIT.most, this.assistState.regenCredit + CREDIT.share * used)
    }
  },

  /** @param before speed at the start of the step and `after`, m/s */
  assistRecover(before: number, after: number, dt: number): void {
    const { p, energy } = this
    if (p.brk <= 0 || before <= after || after < 0 || p.gear !== 'D' || !energy || !this.energyOn()) return
    const { kind, rangeKm } = energy.profile
    if (kind !== 'ev' || !this.assistEquipment().regen) return
    // The brake's own part: an impact slows the car too.
    const lost = Math.min(before ** 2 - after ** 2, 2 * before * p.brk * FULL_BRAKE * this.weatherState.grip * dt)
    const kWh = (0.5 * REGEN.mass * lost * REGEN.efficiency) / JOULES_PER_KWH
    const regained = Math.min(this.assistState.regenCredit, kWh / (rangeKm * REGEN.kWhPerKm), 1 - energy.level)
    if (regained <= 0) return
    energy.level += regained
    this.assistState.regenCredit -= regained
    this.assistState.regenUntil = this.t + REGEN_SHOWN
  },
} satisfies AssistRoom
