// The one thing that the rider can do where he stands.

import { deliveryConfig as C } from '../../constants'
import { distance } from '../../district/geometry'
import { canSwap } from '../../money/battery'
import { canBuyWater } from '../../orders/customers'
import { canDeliver, canReport } from '../../orders/orders'
import type { DeliveryOrder } from '../../record'
import { orders } from '../../shift'
import { kindLabel, merchant, near } from '../../world'
import { type DeliveryRide, MOUNT_REACH } from '../ride'
import { amount } from './labels'
import type { ContextAction, Handling } from './records'
import type { RiderShift } from './shift'

export const SWAP_LABEL = `换电 ${amount(C.swapMinor)}`

const DROP_ICONS = { locker: 'box', desk: 'door', door: 'bag' } as const

/**
 * The reason follows the first obstacle. While riding, an unstable bike must stop first, and a
 * stable one that still has no dismount spot is hemmed in on both sides. On foot, a distance of
 * MOUNT_REACH or more asks him to walk nearer, and anything less to stand still.
 */
function mounting(ride: DeliveryRide): ContextAction {
  if (ride.mode === 'riding') {
    const why = ride.stable() ? '两边都被挡住了，挪开一点再下车' : '先停稳再下车'
    return { action: 'dismount', label: '下车', icon: 'walk', allowed: !!ride.dismountSpot(), why }
  }
  const why = distance(ride, ride.bike) >= MOUNT_REACH ? '走到电动车旁边再上车' : '站稳再上车'
  return { action: 'mount', label: '上车', icon: 'bike', allowed: ride.canMount(), why }
}

/**
 * An order of kind 'up' is carried upstairs, so he enters the building first; the other kinds are
 * handed over at the spot. DROP_ICONS has no icon for 'up', so that case must be split off before
 * the lookup.
 */
function dropping({ id, kind, room }: DeliveryOrder, allowed: boolean): ContextAction {
  const common = { ids: [id], allowed }
  return kind === 'up'
    ? { ...common, action: 'enter', label: `进楼 · ${room}`, icon: 'door', why: '先停稳再进楼' }
    : { ...common, action: 'deliver', label: kindLabel(kind), icon: DROP_ICONS[kind], why: '先停稳再送达' }
}

export const context = {
  // The first match wins: a running errand, an action on the spot, the building, then on the
  // street water, a drop, a pickup, a battery swap, and last getting on or off. Moving a line
  // changes what he is offered where two things are possible at once.
  context(): ContextAction {
    const { data, errand, handling, inside, ride } = this
    // The errand keeps the action that began it, while the label follows its phase. With allowed
    // false it can't be begun a second time.
    if (errand) return { ...errand.ctx, label: this.errandLabel(errand), allowed: false, why: '' }
    if (handling) return { action: handling.action, label: handling.label, icon: handling.icon, allowed: false }
    if (inside) return this.insideContext(inside)

    // An action in reach is offered even while he still rolls, but switched off and with the
    // reason why.
    const allowed = ride.stable()
    const water = canBuyWater(data, ride)
    if (water) return { action: 'water', ids: [water.id], label: '买水', icon: 'bag', allowed, why: '先停稳再买水' }
    const drop = orders(data).find(({ id }) => canDeliver(data, id, ride).ok)
    if (drop) return dropping(drop, allowed)
    // Asked before the pickup, which would hide a swap at the same place: the pickup carries it
    // along as a flag.
    const swap = canSwap(data, ride).ok
    const waiting = this.ordersHere()
    if (waiting.length > 0) return { action: 'pickup', icon: 'bag', swap, ...this.pickingUp(waiting) }
    return swap ? { action: 'swap', label: SWAP_LABEL, icon: 'bike', allowed, why: '先停稳再换电' } : mounting(ride)
  },

  /** Those that are to be picked up at the shop where he is. */
  ordersHere(): DeliveryOrder[] {
    return orders(this.data).filter(it => it.stage === 'accepted' && near(this.ride, merchant(it.merchantId)?.door))
  },

  /** Whole seconds until the first of them is ready. */
  kitchenWait(waiting: readonly DeliveryOrder[]): number {
    // With orders ready at 130 and 142 and the time at 120.5, 9.5 s are left, shown as 10. An
    // empty list would give Infinity, so ask only when something is waiting.
    return Math.max(0, Math.ceil(Math.min(...waiting.map(({ readyAt }) => readyAt)) - this.time))
  },

  pickingUp(waiting: readonly DeliveryOrder[]): Omit<ContextAction, 'action' | 'icon'> {
    const { data, ride, time } = this
    // Only what is ready is picked up. At time 100, with orders ready at 90 and 120, ids holds the
    // first one and the second stays behind. The countdown below is reached only when none is
    // ready.
    const ids = waiting.filter(({ readyAt }) => time >= readyAt).map(({ id }) => id)
    const label = ids.length > 1 ? `取餐 ×${ids.length}` : '取餐'
    if (ids.length > 0) return { ids, label, allowed: ride.stable(), why: '先停稳再取餐' }
    const wait = this.kitchenWait(waiting)
    const report = waiting.find(({ id }) => canReport(data, id, time, ride))?.id
    return { ids, label: `出餐中 ${wait} 秒`, allowed: false, why: `商家还在出餐，再等 ${wait} 秒`, report }
  },

  mountControl(): ContextAction | null {
    if (this.inside) return null
    // When input isn't allowed the button stays, switched off and without a reason. Otherwise the
    // spread of false adds nothing.
    return { ...mounting(this.ride), ...(!this.inputAllowed() && { allowed: false, why: '' }) }
  },

  /** Begins a short action on the spot. */
  handle(what: Omit<Handling, 't' | 'dur'>, seconds: number): void {
    // handlingTick() counts t up and calls finishHandling() once it reaches dur. Until then
    // intent() keeps him standing.
    this.release()
    this.ride.v = 0
    this.handling = { ...what, t: 0, dur: seconds }
  },
} satisfies ThisType<RiderShift>
