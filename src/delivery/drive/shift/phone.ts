// What the rider does on his phone: its pages, and leafing through the offers.
import { distance } from '../../district/geometry'
import type { DeliveryOffer } from '../../orders/offers'
import { along } from '../../orders/orders'
import { merchant } from '../../world'
import type { PaidCard } from './models/cards'
import type { RiderShift } from './shift'

const PAGES = ['main', 'shift', 'family'] as const

export interface PhoneState {
  page: (typeof PAGES)[number]
  /** he looks at offers although he has orders */
  browse: boolean
  offerId: string | null
  paid: { until: number; card: PaidCard } | null
  collapsed: boolean
}

export interface ShownOffer {
  offer: DeliveryOffer
  index: number
  count: number
}

export const phone = {
  mainPage(): void {
    this.phone.page = 'main'
    this.phone.browse = false
  },

  setPage(name: string): void {
    const page = PAGES.find(it => it === name)
    if (!page) return
    this.phone.page = page
    if (page === 'main') return
    this.banner = null
    this.phone.browse = false
  },

  fold(collapsed: boolean): void {
    if (!this.slideAllowed()) return
    this.phone.collapsed = collapsed
  },

  phoneReset(): void {
    this.stage.screen.forgetPhonePlace()
    this.saveLayout('phoneLayouts')
  },

  paidCard(): PaidCard | null {
    const { paid } = this.phone
    return paid && paid.until > this.time ? paid.card : null
  },

  browseOffers(): void {
    Object.assign(this.phone, { page: 'main', browse: true, paid: null })
  },

  /** Those on his way first, then the nearest shop. */
  offerList(): DeliveryOffer[] {
    const { data, ride } = this
    const isAlong = (offer: DeliveryOffer) => Number(along(data, offer, ride))
    const away = (offer: DeliveryOffer) => distance(ride, merchant(offer.merchantId)!.door)
    return this.pool.offers
      .filter(offer => !this.ignored.has(offer))
      .sort((a, b) => isAlong(b) - isAlong(a) || away(a) - away(b))
  },

  /** It stays as long as it can be had: the list's order changes as he rides, and no card may jump under his finger. */
  shownOffer(): ShownOffer | null {
    const list = this.offerList()
    const index = Math.max(
      0,
      list.findIndex(({ id }) => id === this.phone.offerId),
    )
    const offer = list[index]
    this.phone.offerId = offer?.id ?? null
    return offer ? { offer, index, count: list.length } : null
  },

  nextOffer(): void {
    const list = this.offerList()
    const index = list.findIndex(({ id }) => id === this.phone.offerId)
    this.phone.offerId = list[(index + 1) % list.length]?.id ?? null
  },

  skipOffer(id: string): void {
    const offer = this.pool.offers.find(it => it.id === id)
    if (offer) this.ignored.add(offer)
    if (this.banner?.offer === offer) this.banner = null
    this.phone.offerId = null
  },
} satisfies ThisType<RiderShift>
