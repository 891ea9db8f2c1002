// Copies of one small mesh that hang on vehicles: one draw call for all of them.
import { type BufferGeometry, type Color, type Material, Matrix4 } from 'three'
import { Instances, shareRows } from './instances'
import type { InstanceBatch } from './mirror-pass'

const place = new Matrix4()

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

  /** At a place in the frame of the vehicle, stretched along its axes. */
  hang(vehicle: Matrix4, x: number, y: number, z: number, w: number, h: number, d: number, color?: Color): void {
    const { mesh } = this
    const i = mesh.count++
    mesh.setMatrixAt(i, place.makeScale(w, h, d).setPosition(x, y, z).premultiply(vehicle))
    if (color) mesh.setColorAt(i, color)
  }

  upload(): void {
    this.mesh.rows.send(this.mesh.count)
  }
}
