// What the garage may do with a bus: fill it, choose it, buy it.
import type { Save } from '../../career/record'
import { money } from '../../core/money'
import type { Game } from '../../shell/game'
import { splitAction } from '../../ui/kit/actions'
import { vehicle } from '../config'
import { energyFill, purchase, selectVehicle } from '../depot'
import { inspect } from '../inspect/save'
import { SHIFT_FIRST } from './sheets'

/**
 * The result tells whether the action belonged to the bus, not whether it succeeded: an action
 * that is refused still gives true, so that no other handler takes it up.
 */
export function createVehicleAct(game: Game): (action: string, after: () => void) => boolean {
  const transact = (kind: string, label: string, change: (save: Save) => unknown, after: () => void): void =>
    void game.transactions.begin('bus', kind, label, change, after, 'garage')

  const verbs: Record<string, (id: string, after: () => void) => void> = {
    select: (id, after) => transact('select', '保存公交选择', save => selectVehicle(save, id), after),

    'bus-energy-fill'(id, after) {
      // Set while the save is changed and read once that is done. At 0 the toast leaves the price
      // out; a priceMinor of 125 would be shown as money(12.5).
      let paid = 0
      const fill = (save: Save): void => {
        paid = energyFill(save, id).priceMinor
      }
      transact('energy', '确认场站加油', fill, () => {
        game.sound.play('coin')
        game.cockpit.toast(`场站加满了${paid ? `，付款 ${money(paid / 10)}` : ''}`, 'good')
        after()
      })
    },

    buy(id, after) {
      // An unknown id ends here, before the question needs a name and a price.
      const wanted = vehicle(id)
      if (!wanted) return
      const bought = (): void => {
        game.sound.play('coin')
        after()
      }
      // The purchase begins only after the player agrees, so no transaction is open while the
      // question stands.
      void game.askConfirm(`花 ${money(wanted.priceMinor / 10)} 买「${wanted.name}」？`, () =>
        transact('purchase', '确认公交购车', save => purchase(save, id), bought),
      )
    },
  }

  return (action, after) => {
    const [verb, id] = splitAction(action)
    // Object.hasOwn keeps inherited names such as toString from passing as verbs.
    if (!id || !Object.hasOwn(verbs, verb)) return false
    if (!inspect(game.data).ok) return true
    // A shift of any career blocks all three verbs, so the fleet does not change under a run.
    if (game.data.shift) game.cockpit.toast(SHIFT_FIRST, 'info')
    else verbs[verb](id, after)
    return true
  }
}
