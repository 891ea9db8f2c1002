// Every number that shapes the bus career, and its first line. A run never reads them: it copies what it needs at its
// start. Money in minor units of 0.1 yuan; metres, seconds and radians; clocks in game minutes since midnight.
import type { BusShift, Shift } from '../career/record'
import { appPrice, vehiclePrice } from '../core/build-profile'
import { lookUp } from '../core/plain-data'
import { type BusRoute, bend, EVERY_ROUTE, junctionTurn, meandersOf, stopsAt } from './manifest'

/** of the road that is laid from a line's manifest; a run keeps the rules of its own */
export const WORLD_GENERATION = 1

export type RunKind = 'peak' | 'offpeak'
export const RUN_KINDS = ['peak', 'offpeak'] as const satisfies readonly RunKind[]

export interface KindConfig {
  name: string
  startClock: number
  /** the time that the timetable allows */
  targetSeconds: number
  /** factor on the traffic */
  density: number
  /** by stop: about so many riders with a single ticket begin there */
  singleDemand: number[]
  /** the chance that a pass holder rides along, and by stop how likely he begins there */
  passTripProbability: number
  originWeights: number[]
}

/** Measured from the middle of the rear axle. */
export interface BusBody {
  front: number
  rear: number
  width: number
  wheelbase: number
  /** the front door, in the right flank */
  doorForward: number
  /** the driver's eye */
  driverForward: number
  driverLeft: number
  cameraHeight: number
}

const SHORT_BUS = {
  id: 'bus_short',
  name: '基础短公交',
  capacity: 20,
  priceMinor: 0,
  /** the star that some line must have before it can be bought */
  unlockStar: 1,
  bus: true,
  product: '公交',
  /** with `acc`, full throttle balances the drag at 55 km/h */
  vmax: 17.01067,
  acc: 2,
  /** yuan for a kilometre */
  energy: 2.5,
  energyMinorPerKm: 25,
  comfort: 1,
  mult: 1,
  dash: '#262b30',
  trim: '#3c947e',
  ev: false,
  body: {
    front: 6,
    rear: 1.2,
    width: 2.2,
    wheelbase: 4.2,
    doorForward: 5.1,
    driverForward: 5.2,
    driverLeft: 0.55,
    cameraHeight: 2.15,
  } as BusBody,
}
export type BusVehicle = typeof SHORT_BUS

const LARGE_BUS: BusVehicle = {
  ...SHORT_BUS,
  id: 'bus_large',
  name: '大容量公交',
  capacity: 32,
  priceMinor: vehiclePrice(2200) * 10,
  unlockStar: 2,
  vmax: 17.38231,
  acc: 1.7,
  energy: 4,
  energyMinorPerKm: 40,
  dash: '#283039',
  trim: '#e39539',
  body: {
    front: 7.5,
    rear: 2,
    width: 2.5,
    wheelbase: 5.5,
    doorForward: 6.5,
    driverForward: 6.7,
    driverLeft: 0.6,
    cameraHeight: 2.25,
  },
}

const DOORS = {
  /** below this speed, and for so long, a bus stands */
  stopSpeed: 0.25,
  stableSeconds: 0.7,
  /** the doors open within this distance of the mark and this angle; a gap to the kerb outside the band is a poor stop */
  longitudinalTolerance: 4,
  minimumGap: 0.05,
  maximumGap: 2.5,
  maximumAngle: Math.PI / 12,
  excellentLongitudinal: 2,
  excellentMinimumGap: 0.1,
  excellentMaximumGap: 1.5,
  excellentAngle: Math.PI / 18,
  openingSeconds: 0.4,
  closingSeconds: 0.4,
  /** before the first passenger moves */
  baseServiceSeconds: 1,
  /** passengers a second */
  alightRate: 1.5,
  boardRate: 1.25,
  /** everything takes so much longer after a stop that was not excellent */
  ordinaryTimeFactor: 1.25,
  /** a stop is passed when the door is so far beyond it */
  passedAfter: 16,
}
/** `seatingSeconds`: the wait until all who boarded have sat down */
export type DoorRules = typeof DOORS & { seatingSeconds?: number }

