// The driver's record in the career: how it begins.
import type { Career, FreightShift, Shift } from '../career/record'
import type { FreightCareer } from './record'

/** Of records that were begun without one. */
export const USUAL_SEED = 137

export const newGrowth = (): NonNullable<FreightCareer['growth']> => ({
  version: 1,
  intact: 0,
  urgent: 0,
  routes: 0,
  cargo: 0,
})

const newRecord = (dispatchSeed: number): FreightCareer => ({
  schemaVersion: 1,
  city: 'linchuan',
  owned: ['freight_van'],
  selected: 'freight_van',
  nextSeq: 1,
  settledThrough: 0,
  boardRound: 0,
  dispatchSeed,
  points: 0,
  relations: {},
  growth: newGrowth(),
  totals: { runs: 0, delivered: 0, km: 0, netMinor: 0 },
  lastReceipt: null,
})

/** Begins the record where there is none. */
export function ensure(career: Career): FreightCareer {
  career.freight ??= newRecord(Math.floor(Math.random() * 2 ** 31))
  return career.freight
}

/** For those who only read: a career without a record is as one that has just begun. */
export const recordOf = (career: Pick<Career, 'freight'>): FreightCareer => career.freight ?? newRecord(USUAL_SEED)

export const isShift = (shift: Shift | null | undefined): shift is FreightShift => shift?.service === 'freight'
