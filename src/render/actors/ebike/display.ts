// The delivery rider of the road events on his e-bike: three draw calls while he is there.
import { Group, Mesh, MeshLambertMaterial } from 'three'
import { clamp } from '../../../core/math'
import { once } from '../../../core/memo'
import type { Ebike } from '../../../sim/state'
import { KERB } from '../../../sim/walkers/walker'
import { C } from '../../../world/constants'
import { emptyFrame } from '../../../world/frames'
import type { World } from '../../../world/world'
import { feet } from '../../light/feet'
import { materials } from '../../look/materials'
import { figurePatch } from '../../look/shaders/figure-patch'
import { labelMaterial, riderLabelTexture } from '../people/uniform'
import { ebikeGeom } from './in-traffic'

const RIDER_COLORS = ['#ffc21a', '#1f8fff', '#bcc3c9']
/** rad by which it lies on its side, and m by which box and handlebar then hold it off the road */
const FALLEN = { roll: 1.25, up: 0.08 }

const riderColor = (index: number): string => RIDER_COLORS[Math.abs(index | 0) % RIDER_COLORS.length]

const frame = emptyFrame()
const labels = once(() => labelMaterial(riderLabelTexture(true)))

export class EbikeFigure {
  readonly group = new Group()
  private readonly shirt = figurePatch(new MeshLambertMaterial())
  private col = Number.NaN

  constructor() {
    this.group.visible = false
    this.group.rotation.order = 'YXZ'
  }

  /** Baking takes a while: it waits until a drive is made ready. */
  make(): void {
    if (this.group.children.length) return
    const { fixed, body, label } = ebikeGeom()
    this.group.add(new Mesh(fixed, materials().base), new Mesh(body, this.shirt), new Mesh(label, labels()))
  }

  /** Its shapes and the other materials are the page's. */
  destroy(): void {
    this.group.removeFromParent()
    this.shirt.dispose()
  }

  /** @param z road position of its rear end */
  place({ x, len, yaw, hit, col }: Ebike, z: number, road: Pick<World, 'frame'>): void {
    const { group } = this
    this.make()
    const f = road.frame(z + len / 2, frame)
    const up = KERB * clamp((x - C.HALF + 0.2) / 0.4, 0, 1) + (hit ? FALLEN.up : 0)
    group.position.set(f.x + f.rx * x, f.y + up, f.z + f.rz * x)
    group.rotation.set(0, -f.th - yaw, hit ? FALLEN.roll : 0)
    feet.ride(group.position, group.rotation.y)
    if (col !== this.col) this.shirt.color.set(riderColor(col))
    this.col = col
  }
}