const QUALITY = {
  /** lateness counts beyond the grace, and has eaten all of the time score `lateSeconds` later */
  graceSeconds: 30,
  lateSeconds: 120,
  /** points off the smoothness score */
  brakePenalty: 2,
  turnPenalty: 2,
  scrapePenalty: 5,
  crashPenalty: 15,
  redPenalty: 10,
  recoveryPenalty: 8,
  /** m/s² at which a hard brake or turn begins and ends */
  brakeEnter: -6,
  brakeExit: -2.5,
  turnEnter: 4,
  turnExit: 1.8,
  eventHoldSeconds: 0.2,
  eventCooldownSeconds: 1.5,
  collisionBrakeSuppressionSeconds: 1.3,
}
/** `brakeMinSpeed`: m/s from which braking is judged; older runs judge it at any speed */
export type QualityRules = typeof QUALITY & { brakeMinSpeed?: number }

const FUN = {
  version: 1,
  enabled: true,
  /** the king: how long and how often he reigns, and the charge that he needs */
  durationSec: 10,
  maxUses: 3,
  maxValue: 100,
  /** a point charges this much times the load, which counts as at least `minimumLoadRatio` */
  chargeMultiplier: 2,
  minimumLoadRatio: 0.5,
  speedMultiplier: 1.1,
  /** how far ahead, how often and how many cars are asked to make way */
  searchM: 60,
  yieldIntervalSec: 0.5,
  maxTargets: 3,
  /** an approach is sampled this often, from so far before the stop */
  sampleSec: 0.05,
  windowM: 35,
  /** a smooth one goes so far forwards, gets so fast, and no further back */
  minimumForwardM: 15,
  minimumSpeed: 2,
  reverseLimitM: 1,
  /** m/s² that spoil it when they last `holdSec` */
  brakeLimit: -3,
  judgeBrake: false,
  lateralLimit: 2,
  holdSec: 0.2,
}
type LaterFunRule = 'chargeMultiplier' | 'minimumLoadRatio' | 'speedMultiplier' | 'judgeBrake'
export type FunRules = Omit<typeof FUN, LaterFunRule> & Partial<Pick<typeof FUN, LaterFunRule>>

export const AWARD_POINTS = { 'excellent-stop': 20, 'smooth-stop': 5, 'clean-leg': 5, 'clean-turn': 5, challenge: 10 }

export const CHALLENGE_KINDS = ['one-pass-stops', 'loaded-clean-leg', 'calm-on-time'] as const

const COMMUNITY_LINE: BusRoute = {
  id: '101',
  version: 3,
  name: '101 社区线',
  seed: 101260930,
  ...EVERY_ROUTE,
  length: 5900,
  stops: stopsAt({
    安居小区: 30,
    菜市场: 730,
    市二院: 1430,
    实验学校: 2130,
    商业街: 2830,
    文化广场: 3530,
    滨江公园: 4130,
    体育中心: 4730,
    客运中心: 5330,
    火车站: 5930,
  }),
  signals: [
    { z: 500, off: 11 },
    { z: 1850, off: 29, dir: 'L', name: '育才路' },
    { z: 3150, off: 43 },
    { z: 3850, off: 17, dir: 'R', name: '滨江大道' },
    { z: 5050, off: 37, dir: 'L', name: '站前路' },
  ],
  meanders: meandersOf([160, 400, 0.09], [1540, 1770, -0.08], [4260, 4590, 0.11], [5460, 5790, -0.1]),
  turns: [
    bend('101-turn-1', 990, 1180, Math.PI / 2),
    junctionTurn('101-junction-1', 1850, 'L'),
    bend('101-turn-2', 2400, 2590, -Math.PI / 2),
    junctionTurn('101-junction-2', 3850, 'R'),
    junctionTurn('101-junction-3', 5050, 'L'),
  ],
  fuel: [{ z: 3340, name: '广场路加油站' }],
}

const KINDS: Record<RunKind, KindConfig> = {
  peak: {
    name: '高峰',
    startClock: 420,
    targetSeconds: 720,
    density: 1.25,
    singleDemand: [6, 5, 5, 4, 3, 4, 3, 3, 2],
    passTripProbability: 0.5,
    originWeights: [5, 3, 2, 3, 1, 2, 2, 1, 1],
  },
  offpeak: {
    name: '平峰',
    startClock: 660,
    targetSeconds: 660,
    density: 0.85,
    singleDemand: [3, 2, 2, 2, 2, 2, 2, 2, 1],
    passTripProbability: 0.25,
    originWeights: [2, 2, 3, 1, 1, 2, 3, 1, 1],
  },
}

