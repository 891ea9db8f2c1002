// All vehicles of one kind in a picture: two draw calls, however many there are.
import type { BufferGeometry, InstancedBufferAttribute, InstancedMesh } from 'three'
import type { VehicleType } from '../../sim/traffic/car'
import { updateAttribute } from '../geometry'
import { materials } from '../look/materials'
import { changing, instances } from './attachments'
import type { InstanceBatch } from './mirror-pass'
import type { PlacedVehicle } from './placed-vehicle'
import type { VehicleDef } from './vehicles/table'
import { carGeom, shadowOrder, type VehicleGeometry } from './vehicles/vehicle'

export class VehicleBatch implements InstanceBatch {
  readonly def: VehicleDef
  readonly body: InstancedMesh
  readonly fixed: InstancedMesh
  readonly meshes: readonly InstancedMesh[]
  readonly attributes: readonly InstancedBufferAttribute[]
  /** how far each one is under a tunnel's cover, and how far its wheels have turned */
  private readonly cover: InstancedBufferAttribute
  private readonly spin: InstancedBufferAttribute
  private readonly high: VehicleGeometry
  private low: VehicleGeometry | null = null

  constructor(private readonly type: VehicleType) {
    this.high = carGeom(type)
    this.def = this.high.def
    const { cap } = this.def
    this.cover = changing(cap, 1)
    this.spin = changing(cap, 1)
    this.attach(this.high)
    const { carBody, vehicleFixed } = materials()
    this.body = instances(this.high.body, carBody, cap)
    // The shader that the first picture compiles has to know of it.
    this.body.instanceColor = changing(cap, 3)
    this.fixed = instances(this.high.fixed, vehicleFixed, cap)
    this.fixed.renderOrder = shadowOrder(type)
    const { body, fixed, cover, spin } = this
    fixed.instanceMatrix = body.instanceMatrix
    this.meshes = [body, fixed]
    this.attributes = [body.instanceMatrix, body.instanceColor!, cover, spin]
  }

  private attach({ body, fixed }: VehicleGeometry): void {
    body.setAttribute('tunnelCover', this.cover)
    fixed.setAttribute('tunnelCover', this.cover).setAttribute('wheelSpin', this.spin)
  }

  /** Of both details, as far as they are built. */
  geometries(): BufferGeometry[] {
    return [this.high, this.low].flatMap(set => (set ? [set.body, set.fixed] : []))
  }

  /** The simple meshes are built when they are asked for first. */
  showDetail(isHigh: boolean): void {
    if (!isHigh && !this.low) {
      this.low = carGeom(this.type, true)
      this.attach(this.low)
    }
    const { body, fixed } = isHigh ? this.high : this.low!
    this.body.geometry = body
    this.fixed.geometry = fixed
  }

  clear(): void {
    this.setCount(0)
  }

  private setCount(count: number): void {
    this.body.count = this.fixed.count = count
  }

  /** False when there is no room left. */
  add({ transform, color, cover, spin }: PlacedVehicle): boolean {
    const i = this.body.count
    if (i === this.def.cap) return false
    this.body.setMatrixAt(i, transform)
    this.body.setColorAt(i, color)
    this.cover.setX(i, cover)
    this.spin.setX(i, spin)
    this.setCount(i + 1)
    return true
  }

  upload(): void {
    for (const attribute of this.attributes) updateAttribute(attribute, this.body.count)
  }
}
