// The garage of each career: its vehicles as cards.
import type { SoundDepot } from '../../../bus/depot-model'
import type { Save } from '../../../career/record'
import { formatMoney } from '../../../core/figures'
import { carEnergyModel, type DepotEnergy } from '../../../energy/screens/lines'
import { type AssistOffer, rows } from '../../../sim/assists/assist-records'
import { owns } from '../../../taxi/garage/assets'
import { CARS, carAccess, type TaxiCar, topKmh } from '../../../taxi/garage/cars'
import type { VehicleEnergy } from '../../kit/energy/energy-texts'
import { type Sprite, vehicleSprite } from '../../kit/pictures/sprites'
import { type CharmOffer, carForSale, charmOffers, choice, inUse, type OfferButton, whileSaving } from './offers'

export type FleetCareer = 'taxi' | 'bus' | 'freight'

export interface VehicleCardModel {
  id: string
  career: FleetCareer
  name: string
  tag: string
  owned: boolean
  /** money alone does not buy it */
  locked: boolean
  /** `fallback` is drawn where the picture does not come */
  image: { sprite: Sprite; fallback?: 'box' | 'van' } | null
  lines: string[]
  /** km/h in town */
  speed: number | null
  /** levels 1 to 5 */
  handling: { id: string; label: string; level: number }[]
  energy: VehicleEnergy | null
  fill: { action: string; label: string; disabled: boolean; why: string; busy: boolean; note: string } | null
  unlock: { label: string; value: number; target: number; percent: number; note: string } | null
  notes: string[]
  assists: AssistOffer[]
  button: OfferButton
}

export interface Fleet {
  career: FleetCareer
  heading: string
  cars: VehicleCardModel[]
  charms?: CharmOffer[]
  notice?: string
  energyWarning?: string
  /** why no vehicle can be changed now */
  fixedNote?: string
}

/** What a career's screens say of the write that is open, and of a record that can't be read. */
interface Envelope {
  /**
   * Only an explicit false means that the record can't be read; absent counts as readable.
   */
  ok?: boolean
  pending?: boolean
  busy?: boolean
  error?: string
}

interface FleetVehicle {
  id: string
  name: string
  capacity: number
  /**
   * Minor units are tenths of a yuan, the same as `cashMinor`, so the two can be subtracted
   * directly.
   */
  priceMinor: number
  owned: boolean
  selected: boolean
  locked: boolean
  assists?: AssistOffer[]
}

type Bus = SoundDepot['vehicles'][number] & FleetVehicle & { energy?: DepotEnergy | null }

/** What the garage reads of the depot. */
export interface BusDepot extends Envelope {
  blocked?: boolean
  reason?: string
  activeTaxi?: boolean
  activeRun?: unknown
  cashMinor?: number
  energyWarning?: string
  vehicles?: Bus[]
}

/** What the garage reads of the freight board. */
export interface TruckBoard extends Envelope {
  activeOther?: boolean
  activeRun?: unknown
  points?: number
  vehicles: (FleetVehicle & {
    topKph?: number
    note?: string
    unlockPoints: number
    unlockHint: string
    canBuy: boolean
  })[]
}

/**
 * Has no full stop because it also serves as the reason on a button; where it is a notice, the
 * stop is added. The same goes for the two texts about a fixed vehicle.
 */
const OTHER_SHIFT = '还有其他职业的班次未结束，请先返回继续或结算该班'
const TAXI_SHIFT = '还有一班网约车尚未收车。请返回车库，继续或结算该班后再开公交。'
const BUS_FIXED = '本班已经固定车辆，结束本班后才能换车或购车'
const TRUCK_FIXED = '本趟运输还没结束，结束后才能换车或购车'
const TWO_STARS = '任一线路二星后可购买'
/**
 * Trucks that fall back to the drawing of a box body; the others fall back to a van.
 */
const BOX_TRUCKS = ['freight_box', 'freight_heavy']

type Named = Pick<VehicleCardModel, 'id' | 'name' | 'owned' | 'locked'> & { assists?: AssistOffer[] }

/**
 * Fills every field with its empty value, so a career spreads this first and then sets just what
 * its vehicles have. A vehicle without a sprite gets null for the image.
 */
