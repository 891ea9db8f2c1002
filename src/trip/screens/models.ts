// What the two sheets of a road trip show.
import { atlas } from '../../atlas/atlas'
import { cityName } from '../../atlas/cities'
import type { Career, Save } from '../../career/record'
import { formatClock } from '../../core/figures'
import { range } from '../../energy/consumption'
import { levelOf, shouldEnable } from '../../energy/records'
import { key, profile } from '../../energy/vehicles'
import type { SaveTransaction } from '../../shell/saving/transactions'
import { carById } from '../../taxi/garage/cars'
import { envelopeOf } from '../../ui/career-sheets'
import { formatEnergyRange } from '../../ui/kit/energy/energy-texts'
import { catalog } from '../catalog'
import { check, quote, renewalOf, renewCheck } from '../departure'
import { careerFault, inspect } from '../inspect'
import { entryOf, HOME, origins } from '../options'
import { isShift, type TripOptions, type TripReceipt } from '../record'
import { receiptPlace } from '../settle'
import { topKmh } from '../top-speed'

/**
 * Both sheet models are built from this snapshot. It pairs the live save with the open
 * transaction, so a model can show the outcome of a change before the write is confirmed.
 */
export interface Moment {
  /** the live save */
  data: Save
  /**
   * Null when no change is waiting to be written. Otherwise candidate is the save with the change
   * applied, which shownSave prefers to data.
   */
  open: Pick<SaveTransaction, 'kind' | 'label' | 'busy' | 'error' | 'candidate'> | null
}

/**
 * While a transaction is pending these replace a sheet's own actions. act in sheets.ts handles
 * both before it asks whether a transaction is open, so they still work then.
 */
const WHILE_PENDING = ['retry', 'save-help']

/** A change that is being written is shown as if it had happened. */
const shownSave = ({ data, open }: Moment): Save => open?.candidate ?? data

/** A trip begins at home, or at a motorway. */
export const offeredOrigins = (career: Career): string[] =>
  origins(career).filter(city => city === HOME || atlas.highwaysAt(city).length > 0)

/**
 * The part both sheet models share, spread into each of them. It supplies the pending state, the
 * reason a save can't be used, and the totals of past trips.
 */
function envelope(moment: Moment) {
  const { open } = moment
  const save = shownSave(moment)
  const found = inspect(save)
  // The totals are read only from a trip record in which careerFault finds nothing. With a damaged
  // record, no record or zero trips, totals becomes null and the footprint leaves that sentence
  // out.
  const record = careerFault(save.career.trip) ? undefined : save.career.trip
  // An open transaction hides the inspection's reason, but either of the two locks the sheet.
  return {
    ...envelopeOf(open, open || found.ok ? '' : found.reason),
    locked: !!open || !found.ok,
    totals: record?.totals.trips ? { ...record.totals, cities: record.footprint.cities.length } : null,
  }
}

export type Envelope = ReturnType<typeof envelope>

function carOf(career: Career) {
  const { id, name, convertible } = carById(career.car)
  const tank = key('taxi', id)
  const level = levelOf(career, tank)
  // False or empty when energy isn't counted for this career or the car has no profile. Both
  // energy texts are then dropped and the car's line shows its top speed alone.
  const use = shouldEnable(career, { service: 'taxi' }) && profile(tank)
  // The level is a share of a full tank or battery: 0.456 is shown as 46%, and the same unrounded
  // level goes into the range.
  const energy = use && [
    `${use.kind === 'ev' ? '电量' : '油量'} ${Math.round(level * 100)}%`,
    `可开 ${formatEnergyRange(range({ level }, use).km)}`,
  ]
  return {
    name,
    spec: [`无限速路段极速 ${topKmh(id)} km/h`, ...(energy || [])].join(' · '),
    convertible: !!convertible,
  }
}

/**
 * One button of a group. Its action is the list and the id joined by a colon, such as
 * weather:snow, which choose in sheets.ts splits again.
 */
export interface Choice {
  action: string
  name: string
  note?: string
  priceMinor?: number
  selected: boolean
}

/** @param preparing the drive of the trip that was just bought is on its way */
export function startModel(moment: Moment, pick: TripOptions, preparing = false) {
  const save = shownSave(moment)
  const { career } = save
  const state = envelope(moment)
  // Asked of the shown save, so a departure still being written counts as already made.
  const answer = check(save, pick)
  const running = isShift(save.shift) ? '这趟旅程还没结束，先继续或结束它' : '还有班次没收车，收车后再出发'
  // A running shift gets wording of its own, which differs for a trip and another kind of shift.
  // While preparing, that shift is the trip just bought, so nothing is said. Other refusals keep
  // their reason even then.
  const why = answer.ok ? '' : answer.code !== 'ACTIVE_SHIFT' ? answer.reason : preparing ? '' : running
  // The key of the list serves twice: as the prefix of the action and to look up the current pick,
  // which marks the selected entry.
  const choices = (
    list: keyof TripOptions,
    entries: readonly (Omit<Choice, 'action' | 'selected'> & { id: string })[],
  ) => entries.map((entry): Choice => ({ ...entry, action: `${list}:${entry.id}`, selected: pick[list] === entry.id }))
  const place = (id: string) => ({ id, name: id === HOME ? `${cityName(id)}（家）` : `从${cityName(id)}继续` })
  const groups = {
    origins: choices('origin', offeredOrigins(career).map(place)),
    weather: choices('weather', catalog.weather),
    traffic: choices('traffic', catalog.traffic),
    time: choices(
      'time',
      catalog.time.map(time => ({ ...time, name: `${time.name} ${formatClock(time.clock)}` })),
    ),
  }
  const lastReceipt = !!career.trip?.lastReceipt
  // The actions offered follow from what is drawn: the receipt needs a last receipt, the options
  // come from the groups above, and start is there only when the check passed.
  const actions = [
    ...['back', 'save-help', 'garage', ...(lastReceipt ? ['receipt'] : [])],
    ...Object.values(groups).flatMap(group => group.map(({ action }) => action)),
    ...(answer.ok ? ['start'] : []),
  ]
  // While the write is pending, the block reason is emptied and the actions shrink to retry and
  // help, because the check would be judging the candidate.
  return {
    ...state,
    ...groups,
    car: carOf(career),
    quote: quote(career, pick)!,
    blocked: state.pending ? '' : why,
    lastReceipt,
    actions: state.pending ? WHILE_PENDING : actions,
  }
}

