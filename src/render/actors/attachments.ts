// Copies of one small mesh that hang on vehicles: one draw call for all of them.
import { type BufferGeometry, type Color, type Material, Matrix4 } from 'three'
import { Instances, shareRows } from './instances'
import type { InstanceBatch } from './mirror-pass'

const AS_IT_IS = new Matrix4()
const inWorld = new Matrix4()

/** For `hang`: at a place in the frame of a vehicle, stretched along its axes. */
export const spot = (x: number, y: number, z: number, w = 1, h = 1, d = 1): Matrix4 =>
  new Matrix4().makeScale(w, h, d).setPosition(x, y, z)

export class Attachments<M extends Material = Material> implements InstanceBatch {
  readonly mesh: Instances<M>
  readonly meshes: readonly Instances[]

  constructor(
    geometry: BufferGeometry,
    material: M,
    private readonly capacity: number,
    options: { renderOrder?: number; tinted?: boolean } = {},
  ) {
    this.mesh = new Instances(geometry, material, shareRows([capacity])[0], options.tinted)
    this.mesh.renderOrder = options.renderOrder ?? 0
    this.meshes = [this.mesh]
  }

  /** how many more fit */
  get room(): number {
    return this.capacity - this.mesh.count
  }

  clear(): void {
    this.mesh.count = 0
  }

  hang(vehicle: Matrix4, place = AS_IT_IS, color?: Color): void {
    const { mesh } = this
    const i = mesh.count++
    mesh.setMatrixAt(i, inWorld.multiplyMatrices(vehicle, place))
    if (color) mesh.setColorAt(i, color)
  }

  upload(): void {
    this.mesh.rows.send(this.mesh.count)
  }
}