function emptyCard(career: FleetCareer, vehicle: Named, button: OfferButton): VehicleCardModel {
  const { id, name, owned, locked, assists = [] } = vehicle
  const sprite = vehicleSprite(id)
  return {
    ...{ id, career, name, owned, locked, assists, button, image: sprite && { sprite } },
    ...{ tag: '', lines: [], speed: null, handling: [], energy: null, fill: null, unlock: null, notes: [] },
  }
}

function taxiCard(car: TaxiCar, save: Save, pending: boolean): VehicleCardModel {
  const { career } = save
  const { id, name, product, desc, corner = 3, drift = 3 } = car
  const owned = owns(career, 'car', id)
  // A car already owned is not locked, even if its conditions would no longer be met.
  const locked = !owned && !carAccess(car, career).allowed
  const idle = owned ? choice('换这辆', `use:${id}`) : carForSale(car, career)
  // The car being driven overrides the choice to switch to it. The open write is applied last, so
  // it covers all three kinds of button.
  const button = whileSaving(career.car === id ? inUse('驾驶中', '正在开这辆车') : idle, pending)
  return {
    ...emptyCard('taxi', { id, name, owned, locked, assists: rows(save, `taxi:${id}`, pending) }, button),
    tag: product,
    lines: [desc],
    speed: topKmh(car),
    energy: carEnergyModel(save, `taxi:${id}`, owned),
    handling: [
      { id: 'corner', label: '过弯', level: corner },
      { id: 'drift', label: '漂移', level: drift },
    ],
  }
}

export const projectTaxiFleet = (save: Save, pending: boolean): Fleet => ({
  career: 'taxi',
  heading: '我的车',
  cars: CARS.map(car => taxiCard(car, save, pending)),
  charms: charmOffers(save.career, pending),
})

/**
 * @param held why no vehicle of the fleet can be chosen or bought; null when they can
 * @param lacking why this one can't be bought; empty when it can
 */
function fleetButton(vehicle: FleetVehicle, held: string | null, lacking: string): OfferButton {
  const { id, owned, selected, locked, priceMinor } = vehicle
  const own = selected ? inUse('驾驶中', '正在使用这辆车') : choice('换这辆', `select:${id}`)
  const label = locked ? '尚未解锁' : `${formatMoney(priceMinor)} 购买`
  const sale: OfferButton = { label, className: 'buy', action: `buy:${id}`, disabled: !!lacking, why: lacking }
  const button = owned ? own : sale
  // Null and an empty text differ here: null leaves the button as it is, while an empty text
  // disables it without giving a reason. A test for truth would free the buttons during a save.
  // The label stays, so the price can still be read.
  return held === null ? button : { ...button, disabled: true, why: held }
}

function busFill({ energy }: Bus, waiting: boolean): VehicleCardModel['fill'] {
  // No offer at all for a bus that can't be filled or is full, as opposed to an offer that is
  // disabled.
  if (!energy?.fillAction || energy.fillFull) return null
  // During an open write the button is disabled as busy and not as refused, so it does not blame
  // the player's money for the wait.
  const refused = !waiting && !!energy.fillDisabled
  // Lack of money is named only below 100 percent. At 50 percent, a refused fill gives that text
  // as note and reason; at 100 the note is empty and the general reason stands in.
  const note = refused && energy.percent < 100 ? '存款不足，暂时不能加满' : ''
  return {
    action: energy.fillAction,
    label: energy.fillLabel ?? '',
    disabled: waiting || refused,
    why: refused ? note || '现在不能加满' : '',
    busy: waiting,
    note,
  }
}

/**
 * The first match wins. An open write comes before all else and is silent, so a depot that is both
 * busy and unreadable gives an empty reason here and leaves the explanation to the notice.
 * `blocked` comes last and is silent too: it closes the buttons when nothing better can be said.
 */
function busesHeld({ ok, reason = '', activeTaxi, activeRun, blocked }: BusDepot, waiting: boolean): string | null {
  if (waiting) return ''
  if (ok === false) return reason
  if (activeTaxi) return OTHER_SHIFT
  if (activeRun) return BUS_FIXED
  return blocked ? '' : null
}

