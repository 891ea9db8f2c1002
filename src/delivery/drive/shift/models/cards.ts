// The cards of the phone's main page.
import { formatClock } from '../../../../core/figures'
import { hash31 } from '../../../../core/hash'
import { deliveryConfig as C } from '../../../constants'
import { distance } from '../../../district/geometry'
import { pendingNetMinor } from '../../../money/close'
import type { DeliveryResult } from '../../../money/pay'
import { note } from '../../../money/rating'
import { rushView } from '../../../money/rush'
import type { DeliveryOffer } from '../../../orders/offers'
import { along, canTransfer, transferCost } from '../../../orders/orders'
import { forecast } from '../../../orders/plan'
import { clockOf, currentPeriod, periodOver } from '../../../periods'
import type { DeliveryOrder } from '../../../record'
import { minutesOf, orderOf, orders } from '../../../shift'
import { capacity, rank, serviceScore } from '../../../standing'
import { kindLabel, merchant } from '../../../world'
import type { CustomerPopUp } from '../callers'
import { amount, dropName, flatName, idleText, periodLabel, shopName, someMinutes } from '../labels'
import type { ShownOffer } from '../phone'
import type { BuildingVisit, ContextAction, Tone } from '../records'
import type { RiderShift } from '../shift'
import { chips, coarse, type OrderChip } from './chips'

/**
 * How many orders he has in hand and how many he may have, for the cards that show his load.
 */
interface Load {
  carrying: number
  capacity: number
}

/**
 * One offer as the phone shows it, with texts and rounded figures ready to paint. offerCard()
 * builds it anew each time, and only the forecast line is cached.
 */
export interface OfferCard extends Load {
  kind: 'offer'
  id: string
  /** it lies on his way, and rings */
  ring: boolean
  pay: string
  bonus: string
  merchant: string
  address: string
  /** m */
  toShop: number
  distance: number
  how: string
  tags: string[]
  prep: string
  slow: boolean
  /** game minutes */
  limit: number
  /** until another rider takes it: in s, and as a share of its life */
  left: number
  share: number
  /**
   * Counted from 1 here, but from 0 in ShownOffer.
   */
  index: number
  count: number
  browse: boolean
  /**
   * Null when the forecast finds no finite time of arrival.
   */
  eta: { tone: Tone; text: string } | null
}

export interface TaskCard extends Load {
  kind: 'task'
  /**
   * steady is a number only for soup that he is carrying: its rounded value, or 0 once it is
   * damaged. Null means that there is nothing to show.
   */
  next: OrderChip & { events: string[]; type: string; steady: number | null }
  rest: OrderChip[]
  /** the order that can be handed on, and whether that costs service score */
  transfer: { id: string; cost: boolean } | null
  /**
   * 0 also when he can't take more, however many offers there are.
   */
  offers: number
  over: boolean
  /**
   * 0 below a streak of 2, since a single delivery is no combo yet.
   */
  combo: number
}

export interface IdleCard {
  kind: 'idle'
  over: boolean
  title: string
  sub: string
  net: string
  delivered: number
  onTime: number
  rush: string
  rank: string
  service: string
}

export interface ShopCard {
  kind: 'shop'
  name: string
  drops: string[]
  ready: number
  /**
   * Whole seconds until the first order is ready; 0 as soon as one of them is.
   */
  wait: number
  report: boolean
}

/**
 * One shape for three stops: handing over, going upstairs, and buying water. The optional fields
 * tell them apart.
 */
export interface DropCard {
  kind: 'drop'
  name: string
  how: string
  /** the stop is for the customer's water; he has it with him */
  buy?: boolean
  water?: boolean
  note?: string
  hint?: string
}

export interface InsideCard {
  kind: 'inside'
  done: boolean
  /** he goes up by lift, not by the stairs */
  lift: boolean
  name: string
  room: string
}

export interface BusyCard {
  kind: 'busy'
  label: string
  progress: number
}

