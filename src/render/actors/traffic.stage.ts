// Every kind of vehicle around the driver, and a passenger who waits with her child. The hash is that of the street's stage.
import type { Sim } from '../../sim/sim'
import type { OncomingCar, TrafficCar, VehicleType } from '../../sim/traffic/car'
import type { TaxiOrder, TaxiPassenger } from '../../taxi/types'
import { C } from '../../world/constants'
import street from '../street.stage'
import { CARDEF } from './vehicles/table'

/**
 * `ahead` is in metres from the driver's z to the vehicle's near end, and `lane` counts lane
 * widths to the right, so negative lanes lie to the left.
 */
type Row = readonly [type: VehicleType, ahead: number, lane: number, col: number, more?: Partial<TrafficCar>]

const TRAFFIC: readonly Row[] = [
  ['suv', 11, 0, 4, { brake: true }],
  ['hatch', 13, -1, 3],
  ['car', 24, 0, 2],
  ['taxi', 30, 1, 0, { tx: 0, xv: -1 }],
  ['truck', 36, -1, 1],
  ['bus', 44, 1, 0],
  ['amb', 52, 0, 0],
  ['semi', 62, -1, 1],
]
const ONCOMING: readonly Row[] = [
  ['car', 18, -2, 1],
  ['suv', 34, -3, 0],
  ['semi', 60, -2, 2],
]
/** m to the pickup */
const PICKUP = 17

/**
 * `more` is spread last, so that a row can override the defaults: the taxi in lane 1 stands at x =
 * C.LANE but gets tx 0 and xv -1, and is drawn with its nose turned left.
 */
const record = ([type, ahead, lane, col, more]: Row, z: number) => {
  const { L: len, W: w } = CARDEF[type]
  const x = lane * C.LANE
  return { kind: 'car' as const, type, z: z + ahead, x, tx: x, v: 9, vd: 9, len, w, col, brake: false, ...more }
}

const woman: TaxiPassenger = {
  name: '李女士',
  sex: 'female',
  ageGroup: 'adult',
  look: 0,
  rating: '5.0',
  tail: '2046',
  dest: '人民公园',
  tag: { id: 'kid', label: '带孩子', mul: 1 },
  col: '#9b59b6',
  from: '',
  rides: 3,
}

/**
 * Marker, zone and navigation target share one z, fixed when this runs: for a driver at z 0 it is
 * 17, and the zone spans 3 to 25. The oncoming records carry no junction path, so they are placed
 * by their z on the road.
 */
function furnish(sim: Sim): void {
  const { p, world } = sim
  const z = p.z + PICKUP
  sim.cars = TRAFFIC.map(row => record(row, p.z))
  sim.onc = ONCOMING.map(row => record(row, p.z) as unknown as OncomingCar)
  sim.order = { stage: 'pickup', pax: woman } as TaxiOrder
  sim.marker = { kind: 'pax', z, u: C.HALF + 1.4, col: woman.col }
  sim.zone = { z0: z - 14, z1: z + 8, col: 'rgba(48,200,130,0.42)' }
  sim.navTarget = () => ({ w: world, z, zs: [], turns: [], zCap: z })
}

export default (host: HTMLElement): Promise<void> => street(host, furnish)
