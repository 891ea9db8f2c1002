// 逛逛 takes the place of the home screen, or lies over a drive that stands meanwhile.
import type { Game } from '../../../shell/game'
import { isUnpaid } from '../../../taxi/orders/orders'
import { reportAction } from '../../kit/actions'
import { savingOf } from '../models/offers'
import { projectShop, type ShopSnapshot } from '../models/shop'
import type { Shop } from '../part'
import type { TaxiAssets } from './taxi-assets'

/**
 * Connects a mounted shop screen to the running game. Actions come from the view through the
 * callback given to `mount`: `act` handles closing, the save help and a retry, and passes the rest
 * to the taxi assets. `render` gathers what the view shows from the game each time, so no snapshot
 * is kept here. Opening over a drive pauses it, and closing resumes it.
 */
export interface ShopView {
  show(snapshot: ShopSnapshot): void
  hide(): void
  /** also false once another screen has taken its place */
  isOpen(): boolean
}

const ON_A_RUN = {
  freight: '本趟运输中请保留当前货车，交付后再换车',
  bus: '公交班次中请保留当前车辆，结束后回场站换车',
}

export function createShop(game: Game, assets: TaxiAssets, mount: (act: (action: string) => void) => ShopView): Shop {
  const view = mount(action => {
    game.sound.unlock()
    act(action)
  })

  function render(): void {
    const { data, mode, sim, transactions } = game
    const facts = { saving: savingOf(transactions.open), driving: mode === 'drive', unpaid: isUnpaid(sim?.order) }
    view.show(projectShop(data, { ...facts, waitingCar: assets.waitingCar }))
  }

  function open(): void {
    const { cockpit, data, home, mode, sound, transactions } = game
    const service = data.shift?.service
    if (service) cockpit.toast(ON_A_RUN[service], 'info')
    // A run explains itself with a toast; an open transaction refuses silently.
    if (service || transactions.open) return
    if (mode === 'drive') {
      cockpit.clearInput()
      // A drive that something else has paused stays as it is, because closing the shop would
      // resume it.
      if (game.paused) return
      game.paused = true
      sound.kingMusic(false)
    } else if (mode === 'garage') home.hide()
    else return
    render()
  }

  function close(): void {
    // The screen stays while a write is open, so that its retry can still be reached.
    if (game.transactions.open) return
    game.cockpit.clearInput()
    view.hide()
    if (game.mode === 'garage') game.home.render()
    else if (game.mode === 'drive') {
      game.pausing.resume()
      game.cockpit.updatePhone()
    }
  }

  function act(action: string): void {
    const { saveHelp, transactions } = game
    if (action === 'save-help') saveHelp.open()
    else if (action === 'asset-retry') {
      if (transactions.open?.view === 'shop') void transactions.retry()
    } else if (action === 'close') close()
    else if (!assets.act(action, 'shop')) reportAction('taxi-asset:shop', action, 'unhandled')
  }

  // Must extend the same object, not a copy: `waitingCar` is reassigned later through the
  // reference that taxi-assets keeps, and a copy would stay at null.
  return Object.assign(assets, { open, close, render, isOpen: view.isOpen })
}
