// Fuel and charge where no drive runs: on vehicle cards, in the bus depot and on receipts.

import type { Save } from '../../career/record'
import { formatMoney } from '../../core/figures'
import { r1 } from '../../core/math'
import { minorOf, money } from '../../core/money'
import { projectEnergyVehicle, type VehicleEnergy } from '../../ui/kit/energy/energy-texts'
import { range } from '../consumption'
import { levelOf } from '../records'
import { quote } from '../refuelling'
import type { EnergySummary } from '../summary'
import { fullRange, profile } from '../vehicles'

/** A route takes so much more than its length. */
const DETOURS = 1.1

const isEnabled = ({ career }: Save): boolean => career.energy?.enabled !== false

/** The record of the running shift, if it is about this vehicle and still counts. */
function drivenNow({ shift }: Save, key: string) {
  const energy = shift && shift.kind !== 'delivery' ? shift.energy : null
  return energy?.key === key && !energy.offAt ? energy : null
}

/** The line of a vehicle card; null for a vehicle that takes no part. */
export function carEnergyModel(save: Save, key: string, owned: boolean): VehicleEnergy | null {
  const driven = drivenNow(save, key)
  const of = driven?.profile ?? profile(key)
  if (!of) return null
  const tank = driven ?? { level: levelOf(save.career, key) }
  return projectEnergyVehicle({
    kind: of.kind,
    fuel: of.fuel,
    level: tank.level,
    rangeKm: range(tank, of).km,
    fullRangeKm: fullRange(of),
    showLevel: owned && isEnabled(save),
  })
}

/** A bus that can be filled up between two runs. */
export interface DepotEnergy extends VehicleEnergy {
  fillAction?: string
  fillLabel?: string
  fillFull?: boolean
  fillDisabled?: boolean
}

interface Depot {
  vehicles?: { id: string; owned: boolean; energy?: DepotEnergy | null }[]
  activeRun?: unknown
  selectedVehicleId?: string
  energyWarning?: string
}

/**
 * Adds to a depot what its buses hold, and the way to fill them.
 * @param routeKm length of the selected route, null while it is not known
 * @returns the actions that fill a bus now
 */
export function energyDepot(save: Save, depot: Depot, routeKm: number | null): string[] {
  const { career, shift } = save
  const actions: string[] = []
  for (const bus of depot.vehicles ?? []) {
    const key = `bus:${bus.id}`
    const energy: DepotEnergy | null = carEnergyModel(save, key, bus.owned)
    bus.energy = energy
    if (!energy || !bus.owned || !isEnabled(save) || depot.activeRun || shift) continue
    const { priceMinor } = quote(profile(key)!, levelOf(career, key), 1, 'depot')
    energy.fillAction = `bus-energy-fill:${bus.id}`
    energy.fillLabel = priceMinor ? `场站加满 ${formatMoney(priceMinor)}` : '已加满'
    energy.fillFull = !priceMinor
    energy.fillDisabled = !priceMinor || minorOf(career.cash) < priceMinor
    if (!energy.fillDisabled) actions.push(energy.fillAction)
  }
  if (depot.vehicles && !depot.activeRun) {
    depot.energyWarning = busEnergyWarning(save, routeKm, depot.selectedVehicleId)
  }
  return actions
}

/** Whether the bus should be filled up before it drives its route; '' when it needn't. */
function busEnergyWarning(save: Save, routeKm: number | null, vehicleId = save.career.bus?.selectedVehicleId): string {
  const key = `bus:${vehicleId}`
  const of = profile(key)
  if (!of || !routeKm || !isEnabled(save) || save.shift) return ''
  const level = levelOf(save.career, key)
  const need = (routeKm * DETOURS) / fullRange(of)
  if (level >= need) return ''
  return `油量 ${Math.round(level * 100)}%，跑完本线约需 ${Math.round(need * 100)}%，建议先在场站加满`
}

const times = (count: number | null): string => (count === null ? '' : ` ${count} 次`)

/** Rows of a receipt. @param total yuan that the shift paid for energy in all */
export function energyDetails(energy: EnergySummary, total: number): { label: string; amount?: string }[] {
  const { kind, mixed, paidMinor, rescueMinor, sessions, rescues, from, to, off, usedMinor } = energy
  const isEv = kind === 'ev'
  const refuelling = mixed ? '补能' : isEv ? '充电' : '加油'
  const paid = (label: string, yuan: number) => ({ label, amount: `-${money(yuan)}` })
  const byDistance = r1(total - (paidMinor + rescueMinor) / 10)
  return [
    ...(sessions || paidMinor ? [paid(`${refuelling}${times(sessions)}`, paidMinor / 10)] : []),
    ...(rescues || rescueMinor ? [paid(`道路救援${times(rescues)}`, rescueMinor / 10)] : []),
    ...(off && byDistance >= 0.05 ? [paid('关闭后按里程', byDistance)] : []),
    { label: `${isEv ? '电量' : '油量'} ${from}% → ${to}%` },
    ...(usedMinor >= 1 ? [{ label: `本班${isEv ? '用电' : '用油'}折合约 ${money(usedMinor / 10)}` }] : []),
  ]
}
