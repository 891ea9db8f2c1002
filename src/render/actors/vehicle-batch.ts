// All vehicles of one kind in a picture: two draw calls, however many there are.
import type { BufferGeometry } from 'three'
import type { VehicleType } from '../../sim/traffic/car'
import { materials } from '../look/materials'
import { Instances, type Rows } from './instances'
import type { InstanceBatch } from './mirror-pass'
import type { PlacedVehicle } from './placed-vehicle'
import type { VehicleDef } from './vehicles/table'
import { carGeom, shadowOrder, type VehicleGeometry } from './vehicles/vehicle'

/** How far a vehicle is under a tunnel's cover, and how far its wheels have turned: numbers of its row. */
const COVER = 0
const SPIN = 1
export const VEHICLE_EXTRAS = 2

export class VehicleBatch implements InstanceBatch {
  readonly def: VehicleDef
  readonly body: Instances
  readonly fixed: Instances
  readonly meshes: readonly Instances[]
  private readonly high: VehicleGeometry
  private low: VehicleGeometry | null = null

  constructor(
    private readonly type: VehicleType,
    private readonly rows: Rows,
  ) {
    this.high = carGeom(type)
    this.def = this.high.def
    this.attach(this.high)
    const { carBody, vehicleFixed } = materials()
    this.body = new Instances(this.high.body, carBody, rows, true)
    this.fixed = new Instances(this.high.fixed, vehicleFixed, rows)
    this.fixed.renderOrder = shadowOrder(type)
    this.meshes = [this.body, this.fixed]
  }

  private attach({ body, fixed }: VehicleGeometry): void {
    const cover = this.rows.extra(COVER)
    body.setAttribute('tunnelCover', cover as never)
    fixed.setAttribute('tunnelCover', cover as never).setAttribute('wheelSpin', this.rows.extra(SPIN) as never)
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
    this.rows.setExtra(i, COVER, cover)
    this.rows.setExtra(i, SPIN, spin)
    this.setCount(i + 1)
    return true
  }

  upload(): void {
    this.rows.send(this.body.count)
  }
}
