// Short texts that several of the rider's screens and messages share.
import type { Save } from '../../../career/record'
import { formatClock } from '../../../core/figures'
import { money } from '../../../core/money'
import type { PlanStop } from '../../orders/plan'
import { currentPeriod, periodOver } from '../../periods'
import type { Errand } from '../../record'
import { minutesOf, orderOf, orders, runOf } from '../../shift'
import { address, merchant } from '../../world'

export const amount = (minor: number): string => money(minor / 10)

/** Real seconds as whole game minutes, at least one. */
export const someMinutes = (seconds: number): number => Math.max(1, Math.round(minutesOf(seconds)))

export const shopName = ({ merchantId }: Pick<Errand, 'merchantId'>): string => merchant(merchantId)?.name ?? ''
export const dropName = ({ addressId }: Pick<Errand, 'addressId'>): string => address(addressId)?.name ?? ''
export const flatName = ({ floor, room }: Errand): string => `${floor} 层 ${room} 室`

export function stopLabel(data: Save, { id, stage }: PlanStop): string {
  const order = orderOf(data, id)
  if (!order) return ''
  return stage === 'pickup' ? `去 ${shopName(order)} 取餐` : `送 ${dropName(order)}`
}

export function periodLabel(data: Save): string {
  const { name, from, to } = currentPeriod(data)
  return `${name} ${formatClock(from)}–${formatClock(to)}`
}

/** The period is over, and he still has orders in hand. */
export const lastOrdersText = (data: Save): string => `${currentPeriod(data).name}结束，送完手上的单收工`

/** While he is led nowhere. */
export function idleText(data: Save): string {
  const { name, to } = currentPeriod(data)
  if (!runOf(data)) return `${periodLabel(data)} · 接到第一单开工`
  if (!periodOver(data)) return `${name}到 ${formatClock(to)}`
  return orders(data).length > 0 ? lastOrdersText(data) : `${name}结束了，正在收工`
}
