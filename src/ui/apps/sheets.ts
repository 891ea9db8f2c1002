// The page of each App, from the live save and what the careers know of themselves. Nothing here writes.
import { definitions, shownCareer } from '../../career/careers'
import { money } from '../../core/money'
import { titlesModel as riderTitles, shopModel } from '../../delivery/shop/models'
import { inspect as inspectHome } from '../../family/home/estate'
import { cityMap } from '../../map/loaded'
import type { Game } from '../../shell/game'
import type { SaveRules } from '../../shell/save/rules'
import { assistVehicleModels } from '../../sim/assists/assist-records'
import { turfStats } from '../../social/road-collection'
import { REGULARS } from '../../taxi/regulars/regulars'
import { PLAYLIST_MAX } from '../../taxi/talk/playlist'
import { hic } from '../icons/draw'
import { type Fleet, type FleetCareer, projectBusFleet, projectFreightFleet, projectTaxiFleet } from './models/fleets'
import { projectLedger } from './models/ledger'
import { projectLevel } from './models/level'
import { allowedActions, savingOf, whileSaving } from './models/offers'
import { projectGarageRegulars } from './models/regulars'
import { type CareerWall, guideOffer, projectBookTitles, type TitleWall, taxiWall } from './models/titles'

/**
 * What a builder below returns for one App: the texts of its head, the model its component draws,
 * and the ids of the actions it offers.
 */
export interface AppPage<Content = unknown> {
  title: string
  sub: string
  content: Content
  /** where it is not the App's own */
  icon?: string
  /**
   * A null stands for an action that is not on offer at the moment, so that a builder can write
   * the condition in place.
   */
  actions?: readonly (string | null)[]
}

const GARAGES = {
  taxi: '买车、驾驶辅助、挂件、喇叭、氛围灯',
  bus: '公交车辆、场站加油与驾驶辅助',
  freight: '货车与驾驶辅助',
}
/**
 * Title of the wall, then the rule for earning. titlesPage puts the rule straight behind the
 * counts, so it has to bring its own separator.
 */
const WALLS = {
  taxi: ['称号墙', ' · 每班收车时发一个'],
  bus: ['公交称号', ''],
  freight: ['货运称号', ''],
  delivery: ['外卖称号', ' · 每送达一单发一个'],
}

const saving = ({ transactions }: Game) => savingOf(transactions.open)
const canShare = ({ share }: Game): boolean => share?.possible ?? false

/** Whose vehicles the garage shows. A rider's home has none. */
export function garageFleet({ data }: Game): FleetCareer {
  const home = shownCareer(data.career)
  return home === 'delivery' ? 'taxi' : home
}

/** Whoever went back to the generated streets keeps what he has collected on the map. */
export const bookVisible = ({ data: { career } }: Game): boolean =>
  shownCareer(career) === 'taxi' && (!career.taxiLegacy || !!career.book || !!career.places)

/**
 * Offers a career that can be added to the save. The facts of a running shift are spread after the
 * offer, so they override its canInstall and reason; without a shift there is nothing to spread
 * and the offer stands.
 */
export function installPage(game: Game, rules: SaveRules, career: 'bus' | 'freight' | 'delivery'): AppPage {
  const { data, transactions } = game
  const offer = rules[career].app.offer(data)
  const { pending, busy, error: anyError } = saving(game)
  // Any open transaction makes the page pending, but only the failure of a navigation one is told
  // here, and only then are retry and help among the actions.
  const error = transactions.open?.scope === 'navigation' ? anyError : ''
  const inShift = data.shift && { canInstall: false, reason: '收车后再安装新的职业' }
  return {
    title: definitions[career].name,
    sub: '未安装',
    icon: hic(definitions[career].icon),
    content: { ...offer, ...inShift, career, pending, busy, error },
    actions: [
      offer.installed || pending ? null : `${career}-install`,
      ...(error ? ['career-save-retry', 'save-help'] : []),
    ],
  }
}

/**
 * The taxi fleet is projected from the save alone. Bus and freight need their own part of the
 * game, and the result is null while that is absent.
 */
function fleetOf(game: Game, career: FleetCareer): Fleet | null {
  const { bus, data, freight, transactions } = game
  const pending = !!transactions.open
  if (career === 'taxi') return projectTaxiFleet(data, pending)
  // The result of the call is dropped and the same model returned. Only what is changed on the
  // vehicle objects themselves reaches the projection, because the shallow copy shares them. A
  // model without vehicles passes an empty list.
  const withAssists = <Model extends { vehicles?: { id: string }[] }>(model: Model): Model => {
    assistVehicleModels({ ...model, vehicles: model.vehicles ?? [], actions: [] }, career, data, pending)
    return model
  }
  const fleet =
    career === 'bus'
      ? bus && projectBusFleet(withAssists(bus.depot()))
      : freight && projectFreightFleet(withAssists(freight.board()))
  // The taxi projection was told of the pending save itself; the buttons of the other two fleets
  // are adapted to it here.
  for (const card of fleet?.cars ?? []) card.button = whileSaving(card.button, pending)
  return fleet ?? null
}

/**
 * The allowed actions are gathered from the same button models that the cards draw: assists, main
 * button and fill of each vehicle, then the charms. A new kind of button on a card has to be added
 * to this list too. Null if the career has no fleet to show.
 */
