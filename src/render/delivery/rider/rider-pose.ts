// Rider and bike in one frame: where they stand, how they lean, steer and walk, and what of them is seen.
import { Color, Quaternion, Vector3 } from 'three'
import { clamp } from '../../../core/math'
import type { ViewMap } from '../../../delivery/district/ground'
import type { DeliveryRide } from '../../../delivery/drive/ride'
import { BRAKE, WHEEL_RADIUS } from '../../actors/ebike/finishes'
import { HALF_BASE, wrist } from '../../actors/ebike/gloves'
import { X, Y } from '../../actors/ebike/shape-kit'
import { reach, SEATED } from '../../actors/people/rider-figure'
import { eased, leanOf } from '../cameras/cameras'
import type { RiderParts } from './rider-parts'
import { SHADOW_OF } from './soft-shadow'

/** rad by which the handlebar is seen to turn at any speed, although the wheel turns far less */
const SHOWN_STEER = 0.38
/** 1/s at which they glide up a kerb */
const KERB_RATE = 14

const LAMP = { on: new Color(BRAKE.on), off: new Color(BRAKE.off) }
/** In the frame of the steering parts. */
const WRISTS = [-1, 1].map(side => new Vector3(...wrist(side)).sub(new Vector3(0, 0, HALF_BASE)))

/**
 * Scratch values shared by every pose. Each is filled again right before it is used and holds
 * nothing from one arm or frame to the next.
 */
const target = new Vector3()
const swing = new Quaternion()

export interface PoseView {
  firstPerson: boolean
  holdBag: boolean
}

/**
 * Reads the ride and writes only to the parts. Between frames it keeps the eased values, the last
 * speed and the phase of the step, so each set of parts needs a pose of its own.
 */
export class RiderPose {
  /** m, the ground under each; null when it is to be taken as it comes */
  actorY: number | null = null
  bikeY: number | null = null
  private lean = 0
  private pitch = 0
  /**
   * m/s in the frame before, from which `update` derives how hard he brakes
   */
  private speed = 0
  /**
   * rad, the phase of his step; it rests while he rides
   */
  private gait = 0
  /** 0 walking, 1 running */
  private run = 0

  constructor(
    private readonly parts: RiderParts,
    private readonly map: Pick<ViewMap, 'height'>,
  ) {
    // Yaw is applied outermost, so that pitch and lean turn about his own axes whichever way he
    // faces.
    parts.rider.root.rotation.order = parts.model.bike.rotation.order = 'YXZ'
  }

  /** Without the bike he is inside a building, whose floor is level. */
  update(ride: DeliveryRide, dt: number, reduced: boolean, withBike: boolean, view: PoseView): void {
    const { x, z, yaw, v } = ride
    const { rider, shadow } = this.parts
    const isRiding = ride.mode === 'riding'
    // Braking gives a positive pitch: from 8 to 7.8 m/s in 0.05 s is 4 m/s², hence 0.032 rad. A
    // frame of no length would divide by zero.
    const jolt = isRiding && !reduced && dt > 0 ? clamp(((this.speed - v) / dt) * 0.008, -0.028, 0.045) : 0
    this.lean = eased(this.lean, leanOf(ride, reduced), ride.C.leanRate, dt)
    this.pitch = eased(this.pitch, jolt, 7, dt)
    this.speed = v
    // Walking passes into running between 2.2 and 3.4 m/s: at 2.8 he tends to 0.5.
    this.run = eased(this.run, isRiding || reduced ? 0 : clamp((v - 2.2) / 1.2, 0, 1), 10, dt)
    const ground = withBike ? this.map.height(x, z) : 0
    this.actorY = eased(this.actorY ?? ground, ground, KERB_RATE, dt)

    // Set afresh in each frame, because `sit` and `walk` add their lift on top; otherwise he would
    // climb. The shadow takes the bare ground height and does not bob with him.
    rider.root.position.set(x, this.actorY, z)
    shadow.position.set(x, this.actorY + 0.016, z)
    shadow.rotation.y = yaw
    shadow.scale.copy(isRiding ? SHADOW_OF.rider : SHADOW_OF.walker)
    // The bike goes first: `sit` reads the turn of its handlebar and the place of its grips.
    if (withBike) this.placeBike(ride, isRiding, dt)
    if (isRiding) this.sit(yaw)
    else this.walk(ride, dt, view.holdBag)
    this.show(isRiding, view.firstPerson && withBike, view.holdBag)
  }

