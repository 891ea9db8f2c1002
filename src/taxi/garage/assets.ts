// What a taxi driver buys and changes: cars, charms, horns and lights. All of it works on a candidate of the save.
import { shiftKind } from '../../career/careers'
import { spend } from '../../career/ledger'
import type { Career, Save, TaxiShift } from '../../career/record'
import { r1 } from '../../core/math'
import { carryOver, migrateCareer, newShift, type ShiftEnergy, writeBack } from '../../energy/records'
import { CHARMS, GLOWS, HORNS } from './cabin-items'
import { CARS, carAccess } from './cars'

export type AssetKind = 'car' | 'charm' | 'horn' | 'glow'

export interface Asset {
  id: string
  name: string
  /** yuan */
  price: number
  perk?: string
  minTier?: number
  /** given for the road book, or for a tier: never sold */
  gift?: string
  lvT?: number
}

export interface AssetCommand {
  kind: AssetKind
  buying: boolean
  id: string
  item: Asset
}

const CATALOGUES: Record<AssetKind, readonly Asset[]> = { car: CARS, charm: CHARMS, horn: HORNS, glow: GLOWS }

/** By what stands before the id in an action. */
const VERBS: Record<string, [kind: AssetKind, buying: boolean]> = {
  buy: ['car', true],
  use: ['car', false],
  'car-use': ['car', false],
  'charm-buy': ['charm', true],
  'charm-use': ['charm', false],
  'sty-buy:horn': ['horn', true],
  'sty-use:horn': ['horn', false],
  'sty-buy:glow': ['glow', true],
  'sty-use:glow': ['glow', false],
}

export function taxiAssetCommand(action: string): AssetCommand | null {
  const colon = action.lastIndexOf(':')
  const [verb, id] = [action.slice(0, colon), action.slice(colon + 1)]
  if (!Object.hasOwn(VERBS, verb)) return null
  const [kind, buying] = VERBS[verb]
  const item = CATALOGUES[kind].find(one => one.id === id)
  return item ? { kind, buying, id, item } : null
}

export const owns = (career: Career, kind: AssetKind, id: string): boolean => career[`${kind}s`].includes(id)

export function taxiAssetAllowed(career: Career, { kind, buying, id, item }: AssetCommand): boolean {
  if (owns(career, kind, id)) return !buying
  return buying && career.cash >= item.price && !item.lvT && !item.gift && carAccess(item, career).allowed
}

/** The tank of the taxi shift that is saved, if it keeps one. */
export function savedTaxiEnergy(save: Save): ShiftEnergy | null {
  const shift = save.shift as TaxiShift
  return (shiftKind(save) === 'taxi' && shift.energyVersion === 1 && shift.energy) || null
}

/** Each car keeps its own level; what the shift has paid stays with the shift. */
function selectTaxiCar(candidate: Save, id: string): void {
  const { career } = candidate
  const old = savedTaxiEnergy(candidate)
  career.car = id
  if (!old || old.key === `taxi:${id}`) return
  const shift = candidate.shift as TaxiShift
  writeBack(career, old)
  shift.energy = carryOver(old, newShift(career, `taxi:${id}`, { clover: career.charm === 'clover' }))
  if (shift.taxiStationLayoutVersion !== 2) return
  const { listenPause, manualListenHalt } = old
  // The way to a station ends with the car that needed it, and so does the pause for it.
  shift.energy.manualListenHalt = listenPause ? !listenPause.wasListening : manualListenHalt === true
}

function pay(career: Career, { kind, id, item }: AssetCommand): void {
  // First the books: a ledger that is begun now opens with the money before the purchase.
  spend(career, kind === 'car' ? 'car' : 'gear', item.price)
  career.cash = r1(career.cash - item.price)
  career[`${kind}s`].push(id)
  if (kind !== 'car') return
  migrateCareer(career)
  career.fam.pendingCar = id
}

/** @param later a car is only bought now, and put on when the order is paid */
export function applyTaxiAsset(candidate: Save, command: AssetCommand, later: boolean): void {
  const { career } = candidate
  if (!taxiAssetAllowed(career, command)) throw new Error('这件商品已变更，请重新选择')
  if (command.buying) pay(career, command)
  if (command.kind !== 'car') career[command.kind] = command.id
  else if (!later) selectTaxiCar(candidate, command.id)
}
