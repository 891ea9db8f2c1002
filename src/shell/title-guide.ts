// Tells a driver, for good, how each title is earned.
import { TITLE_GUIDE_PRICE, unlockTitleGuide } from '../taxi/driver/title-guide'
import type { Game } from './game'

export interface TitleGuide {
  /** Asks, and buys it with a save of its own. The title wall offers it only to who can pay and has titles to find. */
  buy(): void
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
