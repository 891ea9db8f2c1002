// The rider's lasting record, and how one adds to it.
import type { Career } from '../career/record'
import { plusMinor } from '../core/money'
import type { Random } from '../core/random'
import { deliveryConfig } from './constants'
import { DISTRICT_VERSION } from './district/grid'
import type { DeliveryProfile, Lifetime } from './record'

/** A rider who may not have a record yet. */
export type Rider = DeliveryProfile | null | undefined

/** Its seed is the career's one draw that can't be repeated. */
export const freshProfile = (chance: Random): DeliveryProfile => ({
  schemaVersion: deliveryConfig.schema,
  city: DISTRICT_VERSION,
  revision: 0,
  nextRun: 1,
  seed: 1 + Math.floor(chance() * 4294967294),
  offerSeq: 0,
  totals: { delivered: 0, onTime: 0, incomeMinor: 0, costMinor: 0, runs: 0 },
  gear: {},
  receipts: [],
  lastRun: null,
  pose: null,
})

export function ensure(career: Career, chance: Random = Math.random): DeliveryProfile {
  if (career.delivery) return career.delivery
  // A record without the flag counts as installed.
  career.deliveryAppInstalled = career.deliveryAppInstalled === true
  career.delivery = freshProfile(chance)
  return career.delivery
}

/** With what the earlier edition counted. */
export function lifetime(profile: Rider): Lifetime {
  const sum = (key: keyof Lifetime) => (profile?.totals?.[key] ?? 0) + (profile?.history?.[key] ?? 0)
  return {
    delivered: sum('delivered'),
    incomeMinor: sum('incomeMinor'),
    costMinor: sum('costMinor'),
    runs: sum('runs'),
  }
}

type Sums<Key extends string> = Partial<Record<Key, number>>

/** Adds minor units to a field in yuan. */
export function add<Key extends string>(sums: Sums<NoInfer<Key>>, key: Key, minor: number): void {
  sums[key] = plusMinor(sums[key], minor)
}

/** Adds to a count that may be absent. */
export function count<Key extends string>(sums: Sums<NoInfer<Key>>, key: Key, more = 1): number {
  const sum = (sums[key] ?? 0) + more
  sums[key] = sum
  return sum
}

/** The fields that have something to say: records leave out the others. */
export const unlessEmpty = <T extends object>(fields: T): { [Key in keyof T]?: NonNullable<T[Key]> } =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as { [Key in keyof T]?: NonNullable<T[Key]> }
