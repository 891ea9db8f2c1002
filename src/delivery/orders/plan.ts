// The best order of the rider's stops: the fewest late deliveries, then the fewest late seconds, then the earliest end.
import type { Save } from '../../career/record'
import { deliveryConfig } from '../constants'
import { gridDistance, type Point } from '../district/geometry'
import type { Rider } from '../profile'
import type { DeliveryOrder } from '../record'
import { orders } from '../shift'
import { address, merchant } from '../world'
import { errandSeconds, gateWalk, upSeconds } from './estimates'
import type { DeliveryOffer } from './offers'
import { orderFrom } from './orders'

export interface PlanStop {
  id: string
  stage: 'pickup' | 'deliver'
}

export interface Plan {
  path: PlanStop[]
  /** when each order will have been handed over */
  done: Record<string, number>
}

/** Four orders have 2,520 sequences; six would have millions. */
const SEARCHED = 4

interface Stop {
  order: DeliveryOrder
  door: Point
  /** s until it is done, and then until he rides on */
  service: number
  after: number
  /** of a pickup: the stop that it opens */
  delivery?: Stop
  /** where he must buy water first, and the s that takes */
  via?: { door: Point; seconds: number }
}

function firstStop(order: DeliveryOrder, profile: Rider): Stop {
  const errand = errandSeconds(profile)
  const atShop = errand.to + errand.back
  const { to, back } = order.kind === 'up' ? upSeconds(order, profile) : errand
  const half = gateWalk(order, profile) / 2
  const delivery: Stop = { order, door: address(order.addressId)!.door, service: to + half, after: back + half }
  if (order.stage === 'accepted')
    return { order, door: merchant(order.merchantId)!.door, service: atShop, after: 0, delivery }
  const waterShop = order.water === 'need' && merchant(order.waterAt)
  return waterShop ? { ...delivery, via: { door: waterShop.door, seconds: atShop } } : delivery
}

/** When `stop` is done for a rider who leaves `last`, or else `at`, at `time`. */
function doneAt(stop: Stop, last: Stop | undefined, at: Point, time: number): number {
  const { order, door, via } = stop
  const from = last?.door ?? at
  const metres = via ? gridDistance(from, via.door) + gridDistance(via.door, door) : gridDistance(from, door)
  const arrival = time + metres / deliveryConfig.rideSpeed + (via?.seconds ?? 0)
  if (!stop.delivery) return arrival + stop.service
  const isSameVisit = last?.delivery && last.order.merchantId === order.merchantId
  return Math.max(arrival, order.readyAt) + (isSameVisit ? 0 : stop.service)
}

/** Tries every sequence, on `open` and one path, which it changes and puts back. The first of equals stays. */
function bestSequence(open: Stop[], at: Point, time: number): Stop[] {
  const path: Stop[] = []
  let best = { path: [] as Stop[], late: Infinity, seconds: Infinity, end: Infinity }

  function descend(now: number, late: number, lateSeconds: number): void {
    if (open.length === 0) {
      const seconds = Math.round(lateSeconds)
      if ((late - best.late || seconds - best.seconds || now - best.end) < 0)
        best = { path: [...path], late, seconds, end: now }
    }
    for (let index = 0; index < open.length; index++) {
      const stop = open[index]
      const done = doneAt(stop, path[path.length - 1], at, now)
      const behind = stop.delivery ? 0 : Math.max(0, done - stop.order.dueAt)
      for (let i = index + 1; i < open.length; i++) open[i - 1] = open[i]
      open.pop()
      if (stop.delivery) open.push(stop.delivery)
      path.push(stop)
      descend(done + stop.after, behind > 0 ? late + 1 : late, lateSeconds + behind)
      path.pop()
      if (stop.delivery) open.pop()
      for (let i = open.length; i > index; i--) open[i] = open[i - 1]
      open[index] = stop
    }
  }
  descend(time, 0, 0)
  return best.path
}

function timetable(sequence: Stop[], at: Point, time: number): Plan['done'] {
  const done: Plan['done'] = {}
  let now = time
  sequence.forEach((stop, index) => {
    now = doneAt(stop, sequence[index - 1], at, now)
    if (!stop.delivery) done[stop.order.id] = now
    now += stop.after
  })
  return done
}

export function planFor(held: readonly DeliveryOrder[], profile: Rider, at: Point, time: number): Plan {
  const open = held.map(order => firstStop(order, profile))
  const isSearched = held.length <= SEARCHED
  const path = isSearched
    ? bestSequence(open, at, time)
    : open.sort((a, b) => Number(!!a.delivery) - Number(!!b.delivery) || a.order.dueAt - b.order.dueAt)
  const sequence = isSearched ? path : [...path, ...path.flatMap(stop => stop.delivery ?? [])]
  return {
    path: path.map(({ order, delivery }) => ({ id: order.id, stage: delivery ? 'pickup' : 'deliver' })),
    done: timetable(sequence, at, time),
  }
}

export const plan = (data: Save, at: Point, time: number): PlanStop[] =>
  planFor(orders(data), data.career.delivery, at, time).path

export interface DeliveryForecast {
  /** when the offer would be handed over, and when it would be due */
  eta: number
  due: number
  /** the orders in hand that would be late because of it */
  hurt: string[]
}

export function forecast(data: Save, offer: DeliveryOffer, at: Point, time: number): DeliveryForecast {
  const held = orders(data)
  const order = orderFrom(offer, '__offer', time, held.length)
  const before = planFor(held, data.career.delivery, at, time).done
  const after = planFor([...held, order], data.career.delivery, at, time).done
  const hurt = held.filter(({ id, dueAt }) => after[id] > dueAt && before[id] <= dueAt).map(({ id }) => id)
  return { eta: after[order.id] ?? Infinity, due: order.dueAt, hurt }
}
