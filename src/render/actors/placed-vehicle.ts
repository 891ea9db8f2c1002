// How the display of the traffic and what vehicles carry talk about one vehicle.
import type { Color, Matrix4, Object3D } from 'three'
import type { VehicleType } from '../../sim/traffic/car'
import type { InstanceBatch } from './mirror-pass'
import type { VehicleDef } from './vehicles/table'

/** 1 right, -1 left, 2 both sides */
export type SignalDirection = 0 | 1 | -1 | 2

/** One record serves all vehicles, one after the other: whoever reads it keeps nothing of it. */
export interface PlacedVehicle {
  type: VehicleType
  def: VehicleDef
  color: Color
  brake: boolean
  signal: SignalDirection
  /** rad that its wheels have turned */
  spin: number
  /** how far it is under a tunnel's cover, 0 to 1 */
  cover: number
  /** from the vehicle's frame into the world */
  transform: Matrix4
}

/** What goes for all vehicles of a picture. */
export interface Conditions {
  /** s of the drive */
  t: number
  /** how far lamps are lit, 0 to 1 */
  lampN: number
  gloom: number
  /** snow lies on the road, 0 to 1 */
  snowCover: number
}

/** What vehicles carry besides their bodies. It gets each vehicle that found room. */
export interface VehicleAddition {
  readonly objects: readonly Object3D[]
  begin(conditions: Conditions): void
  add(vehicle: Readonly<PlacedVehicle>): void
  finish(): void

  /** what mirrors show of it */
  readonly mirrored: readonly InstanceBatch[]
  /** A mirror's picture begins, or is done. */
  forMirror?(isMirror: boolean): void
}
