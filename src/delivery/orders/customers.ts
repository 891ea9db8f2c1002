// What a customer wants while his meal is on the way: to hear that it is coming, or a bottle of water.
import type { Save } from '../../career/record'
import { deliveryConfig } from '../constants'
import { nearest, type Point } from '../district/geometry'
import type { DeliveryOrder } from '../record'
import { orderOf, orders } from '../shift'
import { type Merchant, merchant, near, world } from '../world'

function update({ career }: Save, order: DeliveryOrder, fields: Partial<DeliveryOrder>): DeliveryOrder {
  career.delivery!.revision++
  return Object.assign(order, fields)
}

/** A call rings once. */
export function callRang(data: Save, id: string): DeliveryOrder | null {
  const order = orderOf(data, id)
  return order?.call === 'due' ? update(data, order, { call: 'rang' }) : order
}

export function answerCall(data: Save, id: string): boolean {
  const order = orderOf(data, id)
  if (order?.call !== 'rang') return false
  update(data, order, { call: 'replied' })
  return true
}

function waterShop(point: Point): Merchant | null {
  const shops = [...world().merchants.values()].filter(({ id }) => deliveryConfig.waterShops.includes(id))
  return nearest(shops, point, shop => shop.door)
}

/** Tells whether he now has a shop to go to. */
export function answerWater(data: Save, id: string, yes: boolean, at: Point): boolean {
  const order = orderOf(data, id)
  if (order?.water !== 'ask') return false
  const shop = yes && waterShop(at)
  update(data, order, shop ? { water: 'need', waterAt: shop.id } : { water: 'no' })
  return !!shop
}

export const canBuyWater = (data: Save, at: Point): DeliveryOrder | null =>
  orders(data).find(({ water, waterAt }) => water === 'need' && near(at, merchant(waterAt)?.door)) ?? null

export function buyWater(data: Save, at: Point): DeliveryOrder {
  const order = canBuyWater(data, at)
  if (!order) throw new Error('到店再买水')
  return update(data, order, { water: 'got' })
}
