// The accepted order, stage by stage, from the way to the passenger to his payment.

import { fmtG, formatMinSec } from '../../../core/figures'
import { clamp } from '../../../core/math'
import { FRONT } from '../../../sim/contact/boxes'
import { CLOCK_RATE } from '../../../sim/moment'
import type { ChaseTask } from '../../../taxi/chase/record'
import { racerTipPay, takeHome } from '../../../taxi/fare/bill'
import { RUSH } from '../../../taxi/passengers/passenger-kinds'
import type { OpenQuestion, RideFlag, TaxiOrder } from '../../../taxi/types'
import { C } from '../../../world/constants'
import type { PhoneDrive } from './drive'
import { type BillCard, missedFees, type PaidChip, paidChips, projectFareBill } from './fare-bill'
import type { PhoneOptions } from './options'
import { type PhonePassenger, phonePax, starString } from './passenger'

/**
 * What the cards of a ride share. The stage serves as the kind, so a view can switch on it, and
 * the kilometres are already text with one decimal.
 */
interface Ride<Kind extends string> {
  kind: Kind
  pax: PhonePassenger
  km: string
}

/**
 * These stages add nothing of their own: they come out of the last return of projectOrderCard.
 */
export type StillCard = Ride<'board' | 'ready' | 'arrive' | 'alight'>

export interface PickupCard extends Ride<'pickup'> {
  msgUsed: boolean
  callUsed: boolean
  warn: string
  /** game minutes that the passenger has waited */
  wait: number
  patience: string
  patienceValue: number
}

export interface TripCard extends Ride<'trip'> {
  mins: number
  fare: string
  meterStopped: boolean
  meterPaused: boolean
  meterWaiting: boolean
  timeReduced: boolean
  timeLabel: string
  hurry: string
  chips: TripChip[]
  moodValue: number
  /**
   * Null without an open question. The width is the share of the answering time that is left: left
   * 3 of left0 12 gives '25%'.
   */
  chat: { question: string; answers: string[]; width: string } | null
  chase: ChaseState | null
}

export interface TripChip {
  text: string
  on?: boolean
  className?: 'penalty'
}

export type ChaseState =
  | { kind: 'waiting' | 'stop' | 'lost' | 'done'; warn: string }
  | { kind: 'on'; warn: string; progress: number; distance: number; className: string; width: string }

export interface PaidCard {
  kind: 'paid'
  paid: string
  toll: number
  total: string
  /**
   * The total is printed without its sign, so a loss shows only here: -3.2 becomes '3.2' with
   * true.
   */
  totalNegative: boolean
  chips: PaidChip[]
  grow: string
  big: boolean
  score: string
  stars: string
  comment: string
  rated: string
}

export type OrderCard = StillCard | PickupCard | TripCard | BillCard | PaidCard

/**
 * Picks the card by stage. The bill and the paid card need order.result, which is asserted and not
 * checked, so it has to be set before the stage becomes one of these two.
 */
export function projectOrderCard(sim: PhoneDrive, order: TaxiOrder, options: PhoneOptions): OrderCard {
  const { stage, pax, km, result } = order
  const ride = { pax: phonePax(pax), km: km.toFixed(1) }
  if (stage === 'pickup') return { kind: stage, ...ride, ...pickup(sim, order) }
  // The spread of trip comes after ride, so the meter's km replaces the km of the order. Swapped,
  // the card would show the order's distance during the whole ride.
  if (stage === 'trip') return { kind: stage, ...ride, ...trip(sim, order, options) }
  if (stage === 'bill') return projectFareBill(sim, result!, options)
  if (stage === 'paid') return paid(order)
  return { kind: stage, ...ride }
}

/** m before the passenger, from which on the driver is told how to stop */
const STOPPING = 30
/** m and m/s: not yet in the right lane, and not yet standing */
const RIGHT_LANE = C.LANE / 2 - 0.2
const STANDING = 0.6

