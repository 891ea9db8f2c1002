// The home screen of the career in use, from the live save and what its neighbours know. It reads and never repairs:
// while a transaction is open, the save in memory is about to be replaced.
import { cityName, HOME_CITY } from '../../../atlas/cities'
import { activeCareer, type CareerId, type CareersContext, definitions, homeCareer } from '../../../career/careers'
import type { Save, Shift } from '../../../career/record'
import { dateKey, keyText } from '../../../core/dates'
import { formatClock } from '../../../core/figures'
import { money, yuan } from '../../../core/money'
import { dailyOf } from '../../../taxi/daily'
import { growOf, level } from '../../../taxi/driver/tiers'
import { hic } from '../../icons/draw'
import { ROTATE, SHARE } from '../../icons/lines'
import { homeActions, type OpenChange } from './actions'
import { appPanel } from './apps'
import { type DeliveryFacts, projectDeliveryHome } from './delivery-home'
import { endingConsequence } from './ending'
import type {
  BusForecastModel,
  BusRoute,
  CityKingModel,
  DailyCard,
  FamilyGoal,
  FreightHome,
  FriendChallenge,
  GarageModel,
  GarageSheet,
  RunningShift,
  ShiftButton,
  ShiftWarning,
} from './garage-model'
import { projectCareerNavigation } from './navigation'

/**
 * All that projectGarage needs from outside comes in here, even the time, so a test can set any
 * state without a running screen.
 */
export interface HomeFacts {
  save: Save
  now: Date
  /** the screen lies on its side now */
  land: boolean
  careers: CareersContext
  change: OpenChange | null
  /** the open App, and its page */
  app: string | null
  sheet: GarageSheet | null
  /** the career that was asked for while a shift of another one runs */
  wanted: CareerId | null
  /** where the press was that chose this career; once, right after it */
  launch: string | null
  /**
   * These flags go into the model unchanged, `found` as `foundProgress` and `missing` as
   * `noStorage`.
   */
  storage: { readWarning: boolean; provisional: boolean; found: boolean; missing: boolean }
  /** what the channel offers */
  ads: boolean
  playlist: boolean
  /** notes can be posted, and one is on its way */
  notes: boolean
  sharing: boolean
  cloudPending: boolean
  cityKing: CityKingModel | null
  /** city of the road trip's last milestone; empty when it can't be told */
  tripCity: string
  medal(tier: number, sub: string): string
  family: FamilyFacts
  bus: BusFacts | null
  freight: FreightHome | null
  delivery: DeliveryFacts
  /** the rider has meals with him */
  carrying: boolean
}

/** The family's week, and what it wishes for. */
export interface FamilyFacts {
  /** the player chose who lives at home */
  picked: boolean
  week: number
  /** yuan of this week, and the goal */
  got: number
  /**
   * The percent is a share of this, so it has to be above zero.
   */
  goal: number
  /**
   * Decides the note by itself; it is not compared with `got` and `goal` here.
   */
  reached: boolean
  goalText: string
  wishes: readonly { name: string; price: number; owned: boolean }[]
}

/**
 * A null BusFacts leaves the bus home without any start button, whereas a null depot keeps the
 * buttons and disables them.
 */
export interface BusFacts {
  kinds: readonly { id: string; name: string; startClock: number }[]
  /** null while the bus record can't be read */
  depot: {
    runs: number
    slotsLeft: number
    route: BusRoute
    forecasts: BusForecastModel[]
    energyWarning: string
  } | null
  /** the run that is being begun */
  starting: string | null
}

/**
 * Indexed by `Date.getDay()`, which counts from Sunday as 0, so the order must not change.
 */
const WEEK = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

/**
 * A reached goal goes before any wish. Otherwise the first wish not yet owned is named, in the
 * order of the list and whatever its price.
 */
function familyNote({ reached, goalText, wishes }: FamilyFacts): string {
  if (reached) return `✓ 达成了：${goalText}`
  const next = wishes.find(({ owned }) => !owned)
  return next ? `下个心愿：${next.name} ¥${next.price}` : '心愿都实现了'
}

/**
 * Amount and percent are both capped at the goal, so a week that went beyond it never shows more
 * than a full bar.
 */
function familyGoal(family: FamilyFacts): FamilyGoal {
  const { week, got, goal } = family
  return {
    week,
    got: yuan(Math.min(got, goal)),
    goal: yuan(goal),
    percent: `${Math.round(Math.min(100, (got / goal) * 100))}%`,
    note: familyNote(family),
  }
}

