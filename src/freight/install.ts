/*
 * Opens the freight career for a price and a driver's tier. `access` judges cash and tier,
 * `appModel` turns that into the one reason that blocks, and `install` obeys the same model before
 * it takes any money. Both inspect the save first, so one that fails inspection can't buy.
 */
import { spend } from '../career/ledger'
import type { Career, Save } from '../career/record'
import { appPrice } from '../core/build-profile'
import { isNumber } from '../core/checks'
import { plusMinor } from '../core/money'
import { growOf, level } from '../taxi/driver/tiers'
import { ensure } from './career'
import { inspect } from './inspect/save'

/** yuan, and the driver's tier: silver */
const PRICE = appPrice(5500)
const TIER = 1

export function access(career: Career) {
  // Freight data alone counts as installed, so such a career isn't charged again.
  const installed = career.freightAppInstalled === true || !!career.freight
  return {
    unlocked: installed,
    installed,
    cashMet: isNumber(career.cash) && career.cash >= PRICE,
    levelMet: level(growOf(career)).t >= TIER,
    hint: `达到银牌车主后可花 ¥${PRICE} 安装VelmoraCulvane`,
  }
}

/** What the install sheet shows. */
export function appModel(save: Save) {
  const { installed, cashMet, levelMet } = access(save.career)
  const lacking = !levelMet ? '达到银牌车主后可以安装' : cashMet ? '' : `存款不足，安装需要 ¥${PRICE}`
  // The first hindrance wins: a failed inspection, then an open shift, then tier or cash. An empty
  // text means none.
  const reason = inspect(save).reason ?? (save.shift ? '收车后再安装新的职业' : lacking)
  return { installed, priceMinor: PRICE * 10, levelMet, enough: cashMet, canInstall: !installed && !reason, reason }
}

/** On a candidate. */
export function install(save: Save): { duplicate: boolean; priceMinor: number } {
  const found = inspect(save)
  if (!found.ok) throw new Error(found.reason)
  const { installed, canInstall, reason, priceMinor } = appModel(save)
  // Before the reason is looked at, since an open shift would block a mere repeat.
  if (installed) return { duplicate: true, priceMinor: 0 }
  if (!canInstall) throw new Error(reason)
  const { career } = save
  spend(career, 'app', PRICE)
  career.cash = plusMinor(career.cash, -priceMinor)
  career.freightAppInstalled = true
  ensure(career)
  return { duplicate: false, priceMinor }
}
