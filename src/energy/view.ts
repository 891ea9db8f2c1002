// The energy of a drive as the screens see it. Money in minor units of 0.1 yuan, distances in km unless named metres.

export type EnergyKind = 'fuel' | 'ev'
export type StationKind = 'fuel' | 'charge' | 'combo' | 'sa' | 'sa_fuel' | 'sa_ev'
export type EnergyTone = 'normal' | 'low' | 'critical' | 'reserve'

export interface StationAhead {
  id: string
  name: string
  kind: StationKind
  typeLabel: string
  distanceM: number
  compatible: boolean
  fullPriceMinor: number
  navigated: boolean
  reachable?: boolean
  onRoute?: boolean
  routeSearch?: true
}

export interface StationHere {
  id: string
  name: string
  kind: StationKind
  typeLabel: string
  canOpen: boolean
  reason: string
  distanceM: number
  inStation: boolean
  hasBays: boolean
  contactRequired: boolean
  atBay: boolean
  preview: { label: string; targetLevel: number; priceMinor: number; minutes: number; rangeKm: number } | null
}

export interface RefuelOption {
  id: string
  label: string
  targetLevel: number
  priceMinor: number
  minutes: number
  disabled: boolean
  reason: string
}

export interface RefuelSessionView {
  phase: 'choose' | 'running' | 'done'
  stationName: string
  typeLabel: string
  venue?: string
  vehicleLabel: string
  isEv: boolean
  fromLevel: number
  targetLevel: number
  level: number
  paidMinor: number
  minutesDone: number
  minutesTotal: number
  option: string | null
  options: RefuelOption[]
  warning: string
  rangeFromKm: number
  rangeToKm: number
  receipt: { paidMinor: number; toLevel: number; rangeKm: number; minutes: number } | null
}

export interface EnergyView {
  enabled: true
  career: string
  kind: EnergyKind
  fuel: string
  label: string
  level: number
  percent: number
  rangeKm: number
  reserve: boolean
  reserveKm: number
  tone: EnergyTone
  vehicleName: string
  vehicleId: string
  badge: boolean
  nearOpen: boolean
  near: { onHighway: boolean; routeSearch: boolean; ahead: StationAhead[]; here: StationHere | null }
  session: RefuelSessionView | null
  stranded: {
    isEv: boolean
    priceMinor: number
    minutes: number
    carrying: boolean
    waiting: boolean
    progress: number
  } | null
  /** taking orders rests while the taxi refuels */
  trip: {
    paused: boolean
    stationId: string | null
    stationName: string
    inStation: boolean
    reason: '' | 'station' | 'navigation'
    wasListening: boolean
    targetZ?: number
    distanceM?: number
  } | null
  navTo: { id: string; name: string; kind: StationKind; z: number; distanceM: number } | null
}
