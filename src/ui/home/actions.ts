// What a press on the home screen does. First come the gates, in their order: a change that waits to be confirmed, a
// drive that is being prepared, the question about a running shift. Then the table of actions.
import { type CareerId, homeCareer, valid } from '../../career/careers'
import type { Game } from '../../shell/game'
import type { SaveRules } from '../../shell/save/rules'
import type { SaveTransaction } from '../../shell/saving/transactions'
import { change as buyOrSwitchAssist } from '../../sim/assists/assist-records'
import { cockpitLayout } from '../cockpit/layout-record'
import { reportAction, splitAction } from '../kit/actions'
import type { CareerSwitch } from './career-switch'
import type { HomeState } from './home'
import { createRiderGear } from './rider-gear'

type Handler = (argument: string, press?: unknown) => unknown

/** Which open change an action tries again. */
const RETRIES: Record<string, (change: SaveTransaction) => boolean> = {
  'assist-retry': ({ scope, view }) => scope === 'assist' || view === 'garage',
  'taxi-roads-retry': ({ scope, kind }) => scope === 'taxi' && kind === 'roads',
  'title-guide-retry': ({ scope }) => scope === 'titles',
  'career-save-retry': ({ scope }) => scope === 'navigation',
  'bus-start-retry': ({ homeStart }) => homeStart,
}

/** They begin a drive: while one is being prepared, another press changes nothing. */
const DRIVES = ['resume', 'day', 'night', 'daily', 'bus-start']
const GOES_ON = ['resume', 'career-warning-resume']

/** ms after a purchase: who presses the price twice does not mean the switch that has taken its place */
const TWICE = 1000

/**
 * An action id is a verb, or a verb and its argument.
 * @param planOf the plan of a bus run as the player saw it
 */
export function createHomeActions(
  game: Game,
  state: HomeState,
  rules: SaveRules,
  careers: CareerSwitch,
  planOf: (kind: string) => string | undefined,
): (action: string, press?: unknown) => void {
  /** Leads away from the home screen. */
  const leave = (go: (() => unknown) | undefined): void => {
    game.home.closeSheet()
    go?.()
  }

  /** The same, once a part of the game has come. */
  function leaveFor(part: string, way: () => (() => unknown) | undefined): void {
    if (game.mainParts.prepare(part, () => leaveFor(part, way))) leave(way())
  }

  function openLog(): void {
    if (game.mainParts.prepare('log', openLog)) game.updateLog?.open(false)
  }

  function closeApp(): void {
    const { bus, freight, home, trip } = game
    const back = state.app === 'garage' ? state.returnTo : null
    home.closeSheet()
    if (back === 'bus-depot') bus?.renderDepot()
    else if (back === 'freight-board') freight?.renderBoard()
    else if (back === 'trip-start') trip?.renderStart()
    else home.render()
  }

  function chooseRoads(roads: string): void {
    const { career, shift } = game.data
    const legacy = roads === 'legacy'
    if (shift || state.app || homeCareer(career) !== 'taxi' || !!career.taxiLegacy === legacy) return
    void game.transactions.begin(
      'taxi',
      'roads',
      '保存养家地图选择',
      candidate => {
        if (legacy) candidate.career.taxiLegacy = true
        else delete candidate.career.taxiLegacy
      },
      () => game.home.render(),
      'garage',
    )
  }

  let justBought = ''

  function changeAssist(action: string): void {
    if (action === justBought) return
    const { cash } = game.data.career
    void game.transactions.begin(
      'assist',
      'assist',
      '保存驾驶辅助',
      candidate => buyOrSwitchAssist(candidate, action),
      () => {
        if (game.data.career.cash < cash) {
          justBought = action
          game.clock.after(TWICE, () => {
            justBought = ''
          })
        }
        game.sound.play('coin')
        game.home.render()
      },
    )
  }

  const riderGear = createRiderGear(game, rules)

  const warning: Record<string, () => void> = {
    'career-warning-close': () => game.home.render(),
    'career-warning-resume': careers.resume,
    'career-warning-end': () => careers.finish(true),
  }
  const startShift =
    (kind: 'day' | 'night' | 'daily'): Handler =>
    key =>
      leave(() => game.shifts.start(kind, key ? Number(key) : undefined))

  const verbs: Record<string, Handler> = {
    // Home may lie as he holds his phone, and not as he has chosen: what he sees is what he wants to turn.
    rotate: () => game.cockpit.toggleOrient(!cockpitLayout.land),
    career: (id, press) => valid(id) && careers.request(id, press),
    'taxi-app': (_, press) => careers.request('taxi', press),
    'bus-app': (_, press) => careers.request('bus', press),
    business: id => careers.openBusiness(id as CareerId),
    bus: () => careers.openBusiness('bus'),
    freight: () => careers.openBusiness('freight'),
    'bus-install': () => careers.install('bus'),
    'freight-install': () => careers.install('freight'),
    'delivery-install': () => careers.install('delivery'),
    'bus-start'(kind) {
      if (game.data.career.homeApp === 'bus') leaveFor('bus', () => () => game.bus?.start(kind, planOf(kind)))
    },
    // That App remembers that it was seen.
    app: id => (id === 'adbuff' ? game.adBuffs.act('adtrial-open') : game.home.showApp(id)),
    'app-close': closeApp,
    day: startShift('day'),
    night: startShift('night'),
    daily: startShift('daily'),
    home: () => leaveFor('family', () => game.family.open),
    trip: () => leaveFor('trip', () => game.trip?.openStart),
    shop: () => leaveFor('garage', () => game.shop?.open),
    log: openLog,
    resume: () => leave(careers.resume),
    'resume-active': () => leave(careers.resume),
    'end-saved': () => leave(() => careers.finish()),
    'title-guide-buy': () => game.titleGuide.buy(),
    'taxi-roads': chooseRoads,
    cityking: () => game.cityKing?.open(homeCareer(game.data.career)),
    'share-cash': () => game.share?.postSavings(),
    'share-turf': () => game.share?.postRoads(),
    tshare: id => game.share?.postTitle('taxi', id),
    btshare: id => game.share?.postTitle('bus', id),
    ftshare: id => game.share?.postTitle('freight', id),
    dtshare: id => game.share?.postTitle('delivery', id),
    follow: () => game.share?.follow(),
    'save-help': () => game.saveHelp.open(),
    'save-retry': () => !game.saves.loaded && game.loading.load(true),
    'reset-game': () => game.resetGame(),
  }

  return (action, press) => {
    const { adBuffs, home, preparation, settings, transactions } = game
    const [verb, argument] = splitAction(action)
    if (preparation.pending && DRIVES.includes(verb)) return
    if (!GOES_ON.includes(action)) preparation.cancel()

    if (transactions.open) {
      if (RETRIES[action]?.(transactions.open)) void transactions.retry()
      else if (action === 'save-help') game.saveHelp.open()
      return
    }
    if (state.wanted) {
      if (!Object.hasOwn(warning, action)) return
      state.wanted = null
      warning[action]()
      return
    }
    if (verb === 'assist') changeAssist(action)
    else if (verb.startsWith('dgear-')) riderGear(action)
    else if (/^ad(buff|trial)/.test(verb)) adBuffs.act(action)
    else if (game.apps?.act(action, press)) return
    else if (Object.hasOwn(verbs, verb)) verbs[verb](argument, press)
    else if (settings.apply(action)) home.render()
    else if (action !== 'steer') reportAction('garage', action, 'unhandled')
  }
}
