// The sheet at the pump, from the choice to the receipt; null when nobody stands there.
import { formatEnergyRange, formatMoneyMinor, percentOf } from '../../../ui/kit/energy/energy-texts'
import { type Sprite, vehicleSprite } from '../../../ui/kit/pictures/sprites'
import type { EnergyKind, EnergyView, RefuelOption, RefuelSessionView } from '../../view'
import { inMinutes, type SheetButton, WORDS } from './words'

/**
 * One choice as the sheet shows it. `detail` and `reason` exclude each other: a disabled row has
 * an empty detail and gives its reason, an enabled one has an empty reason.
 */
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
 * One flat model for the three phases: a field that a phase doesn't fill keeps the default set in
 * projectEnergySheet. So `progress` is null outside `running`, `receipt` is null outside `done`,
 * and `options` is empty outside `choose`.
 */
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
   * A button whose action is missing here does nothing when pressed, because the mount passes on
   * listed actions only.
   */
  actions: string[]
}

/**
 * `chosen` is the id that choosing settled on, which can differ from the session's own option;
 * null selects no row.
 */
function projectEnergyOption(option: RefuelOption & { detail?: string }, chosen: string | null): OptionRow {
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

export function projectEnergySheet(view: EnergyView | null): EnergySheetModel | null {
  const session = view?.session
  if (!view || !session) return null
  // Each phase returns just the fields it fills, and the spread below lays them over the defaults,
  // so it has to stay last. running and done ignore the second argument.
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
    ...phases[session.phase](session, takesOrders(view)),
  }
}

/** On a road trip the taxi takes none. */
const takesOrders = ({ career, trip }: EnergyView): boolean => career === 'taxi' && trip?.wasListening !== false

const wordsOf = ({ isEv }: RefuelSessionView) => WORDS[isEv ? 'ev' : 'fuel']

function choosing(session: RefuelSessionView, hasOrders: boolean): Partial<EnergySheetModel> {
  const { verb } = wordsOf(session)
  const usable = session.options.filter(({ disabled }) => !disabled)
  // The session's option counts only while it is usable; otherwise the first usable one stands in.
  // With none at all the target falls back to the present level, the start button is disabled and
  // `energy:start` stays off the action list.
  const chosen = usable.find(({ id }) => id === session.option) ?? usable[0]
  // The first option that gives a reason speaks for them all; it reaches the button only when
  // nothing is usable.
  const why = session.options.find(({ reason }) => reason)?.reason || `暂时没有可用的${verb}方案`
  const clock = '时间按游戏时钟流逝'
  return {
    toPercent: percentOf(chosen?.targetLevel ?? session.fromLevel),
    options: session.options.map(option => projectEnergyOption(option, chosen?.id ?? null)),
    note: hasOrders ? `补能期间暂停接单，${clock}` : `补能期间${clock}`,
    primary: chosen
      ? { label: `开始${verb} ${formatMoneyMinor(chosen.priceMinor)}`, action: 'energy:start' }
      : { label: `开始${verb}`, action: 'energy:start', disabled: true, why },
    secondary: { label: '离开', action: 'energy:leave' },
    actions: ['energy:leave', ...(chosen ? ['energy:start'] : []), ...usable.map(({ id }) => `energy:option:${id}`)],
  }
}

/**
 * There is no primary button here, just the one that stops and settles. Minutes are floored, so
 * 2.8 reads 2; done rounds instead, so the same 2.8 reads 3.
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
  // Without a receipt the session's own figures stand in under the receipt's names, so the text
  // below reads one shape.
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
