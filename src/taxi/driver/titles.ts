// The nicknames that a driver earns, one at the end of each shift: for what he did most of that day.
import type { Today } from '../../career/record'

interface Title {
  name: string
  /** how it is earned, as a shared card puts it */
  poster: string
  /** only realistic driving earns it */
  real?: true
}

/** In the order of the title wall. */
const TITLES = {
  king: { name: 'Velmora', poster: '攒满王者值，这条路我说了算' },
  turf: { name: '地头蛇', poster: '一班称霸好几条路' },
  drag: { name: '起步之王', poster: '红灯起步较量，一次次赢' },
  qiuming: { name: '秋名山车神', poster: '擦肩而过，漂得乘客直喊好' },
  rocket: { name: '火箭送达', poster: '好几单极速送达' },
  rich: { name: '日进斗金', poster: '一班净赚上千' },
  model: { name: '模范司机', poster: '好几单全程没超速' },
  coach: { name: '驾校教练', poster: '真实模式整班零违规', real: true },
  signal: { name: '打灯标兵', poster: '真实模式变道、转弯都提前打灯', real: true },
  turner: { name: '路口老司机', poster: '真实模式打灯拐弯，不压马路牙子', real: true },
  steady: { name: '稳如老狗', poster: '真实模式整班没急刹、没剐蹭', real: true },
  chaser: { name: '金牌跟车手', poster: '跟车单全程没跟丢' },
  escort: { name: '爱心送考', poster: '准时把考生送进考场' },
  calm: { name: '情绪稳定', poster: '遇上路怒车，不跟他较劲' },
  green: { name: '绿波之王', poster: '绿灯不减速，连过一串路口' },
  parker: { name: '停车大师', poster: '完美停靠，后门正对乘客' },
  guardian: { name: '生命通道守护者', poster: '一路礼让救护车' },
  dodger: { name: '闪避大师', poster: '躲过窜出来的外卖电动车' },
  talker: { name: '金牌陪聊', poster: '和乘客聊得投机' },
  combo: { name: '连击狂人', poster: '连击一口气打到很高' },
  star: { name: '五星好司机', poster: '一班平均接近满星' },
  tips: { name: '小费收割机', poster: '一班收了一大把小费' },
  zen: { name: '佛系老司机', poster: '不争不抢，平平安安又一天' },
  bumper: { name: '碰碰车冠军', poster: '一班撞了好几回，修车师傅都认识我了' },
  redlight: { name: '红灯终结者', poster: '一班闯了好几个红灯' },
  brake: { name: '急刹狂魔', poster: '急刹到乘客的手机都飞了' },
  fish: { name: '摸鱼司机', poster: '出车一整班，一单没跑' },
} as const satisfies Record<string, Title>

export type TitleId = keyof typeof TITLES

const read = <Field extends keyof Title>(field: Field) =>
  Object.fromEntries(Object.entries<Title>(TITLES).map(([id, title]) => [id, title[field]])) as Record<
    TitleId,
    Title[Field]
  >

export const TORDER = Object.keys(TITLES) as readonly TitleId[]
export const TNAME = read('name')
export const TDESC = read('poster')
export const TREAL: readonly TitleId[] = TORDER.filter(id => (TITLES[id] as Title).real)

/** The figures of a settled shift that titles count. */
export interface ShiftFigures {
  trips: number
  /** stars */
  avg: number
  tips: number
  net: number
}

export interface ShiftTitle {
  id: TitleId
  name: string
  /** what the driver did */
  desc: string
}

type Count = (today: Today, shift: ShiftFigures) => number

interface Feat {
  id: TitleId
  /** `{n}` is how often, or how much */
  text: string
  count: Count
  /** from here on it counts */
  need: number
  /** how much it outshines the others */
  weight: number
}

type Counter = { [Field in keyof Today]-?: Today[Field] extends number | undefined ? Field : never }[keyof Today]

const counted =
  (counter: Counter): Count =>
  today =>
    today[counter] ?? 0

/** s in realistic steering from which a shift was driven so, and in the other one that spoil it */
const REAL = { least: 60, spoiled: 30 }

/** Counts only in shifts that were driven realistically. */
const really =
  (count: Count): Count =>
  (today, shift) =>
    (today.realS ?? 0) > REAL.least && (today.funS ?? 0) < REAL.spoiled ? count(today, shift) : 0

const without =
  (...faults: Counter[]): Count =>
  (today, { trips }) =>
    faults.some(fault => today[fault]) ? 0 : trips

const lawfulTrips: Count = (today, shift) =>
  (today.lawful ?? 0) >= shift.trips ? without('crashes', 'reds', 'walks', 'yellow', 'noSig')(today, shift) : 0

