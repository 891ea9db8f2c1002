// What the family wishes for is paid from the driver's savings.
import { spend } from '../../career/ledger'
import type { Career } from '../../career/record'
import { r1 } from '../../core/math'
import { isHousingWish, isWishOwned } from '../home/estate'
import type { Wish } from './wish-table'
import { grant, wish } from './wishes'

/** The wish, if the driver could pay for it now. */
export function payable(career: Career, id: string): Wish | null {
  const wanted = wish(id, career.fam)
  return wanted && !isWishOwned(career, id) && career.cash >= wanted.price ? wanted : null
}

/** Pays for a wish, and it comes true. Housing has a contract of its own: `buyHousingWish`. */
export function fulfil(career: Career, id: string): boolean {
  const wanted = payable(career, id)
  if (!wanted || isHousingWish(id)) return false
  spend(career, 'wish', wanted.price)
  career.cash = r1(career.cash - wanted.price)
  grant(career.fam, id, career.days, career.homeApp)
  return true
}
