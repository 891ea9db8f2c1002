// The orders in hand, a line each.
import { clamp } from '../../../../core/math'
import type { DeliveryOrder } from '../../../record'
import { minutesOf, orders } from '../../../shift'
import { kindLabel } from '../../../world'
import { dropName, shopName } from '../labels'
import type { Tone } from '../records'
import type { RiderShift } from '../shift'

export interface OrderChip {
  id: string
  stage: 'pickup' | 'deliver'
  name: string
  sub: string
  /** the time left: as a phrase, shortly, and within a ring */
  due: string
  short: string
  mins: string
  share: number
  tone: Tone
  /** he is led there */
  active: boolean
}

/** game minutes left from which it is urgent */
const SOON = 6

export const urgency = (minutesLeft: number): Tone => (minutesLeft < 0 ? 'late' : minutesLeft < SOON ? 'warn' : 'ok')

/** A share in steps that the eye can tell apart: the screen is drawn only when its record changes. */
export const coarse = (share: number): number => Math.round(clamp(share, 0, 1) * 100) / 100

const handOverOf = ({ kind, floor, gate, water }: DeliveryOrder): string =>
  [
    water === 'need' && '先买水',
    kindLabel(kind),
    kind === 'up' && `${floor} 层`,
    gate && '门禁',
    water === 'got' && '带着水',
  ]
    .filter(Boolean)
    .join(' · ')

/** In the order of the plan. */
export function chips({ data, planned, target, time }: RiderShift): OrderChip[] {
  const place = ({ id }: DeliveryOrder) => planned.findIndex(stop => stop.id === id) + 1 || planned.length + 1
  return [...orders(data)]
    .sort((a, b) => place(a) - place(b))
    .map(order => {
      const left = minutesOf(order.dueAt - time)
      const minutes = Math.ceil(Math.abs(left))
      return {
        id: order.id,
        ...(order.stage === 'accepted'
          ? { stage: 'pickup', name: shopName(order), sub: `取餐后送 ${dropName(order)}` }
          : { stage: 'deliver', name: dropName(order), sub: handOverOf(order) }),
        ...(left < 0
          ? { due: `超时 ${minutes} 分`, short: `超${minutes}分`, mins: '超' }
          : { due: `剩 ${minutes} 分`, short: `${minutes}分`, mins: `${minutes}` }),
        share: coarse((order.dueAt - time) / Math.max(1, order.dueAt - order.acceptedAt)),
        tone: urgency(left),
        active: order.id === target,
      }
    })
}
