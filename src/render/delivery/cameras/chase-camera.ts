// The view from behind and above. It pulls in before a building would come between it and the rider.
import { clamp, wrapAngle } from '../../../core/math'
import { norm } from '../../../delivery/district/geometry'
import type { ViewMap } from '../../../delivery/district/ground'
import type { DeliveryRide } from '../../../delivery/drive/ride'
import { DRAG, eased, leadOf, Spring, StreetCamera } from './cameras'

const DISTANCES = new Map([
  ['near', 0.8],
  ['far', 1.22],
])
/** m that it keeps from buildings; and at the very least, so that no wall cuts the picture */
const PAD = 0.4
const CLEARANCE = 0.15
const PROBES = 24
/** s after a drag */
const RETURN_AFTER = 1.5

export class DeliveryChaseCamera extends StreetCamera {
  /** "near", "mid" or "far" */
  distance = 'mid'

  /** What it looks at. */
  private readonly fx = new Spring()
  private readonly fz = new Spring()
  private focusY = 0
  /** m: the distance that it would like, the one that buildings allow, and how far it rises when that is short */
  private pref = 0
  private readonly limit = new Spring()
  private lift = 0
  /** m higher for each m back */
  private rise = 0
  private readonly last = { x: Number.NaN, z: Number.NaN }

  constructor() {
    super(60, 0.1)
  }

  turn(dx: number, dy: number): void {
    const delta = DRAG.across * dx
    const isWalking = this.mode === 'walking'
    this.idle = 0
    this.direction.x = wrapAngle(this.heading + delta)
    if (isWalking) this.walkHeading = wrapAngle(this.walkHeading + delta)
    this.yaw.set(wrapAngle(this.yaw.x + (isWalking ? 0 : delta)))
    this.pitch.set(clamp(this.pitch.x + DRAG.down * dy, -0.25, 0.45))
  }

  update(ride: DeliveryRide, map: ViewMap, dt: number, reduced: boolean): void {
    const { camera, bob, portrait } = this
    const isRiding = ride.mode === 'riding'
    const snap = !this.ready || reduced
    if (ride.mode !== this.mode) {
      this.mode = ride.mode
      this.idle = Math.max(this.idle, RETURN_AFTER)
      this.walkHeading = this.ready ? this.heading : ride.yaw
    }
    this.swingBack(RETURN_AFTER, 2.4, dt)
    this.speed = eased(this.speed, Math.abs(ride.v), 2, dt)
    this.follow(ride, dt, snap)
    this.lead = eased(this.lead, leadOf(ride, 0.3, reduced), 2, dt)
    const aim = isRiding ? ride.yaw + this.lead + this.yaw.x : this.walkHeading
    this.turnTo(aim, isRiding ? 4 : 6, dt, snap)
    this.frame(map.height(ride.x, ride.z), isRiding, dt, snap)

    const up = this.rise + (3 * this.pitch.x) / this.pref
    const boom = this.boom(map, aim, up, dt, snap)
    const lift = Math.max(0, 0.6 * this.pref - boom) * 0.6
    this.lift = snap ? lift : eased(this.lift, lift, 1.6, dt)
    this.paddle(ride, dt, reduced)
    const { heading } = this
    const y = this.focusY + up * boom + this.lift + bob.lift
    camera.position.set(this.fx.x - Math.sin(heading) * boom, y, this.fz.x - Math.cos(heading) * boom)
    this.open(portrait ? 70 : 58, dt, reduced, !this.ready)
    // The rider shows below the middle of the picture.
    const below = ((portrait ? 0.5 : 0.32) * camera.fov * Math.PI) / 360
    camera.rotation.set(-Math.max(0.02, Math.atan(up + this.lift / boom) - below), heading + Math.PI, bob.roll)
    this.ready = true
  }

  /** A jump, as in getting on the bike, is glided over and not followed at its speed. */
  private follow({ x, z, v }: DeliveryRide, dt: number, snap: boolean): void {
    const { last, fx, fz } = this
    const isSteady = dt > 0 && norm(x - last.x, z - last.z) <= Math.abs(v) * dt + 0.25
    const vx = isSteady ? (x - last.x) / dt : 0
    const vz = isSteady ? (z - last.z) / dt : 0
    last.x = x
    last.z = z
    if (snap) {
      fx.set(x, vx)
      fz.set(z, vz)
    } else {
      fx.follow(x, vx, 8, dt)
      fz.follow(z, vz, 8, dt)
    }
  }

  /** The faster he rides, the farther back it stands. */
  private frame(ground: number, isRiding: boolean, dt: number, snap: boolean): void {
    const speed = Math.min(this.speed, 12)
    const back = isRiding ? 6.6 + 0.16 * speed : 5
    const height = isRiding ? 3.1 + 0.05 * speed : 2.8
    const seconds = snap ? Number.POSITIVE_INFINITY : dt
    this.focusY = eased(this.focusY, ground + (isRiding ? 1.15 : 1.25), 10, seconds)
    this.pref = eased(this.pref, back * (DISTANCES.get(this.distance) ?? 1), 3, seconds)
    this.rise = eased(this.rise, height / back, 3, seconds)
  }

  /** m behind the rider. It also looks where it is about to swing. */
  private boom(map: ViewMap, aim: number, up: number, dt: number, snap: boolean): number {
    const { heading, limit } = this
    const next = heading + clamp(wrapAngle(aim - heading), -0.6, 0.6)
    const free = Math.min(this.reach(map, heading, up), this.reach(map, next, up))
    if (snap) limit.set(free)
    else limit.follow(free, 0, free < limit.x ? 9 : 2.5, dt)
    if (this.isSolid(map, heading, up, Math.min(this.pref, limit.x), 0)) limit.set(free)
    // With his back to a wall even the shortest reach ends inside it: then it looks down on him.
    let boom = Math.min(this.pref, limit.x)
    while (boom > 0.05 && this.isSolid(map, heading, up, boom, CLEARANCE)) boom *= 0.97
    return boom
  }

  private reach(map: ViewMap, heading: number, up: number): number {
    const step = this.pref / PROBES
    for (let i = 1; i <= PROBES; i++)
      if (this.isSolid(map, heading, up, i * step, PAD)) return Math.max(1.2, (i - 1) * step)
    return this.pref
  }

  private isSolid(map: ViewMap, heading: number, up: number, back: number, pad: number): boolean {
    return map.solidAt(
      this.fx.x - Math.sin(heading) * back,
      this.focusY + up * back,
      this.fz.x - Math.cos(heading) * back,
      pad,
    )
  }
}
