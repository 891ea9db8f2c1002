// The numbers of the rider's career. Money in units of 0.1 yuan (`…Minor`), times in real seconds of the shift, metres
// and m/s, unless a comment says otherwise. A rate is added to 1: 0.1 means 10 % more.
import { appPrice } from '../core/build-profile'
import { frozen } from '../core/frozen'
import type { VerdictProfile } from '../sim/accident/evidence'
import type { AddressKind } from './district/records'

type Range = readonly [from: number, to: number]

/** One shift is one meal period. */
export interface MealPeriod {
  id: string
  name: string
  /** game minutes after midnight, as is `surge`; the end no longer belongs to it */
  from: number
  to: number
  surge: Range
  /** on the phone before the shift starts */
  note: string
  /** s between two offers */
  every: Range
  /** the merchants that are asked for more often */
  menu: readonly string[]
  /** how much each kind of address weighs when one is drawn */
  mix: Readonly<Record<AddressKind, number>>
  /** share of the orders at towers and walk-ups that are carried upstairs */
  up: number
  /** added to the chance of a tip */
  tip: number
  /** factor on `TRAFFIC` */
  traffic: number
}

const periods: readonly MealPeriod[] = [
  {
    id: 'lunch',
    name: '午高峰',
    from: 660,
    to: 810,
    surge: [720, 760],
    note: '写字楼的单多，出单最快，12:00 起爆单',
    every: [3.5, 7],
    menu: ['rice', 'bento', 'noodle', 'curry', 'salad', 'sushi', 'burger', 'coffee'],
    mix: { office: 4, tower: 1, walkup: 1, backrow: 0.7 },
    up: 0.5,
    tip: 0,
    traffic: 1,
  },
  {
    id: 'dinner',
    name: '晚高峰',
    from: 1020,
    to: 1170,
    surge: [1080, 1120],
    note: '小区的单多，上楼单多，18:00 起爆单',
    every: [4, 8],
    menu: ['dumpling', 'duck', 'mala', 'pizza', 'rice', 'noodle', 'curry', 'sushi'],
    mix: { office: 0.6, tower: 1.6, walkup: 1.6, backrow: 1 },
    up: 0.65,
    tip: 0,
    traffic: 1.2,
  },
  {
    id: 'night',
    name: '夜宵',
    from: 1260,
    to: 1410,
    surge: [1320, 1360],
    note: '烧烤奶茶的单多，打赏多，22:00 起爆单',
    every: [5, 9],
    menu: ['barbecue', 'mala', 'wonton', 'duck', 'tea', 'dessert', 'burger', 'fruit'],
    mix: { office: 0.5, tower: 1.3, walkup: 1.3, backrow: 1.6 },
    up: 0.5,
    tip: 0.15,
    traffic: 0.55,
  },
]

export interface Gear {
  id: string
  name: string
  effect: string
  priceMinor: number
  /** of use only while vehicles need fuel and charge */
  energy?: true
}

const gear: readonly Gear[] = [
  { id: 'bigBox', name: '大号保温箱', effect: '多背 1 单', priceMinor: 24200 },
  { id: 'liner', name: '保温内胆', effect: '只有重撞才洒餐', priceMinor: 13200 },
  { id: 'heatBag', name: '保温加热袋', effect: '超时 5 分钟以内顾客不扣星', priceMinor: 16500 },
  { id: 'raincoat', name: '雨衣', effect: '雨天顾客照样给 5 星', priceMinor: 6600 },
  { id: 'earbuds', name: '蓝牙耳机', effect: '顺路单横幅停留 14 秒', priceMinor: 4400 },
  { id: 'kneePads', name: '爬楼护膝', effect: '爬楼梯快三成', priceMinor: 5500 },
  { id: 'battery', name: '长续航电池', effect: '满电能骑 24 公里', priceMinor: 19800, energy: true },
  { id: 'spare', name: '备用电池', effect: '每班能在路上自己换一次电', priceMinor: 9900, energy: true },
]

export type LookKind = 'paint' | 'sticker' | 'bell'
/** `value` is a colour, or the name of a horn's sound. */
type LookRow = readonly [style: string, name: string, value: string, priceMinor: number]

