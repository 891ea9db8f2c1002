// The rider, on his e-bike and on foot.
import { isNumber } from '../../core/checks'
import { clamp, wrapAngle } from '../../core/math'
import { distance, norm, type Point, type Pose } from '../district/geometry'
import { isAsphalt, type RideMap, type Surface } from '../district/ground'
import { approach, frameTime } from './frame-time'
import { deliveryRideConfig, maxSteerAt, type RideConfig } from './ride-config'
import {
  type Contact,
  deepest,
  type ImpactScene,
  type MovingObstacles,
  type RideImpact,
  resolve,
  SLACK,
} from './ride-contacts'
import { commandOf, finite, type RideCommand, type RideIntent } from './ride-input'
import { awaitBacking, changeSpeed, drainOf, feelGround } from './ride-speed'

export type RideMode = 'riding' | 'walking'

/** m from the bike: where he gets off, and from where he can get on */
const BESIDE = 0.8
export const MOUNT_REACH = 1.5
const IMPACTS_KEPT = 16
const NO_INTENT: RideIntent = {}

export class DeliveryRide implements Pose {
  mode: RideMode = 'riding'
  x: number
  z: number
  yaw: number
  /** Where the bike is, also while he walks. */
  readonly bike: Pose
  /** Negative while he backs. */
  v = 0
  /** The front wheel's angle, to the right, and its share of what the speed allows. */
  steer = 0
  steerShare = 0
  braking = false
  surface: Surface

  // Set by the shift
  traffic: MovingObstacles | null = null
  /** m/s, with a flat battery */
  limit = Infinity
  rain = false
  /** The angle of the stick that steers fully. */
  steerFull: number

  readonly walkVelocity: Point = { x: 0, z: 0 }
  /** The heading he walks by when the intent names none. */
  walkBasis: number

  /** s for which he has pulled while standing */
  backHold = 0
  backFromBrake = false
  backing = false
  /** Why a pull does not back yet. */
  backWait: { progress?: number; gas?: true } | null = null

  /** s of the sidewalk's slowing */
  walkT = 0
  /** The comfortable speed here. */
  base = deliveryRideConfig.topSpeed
  /** The factor on the energy, 1 to 2. */
  drain = 1

  time = 0
  distance = 0
  /** Metres ridden, each times its `drain`: what battery and electricity are paid by. */
  rideDistance = 0
  /** The latest, oldest first; `impactCount` tells how many are new. */
  readonly impacts: RideImpact[] = []
  impactCount = 0
  /** How long the present contact has lasted, and the pieces of time that had one. */
  contactSeconds = 0
  touches = 0

  constructor(
    readonly map: RideMap,
    { x, z, yaw }: Pose = map.start,
    readonly C: RideConfig = deliveryRideConfig,
  ) {
    this.x = x
    this.z = z
    this.yaw = yaw
    this.bike = { x, z, yaw }
    this.walkBasis = yaw
    this.steerFull = C.steerFull
    this.surface = map.surface(x, z)
  }

  step(seconds: number, intent?: RideIntent | null): void {
    const dt = frameTime(seconds)
    if (!dt) return
    const pieces = Math.ceil(dt / this.C.fixedStep)
    const command = this.command(intent)
    for (let piece = 0; piece < pieces; piece++) {
      if (this.mode === 'riding') this.ride(dt / pieces, command)
      else this.walk(dt / pieces, intent ?? NO_INTENT)
      this.time += dt / pieces
    }
    this.surface = this.map.surface(this.x, this.z)
  }

  command(intent?: RideIntent | null): RideCommand {
    return commandOf(intent ?? NO_INTENT, this.C, this.steerFull)
  }

  maxSteerAt(speed: number): number {
    return maxSteerAt(speed, this.C, this.rain)
  }

  stable(): boolean {
    return Math.abs(this.v) < this.C.stopSpeed
  }

  /** To his right if there is room, else to his left. */
  dismountSpot(): Point | null {
    if (this.mode !== 'riding' || !this.stable()) return null
    return this.roomBeside(BESIDE) ?? this.roomBeside(-BESIDE)
  }

  dismount(): boolean {
    const spot = this.dismountSpot()
    if (!spot) return false
    this.standAt('walking', spot)
    this.walkBasis = this.yaw
    return true
  }

  canMount(): boolean {
    return this.mode === 'walking' && this.stable() && distance(this, this.bike) < MOUNT_REACH
  }

  mount(force = false): boolean {
    if (!force && !this.canMount()) return false
    this.standAt('riding', this.bike)
    this.yaw = this.bike.yaw
    return true
  }

