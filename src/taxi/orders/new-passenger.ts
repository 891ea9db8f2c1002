// Draws who orders a taxi. The order of the draws is that of a challenge in which everyone meets the same people.
import { r1 } from '../../core/math'
import { between, pick, type Random } from '../../core/random'
import { PAX_COLORS } from '../../world/constants'
import { SHOPS } from '../../world/names'
import { assignPassengerAppearance } from '../passengers/appearance'
import { TAGS } from '../passengers/passenger-kinds'
import type { TaxiPassenger } from '../types'
import { type Destination, newPax, VIP } from './destinations'

/**
 * Each character is one surname: `drawPassenger` picks by index, so a surname of two characters
 * would be cut in half.
 */
const SUR =
  '王李张刘陈杨黄赵吴周徐孙马朱胡郭何林高罗郑梁谢宋唐许韩冯邓曹彭曾萧田董潘袁蔡蒋余于杜叶程魏苏吕丁任沈姚卢姜崔钟谭陆汪范金石廖贾夏韦付方白邹孟熊秦邱江尹薛闫段雷侯龙史陶黎贺顾毛郝龚邵万钱严覃武戴莫孔向汤'

const WHERE = ['门口', '对面', '旁边', '附近', '路口', '楼下']

/** What decides who orders, besides place and hour. */
export interface Scene {
  h: number
  night: boolean
  /** on a street that belongs to the driver */
  turf: boolean
  /** business people order here */
  business: boolean
  /** the car's factors by kind */
  car?: Readonly<Record<string, number>>
}

/** One draw. */
export function drawKind(R: Random, d: Destination, { h, night, turf, business, car = {} }: Scene): string {
  // `newPax` caps its weights at 3.4 together, so `usual` stays positive: at worst 5 - 3.4 - 1.5 =
  // 0.1. The 1.5 taken off on the driver's own street comes back as `neighbor`, which leaves the
  // total as it was.
  const newer = newPax(d, h)
  const usual = 5 - newer.reduce((sum, [, weight]) => sum + weight, 0) - (turf ? 1.5 : 0)
  const weights: [string, number][] = [
    ['normal', usual],
    ['chatty', 1.6],
    ['sick', 1.2],
    ['kid', d.kid ? 3 : 0.8],
    ['racer', 1.6],
    ['pet', d.pet ? 6 : 0.7],
    ...newer,
  ]
  if (d.hurry) weights.push(['hurry', 5])
  if (turf) weights.push(['neighbor', 1.5])
  if (night) weights.push(['drunk', d.night ? 5 : 2])
  if (business) weights.push(['boss', d.boss ? 5 : 2])
  // Factors apply after `usual` is set, so a car that attracts one kind doesn't lower the weight
  // of ordinary passengers.
  for (const row of weights) row[1] *= car[row[0]] ?? 1
  // The single draw is scaled to the total and used up row by row. With 1.6 for both `normal` and
  // `chatty`, r = 2 leaves 0.4 after the first and falls below zero at the second: `chatty`. The
  // order of the rows therefore decides who comes.
  let r = R() * weights.reduce((sum, [, weight]) => sum + weight, 0)
  for (const [kind, weight] of weights) {
    r -= weight
    if (r <= 0) return kind
  }
  // Reached only if rounding leaves a tiny rest after the last row.
  return 'normal'
}

function titleOf(kind: string, sex: TaxiPassenger['sex']): string {
  const vip = VIP.find(([id]) => id === kind)
  if (vip) return vip[3]
  if (kind === 'elder') return sex === 'male' ? '大爷' : '阿姨'
  if (kind === 'student') return '同学'
  return sex === 'male' ? '先生' : '女士'
}

export function drawPassenger(R: Random, kind: string, dest: string, road: string): TaxiPassenger {
  const surname = SUR[Math.floor(R() * SUR.length)]
  // A bride takes no draw here, so all later draws move up by one.
  const sex = kind === 'bride' ? 'female' : R() < 0.5 ? 'male' : 'female'
  return assignPassengerAppearance({
    name: surname + titleOf(kind, sex),
    sex,
    rating: r1(between(R, [4.5, 5])).toFixed(1),
    tail: String(Math.floor(between(R, [1000, 10_000]))),
    dest,
    tag: TAGS[kind],
    col: pick(R, PAX_COLORS),
    from: `${road} · ${pick(R, SHOPS)}${pick(R, WHERE)}`,
    rides: Math.floor(between(R, [3, 283])),
  })
}
