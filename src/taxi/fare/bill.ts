// The bill: what the ride was worth to the passenger, to the platform and to the driver's name.
import { clamp, r1 } from '../../core/math'
import { COMM } from '../../core/money'
import { between, pick } from '../../core/random'
import { CLOCK_RATE } from '../../sim/moment'
import { growMul } from '../driver/tiers'
import { kindOf, RUSH } from '../passengers/passenger-kinds'
import { regVoiceComment } from '../passengers/visitors'
import type { TaxiRoom } from '../state'
import { L } from '../talk/lines'
import type { TaxiBill, TaxiOrder } from '../types'
import { COMMENTS, FORGIVEN } from './comments'
import { fareSnapshot, fareV2 } from './fare'
import type { MeterView } from './meter'

/** Comfort from which on a ride gets so many stars; below the last it gets one. */
const STARS = [
  [85, 5],
  [70, 4],
  [50, 3],
  [30, 2],
] as const
/** s that the player has to ask for the money */
const BILL = 10

// The expected time divided by the used one
/** Who has to be there in time is late below this. */
const LATE = 0.8
/** A star more from the first on, and a star less below the second. */
export const ROCKET = 1.2
const CRAWL = 0.55
/** The platform pays a share of the income for each bit of time saved beyond this, up to so much. */
const SPEED_FROM = 0.9
const SPEED_MOST = 0.6
/** Share of the income for a lawful ride, and yuan at least */
const LAWFUL = 0.15
const LAWFUL_LEAST = 3

/** yuan, from and to */
const TIP = {
  exam: [20, 40],
  rush: [5, 20],
  due: [5, 15],
  bride: [20, 50],
  rich: [10, 50],
  most: [2, 12],
  chase: [30, 60],
} as const
/** Chance of a tip for five stars; the kind of passenger changes it, up to a limit. */
const TIP_CHANCE = { rich: 0.7, most: 0.35, limit: 0.85 }
/** Stars from which on moves and answers are paid for */
const CONTENT = 3
const HAPPY = 4
/** The cat on the mirror adds to every tip. */
const CAT = 0.2

/** yuan: whoever has earned the first gets the second at least */
const RACER_FLOOR_AT = 5
const RACER_FLOOR = 15

/** What a passenger pays for speed, of all that has added up. */
export function racerTipPay(raw = 0): { yuan: number; floor: boolean } {
  const yuan = Math.round(raw) || 0
  const floor = raw >= RACER_FLOOR_AT && yuan < RACER_FLOOR
  return { yuan: floor ? RACER_FLOOR : yuan, floor }
}

/** Without tips: they come with the payment. */
export const billedIncome = ({ income, speedBonus, lawBonus, serviceFees }: TaxiBill): number =>
  r1(income + speedBonus + lawBonus - serviceFees)

export const takeHome = (bill: TaxiBill): number => r1(billedIncome(bill) + bill.tip)

/** What the passenger makes of the ride. */
interface Opinion {
  stars: number
  tip: number
  /** last words, when there is something to say */
  note: string
  onTime: boolean
}

const starsFor = (comfort: number): number => STARS.find(([least]) => comfort >= least)?.[1] ?? 1

const loseStar = (opinion: Opinion): void => {
  opinion.stars = Math.max(1, opinion.stars - 1)
}

