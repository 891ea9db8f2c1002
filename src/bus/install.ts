/*
 * Works out whether the bus app can be installed, and carries out the purchase. The sheet's model
 * doubles as the gate for the purchase, so what is shown and what is enforced come from one
 * calculation. The purchase changes the save it is given, and the save is checked both before and
 * after.
 */
import { isBusInstalled } from '../career/careers'
import type { Save } from '../career/record'
import { growOf, level } from '../taxi/driver/tiers'
import { ensure } from './career'
import { BUS_CONFIG } from './config'
import { checked, inspect } from './inspect/save'
import { addYuan, configuredMinor, ledgerFor, walletMinor } from './money'
import { BusRefusal } from './refusal'
import { syncTitles } from './titles'

/** What the install sheet shows. */
export interface BusAppModel {
  installed: boolean
  priceMinor: number
  /** the driver has the tier, and the money */
  gold: boolean
  enough: boolean
  canInstall: boolean
  reason: string
}

export function appModel(save: Save): BusAppModel {
  const { career } = save
  const installed = isBusInstalled(career)
  const priceMinor = configuredMinor(BUS_CONFIG.appPriceMinor)
  const gold = level(growOf(career)).t >= BUS_CONFIG.appUnlockTier
  const enough = walletMinor(career.cash) >= priceMinor
  // The tier is named before the money: whoever lacks both reads only about the tier. A price of
  // 500 minor units reads as ¥50.
  const lacking = !gold ? '达到金牌车主后可以安装' : enough ? '' : `存款不足，安装需要 ¥${priceMinor / 10}`
  // What inspect reports comes before tier and money, and any reason blocks the install.
  const reason = inspect(save).reason || lacking
  return { installed, priceMinor, gold, enough, canInstall: !installed && !reason, reason }
}

/** On a candidate. */
export function install(save: Save): { duplicate: boolean; priceMinor: number } {
  checked(save)
  const { installed, canInstall, reason, priceMinor } = appModel(save)
  // Must precede the next check: canInstall is false for an installed app too, so a repeated call
  // would throw.
  if (installed) return { duplicate: true, priceMinor: 0 }
  if (!canInstall) throw new BusRefusal('bus-app-locked', reason)
  const { career } = save
  // First the books: a ledger that is begun now opens with the money before the purchase.
  addYuan(ledgerFor(career).sp, 'app', priceMinor)
  addYuan(career, 'cash', -priceMinor)
  career.busAppInstalled = true
  ensure(career)
  syncTitles(save)
  checked(save)
  return { duplicate: false, priceMinor }
}
