// The view through the rider's eyes. It is fixed to the bike and not to the figure, so it doesn't shake.
import { Vector3 } from 'three'
import { clamp, wrapAngle } from '../../../core/math'
import type { ViewMap } from '../../../delivery/district/ground'
import type { DeliveryRide } from '../../../delivery/drive/ride'
import { DRAG, eased, leadOf, leanOf, StreetCamera } from './cameras'

/** m: above the ground, and behind the middle of the bike */
const EYE = { ride: 1.72, walk: 1.6, back: 0.3 }
/** s after a drag, and of the shake after an impact */
const RETURN_AFTER = 1
const BUMP = 0.15

export class DeliveryHeadCamera extends StreetCamera {
  private readonly eye = new Vector3()
  /** What is left of the way to the eye's new place, after he got on or off. */
  private readonly offset = new Vector3()
  private ground = 0
  private lean = 0
  /** rad that he looks down by himself */
  private base = 0
  private bump = 0
  private impacts = 0

  constructor() {
    super(70, 0.05)
  }

  turn(dx: number, dy: number): void {
    this.idle = 0
    this.yaw.set(clamp(this.yaw.x + DRAG.across * dx, -1.3, 1.3))
    this.pitch.set(clamp(this.pitch.x + DRAG.down * dy, -0.35, 0.35))
  }

  target({ mode, x, z, yaw }: DeliveryRide, ground: number, out: Vector3): Vector3 {
    if (mode === 'walking') return out.set(x, ground + EYE.walk, z)
    return out.set(x - Math.sin(yaw) * EYE.back, ground + EYE.ride, z - Math.cos(yaw) * EYE.back)
  }

  update(ride: DeliveryRide, map: ViewMap, dt: number, reduced: boolean): void {
    const { camera, eye, offset, bob, ready, portrait } = this
    const isRiding = ride.mode === 'riding'
    const snap = !ready || reduced
    const seconds = snap ? Number.POSITIVE_INFINITY : dt
    this.ground = eased(this.ground, map.height(ride.x, ride.z), 14, seconds)
    this.target(ride, this.ground, eye)
    if (ride.mode !== this.mode || !ready) {
      this.mode = ride.mode
      this.idle = Math.max(this.idle, RETURN_AFTER)
      this.walkHeading = ready ? this.heading : ride.yaw
      offset.subVectors(camera.position, eye)
    }
    offset.multiplyScalar(Math.exp(-6 * seconds))
    this.swingBack(RETURN_AFTER, 3, dt)
    if (!ready) this.reset()

    this.speed = eased(this.speed, Math.abs(ride.v), 2, dt)
    this.lead = eased(this.lead, leadOf(ride, 0.2, reduced), 3, dt)
    if (!isRiding && Math.abs(ride.v) > 0.3) this.walkHeading += eased(0, wrapAngle(ride.yaw - this.walkHeading), 4, dt)
    this.turnTo((isRiding ? ride.yaw + this.lead : this.walkHeading) + this.yaw.x, 7, dt, snap)
    this.lean = eased(this.lean, leanOf(ride, reduced), ride.C.leanRate, dt)
    this.paddle(ride, dt, reduced)

    camera.position.addVectors(eye, offset).y += this.shake(ride, dt, snap) + bob.lift
    this.open(portrait ? 66 : 54, dt, reduced, snap)
    this.base = eased(this.base, isRiding ? (portrait ? 0.22 : 0.24) : 0.14, 6, seconds)
    camera.rotation.set(
      -this.base - this.pitch.x,
      this.heading + Math.PI,
      clamp(-0.125 * this.lean, -0.052, 0.052) + bob.roll,
    )
    this.ready = true
  }

  /** m upwards */
  private shake({ impactCount }: DeliveryRide, dt: number, snap: boolean): number {
    if (impactCount > this.impacts && !snap) this.bump = BUMP
    this.impacts = impactCount
    this.bump = Math.max(0, this.bump - dt)
    return (Math.sin(60 * this.bump) * 0.02 * this.bump) / BUMP
  }
}
