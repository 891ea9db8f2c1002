// How far the wheels of each vehicle have turned. The records of the drive know nothing of it.
import type { VehicleType } from '../../sim/traffic/car'
import { wheelRadius } from './vehicles/vehicle'

/** rad/s: wheels that turn faster seem to stand still, or to turn back, in a few pictures a second */
const FASTEST = 6

interface Rolling {
  z?: number
  x?: number
  u?: number
}

/** The same for a car that has no record: by the time alone. */
export const timedSpin = (type: VehicleType, speed: number, time: number, phase: number): number =>
  (Math.min(FASTEST, Math.abs(speed) / wheelRadius(type)) * time + phase) % (2 * Math.PI)

export class WheelAngles {
  private readonly known = new WeakMap<object, { angle: number; t: number }>()

  /**
   * @param speed m/s
   * @param now s of the drive; wheels rest over a pause and where time goes back
   */
  roll(vehicle: Rolling, type: VehicleType, speed: number, now: number): number {
    const wheels = this.known.get(vehicle)
    if (!wheels) {
      const { z = 0, x = 0, u = 0 } = vehicle
      const angle = Math.abs(1.7 * z + 3.1 * x + u) % (2 * Math.PI)
      this.known.set(vehicle, { angle, t: now })
      return angle
    }
    const dt = now - wheels.t
    const rate = Math.sign(speed) * Math.min(FASTEST, Math.abs(speed) / wheelRadius(type))
    if (dt > 0 && dt < 1) wheels.angle += rate * dt
    wheels.t = now
    return wheels.angle
  }
}
