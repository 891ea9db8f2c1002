// Filling up: what it costs, how long it takes, and the one session that does it. A session is a record of the save: every
// change makes a new one. Levels run from 0 to 1, times are game minutes, money is minor units of 0.1 yuan.
import { clamp } from '../core/math'
import { lookUp } from '../core/plain-data'
import { CLOCK_RATE } from '../sim/moment'
import { EPS } from './consumption'
import { type EnergyProfile, fullRange, type Supplier } from './vehicles'
import type { RefuelOption } from './view'

export const VENUE_FACTOR = { city: 1, sa: 1.1, depot: 1, home: 0.6, rescue: 1.5 } as const
export type Venue = keyof typeof VENUE_FACTOR

/** Sessions run so many times faster than the clock of the shift, but last some seconds to look at. */
const COMPRESS = 6
const MIN_REAL_SECONDS = 3
const AT_ONCE = 1e9

/** minutes before anything flows */
const PREPARING = 2
/** minutes per percent; a battery fills slowly from its knee on */
const FUEL_PACE = 0.02
const CHARGE_PACE = 0.3
const SLOW_PACE = 0.9
const KNEE = 80

/** An option must add more than this. */
const LEAST = 0.005
/** What the fixed amount of fuel costs before any factor. */
const AMOUNT = 300
/** km more than the trip needs, and the most that is charged with a passenger on board */
const SPARE = 10
const ENOUGH = 0.8

/** The form in which levels are stored. */
export const r4 = (level: number): number => Math.round(level * 10_000) / 10_000
const pct = (level: number): number => Math.round(level * 100)

const venueFactor = (venue: string): number => lookUp(VENUE_FACTOR, venue) ?? 1

/** A base price as it is asked: whole yuan since prices have a factor. */
export const asked = (base: number, { priceK }: Pick<EnergyProfile, 'priceK'>): number =>
  priceK === undefined ? base : Math.round((base / 10) * priceK) * 10

const priceFor = (profile: EnergyProfile, from: number, to: number, venue: string): number =>
  asked(Math.max(0, Math.round((to - from) * profile.fullCostMinor * venueFactor(venue))), profile)

export function minutesFor({ kind }: Pick<EnergyProfile, 'kind'>, from: number, to: number, venue: string): number {
  const a = pct(from)
  const b = pct(to)
  if (venue === 'depot' || b <= a) return 0
  if (kind === 'fuel') return PREPARING + (b - a) * FUEL_PACE
  const quick = Math.max(0, Math.min(b, KNEE) - a)
  const slow = Math.max(0, b - Math.max(a, KNEE))
  return PREPARING + quick * CHARGE_PACE + slow * SLOW_PACE
}

/** How full it is after so many minutes. */
function levelAt(
  profile: Pick<EnergyProfile, 'kind'>,
  from: number,
  to: number,
  minutes: number,
  venue: string,
): number {
  if (venue === 'depot' || minutes >= minutesFor(profile, from, to, venue) - EPS) return to
  const flowing = minutes - PREPARING
  if (flowing <= 0) return from
  if (profile.kind === 'fuel') return Math.min(to, from + flowing / FUEL_PACE / 100)
  const start = from * 100
  const knee = Math.max(start, Math.min(to * 100, KNEE))
  const quick = (knee - start) * CHARGE_PACE
  if (flowing <= quick) return (start + flowing / CHARGE_PACE) / 100
  return Math.min(to, (knee + (flowing - quick) / SLOW_PACE) / 100)
}

export const quote = (
  profile: EnergyProfile,
  from: number,
  to: number,
  venue: string,
): { priceMinor: number; minutes: number } => ({
  priceMinor: priceFor(profile, from, to, venue),
  minutes: minutesFor(profile, from, to, venue),
})

export interface RefuelPlace {
  venue?: string
  /** a passenger is on board, and still has so many km to go */
  carrying?: boolean
  needKm?: number
}

