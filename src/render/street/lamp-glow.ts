// The points of light that the lamps of a stretch are at night. By day they are clear, and cost no draw call.
import { BufferAttribute, BufferGeometry, type Frustum, Points, type PointsMaterial } from 'three'
import { materials } from '../look/materials'

export class LampGlow extends Points<BufferGeometry, PointsMaterial> {
  /** @param places x, y, z of each */
  constructor(places: readonly number[]) {
    const geometry = new BufferGeometry()
    geometry.setAttribute('position', new BufferAttribute(new Float32Array(places), 3))
    super(geometry, materials().pts)
  }

  override intersectsFrustum(frustum: Frustum): boolean {
    return this.material.opacity > 0 && super.intersectsFrustum(frustum)
  }
}