function dailyCard({ career }: Save, key: number): DailyCard {
  const { name, start } = dailyOf(key)
  // The save holds the best result of one day only. Under another day's key it is left out, so
  // yesterday's best never stands on today's card.
  const best = career.daily?.key === key ? money(career.daily.best) : ''
  return { date: keyText(key), name, clock: formatClock(start), best, icon: hic('daily') }
}

/**
 * A challenge without a day key still shows its figures, but has no date, name or action. With a
 * key it can be begun only while no shift runs.
 */
function friendChallenge({ challenge, shift }: Save): FriendChallenge | null {
  if (!challenge) return null
  const { n: net, t: trips, s, dd: key } = challenge
  return {
    daily: !!key,
    date: key ? keyText(key) : '',
    name: key ? dailyOf(key).name : '',
    net,
    trips,
    score: s.toFixed(1),
    action: key && !shift ? `daily:${key}` : '',
  }
}

function runningShift(shift: Shift, career: CareerId, { save, tripCity }: HomeFacts): RunningShift {
  // The clock is read as unknown because a damaged save may hold anything there. NaN and infinite
  // values are refused as well, and a day that is missing or 0 falls back to the days of the
  // career.
  const { clock, day } = shift as { clock?: unknown; day?: number }
  return {
    delivery: career === 'delivery',
    bus: career === 'bus',
    freight: career === 'freight',
    day: day || save.career.days,
    clock: typeof clock === 'number' && Number.isFinite(clock) ? formatClock(clock) : '班次待恢复',
    trip: shift.kind === 'trip' ? tripCity || '上一座城市' : '',
  }
}

/**
 * One starting run disables every button, so a second can't be begun beside it; only its own
 * button is marked busy. A missing depot and 0 free slots disable them in the same way. The first
 * kind gets the early style and all others the late one.
 */
function busButtons({ kinds, depot, starting }: BusFacts): ShiftButton[] {
  return kinds.map(({ id, name, startClock }, i) => ({
    action: `bus-start:${id}`,
    label: starting === id ? '出班中' : name,
    clock: formatClock(startClock),
    style: i ? 'late' : 'early',
    icon: hic('sun'),
    disabled: starting !== null || !depot?.slotsLeft,
    busy: starting === id,
  }))
}

/**
 * Takes the projected delivery home, so the button shows the same label and hint as the model and
 * is disabled until the career is unlocked. The taxi is the last case and the only one with two
 * fixed shifts.
 */
function shiftButtons(home: CareerId, { bus, freight }: HomeFacts, delivery: GarageModel['delivery']): ShiftButton[] {
  const only = (button: Omit<ShiftButton, 'style'>): ShiftButton[] => [{ ...button, style: 'early' }]
  if (home === 'bus') return bus ? busButtons(bus) : []
  if (home === 'freight') {
    // The clock field carries a plain text for careers without a fixed start: the city of
    // departure here, the orders in hand for the rider.
    const clock = freight?.city ? `${freight.city}出发` : '城际运输'
    return only({ action: 'business:freight', label: '挑一单货', clock, icon: hic('freight-app') })
  }
  if (home === 'delivery') {
    const { entryLabel: label, entryHint: clock, unlocked } = delivery
    return only({ action: 'business:delivery', label, clock, icon: hic('delivery-app'), disabled: !unlocked })
  }
  return [
    { action: 'day', label: '出早班', clock: '07:00', style: 'early', icon: hic('sun') },
    { action: 'night', label: '出晚班', clock: '18:00', style: 'late', icon: hic('moon') },
  ]
}

const pendingOf = ({ busy, error, label }: OpenChange) => ({ busy, error, label })

/**
 * There is something to warn of only if a career was asked for and a shift is running. A road trip
 * is named as being on the road instead of by its career.
 */
function shiftWarning({ save, wanted, carrying }: HomeFacts, active: CareerId | null): ShiftWarning | null {
  if (!wanted || !active) return null
  return {
    active: save.shift?.kind === 'trip' ? '在路上' : definitions[active].name,
    target: definitions[wanted].name,
    consequence: endingConsequence(save, carrying),
  }
}

/**
 * Works out the home, the active career and the shared parts first, then builds the model from
 * them, and derives the allowed actions last. Nothing is written back to the save.
 */
