// A mirror sees a tenth of the traffic that the windscreen shows. For its picture the instances that it sees move to the
// front of their buffers and the draw counts shrink; afterwards everything lies again as it lay before.
import {
  Frustum,
  type InstancedBufferAttribute,
  type InstancedMesh,
  Matrix4,
  type PerspectiveCamera,
  Sphere,
} from 'three'
import { updateAttribute } from '../geometry'

/** Instances that are placed together. */
export interface InstanceBatch {
  /** with one and the same count */
  readonly meshes: readonly InstancedMesh[]
  /** what each instance has of its own: its transform first */
  readonly attributes: readonly InstancedBufferAttribute[]
}

interface Kept {
  batch: InstanceBatch
  count: number
  /** the attributes were moved around, and lie in the store as they were */
  isMoved: boolean
}

export class MirrorPass {
  private kept: Kept[] = []
  private readonly store = new Map<InstancedBufferAttribute, Float32Array>()
  private readonly frustum = new Frustum()
  private readonly matrix = new Matrix4()
  private readonly bounds = new Sphere()
  private readonly instance = new Sphere()

  /** From here on instances may be added, until the end. */
  begin(batches: readonly InstanceBatch[]): void {
    this.kept = batches.map(batch => ({ batch, count: batch.meshes[0]!.count, isMoved: false }))
  }

  /** Sends what was added to the graphics card. */
  uploadAdded(): void {
    for (const { batch, count } of this.kept) {
      const now = batch.meshes[0]!.count
      if (now > count) for (const attribute of batch.attributes) updateAttribute(attribute, now)
    }
  }

  cull(camera: PerspectiveCamera): void {
    camera.updateMatrixWorld()
    this.frustum.setFromProjectionMatrix(
      this.matrix.multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse),
    )
    for (const kept of this.kept) this.cullBatch(kept)
  }

  end(): void {
    for (const { batch, count, isMoved } of this.kept) {
      for (const mesh of batch.meshes) mesh.count = count
      if (!isMoved) continue
      for (const attribute of batch.attributes) {
        const length = count * attribute.itemSize
        attribute.array.set(this.store.get(attribute)!.subarray(0, length))
        updateAttribute(attribute, count)
      }
    }
    this.kept = []
  }

  private cullBatch(kept: Kept): void {
    const { meshes, attributes } = kept.batch
    const { count } = meshes[0]!
    if (!count) return
    this.bound(meshes)
    let seen = 0
    for (let i = 0; i < count; i++) {
      if (!this.sees(attributes[0]!, i)) continue
      if (i !== seen) {
        if (!kept.isMoved) this.save(attributes, count)
        kept.isMoved = true
        for (const { array, itemSize } of attributes)
          array.copyWithin(seen * itemSize, i * itemSize, (i + 1) * itemSize)
      }
      seen++
    }
    if (kept.isMoved) for (const attribute of attributes) updateAttribute(attribute, seen)
    for (const mesh of meshes) mesh.count = seen
  }

  /** Around all meshes of an instance. */
  private bound(meshes: readonly InstancedMesh[]): void {
    this.bounds.makeEmpty()
    for (const { geometry } of meshes) {
      if (!geometry.boundingSphere) geometry.computeBoundingSphere()
      this.bounds.union(geometry.boundingSphere!)
    }
  }

  private sees(transforms: InstancedBufferAttribute, i: number): boolean {
    this.matrix.fromArray(transforms.array, 16 * i)
    return this.frustum.intersectsSphere(this.instance.copy(this.bounds).applyMatrix4(this.matrix))
  }

  private save(attributes: readonly InstancedBufferAttribute[], count: number): void {
    for (const attribute of attributes) {
      let copy = this.store.get(attribute)
      if (!copy) {
        copy = new Float32Array(attribute.array.length)
        this.store.set(attribute, copy)
      }
      copy.set((attribute.array as Float32Array).subarray(0, count * attribute.itemSize))
    }
  }
}
