// What the rider's cameras share. A camera looks along (sin heading, cos heading), as the rider goes.
import { PerspectiveCamera } from 'three'
import { clamp, wrapAngle } from '../../../core/math'
import type { DeliveryRide, RideMode } from '../../../delivery/drive/ride'

/** Closes the gap to `target` at `rate` a second. */
export const eased = (value: number, target: number, rate: number, dt: number): number =>
  value + (target - value) * (1 - Math.exp(-rate * dt))

/** s: in longer steps the stiffest spring would swing up. */
const LONGEST_STEP = 1 / 25

/** Critically damped. Told the speed of its target, it doesn't lag behind. */
export class Spring {
  x = 0
  v = 0

  set(x: number, v = 0): void {
    this.x = x
    this.v = v
  }

  /** @param w its stiffness, 1/s */
  follow(target: number, speed: number, w: number, dt: number): void {
    const pieces = Math.ceil(dt / LONGEST_STEP)
    const step = dt / pieces
    for (let left = pieces - 1; left >= 0; left--) {
      this.v += (w * w * (target - speed * step * left - this.x) + 2 * w * (speed - this.v)) * step
      this.x += this.v * step
    }
  }
}

/** rad to the right, as the bike is drawn. */
export function leanOf({ mode, v, steer, C }: DeliveryRide, reduced: boolean): number {
  if (mode !== 'riding' || reduced) return 0
  return clamp(C.leanShare * Math.atan((v * v * Math.tan(steer)) / (C.wheelbase * 9.81)), -C.leanMax, C.leanMax)
}

/** How far to look into a bend: the turn of `share` seconds, and at most so many rad. Bumps don't count. */
export function leadOf({ mode, v, steer, C }: DeliveryRide, share: number, reduced: boolean): number {
  return mode !== 'riding' || reduced ? 0 : clamp((-share * v * Math.tan(steer)) / C.wheelbase, -share, share)
}

/** rad for each pixel that a finger drags */
export const DRAG = { across: -0.008, down: 0.005 }

export abstract class StreetCamera {
  readonly camera: PerspectiveCamera
  /** When false, the next update jumps to its place. */
  ready = false
  portrait = true

  /** What a finger has added to the view, and the seconds since it did. */
  protected readonly yaw = new Spring()
  protected readonly pitch = new Spring()
  protected idle = 0
  protected walkHeading = 0
  protected mode: RideMode | null = null
  protected lead = 0
  protected speed = 0
  /** m and rad by which the view bobs while he pushes the bike backwards */
  protected readonly bob = { phase: 0, lift: 0, roll: 0 }
  protected readonly direction = new Spring()

  constructor(fov: number, near: number) {
    this.camera = new PerspectiveCamera(fov, 1, near, 650)
    this.camera.rotation.order = 'YXZ'
  }

  get heading(): number {
    return this.direction.x
  }

  resize(w: number, h: number): void {
    this.portrait = h > w
    this.camera.aspect = w / h
    this.camera.updateProjectionMatrix()
  }

  /** Forgets what a finger has done. */
  reset(): void {
    this.yaw.set(0)
    this.pitch.set(0)
  }

  /** A dragged view swings back after `wait` s. */
  protected swingBack(wait: number, w: number, dt: number): void {
    this.idle += dt
    if (this.idle <= wait) return
    this.yaw.follow(0, 0, w, dt)
    this.pitch.follow(0, 0, w, dt)
  }

  protected turnTo(aim: number, w: number, dt: number, snap: boolean): void {
    const { direction } = this
    if (snap) direction.set(aim)
    else direction.follow(direction.x + wrapAngle(aim - direction.x), 0, w, dt)
    direction.x = wrapAngle(direction.x)
  }

  protected paddle({ mode, v }: DeliveryRide, dt: number, reduced: boolean): void {
    const { bob } = this
    const strength = mode === 'riding' && v < -0.1 && !reduced ? Math.min(1, -v / 1.2) : 0
    bob.phase = strength ? bob.phase + 7.5 * dt : 0
    bob.lift = (Math.abs(Math.sin(bob.phase)) - 0.5) * 0.045 * strength
    bob.roll = Math.sin(bob.phase) * 0.02 * strength
  }

  /** The view widens with speed. */
  protected open(degrees: number, dt: number, reduced: boolean, snap: boolean): void {
    const { camera } = this
    const fov = degrees + (this.mode === 'riding' && !reduced ? Math.min(4, 0.35 * this.speed) : 0)
    if (Math.abs(fov - camera.fov) <= 0.01) return
    camera.fov = snap ? fov : eased(camera.fov, fov, 3, dt)
    camera.updateProjectionMatrix()
  }
}