export interface PaidCard {
  kind: 'paid'
  total: string
  /**
   * Parts that come to zero are left out, and cut marks those that are taken off.
   */
  chips: { label: string; amount: string; cut: boolean }[]
  stars: number
  comment: string
  /** game minutes; 0 when on time */
  late: number
  name: string
}

export interface CustomerCard {
  kind: 'call' | 'water'
  name: string
  label: string
  text: string
  yes: string
  no: string
  progress: number
}

export type Card =
  OfferCard | TaskCard | IdleCard | ShopCard | DropCard | InsideCard | BusyCard | PaidCard | CustomerCard

/** The last is for a rainy shift. */
const PRAISE = [
  '准时又热乎，谢谢！',
  '好快，饭还烫嘴',
  '辛苦了，下次还点你',
  '包装好好的，谢谢小哥',
  '雨里跑来的吧，辛苦',
]
const TYPES = { urgent: '加急', soup: '汤品', far: '远单' }
const CUSTOMER = {
  call: { label: '顾客来电', text: '到哪了？我有点急', yes: '马上到', no: '' },
  water: { label: '顾客留言', text: `顺路帮带瓶水？送到打赏 ¥${C.waterTipMinor / 10}`, yes: '好的', no: '不带' },
}
/** With less than this share of its time to spare, an offer is tight. */
const TIGHT = 0.2

/**
 * An empty string when there is no order or the order has no note, so the cards needn't check for
 * null.
 */
const noteOf = (order: DeliveryOrder | null) => note(order)?.[1] ?? ''
const loadOf = ({ data, profile }: RiderShift): Load => ({ carrying: orders(data).length, capacity: capacity(profile) })

/**
 * The tone weighs the time to spare against the time left. At time 100 with 200 due, an arrival at
 * 185 spares 15 of 100 s, under TIGHT, and warns; one at 170 spares 30 and is fine. Arriving after
 * the due time is late, and so is an offer that makes another order late, even if it would itself
 * be on time. Only the first such order is named.
 */
function forecastLine({ data, ride, time }: RiderShift, offer: DeliveryOffer): OfferCard['eta'] {
  const { eta, due, hurt } = forecast(data, offer, ride, time)
  if (!Number.isFinite(eta)) return null
  // Turns a moment of the shift into the clock of the game: the seconds from now, as game minutes,
  // on top of the present clock.
  const clock = (at: number) => formatClock(clockOf(data) + minutesOf(at - time))
  const own =
    eta > due ? `预计超时 ${Math.ceil(minutesOf(eta - due))} 分钟` : `预计 ${clock(eta)} 送到 · 限时 ${clock(due)}`
  const other = orderOf(data, hurt[0] ?? '')
  const tone = eta > due || other ? 'late' : (due - eta) / Math.max(1, due - time) < TIGHT ? 'warn' : 'ok'
  return { tone, text: other ? `${own} · 会让 ${dropName(other)} 超时` : own }
}

/**
 * Keyed by the offer object itself, so a line goes when its offer does and nothing has to be
 * cleared.
 */
const forecasts = new WeakMap<DeliveryOffer, { key: string; line: OfferCard['eta'] }>()

/** It searches the plan twice, so it is asked once a second. */
function etaOf(shift: RiderShift, offer: DeliveryOffer): OfferCard['eta'] {
  // The line is worked out anew when the whole second changes, or when an order is added, dropped
  // or moves to another stage. Between 41.0 and 41.9 the key stays the same, so riding on within
  // that second doesn't change the line.
  const key = [Math.floor(shift.time), ...orders(shift.data).map(({ id, stage }) => id + stage)].join()
  if (forecasts.get(offer)?.key !== key) forecasts.set(offer, { key, line: forecastLine(shift, offer) })
  return forecasts.get(offer)!.line
}