function pickup({ p }: PhoneDrive, { z, cd, wait, patience }: TaxiOrder) {
  // Percent of patience left, held at 0 once the wait is longer: patience 90 and wait 30 leave
  // 66.7, shown as '67%' and 67. Patience divides here, so it must be above zero.
  const left = (Math.max(0, patience - wait) / patience) * 100
  let warn = ''
  // The distance turns negative once the car has passed the passenger, so the hints stay on beyond
  // him. The lane comes first: a car that is in the wrong lane and still rolling is told only of
  // the lane.
  if (z - p.z < STOPPING) {
    if (p.x < RIGHT_LANE) warn = '请停到最右侧车道'
    else if (p.v > STANDING) warn = '停稳，等乘客上车'
  }
  // The two flags ask whether the key is there, not what it holds, so a stored 0 counts as used
  // too.
  return {
    msgUsed: 'cmsg' in cd,
    callUsed: 'ccall' in cd,
    warn,
    wait: Math.floor(wait * CLOCK_RATE),
    patience: `${left.toFixed(0)}%`,
    patienceValue: Math.round(left),
  }
}

function trip(sim: PhoneDrive, order: TaxiOrder, { familyText }: PhoneOptions): Omit<TripCard, 'kind' | 'pax'> {
  // An open question takes the place of the chase: with chatQ set, the card's chase is null even
  // while the pursuit goes on. meterWaiting reads the chase itself, so it still holds during a
  // question.
  const { chatQ, chase } = order
  const { km, mins, fare, stopped, paused, timeReduced, waivedMins } = sim.tripMeter(order)
  const comfort = Math.max(0, order.comfort)
  // Either reason alone puts the time label into its billed form, while the card's own timeReduced
  // passes on only the second.
  const isReduced = waivedMins > 0 || timeReduced
  return {
    km: km.toFixed(1),
    mins,
    fare: fare.toFixed(1),
    meterStopped: stopped,
    meterPaused: paused,
    meterWaiting: chase?.state === 'waiting',
    timeReduced,
    timeLabel: `${isReduced ? '计费 ' : ''}${mins} 分钟`,
    hurry: hurry(sim, order),
    chips: [...tripChips(sim, order)],
    moodValue: Math.round(comfort),
    chat: chatQ && openQuestion(chatQ, familyText),
    chase: chatQ || !chase ? null : projectChaseState(sim, chase),
  }
}

/**
 * Needs a word for each key of RUSH: hurry tests the id against RUSH alone, so a missing word
 * would be printed as undefined.
 */
const RUSH_WORDS: Record<string, string> = { hurry: '赶时间', exam: '离开考', labor: '去医院' }

function hurry({ t }: PhoneDrive, { pax, expect, startT }: TaxiOrder): string {
  const { id } = pax.tag
  if (!(id in RUSH)) return ''
  // Negative when late, and exactly 0 already counts as late. Rounding up after the conversion
  // keeps the last fraction of a game minute at 1 instead of 0.
  const left = expect - (t - startT)
  return `${RUSH_WORDS[id]} · ${left > 0 ? `还剩 ${Math.ceil(left * CLOCK_RATE)} 分钟` : '已经晚了！'}`
}

/** Share of the expected time beyond which a ride is no longer fast. */
const FAST = 0.9

/**
 * The order is the priority: tripChips shows the first flag that is set, so 'yellow' hides 'sec'
 * when both are. With none of them set, an unlawful ride is put down to speeding.
 */
const BROKEN_RULES: [RideFlag, string][] = [
  ['yellow', '压双黄线'],
  ['shoulder', '占应急车道'],
  ['sec', '区间超速'],
  ['tollFast', 'ETC 冲太快'],
  ['hibeam', '会车开远光'],
]

