// How a run is paid, timed and judged. A run keeps a copy of the rules it began with. Money in minor units of 0.1 yuan.
import type { LinkId } from '../atlas/links'
import { COMM } from '../core/money'

const HANDLING = {
  /** m/s² sideways that make fragile cargo sway, and s of swaying that damage it */
  fragileTurn: 6,
  fragileHold: 0.8,
  /** the share of acceleration and braking that a full load takes away */
  loadAccelerationReduction: 0.23,
  loadBrakeReduction: 0.18,
}

export const rules = Object.freeze({
  version: 2 as const,
  commissionRate: COMM as number,
  /** bonuses on the fare after commission: urgent cargo on time, and lawful driving */
  onTimeRate: 0.08,
  lawRate: 0.15,
  lawMinMinor: 30,
  /** the shipper's tip, from `intactHealth` and from `reducedTipHealth` per cent of the cargo's integrity */
  tipRate: 0.1,
  reducedTipRate: 0.05,
  intactHealth: 98,
  reducedTipHealth: 90,
  ...HANDLING,
})

/** Given to no new run; older ones are still read and settled by them. */
export const legacyRules = Object.freeze({
  version: 1 as const,
  onTimeRate: 0.08,
  intactRate: 0.1,
  intactHealth: 98,
  damageRate: 0.006,
  maxDamageRate: 0.3,
  ...HANDLING,
})

/** Laid over the rules of a run on the map, whose ways are longer. */
export const mapRules = Object.freeze({ fatiguePerKm: 0.9 })

export type FreightRules = (typeof rules | typeof legacyRules) & { fatiguePerKm?: number }

export const pricing = {
  version: 4,
  netPerMinute: 224,
  /** what a whole run on generated roads is taken to last, however long the player needs */
  seconds: {
    linhai: 310,
    haijiang: 410,
    jiangyun: 395,
    yunqing: 345,
    qinglin: 225,
    linjiang: 475,
    haiwan: 270,
    wanqing: 370,
    linghu: 305,
    huwan: 360,
  } satisfies Record<LinkId, number>,
} as const

/** s of loading or unloading */
export const OPERATION = 3

/** Every run starts at 0. */
export const fatigue = {
  /** on generated roads */
  perKm: 2.25,
  /** from here on the gauges warn; from `tired` there is no bonus for lawful driving, and from `blur` the view swims */
  weary: 40,
  tired: 70,
  blur: 85,
  max: 100,
  rest: {
    /** taken away in each second of standing at a service area or a station, and the factor of a nap */
    sa: 1,
    station: 1,
    napRate: 5,
    /** after a rest of at least `freshMin` points down to 0, so many km tire at this rate */
    freshKm: 5,
    freshRate: 0.5,
    freshMin: 10,
  },
  items: [
    { id: 'water', name: '矿泉水', priceMinor: 30, relief: 15 },
    { id: 'snack', name: '零食', priceMinor: 90, relief: 25 },
    { id: 'bread', name: '面包', priceMinor: 110, relief: 30 },
    { id: 'coffee', name: '咖啡', priceMinor: 130, relief: 40 },
    { id: 'noodles', name: '方便面', priceMinor: 170, relief: 50 },
  ],
} as const

/** Far above what play produces: a lower cap must never make an old run unreadable. */
export const STORED_LIMITS = {
  fatigue: 1_000_000,
  fatiguePerKm: 100,
  amount: 1e9,
  bodyMetres: 50,
  roadMetres: 1e6,
} as const
