// What every vehicle holds, how far it gets with it, and where it can be filled. Money in minor units of 0.1 yuan.
import { PRICE_K } from '../core/money'
import { lookUp } from '../core/plain-data'
import type { EnergyKind, StationKind } from './view'

/** Fare kilometres, or kilometres of road. A vehicle's own unit is never converted: its drive counts in it. */
export type DistanceUnit = 'pricedKm' | 'km'

interface Vehicle {
  kind: EnergyKind
  fuel: '汽油' | '柴油' | '电'
  unit: DistanceUnit
  rangeKm: number
  rateMinorPerKm: number
  /** driven when nothing is left */
  reserveKm: number
}

const taxi = (kind: EnergyKind, rangeKm: number, rateMinorPerKm: number): Vehicle => ({
  kind,
  fuel: kind === 'ev' ? '电' : '汽油',
  unit: 'pricedKm',
  rangeKm,
  rateMinorPerKm,
  reserveKm: 3,
})
const truck = (rangeKm: number, rateMinorPerKm: number): Vehicle => ({
  ...taxi('fuel', rangeKm, rateMinorPerKm),
  fuel: '柴油',
})
const bus = (rangeKm: number, rateMinorPerKm: number): Vehicle => ({
  ...truck(rangeKm, rateMinorPerKm),
  unit: 'km',
  reserveKm: 0.8,
})

/** By vehicle key: the career, a colon, and the vehicle's id. */
const PROFILES: Readonly<Record<string, Vehicle>> = {
  'taxi:c1': taxi('fuel', 480, 5),
  'taxi:c2': taxi('ev', 400, 1.2),
  'taxi:c3': taxi('fuel', 560, 6),
  'taxi:c4': taxi('fuel', 400, 10),
  'taxi:c5': taxi('fuel', 520, 5.8),
  'taxi:c6': taxi('fuel', 560, 7.2),
  'taxi:c7': taxi('ev', 480, 2),
  'taxi:c8': taxi('fuel', 400, 11.5),
  'freight:freight_van': truck(480, 7),
  'freight:freight_pickup': truck(520, 6),
  'freight:freight_box': truck(640, 10),
  'freight:freight_heavy': truck(900, 16),
  'bus:bus_short': bus(240, 25),
  'bus:bus_large': bus(208, 40),
}

/** `depot` fills buses between two runs. */
export type Supplier = StationKind | 'depot' | 'home'

export const STATION_KINDS: Readonly<Record<Supplier, readonly EnergyKind[]>> = {
  fuel: ['fuel'],
  charge: ['ev'],
  combo: ['fuel', 'ev'],
  sa: ['fuel', 'ev'],
  sa_fuel: ['fuel'],
  sa_ev: ['ev'],
  depot: ['fuel'],
  home: ['ev'],
}

/** A vehicle as a shift began with it: its prices and ranges hold to the end of that shift. */
export interface EnergyProfile {
  key: string
  career: string
  kind: EnergyKind
  fuel: string
  unit: DistanceUnit
  rangeKm: number
  /** from empty to full, before `priceK` */
  fullCostMinor: number
  /** factor on prices; shifts of older games have none */
  priceK?: number
  reserveKm: number
  /** factor on the range */
  mult: number
  label: '电量' | '油量'
}

/** With the clover charm the same way takes so much of the energy. */
export const CLOVER = 0.92

export const key = (career: string, vehicleId: string): string => `${career}:${vehicleId}`

export const vehicle = (of: string): Vehicle | null => lookUp(PROFILES, of)

/** Null for a vehicle that takes no part. */
export function profile(of: string, { clover = false } = {}): Readonly<EnergyProfile> | null {
  const known = vehicle(of)
  if (!known) return null
  const { kind, fuel, unit, rangeKm, rateMinorPerKm, reserveKm } = known
  return Object.freeze({
    key: of,
    career: of.split(':')[0],
    kind,
    fuel,
    unit,
    rangeKm,
    fullCostMinor: Math.round(rangeKm * rateMinorPerKm),
    priceK: PRICE_K,
    reserveKm,
    mult: clover ? 1 / CLOVER : 1,
    label: kind === 'ev' ? '电量' : '油量',
  })
}

/** km from full to empty */
export const fullRange = ({ rangeKm, mult }: Pick<EnergyProfile, 'rangeKm'> & { mult?: number }): number =>
  rangeKm * (mult ?? 1)

/** Whether a kind of station serves the vehicle. */
export const compatible = (station: string, of: Pick<EnergyProfile, 'kind'> | null): boolean =>
  !!of && Object.hasOwn(STATION_KINDS, station) && STATION_KINDS[station as Supplier].includes(of.kind)
