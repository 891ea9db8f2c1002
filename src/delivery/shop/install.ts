/*
 * Sells the delivery App to a career and holds the money steps that the gear shop shares. Prices
 * are in tenths of a yuan while cash is compared and spent in yuan, hence the divisions by 10. The
 * model for the install sheet reads the save and names what stands against an install; the install
 * itself asks that model first, then pays, makes sure of a profile and sets the flag. An App
 * already installed in a save that passes its check costs nothing more.
 */
import type { CareerAccess } from '../../career/careers'
import { spend } from '../../career/ledger'
import type { Career, Save } from '../../career/record'
import { isNumber } from '../../core/checks'
import type { Random } from '../../core/random'
import { deliveryConfig } from '../constants'
import { add, ensure } from '../profile'
import { inspect } from '../save/check-save'

const priceMinor = deliveryConfig.appPriceMinor
const price = `¥${priceMinor / 10}`

export function access({ deliveryAppInstalled: flag, delivery }: Career): Required<CareerAccess> {
  // Riders from before the App had a price keep it.
  const installed = flag === true || (flag !== false && !!delivery)
  return { unlocked: installed, installed, hint: `一次性安装费 ${price}` }
}

export const canAfford = ({ cash }: Career, minor: number): boolean => isNumber(cash) && cash >= minor / 10

/** A purchase is no part of what his work earns. */
export function purchase(career: Career, column: 'app' | 'gear', minor: number): void {
  // The ledger takes yuan and the profile takes tenths: a price of 125 is spent as 12.5 and booked
  // as -125.
  spend(career, column, minor / 10)
  add(career, 'cash', -minor)
}

/** What the install sheet shows. */
export interface DeliveryAppModel {
  installed: boolean
  priceMinor: number
  enough: boolean
  canInstall: boolean
  reason: string
}

export function appModel(data: Save): DeliveryAppModel {
  const { installed } = access(data.career)
  const enough = canAfford(data.career, priceMinor)
  const obstacle = data.shift ? '收班后再安装新的职业' : enough ? '' : `存款不足，安装需要 ${price}`
  // What the check finds in the save comes before a running shift, and that before a lack of
  // money. Only an empty reason allows the install.
  const reason = inspect(data).reason ?? obstacle
  return { installed, priceMinor, enough, canInstall: !installed && !reason, reason }
}

/** On a candidate. */
export function install(data: Save, chance?: Random): { duplicate: boolean; priceMinor: number } {
  const { installed, canInstall, reason } = appModel(data)
  if (installed && inspect(data).ok) return { duplicate: true, priceMinor: 0 }
  if (!canInstall) throw new Error(reason)
  purchase(data.career, 'app', priceMinor)
  ensure(data.career, chance)
  data.career.deliveryAppInstalled = true
  return { duplicate: false, priceMinor }
}
