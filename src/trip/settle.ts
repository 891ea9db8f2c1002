// The two ends of a trip, each on a candidate of the save: with a receipt, or without one when it can't be read. A trip is
// no day of work: the count of days, the family's week, the mortgage and blessings stay as they are.
import type { Save, TripShift } from '../career/record'
import { isRecord } from '../core/checks'
import { r1 } from '../core/math'
import { minorOf } from '../core/money'
import { finishShift, isEnergyLost, writeBack } from '../energy/records'
import { pay, refusalError } from './departure'
import { careerFault, inspect, recoverable } from './inspect'
import { addNew, tollPay } from './journey'
import { COSTS, isShift, newCareerTrip, type RoadCosts, SCHEMA, type TripPlace, type TripReceipt } from './record'

export interface Ending {
  place?: TripPlace | null
  expired?: boolean
}

const LONGEST_NAME = 40

/** Null also where it can't be read: that doesn't spoil a receipt. */
export function receiptPlace({ place }: { place?: unknown }): TripPlace | null {
  if (!isRecord(place)) return null
  const { kind, name, mark } = place
  const isNamed = typeof name === 'string' && name.length > 0 && name.length <= LONGEST_NAME
  if (!isNamed || typeof kind !== 'string' || (mark !== undefined && typeof mark !== 'string')) return null
  return { kind, name, ...(mark && { mark }) }
}

function roadCosts({ today, trip }: TripShift): RoadCosts {
  const costs = {
    tollMinor: trip.costs.tollMinor,
    energyMinor: minorOf(today.energy),
    finesMinor: minorOf(today.fines),
    repairMinor: minorOf(today.repair),
    storeMinor: minorOf(today.store),
    towMinor: minorOf(today.tow),
    insuranceMinor: minorOf(today.bk?.ins),
  }
  const totalMinor = COSTS.reduce((sum, cost) => sum + (cost === 'insuranceMinor' ? -costs[cost] : costs[cost]), 0)
  return { ...costs, totalMinor }
}

export function settle(save: Save, ending: Ending = {}): TripReceipt {
  const { career, shift } = save
  if (!isShift(shift)) throw new Error('没有进行中的旅程')
  const found = inspect(save)
  if (!found.ok) throw refusalError(found)
  const place = receiptPlace(ending)
  if (ending.place && place?.kind !== 'spot' && place?.kind !== 'sa') throw new Error('收尾地点无法识别')

  finishShift(career, shift)
  const lateToll = tollPay(shift)?.feeMinor ?? 0
  const costs = roadCosts(shift)
  pay(career, costs.totalMinor)

  career.trip ??= newCareerTrip()
  const { footprint, totals } = career.trip
  const { runId, seq, options, price, car, milestone, arrived, odometer, visited } = shift.trip
  const receipt: TripReceipt = {
    ...{ schemaVersion: SCHEMA, runId, seq, options, price, car },
    ...{ origin: options.origin, end: milestone.city, destination: options.destination, arrived },
    ...odometer,
    clock: { start: shift.start, end: shift.clock },
    costs,
    spentMinor: price.payMinor + costs.totalMinor,
    ...visited,
    newCities: addNew(footprint.cities, visited.cities),
    newRoads: addNew(footprint.roads, visited.roads),
    lateToll,
    ...(place && { place }),
    ...(ending.expired && { expired: true }),
  }
  totals.trips++
  // A record that was lost on the way, and begun anew above, has not counted this departure.
  career.trip.nextSeq = Math.max(career.trip.nextSeq, seq + 1, totals.trips + 1)
  totals.km = r1(totals.km + odometer.km)
  totals.seconds = Math.round(totals.seconds + odometer.seconds)
  totals.spentMinor += receipt.spentMinor
  career.trip.lastStop = receipt.end
  career.trip.lastReceipt = receipt
  save.shift = null
  // A record that the inspector refuses would stop every later save.
  const fault = careerFault(career.trip)
  if (fault) throw new Error(`${fault}，原档已保留`)
  return receipt
}

/** The fee stays paid, and the costs of the road are dropped. A sound record of the career is kept. */
export function recover(save: Save): { ended: boolean; cleared: boolean } {
  if (!recoverable(save)) throw new Error('这趟旅程不需要修复')
  const { career, shift } = save
  const cleared = !!careerFault(career.trip)
  const ended = shift?.kind === 'trip'
  if (ended && shift.energyVersion === 1 && shift.energy && !isEnergyLost(save)) writeBack(career, shift.energy)
  if (cleared) delete career.trip
  if (ended) save.shift = null
  const found = inspect(save)
  if (!found.ok) throw new Error(`${found.reason}，原档已保留`)
  return { ended, cleared }
}