/** The first row of a kind is free, and worn until another is chosen. */
const looks: Readonly<Record<LookKind, readonly LookRow[]>> = {
  paint: [
    ['teal', '原厂青', '#406b70', 0],
    ['coral', '珊瑚红', '#c4553f', 3300],
    ['sky', '天空蓝', '#3f78b8', 3300],
    ['mint', '薄荷绿', '#4f9a76', 3300],
    ['lemon', '柠檬黄', '#d7b43a', 3300],
    ['obsidian', '曜石黑', '#2b2f35', 3300],
    ['sakura', '樱花粉', '#d68aa1', 3300],
  ],
  sticker: [
    ['none', '不贴', '', 0],
    ['bolt', '闪电', '#ffd34a', 2200],
    ['heart', '爱心', '#ff6b7d', 2200],
    ['star', '星星', '#ffe27a', 2200],
    ['dots', '波点', '#9fe0ff', 2200],
  ],
  bell: [
    ['classic', '原装喇叭', 'bike-bell', 0],
    ['dingdong', '双音嘀嘟', 'bike-bell-dingdong', 1100],
    ['chime', '高音嘀嘀', 'bike-bell-chime', 1100],
    ['retro', '汽车叭叭', 'bike-bell-retro', 1100],
  ],
}

const stickerPerks: Readonly<Record<string, string>> = {
  bolt: '下车小跑快 10%',
  heart: '打赏几率 +5%',
  star: '新单来得快 10%',
  dots: '雨天补贴 +3%',
}

/** Left at the door, or handed over after knocking. */
export type Handoff = 'door' | 'knock'
export type CustomerNote = readonly [wish: Handoff, text: string]

/** Orders store the index. */
const notes: readonly CustomerNote[] = [
  ['door', '放门口就行，不用敲门'],
  ['door', '宝宝在睡觉，别敲门，放门口'],
  ['knock', '请敲门，当面给我'],
  ['knock', '家里有狗，敲门后稍等一下'],
]

const ranks: readonly (readonly [id: string, name: string, deliveries: number, onTimeRate: number])[] = [
  ['normal', '普通', 0, 0],
  ['bronze', '青铜', 10, 0.7],
  ['silver', '白银', 30, 0.75],
  ['gold', '黄金', 60, 0.8],
  ['diamond', '钻石', 100, 0.85],
  ['king', '王者', 160, 0.9],
]

const verdict: VerdictProfile & { claimCapMinor: number } = {
  speed: 3,
  settle: 1,
  wait: 1,
  full: 3,
  main: 1.5,
  lowVisKmh: 30,
  window: 60,
  fraudHits: 3,
  sameCar: 10,
  bell: 3,
  claimCapMinor: 1000,
  lines: [4, 4, 5, 5, 6, 7],
  stoppedKmh: 3.6,
  carFast: 40,
  rainCar: 30,
  riderFast: 25,
  rainRider: 20,
  carSlow: 20,
  steady: 3,
  cutin: [1.5, 3],
  sameHeading: 0.64,
}

