import type { Game } from '../game'
import { newGame } from '../save/defaults'

export type ResetGame = () => Promise<void>

const SURE = '重置游戏会清空所有进度：存款、车、称号、我的家、熟客故事、存款明细……回到第一次玩的样子。确定要重置吗？'
const REALLY = '再确认一次：重置以后没法恢复。真的要重置吗？'

/** Begins anew after two questions, and never over a save that may still be there but could not be read. */
export function createResetGame(game: Game): ResetGame {
  /** Only a save that was read and found damaged may be given up. */
  const protectedSave = (): boolean => !game.saves.loaded && game.loading.failure?.kind !== 'damaged'
  const blocked = (): boolean => !!game.transactions.open || game.storage.restoring || protectedSave()

  function reset(): void {
    game.data = newGame()
    game.demo = null
    if (game.shop) game.shop.waitingCar = null
    game.saves.forgetDelivery()
    game.saves.loaded = true
    game.loading.forgetFailure()
    game.home.checkLog(false)
    game.home.closeSheet()
    void game.saves.save(true).then(confirmed => confirmed && game.cockpit.toast('游戏已经重置', 'info'))
    game.loading.applySettings()
    game.firstScreen.start()
  }

  return async () => {
    game.preparation.cancel()
    if (blocked()) return
    await game.askConfirm(SURE, () => game.askConfirm(REALLY, () => !blocked() && reset()))
  }
}
