// The driver's growth and what it unlocks. Growth only rises; every perk hangs on the tier, none on the sub-level.
import type { Career } from '../../career/record'

export interface Tier {
  id: string
  name: string
  short: string
  /** outer ring of the owner's medal */
  col: string
  /** highway orders per shift */
  hw: number
  /** commission rate of the platform */
  comm: number
  /** offers start closer */
  near: boolean
  /** how much longer the top mode lasts, as a fraction */
  king: number
  /** guaranteed big orders per shift */
  big: number
  /** share of city orders that are VIP orders */
  vip?: number
}

export const TIERS: readonly Tier[] = [
  { id: 'cu', name: '铜牌车主', short: '铜牌', col: '#c4743f', hw: 1, comm: 0.1, near: false, king: 0, big: 0 },
  { id: 'ag', name: '银牌车主', short: '银牌', col: '#b4bcc6', hw: 2, comm: 0.1, near: false, king: 0.08, big: 1 },
  { id: 'au', name: '金牌车主', short: '金牌', col: '#ecb22e', hw: 2, comm: 0.08, near: true, king: 0.16, big: 2 },
  // biome-ignore format: one tier a line
  { id: 'pt', name: '白金车主', short: '白金', col: '#e4e1d8', hw: 3, comm: 0.08, near: true, king: 0.24, big: 3, vip: 0.09 },
  // biome-ignore format: one tier a line
  { id: 'dm', name: '钻石车主', short: '钻石', col: '#a6e6f6', hw: 3, comm: 0.06, near: true, king: 0.32, big: 4, vip: 0.09 },
  // biome-ignore format: one tier a line
  { id: 'st', name: '星耀车主', short: '星耀', col: '#4f63d8', hw: 3, comm: 0.06, near: true, king: 0.4, big: 4, vip: 0.12 },
]

/** The growth at which each level begins, three levels a tier. */
export const LV_NEED = [0, 1, 2, 4, 8, 14, 22, 36, 55, 80, 110, 150, 200, 270, 350, 500, 700, 1000] as const
export const LV_SUB = ['Ⅰ', 'Ⅱ', 'Ⅲ'] as const

export interface Level {
  /** 0 to 17 */
  i: number
  /** index of the tier */
  t: number
  tier: Tier
  sub: string
  /** "银牌车主 Ⅱ" and "银牌Ⅱ" */
  name: string
  short: string
  /** growth at which this level began, and the next one will */
  lo: number
  hi: number | null
}

/** The level of a growth value; what is no number counts as 0. */
export function level(growth: number): Level {
  const i = Math.max(
    0,
    LV_NEED.findLastIndex(need => growth >= need),
  )
  const t = Math.floor(i / 3)
  const tier = TIERS[t]
  const sub = LV_SUB[i % 3]
  const [lo, hi] = [LV_NEED[i], LV_NEED[i + 1] ?? null]
  return { i, t, tier, sub, name: `${tier.name} ${sub}`, short: tier.short + sub, lo, hi }
}

/** What one order adds, by the driver's rating after it. */
export const growMul = (score: number): number => (score >= 4.9 ? 1.5 : score >= 4.7 ? 1 : score >= 4.5 ? 0.75 : 0.5)

/** Old saves counted one growth for each completed order. */
export function growOf(career?: Partial<Pick<Career, 'grow' | 'trips'>> | null): number {
  const grow = career?.grow
  return typeof grow === 'number' && Number.isFinite(grow) ? grow : Number(career?.trips) || 0
}
