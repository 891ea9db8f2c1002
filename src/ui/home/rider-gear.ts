// What a delivery rider buys at home: gear works from then on, and a new look is worn at once.
import type { Game } from '../../shell/game'
import type { SaveRules } from '../../shell/save/rules'
import { splitAction } from '../kit/actions'

/** @returns does what an action says: "dgear-hear", "dgear-use" or "dgear-buy", and the item's id behind a colon */
export function createRiderGear(game: Game, { delivery }: SaveRules): (action: string) => void {
  const atShop = (): boolean => {
    const { career } = game.data
    const isOpen = game.home.openApp() === 'dgear' && career.homeApp === 'delivery'
    return isOpen && delivery.access(career).unlocked
  }

  return action => {
    const [verb, id] = splitAction(action)
    const { shop } = delivery
    const item = atShop() && shop.gearItem(id)
    if (!item) return
    const { name, priceMinor } = item
    const price = `¥${priceMinor / 10}`

    if (verb === 'dgear-hear') {
      if ('look' in item && item.kind === 'bell') game.sound.play(item.value)
    } else if (verb === 'dgear-use') {
      const wear = () => {
        game.sound.play('ok')
        game.home.render()
      }
      void game.transactions.begin('assist', 'look', `换上${name}`, save => shop.useLook(save, id), wear)
    } else if (verb === 'dgear-buy') {
      if (game.data.career.cash * 10 < priceMinor) {
        game.cockpit.toast(`存款不足，${name}要 ${price}`, 'info')
        return
      }
      const thank = () => {
        game.sound.play('coin')
        game.cockpit.toast(`买好了${name}`, 'good')
        game.home.render()
      }
      const terms = 'look' in item ? '买了就换上，以后随时能换。' : `一次买断：${item.effect}。`
      void game.askConfirm(`花 ${price} 买${name}？${terms}`, () =>
        game.transactions.begin('assist', 'buy', `购买${name}`, save => shop.buyGear(save, id), thank),
      )
    }
  }
}
