// The trucks a player can own. A run keeps a copy of its truck, so a change here never reaches one under way.
import { vehiclePrice } from '../core/build-profile'
import type { LongBody } from '../sim/state'
import type { Vehicle } from '../taxi/garage/cars'

export type TruckId = 'freight_van' | 'freight_pickup' | 'freight_box' | 'freight_heavy'

export interface TruckTraits {
  topKph: number
  /** added to every deadline */
  deadlineSeconds: number
  /** which of a batch's lists weighs its loads */
  batch: 'van' | 'box'
  longBody: boolean
}

/** The two oldest trucks were stored without their traits: ask `vehicleSpec`. */
export interface FreightVehicle extends Vehicle, Partial<TruckTraits> {
  id: TruckId
  name: string
  product: string
  freight: true
  comfort: number
  /** kg */
  capacity: number
  /** 0.1 yuan; 0 marks the truck everyone starts with */
  priceMinor: number
  /** reputation it takes to buy it */
  unlockPoints?: number
  /** on the price of its loads, light ones excepted */
  mult: number
  /** cabin colours */
  dash: string
  trim: string
  body: LongBody
  note?: string
}

const priceMinor = (yuan: number): number => vehiclePrice(yuan) * 10
const TRUCK = { product: '货运', freight: true, comfort: 1, ev: false } as const

/** In the order of the board and the garage. */
export const vehicles: Readonly<Record<TruckId, FreightVehicle>> = {
  freight_van: {
    ...TRUCK,
    id: 'freight_van',
    name: '小型厢式货车',
    capacity: 900,
    priceMinor: 0,
    vmax: 35,
    acc: 2.8,
    energy: 0.7,
    mult: 1,
    dash: '#343d40',
    trim: '#dca64e',
    body: {
      front: 2.1,
      rear: 3.0,
      width: 1.92,
      wheelbase: 2.9,
      driverForward: 1.25,
      driverLeft: 0.45,
      cameraHeight: 1.65,
    },
  },
  freight_pickup: {
    ...TRUCK,
    id: 'freight_pickup',
    name: '轻便皮卡',
    capacity: 700,
    priceMinor: priceMinor(3300),
    vmax: 37,
    acc: 3.3,
    energy: 0.6,
    mult: 0.96,
    dash: '#2f3236',
    trim: '#d98a3a',
    topKph: 120,
    deadlineSeconds: 0,
    batch: 'van',
    longBody: false,
    note: '起步快、极速高，急件好赶；车斗小，单价略低。',
    body: {
      front: 2.3,
      rear: 3.0,
      width: 1.9,
      wheelbase: 3.1,
      driverForward: 0.55,
      driverLeft: 0.42,
      cameraHeight: 1.45,
    },
  },
  freight_box: {
    ...TRUCK,
    id: 'freight_box',
    name: '轻型箱式货车',
    capacity: 2000,
    priceMinor: priceMinor(6600),
    vmax: 34,
    acc: 2.35,
    energy: 1,
    mult: 1.06,
    dash: '#263d48',
    trim: '#66b6ba',
    body: {
      front: 2.25,
      rear: 4.2,
      width: 2.2,
      wheelbase: 3.6,
      driverForward: 1.45,
      driverLeft: 0.58,
      cameraHeight: 2.1,
    },
  },
  freight_heavy: {
    ...TRUCK,
    id: 'freight_heavy',
    name: '重型卡车',
    capacity: 5000,
    priceMinor: priceMinor(16500),
    unlockPoints: 24,
    vmax: 31,
    acc: 1.7,
    energy: 1.6,
    mult: 1.33,
    dash: '#2a2526',
    trim: '#c2483b',
    topKph: 95,
    deadlineSeconds: 40,
    batch: 'box',
    longBody: true,
    note: '车身长、起步慢、费油，单价最高；转弯和刹车都要提前。',
    body: { front: 2.4, rear: 6.1, width: 2.5, wheelbase: 5, driverForward: 1.6, driverLeft: 0.62, cameraHeight: 2.55 },
  },
}

export const isTruckId = (id: unknown): id is TruckId => typeof id === 'string' && Object.hasOwn(vehicles, id)

export function vehicleSpec(truck: { id: string } & Partial<TruckTraits>): TruckTraits {
  const box = truck.id === 'freight_box'
  return {
    topKph: truck.topKph || (box ? 105 : 110),
    deadlineSeconds: truck.deadlineSeconds ?? (box ? 20 : 0),
    batch: truck.batch ?? (truck.id === 'freight_van' ? 'van' : 'box'),
    longBody: truck.longBody ?? box,
  }
}
