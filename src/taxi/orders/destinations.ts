// Where people want to go, and who goes there at which hour.

export interface Destination {
  n: string
  /** length of the ride, fare kilometres */
  km: readonly [number, number]
  /** who goes there: students, people with time, with children, old people, business people, travellers, pets, anglers */
  stu?: 1
  fun?: 1
  kid?: 1
  old?: 1
  boss?: 1
  hurry?: 1
  pet?: 1
  lake?: 1
  /** only at night */
  night?: 1
}

/** Offers are drawn by position in this list. */
export const DESTS: readonly Destination[] = [
  { n: '地铁站', km: [1.5, 3], stu: 1 },
  { n: '星光广场', km: [2, 5], fun: 1 },
  { n: '人民医院', km: [2, 6], kid: 1, old: 1 },
  { n: '科技园', km: [3, 8], boss: 1 },
  { n: '大学城', km: [4, 9], stu: 1 },
  { n: '老城区', km: [2, 5], fun: 1 },
  { n: '国贸中心', km: [3, 7], boss: 1 },
  { n: '火车站', km: [4, 9], hurry: 1 },
  { n: '高铁东站', km: [6, 12], hurry: 1 },
  { n: '机场 T2', km: [10, 16], hurry: 1, boss: 1 },
  { n: '夜市', km: [2, 5], night: 1, fun: 1 },
  { n: 'KTV', km: [2, 6], night: 1, fun: 1 },
  { n: '体育馆', km: [3, 6], stu: 1, fun: 1 },
  { n: '幼儿园', km: [1.5, 3], kid: 1 },
  { n: '小区东门', km: [1.5, 4] },
  { n: '宠物医院', km: [2, 4], pet: 1 },
  { n: '民政局', km: [2, 5] },
  { n: '酒吧街', km: [2, 6], night: 1 },
  { n: '人民公园', km: [2, 5], pet: 1, old: 1, fun: 1, lake: 1 },
  { n: '菜市场', km: [1.5, 3], old: 1 },
]

const WEDDINGS = ['金海湾婚礼酒店', '花园酒店宴会厅', '玫瑰庄园']

/** Rides that have a destination of their own: the hours in which they are ordered, where to, and how far. */
export const SPECIAL = {
  exam: { from: 6.5, to: 9.5, places: ['第一中学考点', '实验中学考点', '大学城考点'], km: [3, 6] },
  bride: { from: 8, to: 12, places: WEDDINGS, km: [3, 7] },
} as const

/** Orders for drivers with a name: [kind, hours, destinations, how the client is called]. */
export const VIP: readonly (readonly [
  kind: string,
  hours: readonly [number, number],
  places: readonly string[],
  title: string,
])[] = [
  ['vip', [7, 22], ['国贸中心', '会展中心', '金融街'], '总'],
  ['star', [8, 22], ['电视台', '影视基地', '体育馆后台'], '助理'],
  ['cake', [9, 19], WEDDINGS, '主厨'],
]
export const VIP_KM = [3, 7] as const

/** Most that all of these weigh together: enough is left for the others. */
const MOST = 3.4

/** Kinds of passengers that depend on place and hour, with their weights. */
export function newPax(d: Destination, h: number): [kind: string, weight: number][] {
  const within = (from: number, to: number) => h >= from && h < to
  const weights: [string, number | false][] = [
    ['elder', within(6, 19) && (d.old ? 1.6 : 0.35)],
    ['student', within(7, 23) && (d.stu ? 1.6 : 0.4)],
    ['bags', d.hurry ? 1.5 : 0.15],
    ['tourist', within(8, 23) && (d.fun ? 1.2 : 0.3)],
    ['tired', !within(9, 22) && 1.2],
    ['call', within(9, 18.5) && (d.boss ? 1.4 : 0.35)],
    ['snack', !within(2, 18) && 0.9],
    ['date', within(17, 23) && (d.fun ? 1.3 : 0.5)],
    ['fish', within(5, 10) && !!d.lake && 1.2],
    ['house', within(9, 18) && 0.35],
    ['gym', (within(6, 9) || within(18, 22)) && 0.35],
  ]
  const present = weights.filter((row): row is [string, number] => row[1] !== false)
  const total = present.reduce((sum, [, weight]) => sum + weight, 0)
  const scale = Math.min(1, MOST / total)
  return present.map(([kind, weight]) => [kind, weight * scale])
}