/** The rules of line 101; `routeConfig` lays the other lines over them. Lists of three are by star. */
export const BUS_CONFIG = {
  schemaVersion: 1,
  fun: FUN as FunRules,
  route: COMMUNITY_LINE,
  appPriceMinor: appPrice(6600) * 10,
  /** the driver's tier from which the App can be installed */
  appUnlockTier: 2,
  /** runs for which a pass is paid */
  cycleLength: 4,
  initialMembers: 12,
  fareMinor: 500,
  passPriceMinor: 2400,
  goodRunScore: 70,
  goodRunThresholds: [0, 2, 6],
  memberCaps: [30, 50, 80],
  /** at full quality: the share of single riders who reserve a pass, and of the takings that is paid on top */
  conversionRates: [0.15, 0.22, 0.3],
  serviceBonusRates: [0.2, 0.2, 0.2],
  /** passengers a second with which the timetable reckons */
  scheduleRates: { boardRate: 5, alightRate: 6 },
  kinds: KINDS,
  /** a row for each stop where people get on, a column for each where they get off */
  destinationWeights: [
    [0, 1, 2, 2, 3, 1, 2, 1, 1, 2],
    [0, 0, 2, 1, 3, 2, 2, 1, 1, 2],
    [0, 0, 0, 1, 2, 3, 2, 1, 1, 3],
    [0, 0, 0, 0, 2, 2, 2, 2, 1, 3],
    [0, 0, 0, 0, 0, 2, 2, 2, 1, 3],
    [0, 0, 0, 0, 0, 0, 2, 2, 1, 3],
    [0, 0, 0, 0, 0, 0, 0, 2, 1, 3],
    [0, 0, 0, 0, 0, 0, 0, 0, 1, 3],
    [0, 0, 0, 0, 0, 0, 0, 0, 0, 1],
  ],
  vehicles: { bus_short: SHORT_BUS, bus_large: LARGE_BUS },
  /** what a full bus loses of its drive and of its brakes */
  loadAccelerationReduction: 0.12,
  loadBrakeReduction: 0.08,
  doors: DOORS as DoorRules,
  quality: { ...QUALITY, brakeMinSpeed: 6.9 } as QualityRules,
  /** the time that it costs to be put back on the route */
  recoverySeconds: 20,
  redFineMinor: 100,
  scrapeRepairMinor: 70,
  crashRepairMinor: 280,
}
export type BusConfig = typeof BUS_CONFIG

/** Treats for a tour group; `q` is added to the run's score. */
export const storeItems = [
  { id: 'water', name: '矿泉水', minor: 60, q: 1, text: '团客喝着矿泉水在服务区歇了歇脚' },
  { id: 'snack', name: '饼干', minor: 110, q: 2, text: '团客吃着零食在服务区歇了歇脚' },
  { id: 'bread', name: '面包', minor: 170, q: 3, text: '团客吃了面包，垫垫肚子再上路' },
  { id: 'coffee', name: '咖啡', minor: 220, q: 4, text: '团客喝着咖啡，后半程精神十足' },
  { id: 'noodles', name: '方便面', minor: 330, q: 5, text: '团客吃了碗热乎乎的方便面，一路暖和' },
] as const

export const storeItem = (id: unknown): (typeof storeItems)[number] | null =>
  storeItems.find(item => item.id === id) ?? null

export const vehicle = (id: unknown): BusVehicle | null => lookUp(BUS_CONFIG.vehicles, id)

export function star(good: number): number {
  const [, second, third] = BUS_CONFIG.goodRunThresholds
  return good >= third ? 3 : good >= second ? 2 : 1
}

/** Older saves counted points, two for a good run. */
export const goodRuns = (route: { goodRuns?: number; starPoints: number }): number =>
  route.goodRuns ?? Math.ceil(route.starPoints / 2)

export const isShift = (shift: Shift | null | undefined): shift is BusShift => shift?.service === 'bus'