/** Of two that count the same, the first one wins. */
// biome-ignore format: one feat a line
const FEATS: readonly Feat[] = [
  { id: 'bumper', text: '今天撞了 {n} 次，修车师傅都认识你了', count: counted('crashes'), need: 3, weight: 1.4 },
  { id: 'redlight', text: '闯了 {n} 个红灯，罚单攒了一沓', count: counted('reds'), need: 2, weight: 1.3 },
  { id: 'brake', text: '急刹 {n} 次，乘客的手机都飞了', count: counted('hardBrakes'), need: 6, weight: 1.1 },
  { id: 'qiuming', text: '擦肩而过 {n} 次，漂得乘客直喊好', count: counted('near'), need: 6, weight: 1.2 },
  { id: 'chaser', text: '跟车单 {n} 次，全程没跟丢', count: counted('chaseOk'), need: 1, weight: 1.5 },
  { id: 'model', text: '{n} 单全程没超过限速', count: counted('lawful'), need: 3, weight: 1.1 },
  { id: 'rocket', text: '极速送达 {n} 单', count: counted('rocket'), need: 3, weight: 1.1 },
  { id: 'green', text: '绿灯不减速连过 {n} 个路口', count: counted('greens'), need: 8, weight: 1 },
  { id: 'parker', text: '完美停靠 {n} 次，后门正对乘客', count: counted('perfects'), need: 4, weight: 1 },
  { id: 'guardian', text: '礼让救护车 {n} 次', count: counted('ambOk'), need: 2, weight: 1.2 },
  { id: 'dodger', text: '躲过外卖电动车 {n} 次', count: counted('dodge'), need: 3, weight: 1 },
  { id: 'talker', text: '和乘客聊得投机 {n} 次', count: counted('chatGood'), need: 4, weight: 1 },
  { id: 'combo', text: '最高连击 {n}', count: counted('maxStreak'), need: 8, weight: 1 },
  { id: 'star', text: '', count: (_, { trips, avg }) => (trips >= 4 ? avg : 0), need: 4.8, weight: 1.25 },
  { id: 'tips', text: '收了 ¥{n} 小费', count: (_, { tips }) => Math.round(tips), need: 150, weight: 1 },
  { id: 'king', text: '进入王者模式 {n} 次', count: counted('kings'), need: 2, weight: 1.4 },
  { id: 'turf', text: '一班称霸 {n} 条路', count: counted('turf'), need: 2, weight: 1.3 },
  { id: 'drag', text: '红灯起步较量赢了 {n} 次', count: counted('raceWin'), need: 2, weight: 1.2 },
  { id: 'rich', text: '一班净赚 ¥{n}', count: (_, { net }) => Math.round(net), need: 1800, weight: 1 },
  { id: 'escort', text: '准时把 {n} 位考生送进考场', count: counted('exam'), need: 1, weight: 1.6 },
  { id: 'calm', text: '遇上路怒车，没跟他较劲', count: counted('rageCalm'), need: 1, weight: 1.7 },
  { id: 'signal', text: '真实模式提前打灯变道、转弯 {n} 次', count: really(counted('sigOk')), need: 8, weight: 1.25 },
  { id: 'coach', text: '真实模式 {n} 单零违规：没撞车、没闯灯、没上人行道、没压双黄线、没超速，变道转弯都打了灯', count: really(lawfulTrips), need: 4, weight: 1.8 },
  { id: 'turner', text: '真实模式打灯拐弯 {n} 次，没压一次马路牙子', count: really(({ turnSig = 0, turnWalk = 0 }) => Math.max(0, turnSig - 2 * turnWalk)), need: 6, weight: 1.3 },
  { id: 'steady', text: '真实模式跑了 {n} 单，一次急刹、一次剐蹭都没有', count: really(without('hardBrakes', 'crashes')), need: 5, weight: 1.35 },
]

/** A title that the driver has never earned counts so much more. */
const NEW_TITLE = 2

const describe = ({ id, text }: Feat, n: number, { trips, avg }: ShiftFigures): string =>
  id === 'star' ? `${trips} 单平均 ★${avg.toFixed(1)}` : text.replace('{n}', String(n))

/** @param owned how often each title was earned before this shift */
export function titleOf(today: Today, shift: ShiftFigures, owned: Readonly<Record<string, number>> = {}): ShiftTitle {
  let best = { score: 0, id: (shift.trips ? 'zen' : 'fish') as TitleId, desc: '' }
  for (const feat of FEATS) {
    const n = feat.count(today, shift)
    if (n < feat.need) continue
    const score = (n / feat.need) * feat.weight * (owned[feat.id] ? 1 : NEW_TITLE)
    if (score > best.score) best = { score, id: feat.id, desc: describe(feat, n, shift) }
  }
  return { id: best.id, name: TNAME[best.id], desc: best.desc || TDESC[best.id] }
}
