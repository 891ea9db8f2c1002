// Short texts that several of the rider's screens and messages share.
import type { Save } from '../../../career/record'
import { formatClock } from '../../../core/figures'
import { money } from '../../../core/money'
import type { PlanStop } from '../../orders/plan'
import { currentPeriod, periodOver } from '../../periods'
import type { Errand } from '../../record'
import { minutesOf, orderOf, runOf } from '../../shift'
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

/** With no order in hand. */
export function idleText(data: Save): string {
  const { name, to } = currentPeriod(data)
  if (!runOf(data)) return `${periodLabel(data)} · 接到第一单开工`
  return periodOver(data) ? `${name}结束了，正在收工` : `${name}到 ${formatClock(to)}`
}
