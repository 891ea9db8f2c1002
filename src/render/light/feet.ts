// Who moves isn't in the ground plan. The street's shader darkens the ground at the feet of the nearest instead, and draws a
// stroke away from the sun.
import { Vector3, type Vector3Like, Vector4 } from 'three'
import { lighting } from '../look/uniforms'
import { NearestFew } from './nearest'

/** m from the middle of an e-bike to where its wheels stand */
const AXLE = 0.5

const nearest = new NearestFew(lighting.walkerFeet.value, 40, 5)
const eye = new Vector3()
const spot = new Vector3()
const foot = new Vector4()
let isOpen = false

export const feet = {
  /** Before anybody is placed in a picture that is taken from there. */
  begin(from: Vector3Like): void {
    eye.copy(from)
    nearest.begin()
    isOpen = true
  },

  /** A mirror's picture keeps those of the windscreen's. */
  stand(place: Vector3): void {
    if (isOpen) nearest.offer(foot.set(place.x, place.y, place.z, place.distanceTo(eye)))
  },

  /** On two wheels. @param yaw rad, 0 and half a turn along z */
  ride({ x, y, z }: Vector3Like, yaw: number): void {
    for (let end = -AXLE; end <= AXLE; end += 2 * AXLE) {
      feet.stand(spot.set(x + end * Math.sin(yaw), y, z + end * Math.cos(yaw)))
    }
  },

  end(): void {
    nearest.end()
    isOpen = false
  },
}