export function offerCard(shift: RiderShift, { offer, index, count }: ShownOffer, ring = false): OfferCard {
  const { data, ride, time } = shift
  const { id, kind, floor, lift, prepSeconds } = offer
  // Exactly C.prep[1] seconds still counts as a normal wait; only a longer one is shown as a busy
  // shop, without a time.
  const slow = prepSeconds > C.prep[1]
  // The floor matters only when he goes up, and the stairs are mentioned because they take the
  // place of a lift.
  const upstairs = kind === 'up' ? ` ${floor} 层${lift === 'stairs' ? '（步梯）' : ''}` : ''
  return {
    ...{ kind: 'offer', id, ring, index: index + 1, count, browse: shift.phone.browse, ...loadOf(shift) },
    ...{ pay: amount(offer.payMinor), bonus: amount(offer.bonusMinor) },
    ...{ merchant: shopName(offer), address: dropName(offer), distance: offer.distance },
    toShop: Math.round(distance(ride, merchant(offer.merchantId)!.door)),
    how: kindLabel(kind) + upstairs,
    tags: along(data, offer, ride) ? ['顺路', ...offer.tags] : offer.tags,
    prep: slow ? '商家繁忙' : `出餐约 ${someMinutes(prepSeconds)} 分钟`,
    slow,
    limit: Math.round(minutesOf(offer.promiseSeconds)),
    left: Math.max(0, Math.ceil(offer.expiresAt - time)),
    share: coarse((offer.expiresAt - time) / C.offerLife),
    eta: etaOf(shift, offer),
  }
}

/**
 * An event that doesn't apply leaves a value that is no string, such as false, which the filter
 * removes. The order of the list is the order on the card.
 */
function eventsOf(order: DeliveryOrder): string[] {
  return [
    order.gate && '门禁：车停小区门口，走进去',
    order.water === 'need' && `先去 ${merchant(order.waterAt)?.name} 买水`,
    order.water === 'got' && '带着顾客要的水',
    note(order) && `备注：${noteOf(order)}`,
  ].filter(event => typeof event === 'string')
}

/**
 * Needs at least one order in hand: without a chip there is no next.id to read. The active chip
 * leads, or the first one when none is active, and the rest keep their order.
 */
export function taskCard(shift: RiderShift): TaskCard {
  const { data, run } = shift
  const all = chips(shift)
  const next = all.find(({ active }) => active) ?? all[0]
  const order = orderOf(data, next.id)!
  // An order without a steady value counts as unshaken, at 100.
  const { type, stage, damaged, steady = 100 } = order
  const combo = run?.combo ?? 0
  return {
    kind: 'task',
    next: {
      ...next,
      events: eventsOf(order),
      type: type ? TYPES[type] : '',
      steady: type === 'soup' && stage === 'picked' ? (damaged ? 0 : Math.round(steady)) : null,
    },
    rest: all.filter(chip => chip !== next),
    transfer: canTransfer(data, next.id) ? { id: next.id, cost: transferCost(data) } : null,
    offers: shift.canTakeMore() ? shift.offerList().length : 0,
    over: periodOver(data),
    combo: combo >= 2 ? combo : 0,
    ...loadOf(shift),
  }
}

/**
 * The end of the period outweighs the rest: then the card says so whether or not a run is open.
 * Earnings and the rush line need a run, and the rush line also a further step to reach, so
 * without these they are empty strings.
 */
export function idleCard({ data, profile, run }: RiderShift): IdleCard {
  const over = periodOver(data)
  const { name, count, next, prizeMinor } = rushView(data)
  const before = `${periodLabel(data)} · ${currentPeriod(data).note}`
  return {
    kind: 'idle',
    over,
    title: over ? '饭点结束了' : run ? '正在找附近的单' : '听单中',
    sub: over ? '不再出新单，送完手上的单就收工' : run ? idleText(data) : before,
    net: run ? amount(pendingNetMinor(data)) : '',
    delivered: run?.delivered ?? 0,
    onTime: run?.onTime ?? 0,
    rush: run && next ? `${name}冲单 ${count}/${next} · 奖 ${amount(prizeMinor)}` : '',
    rank: `${rank(profile).name}骑手`,
    service: serviceScore(profile).toFixed(2),
  }
}

