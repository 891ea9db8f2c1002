// An offer that lies on the rider's way rings on his phone, once, for a few seconds.
import { deliveryConfig as C } from '../../constants'
import type { DeliveryOffer } from '../../orders/offers'
import { along } from '../../orders/orders'
import { periodOver } from '../../periods'
import { orders } from '../../shift'
import { bannerSeconds } from '../../shop/gear'
import { capacity } from '../../standing'
import { kindLabel } from '../../world'
import { amount, dropName, shopName } from './labels'
import type { RiderShift } from './shift'

export interface OfferBanner {
  offer: DeliveryOffer
  until: number
  /** its whole length */
  seconds: number
}

export interface BannerModel extends Record<'id' | 'pay' | 'merchant' | 'address' | 'kind', string> {
  /** in s, and as a share of its length */
  left: number
  progress: number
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

  /** What rings, in brief. The phone shows the offer's whole card, and keeps it through a pause or a save. */
  bannerModel(): BannerModel | null {
    const offer = this.ringing()
    if (!offer || this.paused || this.saving) return null
    const { until, seconds } = this.banner!
    const left = until - this.time
    return {
      ...{ id: offer.id, pay: amount(offer.payMinor), merchant: shopName(offer), address: dropName(offer) },
      kind: kindLabel(offer.kind) + (offer.kind === 'up' ? ` ${offer.floor} 层` : ''),
      left: Math.ceil(left),
      progress: Math.min(1, left / seconds),
    }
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
    const until = Math.min(time + bannerSeconds(this.profile), offer.expiresAt)
    this.banner = { offer, until, seconds: until - time }
    this.bannerAt = time
    this.family.noti = null
    this.sound('order')
  },
} satisfies ThisType<RiderShift>