/** What the ride earns or costs beside the fare, as it stands now. */
function* tripChips(sim: PhoneDrive, order: TaxiOrder): Generator<TripChip> {
  const { pax, chase, expect, startT, flags, toll, cleaningFee, nausea, racerTip } = order
  if (!chase) {
    const left = expect / FAST - (sim.t - startT)
    yield left > 0 ? { on: true, text: `快送 ${formatMinSec(left)}` } : { on: false, text: '快送已过' }
  }
  // Exactly one of these three chips appears. The racer's tip takes the place of the lawful check,
  // so his ride names no broken rule here.
  if (pax.tag.id === 'racer') yield { on: true, text: `疾驰 ¥${racerTipPay(racerTip).yuan}` }
  else if (sim.lawful(order)) yield { on: true, text: '不超速 ✓' }
  else yield { on: false, text: BROKEN_RULES.find(([flag]) => flags[flag])?.[1] ?? '已超速' }
  if (toll) yield { on: true, text: `高速费 ¥${toll} 乘客付` }
  const missed = missedFees(order)
  if (missed) yield { className: 'penalty', text: `错过终点 ${order.missedDest} 次 · 扣费 ¥${missed.toFixed(1)}` }
  // The fee outranks the warning: once cleaning is charged, the plea to drive gently is dropped.
  if (cleaningFee) yield { className: 'penalty', text: `吐车清洁费 ¥${cleaningFee.toFixed(0)}` }
  else if (nausea?.warned) yield { className: 'penalty', text: '乘客恶心，请开稳些' }
  const energy = sim.energyView()
  if (energy && ['critical', 'reserve'].includes(energy.tone)) {
    yield { className: 'penalty', text: energy.kind === 'ev' ? '电量低' : '油量低' }
  }
}

/** The name of a song is shown as it is: it may be the player's own text. */
const openQuestion = ({ q, a, song, left, left0 }: OpenQuestion, familyText: (text: string) => string) => ({
  question: familyText(q),
  answers: a.map((answer, i) => (song && i === 0 ? answer : familyText(answer))),
  width: `${Math.max(0, (left / left0) * 100).toFixed(0)}%`,
})

/** m to the car ahead: as near as can be, and so much more until it is out of reach */
const CLOSE = 15
/**
 * Closeness falls evenly over this length, so it is 1 up to a gap of 15 and 0 from 130 on.
 */
const REACH = 115

export function projectChaseState({ p }: PhoneDrive, chase: ChaseTask): ChaseState {
  const { state, car, t, dur, lost, ahead } = chase
  if (state === 'waiting') return { kind: state, warn: '寻找目标车辆，暂不计费，请保持安全车距' }
  if (state === 'stop') {
    return { kind: state, warn: `目标靠边停了，停到它${ahead ? '前面' : '后面'}的蓝色区域` }
  }
  if (state === 'lost') return { kind: state, warn: '跟丢了，把乘客送到前面下车' }
  if (state === 'done') return { kind: state, warn: '' }
  // Without a car the gap counts as 0, which reads as full closeness and a distance of 0.
  const gap = car ? car.z - p.z - FRONT : 0
  // The absolute value lets a target behind fade like one ahead, though its distance is shown as
  // 0. A gap of 84 gives 1 - 69 / 115 = 0.4, so 'mid' and '40%'.
  const closeness = clamp(1 - (Math.abs(gap) - CLOSE) / REACH, 0, 1)
  // Progress stops at 99, so a chase that is still on does not look complete even when t reaches
  // dur. Completion is the separate state 'done'.
  return {
    kind: 'on',
    progress: Math.min(99, Math.floor((t / dur) * 100)),
    distance: Math.round((Math.max(0, gap) * C.SCALE) / 10) * 10,
    className: closeness < 0.25 ? 'low' : closeness < 0.55 ? 'mid' : '',
    width: `${(closeness * 100).toFixed(0)}%`,
    warn: lost > 1 ? '要跟丢了！' : '',
  }
}

function paid({ result }: TaxiOrder): PaidCard {
  const bill = result!
  const { fare, toll, grow, big, score, stars, comment, rated } = bill
  const total = takeHome(bill)
  // A grow of 0 empties the score as well. A rated of 0 gives an empty text, where starString
  // would draw five hollow stars.
  return {
    kind: 'paid',
    paid: (fare + toll).toFixed(1),
    toll,
    total: Math.abs(total).toFixed(1),
    totalNegative: total < 0,
    chips: paidChips(bill),
    grow: grow ? fmtG(grow) : '',
    big,
    score: grow ? score.toFixed(2) : '',
    stars: starString(stars),
    comment,
    rated: rated ? starString(rated) : '',
  }
}
