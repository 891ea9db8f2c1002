// What is done between two runs. Every operation works on a candidate.
import { isBusInstalled } from '../career/careers'
import type { Save } from '../career/record'
import { levelOf, migrateCareer, setLevel } from '../energy/records'
import { quote } from '../energy/refuelling'
import { profile } from '../energy/vehicles'
import { bestStar, ensure, newRoute } from './career'
import { isShift, vehicle } from './config'
import { checked } from './inspect/save'
import { addTo, addYuan, configuredMinor, ledgerFor, walletMinor } from './money'
import { BusRefusal } from './refusal'
import { routeUnlocked } from './routes'

/**
 * Changes the selected route only, and only between shifts, on an installed app and an unlocked
 * route. Each condition is tested before the route is written.
 */
export function selectRoute(save: Save, routeId: string): { routeId: string } {
  checked(save)
  if (save.shift) throw new BusRefusal('bus-active-shift', '请先完成当前班次再换线')
  if (!isBusInstalled(save.career)) throw new BusRefusal('bus-app-missing', '请先安装Quilmet')
  const bus = ensure(save.career)
  if (!routeUnlocked(bus, routeId)) throw new BusRefusal('bus-route-locked', '完成更多公交班次后开放这条线路')
  // A route chosen before keeps its record; only one seen for the first time gets a fresh entry.
  bus.routes[routeId] ??= newRoute(routeId)
  bus.selectedRouteId = routeId
  checked(save)
  return { routeId }
}

export interface Purchase {
  type: 'purchase'
  vehicleId: string
  /** only of a bus that is new */
  vehicleName?: string
  priceMinor: number
  /** what is left */
  cashMinor: number
  /**
   * True if the bus was owned already: then priceMinor is 0, cashMinor is the untouched balance
   * and vehicleName is absent.
   */
  duplicate: boolean
}

/**
 * Refuses or answers before any money moves; past the funds check the booking runs straight
 * through.
 */
export function purchase(save: Save, vehicleId: string): Purchase {
  checked(save)
  if (save.shift) throw new BusRefusal('bus-active-shift', '活动班次期间不能购买或更换公交')
  const { career } = save
  const bus = ensure(career)
  const wanted = vehicle(vehicleId)
  if (!wanted) throw new BusRefusal('bus-vehicle', '没有这辆公交')
  const cashMinor = walletMinor(career.cash)
  const result = { type: 'purchase', vehicleId } as const
  // Stands before the star and funds checks, so repeating a purchase charges nothing and can't
  // fail on them. It leaves the selected vehicle as it is.
  if (bus.ownedVehicles.includes(vehicleId)) return { ...result, priceMinor: 0, cashMinor, duplicate: true }
  if (bestStar(bus) < wanted.unlockStar) throw new BusRefusal('bus-locked', '任一线路二星后可以购买大容量公交')
  const priceMinor = configuredMinor(wanted.priceMinor)
  if (cashMinor < priceMinor) throw new BusRefusal('bus-funds', '存款不足，先跑几班再来')

  const ledger = ledgerFor(career)
  // One priceMinor feeds the ledger's two entries, the bus totals and the cash. Change them
  // together, or the books stop agreeing.
  addYuan(ledger.sp, 'car', priceMinor)
  addTo(ledger.bus, 'vehicleSpentMinor', priceMinor)
  addTo(bus.totals, 'vehicleSpentMinor', priceMinor)
  addYuan(career, 'cash', -priceMinor)
  bus.ownedVehicles.push(vehicleId)
  bus.selectedVehicleId = vehicleId
  checked(save)
  // cashMinor was read before the deduction, hence the subtraction: 9000 in hand and a price of
  // 6000 report 3000.
  return { ...result, vehicleName: wanted.name, priceMinor, cashMinor: cashMinor - priceMinor, duplicate: false }
}

/**
 * The id must be both configured and owned, so an owned bus that has left the configuration is
 * refused too.
 */
export function selectVehicle({ career }: Save, id: string): void {
  const bus = ensure(career)
  if (!vehicle(id) || !bus.ownedVehicles.includes(id)) throw new BusRefusal('bus-vehicle', '请先购买这辆公交')
  bus.selectedVehicleId = id
}

/** Fills a tank to the brim. `from` is the level that it had. */
export function energyFill({ career, shift }: Save, vehicleId: string): { priceMinor: number; from: number } {
  const refusal = (text: string) => new BusRefusal('bus-energy', text)
  const { bus } = career
  // Reads career.bus without ensure, so a career that has no bus record is refused here rather
  // than given one.
  if (!bus?.ownedVehicles.includes(vehicleId)) throw refusal('请选择已拥有的公交')
  if (isShift(shift)) throw refusal('运营中不能场站加油')
  const { enabled, totals } = migrateCareer(career)
  if (!enabled) throw refusal('油耗与电量已关闭')
  const key = `bus:${vehicleId}`
  const from = levelOf(career, key)
  // Priced from the present level up to 1, the full tank that setLevel stores below.
  const { priceMinor } = quote(profile(key)!, from, 1, 'depot')
  if (priceMinor <= 0) throw refusal('已经加满了')
  if (walletMinor(career.cash) < priceMinor) throw refusal('存款不够加油')

  // All refusals lie above, so a refused fill books nothing.
  const ledger = ledgerFor(career)
  addYuan(ledger, 'energy', priceMinor)
  // It is a cost of the work, although of no run: the books would not add up without it.
  addYuan(ledger, 'net', -priceMinor)
  addYuan(career, 'cash', -priceMinor)
  addTo(bus.totals, 'depotEnergyMinor', priceMinor)
  setLevel(career, key, 1)
  totals.sessions++
  totals.paidMinor += priceMinor
  return { priceMinor, from }
}
