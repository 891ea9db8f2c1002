// Inside a building the view is from high above, and keeps one heading in each room.
import { PerspectiveCamera } from 'three'
import { clamp } from '../../../core/math'
import type { Point } from '../../../delivery/district/geometry'
import type { DeliveryInterior, Zone } from '../../../delivery/drive/interior'
import type { DeliveryRide } from '../../../delivery/drive/ride'
import { eased, Spring } from './cameras'

/** How a room is seen, in m. */
interface View {
  /** behind the walker, above the floor, and ahead of him where it looks */
  back: number
  up: number
  ahead: number
  /** share of its height by which the picture stands lower, for what is over his next door */
  lower: number
  /** how far into the hall it follows him: from there on it would look over the far wall */
  deepest: number
  /** with a phone beside him, up to where it moves towards his goal: on the phone's side, and on the other */
  towards: readonly [number, number]
}

type Views = Record<Zone, View> & { fov: number }

/** Upright the hall reaches from the buttons above it to those below. */
const PORTRAIT: Views = {
  fov: 64,
  lobby: { back: 2.9, up: 5.8, ahead: 1.7, lower: -0.08, deepest: 1.6, towards: [0.2, 1] },
  corridor: { back: 4.6, up: 6.6, ahead: 1.2, lower: 0, deepest: Infinity, towards: [0.9, 0.9] },
}
const LANDSCAPE: Views = {
  fov: 50,
  lobby: { back: 4.2, up: 5.4, ahead: 0.6, lower: 0.08, deepest: 3.6, towards: [0.9, 0.9] },
  corridor: { back: 4.2, up: 5.4, ahead: 0.6, lower: 0.08, deepest: Infinity, towards: [0.9, 0.9] },
}
/** the share by which it stands further away when a phone lies beside him */
const CROWDED = 0.3

export class DeliveryInteriorCamera {
  readonly camera = new PerspectiveCamera(60, 1, 0.1, 80)
  heading = 0
  /** px from the middle of the picture to where he is kept */
  aside = 0
  private zone: Zone | null = null
  private ready = false
  private views = PORTRAIT
  private readonly size = { w: 1, h: 1 }
  private readonly fx = new Spring()
  private readonly fz = new Spring()
  /** px, as `aside`; and m to the right */
  private shift = 0
  private towards = 0

  resize(w: number, h: number): void {
    this.views = h > w ? PORTRAIT : LANDSCAPE
    this.camera.fov = this.views.fov
    Object.assign(this.size, { w, h })
  }

  /** The next update jumps to the walker. */
  snap(): void {
    this.ready = false
  }

  /** @param goal where he is led */
  update(
    { x, z, walkVelocity }: DeliveryRide,
    layout: DeliveryInterior,
    dt: number,
    reduced: boolean,
    goal: Point = { x, z },
  ): void {
    const { camera, fx, fz, size, views } = this
    const zone = layout.zoneAt(x, z) ?? this.zone
    const snap = !this.ready || zone !== this.zone || reduced
    const seconds = snap ? Number.POSITIVE_INFINITY : dt
    if (snap) {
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
    const view = views[zone ?? 'lobby']
    const sin = Math.sin(this.heading)
    const cos = Math.cos(this.heading)

    this.shift = eased(this.shift, this.aside, 6, seconds)
    const crowded = Math.min(1, (4 * Math.abs(this.shift)) / size.w)
    const toTheRight = (goal.z - z) * sin - (goal.x - x) * cos
    const most = view.towards[toTheRight * this.shift > 0 ? 1 : 0]
    const towards = clamp(toTheRight / 2, -most, most)
    this.towards = eased(this.towards, crowded * towards, 3, seconds)
    const away = 1 + CROWDED * crowded
    const back = view.back * lens.back * away
    const [midX, midZ] = [fx.x - cos * this.towards, Math.min(fz.x + sin * this.towards, view.deepest)]
    camera.position.set(midX - sin * back, view.up * lens.up * away, midZ - cos * back)
    camera.lookAt(midX + sin * view.ahead, 0.4, midZ + cos * view.ahead)
    camera.setViewOffset(size.w, size.h, -this.shift, -view.lower * size.h, size.w, size.h)
  }
}