export type StartModel = ReturnType<typeof startModel>

/** The inspector doesn't vouch for what a receipt only tells. */
const names = (ids: unknown, name: (id: string) => string): string[] => (Array.isArray(ids) ? ids.map(name) : [])
/**
 * A road the atlas doesn't know is shown by its id.
 */
const roadName = (id: string): string => atlas.road(id)?.name ?? id

/**
 * A named stopping place goes before the destination. Without either, the end city is named; with
 * a destination not reached, the line names both where he stopped and where he was going.
 */
function headline(receipt: TripReceipt): string {
  const { end, destination, arrived } = receipt
  const place = receiptPlace(receipt)
  if (place || !destination) return `停在${place?.name ?? cityName(end)}`
  return arrived ? `到达${cityName(destination)}` : `停在${cityName(end)}，没去成${cityName(destination)}`
}

export interface CostRow {
  label: string
  minor: number
  /** he is paid it */
  income?: boolean
}

function roadRows({ costs, car }: TripReceipt): CostRow[] {
  // These rows appear only above zero, while toll and energy stay on the slip even at zero, where
  // Rows prints them as ¥0.
  const sometimes = [
    { label: '交通罚款', minor: costs.finesMinor },
    { label: '修车费', minor: costs.repairMinor },
    { label: '服务区便利店', minor: costs.storeMinor },
    { label: '拖车救援', minor: costs.towMinor },
    { label: '对方保险赔付', minor: costs.insuranceMinor, income: true },
  ]
  return [
    { label: '过路费', minor: costs.tollMinor },
    { label: carById(car).ev ? '电费' : '油费', minor: costs.energyMinor },
    ...sometimes.filter(({ minor }) => minor > 0),
  ]
}

/** Asked of the live save: the candidate of a renewal holds the new trip already. */
function renewal(moment: Moment, receipt: TripReceipt) {
  // Null means that no renewal is offered at all. An offer that is refused is still returned, with
  // ok false and the reason, so the sheet can explain it.
  if (!receipt.expired || !receipt.options) return null
  const save = moment.open?.kind === 'renew' ? moment.data : shownSave(moment)
  const answer = renewCheck(save)
  const why = answer.ok ? '' : answer.code === 'ACTIVE_SHIFT' ? '已经续上了' : answer.reason
  return { ok: answer.ok, why, payMinor: quote(save.career, renewalOf(receipt))?.payMinor ?? 0 }
}

export function receiptModel(moment: Moment, receipt: TripReceipt, share = { possible: false, busy: false }) {
  const { options, price, clock, km, seconds, maxKmh, spentMinor, lateToll } = receipt
  const state = envelope(moment)
  const renew = renewal(moment, receipt)
  const canShare = share.possible && !state.pending
  // An old or partial receipt may lack options or price. The label then has an empty name and the
  // fee is 0, instead of the sheet failing.
  const fee = (list: 'weather' | 'traffic', label: string): CostRow => ({
    label: `${label} · ${entryOf(list, options?.[list])?.name ?? ''}`,
    minor: price?.[`${list}Minor`] ?? 0,
  })
  const actions = [...(renew?.ok ? ['renew'] : []), 'again', 'back', ...(canShare ? ['share'] : [])]
  // Minutes are rounded but never below 1: 90 seconds give 2, while 20 seconds or an unreadable
  // number give 1. Home is left out of the new cities. Under a pending write the headline waits
  // too, since the receipt may come from the candidate.
  return {
    ...state,
    headline: state.pending ? '等待保存确认' : headline(receipt),
    clock: clock ? `${formatClock(clock.start)} – ${formatClock(clock.end)}` : '',
    cities: names(receipt.cities, cityName),
    roads: names(receipt.roads, roadName),
    ...{ km: Number(km) || 0, minutes: Math.max(1, Math.round(seconds / 60) || 0), maxKmh },
    start: [fee('weather', '呼风唤雨费'), fee('traffic', '清空城市费')],
    free: !!price?.free,
    road: roadRows(receipt),
    ...{ spentMinor, lateToll },
    newCities: names(receipt.newCities, cityName).filter(name => name !== cityName(HOME)),
    newRoads: names(receipt.newRoads, roadName),
    ...{ renew, canShare, shareBusy: share.busy },
    pendingMessage: moment.open?.kind === 'renew' ? '正在保存续票，确认后扣款。' : '正在保存结算，确认后扣款。',
    actions: state.pending ? WHILE_PENDING : actions,
  }
}

export type ReceiptModel = ReturnType<typeof receiptModel>