/** Of the shop or the door where he stands. */
export function spotCard(
  shift: RiderShift,
  { action, ids = [], label, report }: ContextAction,
): ShopCard | DropCard | null {
  if (action === 'pickup') {
    // Asked afresh, as ids holds only the orders that are ready. With three waiting and one ready,
    // the card lists three drops, says one is ready, and has a wait of 0.
    const waiting = shift.ordersHere()
    const wait = shift.kitchenWait(waiting)
    return {
      kind: 'shop',
      name: shopName(waiting[0]),
      drops: waiting.map(dropName),
      ready: ids.length,
      wait,
      report: !!report,
    }
  }
  const order = orderOf(shift.data, ids[0] ?? '')
  // Actions that concern no order, such as a swap or getting on the bike, carry no ids and so have
  // no card.
  if (!order) return null
  const name = dropName(order)
  if (action === 'deliver') return { kind: 'drop', name, how: kindLabel(order.kind), water: order.water === 'got' }
  if (action === 'enter') {
    return { kind: 'drop', name, how: `送上楼 · ${flatName(order)}`, note: noteOf(order), hint: `停稳后点「${label}」` }
  }
  // What remains is water, as context() gives ids only to this and the three actions above. The
  // name is then the shop that sells it, and the customer's address moves into the hint.
  const shop = merchant(order.waterAt)?.name ?? ''
  return { kind: 'drop', buy: true, name: shop, how: '顺路买水', hint: `停稳后点「买水」，再送 ${name}` }
}

export function insideCard({ data }: RiderShift, { id, done, layout }: BuildingVisit): InsideCard {
  const order = orderOf(data, id)
  const { lift, name } = layout.spec
  // The room is empty once the order is gone from the save, while he may still be inside.
  return { kind: 'inside', done, lift: lift === 'elevator', name, room: order ? flatName(order) : '' }
}

/**
 * Null when the order no longer exists. The progress is what remains of the pop-up's time, so it
 * runs down from 1.
 */
export function customerCard({ data }: RiderShift, { kind, id, left, seconds }: CustomerPopUp): CustomerCard | null {
  const order = orderOf(data, id)
  return order && { kind, name: dropName(order), ...CUSTOMER[kind], progress: coarse(left / seconds) }
}

export function paidCard(result: DeliveryResult, rain: boolean): PaidCard {
  const { bonusMinor, costMinor, stars, reasons, earlyMinor = 0, comboMinor = 0, tipMinor = 0, rushMinor = 0 } = result
  const net = result.incomeMinor - costMinor
  // The bonus already contains the early and the combo part, which have chips of their own, so
  // both are taken out of it. A bonus of 50 with 20 for being early and 10 for the combo leaves 20
  // for being on time.
  const parts: [label: string, minor: number][] = [
    ['配送费', result.payMinor],
    ['准时奖', bonusMinor - earlyMinor - comboMinor],
    ['提前送达', earlyMinor],
    [`连击 ×${result.combo}`, comboMinor],
    ['打赏', tipMinor],
    ['冲单奖', rushMinor],
    ['扣本班花销', -costMinor],
  ]
  // Fewer than five stars can come without a reason, and then a lukewarm line stands in for the
  // complaint.
  const complaint = reasons.length > 0 ? `有点不满意：${reasons.join('、')}` : '还行吧'
  // The praise is picked by a hash of the order's id, so the same order gets the same words again
  // in the same weather. In rain all five lines can come up; otherwise the remainder is taken by
  // 4, which never reaches the last one.
  return {
    kind: 'paid',
    total: `${net < 0 ? '' : '+'}${amount(net)}`,
    chips: parts
      .filter(([, minor]) => minor)
      .map(([label, minor]) => ({ label, amount: amount(minor), cut: minor < 0 })),
    stars,
    comment: stars === 5 ? PRAISE[hash31(result.orderId) % (PRAISE.length - (rain ? 0 : 1))] : complaint,
    late: result.onTime ? 0 : someMinutes(result.lateSeconds),
    name: dropName(result),
  }
}
