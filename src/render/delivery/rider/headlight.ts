// The bike's headlight, and the patch that it throws on the road.
import { type BufferGeometry, Mesh, type MeshBasicMaterial, type Object3D, SpotLight } from 'three'
import type { Pose } from '../../../delivery/district/geometry'
import { panelGeometry } from '../../actors/ebike/shape-kit'
import { headlightPoolMaterial } from '../../look/shaders/vehicle-patch'
import type { Resources } from '../../resources'

/** m: where the patch begins, its length and width, and its height above the ground */
const POOL = { from: 1, length: 10, width: 3.4, above: 0.05 }

export class Headlight {
  /** It is no part of the bike, and never hidden: with one light less every shader would be another. */
  private readonly light = new SpotLight('#ffe8bd', 0, 13, 0.52, 0.8, 2)
  private readonly pool: Mesh<BufferGeometry, MeshBasicMaterial>

  constructor(scene: Object3D, resources: Resources) {
    const { from, length, width } = POOL
    const patch = panelGeometry(width, length)
      .rotateX(-Math.PI / 2)
      .rotateY(Math.PI)
      .translate(0, 0, from + length / 2)
    this.pool = new Mesh(resources.keep(patch), resources.keep(headlightPoolMaterial()))
    scene.add(this.light, this.light.target, this.pool)
  }

  /** @param front it turns with the handlebar */
  update(strength: number, front: Object3D, { x, z, yaw }: Pose, ground: number): void {
    const { light, pool } = this
    light.intensity = 24 * strength
    pool.visible = strength > 0
    if (!pool.visible) return
    front.localToWorld(light.position.set(0, 1.07, 0.18))
    front.localToWorld(light.target.position.set(0, 0.01, 7.5))
    pool.material.opacity = 0.32 * strength
    pool.position.set(x, ground + POOL.above, z)
    pool.rotation.y = yaw
  }
}
