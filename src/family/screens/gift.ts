// What a note about the family leaves in the save. While a transaction is open the live save is about to be replaced:
// then it waits for the commit.
import type { Game } from '../../shell/game'
import type { FamilyGift } from '../../ui/family/family'
import { GIFT, payGift } from '../gift'

export function createGift(game: Game): FamilyGift {
  let deferred: { app: string; keys?: string[] } | null = null

  function gift(app = 'taxi', keys?: string[]): void {
    const { cockpit, data, family, home, saves, sound, transactions } = game
    if (transactions.open) {
      if (keys || !deferred) deferred = { app, keys }
      return
    }
    const isNews = !!keys && String(keys) !== String(data.career.famShareSeen)
    if (keys) data.career.famShareSeen = keys
    const isPaid = payGift(data.career, app)
    if (isPaid || isNews) void saves.save()
    if (!isPaid) return
    sound.play('coin')
    cockpit.toast(`家人群：爸给你打了 ¥${GIFT} 零花钱`, 'good')
    if (family.isOpen?.()) family.render?.()
    else if (game.mode === 'garage') home.render()
  }

  return {
    gift,
    bookDeferredGift() {
      const waiting = deferred
      deferred = null
      if (waiting) gift(waiting.app, waiting.keys)
    },
  }
}
