// The screen between shifts. It draws the home of the career in use, and leads everywhere from there.
import { type CareerId, definitions, homeCareer, shownCareer } from '../../career/careers'
import { dateKey } from '../../core/dates'
import type { Game, Home } from '../../shell/game'
import type { SaveRules } from '../../shell/save/rules'
import type { SaveTransaction } from '../../shell/saving/transactions'
import { cockpitLayout } from '../cockpit/layout-record'
import { createHomeActions } from './actions'
import { createCareerSwitch } from './career-switch'
import { type HomeFacts, projectGarage } from './models/garage'
import type { GarageModel, GarageSheet } from './models/garage-model'
import type { HomeView } from './mount'
import { createPrompts } from './prompts'

/** Where the player is on the home screen; gone with the page. */
export interface HomeState {
  /** the open App */
  app: string | null
  /** the screen from which the garage was opened */
  returnTo: 'bus-depot' | 'freight-board' | 'trip-start' | null
  /** the career that he asked for while a shift of another one runs */
  wanted: CareerId | null
  /** where the home of a career that was just chosen grows from; only for the next drawing */
  launch: string | null
}

export interface HomeSurroundings {
  rules: SaveRules
  view: HomeView
  /** fetches the pages of the Apps without a word, so that no press has to wait for them */
  fetchApps(): void
  /** asks for the size of the game on a tablet; false when this is not the moment */
  askSize(): boolean
  /** a question lies over the home screen */
  asking(): boolean
  medal(tier: number, sub: string): string
  scrollToTop(): void
  setTitle(title: string): void
  /** where a press was on the screen, as the beginning of an animation */
  place(press: unknown): string
}

/** Changes that are begun, and waited for, on the home screen. */
const isOurs = ({ homeStart, scope, view }: SaveTransaction): boolean =>
  view === 'garage' || homeStart || ['navigation', 'titles', 'assist'].includes(scope)

