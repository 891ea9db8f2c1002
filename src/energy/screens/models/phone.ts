// What the phone shows of energy: the stations nearby, the station at hand, and the line of buses and trucks.
import {
  energyPercent,
  energyRouteLine,
  formatEnergyRange,
  formatLevelLine,
  formatMoneyMinor,
  formatStationDistance,
  NO_SERVICE_AREA_AHEAD,
  NO_STATION_NEARBY,
  notApplicableLabel,
  percentOf,
  projectEnergyFreightLine,
  reachLabel,
  stationKindLabels,
} from '../../../ui/kit/energy/energy-texts'
import { type Sprite, vehicleSprite } from '../../../ui/kit/pictures/sprites'
import type { EnergyRow } from '../../../ui/phone/models/bus-card'
import { projectEnergyEntry } from '../../../ui/phone/models/energy-entry'
import type { EnergyKind, EnergyTone, EnergyView, StationAhead } from '../../view'
import { inMinutes, rangeOf, toneOf, WORDS } from './words'

/**
 * Texts that do not apply are empty strings, and navAction is null when there is nothing to press.
 */
export interface StationRow {
  id: string
  name: string
  typeLabel: string
  distanceLabel: string
  /** along the map's roads: whether what is left will do, and whether it lies on the route */
  reachLabel: string
  /**
   * Also false when the station carries no such answer, so false alone does not prove that it is
   * out of reach.
   */
  reachable: boolean
  routeLabel: string
  priceLabel: string
  compatible: boolean
  /** why it is of no use */
  reason: string
  navigated: boolean
  navAction: string | null
  navLabel: string
}

/** The stations nearby. */
export interface NearCard {
  kind: 'energy-near'
  energyKind: EnergyKind
  tone: EnergyTone
  levelLabel: string
  /**
   * Just the station he is being led to, or else at most the first two ahead.
   */
  items: StationRow[]
  /**
   * Filled in even when there are items, so it cannot serve as a sign that the list is empty.
   */
  emptyText: string
  estimateNote: string
  pausedNotice: string
  cancelAction: string | null
  cancelLabel: string
  closeAction: string
}

/** The station at hand. */
export interface ArriveCard {
  kind: 'energy-arrive'
  id: string
  name: string
  typeLabel: string
  energyKind: EnergyKind
  levelLabel: string
  /**
   * Follows canOpen alone. The card may show while this is false, for instance in the bay with the
   * car still rolling.
   */
  ready: boolean
  hint: string
  vehicleLabel: string
  vehicleIcon: Sprite | null
  percent: number
  rangeLabel: string
  statusLabel: string
  /** after refuelling */
  preview: { title: string; percent: number; rangeLabel: string; priceLabel: string; timeLabel: string } | null
  emptyLabel: string
  label: string
  action: string
  cancelAction: string | null
}

/** Motorways take more than the streets for which the range holds. */
const HIGHWAY_USE = { ev: '1.5', fuel: '1.2' }
/**
 * Half a sentence: nearCard appends the word for the station that suits the vehicle's kind of
 * energy.
 */
const NOTHING_ON_ROADS = '沿可行驶路线 50 km 内没找到可用的'

/**
 * A station of the wrong kind still gets a row, but with a reason in place of a price and an
 * action. Its own navigated flag is then ignored, so such a row cannot pass for the goal.
 */
function projectEnergyStation(view: EnergyView, station: StationAhead): StationRow {
  const { id, name, kind, distanceM, compatible, fullPriceMinor, routeSearch } = station
  const navigated = compatible && station.navigated
  const side = kind === 'sa' ? '' : ' 右侧'
  // Without a finite price the label stays empty instead of showing a broken number. A price of
  // 1984 becomes 198.4 and is shown as ¥198.
  const isPriced = compatible && Number.isFinite(fullPriceMinor)
  return {
    id,
    name,
    typeLabel: stationKindLabels[kind] ?? station.typeLabel,
    distanceLabel: routeSearch
      ? `路线 ${formatEnergyRange(distanceM / 1000)}`
      : `前方 ${formatStationDistance(distanceM)}${side}`,
    reachLabel: routeSearch ? reachLabel(view, station) : '',
    reachable: !!station.reachable,
    routeLabel: routeSearch && view.career === 'freight' ? (station.onRoute ? '沿途站' : '需绕行') : '',
    priceLabel: isPriced ? `${WORDS[view.kind].full}约 ¥${Math.round(fullPriceMinor / 10)}` : '',
    compatible,
    reason: compatible ? '' : notApplicableLabel(view),
    navigated,
    navAction: compatible && !navigated ? `energy:nav:${id}` : null,
    navLabel: view.career === 'taxi' ? '前往' : '导航',
  }
}

/**
 * The phone's card for refuelling, or null when it shows something else.
 * @param nearWithOrder the list of stations may take the place of an order's card
 */
