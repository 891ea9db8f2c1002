// How a moment of the drive passes. Read this first: the other files here are its stages.
import type { Hold } from './car/pedals'
import { CLOCK_RATE } from './moment'
import type { Sim } from './sim'
import type { DriveInput } from './state'

/** Steps between two tidyings of the road behind the car. */
const TRIM_EVERY = 120
/** m of the oldest road that the car can't reach: it may be trimmed away */
export const TRIMMED = 8

export const step = {
  /**
   * Advances the drive by `dt` seconds, 1/60 in the game.
   *
   * The order is part of the rules. The car moves within what bounds it. Then the others move, and meet it where it is.
   * Contact comes when everyone has moved, and before a turn is committed: the new road would undo a crash at the exit.
   * The way is counted after that, for a contact may have cut it short, and before a fork may lay another road. Rules,
   * passengers and orders judge last. So a new stage goes behind all that it reads and before all who read it. A car
   * that refuels or has stranded takes no step.
   *
   * The steps of a frame share one `driver` record, so nobody changes it: whoever helps the driver hands on his own.
   */
  step(dt: number, driver: DriveInput): void {
    const { p } = this
    const taxi = !this.body && !this.demo
    if (this.energyHold(dt)) {
      this.letGo()
      return
    }
    this.openStep(dt, driver)

    const hold = this.readHold(dt, driver)
    const input = this.turnSafetyInput(this.assistInput(driver, hold))
    this.press(dt, input, hold)
    p.steer += (input.steer * this.steerK() - p.steer) * Math.min(1, dt * 8)

    const v0 = p.v
    const heading0 = this.worldHeading()
    const offRoad0 = this.standsOffRoad()
    this.accelerate(dt, !hold.lock && !hold.autoStop, offRoad0)
    this.assistRecover(v0, p.v, dt)
    const yaw = this.yawRate(dt)
    const offRoad = taxi ? this.moveTaxi(dt, yaw) : this.moveAlongRoad(dt, yaw, offRoad0)
    this.feelTurn(dt, heading0)
    this.keepOnRoadLeft()
    this.holdAtRails(dt)
    this.yellowTick(dt, input)
    this.endTurn()
    this.feelRoad(dt, offRoad)
    this.traffic(dt)
    if (!taxi) this.turnCheck()
    if (!this.demo) this.liveOnRoad(dt)

    this.noteBeforeContact(v0, offRoad, driver)
    this.collide(dt)
    if (!this.demo) this.verdictTick()
    this.slowAlongStationKerb(dt)
    this.escapeTick(dt, driver, hold.lock)

    if (taxi) {
      this.turnCheck(driver)
      this.accountForWay(dt)
    }
    if (this.energy) this.energyFrame()
    this.hwTick(dt)
    this.rules(offRoad)
    if (!this.demo) {
      this.comfort(dt, offRoad, this.moveState.load)
      this.orders(dt)
      // Here, and not where it is drawn: asking for the way decides it.
      this.navTarget()
      this.navVoiceTick()
    }

    this.closeStep(offRoad)
  },

  /** Notes where everything stands, and lets the time pass. */
  openStep(dt: number, driver: DriveInput): void {
    const { shift } = this
    this.forgetContact(dt, driver)
    if (!this.body) this.beginJunction()
    this.readDrivetrain()
    this.beginMove()
    this.noteDistance(0)

    this.t += dt
    shift.clock += dt * CLOCK_RATE
    this.wxTick(dt)
  },

  readHold(dt: number, driver: DriveInput): Hold {
    const lock = this.isHeld()
    this.explainLock(lock, driver)
    this.gearBox(driver, lock, dt)
    const { order } = this
    const toPickup = order?.stage === 'pickup' ? order.z - this.p.z : 99
    return { lock, toPickup, autoStop: this.stopsAtPickup(toPickup) }
  },

  /** What happens to a driver on the road besides driving. */
  liveOnRoad(dt: number): void {
    this.events(dt)
    this.kingTick(dt)
    this.raceTick(dt)
    this.roadTick()
    this.limTick()
    this.blinkTick(dt)
    this.swingTip()
    this.blindSpotTick()
    this.rageTick(dt)
  },

  /** A car that pushes nearly head-on against a station's kerb shows the speed it makes; a glancing one keeps its own. */
  slowAlongStationKerb(dt: number): void {
    const { p } = this
    const { sweep } = this.moveState
    if (this.body || !sweep || !this.contactState.isBlocked || !this.world.energyCityStationAt(p.z, p.x)) return
    const { x, z } = this.playerPose()
    const made = Math.hypot(x - sweep.from.x, z - sweep.from.z)
    if (made < 0.7 * Math.abs(p.v) * dt) p.v = (Math.sign(p.v) * made) / dt
    this.noteDistance(made)
  },

  closeStep(offRoad: boolean): void {
    const { p } = this
    this.onWalk = offRoad
    this.endMove()
    if (Math.floor(this.t * 60) % TRIM_EVERY === 0) this.world.trim(p.z)
    this.trailTick()
    // Variants with long bodies have more to do before one may be moved.
    if (!this.body) this.finishEscape()
  },
} satisfies ThisType<Sim & { onWalk: boolean }>
