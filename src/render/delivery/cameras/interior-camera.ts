// Inside a building the view is from high above, and keeps one heading in each room.
import { PerspectiveCamera } from 'three'
import type { DeliveryInterior, Zone } from '../../../delivery/drive/interior'
import type { DeliveryRide } from '../../../delivery/drive/ride'
import { Spring } from './cameras'

/** degrees; m behind the walker, above the floor, and ahead of him where it looks */
const PORTRAIT = { fov: 64, back: 4.6, up: 6.6, ahead: 1.2 }
const LANDSCAPE = { fov: 50, back: 4.2, up: 5.4, ahead: 0.6 }

export class DeliveryInteriorCamera {
  readonly camera = new PerspectiveCamera(60, 1, 0.1, 80)
  heading = 0
  private zone: Zone | null = null
  private ready = false
  private view = PORTRAIT
  private readonly fx = new Spring()
  private readonly fz = new Spring()

  resize(w: number, h: number): void {
    this.view = h > w ? PORTRAIT : LANDSCAPE
    Object.assign(this.camera, { aspect: w / h, fov: this.view.fov }).updateProjectionMatrix()
  }

  /** The next update jumps to the walker. */
  snap(): void {
    this.ready = false
  }

  update({ x, z, walkVelocity }: DeliveryRide, layout: DeliveryInterior, dt: number, reduced: boolean): void {
    const { fx, fz, view } = this
    const zone = layout.zoneAt(x, z) ?? this.zone
    if (!this.ready || zone !== this.zone || reduced) {
      fx.set(x, walkVelocity.x)
      fz.set(z, walkVelocity.z)
    } else {
      fx.follow(x, walkVelocity.x, 6, dt)
      fz.follow(z, walkVelocity.z, 6, dt)
    }
    this.ready = true
    this.zone = zone
    this.heading = layout.heading(zone)
    const lens = layout.lens(zone)
    const sin = Math.sin(this.heading)
    const cos = Math.cos(this.heading)
    const back = view.back * lens.back
    this.camera.position.set(fx.x - sin * back, view.up * lens.up, fz.x - cos * back)
    this.camera.lookAt(fx.x + sin * view.ahead, 0.4, fz.x + cos * view.ahead)
  }
}
