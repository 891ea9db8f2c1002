// What the customer thinks of a delivery: his stars, and his tip.
import { hash31 } from '../../core/hash'
import { deliveryConfig as C, type CustomerNote, type Handoff, type MealPeriod } from '../constants'
import { streamOf } from '../periods'
import type { DeliveryOrder, DeliveryProfile, Errand } from '../record'
import { minutesOf } from '../shift'
import { sticker } from '../shop/gear'

/** game minutes late beyond which it costs a second star */
const VERY_LATE = 10

export const note = (order: Pick<Errand, 'note'> | null | undefined): CustomerNote | null =>
  C.notes[order?.note ?? -1] ?? null

/** By the rider's own fault. */
export const isSpilled = ({ damaged, excused }: DeliveryOrder): boolean => !!damaged && !excused

function starsForLateness({ dueAt, call }: DeliveryOrder, time: number, warm: boolean): number {
  const minutes = minutesOf(time - dueAt)
  if (minutes <= (warm ? C.warmLateMinutes : 0)) return 0
  return (minutes > VERY_LATE ? 2 : 1) - (call === 'replied' ? 1 : 0)
}

/** `wet`: in rain without a raincoat. `warm`: the meal came in a heated bag. */
export function rate(
  order: DeliveryOrder,
  time: number,
  wet = false,
  handoff?: Handoff | null,
  warm = false,
): { stars: number; reasons: string[] } {
  const wish = note(order)?.[0]
  const reasons: string[] = []
  let stars = 5
  const lose = (lost: number | boolean, reason: string) => {
    stars -= Number(lost)
    if (lost) reasons.push(reason)
  }
  lose(starsForLateness(order, time, warm), '超时')
  lose(isSpilled(order), '餐洒了')
  lose(!!order.violations, '路上违章')
  lose(!!wish && !!handoff && handoff !== wish, '没按备注')
  lose(order.water === 'need', '答应的水没带')
  lose(wet && stars === 5, '雨天没穿雨衣')
  return { stars: Math.max(1, stars), reasons }
}

/** The order's id decides it, so that a delivery that is made again brings the same. */
export function tip(
  profile: DeliveryProfile,
  order: DeliveryOrder,
  onTime: boolean,
  stars: number,
  period?: MealPeriod | null,
): number {
  if (!onTime || stars < 5) return 0
  const random = streamOf(profile.seed ^ hash31(order.id))
  const chance = (sticker(profile) === 'heart' ? C.heartTipShare : C.tipShare) + (period?.tip ?? 0)
  const [least, most] = C.tipMinor
  return random() < chance ? least + Math.floor(random() * ((most - least) / 10 + 1)) * 10 : 0
}
