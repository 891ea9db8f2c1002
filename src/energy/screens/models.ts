// What gauge, phone, refuelling sheet and rescue dialog show of the energy of a drive. Each takes the view that the drive
// gives of it, and answers null when there is nothing to show.
import { clamp } from '../../core/math'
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
  reserveLabel,
  stationKindLabels,
} from '../../ui/kit/energy/energy-texts'
import { type Sprite, vehicleSprite } from '../../ui/kit/pictures/sprites'
import type { EnergyRow } from '../../ui/phone/models/bus-card'
import { projectEnergyEntry } from '../../ui/phone/models/energy-entry'
import type { EnergyKind, EnergyTone, EnergyView, RefuelOption, RefuelSessionView, StationAhead } from '../view'

/**
 * An absent gauge is a null model, so `visible` is true in whatever projectEnergyGauge returns.
 */
export interface EnergyGaugeModel {
  visible: boolean
  kind: EnergyKind
  percent: number
  rangeLabel: string
  tone: EnergyTone
  /** refuelling or charging runs */
  filling: boolean
  /** all of it in words */
  label: string
}

/**
 * Texts that don't apply are empty strings. A null `navAction` means that the station can't be
 * chosen: it doesn't suit the vehicle, or is the goal already.
 */
export interface StationRow {
  id: string
  name: string
  typeLabel: string
  distanceLabel: string
  /** along the map's roads: whether what is left will do, and whether it lies on the route */
  reachLabel: string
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
  items: StationRow[]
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

export interface OptionRow {
  id: string
  title: string
  price: string
  detail: string
  minutes: string
  targetPercent: number
  selected: boolean
  disabled: boolean
  reason: string
  action: string
}

/**
 * `why` explains a disabled button; without `disabled` it can be pressed.
 */
export interface SheetButton {
  label: string
  action: string
  disabled?: boolean
  why?: string
}

export interface EnergySheetModel {
  phase: RefuelSessionView['phase']
  kind: EnergyKind
  stationName: string
  typeLabel: string
  vehicleLabel: string
  vehicleIcon: Sprite | null
  warning: string
  fromPercent: number
  toPercent: number
  rangeFrom: string
  rangeTo: string
  options: OptionRow[]
  status: string
  note: string
  progress: { percent: number; paid: string; minutes: string } | null
  receipt: { title: string; line: string; minutes: string } | null
  primary: SheetButton | null
  secondary: SheetButton | null
  /**
   * What may be done in this phase. A disabled option or start button isn't in it, though the
   * sheet still shows it.
   */
  actions: string[]
}

export interface EnergyRescueModel {
  kind: EnergyKind
  title: string
  body: string[]
  warning: string
  /** the rescue is on its way */
  waiting: { label: string; percent: number } | null
  primary: SheetButton | null
  secondary: SheetButton | null
  link: SheetButton | null
  /** what is asked before an action */
  confirm: Record<string, { title: string; text: string; label: string }>
  /**
   * Empty while the van is on its way: nothing can be done then.
   */
  actions: string[]
}

const WORDS = {
  ev: { verb: '充电', noun: '电量', station: '充电站', full: '充满', done: '已充' },
  fuel: { verb: '加油', noun: '油量', station: '加油站', full: '加满', done: '已加' },
}

/** Motorways take more than the streets for which the range holds. */
const HIGHWAY_USE = { ev: '1.5', fuel: '1.2' }
/**
 * Ends in mid-sentence: nearCard puts the station word for the kind of energy after it.
 */
const NOTHING_ON_ROADS = '沿可行驶路线 50 km 内没找到可用的'

/**
 * At least 1, so that a short stop isn't announced as 0: 0.4 gives 1, 19.4 gives 19.
 */
const inMinutes = (minutes: number): string => `约 ${Math.max(1, Math.round(minutes))} 分钟`
/**
 * Driving on the reserve outranks the tone of the view; a missing tone counts as normal.
 */
const toneOf = ({ reserve, tone }: EnergyView): EnergyTone => (reserve ? 'reserve' : tone || 'normal')
const rangeOf = (view: EnergyView): string => (view.reserve ? reserveLabel(view) : formatEnergyRange(view.rangeKm))

/**
 * Null without a view or with energy switched off. `label` puts the word for range before the
 * figure, which `rangeLabel` leaves out.
 */
export function projectEnergyGauge(view: EnergyView | null): EnergyGaugeModel | null {
  if (!view?.enabled) return null
  const percent = energyPercent(view)
  const range = view.reserve ? reserveLabel(view) : `续航 ${formatEnergyRange(view.rangeKm)}`
  return {
    visible: true,
    kind: view.kind,
    percent,
    rangeLabel: rangeOf(view),
    tone: toneOf(view),
    filling: view.session?.phase === 'running',
    label: `${view.label || '油量'} ${percent}%，${range}`,
  }
}

/**
 * The distance reads as a length of road when the view searched the roads, and as a distance ahead
 * otherwise. Only after a road search does the row say whether the station is within reach, and
 * for trucks whether it lies on the route. A price of 456 minor units becomes ¥46.
 */
export function projectEnergyStation(view: EnergyView, station: StationAhead): StationRow {
  const { id, name, kind, distanceM, compatible, fullPriceMinor, routeSearch } = station
  // An unsuitable station doesn't count as the goal, even if the view marks it so.
  const navigated = compatible && station.navigated
  const side = kind === 'sa' ? '' : ' 右侧'
  // Without a finite price the label would read "¥NaN", so it is left out.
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
  // A session and a stranding have their own displays, the sheet and the rescue dialog, so the
  // phone leaves the field to them.
  if (!view?.enabled || view.session || view.stranded) return null
  const { here } = view.near
  if (here) {
    // A taxi at a station with bays, or at one where contact is required, has to be at its bay or
    // able to open the session. Until then the station's card stays away, and the list may show
    // instead.
    const inFlow = view.career === 'taxi' && (here.hasBays || here.contactRequired)
    const isReady = here.canOpen || (inFlow && here.atBay)
    // Ready beats everything, an order too. When not ready, the card shows only without an order
    // and outside that taxi case; its `hint` then carries the reason.
    if (isReady || (!hasOrder && !inFlow)) return arriveCard(view, here)
  }
  // Reached also from a station whose card isn't due. An order keeps the list away unless the
  // caller allows it with `nearWithOrder`.
  return view.nearOpen && (!hasOrder || nearWithOrder) ? nearCard(view) : null
}

/** A taxi driver can give up the station that keeps him from orders. */
const cancelAction = ({ career, trip }: EnergyView): string | null =>
  career === 'taxi' && trip?.stationId ? 'energy:nav-cancel' : null

/**
 * Works for a station that can't be used yet as well: `ready` is false then, and the status gives
 * the reason, or asks the driver to stop in the bay if there is none. The action is set in either
 * case.
 */
function arriveCard(view: EnergyView, here: NonNullable<EnergyView['near']['here']>): ArriveCard {
  const { kind, vehicleName, fuel, vehicleId, career } = view
  const { id, name, canOpen, reason, preview } = here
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
 * A goal hides the other stations; without one the first two of the view are listed. After a road
 * search the empty text names the kind of station, otherwise it tells motorway from street.
 */
function nearCard(view: EnergyView): NearCard {
  const { kind, near, career, trip } = view
  const { routeSearch, onHighway, ahead } = near
  // Only a suitable goal counts, as in projectEnergyStation; with an unsuitable one the list
  // stays.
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
  if (!view?.enabled || !view.near) return null
  const { ahead, routeSearch } = view.near
  const goal = ahead.find(({ navigated, compatible }) => navigated && compatible)
  if (!goal) {
    const text = projectEnergyFreightLine(view) || formatLevelLine(view)
    const low = view.tone !== 'normal'
    return { text, navigating: false, action: 'energy:nearby', label: `去${WORDS[view.kind].verb}`, low }
  }
  const side = goal.kind === 'sa' ? '' : ' 右侧'
  const text = routeSearch
    ? energyRouteLine(view)
    : `导航至${goal.name} · 前方 ${formatStationDistance(goal.distanceM)}${side}`
  return { text, navigating: true, cancelAction: 'energy:nav-cancel', cancelLabel: '取消导航' }
}

/**
 * `chosen` is the id to mark, and null marks none. A disabled option loses its detail and gives
 * its reason instead. An option that brings its own detail keeps it in place of the price.
 */
export function projectEnergyOption(option: RefuelOption & { detail?: string }, chosen: string | null): OptionRow {
  const { id, label, disabled, reason, priceMinor, minutes } = option
  const price = formatMoneyMinor(priceMinor)
  const targetPercent = percentOf(option.targetLevel)
  // A fixed amount has its price in its name already.
  const detail = option.detail ?? (label.includes('¥') ? `到 ${targetPercent}%` : price)
  return {
    id,
    title: label,
    price,
    detail: disabled ? '' : detail,
    minutes: inMinutes(minutes),
    targetPercent,
    selected: id === chosen,
    disabled,
    reason: disabled ? reason : '',
    action: `energy:option:${id}`,
  }
}

/**
 * Lays the part of the current phase over a neutral model. The spread comes last, so what a phase
 * sets wins: `toPercent` is the session's target while it runs, but the chosen option's before
 * that and the level reached afterwards. With the spread first, the defaults would blank the
 * phase's texts and buttons.
 */
export function projectEnergySheet(view: EnergyView | null): EnergySheetModel | null {
  const session = view?.session
  if (!view || !session) return null
  const phases = { choose: choosing, running, done }
  const { stationName, typeLabel, vehicleLabel, warning } = session
  return {
    phase: session.phase,
    kind: session.isEv ? 'ev' : 'fuel',
    stationName,
    typeLabel,
    vehicleLabel,
    vehicleIcon: vehicleSprite(view.vehicleId),
    warning,
    fromPercent: percentOf(session.fromLevel),
    toPercent: percentOf(session.targetLevel),
    rangeFrom: formatEnergyRange(session.rangeFromKm),
    rangeTo: formatEnergyRange(session.rangeToKm),
    options: [],
    status: '',
    note: '',
    progress: null,
    receipt: null,
    primary: null,
    secondary: null,
    actions: [],
    ...phases[session.phase](session, view.career),
  }
}

const wordsOf = ({ isEv }: RefuelSessionView) => WORDS[isEv ? 'ev' : 'fuel']

/**
 * An option picked earlier may be disabled by now, so the first usable one takes its place. At
 * 100% none is usable: the start button stays, disabled and with a reason, and leaving is still
 * possible.
 */
function choosing(session: RefuelSessionView, career: string): Partial<EnergySheetModel> {
  const { verb } = wordsOf(session)
  const usable = session.options.filter(({ disabled }) => !disabled)
  const chosen = usable.find(({ id }) => id === session.option) ?? usable[0]
  const why = session.options.find(({ reason }) => reason)?.reason || `暂时没有可用的${verb}方案`
  const clock = '时间按游戏时钟流逝'
  return {
    toPercent: percentOf(chosen?.targetLevel ?? session.fromLevel),
    options: session.options.map(option => projectEnergyOption(option, chosen?.id ?? null)),
    note: career === 'taxi' ? `补能期间暂停接单，${clock}` : `补能期间${clock}`,
    primary: chosen
      ? { label: `开始${verb} ${formatMoneyMinor(chosen.priceMinor)}`, action: 'energy:start' }
      : { label: `开始${verb}`, action: 'energy:start', disabled: true, why },
    secondary: { label: '离开', action: 'energy:leave' },
    actions: ['energy:leave', ...(chosen ? ['energy:start'] : []), ...usable.map(({ id }) => `energy:option:${id}`)],
  }
}

/**
 * Once it flows, the one action is to stop and pay for what was filled. Minutes are rounded down,
 * so 9.6 shows as 9 and the count never runs ahead.
 */
function running(session: RefuelSessionView): Partial<EnergySheetModel> {
  const { verb, done } = wordsOf(session)
  return {
    status: `正在${verb}…`,
    progress: {
      percent: percentOf(session.level),
      paid: `${done} ${formatMoneyMinor(session.paidMinor)}`,
      minutes: `已用 ${Math.floor(session.minutesDone)} 分钟`,
    },
    secondary: { label: '停止并结算', action: 'energy:stop' },
    actions: ['energy:stop'],
  }
}

function done(session: RefuelSessionView): Partial<EnergySheetModel> {
  const { verb, noun } = wordsOf(session)
  const { paidMinor, level, rangeToKm, minutesDone } = session
  // Until there is a receipt, the session's own figures take its place, so the line is complete at
  // once. The percentage goes by what was reached, which after an early stop is below the target.
  const receipt = session.receipt ?? { paidMinor, toLevel: level, rangeKm: rangeToKm, minutes: minutesDone }
  const percent = percentOf(receipt.toLevel)
  const paid = formatMoneyMinor(receipt.paidMinor)
  const title = `${verb}完成`
  return {
    status: title,
    toPercent: percent,
    receipt: {
      title,
      line: `支付 ${paid} · ${noun} ${percent}% · 续航 ${formatEnergyRange(receipt.rangeKm)}`,
      minutes: `用时 ${Math.round(receipt.minutes)} 分钟`,
    },
    primary: { label: '出发', action: 'energy:done' },
    actions: ['energy:done'],
  }
}

/**
 * The dialog has two faces: the offer with price and time, and, once the van is called, a progress
 * display without buttons. The 15% in the text is written out and matches the level in rescue.ts,
 * so the two must change together.
 */
export function projectEnergyRescue(view: EnergyView | null): EnergyRescueModel | null {
  const stranded = view?.stranded
  if (!view || !stranded) return null
  const { isEv, priceMinor, minutes, carrying, waiting, progress } = stranded
  const common = {
    kind: isEv ? 'ev' : 'fuel',
    title: isEv ? '车没电了' : '车没油了',
    link: null,
  } as const
  if (waiting) {
    // Progress is a share of 1: 0.4 gives 40. Anything outside is cut off at 0 or 100.
    const percent = clamp(Math.round(progress * 100), 0, 100)
    return {
      ...common,
      body: [],
      warning: '',
      waiting: { label: '救援车正在赶来…', percent },
      primary: null,
      secondary: null,
      confirm: {},
      actions: [],
    }
  }
  const price = formatMoneyMinor(priceMinor)
  const brought = isEv ? '电量' : view.fuel || '汽油'
  // The key in `confirm` is the very action of the button, hence one constant for both. Ending the
  // shift while stranded still costs the rescue, as the question says: finishShift completes and
  // books it.
  const end = 'energy:end-shift'
  return {
    ...common,
    body: [
      `备用${isEv ? '电量' : '油量'}已用完，车停在了路边。`,
      `道路救援送来 15% ${brought}，费用 ${price}，${inMinutes(minutes)}。`,
    ],
    warning: carrying ? '乘客在车上：等待期间不计费，乘客感受会下降。' : '',
    waiting: null,
    primary: { label: `呼叫道路救援 ${price}`, action: 'energy:rescue' },
    secondary: { label: '收车结算', action: end },
    confirm: {
      [end]: {
        title: '现在收车结算？',
        text: `按提前收车结算，道路救援费 ${price} 照扣。`,
        label: '确认收车结算',
      },
    },
    actions: ['energy:rescue', end],
  }
}
