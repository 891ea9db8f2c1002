// What the home screen shows: finished texts, numbers, flags and pictures, and the actions that are allowed now.
import type { CareerId } from '../../../career/careers'

export interface GarageModel {
  kind: 'garage'
  actions: string[]
  /** none of them is the taxi's home */
  busHome: boolean
  freightHome: boolean
  deliveryHome: boolean
  navigation: CareerNavigation & { warning: ShiftWarning | null }
  /** a career is being chosen or installed */
  navigationSave: PendingChange | null
  /** the career was just chosen: its home grows from the place of the press */
  launch: boolean
  launchOrigin: string

  days: number
  weekday: string
  land: boolean
  rotationIcon: string

  readWarning: boolean
  provisional: boolean
  foundProgress: boolean
  noStorage: boolean

  challenge: FriendChallenge | null
  cash: string
  score: string
  level: { name: string; svg: string }
  shareCash: boolean
  shareBusy: boolean
  shareIcon: string
  family: FamilyGoal
  daily: DailyCard | null
  cityKing: CityKingModel | null
  goIcon: string

  delivery: DeliveryHome
  freight: FreightHome | null
  busRoute: BusRoute | null
  forecasts: BusForecastModel[]
  energyWarning: string
  /** where the map taxi stands, when it is not at home */
  taxiCity: string
  taxiRoads: TaxiRoads | null

  shift: RunningShift | null
  shiftButtons: ShiftButton[]
  /** a bus shift that was begun here is being saved */
  busStart: Omit<PendingChange, 'label'> | null
  apps: AppEntry[]
  sheet: GarageSheet | null
}

export interface PendingChange {
  busy: boolean
  /** empty while the write goes on */
  error: string
  label: string
}

export interface CareerNavigation {
  current: CareerId
  /** career of the running shift */
  active: CareerId | null
  pending: boolean
  /** tells of a shift of another career that is still open */
  activeLabel: string
  alternatives: CareerChoice[]
}

export interface CareerChoice {
  id: CareerId
  label: string
  icon: string
  action: string
  uninstalled: boolean
  locked: boolean
  hint: string
  disabled: boolean
}

/** The player wants to another career and has to end his shift first. */
export interface ShiftWarning {
  active: string
  target: string
  consequence: string
}

export interface FriendChallenge {
  /** everyone drives the same shift */
  daily: boolean
  date: string
  name: string
  net: number
  trips: number
  score: string
  /** empty while it can't be begun */
  action: string
}

export interface FamilyGoal {
  week: number
  got: string
  goal: string
  percent: string
  note: string
}

export interface DailyCard {
  date: string
  name: string
  clock: string
  /** empty before the first try */
  best: string
  icon: string
}

export interface Rank {
  label: string
  rank: string
  dim?: boolean
}

export type CityKingModel = Record<'week' | 'other' | 'strip', Rank>

export interface DeliveryHome {
  unlocked: boolean
  delivered: number
  runs: number
  net: string
  hint: string
  entryLabel: string
  entryHint: string
  /** `blessed`: what blessings brought, or empty */
  lastRun: { delivered: number; income: string; cost: string; blessed: string; net: string } | null
}

export interface FreightHome {
  delivered: number
  points: number
  city: string
  vehicle: string
  growth: { title: string; next: { name: string } | null; remaining: number }
}

export interface BusRoute {
  name: string
  duration: string
  passes: boolean
  stars: string
  members: number
}

export interface BusForecastModel {
  planId: string
  kind: string
  title: string
  weatherText: string
  scenarioText: string
  peakRangeText: string
  vehicleAdvice: string
  challenges: readonly string[]
}

export interface TaxiRoads {
  legacy: boolean
  locked: boolean
  pending: boolean
  busy: boolean
  error: string
}

export interface RunningShift {
  delivery: boolean
  bus: boolean
  freight: boolean
  day: number
  clock: string
  /** city from which a road trip goes on; empty for other shifts */
  trip: string
}

export interface ShiftButton {
  action: string
  label: string
  clock: string
  style: 'early' | 'late'
  icon: string
  disabled?: boolean
  busy?: boolean
}

export interface AppEntry {
  id: string
  /** as a screen reader says it */
  name: string
  label: string
  sub: string
  subWarn: boolean
  action: string
  icon: string
  badge: string
  dot: boolean
}

/** The page of an App that slides up over the home screen. */
export interface GarageSheet {
  id: string
  refresh: boolean
  title: string
  sub: string
  icon: string
  content: unknown
  /** it can't be closed until its save is confirmed */
  disabled?: boolean
  actions: string[]
}
