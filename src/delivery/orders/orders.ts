// An order from its acceptance to the customer's door. On the live save: no money moves.
import type { Save } from '../../career/record'
import { deliveryConfig as C } from '../constants'
import { distance, type Point } from '../district/geometry'
import { shiftPeriod } from '../periods'
import { count, unlessEmpty } from '../profile'
import type { DeliveryOrder, Errand, RiderPose } from '../record'
import { start } from '../run'
import { advance, isShift, minutesOf, orderOf, orders, runOf, timeAt, workOf } from '../shift'
import { capacity, serve } from '../standing'
import { address, merchant, near } from '../world'
import type { DeliveryOffer } from './offers'

/** An empty `reason`: there is nothing to do here, and nothing to explain. */
export interface Permission {
  ok: boolean
  reason?: string
  /** s until the food is ready */
  wait?: number
}

export const refused = (reason = ''): Permission => ({ ok: false, reason })

/** Its shop is near the rider, and its address near one that he goes to anyway. */
export function along(data: Save, { merchantId, addressId }: Errand, at: Point): boolean {
  const shop = merchant(merchantId)
  const drop = address(addressId)
  if (!shop || !drop || !(distance(at, shop.door) <= C.alongShop)) return false
  return orders(data).some(order => distance(address(order.addressId)!.door, drop.door) <= C.alongDrop)
}

/** The order that an offer becomes at `time`, beside `inHand` others. */
export function orderFrom(offer: DeliveryOffer, id: string, time: number, inHand: number): DeliveryOrder {
  const { merchantId, addressId, kind, distance, payMinor, bonusMinor, floor, room, lift, note, gate, type } = offer
  return {
    ...{ id, merchantId, addressId, kind, distance, payMinor, bonusMinor },
    acceptedAt: time,
    readyAt: time + offer.prepSeconds,
    dueAt: time + offer.promiseSeconds + C.stackExtra * inHand,
    stage: 'accepted',
    ...(kind === 'up' && { floor, room, lift, ...(note !== undefined && { note }) }),
    ...unlessEmpty({ gate, type }),
    ...(offer.call && { call: 'due' }),
    ...(offer.water && { water: 'ask' }),
    ...(type === 'soup' && { steady: 100 }),
  }
}

/** The first one starts the shift. */
export function accept(
  data: Save,
  offer: DeliveryOffer | null | undefined,
  time: number,
  at?: RiderPose,
): DeliveryOrder {
  if (!data.career.delivery || !offer || !(offer.expiresAt > time)) throw new Error('这张单已经被抢走了')
  if (!isShift(data.shift)) start(data, at)
  const { shift, run, profile } = workOf(data)!
  if (run.orders.length >= capacity(profile)) throw new Error('手上的单满了，先送完一单')
  if (shift.start + minutesOf(timeAt(run, time)) >= shiftPeriod(shift).to) throw new Error('饭点结束了，不再接新单')

  const order = orderFrom(offer, `${run.runId}:${++run.orderSeq}`, advance(shift, time), run.orders.length)
  if (at && along(data, offer, at)) order.along = true
  run.orders.push(order)
  profile.revision++
  return order
}

/** Brings the shift to `time` for a change to one of its orders. */
function change(data: Save, id: string, time: number) {
  const work = workOf(data)!
  work.profile.revision++
  return { ...work, order: orderOf(data, id)!, now: advance(work.shift, time) }
}

const isAtShop = (order: DeliveryOrder, at: Point) => near(at, merchant(order.merchantId)?.door)

export function canPickup(data: Save, id: string, time: number, at: Point): Permission {
  const order = orderOf(data, id)
  if (order?.stage !== 'accepted') return refused()
  if (!isAtShop(order, at)) return refused('到店再取餐')
  const wait = order.readyAt - timeAt(runOf(data)!, time)
  return wait > 0 ? { ...refused('出餐中'), wait } : { ok: true }
}

export function pickup(data: Save, id: string, time: number, at: Point): DeliveryOrder {
  const { ok, reason } = canPickup(data, id, time, at)
  if (!ok) throw new Error(reason || '这单不能取餐')
  const { order, now } = change(data, id, time)
  order.stage = 'picked'
  order.pickedAt = now
  return order
}

export function canDeliver(data: Save, id: string, at: Point): Permission {
  const order = orderOf(data, id)
  if (order?.stage !== 'picked') return refused()
  return near(at, address(order.addressId)?.door) ? { ok: true } : refused('到楼下再送达')
}

/** s of waiting that still lie ahead, beyond the usual kitchen that the time limit has counted. */
const overdue = ({ readyAt, acceptedAt }: DeliveryOrder, time: number) =>
  readyAt - Math.max(time, acceptedAt + C.prep[1])

export function canReport(data: Save, id: string, time: number, at: Point): boolean {
  const order = orderOf(data, id)
  if (order?.stage !== 'accepted' || order.reported) return false
  return isAtShop(order, at) && overdue(order, timeAt(runOf(data)!, time)) > C.reportAfter
}

/** Reports a slow kitchen. Returns the seconds that he gains. */
export function report(data: Save, id: string, time: number, at: Point): number {
  if (!canReport(data, id, time, at)) throw new Error('现在不能报备')
  const { order, now } = change(data, id, time)
  const extra = Math.round(overdue(order, now))
  order.dueAt += extra
  order.reported = true
  return extra
}

export const canTransfer = (data: Save, id: string): boolean => orderOf(data, id)?.stage === 'accepted'

/** The next one that he hands on will lower his service score. */
export const transferCost = (data: Save): boolean => (runOf(data)?.transfers ?? 0) >= C.serviceScore.freeTransfers

/** Hands an order on to another rider. */
export function transfer(data: Save, id: string, time: number): { free: boolean } {
  if (!canTransfer(data, id)) throw new Error('取了餐的单不能转')
  const free = !transferCost(data)
  const { run, profile, order } = change(data, id, time)
  count(run, 'transfers')
  if (!free) serve(profile, C.serviceScore.cancelStars)
  run.orders = run.orders.filter(it => it !== order)
  return { free }
}
