// Tells a driver, for good, how each title is earned.
import { fixLedger, spend } from '../career/ledger'
import type { Save } from '../career/record'
import { isNumber } from '../core/checks'
import { r1 } from '../core/math'
import { TITLE_GUIDE_PRICE } from '../taxi/driver/titles'
import type { Game } from './game'

export interface TitleGuide {
  /** Asks, and buys it with a save of its own. The title wall offers it only to who can pay and has titles to find. */
  buy(): void
}

/** Pays for the hints. Throws what the player should know. */
export function unlockTitleGuide({ career }: Save): void {
  if (career.titleGuideUnlocked) throw new Error('称号获取提示已经解锁，无需重复购买')
  if (!isNumber(career.cash) || career.cash < TITLE_GUIDE_PRICE) throw new Error(`存款不足 ¥${TITLE_GUIDE_PRICE}`)
  if (fixLedger(career).sp.titleGuide < 0) throw new Error('称号提示支出记录暂不可用，请保留存档')
  career.cash = r1(career.cash - TITLE_GUIDE_PRICE)
  spend(career, 'titleGuide', TITLE_GUIDE_PRICE)
  career.titleGuideUnlocked = true
}

export function createTitleGuide(game: Game): TitleGuide {
  const atWall = (): boolean => !!game.apps?.canBuyTitleGuide()

  function unlock(): Promise<boolean> | false {
    if (!atWall()) return false
    return game.transactions.begin('titles', 'unlock', '解锁称号获取提示', unlockTitleGuide, () => {
      game.sound.play('coin')
      game.home.render()
      game.cockpit.toast('获得天眼', 'good')
    })
  }

  return {
    buy() {
      if (atWall()) void game.askConfirm(`花 ¥${TITLE_GUIDE_PRICE} 永久解锁全部称号提示？`, unlock)
    },
  }
}
