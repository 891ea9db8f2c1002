// The hints how each title is earned, bought once and for good.
import { fixLedger, spend } from '../../career/ledger'
import type { Save } from '../../career/record'
import { isNumber } from '../../core/checks'
import { r1 } from '../../core/math'

/** yuan */
export const TITLE_GUIDE_PRICE = 1100

/** Throws what the player should know. */
export function unlockTitleGuide({ career }: Save): void {
  if (career.titleGuideUnlocked) throw new Error('称号获取提示已经解锁，无需重复购买')
  if (!isNumber(career.cash) || career.cash < TITLE_GUIDE_PRICE) throw new Error(`存款不足 ¥${TITLE_GUIDE_PRICE}`)
  if (fixLedger(career).sp.titleGuide < 0) throw new Error('称号提示支出记录暂不可用，请保留存档')
  career.cash = r1(career.cash - TITLE_GUIDE_PRICE)
  spend(career, 'titleGuide', TITLE_GUIDE_PRICE)
  career.titleGuideUnlocked = true
}
