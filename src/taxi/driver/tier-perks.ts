// What a driver's tier grants, as players read it. The rules themselves are in `tiers.ts`.
import type { Career } from '../../career/record'
import { GLOWS } from '../garage/cabin-items'
import { growOf, level } from './tiers'

/** What each tier adds to the one below it. */
const TPERK: readonly (readonly string[])[] = [
  ['每班高速单最多 1 单'],
  ['每班高速单最多 2 单', '大单优先每班 1 次', '王者模式时长 +8%', '仪表台上摆一枚车主勋章'],
  ['平台抽成降到 8%', '派单离你更近', '大单优先每班 2 次', '熟客来得更勤', '王者模式时长 +16%'],
  ['每班高速单最多 3 单', '大单优先每班 3 次', '偶尔接到 VIP 单', '王者模式时长 +24%'],
  ['平台抽成降到 6%', '大单优先每班 4 次', '王者模式时长 +32%'],
  ['王者模式时长 +40%', '熟客来得更勤', 'VIP 单更常见', '仪表台换上星耀勋章', '乘客偶尔认出你是星耀车主'],
]

/** The perks of a tier in one line, with the lamp that it puts into the garage. */
export function tPerks(tier: number): string {
  const lamps = GLOWS.filter(({ lvT }) => lvT === tier).map(({ name }) => `车库里多一盏${name}`)
  return [...(TPERK[tier] ?? []), ...lamps].join('，')
}

/** Gives the lamps of every tier that the driver has reached; his family then has a word for the highest new one. */
export function lvGifts(career: Career): void {
  const { t } = level(growOf(career))
  const gifts = GLOWS.filter(({ id, lvT = 0 }) => lvT > 0 && lvT <= t && !career.glows.includes(id))
  if (!gifts.length) return
  career.glows.push(...gifts.map(({ id }) => id))
  career.lvNew = Math.max(career.lvNew || 0, ...gifts.map(({ lvT = 0 }) => lvT))
}
