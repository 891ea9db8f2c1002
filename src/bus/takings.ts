// What a run has earned and cost so far, in minor units.
import type { BusShift, Save } from '../career/record'
import type { ShiftEnergy } from '../energy/records'
import { asked } from '../energy/refuelling'
import type { BuffTotals } from '../social/ad-buffs'
import { isShift } from './config'
import { passShare, qualityFactor } from './pass-sales'
import { type BusCareer, type BusRun, type CycleSlot, netOf, type RunMoney } from './record'
import { type RunMetrics, serviceMetrics } from './service/score'

export const slotOf = (bus: BusCareer, run: BusRun): CycleSlot => bus.routes[run.routeId].cycle.slots[run.slotIndex]

/** The fuel record of a shift that keeps one for its bus. */
export const energyOf = ({ energyVersion, energy, bus }: BusShift): ShiftEnergy | null =>
  energyVersion === 1 && energy?.key === `bus:${bus.vehicleId}` ? energy : null

/** With a fuel record, what was paid at pumps: what is burnt lowers the tank, and costs when that is filled. */
function energyMinorOf(energy: ShiftEnergy | null, { actualMeters, stats, cfgSnapshot: rules }: BusRun): number {
  const byDistance = (km: number): number =>
    Math.round(asked((km + (stats.boostKm ?? 0)) * rules.vehicle.energyMinorPerKm, rules))
  if (!energy) return byDistance(actualMeters / 1000)
  const unmetered = energy.offAt ? byDistance(Math.max(0, actualMeters / 1000 - energy.km)) : 0
  return energy.paidMinor + energy.rescueMinor + unmetered
}

/** @param Q the score of a complete run, which earns a bonus; 0 for any other */
export function moneyOf(shift: BusShift, slot: CycleSlot, metrics: RunMetrics, Q: number): RunMoney {
  const run = shift.bus
  const ticketMinor = metrics.fareRecognizedMinor
  const passMinor = passShare(slot, metrics)
  const money = {
    ticketMinor,
    passMinor,
    bonusMinor: Math.floor((ticketMinor + passMinor) * run.cfgSnapshot.serviceBonusRate * qualityFactor(Q)),
    energyMinor: energyMinorOf(energyOf(shift), run),
    finesMinor: metrics.finesMinor,
    repairMinor: metrics.repairMinor,
    ...(run.treat && { storeMinor: run.treat.minor }),
    ...(run.tow && { towMinor: run.tow.minor }),
  }
  return { ...money, netMinor: netOf(money) }
}

/** The figures on which blessings count, in yuan. */
export function adTotalsOf(
  shift: BusShift,
  { ticketMinor, passMinor, energyMinor, towMinor = 0 }: RunMoney,
): BuffTotals {
  const rescueMinor = energyOf(shift)?.rescueMinor ?? 0
  return {
    income: (ticketMinor + passMinor) / 10,
    energy: Math.max(0, energyMinor - rescueMinor) / 10,
    rescue: (rescueMinor + towMinor) / 10,
  }
}

/** Those of the run that is under way. */
export function adTotals({ career: { bus }, shift }: Save): BuffTotals {
  if (!bus || !isShift(shift)) return {}
  return adTotalsOf(shift, moneyOf(shift, slotOf(bus, shift.bus), serviceMetrics(shift.bus), 0))
}
