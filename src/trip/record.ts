// What the save holds of road trips. The inspector knows these fields and no others. Minor amounts are 0.1 yuan, clocks
// game minutes.
import type { TripShift } from '../career/record'
import { isRecord } from '../core/checks'

export const SCHEMA = 1

/** Ids of the catalogue. */
export interface TripChoices {
  weather: string
  traffic: string
  time: string
  prefer: string
}

export interface TripOptions extends TripChoices {
  origin: string
  /** null: he drives wherever he likes */
  destination: string | null
}

export interface TripQuote {
  weatherMinor: number
  trafficMinor: number
  totalMinor: number
  /** the career's first departure */
  free: boolean
  payMinor: number
}

/** Ids of the atlas, each once, in the order in which they were reached. */
export interface Footprint {
  cities: string[]
  roads: string[]
}

export interface TripCareer {
  schemaVersion: number
  nextSeq: number
  firstFreeUsed: boolean
  lastOptions: TripChoices | null
  /** the city where the last trip ended */
  lastStop: string | null
  /** of all settled trips; an insurer's payment can make the spending negative */
  totals: { trips: number; km: number; seconds: number; spentMinor: number }
  footprint: Footprint & { version: 1 }
  lastReceipt: TripReceipt | null
}

/** The motorways driven since the last gate. */
export interface TollPassage {
  id: string
  roads: string[]
}

export interface Journey {
  schemaVersion: number
  runId: string
  seq: number
  seed: number
  car: string
  options: TripOptions
  price: TripQuote
  /** the last city reached: a drive that is entered again begins there */
  milestone: { index: number; city: string; clock: number; km: number; seconds: number }
  /** `seconds` in which the car moved */
  odometer: { km: number; seconds: number; maxKmh: number }
  costs: { tollMinor: number }
  toll: { open: TollPassage | null; passages: number }
  visited: Footprint
  weather: { seed: number; window: number }
  arrived: boolean
}

/** A landmark ("spot") or a service area ("sa") where a trip was ended. */
export interface TripPlace {
  kind: string
  name: string
  /** what kind of landmark */
  mark?: string
}

/** The insurer's payment is taken off all the others. */
export const COSTS = [
  'tollMinor',
  'energyMinor',
  'finesMinor',
  'repairMinor',
  'storeMinor',
  'towMinor',
  'insuranceMinor',
] as const

export type RoadCosts = Record<(typeof COSTS)[number] | 'totalMinor', number>

export interface TripReceipt extends Footprint {
  schemaVersion: number
  runId: string
  seq: number
  options: TripOptions
  price: TripQuote
  car: string
  origin: string
  end: string
  destination: string | null
  arrived: boolean
  km: number
  seconds: number
  maxKmh: number
  clock: { start: number; end: number }
  costs: RoadCosts
  /** the fee of the departure and the costs of the road */
  spentMinor: number
  newCities: string[]
  newRoads: string[]
  /** the part of the tolls that was still open at the end */
  lateToll: number
  place?: TripPlace
  /** the ticket ran out: it can be renewed */
  expired?: true
}

export const newCareerTrip = (): TripCareer => ({
  schemaVersion: SCHEMA,
  nextSeq: 1,
  firstFreeUsed: false,
  lastOptions: null,
  lastStop: null,
  totals: { trips: 0, km: 0, seconds: 0, spentMinor: 0 },
  footprint: { version: 1, cities: [], roads: [] },
  lastReceipt: null,
})

export const isShift = (shift: unknown): shift is TripShift =>
  isRecord(shift) && shift.kind === 'trip' && isRecord(shift.trip)