export function garagePage(game: Game): AppPage | null {
  const career = garageFleet(game)
  const fleet = fleetOf(game, career)
  if (!fleet) return null
  const buttons = [
    ...fleet.cars.flatMap(({ assists, button, fill }) => [...assists, button, fill]),
    ...(fleet.charms ?? []).map(({ button }) => button),
  ]
  return {
    title: '车库',
    sub: GARAGES[career],
    content: { ...fleet, ...saving(game), cash: money(game.data.career.cash) },
    actions: [...allowedActions(buttons), career === 'taxi' ? 'shop' : null],
  }
}

/**
 * Each look brings two actions, one from action and one from hear. Cash stays a number here, while
 * garagePage hands it over as formatted text.
 */
export function gearPage(game: Game): AppPage {
  const shop = shopModel(game.data)
  const looks = shop.looks.flatMap(({ items }) => items.flatMap(({ action, hear }) => [action, hear]))
  return {
    title: '骑手装备',
    sub: '功能装备一次买断，外观买了随时换',
    content: { ...shop, ...saving(game), cash: game.data.career.cash },
    actions: [...shop.gear.map(({ action }) => action), ...looks],
  }
}

export function regularsPage({ data, passengers }: Game): AppPage {
  const content = projectGarageRegulars(data, REGULARS, passengers?.regTourNote)
  return { title: '熟客', sub: `${content.met} / ${content.rows.length} · 老乘客会接着讲他们的故事`, content }
}

/**
 * Two actions per row, by its index: two songs give song-input:0, song-remove:0, song-input:1 and
 * song-remove:1, plus song-add while there is room. The playlist draft finds its row by that
 * index, so the songs must come unfiltered and in its order. They are copied because the draft is
 * changed in place.
 */
export function playlistPage(songs: readonly string[]): AppPage {
  const canAdd = songs.length < PLAYLIST_MAX
  return {
    title: '歌单',
    sub: '乘客想听歌时，来一首你喜欢的',
    content: { songs: [...songs], canAdd },
    actions: [...songs.flatMap((_, i) => [`song-input:${i}`, `song-remove:${i}`]), canAdd ? 'song-add' : null],
  }
}

/**
 * While a share is in flight the button stays on the page as busy, but its action is withdrawn. A
 * home screen set to the bus App gets no button.
 */
export function turfPage(game: Game): AppPage {
  const { career } = game.data
  const stats = turfStats(career)
  const content = { ...stats, canShare: career.homeApp !== 'bus' && canShare(game), busy: !!game.share?.inFlight }
  return {
    title: '我的地盘',
    sub: `${stats.roads.length} / ${stats.total} 条路`,
    content,
    actions: content.canShare && !content.busy ? ['share-turf'] : [],
  }
}

export function levelPage({ data }: Game): AppPage {
  const content = projectLevel(data)
  return { title: '车主等级', sub: `${content.name} · ${content.growth}`, content }
}

export function ledgerPage({ data: { career } }: Game): AppPage {
  const content = projectLedger(career)
  return { title: '存款明细', sub: `现在存款 ${money(career.cash)} · 第 ${content.since} 天起记账`, content }
}

/**
 * What decides whether the hint for titles can be paid. Only a titles transaction is reported as
 * its saving, yet any open transaction makes it not ready, as does a share in flight or a save
 * that is still waiting or went wrong last time. With the backend "none" the last result does not
 * count.
 */
function guideFacts(game: Game) {
  const { data, share, shifts, storage, transactions } = game
  const safe = !shifts.careersContext().blocked && inspectHome(data.career).ok
  const isWritten = !storage.pending && (storage.lastOk || storage.backend === 'none')
  return {
    saving: savingOf(transactions.open?.scope === 'titles' ? transactions.open : null),
    safe,
    ready: !transactions.open && !share?.inFlight && isWritten,
  }
}

/**
 * Bus and freight build their walls in their own part of the game, so the page is null while that
 * is absent; taxi and delivery need only the career.
 */
export function titlesPage(game: Game): AppPage<TitleWall> | null {
  const { career } = game.data
  const home = shownCareer(career)
  const sharing = canShare(game)
  const wall: CareerWall | undefined =
    home === 'bus' || home === 'freight'
      ? game[home]?.titlesModel(sharing)
      : (home === 'taxi' ? taxiWall : riderTitles)(career, sharing)
  if (!wall) return null
  // A bus driver's titles say themselves how they are earned.
  const guide = home === 'bus' ? null : guideOffer(career, wall, guideFacts(game))
  // The book needs both the right to be seen and a loaded map with a taxi part; otherwise the wall
  // comes without it.
  const pages = bookVisible(game) && cityMap()?.taxi
  const book = pages ? projectBookTitles(career, pages) : null
  const [title, rule] = WALLS[home]
  return {
    title,
    sub: `${wall.got} / ${wall.total}${rule}`,
    content: { ...wall, career: home, canShare: sharing, shareBusy: !!game.share?.inFlight, guide, book },
    actions: [...wall.titles.map(({ action }) => action), guide?.canBuy ? 'title-guide-buy' : null],
  }
}
