// Where the rider is led: to the next stop of the plan, to the order that he chose, or to a battery cabinet.

import { deliveryConfig as C } from '../../constants'
import { nearest, type Pose } from '../../district/geometry'
import { canSwapSomewhere } from '../../money/battery'
import { plan } from '../../orders/plan'
import type { DeliveryOrder } from '../../record'
import { minutesOf, orderOf } from '../../shift'
import { address, kindLabel, merchant, world } from '../../world'
import { Guide } from '../routes/guide'
import { dropName, flatName } from './labels'
import type { NavStrip } from './records'
import type { RiderShift } from './shift'

/** The shop that an order leads to next: for the meal, or for the customer's water. */
const nextShop = ({ stage, merchantId, water, waterAt }: DeliveryOrder): string | undefined =>
  stage === 'accepted' ? merchantId : water === 'need' ? waterAt : undefined

const poiOf = (order: DeliveryOrder): string =>
  nextShop(order) ? `merchant:${nextShop(order)}` : `address:${order.addressId}`

export const nextDoor = (order: DeliveryOrder): Pose => (merchant(nextShop(order)) ?? address(order.addressId))!.door

function errandOf(order: DeliveryOrder, name: string): Pick<NavStrip, 'place' | 'hint' | 'ban'> {
  if (order.stage === 'accepted') return { place: `取餐 · ${name}`, hint: '停稳后在手机上滑动取餐' }
  if (order.water === 'need') return { place: `买水 · ${name}`, hint: `停稳后点「买水」，再送 ${dropName(order)}` }
  const place = `送餐 · ${name}`
  if (order.gate) return { place, ban: true, hint: '小区门岗不让电动车进：停在门口，下车走进去' }
  if (order.kind === 'up') return { place, hint: `停稳后点「进楼」，送到 ${flatName(order)}` }
  return { place, hint: `停稳后滑动确认${kindLabel(order.kind)}` }
}

export const targeting = {
  targetOrder(): DeliveryOrder | null {
    return this.target ? orderOf(this.data, this.target) : null
  },

  /** On events only, never on the way: the target shall not jump. A pin holds until its order is gone. */
  retarget(keepPlan = false): void {
    if (!this.targetOrder()) this.pinned = false
    if (!keepPlan) this.planned = plan(this.data, this.ride, this.time)
    this.cabinet = this.target === 'swap' ? nearest(world().cabinets, this.ride, ({ door }) => door) : null
    if (!this.cabinet && !this.pinned) this.target = this.planned[0]?.id ?? null
    const order = this.targetOrder()
    const poi = this.cabinet ? `merchant:${this.cabinet.merchantId}` : order && poiOf(order)
    if (poi === (this.guide?.poiId ?? null)) return
    this.guide = poi ? new Guide(this.nav, poi) : null
    this.navState = null
  },

  /** The plan stays, or the cards would change places under his finger. */
  aim(target: string): void {
    this.target = target
    this.pinned = target !== 'swap'
    this.retarget(true)
  },

  chooseTarget(target: string): void {
    if (target === 'swap' && !canSwapSomewhere(this.data)) {
      this.flash('电量充足，还不用换电')
      return
    }
    this.mainPage()
    this.aim(target)
  },

  navModel(): NavStrip | null {
    if (this.inside) return this.insideNav(this.inside)
    const { cabinet, navState } = this
    const order = this.targetOrder()
    if (!navState) return null
    const { next, toNext, remaining, arrived, poi } = navState
    const errand = cabinet
      ? { place: `换电 · ${cabinet.name}`, hint: '停稳后点「换电」' }
      : order && errandOf(order, poi.name)
    if (!errand) return null
    return {
      ...{ kind: next.kind, text: next.text, road: next.kind === 'arrive' ? '' : next.road, side: next.side ?? '' },
      ...{ toNext: Math.round(toNext), remaining: Math.round(remaining), arrived },
      eta: Math.max(1, Math.ceil(minutesOf(remaining / C.rideSpeed))),
      ...errand,
    }
  },
} satisfies ThisType<RiderShift>
