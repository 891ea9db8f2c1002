// Copies of one small mesh that hang on vehicles: one draw call for all of them.
import {
  type BufferGeometry,
  type Color,
  DynamicDrawUsage,
  InstancedBufferAttribute,
  InstancedMesh,
  type Material,
  Matrix4,
} from 'three'
import { updateAttribute } from '../geometry'
import type { InstanceBatch } from './mirror-pass'

export const changing = (count: number, size: number): InstancedBufferAttribute =>
  new InstancedBufferAttribute(new Float32Array(count * size), size).setUsage(DynamicDrawUsage)

/** They are all over the road: culling them as one would never help. */
export function instances<M extends Material>(
  geometry: BufferGeometry,
  material: M,
  count: number,
): InstancedMesh<BufferGeometry, M> {
  const mesh = new InstancedMesh(geometry, material, count)
  mesh.instanceMatrix.setUsage(DynamicDrawUsage)
  // For an empty mesh the library would still change shaders.
  mesh.intersectsFrustum = () => mesh.count > 0
  mesh.matrixAutoUpdate = false
  mesh.count = 0
  return mesh
}

const place = new Matrix4()

export class Attachments<M extends Material = Material> implements InstanceBatch {
  readonly mesh: InstancedMesh<BufferGeometry, M>
  readonly meshes: readonly InstancedMesh[]
  readonly attributes: readonly InstancedBufferAttribute[]

  constructor(
    geometry: BufferGeometry,
    material: M,
    private readonly capacity: number,
    options: { renderOrder?: number; tinted?: boolean } = {},
  ) {
    this.mesh = instances(geometry, material, capacity)
    this.mesh.renderOrder = options.renderOrder ?? 0
    // The shader that the first picture compiles has to know of it.
    if (options.tinted) this.mesh.instanceColor = changing(capacity, 3)
    const { instanceMatrix, instanceColor } = this.mesh
    this.meshes = [this.mesh]
    this.attributes = instanceColor ? [instanceMatrix, instanceColor] : [instanceMatrix]
  }

  /** how many more fit */
  get room(): number {
    return this.capacity - this.mesh.count
  }

  clear(): void {
    this.mesh.count = 0
  }

  /** At a place in the frame of the vehicle, stretched along its axes. */
  hang(vehicle: Matrix4, x: number, y: number, z: number, w: number, h: number, d: number, color?: Color): void {
    const { mesh } = this
    const i = mesh.count++
    mesh.setMatrixAt(i, place.makeScale(w, h, d).setPosition(x, y, z).premultiply(vehicle))
    if (color) mesh.setColorAt(i, color)
  }

  upload(): void {
    for (const attribute of this.attributes) updateAttribute(attribute, this.mesh.count)
  }
}
