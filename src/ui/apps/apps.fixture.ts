// A game without a page in which the home screen, its Apps and the shop are the real ones.
import { depotModel } from '../../bus/depot-model'
import type { BusPart } from '../../bus/screens/part'
import { titlesModel } from '../../bus/title-wall'
import type { Career, Save } from '../../career/record'
import { energyDepot } from '../../energy/screens/lines'
import { boardModel } from '../../freight/board'
import { newHaulier } from '../../freight/haulier.fixture'
import { newGame } from '../../shell/save/defaults'
import { saveRules } from '../../shell/save/rules'
import { testGame } from '../../shell/test-game.fixture'
import { createHome } from '../home/home'
import type { GarageModel } from '../home/models/garage-model'
import type { HomeView } from '../home/mount'
import { createApps } from './apps'
import type { BusDepot, TruckBoard } from './models/fleets'
import type { ShopSnapshot } from './models/shop'
import { createShop } from './shop/shop'
import { createTaxiAssets } from './shop/taxi-assets'

const nothing = (): void => {}

/**
 * Laid over the career of a new game one field at a time: a record passed here, such as `roads`,
 * replaces the default whole. The caller's fields come last, so even `led`, which is otherwise
 * cleared, can be given.
 */
export function driver(career: Partial<Career> = {}): Save {
  const save = newGame()
  Object.assign(save.career, { orientSet: true, wheelSet: true, tut: true, whSet: true, led: undefined }, career)
  return save
}

/**
 * `energyDepot` is called for what it writes into `depot`; its result is not used, so it has to
 * run before the depot is handed out.
 */
export function busDepot(save: Save): BusDepot {
  const depot: BusDepot = depotModel(save)
  energyDepot(save, depot, null)
  return depot
}

/** Of a haulier with his first truck. */
export const truckBoard = (points: number, cashMinor: number): TruckBoard =>
  boardModel(newHaulier({ points }, cashMinor / 10))

export function appsGame(save: Save) {
  const made = testGame()
  const { game } = made
  // What each screen drew last. Null stands for a screen that shows nothing, and both `press` and
  // the shop's `isOpen` go by it.
  const shown = { home: null as GarageModel | null, shop: null as ShopSnapshot | null }
  const view = { configure: nothing, hide: nothing, show: (home: GarageModel) => Object.assign(shown, { home }) }
  const assets = createTaxiAssets(game)
  let inShop: (action: string) => void = nothing

  Object.assign(game.cockpit, { uiSizeWanted: () => false, setCharm: nothing, ensureRoofState: nothing })
  // The three factories run while this object is still being built, before `game.home`,
  // `game.apps` or `game.shop` is set by it. They may keep `game`, but can read one another's
  // parts only later, when a press or a drawing calls them.
  Object.assign(game, {
    settings: { hide: nothing, showAtHome: nothing, apply: () => false },
    channel: { runtime: { capabilities: {} } },
    bus: {
      sceneryProfile: () => 'community',
      home: () => ({ kinds: [], depot: null, starting: null }),
      // Built anew from `game.data` on each call, so it follows purchases and a save that is
      // loaded later.
      depot: () => busDepot(game.data),
      titlesModel: canShare => titlesModel(game.data, canShare),
    } satisfies Partial<BusPart>,
    home: createHome(game, {
      ...{ rules: saveRules, view: view as unknown as HomeView, medal: () => '', place: () => '' },
      ...{ fetchApps: nothing, scrollToTop: nothing, setTitle: nothing, askSize: () => false, asking: () => false },
    }),
    apps: createApps(game, saveRules, assets),
    shop: createShop(game, assets, act => {
      // The shop hands over its press handler when it mounts its view. Until then a press in the
      // shop would do nothing.
      inShop = act
      const show = (shop: ShopSnapshot | null) => void Object.assign(shown, { shop })
      return { show, hide: () => show(null), isOpen: () => !!shown.shop }
    }),
  })
  // Up to `start` the game works on the very object passed in, so a test that skips `start` sees
  // changes in its own save.
  game.data = save

  return {
    ...made,
    shown,
    /** Opens the game on this save, as stored. */
    async start(): Promise<void> {
      // The save goes through JSON text on its way to the game, so fields that are undefined are
      // dropped. After this, look at `game.data` and not at the object passed in.
      made.ls.texts.set('quarvex/save/1', JSON.stringify(save))
      await game.loading.load()
    },
    /** Only what the screen in front allows. */
    press(action: string, payload?: unknown): void {
      // An open shop hides the home, so its actions count alone. An action that is not offered is
      // dropped without an error: a test has to check what came of the press.
      if (!(shown.shop ?? shown.home)?.actions.includes(action)) return
      if (shown.shop) inShop(action)
      else game.home.act(action, payload)
    },
  }
}