export const deliveryConfig = frozen({
  schema: 5,
  appPriceMinor: appPrice(550) * 10,
  /** game seconds in a real second */
  clockRate: 10,

  // Pay
  payPerMinuteMinor: 290,
  /** the average of every estimate */
  rideSpeed: 5.5,
  onTimeRate: 0.2,
  /** early: with this share of the promised time left */
  earlyShare: 0.3,
  earlyRate: 0.1,
  /** deliveries on time in a row, and what each earns from then on; the highest first */
  combo: [
    [9, 90],
    [6, 60],
    [3, 30],
  ],

  // What a hand-over is reckoned to take
  service: { door: 14, locker: 10, desk: 16, up: 35 },
  stairsPerFloor: 4,
  stairsBase: 23,
  insideWalk: { toLift: 2.4, callLift: 1.2, toDoor: 4, back: 4, toPorch: 4, toBike: 3 },

  // Upstairs
  upShare: 0.5,
  liftBroken: 0.12,
  noteShare: 0.5,
  notes,
  liftSeconds: 2.2,
  climbPerFloor: 0.6,
  knockSeconds: 2.2,
  dropSeconds: 1.4,
  fadeOut: 0.25,
  fadeIn: 0.35,

  // The promised time, and the kitchen
  promiseRate: 1.6,
  promiseExtra: 30,
  prep: [8, 30],
  slowShare: 0.2,
  slowPrep: [45, 85],
  reportAfter: 10,

  tipShare: 0.35,
  tipMinor: [20, 60],

  // Offers
  pool: 3,
  offerLife: 40,
  /** between the two doors, east and south added up */
  offerDistance: [150, 700],
  capacity: 2,
  bigBoxCapacity: 3,
  /** more time for each order already in hand */
  stackExtra: 60,
  /** on the way: the shop this near to the rider, and the address this near to one in hand */
  alongShop: 150,
  alongDrop: 200,
  bannerSeconds: 8,
  bannerGap: 15,

  // What may happen to an order; `…After` counts from the pickup
  gateShare: 0.2,
  gateSeconds: 20,
  callShare: 0.1,
  callAfter: 25,
  callSeconds: 8,
  waterShare: 0.1,
  waterAfter: 3,
  waterSeconds: 12,
  waterTipMinor: 40,
  waterShops: ['tea', 'fruit', 'coffee', 'bakery'] as readonly string[],

  // Errands on foot
  arriveRadius: 7,
  /** a hand-over from the saddle, where there is no room to get off */
  handleSeconds: 1.6,
  errandHand: 0.8,
  errandWalk: 1.4,
  errandStuck: 3,
  errandNear: 0.35,
  runSpeed: 4.5,

  energyPerKmMinor: 3,
  /** how many are kept */
  receipts: 20,

  // Repairs: from these speeds against a vehicle, and against what stands
  repairSpeed: 3.5,
  repairStaticSpeed: 5.5,
  /** at that speed, for each m/s more, and at most */
  repairMinor: [100, 40, 400],
  repairVehicle: 1.5,

  // The surge: more pay, and factors on the wait for an offer and on the chance of an urgent one
  surgeMinor: 30,
  surgeEvery: 0.5,
  surgeUrgent: 2,
  /** game minutes */
  surgeWarn: 10,

  // Types of order
  urgentShare: 0.15,
  urgentLunch: 0.2,
  urgentLimit: 0.7,
  urgentPay: 0.4,
  soupShops: ['noodle', 'mala', 'wonton', 'dumpling'] as readonly string[],
  soupShare: 0.6,
  soupPay: 0.1,
  farShare: 0.1,
  farDistance: [480, 700],
  farPay: 0.2,
  /**
   * Soup starts with 100 points. Beyond `brake` and `turn` m/s² it loses their rates for each m/s² and second; `curb`
   * at a kerb, `hit` for each m/s of an impact; all of it times `liner` in a lined box.
   */
  steady: { brake: 4.5, brakeRate: 9, turn: 7, turnRate: 4, curb: 12, hit: 8, liner: 0.5 },

  /** The mean of the last `window` stars. Below `full` urgent offers are rarer; below `low` there are none. */
  serviceScore: {
    start: 4.8,
    window: 20,
    full: 4.8,
    low: 4.6,
    lowLife: 28,
    freeTransfers: 1,
    cancelStars: 3,
    wasteStars: 1,
    ruleStars: 3,
  },

  // The rules of the road
  fineMinor: 200,
  medicalMinor: 220,
  medicalSpeed: 3,
  /** s that a light has been red, s against the traffic, m around the next door in which that is let pass */
  ruleGrace: { red: 1.5, wrong: 6, nearDoor: 40 },
  jaywalk: { speed: 20 / 3.6, every: [60, 100], ahead: [24, 34], wait: 0.8 },
  bellReach: 12,
  verdict,

  periods,
  menuWeight: 2.5,
  /** game minutes */
  periodWarn: 10,
  /** between two offers outside any period */
  idleEvery: [9, 15],
  peakRate: 0.1,
  /** the period's 4th, 7th and 10th delivery, and their prizes */
  rush: [
    [4, 150],
    [7, 300],
    [10, 500],
  ],
  rainShare: 0.25,
  rainRate: 0.15,
  ranks,
  diamondRate: 0.08,

  batteryMeters: 14000,
  swapMinor: 40,
  swapSeconds: 4,
  flatSpeed: 12 / 3.6,

  // Gear, and what it changes
  gear,
  spillSpeed: 3,
  linerSpillSpeed: 5,
  longBatteryMeters: 24000,
  /** game minutes */
  warmLateMinutes: 5,
  earbudsBannerSeconds: 14,
  kneeClimbRate: 0.7,

  // Looks, and what the stickers change
  looks,
  stickerPerks,
  boltRun: 1.1,
  heartTipShare: 0.4,
  starEvery: 0.9,
  dotsRainRate: 0.18,

  wheelbase: 1.12,
} as const)

/** How many are around the rider at noon; a period's `traffic` multiplies them. */
export const TRAFFIC = frozen({ cars: 26, bikes: 10, walkers: 32 })