export function projectEnergyPhone(
  view: EnergyView | null,
  { hasOrder = false, nearWithOrder = false } = {},
): NearCard | ArriveCard | null {
  // An open session and a stranded car have models of their own, so they rule out both cards
  // before the station at hand is looked at.
  if (!view?.enabled || view.session || view.stranded) return null
  const { here } = view.near
  if (here) {
    // Only a taxi waits for the bay. At a kerb without bays or contact, and for buses and trucks,
    // the card may show as soon as there is a station at hand and no order.
    const inFlow = view.career === 'taxi' && (here.hasBays || here.contactRequired)
    const isReady = here.canOpen || (inFlow && here.atBay)
    // When this fails the station at hand is not the end of it: control goes on to the list below.
    // With an order, a kerb station that cannot open yet is passed over this way.
    if (isReady || (!hasOrder && !inFlow)) return arriveCard(view, here)
  }
  // The list has to have been opened, and an order keeps it away unless nearWithOrder is set.
  return view.nearOpen && (!hasOrder || nearWithOrder) ? nearCard(view) : null
}

/** A taxi driver can give up the station that keeps him from orders. */
const cancelAction = ({ career, trip }: EnergyView): string | null =>
  career === 'taxi' && trip?.stationId ? 'energy:nav-cancel' : null

/**
 * Whether the card may show is settled by the caller; this only fills it in. Without a preview
 * that part stays null, while emptyLabel is set either way.
 */
function arriveCard(view: EnergyView, here: NonNullable<EnergyView['near']['here']>): ArriveCard {
  const { kind, vehicleName, fuel, vehicleId, career } = view
  const { id, name, canOpen, reason, preview } = here
  // The words follow the vehicle's kind of energy, not the station's.
  const { verb, noun } = WORDS[kind]
  return {
    kind: 'energy-arrive',
    id,
    name,
    typeLabel: here.typeLabel || stationKindLabels[here.kind] || '',
    energyKind: kind,
    levelLabel: formatLevelLine(view),
    ready: canOpen,
    hint: reason,
    vehicleLabel: [vehicleName, fuel].filter(Boolean).join(' · '),
    vehicleIcon: vehicleSprite(vehicleId),
    percent: energyPercent(view),
    rangeLabel: rangeOf(view),
    statusLabel: canOpen ? '已停稳，可以补能' : reason || '请停进补能框',
    preview: preview && {
      title: preview.label,
      percent: percentOf(preview.targetLevel),
      rangeLabel: formatEnergyRange(preview.rangeKm),
      priceLabel: formatMoneyMinor(preview.priceMinor),
      timeLabel: inMinutes(preview.minutes),
    },
    emptyLabel: `当前${noun}已满足可用方案`,
    label: career === 'taxi' ? verb : '开始补能',
    action: `energy:open:${id}`,
    cancelAction: cancelAction(view),
  }
}

/**
 * A route search changes more than the distances: the empty text then speaks of the roads
 * searched, and a note gives the extra use on motorways. Without one, the empty text depends on
 * whether he is on a highway.
 */
function nearCard(view: EnergyView): NearCard {
  const { kind, near, career, trip } = view
  const { routeSearch, onHighway, ahead } = near
  // The goal must be navigated and compatible, the same test as for a row, so a row shown alone is
  // also marked as navigated.
  const goal = ahead.find(({ navigated, compatible }) => navigated && compatible)
  const nothing = onHighway ? NO_SERVICE_AREA_AHEAD : NO_STATION_NEARBY
  return {
    kind: 'energy-near',
    energyKind: kind,
    tone: toneOf(view),
    levelLabel: formatLevelLine(view),
    items: (goal ? [goal] : ahead.slice(0, 2)).map(station => projectEnergyStation(view, station)),
    emptyText: routeSearch ? NOTHING_ON_ROADS + WORDS[kind].station : nothing,
    estimateNote: routeSearch ? `按当前续航估算；高速路程按${HIGHWAY_USE[kind]}倍能耗计` : '',
    pausedNotice: (career === 'taxi' && projectEnergyEntry(view)?.pausedNotice) || '',
    cancelAction: cancelAction(view),
    cancelLabel: trip?.inStation ? '取消导航' : '取消前往',
    closeAction: 'energy:near-close',
  }
}

/** The line of buses and trucks: the way to a station, or what is known of the next. */
export function projectEnergyNav(view: EnergyView | null): (EnergyRow & { navigating: boolean }) | null {
  // Without a goal the line offers the search for stations; with one it offers to cancel. The two
  // results share only text and navigating, so look at navigating before using the rest.
  if (!view?.enabled || !view.near) return null
  const { ahead, routeSearch } = view.near
  const goal = ahead.find(({ navigated, compatible }) => navigated && compatible)
  if (!goal) {
    // An empty freight line falls back to the plain level line, so there is something to read.
    const text = projectEnergyFreightLine(view) || formatLevelLine(view)
    // Any tone but normal counts as low, the reserve included.
    const low = view.tone !== 'normal'
    return { text, navigating: false, action: 'energy:nearby', label: `去${WORDS[view.kind].verb}`, low }
  }
  const side = goal.kind === 'sa' ? '' : ' 右侧'
  // After a route search the wording comes from the whole view; otherwise it is built from the
  // goal, so 1240 m reads as 1.2 km ahead.
  const text = routeSearch
    ? energyRouteLine(view)
    : `导航至${goal.name} · 前方 ${formatStationDistance(goal.distanceM)}${side}`
  return { text, navigating: true, cancelAction: 'energy:nav-cancel', cancelLabel: '取消导航' }
}
