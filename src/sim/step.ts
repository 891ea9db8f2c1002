// How a moment of the drive passes. Read this first: the other files here are its stages.
import { wrapAngle } from '../core/math'
import { C } from '../world/constants'
import { CLOCK_RATE } from './moment'
import type { Hold } from './pedals'
import type { Sim } from './sim'
import type { DriveInput } from './state'

/** Steps between two tidyings of the road behind the car. */
const TRIM_EVERY = 120
/** m of the oldest road that the car can't reach: it may be trimmed away */
export const TRIMMED = 8

export const step = {
  /**
   * Advances the drive by `dt` seconds, 1/60 in the game. Each stage reads what the earlier ones wrote: a new one goes
   * behind all it needs and before all who need it. The steps of a frame share one `driver` record, so nobody changes it;
   * whoever helps the driver hands on a record of his own.
   */
  step(dt: number, driver: DriveInput): void {
    const { p } = this
    const taxi = !this.body && !this.demo
    this.openStep(dt, driver)

    // What the driver wants, and who has a say in it: doors, gear, pickup, assists. `input` is what reaches the car.
    const hold = this.readHold(driver, dt)
    const input = driver
    this.press(dt, input, hold)
    p.steer += (input.steer * this.steerK() - p.steer) * Math.min(1, dt * 8)

    // The car answers, then moves.
    const v0 = p.v
    const heading0 = this.playerPose().th
    let offRoad = this.standsOffRoad()
    this.accelerate(dt, !hold.lock && !hold.autoStop, offRoad)
    const yaw = this.yawRate(dt)
    if (taxi) offRoad = this.moveTaxi(dt, yaw)
    else this.moveAlongRoad(dt, yaw)
    this.feelTurn(dt, heading0)
    this.keepOnRoadLeft()
    this._stepFrom = null
    if (this.turnIt && p.z > this.turnIt.zEnd + 5) this.turnIt = null
    this.feelRoad(dt, offRoad)

    // The others move and things happen on the road: they meet the car where it is now.

    // Contact comes when everyone has moved, and before a turn is committed: the new road would undo a crash at the exit.
    this._passengerBrakeSample.pressing = driver.brake
    this._passengerBrakeSample.v = v0
    this._frame.v = p.v
    this._frame.walk = offRoad
    this.slowAlongStationKerb(dt)

    // The way really made can be counted now, for a contact may have cut it short.
    if (taxi) {
      this.finishJunction()
      this.accountForWay(dt)
    }

    // Rules, passengers and orders judge what has happened.

    this.closeStep(offRoad)
  },

  /** Notes where everything stands, and lets the time pass. */
  openStep(dt: number, driver: DriveInput): void {
    const { p, shift } = this
    // After a contact the entertainment handling lets the car back out along its own heading for a second.
    if (this._contactBlocked && !this.real()) this._contactAssistUntil = this.t + 1
    this._contactBlocked = false
    this._escapeReverse = p.gear === 'R' && driver.gas && !driver.brake
    if (!this.body) this.beginJunction()
    this.readDrivetrain()
    const { z, x, psi } = p
    this._stepFrom = { z, x, psi }
    this.lastDistanceM = 0

    this.t += dt
    shift.clock += dt * CLOCK_RATE
    if (this.crashCd > 0) this.crashCd -= dt
    if (this.bumpCd > 0) this.bumpCd -= dt
  },

  readHold(driver: DriveInput, dt: number): Hold {
    const lock = this.isHeld()
    this.explainLock(lock, driver)
    this.gearBox(driver, lock, dt)
    const { order } = this
    const toPickup = order?.stage === 'pickup' ? order.z - this.p.z : 99
    return { lock, toPickup, autoStop: this.stopsAtPickup(toPickup) }
  },

  /** The sideways load on a passenger follows the turn that was really made, assists included. */
  feelTurn(dt: number, heading0: number): void {
    const riding = this.order?.stage === 'trip'
    this._rideLoad = riding ? (this.p.v * wrapAngle(this.playerPose().th - heading0)) / dt : this.p.alat
  },

  /** Neither reverse gear nor turning round leads back into road that is trimmed away. */
  keepOnRoadLeft(): void {
    const { p, world } = this
    const from = this._stepFrom!
    if (p.z >= world.first * C.SEG + TRIMMED || p.z >= from.z) return
    Object.assign(p, from)
    p.v = p.acc = p.xv = p.alat = this._rideLoad = this.lastDistanceM = 0
    if (this._manualSweep) Object.assign(this._manualSweep.to, this._manualSweep.from)
  },

  /** A car that pushes nearly head-on against a station's kerb shows the speed it makes; a glancing one keeps its own. */
  slowAlongStationKerb(dt: number): void {
    const { p, _manualSweep: sweep } = this
    if (this.body || !sweep || !this._contactBlocked || !this.world.energyCityStationAt(p.z, p.x)) return
    const { x, z } = this.playerPose()
    const made = Math.hypot(x - sweep.from.x, z - sweep.from.z)
    if (made < 0.7 * Math.abs(p.v) * dt) p.v = (Math.sign(p.v) * made) / dt
    this.lastDistanceM = made
  },

  closeStep(offRoad: boolean): void {
    const { p, body } = this
    this.onWalk = offRoad
    this.prevFront = p.z + (body?.front ?? 2)
    this.maxFront = Math.max(this.maxFront, this.prevFront)
    if (body) this.distanceM += this.lastDistanceM
    if (Math.floor(this.t * 60) % TRIM_EVERY === 0) this.world.trim(p.z)
  },
} satisfies ThisType<Sim>