export function projectGarage(facts: HomeFacts): GarageModel {
  const { save, now, land, careers, change, bus, freight, family, storage, app, launch } = facts
  const { career, shift } = save
  const chosen = homeCareer(career)
  // A bus that isn't installed can't be shown, so the taxi's home stands in for it. The navigation
  // still gets `chosen` as the current career, so `home` and `chosen` must not be swapped below.
  const home = chosen === 'bus' && !careers.busInstalled ? 'taxi' : chosen
  const atTaxi = home === 'taxi'
  // The daily card, the taxi's city and the choice of roads depend on this. A running shift of any
  // career hides them, not only one of the taxi.
  const idleTaxi = atTaxi && !shift
  const active = activeCareer(save)
  const reached = level(growOf(career))
  const delivery = projectDeliveryHome(facts.delivery, money)
  // Empty at any other home, and also when the bus facts or the depot record are missing. Each use
  // below therefore has its own fallback: 0 runs, no route, no forecasts, no warning.
  const depot = home === 'bus' ? bus?.depot : null
  const riderInstalled = !!careers.deliveryAccess?.installed
  // Only one change can be open, and it may belong to another part of the screen. The roads show
  // as pending only for their own.
  const roads = change?.scope === 'taxi' && change.kind === 'roads' ? change : null
  // Despite the name, the bus and the rider count runs here. Only the entry of the shown home is
  // used, and its unit has to fit that career's `worked` text.
  const days = { delivery: delivery.runs, bus: depot?.runs ?? 0, freight: career.days, taxi: career.days }
  // Each wish is compared with the whole cash, not with what the others would leave. With 2000
  // yuan, wishes of 260 and 1800 both count, though together they cost 2060. The number reaches
  // the Apps only if the family was picked.
  const affordable = family.wishes.filter(({ owned, price }) => !owned && price <= career.cash)

  // The actions are left out of the type until the end, because they are read off the finished
  // model.
  const model: Omit<GarageModel, 'actions'> = {
    kind: 'garage',
    busHome: home === 'bus',
    freightHome: home === 'freight',
    deliveryHome: home === 'delivery',
    navigation: {
      ...projectCareerNavigation({
        current: chosen,
        active,
        trip: shift?.kind === 'trip',
        definitions,
        ...careers,
        pending: !!change,
        icon: hic,
      }),
      warning: shiftWarning(facts, active),
    },
    navigationSave: change?.scope === 'navigation' ? pendingOf(change) : null,
    launch: !!launch,
    launchOrigin: launch ?? '50% 50%',

    days: days[home],
    weekday: WEEK[now.getDay()],
    land,
    rotationIcon: ROTATE,

    readWarning: storage.readWarning,
    provisional: storage.provisional,
    foundProgress: storage.found,
    noStorage: storage.missing,

    challenge: atTaxi ? friendChallenge(save) : null,
    cash: money(career.cash),
    score: career.score.toFixed(2),
    level: { name: reached.name, svg: facts.medal(reached.t, reached.sub) },
    shareCash: career.cash !== 0 && facts.notes,
    shareBusy: facts.sharing,
    shareIcon: SHARE,
    family: familyGoal(family),
    daily: idleTaxi ? dailyCard(save, dateKey(now)) : null,
    cityKing: facts.cityKing,
    goIcon: hic('go'),

    delivery,
    freight: freight && { ...freight, city: freight.city || '货运待恢复' },
    busRoute: depot?.route ?? null,
    forecasts: shift ? [] : (depot?.forecasts ?? []),
    energyWarning: depot?.energyWarning ?? '',
    taxiCity: idleTaxi && !career.taxiLegacy ? awayCity(career.taxiCity) : '',
    taxiRoads: idleTaxi
      ? {
          legacy: career.taxiLegacy === true,
          locked: app !== null,
          pending: !!roads,
          busy: !!roads?.busy,
          error: roads?.error ?? '',
        }
      : null,

    shift: shift && active && runningShift(shift, active, facts),
    shiftButtons: shiftButtons(home, facts, delivery),
    busStart: change?.homeStart ? pendingOf(change) : null,
    apps: appPanel({
      home,
      riderInstalled,
      ads: facts.ads,
      playlist: facts.playlist,
      adBuffSeen: career.adBuffSeen === true,
      cloudPending: facts.cloudPending,
      hadTrip: !!career.trip,
      wishes: family.picked ? affordable.length : null,
    }),
    sheet: facts.sheet,
  }
  // homeActions gets the model itself, so what may be pressed follows from what is shown. The open
  // change is passed along because it can narrow the list to its retry.
  return { ...model, actions: homeActions(model, change, riderInstalled) }
}

/** The taxi's home city goes without saying. */
const awayCity = (city: string | undefined): string => (city && city !== HOME_CITY ? cityName(city) : '')
