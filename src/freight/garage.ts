// What is done between two runs. Every operation works on a candidate, and throws what the player should know.
import { spend } from '../career/ledger'
import type { Career, Save } from '../career/record'
import { minorOf, plusMinor } from '../core/money'
import { recordOf } from './career'
import { checked } from './inspect/save'
import { type FreightVehicle, isTruckId, vehicles } from './trucks'

/**
 * setLegacyRoads throws this text while a shift is open. select and purchase refuse in that case
 * too, but fold it into their own messages.
 */
export const SHIFT_FIRST = '请先继续或结束当前班次'

/** What a truck is to this driver. */
export function standing(career: Career, { id, priceMinor, unlockPoints = 0 }: FreightVehicle) {
  const record = recordOf(career)
  const owned = record.owned.includes(id)
  // An owned truck is never locked, even when the points are below its threshold. A truck without
  // unlockPoints counts as 0, and reaching the number is enough: with a threshold of 24, 23 points
  // lock it and 24 don't.
  const locked = !owned && record.points < unlockPoints
  return { owned, locked, canBuy: !owned && !locked && minorOf(career.cash) >= priceMinor }
}

export function select(save: Save, id: string): void {
  const record = checked(save)
  if (save.shift || !isTruckId(id) || !record.owned.includes(id)) throw new Error('当前不能换这辆货车')
  record.selected = id
}

export function purchase(save: Save, id: string): void {
  const record = checked(save)
  const { career, shift } = save
  // isTruckId has to come before the lookup in vehicles. canBuy is false for a truck that is
  // already owned, which keeps owned free of duplicates; the record's inspection demands that.
  if (shift || !isTruckId(id) || !standing(career, vehicles[id]).canBuy) throw new Error('当前不能购买这辆货车')
  const { priceMinor } = vehicles[id]
  // The ledger gets a tenth of priceMinor, so 50000 is booked as 5000, while the cash below is
  // reckoned in minor units.
  spend(career, 'car', priceMinor / 10)
  career.cash = plusMinor(career.cash, -priceMinor)
  record.owned.push(id)
  record.selected = id
}

export function setLegacyRoads(save: Save, legacy: boolean): void {
  const record = checked(save)
  if (save.shift) throw new Error(SHIFT_FIRST)
  // Off is stored as a missing field, never as false, because inspectRecord accepts only undefined
  // or true here.
  if (legacy) record.legacyRoads = true
  else delete record.legacyRoads
}
