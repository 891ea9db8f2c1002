// What each career has brought home this week, as the save keeps it for the leaderboard. Its days are Beijing's.
import { isNumber, isRecord } from '../../core/checks'
import { validKey } from '../../core/dates'
import { r1 } from '../../core/math'

/** Those with a board of their own, in the order of the sheet's tabs. */
export const CAREERS = ['taxi', 'bus', 'freight'] as const
export type RankedCareer = (typeof CAREERS)[number]
export const isRanked = (id: unknown): id is RankedCareer => CAREERS.includes(id as RankedCareer)

/** yuan */
type Totals = Partial<Record<RankedCareer, number>>

export interface WeekTotals extends Totals {
  /** the date key of its Monday */
  week: number
  /** of earlier weeks, all above 0 */
  best?: Totals
}

interface Holder {
  cityKing?: WeekTotals
}

const HOUR = 3_600_000

const utcKey = (date: Date): number =>
  date.getUTCFullYear() * 10000 + (date.getUTCMonth() + 1) * 100 + date.getUTCDate()

/** The date keys of a moment's day, and of the Monday of its week. */
export function beijing(now: number): { day: number; week: number } {
  const there = new Date(now + 8 * HOUR)
  const sinceMonday = (there.getUTCDay() + 6) % 7
  return { day: utcKey(there), week: utcKey(new Date(there.getTime() - sinceMonday * 24 * HOUR)) }
}

const areTotals = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && CAREERS.every(id => value[id] === undefined || isNumber(value[id]))

/** Nothing is repaired: no money depends on it. */
export function normalize(career: Holder): void {
  const stored: unknown = career.cityKing
  const isSound = areTotals(stored) && validKey(stored.week) && (stored.best === undefined || areTotals(stored.best))
  if (!isSound) delete career.cityKing
}

function newWeek(week: number, last?: WeekTotals): WeekTotals {
  const best = { ...last?.best }
  for (const id of CAREERS) if ((last?.[id] ?? 0) > (best[id] ?? 0)) best[id] = r1(last![id]!)
  return { week, ...(Object.keys(best).length > 0 && { best }) }
}

/** @returns the week's total, and whether it has just passed the best of all earlier weeks */
export function addSettlement(career: Holder, scope: RankedCareer, net: number, now: number) {
  if (!isNumber(net)) return null
  const { week } = beijing(now)
  if (career.cityKing?.week !== week) career.cityKing = newWeek(week, career.cityKing)
  const totals = career.cityKing
  const before = totals[scope] ?? 0
  const after = r1(before + net)
  const best = totals.best?.[scope] ?? 0
  totals[scope] = after
  return { week: after, record: best > 0 && before <= best && after > best }
}

export const weekTotal = ({ cityKing }: Holder, scope: RankedCareer, now: number): number =>
  (cityKing?.week === beijing(now).week && cityKing[scope]) || 0
