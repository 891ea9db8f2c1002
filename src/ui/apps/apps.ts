// Which page an App has, and what a press on one does.
import { lookUp } from '../../core/plain-data'
import type { Game } from '../../shell/game'
import type { SaveRules } from '../../shell/save/rules'
import { hic } from '../icons/draw'
import type { Apps } from './part'
import { createPlaylistDraft } from './playlist-draft'
import {
  type AppPage,
  bookVisible,
  garageFleet,
  garagePage,
  gearPage,
  installPage,
  ledgerPage,
  levelPage,
  playlistPage,
  regularsPage,
  titlesPage,
  turfPage,
} from './sheets'
import type { TaxiAssets } from './shop/taxi-assets'

export function createApps(game: Game, rules: SaveRules, assets: TaxiAssets): Apps {
  const playlist = createPlaylistDraft(game)
  /** what the button of the title guide said when the wall was last drawn */
  let guideShown: string | undefined

  // The mode is asked too, so that an App last opened counts only while the home is the screen in
  // front.
  const isOpen = (id: string): boolean => game.mode === 'garage' && game.home.openApp() === id
  // Null when the wall is not open, so neither a purchase nor a redraw can come from a guide that
  // nobody sees.
  const guideNow = () => (isOpen('titles') ? titlesPage(game)?.content.guide : null)

  /** The wall opens at once; the road book's titles join it when the map has come. */
  function titles(refresh: boolean): AppPage | null {
    // Loading starts on opening and not on a refresh; otherwise a map that fails to come would be
    // asked for again at every redraw. When it comes, the wall is redrawn only if it is still the
    // open App.
    if (!refresh && bookVisible(game) && !game.mapPackage.ready) {
      void game.mapPackage.load().then(came => came && isOpen('titles') && game.home.render())
    }
    const page = titlesPage(game)
    guideShown = page?.content.guide?.reason
    return page
  }

  const pages: Record<string, (refresh: boolean) => AppPage | null> = {
    'bus-install': () => installPage(game, rules, 'bus'),
    'freight-install': () => installPage(game, rules, 'freight'),
    'delivery-install': () => installPage(game, rules, 'delivery'),
    garage: () => garagePage(game),
    dgear: () => gearPage(game),
    regs: () => regularsPage(game),
    turf: () => turfPage(game),
    level: () => levelPage(game),
    ledger: () => ledgerPage(game),
    playlist: refresh => (playlist.allowed() ? playlistPage(playlist.songs(refresh)) : null),
    titles,
  }

  // A save that ends in the background frees the button, or takes it away.
  game.saves.watch(() => {
    // Redraws only when the reason differs from the one last drawn. Without this comparison each
    // save would redraw the open wall.
    const guide = guideNow()
    if (guide && guide.reason !== guideShown) game.home.render()
  })

  // The taxi's purchases go through the assets shared with the shop, the other fleets through
  // their own part of the game. False tells the caller that the action was not taken.
  function garageAct(action: string): boolean {
    const fleet = garageFleet(game)
    if (fleet === 'taxi') return assets.act(action, 'garage')
    return game[fleet]?.vehicleAct(action, game.home.render) ?? false
  }

  return {
    canBuyTitleGuide: () => !!guideNow()?.canBuy,

    projectGarageSheet(id, refresh) {
      // Null covers both an id without a page and a page that this save does not have at present.
      const page = lookUp(pages, id)?.(refresh)
      if (!page) return null
      const offered = (page.actions ?? []).filter((action): action is string => !!action)
      // While a purchase awaits its confirmation, these two pages offer just the retry and the
      // help. Even closing is withheld.
      const waits = game.transactions.open && (id === 'garage' || id === 'dgear')
      const actions = waits ? ['assist-retry', 'save-help'] : ['app-close', ...offered]
      // The page may replace the icon, but `actions` and `disabled` stand after it: its raw list,
      // with gaps for buttons that are not there, must not come through.
      return { id, refresh, icon: hic(id), ...page, actions, disabled: !!game.transactions.open }
    },

    act(action, payload) {
      // An open playlist takes every press, including those it does not know.
      if (isOpen('playlist')) return playlist.act(action, payload)
      return isOpen('garage') && garageAct(action)
    },
  }
}
