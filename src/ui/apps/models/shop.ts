// 逛逛: all that can be bought for the taxi, on one page.
import type { Career, Save } from '../../../career/record'
import { money } from '../../../core/money'
import { TIERS } from '../../../taxi/driver/tiers'
import { type Asset, owns } from '../../../taxi/garage/assets'
import { GLOWS, HORNS } from '../../../taxi/garage/cabin-items'
import { CARS, type TaxiCar } from '../../../taxi/garage/cars'
import {
  allowedActions,
  type CharmOffer,
  carForSale,
  charmOffers,
  choice,
  forSale,
  inUse,
  type OfferButton,
  refusal,
  type Saving,
  whileSaving,
} from './offers'

type StyleKind = 'horn' | 'glow'

export interface ShopSnapshot {
  cash: string
  hasShift: boolean
  /** an order is not paid yet */
  busy: boolean
  cars: { id: string; name: string; product: string; desc: string; button: OfferButton }[]
  charms: CharmOffer[]
  styles: {
    id: StyleKind
    label: string
    items: { id: string; name: string; desc: string; color: string; button: OfferButton }[]
  }[]
  saving: Saving
  closeLabel: string
  actions: string[]
}

export interface ShopFacts {
  saving: Saving
  driving: boolean
  unpaid: boolean
  waitingCar: string | null
}

/**
 * The kind does triple duty: it names the Career field that holds the style in use, the group
 * asked of owns, and a part of the action string, as in sty-buy:horn: followed by the item's id.
 */
const STYLES: [id: StyleKind, label: string, items: readonly (Asset & { desc: string; col?: string })[]][] = [
  ['horn', '喇叭', HORNS],
  ['glow', '氛围灯', GLOWS],
]
const UNLIT = '#3a3d44'

/**
 * Order matters. The current car and the one waiting for the order to end are settled before
 * ownership, so neither gets a car-use action. A car that is not owned goes on to the tier and
 * cash checks in carForSale.
 */
function carButton(car: TaxiCar, career: Career, waitingCar: string | null): OfferButton {
  if (career.car === car.id) return inUse('开着呢', '正在开这辆车')
  if (waitingCar === car.id) return refusal('这单后换上', '这单结束后自动换上')
  return owns(career, 'car', car.id) ? choice('换上', `car-use:${car.id}`) : carForSale(car, career)
}

function styleButton(kind: StyleKind, item: Asset, career: Career): OfferButton {
  const { id, lvT } = item
  if (career[kind] === id) return inUse('用着呢', '正在用这个')
  if (owns(career, kind, id)) return choice('换上', `sty-use:${kind}:${id}`)
  // A missing or zero lvT means the item is for sale. Otherwise it comes with a tier and has no
  // buy action: lvT 3 takes its label and reason from TIERS[3] and shows medal 3.
  if (!lvT) return forSale(item, career, `sty-buy:${kind}:${id}`)
  return { ...refusal(`${TIERS[lvT].short}送`, `升到${TIERS[lvT].name}自动送`), medal: lvT }
}

export function projectShop({ career, shift }: Save, { saving, driving, unpaid, waitingCar }: ShopFacts): ShopSnapshot {
  const { pending } = saving
  const cars = CARS.map(car => {
    const { id, name, product, desc } = car
    return { id, name, product, desc, button: whileSaving(carButton(car, career, waitingCar), pending) }
  })
  const charms = charmOffers(career, pending)
  const styles = STYLES.map(([kind, label, items]) => ({
    id: kind,
    label,
    items: items.map(item => {
      const { id, name, desc, col } = item
      return { id, name, desc, color: col || UNLIT, button: whileSaving(styleButton(kind, item, career), pending) }
    }),
  }))
  // The allowed actions are read off the finished buttons, so what can be pressed and what is
  // allowed stay in step. While a save is pending that list gives way to retry and help, and close
  // goes too.
  const buttons = [...cars, ...charms, ...styles.flatMap(({ items }) => items)].map(({ button }) => button)
  return {
    ...{ cars, charms, styles, saving },
    cash: money(career.cash),
    hasShift: !!shift,
    busy: unpaid,
    closeLabel: driving ? '回去开车' : '回车库',
    actions: pending ? ['asset-retry', 'save-help'] : ['close', ...allowedActions(buttons)],
  }
}
