// The people of the district, as far as they are near the camera.
import { MeshLambertMaterial, type Object3D } from 'three'
import { norm, type Point } from '../../../delivery/district/geometry'
import type { ViewMap } from '../../../delivery/district/ground'
import type { SidewalkWalker } from '../../../delivery/drive/street/walker'
import type { DeliveryWalkers } from '../../../delivery/drive/street/walkers'
import { deliveryPersonRig, streetWalkerGeometry } from '../../actors/people/street-walker'
import {
  createWalkerInstances,
  type DrawnWalker,
  MAX,
  type WalkerInstances,
} from '../../actors/people/walker-instances'
import { figurePatch } from '../../look/shaders/figure-patch'
import { Nearest } from './nearest'

/** m */
const REACH = 80

export class WalkersView {
  private readonly material = figurePatch(new MeshLambertMaterial({ vertexColors: true }))
  private readonly instances: WalkerInstances
  /**
   * Holds as many as the pool below, so an index under its `count` has a record there.
   */
  private readonly nearest = new Nearest<SidewalkWalker>(MAX)
  /**
   * Records are reused from frame to frame, which spares the garbage of new ones. `update`
   * therefore writes each field that it uses, or a walker would inherit that of another.
   */
  private readonly pool = Array.from({ length: MAX }, () => ({}) as DrawnWalker)
  private readonly drawn: DrawnWalker[] = []

  constructor(
    scene: Object3D,
    private readonly walkers: Pick<DeliveryWalkers, 'list'>,
    private readonly map: ViewMap,
  ) {
    this.instances = createWalkerInstances(scene, this.material, { streetWalkerGeometry, deliveryPersonRig })
  }

  /**
   * Picks first and fills in afterwards, so the height of the ground is looked up only for those
   * who are drawn. If more than `MAX` are within reach, the farthest drop out.
   */
  update(eye: Point): void {
    const { nearest, drawn } = this
    nearest.clear()
    for (const walker of this.walkers.list) {
      const away = norm(walker.px - eye.x, walker.pz - eye.z)
      if (away < REACH) nearest.offer(walker, away)
    }
    // Shortening the list drops those of the last frame; if it grows, the loop below fills the
    // gaps before `draw` sees them.
    drawn.length = nearest.count
    for (let i = 0; i < nearest.count; i++) {
      const { px, pz, yaw, gait, amp, look } = nearest.things[i]
      const one = this.pool[i]
      one.wx = px
      one.wy = this.map.height(px, pz)
      one.wz = pz
      one.yaw = yaw
      one.gait = gait
      one.amp = amp
      one.d2 = nearest.distances[i]
      one.look = look
      drawn[i] = one
    }
    this.instances.draw(drawn)
  }

  destroy(): void {
    this.instances.destroy()
    // The material was made here, not by the instances, so it is freed here, after them.
    this.material.dispose()
  }
}
