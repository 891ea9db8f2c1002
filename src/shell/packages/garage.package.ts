/*
 * Enters the apps and the shop in the game and registers the app pages. Apps and shop share one
 * set of taxi assets. The shop gets a function that makes its view, and this view shows and hides
 * the mounted screen through the host's `hidden` class.
 */
import { createApps } from '../../ui/apps/apps'
import { APP_PAGES } from '../../ui/apps/pages/pages'
import { createShop, type ShopView } from '../../ui/apps/shop/shop'
import { mountShop } from '../../ui/apps/shop/shop-screen'
import { createTaxiAssets } from '../../ui/apps/shop/taxi-assets'
import { addPages } from '../../ui/home/app-sheet'
import { element } from '../../ui/kit/element'
import { saveRules } from '../save/rules'
import type { MainPart } from './main-parts'

function shopView(host: HTMLElement, onAction: (action: string) => void): ShopView {
  const mount = mountShop(host, { onAction })
  const isOpen = () => !host.classList.contains('hidden')
  return {
    isOpen,
    show(snapshot) {
      // Must be read before the class is removed. A `show` on an open shop keeps the scroll
      // position; a new opening starts at the top.
      const opening = !isOpen()
      host.classList.remove('hidden')
      mount.show(snapshot)
      if (opening) host.scrollTop = 0
    },
    hide() {
      mount.hide()
      host.classList.add('hidden')
      // A browser moves the page to show a focused button, and would leave the drive shifted.
      host.parentElement?.scrollTo(0, 0)
      window.scrollTo(0, 0)
    },
  }
}

export default {
  install(game) {
    const assets = createTaxiAssets(game)
    game.apps = createApps(game, saveRules, assets)
    game.shop = createShop(game, assets, act => shopView(element('shop'), act))
    addPages(APP_PAGES)
  },
} satisfies MainPart