export const billing = {
  finish(): void {
    const { order } = this
    if (order?.stage !== 'alight') return
    const { mult = 1, product = '' } = this.car
    const meter = this.tripMeter(order, true)
    const { fare } = meter
    const used = this.t - order.startT
    const fastR = order.chase ? 0 : order.expect / Math.max(1, used)
    const opinion = this.opinionOf(order, fastR)
    const comm = this.comm()
    const bill: TaxiBill = {
      ...fareSnapshot(order),
      ...billed(meter),
      ...this.tipsOf(order, opinion),
      ...this.rateDriver(opinion.stars, order.big),
      comment: regVoiceComment(order, opinion.stars) ?? this.commentOn(order, opinion.stars),
      reg: this.tellStory(order, opinion),
      elapsedMins: Math.round(Math.max(0, used) * CLOCK_RATE),
      carProduct: product,
      mult,
      comm,
      income: r1(fare - r1(fare * comm)),
      speedBonus: r1(fare * (1 - COMM) * clamp(fastR - SPEED_FROM, 0, SPEED_MOST)),
      lawBonus: this.lawful(order) ? Math.max(LAWFUL_LEAST, r1(fare * (1 - COMM) * LAWFUL)) : 0,
      fastR,
      chase: order.chase ? (order.chase.state === 'done' ? 'ok' : 'lost') : '',
      stars: opinion.stars,
      pax: order.pax,
      rated: 0,
      missedDest: order.missedDest,
      serviceFees: order.serviceFees,
      cleaningFee: order.cleaningFee ?? 0,
      hwy: order.hwy,
      toll: order.toll ?? 0,
    }
    this.bookBill(bill)
    order.stage = 'bill'
    order.timer = BILL
    order.result = bill
    if (opinion.note) this.say(opinion.note)
    else this.sayGoodbye(order, bill.stars)
    this.countBill(bill, opinion.onTime)
    this.praise(bill)
    this.emit('trip', bill)
    this.emit('phone')
  },

  /** Every ride moves the driver's rating a little, and lets him grow by it. */
  rateDriver(stars: number, big: boolean): Pick<TaxiBill, 'score' | 'grow'> {
    const { career, shift } = this
    const { today } = shift
    career.score = clamp(career.score * 0.9 + stars * 0.1, 1, 5)
    const grow = growMul(career.score) * (big ? 2 : 1)
    today.grow = (today.grow ?? 0) + grow
    return { score: career.score, grow }
  },

  bookBill({ fare, income, comm, speedBonus, lawBonus, tip, stars }: TaxiBill): void {
    const { today } = this.shift
    today.gross = r1(today.gross + fare)
    today.comm = r1(today.comm + fare - income)
    today.commR = comm
    today.tips += tip
    today.trips++
    today.stars.push(stars)
    this.addBonus('speed', speedBonus)
    this.addBonus('law', lawBonus)
  },

  opinionOf(order: TaxiOrder, fastR: number): Opinion {
    const { chase, pax, R } = order
    const { id } = pax.tag
    const opinion: Opinion = { stars: starsFor(order.comfort), tip: 0, note: '', onTime: false }
    const isExpected = Boolean(id in RUSH || kindOf(id).due)
    if (isExpected) this.judgePunctuality(order, fastR, opinion)
    if (opinion.stars === 5) this.tipForFive(order, opinion)
    if (chase) {
      if (chase.state === 'done') opinion.tip += Math.round(between(R, TIP.chase))
      else loseStar(opinion)
    } else if (fastR >= ROCKET) {
      opinion.stars = Math.min(5, opinion.stars + 1)
      this.count('rocket')
    } else if (fastR < CRAWL && !isExpected && !kindOf(id).slowOk) {
      loseStar(opinion)
    }
    return opinion
  },

  /** For passengers who have to be there in time. */
  judgePunctuality({ pax, R }: TaxiOrder, fastR: number, opinion: Opinion): void {
    const { id } = pax.tag
    if (fastR > 1) {
      opinion.onTime = true
      opinion.tip += Math.round(between(R, id === 'exam' ? TIP.exam : id in RUSH ? TIP.rush : TIP.due))
      opinion.note = this.wordsFrom(L[`${id}Early`] ?? L.early)
      if (id !== 'exam') return
      this.count('exam')
      this.emit('toast', '送考成功！考场门口的家长给你鼓掌', 'good')
    } else if (fastR < LATE) {
      loseStar(opinion)
      opinion.note = this.wordsFrom(L[`${id}Late`] ?? L.late)
    }
  },

  tipForFive({ pax, R, serviceMultiplier = 1 }: TaxiOrder, opinion: Opinion): void {
    const { id } = pax.tag
    if (id === 'bride') {
      opinion.tip += Math.round(between(R, TIP.bride))
      opinion.note = '师傅开得太稳了！这是喜糖红包，沾沾喜气！'
      return
    }
    const { product, groupService } = this.car
    const isRich = id === 'boss' || product === '专车' || (groupService && serviceMultiplier > 1)
    const { tipX = 1, tipK = 1 } = kindOf(id)
    if (R() >= Math.min(TIP_CHANCE.limit, (isRich ? TIP_CHANCE.rich : TIP_CHANCE.most) * tipX)) return
    opinion.tip += Math.round(between(R, isRich ? TIP.rich : TIP.most) * tipK)
  },

  /** Everything that is paid on top, and what it is for. */
  tipsOf(
    order: TaxiOrder,
    { stars, tip }: Opinion,
  ): Pick<TaxiBill, 'tip' | 'styleTip' | 'chatTip' | 'racerTip' | 'regGift'> {
    const isContent = stars >= CONTENT
    const styleTip = isContent ? order.styleTip : 0
    const chatTip = isContent ? order.chatTip : 0
    const racerTip = racerTipPay(order.racerTip).yuan
    const regGift = order.pax.reg?.revisit ? 0 : (order.regGift ?? 0)
    let all = tip + styleTip + chatTip + racerTip + regGift
    if (this.perk === 'cat' && all > 0) {
      // A newer tip for style holds factors already: the cat adds to its base.
      const base = fareV2(order.fareVersion) ? all - styleTip + (isContent ? (order.styleTipBase ?? 0) : 0) : all
      all = Math.round(all + base * CAT)
    }
    return { tip: all, styleTip, chatTip, racerTip, regGift }
  },

  commentOn({ flags, chase, cleaningFee, ep, pax }: TaxiOrder, stars: number): string {
    if (cleaningFee) return '路上晃得难受，没忍住吐了，希望下次开稳些。'
    if (flags.crash && stars < HAPPY) return '居然撞车了，吓死我了。'
    if (chase?.state === 'done') return pick(this.chance, ['跟车跟得太专业了，五星！', '师傅是专业的，全程没跟丢！'])
    if (chase) return '跟丢了，唉……'
    if (flags.red && stars < 5) return '闯红灯太吓人了。'
    if (stars >= HAPPY && ep?.cmt) return ep.cmt
    if (flags.crash) return this.wordsFrom(FORGIVEN)
    return this.wordsFrom((stars >= HAPPY && L[`${pax.tag.id}Cmt`]) || COMMENTS[stars])
  },

  countBill({ stars, tip, hwy }: TaxiBill, onTime: boolean): void {
    this.stat('trips')
    if (stars === 5) this.stat('five')
    if (tip > 0) this.stat('tipped')
    if (onTime) this.stat('ontime')
    if (hwy) this.count('hwy')
  },

  praise({ speedBonus, lawBonus, fastR, reg }: TaxiBill): void {
    if (speedBonus > 0) {
      const how = fastR >= ROCKET ? '极速送达' : '提前送达'
      this.emit('toast', `${how} · 奖励 +¥${speedBonus.toFixed(1)}`, 'good')
    }
    if (lawBonus > 0) {
      this.count('lawful')
      this.style(`全程不超速 · 守法奖励 +¥${lawBonus.toFixed(1)}`, 0)
    }
    if (!reg) return
    const { name, ep, n, revisit } = reg
    const told = `熟客故事 · ${name} ${ep}/${n}${ep >= n ? ' 完结' : ''}`
    this.emit('toast', revisit ? `熟客重逢 · ${name}` : told, 'good')
  },

  sayGoodbye({ cleaningFee, pax }: TaxiOrder, stars: number): void {
    const pool = stars < CONTENT ? L.byeBad : (L[`${pax.tag.id}Bye`] ?? L.thanks)
    this.sayAs('bye', cleaningFee ? '到了，谢谢。弄脏车里了，真不好意思。' : this.wordsFrom(pool))
  },
} satisfies TaxiRoom

const billed = ({ fare, km, mins, detoured, waivedMins }: MeterView) => ({ fare, km, mins, detoured, waivedMins })
