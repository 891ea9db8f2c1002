// The pin over the parked bike. It shows through houses, and keeps its size on the screen.
import { type PerspectiveCamera, Sprite, SpriteMaterial } from 'three'
import { distance } from '../../../delivery/district/geometry'
import type { DeliveryRide } from '../../../delivery/drive/ride'
import { painted, tex } from '../../geometry'
import type { Resources } from '../../resources'
import { deliveryBikeGlyph } from './bike-glyph'

const INK = '#292d30'
/** m from the bike at which it appears, and its width in page pixels */
const FROM = 4
const WIDTH = 38

function paintPin(g: CanvasRenderingContext2D): void {
  Object.assign(g, { fillStyle: '#efc575', strokeStyle: INK, lineWidth: 5, lineJoin: 'round' })
  g.arc(48, 46, 40, 0.8 * Math.PI, 0.2 * Math.PI)
  g.lineTo(48, 114)
  g.closePath()
  g.fill()
  g.stroke()
  g.translate(48, 46)
  deliveryBikeGlyph(g, 26, INK)
}

export class BikeMarker extends Sprite {
  private bob = 0

  constructor(resources: Resources) {
    const map = resources.keep(tex(painted(96, 120, paintPin)))
    super(resources.keep(new SpriteMaterial({ map, depthTest: false, depthWrite: false, fog: false })))
    this.center.set(0.5, 0)
    this.renderOrder = 10
    this.visible = false
  }

  /** @param height of the picture, in page pixels */
  place(
    ride: DeliveryRide,
    ground: number,
    camera: PerspectiveCamera,
    dt: number,
    reduced: boolean,
    height: number,
  ): void {
    const { bike } = ride
    this.visible = ride.mode === 'walking' && distance(ride, bike) > FROM
    if (!this.visible) return
    const pixel = (2 * distance(camera.position, bike) * Math.tan((camera.fov * Math.PI) / 360)) / (height || 800)
    const width = Math.max(0.8, WIDTH * pixel)
    this.bob = reduced ? 0 : (this.bob + 2.4 * dt) % (2 * Math.PI)
    this.scale.set(width, 1.25 * width, 1)
    this.position.set(bike.x, ground + 1.7 + Math.sin(this.bob) * 0.12 * width, bike.z)
  }
}