/** What can be chosen; what would add nothing says why. */
export function options(profile: EnergyProfile, level: number, place: RefuelPlace = {}): RefuelOption[] {
  const { venue = 'city', carrying = false, needKm = 0 } = place
  const from = r4(level)
  const option = (id: string, label: string, target: number, reason: string): RefuelOption => {
    const targetLevel = r4(clamp(target, 0, 1))
    const disabled = targetLevel <= from + LEAST
    return {
      id,
      label,
      targetLevel,
      ...quote(profile, from, targetLevel, venue),
      disabled,
      reason: disabled ? reason : '',
    }
  }
  if (profile.kind === 'ev') {
    const need = Math.max(from, Math.min(ENOUGH, (needKm + SPARE) / fullRange(profile)))
    return [
      ...(carrying ? [option('need', '充到够用', need, '电量够用')] : []),
      option('p80', '充到 80%', 0.8, '已高于 80%'),
      option('full', '充满', 1, '已充满'),
    ]
  }
  const filled = [option('full', '加满', 1, '已加满'), option('p50', '加到 50%', 0.5, '已高于 50%')]
  if (venue === 'depot') return filled
  const amount = option('amount30', '', from + AMOUNT / (profile.fullCostMinor * venueFactor(venue)), '已加满')
  return [...filled, { ...amount, label: `加 ¥${amount.priceMinor / 10}` }]
}

export type SessionPhase = 'choose' | 'running' | 'done' | 'cancelled'

export interface EnergySession {
  /** the shift's counter when it began */
  seq: number
  stationId: string
  stationName: string
  venue: Venue
  stationKind: Supplier
  phase: SessionPhase
  /** "rescue" for a rescue */
  option: string | null
  /** what the driver was busy with; "trip" means a passenger on board */
  orderStage: string
  fromLevel: number
  targetLevel: number
  level: number
  /** for display: not rounded, without the factor on prices */
  priceMinorPerPct: number
  minutesTotal: number
  minutesDone: number
  /** for what was filled so far */
  paidMinor: number
  /** it has cost a passenger comfort */
  moodApplied: boolean
  /** its receipt is written */
  posted: boolean
  startClock: number
  /** of a rescue */
  rescuePriceMinor?: number
}

type SessionStart = Pick<EnergySession, 'seq' | 'stationId' | 'stationName' | 'stationKind'> &
  Partial<Pick<EnergySession, 'venue' | 'orderStage'>> & { level: number; clock?: number }

export function newSession(start: SessionStart): EnergySession {
  const { seq, stationId, stationName, venue = 'city', stationKind, orderStage = 'none', clock = 0 } = start
  const level = r4(start.level)
  return {
    seq,
    stationId,
    stationName,
    venue,
    stationKind,
    phase: 'choose',
    option: null,
    orderStage,
    fromLevel: level,
    targetLevel: level,
    level,
    priceMinorPerPct: 0,
    minutesTotal: 0,
    minutesDone: 0,
    paidMinor: 0,
    moodApplied: false,
    posted: false,
    startClock: clock,
  }
}

export const select = (session: EnergySession, profile: EnergyProfile, option: RefuelOption): EnergySession => ({
  ...session,
  option: option.id,
  targetLevel: option.targetLevel,
  minutesTotal: option.minutes,
  priceMinorPerPct: (profile.fullCostMinor * venueFactor(session.venue)) / 100,
})

export const start = (session: EnergySession): EnergySession => ({ ...session, phase: 'running', minutesDone: 0 })

/** The minutes done after some more; never beyond the end, which many small steps reach as exactly as a large one. */
export function minutesAfter({ minutesDone, minutesTotal }: EnergySession, minutes: number): number {
  const after = minutesDone + Math.max(0, minutes)
  return after >= minutesTotal - EPS ? minutesTotal : after
}

export function advance(session: EnergySession, profile: EnergyProfile, minutes: number): EnergySession {
  if (session.phase !== 'running') return session
  const { fromLevel, targetLevel, venue, minutesTotal } = session
  const minutesDone = minutesAfter(session, minutes)
  const done = minutesDone === minutesTotal
  const level = done ? targetLevel : r4(levelAt(profile, fromLevel, targetLevel, minutesDone, venue))
  return {
    ...session,
    phase: done ? 'done' : 'running',
    minutesDone,
    level,
    paidMinor: priceFor(profile, fromLevel, level, venue),
  }
}

/** Ends it early: the driver pays for what was filled. */
export const stop = (session: EnergySession, profile: EnergyProfile): EnergySession =>
  session.phase === 'running'
    ? { ...session, phase: 'done', paidMinor: priceFor(profile, session.fromLevel, session.level, session.venue) }
    : session

/** Game minutes that pass in a second of a session of this length. */
export const minutesPerSecond = (total: number): number =>
  total > 0 ? total / Math.max(MIN_REAL_SECONDS, total / (CLOCK_RATE * COMPRESS)) : AT_ONCE
