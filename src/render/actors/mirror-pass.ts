// A mirror sees a tenth of the traffic that the windscreen shows. For its picture the instances that it sees move to the
// front of their rows and the draw counts shrink; afterwards everything lies again as it lay before.
import { Frustum, type InstancedInterleavedBuffer, Matrix4, type PerspectiveCamera, Sphere } from 'three'
import type { Instances } from './instances'

/** Instances that are placed together. */
export interface InstanceBatch {
  /** with one and the same count, and the same rows */
  readonly meshes: readonly Instances[]
}

interface Kept {
  batch: InstanceBatch
  count: number
  /** the rows were moved around, and lie in the store as they were */
  isMoved: boolean
}

export class MirrorPass {
  private readonly kept: readonly Kept[]
  private readonly store = new Map<InstancedInterleavedBuffer, Float32Array>()
  private readonly frustum = new Frustum()
  private readonly matrix = new Matrix4()
  private readonly bounds = new Sphere()
  private readonly instance = new Sphere()

  constructor(batches: readonly InstanceBatch[]) {
    this.kept = batches.map(batch => ({ batch, count: 0, isMoved: false }))
  }

  /** From here on instances may be added, until the end. */
  begin(): void {
    for (const kept of this.kept) {
      kept.count = kept.batch.meshes[0].count
      kept.isMoved = false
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
      const { rows } = batch.meshes[0]
      copyNumbers(this.store.get(rows.buffer)!, rows.buffer.array, rows.at(0), rows.at(count))
      rows.send(count)
    }
  }

  private cullBatch(kept: Kept): void {
    const { meshes } = kept.batch
    const { count, rows } = meshes[0]
    if (!count) return
    this.bound(meshes)
    const { array } = rows.buffer
    let seen = 0
    for (let i = 0; i < count; i++) {
      if (!this.sees(array, rows.at(i))) continue
      if (i !== seen) {
        if (!kept.isMoved) this.save(rows.buffer, rows.at(0), rows.at(count))
        kept.isMoved = true
        array.copyWithin(rows.at(seen), rows.at(i), rows.at(i + 1))
      }
      seen++
    }
    if (kept.isMoved || count > kept.count) rows.send(seen)
    for (const mesh of meshes) mesh.count = seen
  }

  /** Around all meshes of an instance. */
  private bound(meshes: readonly Instances[]): void {
    this.bounds.makeEmpty()
    for (const { geometry } of meshes) {
      if (!geometry.boundingSphere) geometry.computeBoundingSphere()
      this.bounds.union(geometry.boundingSphere!)
    }
  }

  private sees(array: ArrayLike<number>, at: number): boolean {
    this.matrix.fromArray(array, at)
    return this.frustum.intersectsSphere(this.instance.copy(this.bounds).applyMatrix4(this.matrix))
  }

  private save(buffer: InstancedInterleavedBuffer, from: number, to: number): void {
    let copy = this.store.get(buffer)
    if (!copy) {
      copy = new Float32Array(buffer.array.length)
      this.store.set(buffer, copy)
    }
    copyNumbers(buffer.array, copy, from, to)
  }
}

/** To the same place. The browser's own way takes a new view of the numbers each time. */
function copyNumbers(source: ArrayLike<number>, target: { [i: number]: number }, from: number, to: number): void {
  for (let i = from; i < to; i++) target[i] = source[i]
}
