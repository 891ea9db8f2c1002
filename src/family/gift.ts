import { fixLedger } from '../career/ledger'
import type { Career } from '../career/record'
import { r1 } from '../core/math'
import { post } from './chat/chat'
import { giftMsgs } from './chat/replies'

/** yuan that the father sends for the first note about the family */
export const GIFT = 888

/** Once in a career; false when it has been paid. @param app whose chat tells of it */
export function payGift(career: Career, app: string): boolean {
  if (career.shareGift === true) return false
  // A ledger that is begun now opens with the cash before the gift.
  const ledger = fixLedger(career)
  career.shareGift = true
  career.cash = r1(career.cash + GIFT)
  ledger.gift = r1(ledger.gift + GIFT)
  post(career.fam, giftMsgs(career.fam, GIFT, app), app)
  return true
}