function busCard(bus: Bus, depot: BusDepot, waiting: boolean): VehicleCardModel {
  // Without an energy record the card gives the cost per kilometre as a line. Two decimals are
  // written and one final zero is cut: 12 minor becomes 1.20 and then 1.2, while 10 becomes 1.0.
  const { id, capacity, locked, canPurchase, priceMinor, energy = null, energyMinorPerKm } = bus
  // Worked out for every bus but used only for one that is unlocked and can't be bought. Unknown
  // cash counts as zero, and the amount can't fall below zero.
  const short = `存款不足，还差 ${formatMoney(Math.max(0, priceMinor - (depot.cashMinor ?? 0)))}`
  // A locked bus names its condition even when the money is lacking as well, since saving up alone
  // would not help.
  const lacking = canPurchase ? '' : locked ? TWO_STARS : short
  return {
    ...emptyCard('bus', bus, fleetButton(bus, busesHeld(depot, waiting), lacking)),
    tag: `${capacity} 人`,
    energy,
    fill: busFill(bus, waiting),
    lines: energy ? [] : [`油 / 电费 ¥${(energyMinorPerKm / 10).toFixed(2).replace(/0$/, '')} / 公里`],
    notes: [
      id === 'bus_short' ? '更容易转弯和停靠，运营成本较低。' : '多载一些人，转弯和停靠需要更早预判。',
      ...(locked ? [`${TWO_STARS} · ${formatMoney(priceMinor)}`] : []),
    ],
  }
}

export function projectBusFleet(depot: BusDepot): Fleet {
  const { ok, reason, error, activeTaxi, activeRun, energyWarning = '', vehicles = [] } = depot
  const waiting = !!(depot.busy || depot.pending)
  // What the notice falls back to when there is no error, or when an open write hides the error.
  // With `ok` false, a reason, an error and `busy`, the reason is therefore what shows.
  const state = ok === false ? reason : activeTaxi ? TAXI_SHIFT : ''
  return {
    career: 'bus',
    heading: '我的公交车',
    cars: vehicles.map(bus => busCard(bus, depot, waiting)),
    notice: (!waiting && error) || state,
    energyWarning,
    fixedNote: activeRun ? `${BUS_FIXED}。` : '',
  }
}

/**
 * Unlike with the buses, an unreadable board comes before an open write, so its error stays on the
 * buttons while something is being saved.
 */
function trucksHeld({ ok, error = '', busy, pending, activeOther, activeRun }: TruckBoard): string | null {
  if (ok === false) return error
  if (busy || pending) return ''
  if (activeOther) return OTHER_SHIFT
  return activeRun ? TRUCK_FIXED : null
}

function truckCard(truck: TruckBoard['vehicles'][number], board: TruckBoard): VehicleCardModel {
  const { id, capacity, topKph, note, locked, canBuy, priceMinor, unlockHint, unlockPoints: target } = truck
  const { points: value = 0 } = board
  // `unlockHint` is the board's own text and already names the points, such as 12 / 24; money is
  // given as the reason only once the truck is unlocked.
  const lacking = canBuy ? '' : locked ? unlockHint : '存款不足，暂时买不起这辆车'
  const card = emptyCard('freight', truck, fleetButton(truck, trucksHeld(board), lacking))
  // Capped at 1, so points beyond the target do not push the bar over 100. For 12 of 24 it gives
  // 50.
  const percent = Math.round(Math.min(1, value / target) * 100)
  // Built for every truck but shown only on a locked one, so the negative difference of a truck
  // long unlocked does not appear.
  const missing = `还差 ${target - value} · 解锁后 ${formatMoney(priceMinor)} 购买`
  return {
    ...card,
    image: card.image && { ...card.image, fallback: BOX_TRUCKS.includes(id) ? 'box' : 'van' },
    lines: [`载重 ${capacity} kg`, ...(topKph ? [`极速 ${topKph} km/h`] : [])],
    notes: note ? [note] : [],
    unlock: locked ? { label: '货运口碑', value, target, percent, note: missing } : null,
  }
}

export const projectFreightFleet = (board: TruckBoard): Fleet => ({
  career: 'freight',
  heading: '我的货车',
  cars: board.vehicles.map(truck => truckCard(truck, board)),
  notice: board.ok === false ? board.error : board.activeOther ? `${OTHER_SHIFT}。` : '',
  fixedNote: board.activeRun ? `${TRUCK_FIXED}。` : '',
})
