// The taxis a player can own. Buses and trucks have catalogues of their own.

import type { Career } from '../../career/record'
import { vehiclePrice } from '../../core/build-profile'
import { boostTop } from '../../sim/car/top-speed'
import { growOf, level, TIERS } from '../driver/tiers'
import type { PassengerKind } from '../types'

/** What the simulation needs of any vehicle. */
export interface Vehicle {
  id: string
  /** m/s², full throttle at a standstill */
  acc: number
  /** m/s, where the drive fades out in town; the drag holds the car well below it */
  vmax: number
  /** electric */
  ev: boolean
  /** yuan for a fare kilometre, where the shift keeps no fuel record */
  energy: number
  /** km/h on the motorway's main line, instead of the one that follows from `vmax` */
  highwayTopKmh?: number
  /** levels 1 to 5 of the assisted turn: how little it slows, how far it drifts; 3 when absent */
  corner?: number
  drift?: number
}

export interface TaxiCar extends Vehicle {
  name: string
  desc: string
  /** ride product it serves */
  product: string
  /** yuan; 0 marks the car everyone starts with */
  price: number
  /** fare multiplier */
  mult: number
  /** factor on lost comfort: lower is gentler */
  comfort: number
  /** further factor for passengers who mind a hard suspension */
  stiff?: number
  /** further factor by kind of passenger */
  comfortTags?: Readonly<Record<PassengerKind['id'], number>>
  /** tips for speed grow and cap this much higher */
  racer?: number
  /** factors on how often a kind of passenger comes */
  paxWeights?: Readonly<Record<PassengerKind['id'], number>>
  /** groups to airports and the lake pay more */
  groupService?: true
  /** lowest driver tier that may buy it */
  minTier?: number
  /** cabin colours; no trim, no accent */
  dash: string
  trim: string | null
  carbon?: true
  /** the roof opens */
  convertible?: true
}

export const CARS: readonly [TaxiCar, ...TaxiCar[]] = [
  {
    id: 'c1',
    name: '二手家用轿车',
    desc: '十年车龄，空调还凉。',
    product: '快车',
    price: 0,
    vmax: 30,
    acc: 3,
    comfort: 1,
    corner: 3,
    drift: 3,
    mult: 1,
    energy: 0.5,
    dash: '#1d1f23',
    trim: null,
    ev: false,
  },
  {
    id: 'c2',
    name: '新能源轿车',
    desc: '起步快、底盘稳，电费便宜。可接「优享」单，车费 ×1.35。',
    product: '优享',
    price: vehiclePrice(770),
    vmax: 36,
    acc: 4,
    comfort: 0.72,
    corner: 4,
    drift: 2,
    mult: 1.35,
    energy: 0.12,
    dash: '#262a31',
    trim: '#3a8fb7',
    ev: true,
  },
  {
    id: 'c3',
    name: '豪华行政轿车',
    desc: '真皮座椅，过坑都不晃。可接「专车」单，车费 ×1.9，小费更大方。',
    product: '专车',
    price: vehiclePrice(2530),
    vmax: 39.6,
    acc: 4.4,
    comfort: 0.5,
    corner: 2,
    drift: 1,
    mult: 1.9,
    energy: 0.6,
    dash: '#2b221b',
    trim: '#7a4a2a',
    ev: false,
  },
  {
    id: 'c4',
    name: '四门性能跑车',
    desc: '一脚油门推背，就是悬挂硬、费油。可接「跑车」单，车费 ×2.3；爱坐快车的打赏多，晕车、带娃、商务的难伺候。',
    product: '跑车',
    price: vehiclePrice(4400),
    vmax: 44.4,
    acc: 5,
    comfort: 1.3,
    stiff: 1.35,
    racer: 1.5,
    corner: 5,
    drift: 4,
    mult: 2.3,
    energy: 1,
    dash: '#141518',
    trim: '#d0342c',
    carbon: true,
    ev: false,
  },
  {
    id: 'c5',
    name: '家用舒适 SUV',
    desc: '宽敞家用座舱，车费 ×1.6。带娃、带行李的乘客更常见，也更耐颠簸。',
    product: '舒适',
    price: vehiclePrice(1760),
    vmax: 36,
    acc: 3.8,
    comfort: 0.68,
    corner: 2,
    drift: 2,
    mult: 1.6,
    energy: 0.58,
    dash: '#292824',
    trim: '#ab936e',
    ev: false,
    paxWeights: { kid: 1.7, bags: 1.7 },
    comfortTags: { kid: 0.85, bags: 0.85 },
  },
  {
    id: 'c6',
    name: '六座商务 MPV',
    desc: '六座商务座舱，车费 ×1.8。多人家庭、机场和云湖景区接送整单加价 ×1.2，与其他加价相加；特色单五星服务时，乘客打赏更大方。',
    product: '商务',
    price: vehiclePrice(3520),
    vmax: 35.5,
    acc: 3.6,
    comfort: 0.58,
    corner: 1,
    drift: 1,
    mult: 1.8,
    energy: 0.72,
    dash: '#292323',
    trim: '#ae8356',
    ev: false,
    paxWeights: { kid: 1.8, bags: 2 },
    groupService: true,
  },
  {
    id: 'c7',
    name: '旗舰纯电轿车',
    desc: '安静舒适的纯电座舱，车费 ×2.1。商务与想安静休息的乘客更常见，电耗略高于经济型电车。',
    product: '旗舰',
    price: vehiclePrice(7700),
    vmax: 40,
    acc: 4.4,
    comfort: 0.42,
    corner: 4,
    drift: 1,
    mult: 2.1,
    energy: 0.2,
    dash: '#20242b',
    trim: '#b8a98f',
    ev: true,
    paxWeights: { boss: 1.5, call: 1.6, tired: 1.4 },
  },
  {
    id: 'c8',
    name: '敞篷 GT 豪车',
    desc: '四座敞篷豪车，车费 ×2.4。白金车主解锁，晴天高速可达 200 km/h，油耗较高。停车可开关车顶。',
    product: '敞篷',
    price: vehiclePrice(11000),
    vmax: 42,
    acc: 4.8,
    highwayTopKmh: 201,
    comfort: 0.78,
    corner: 4,
    drift: 5,
    mult: 2.4,
    energy: 1.15,
    dash: '#341e25',
    trim: '#c6b9a4',
    ev: false,
    convertible: true,
    minTier: 3,
  },
]

/** An id from an old save may be unknown: then it is the first car. */
export const carById = (id: string): TaxiCar => CARS.find(car => car.id === id) ?? CARS[0]

/** km/h in town: where full throttle balances rolling and air drag on the level. */
export const topKmh = ({ acc, vmax }: Vehicle): number => Math.round(boostTop(acc, vmax, Infinity) * 3.6)

/** Whether the driver's tier may buy the car, and the tier it takes. */
export function carAccess(
  car: Pick<TaxiCar, 'minTier'>,
  career?: Partial<Career>,
): { allowed: boolean; minTier: number; tierName: string } {
  const minTier = car.minTier ?? 0
  return { allowed: level(growOf(career)).t >= minTier, minTier, tierName: TIERS[minTier].name }
}