  private placeBike(ride: DeliveryRide, isRiding: boolean, dt: number): void {
    const { bike, front, wheels, brakeMaterial } = this.parts.model
    const { x, z, yaw } = ride.bike
    const ground = this.map.height(x, z)
    this.bikeY = eased(this.bikeY ?? ground, ground, KERB_RATE, dt)
    bike.position.set(x, this.bikeY, z)
    bike.rotation.set(0, yaw, isRiding ? this.lean : 0)
    this.parts.parkedShadow.visible = !isRiding
    const shown = isRiding ? ride.steerShare * SHOWN_STEER : 0
    // The larger turn wins: half a steer share shows 0.19 rad while the wheel turns 0.05, but a
    // wheel at 0.6 shows 0.6.
    front.rotation.y = -(Math.abs(shown) > Math.abs(ride.steer) ? shown : ride.steer)
    for (const wheel of wheels) wheel.rotation.x = ride.rideDistance / WHEEL_RADIUS
    brakeMaterial.color.copy(isRiding && ride.braking ? LAMP.on : LAMP.off)
  }

  /** His shoulders follow the handlebar by half. */
  private sit(yaw: number): void {
    const { rider, model } = this.parts
    rider.root.position.y += SEATED.lift
    rider.root.rotation.set(this.pitch, yaw, this.lean)
    rider.sit()
    // Matrices are otherwise brought up to date only on rendering. Without these two calls the
    // hands would reach for where the grips were a frame ago.
    rider.root.updateWorldMatrix(true, false)
    model.steeringParts.updateWorldMatrix(true, false)
    for (const arm of rider.arms) {
      // Starts from the shoulder at rest, so the half turn does not add up over frames.
      arm.upper.position.copy(arm.shoulder).applyAxisAngle(Y, model.front.rotation.y / 2)
      target.copy(WRISTS[arm.side < 0 ? 0 : 1]).applyMatrix4(model.steeringParts.matrixWorld)
      reach(arm, rider.root.worldToLocal(target))
    }
  }

  private walk({ v, yaw }: DeliveryRide, dt: number, holdBag: boolean): void {
    const { root, legs, arms } = this.parts.rider
    const { run } = this
    // The phase follows the metres covered, not the time: 3.7 rad per metre walking and 2.4
    // running, so a full cycle grows from about 1.7 m to 2.6 m.
    this.gait += Math.min(v, 8) * dt * (3.7 - 1.3 * run)
    const step = v > 0.05 ? Math.sin(this.gait) : 0
    const stride = step * (0.38 + 0.1 * Math.min(1, v / 2.2) + 0.3 * run)
    root.position.y += Math.abs(step) * 0.05 * run
    root.rotation.set(0.16 * run, yaw, 0)
    for (const { side, upper, lower, foot } of legs) {
      upper.rotation.x = stride * side - 0.12 * run
      // Only the leg whose stride is negative bends its knee further: at a walking stride of 0.48
      // rad by 0.38, while the other stays straight.
      lower.rotation.x = Math.max(0, -stride * side) * (0.8 + 0.7 * run) + 0.25 * run
      foot.rotation.x = 0
    }
    for (const { side, upper, lower, shoulder, rest } of arms) {
      const carries = holdBag && side > 0
      // Undoes the shift that `sit` gave the shoulder.
      upper.position.copy(shoulder)
      // Multiplied from the left, the swing turns about the parent's axis and not about that of
      // the resting arm. The sign sets each arm against the leg of its side, and the one with the
      // bag swings less.
      upper.quaternion.multiplyQuaternions(
        swing.setFromAxisAngle(X, -stride * side * (carries ? 0.25 : 0.6 + 0.2 * run)),
        rest.upper,
      )
      lower.quaternion.multiplyQuaternions(swing.setFromAxisAngle(X, carries ? -0.12 : -0.12 - 0.75 * run), rest.lower)
    }
  }

  /** Through his own eyes he sees sleeves and gloves while he rides, and nothing of himself on foot. */
  private show(isRiding: boolean, firstPerson: boolean, holdBag: boolean): void {
    const { rider, sleeves, gripHands, wristCuffs, bag } = this.parts
    rider.body.visible = rider.visor.visible = rider.label.visible = !firstPerson
    // Hiding the upper leg hides all that hangs from it.
    for (const { upper } of rider.legs) upper.visible = !firstPerson
    for (const { hand } of rider.arms) hand.visible = !firstPerson && !isRiding
    for (const cuff of wristCuffs) cuff.visible = isRiding
    gripHands.visible = isRiding
    sleeves.visible = firstPerson && isRiding
    bag.visible = holdBag && !isRiding && !firstPerson
  }
}
