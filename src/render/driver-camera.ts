// The driver's eye: where it sits, how the road shakes it, and how the view opens at speed.

import type { PerspectiveCamera } from 'three'
import { clamp, wrapAngle } from '../core/math'
import { emptyPose } from '../sim/pose'
import { C } from '../world/constants'
import { emptyFrame } from '../world/frames'
import type { SceneObject } from './scene-object'

/**
 * m from the vehicle's reference point to the driver's eye. A drive begins with that point on an edge of the road, and an
 * edge of the lamps' light always lies there: software loses triangles with corners within 5 cm of the eye's own plane.
 */
const CAR_SEAT = { driverForward: 0.06, driverLeft: 0.35, cameraHeight: C.CAM_H }

/** Of half the view's angle: at 100 km/h, at most, and more in the top mode. */
const WIDER = { at100: 0.06, most: 0.09, king: 0.03 }
/** Who is further on than twice his speed explains, and this (m/s), was put there, or has just been stopped. */
const UNDRIVEN = 3
/** page pixels by which the focal length must move before it is applied */
const FOCAL_STEP = 0.3

const kmh = (v: number): number => Math.abs(v) * 3.6
const jitter = (size: number): number => (Math.random() - 0.5) * size

export class DriverCamera {
  /** s of driving since the last picture; 0 while the game is paused */
  dt = 0
  /** heading of the road under the car, rad, and its height */
  roadTh = 0
  roadY = 0
  private t = Number.NaN
  private widening = Number.NaN
  private readonly here = emptyFrame()
  private readonly ahead = emptyFrame()
  /** where the car is in this picture */
  readonly car = emptyPose()
  /** where the drive has it, where it had it in the last picture, and how it went there, per second */
  private readonly pose = emptyPose()
  private readonly last = emptyPose()
  private readonly pace = emptyPose()
  private readonly stillness = matchMedia('(prefers-reduced-motion: reduce)')

  constructor(private readonly cam: PerspectiveCamera) {
    // Yaw first, then pitch, then roll.
    cam.rotation.order = 'YXZ'
  }

  /**
   * Seats the camera.
   * @param sinceStep s since the last step of the drive
   */
  place(G: SceneObject, sinceStep = 0): void {
    const { world, p, body, shake = 0 } = G
    this.drive(G, sinceStep)
    const t = this.t + sinceStep
    const here = world.frame(p.z, this.here)
    const ahead = world.frame(p.z + 3, this.ahead)
    this.roadTh = here.th
    this.roadY = here.y

    // Height and pitch tremble at frequencies that never beat together.
    const tremble = clamp((kmh(p.v) - 40) / 60, 0, 1.2)
    const lift = tremble * 0.0045 * (Math.sin(83 * t) + 0.6 * Math.sin(131 * t + 1.7))
    const nod = tremble * 0.0008 * (Math.sin(97 * t + 0.4) + 0.5 * Math.sin(149 * t + 2.1))

    const { x, y, z, th } = this.car
    const seat = body ?? CAR_SEAT
    const { driverForward = 0, driverLeft = 0, cameraHeight = C.CAM_H } = seat
    const sag = body && !this.stillness.matches ? (G.cargoCameraOffset?.() ?? 0) : 0
    this.cam.position.set(
      x + Math.sin(th) * driverForward - Math.cos(th) * driverLeft + jitter(0.15 * shake),
      y + cameraHeight + G.bump + (G.rumble ?? 0) + lift + sag + (body ? 0 : jitter(0.12 * shake)),
      z - Math.cos(th) * driverForward - Math.sin(th) * driverLeft + jitter(0.15 * shake),
    )
    const slope = Math.atan2(ahead.y - here.y, 3) * 0.9
    const isReversed = Math.cos(p.psi) < 0
    const drift = body ? 0 : (G.drift ?? 0)
    this.cam.rotation.set((isReversed ? -slope : slope) + nod, -(th + drift), G.roll ?? 0)
  }

  /**
   * The drive moves in steps, and no display shows its pictures just as often: between two steps the car goes on as it
   * did in the last ones.
   */
  private drive(G: SceneObject, sinceStep: number): void {
    const { car, last, pace } = this
    const { t = 0 } = G
    const passed = t - this.t
    this.t = t
    this.dt = clamp(passed || 0, 0, 0.1)
    const at = G.playerPose(this.pose)
    if (passed !== 0) {
      const most = (2 * Math.abs(G.p.v) + UNDRIVEN) * this.dt
      const isOnItsWay = Math.hypot(at.x - last.x, at.z - last.z) < most
      const perSecond = isOnItsWay ? 1 / passed : 0
      pace.x = (at.x - last.x) * perSecond
      pace.y = (at.y - last.y) * perSecond
      pace.z = (at.z - last.z) * perSecond
      pace.th = wrapAngle(at.th - last.th) * perSecond
      Object.assign(last, at)
    }
    car.x = at.x + pace.x * sinceStep
    car.y = at.y + pace.y * sinceStep
    car.z = at.z + pace.z * sinceStep
    car.th = at.th + pace.th * sinceStep
  }

  /**
   * The focal length at the car's speed, in page pixels.
   * @param rest at a standstill
   * @param fullH height of the virtual picture around the horizon
   */
  focal({ p, king }: SceneObject, rest: number, fullH: number, hasKingFx: boolean): number {
    const wanted = Math.min(WIDER.most, WIDER.at100 * (kmh(p.v) / 100) ** 2) + (king && hasKingFx ? WIDER.king : 0)
    if (Number.isNaN(this.widening)) this.widening = wanted
    this.widening += (wanted - this.widening) * Math.min(1, this.dt * 1.5)
    return fullH / 2 / Math.tan(Math.atan(fullH / 2 / rest) * (1 + this.widening))
  }
}

export const isNewFocal = (a: number, b: number): boolean => Math.abs(a - b) > FOCAL_STEP
