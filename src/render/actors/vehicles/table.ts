// The kinds of vehicles that the street has, and their measures in metres.
import type { VehicleType } from '../../../sim/traffic/car'

export interface VehicleDef {
  /** length and width */
  L: number
  W: number
  /** how many a picture can hold */
  cap: number
  /** height of the headlamps' centre, and of the tail lamps' lower edge */
  head: number
  brake: number
}

export const CARDEF: Readonly<Record<VehicleType, VehicleDef>> = {
  car: { L: 4.5, W: 1.8, cap: 48, head: 0.645, brake: 0.68 },
  taxi: { L: 4.5, W: 1.8, cap: 18, head: 0.645, brake: 0.68 },
  suv: { L: 4.6, W: 1.86, cap: 32, head: 0.745, brake: 0.82 },
  hatch: { L: 4, W: 1.76, cap: 20, head: 0.625, brake: 0.7 },
  truck: { L: 6.2, W: 2.1, cap: 12, head: 0.765, brake: 0.48 },
  bus: { L: 11, W: 2.5, cap: 10, head: 0.765, brake: 1 },
  amb: { L: 5.4, W: 2.05, cap: 2, head: 0.915, brake: 0.9 },
  semi: { L: 15.5, W: 2.5, cap: 8, head: 0.865, brake: 0.95 },
}

export const vehicleTypes = Object.keys(CARDEF) as VehicleType[]

/** What is unknown is drawn as a saloon car. */
export const knownType = (type: string | undefined): VehicleType =>
  type && Object.hasOwn(CARDEF, type) ? (type as VehicleType) : 'car'