export function createHome(game: Game, surroundings: HomeSurroundings): Home {
  const { rules, view, asking, medal, scrollToTop, setTitle, place } = surroundings
  const state: HomeState = { app: null, returnTo: null, wanted: null, launch: null }
  let shown: GarageModel | null = null
  let shownDay = 0
  const prompts = createPrompts(game, surroundings, () => shown !== null)

  function sheetOf(id: string): GarageSheet | null {
    const refresh = shown?.sheet?.id === id
    return (id === 'adbuff' ? game.adBuffs.appSheet(refresh) : game.apps?.projectGarageSheet(id, refresh)) ?? null
  }

  /** The parts of the game without which an App has no page. */
  function partsOf(id: string | null): string[] {
    if (!id || id === 'settings' || id === 'adbuff') return []
    if (id === 'regs') return ['garage', 'passengers']
    const career = shownCareer(game.data.career)
    return (id === 'garage' || id === 'titles') && career !== 'delivery' ? ['garage', career] : ['garage']
  }

  function showApp(id: string | null, returnTo: HomeState['returnTo'] = null): void {
    if (!game.mainParts.prepare(partsOf(id), () => showApp(id, returnTo))) return
    shown = null
    state.app = id === 'settings' || (id && sheetOf(id)) ? id : null
    state.returnTo = returnTo
    scrollToTop()
    render()
    // The screen that was left gives the focus back, and with it its place.
    if (returnTo) queueMicrotask(scrollToTop)
  }

  const today = (): number => dateKey(new Date(game.clock.now()))

  function facts(): HomeFacts {
    const { adBuffs, bus, channel, data, delivery, family, freight, share, shifts, storage } = game
    const { app, wanted, launch } = state
    return {
      save: data,
      now: new Date(game.clock.now()),
      land: cockpitLayout.land,
      careers: shifts.careersContext(),
      change: game.transactions.open,
      app,
      sheet: app ? sheetOf(app) : null,
      wanted,
      launch,
      storage: {
        readWarning: storage.readWarning,
        provisional: storage.provisional,
        found: storage.unseen() > 0,
        missing: storage.backend === 'none',
      },
      ads: adBuffs.available,
      playlist: channel.runtime.capabilities.playlist !== false,
      notes: share?.possible ?? false,
      sharing: share?.inFlight ?? false,
      cloudPending: game.cloud?.entry()?.pending ?? false,
      cityKing: game.cityKing?.entry(homeCareer(data.career)) ?? null,
      tripCity: game.trip?.city() ?? '',
      medal,
      family: family.facts(),
      bus: bus?.home() ?? null,
      freight: freight?.home() ?? null,
      delivery: delivery?.home() ?? {},
      carrying: delivery?.carrying() ?? false,
    }
  }

  function introduce(career?: CareerId): void {
    const { shift } = game.data
    const id = career ?? homeCareer(game.data.career)
    const runId = id === 'bus' && shift?.service === 'bus' ? (shift.bus?.runId ?? null) : null
    game.sound.setMusicContext({ app: id, runId })
    setTitle(definitions[id].name)
  }

  function leaveOthers(): void {
    const { cockpit, mapSheet, roadbook, mode, screens } = game
    cockpit.clearInput(true)
    if (mode === 'drive') cockpit.clearToasts()
    for (const sheet of [mapSheet, roadbook]) if (sheet?.isOpen()) sheet.close()
    cockpit.stopKingFx()
    screens.showOnly('garage')
  }

  function render(): void {
    const { adBuffs, data, firstRules, firstScreen, loading, saves, screens, settings, transactions } = game
    if (transactions.open && !isOurs(transactions.open)) {
      transactions.redraw()
      return
    }
    // Whoever asks for a new drawing must not throw the player out of his family's home, or out of the shop.
    const visited = game.mode === 'garage' && game.shop?.isOpen() ? game.shop : game.family
    if (visited?.isOpen?.()) {
      visited.render?.()
      return
    }
    // Another page has its place: why there is no save, the choice of the first visit, or the rules of the first shift.
    if (loading.failure || !saves.loaded || firstScreen.picking || firstRules.open) return
    leaveOthers()
    game.mode = 'garage'
    adBuffs.probe()
    firstScreen.prepareScene()
    introduce()
    if (!data.shift) state.wanted = null
    shown = projectGarage(facts())
    shownDay = today()
    state.launch = null
    view.show(shown)
    const atSettings = state.app === 'settings'
    if (atSettings) settings.showAtHome()
    else settings.hide()
    screens.show('garage-settings', atSettings)
    prompts.afterDrawing()
    if (homeCareer(data.career) === 'delivery') game.delivery?.warmUp()
  }

  const home: Home = {
    act: (action, press) => act(action, press),
    render,
    refresh() {
      // A drive that is being prepared leaves the screen as it was pressed. Who looked away meanwhile has to ask for it again.
      if (!shown || game.mode !== 'garage' || game.preparation.pending) return
      const isSame = shownDay === today() && shown.land === cockpitLayout.land && !shown.shift === !game.data.shift
      if (!isSame) render()
    },
    introduce,
    asking,
    sheetOpen: () => state.app !== null,
    openApp: () => state.app,
    showApp: id => showApp(id),
    openGarage: from => showApp('garage', from),
    checkLog: prompts.checkLog,

    closeSheet(keepInstaller = false) {
      if (keepInstaller && state.app?.endsWith('-install')) return
      state.app = null
      state.returnTo = null
    },

    hide() {
      shown = null
      view.hide()
      game.settings.hide()
      game.screens.show('garage', false)
      game.screens.show('garage-settings', false)
    },

    showLoadStatus(status) {
      game.screens.showOnly('garage')
      shown = null
      view.show({ ...status, kind: 'load-status' })
    },
  }

  const careers = createCareerSwitch(game, state, rules, place)
  const planOf = (kind: string) => shown?.forecasts.find(forecast => forecast.kind === kind)?.planId
  const act = createHomeActions(game, state, rules, careers, planOf)
  view.configure({
    onAction(action, press) {
      if (game.mode !== 'garage') return
      game.sound.unlock()
      act(action, press)
    },
  })
  return home
}