  /** A collision that lasts several pieces counts once, unless it gets harder. */
  impact(speed: number, id: string, byOther: boolean, scene?: ImpactScene): void {
    const last = this.impacts.at(-1)
    if (last?.id === id && this.time - last.at < 0.6 && speed <= last.speed + 0.5) return
    this.impacts.push({ at: this.time, speed, id, byOther, ...(scene && { scene }) })
    this.impactCount++
    if (this.impacts.length > IMPACTS_KEPT) this.impacts.shift()
  }

  private ride(dt: number, command: RideCommand): void {
    feelGround(this, dt)
    awaitBacking(this, dt, command)
    changeSpeed(this, dt, command)
    this.turn(dt, command.steer)
    if (Math.abs(command.steer) < 0.05) this.lineUp(dt)

    const { x, z } = this
    this.x += Math.sin(this.yaw) * this.v * dt
    this.z += Math.cos(this.yaw) * this.v * dt
    resolve(this, dt)

    // After the contacts: pressing against a wall uses no battery.
    const moved = norm(this.x - x, this.z - z)
    this.drain = drainOf(this)
    this.distance += moved
    this.rideDistance += moved * this.drain
    this.bike.x = this.x
    this.bike.z = this.z
    this.bike.yaw = this.yaw
  }

  private turn(dt: number, steer: number): void {
    const { steerExpo, centerRate, steerRate, wheelbase } = this.C
    const most = this.maxSteerAt(Math.abs(this.v))
    const wanted = (steer * (1 - steerExpo) + steer ** 3 * steerExpo) * most
    const isReturning = Math.abs(wanted) < Math.abs(this.steer) || wanted * this.steer < 0
    this.steer = approach(this.steer, wanted, (isReturning ? centerRate : steerRate) * dt)
    this.steerShare = most > 1e-6 ? clamp(this.steer / most, -1, 1) : 0
    this.yaw = wrapAngle(this.yaw - (this.v / wheelbase) * Math.tan(this.steer) * dt)
  }

  private lineUp(dt: number): void {
    const { alignSpeed, alignWindow, alignRate } = this.C
    if (Math.abs(this.v) <= alignSpeed || !isAsphalt(this.surface) || this.map.junctionAt(this.x, this.z, 2)) return
    const off = wrapAngle((Math.round(this.yaw / (Math.PI / 2)) * Math.PI) / 2 - this.yaw)
    if (Math.abs(off) < alignWindow) this.yaw = wrapAngle(this.yaw + clamp(off, -alignRate * dt, alignRate * dt))
  }

  private walk(dt: number, intent: RideIntent): void {
    const { C, walkVelocity: velocity, x, z } = this
    const right = finite(intent.x)
    const forward = finite(intent.y)
    const basis = isNumber(intent.basis) ? intent.basis : this.walkBasis
    const pace = (intent.sprint ? C.runSpeed : C.walkSpeed) * (finite(intent.pace) || 1)
    const speed = pace / Math.max(1, norm(right, forward))
    velocity.x = approach(velocity.x, (Math.sin(basis) * forward - Math.cos(basis) * right) * speed, C.walkAccel * dt)
    velocity.z = approach(velocity.z, (Math.cos(basis) * forward + Math.sin(basis) * right) * speed, C.walkAccel * dt)
    this.x += velocity.x * dt
    this.z += velocity.z * dt

    for (let pass = 0; pass < 3; pass++) {
      const fixed = this.map.contact(this.x, this.z, C.actorRadius)
      const contact = deepest<Contact>(fixed, this.traffic?.contact(this.x, this.z, C.actorRadius))
      if (!contact) break
      this.x += contact.nx * (contact.depth + SLACK)
      this.z += contact.nz * (contact.depth + SLACK)
    }
    const moved = norm(this.x - x, this.z - z)
    this.distance += moved
    this.v = moved / dt
    if (moved > 1e-4) this.yaw = Math.atan2(this.x - x, this.z - z)
  }

  private roomBeside(right: number): Point | null {
    const x = this.x - Math.cos(this.yaw) * right
    const z = this.z + Math.sin(this.yaw) * right
    return this.map.contact(x, z, this.C.actorRadius) || this.map.surface(x, z) === 'out' ? null : { x, z }
  }

  private standAt(mode: RideMode, { x, z }: Point): void {
    this.mode = mode
    this.x = x
    this.z = z
    this.v = this.steer = this.backHold = this.walkVelocity.x = this.walkVelocity.z = 0
    this.backFromBrake = this.backing = false
    this.backWait = null
  }
}
