// The button beside a thing that can be owned. One that may not act stays in sight, and says why.
import type { Career } from '../../../career/record'
import { money } from '../../../core/money'
import { type Asset, owns } from '../../../taxi/garage/assets'
import { CHARMS } from '../../../taxi/garage/cabin-items'
import { carAccess, type TaxiCar } from '../../../taxi/garage/cars'
import type { PendingChange } from '../../home/models/garage-model'

export interface OfferButton {
  label: string
  className: 'using' | 'buy' | ''
  action: string
  disabled: boolean
  /** empty while it may act */
  why: string
  /** the tier that gives the thing */
  medal?: number
}

/** The write that a page waits for. */
export interface Saving extends PendingChange {
  pending: boolean
}

/**
 * No change at all becomes an idle state, with both flags false and both texts empty, so a page
 * can read the fields without a null check. Any change object counts as pending, even one that
 * carries an error.
 */
export const savingOf = (change: PendingChange | null): Saving => ({
  pending: !!change,
  busy: change?.busy ?? false,
  error: change?.error ?? '',
  label: change?.label ?? '',
})

export const choice = (label: string, action: string): OfferButton => ({
  label,
  className: '',
  action,
  disabled: false,
  why: '',
})

/**
 * The empty action marks a button that leads nowhere: allowedActions skips it before it even looks
 * at disabled.
 */
export const refusal = (label: string, why: string): OfferButton => ({ ...choice(label, ''), disabled: true, why })

export const inUse = (label: string, why: string): OfferButton => ({ ...refusal(label, why), className: 'using' })

export function forSale({ price }: Pick<Asset, 'price'>, { cash }: Pick<Career, 'cash'>, action: string): OfferButton {
  // The text also decides disabled, so the two cannot disagree. Cash equal to the price is enough;
  // with 250 in hand and a price of 300 the button stays shut and names the missing 50.
  const why = cash < price ? `存款还差 ${money(price - cash)}` : ''
  return { label: `¥${price} 买`, className: 'buy', action, disabled: !!why, why }
}

/**
 * Keeps label and action but replaces an earlier reason, so during a save a refused button gives
 * this one too.
 */
export const whileSaving = (button: OfferButton, pending: boolean): OfferButton =>
  pending ? { ...button, disabled: true, why: '请先确认这笔保存' } : button

/** Of a car that the driver does not own. */
export function carForSale(car: TaxiCar, career: Career): OfferButton {
  // Ownership is not tested here. The caller rules it out first, or an owned car would be offered
  // again.
  const { allowed, tierName } = carAccess(car, career)
  return allowed ? forSale(car, career, `buy:${car.id}`) : refusal(`${tierName}解锁`, `升到${tierName}后可以买`)
}

export const allowedActions = (buttons: readonly ({ action: string; disabled: boolean } | null)[]): string[] =>
  buttons.flatMap(button => (button?.action && !button.disabled ? [button.action] : []))

export interface CharmOffer {
  id: string
  name: string
  perk: string
  button: OfferButton
}

const FROM_THE_BOOK = '落霞路书四页都点满自动送'

export const charmOffers = (career: Career, pending: boolean): CharmOffer[] =>
  CHARMS.map(charm => {
    const { id, name, perk, gift } = charm
    const offer = (button: OfferButton, text = perk) => ({ id, name, perk: text, button: whileSaving(button, pending) })
    if (career.charm === id) return offer(inUse('挂着呢', '正挂在车里'))
    if (owns(career, 'charm', id)) return offer(choice('挂上', `charm-use:${id}`))
    // Must stay ahead of the sale below: a gift charm is not sold, whatever price it carries.
    if (gift) return offer(refusal('路书送', FROM_THE_BOOK), `${FROM_THE_BOOK} · ${perk}`)
    return offer(forSale(charm, career, `charm-buy:${id}`))
  })
