// The screen between shifts. It draws the home of the career in use, and leads everywhere from there.
import { type CareerId, definitions, valid } from '../../career/careers'
import type { Game, Home } from '../../shell/game'
import type { SaveRules } from '../../shell/save/rules'
import type { SaveTransaction } from '../../shell/transactions'
import { createHomeActions, NOT_YET } from './actions'
import { createCareerSwitch } from './career-switch'
import { type HomeFacts, projectGarage } from './models/garage'
import type { GarageModel, GarageSheet } from './models/garage-model'
import type { HomeView } from './mount'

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
  /** the page of an App other than the settings; null while there is none */
  projectSheet?(id: string, refresh: boolean): GarageSheet | null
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

/** ms after a drawing, until something comes up by itself */
const PROMPT = 350
const SPONSOR = '你装过外卖Ferrow版，获得限定称号「Ferrow赞助人」，在首页「称号」里看'
/** ms between two looks whether the splash has gone */
const SPLASH = 400

/** Changes that are begun, and waited for, on the home screen. */
const isOurs = ({ homeStart, scope, view }: SaveTransaction): boolean =>
  view === 'garage' || homeStart || ['navigation', 'titles', 'assist'].includes(scope)

export function createHome(game: Game, surroundings: HomeSurroundings): Home {
  const { rules, view, projectSheet, askSize, asking, medal, scrollToTop, setTitle, place } = surroundings
  const state: HomeState = { app: null, returnTo: null, wanted: null, launch: null }
  let shown: GarageModel | null = null
  let cancelPrompt: (() => void) | undefined
  let cancelNotice: (() => void) | undefined

  const sheetOf = (id: string): GarageSheet | null => projectSheet?.(id, shown?.sheet?.id === id) ?? null

  function facts(): HomeFacts {
    const { adBuffs, bus, channel, data, delivery, family, freight, share, shifts, storage } = game
    const { app, wanted, launch } = state
    const { homeApp = 'taxi' } = data.career
    return {
      save: data,
      now: new Date(game.clock.now()),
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
      ads: adBuffs?.available ?? false,
      playlist: channel.runtime.capabilities.playlist !== false,
      notes: share?.possible ?? false,
      sharing: share?.inFlight ?? false,
      cloudPending: game.cloud?.entry()?.pending ?? false,
      cityKing: share?.cityKing(homeApp) ?? null,
      // Hidden until the taxi can drive on the map.
      map: false,
      tripCity: game.trip?.city() ?? '',
      medal,
      family: family!.facts(),
      bus: bus?.home() ?? null,
      freight: freight?.home() ?? null,
      delivery: delivery?.home() ?? {},
      carrying: delivery?.carrying() ?? false,
    }
  }

  function introduce(career?: CareerId): void {
    const { homeApp, bus } = game.data.career
    const id = career ?? (valid(homeApp) ? homeApp : 'taxi')
    const { shift } = game.data
    const runId = id === 'bus' && bus && shift?.service === 'bus' ? (shift.bus.runId ?? null) : null
    game.sound.setMusicContext({ app: id, runId })
    setTitle(definitions[id].name)
    game.share?.setApp(id)
  }

  /** Riders who helped an earlier edition along learn once that there is a title for it. */
  function announceSponsor(): void {
    cancelNotice?.()
    const { boot, data, mode, transactions } = game
    const { delivery, homeApp } = data.career
    if (mode !== 'garage' || homeApp !== 'delivery' || transactions.open || !delivery) return
    if (!rules.delivery?.sponsorUnseen?.(data.career)) return
    if (boot.covered()) {
      cancelNotice = game.clock.after(SPLASH, announceSponsor)
      return
    }
    delivery.titlesSeen = true
    void game.saves.save()
    game.cockpit.toast(SPONSOR, 'good')
  }

  /** One thing at a time; what doesn't come up now waits for the next drawing. */
  function prompt(): void {
    cancelPrompt?.()
    cancelPrompt = game.clock.after(PROMPT, () => {
      if (game.mode !== 'garage') return
      if (game.cockpit.uiSizeWanted()) askSize()
      else if (!game.loading.promptFound()) game.cloud?.prompt()
    })
  }

  function leaveOthers(): void {
    const { cockpit, mapSheet, mode, screens } = game
    cockpit.clearInput(true)
    if (mode === 'drive') cockpit.clearToasts()
    if (mapSheet?.isOpen()) mapSheet.close()
    cockpit.stopKingFx()
    screens.showOnly('garage')
  }

  function render(): void {
    const { adBuffs, data, firstScreen, loading, saves, screens, settings, transactions } = game
    if (transactions.open && !isOurs(transactions.open)) {
      transactions.redraw()
      return
    }
    // Whoever asks for a new drawing must not throw the player out of his family's home.
    if (game.family?.isOpen?.()) {
      game.family.render?.()
      return
    }
    // Another page has its place: why there is no save, or the choice of the first visit.
    if (loading.failure || !saves.loaded || firstScreen.picking) return
    leaveOthers()
    game.mode = 'garage'
    adBuffs?.probe()
    firstScreen.prepareScene()
    introduce()
    if (!data.shift) state.wanted = null
    shown = projectGarage(facts())
    state.launch = null
    view.show(shown)
    const atSettings = state.app === 'settings'
    if (atSettings) settings.showAtHome()
    else settings.hide()
    screens.show('garage-settings', atSettings)
    announceSponsor()
    prompt()
  }

  const home: Home = {
    act: (action, press) => act(action, press),
    render,
    introduce,
    asking,
    // There is no update log yet.
    checkLog() {},
    sheetOpen: () => state.app !== null,
    openApp: () => state.app,

    showApp(id) {
      const missing = id !== null && id !== 'settings' && !sheetOf(id)
      if (missing) game.cockpit.toast(NOT_YET, 'info')
      state.app = missing ? null : id
      if (id !== 'garage') state.returnTo = null
      scrollToTop()
      render()
    },

    closeSheet(keepInstaller = false) {
      if (keepInstaller && state.app?.endsWith('-install')) return
      state.app = null
      state.returnTo = null
    },

    openGarage(from) {
      state.returnTo = from
      home.showApp('garage')
      // The screen that was left gives the focus back, and with it its place.
      queueMicrotask(scrollToTop)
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
