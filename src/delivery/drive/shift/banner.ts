// An offer that lies on the rider's way rings on his phone, once, for a few seconds.
import { deliveryConfig as C } from '../../constants'
import type { DeliveryOffer } from '../../orders/offers'
import { along } from '../../orders/orders'
import { periodOver } from '../../periods'
import { orders } from '../../shift'
import { bannerSeconds } from '../../shop/gear'
import { capacity } from '../../standing'
import type { RiderShift } from './shift'

export interface OfferBanner {
  offer: DeliveryOffer
  until: number
}

export const banner = {
  /** He has room for another order, and the period is not over. */
  canTakeMore(): boolean {
    return !periodOver(this.data) && orders(this.data).length < capacity(this.profile)
  },

  bannerReady(): boolean {
    const { page, browse } = this.phone
    const isRiding = this.ride.mode === 'riding' && !this.inside
    const isLooking = page === 'main' && !browse && !this.receipt && !this.hasVerdict()
    return isRiding && isLooking && orders(this.data).length > 0 && this.canTakeMore()
  },

  /** The offer that rings now. */
  ringing(): DeliveryOffer | null {
    const { banner } = this
    const lasts = banner && banner.until > this.time && this.pool.offers.includes(banner.offer)
    return lasts && this.bannerReady() ? banner.offer : null
  },

  bannerTick(): void {
    const { time } = this
    if (!this.ringing()) this.banner = null
    if (this.banner || this.cust || time - this.bannerAt < C.bannerGap || !this.bannerReady()) return
    const offer = this.pool.offers.find(
      it =>
        !this.bannered.has(it) &&
        !this.ignored.has(it) &&
        it.expiresAt - time >= C.bannerSeconds / 2 &&
        along(this.data, it, this.ride),
    )
    if (!offer) return
    this.bannered.add(offer)
    this.banner = { offer, until: Math.min(time + bannerSeconds(this.profile), offer.expiresAt) }
    this.bannerAt = time
    this.family.noti = null
    this.sound('order')
  },
} satisfies ThisType<RiderShift>
