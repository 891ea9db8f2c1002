// How a taxi shift begins. All that chance decides about it is drawn here and stored with it.

import { HOME_CITY } from '../atlas/cities'
import type { Career, DailyRun, TaxiShift } from '../career/record'
import { newToday } from '../career/today'
import { todayKey, validKey } from '../core/dates'
import { PRICE_K } from '../core/money'
import { type Random, rng } from '../core/random'
import { shouldEnable } from '../energy/records'
import { weatherPlan } from '../sim/weather-plan'
import { DAILY_LEN, dailyOf } from './daily'
import { newTasks } from './tasks'

/** Start of the shift, in game minutes. */
export const STARTS = { day: 420, night: 1080 }
/** game minutes */
const LENGTH = 600
/** Fuel and charge are used up, and the road has stations with forecourts for them. */
export const ENERGY = { energyVersion: 1, energyStationVersion: 1, taxiStationLayoutVersion: 2 }

/** Points towards the top mode: a family that reached its goal of the week cheers the driver on. */
export const headStart = ({ fam }: Career, { daily }: Pick<TaxiShift, 'daily'>): number => (fam.full && !daily ? 2 : 0)

/** Day and night shifts drive on the map of seven cities, unless the player has switched to generated streets. */
export const taxiMapOn = (career: Career): boolean => career.taxiLegacy !== true

type Course = Pick<TaxiShift, 'clock' | 'start' | 'end' | 'today' | 'daily' | 'rain' | 'taxiMap'>

function ordinaryCourse(start: number, career: Career, chance: Random): Course {
  const end = start + LENGTH
  return {
    clock: start,
    start,
    end,
    today: newToday(newTasks(chance)),
    rain: weatherPlan(chance, start, end, career.charm),
    ...(taxiMapOn(career) && { taxiMap: { city: career.taxiCity ?? HOME_CITY } }),
  }
}

/** Everyone drives the same challenge: its own seed draws goals and weather, and no charm counts. */
function dailyCourse(key: number, today: number): Course {
  const { seed, start, name } = dailyOf(key)
  const end = start + DAILY_LEN
  const daily: DailyRun = { key, seed, name, h0: start / 60, n: 0, e: 0, today: key === today }
  return {
    clock: start,
    start,
    end,
    today: newToday(newTasks(rng(seed + 7))),
    daily,
    rain: weatherPlan(rng(seed + 11), start, end),
  }
}

/**
 * Counts the day and makes its shift.
 * @param key date of a friend's challenge; without a valid one it is today's
 */
export function beginTaxiShift(
  kind: TaxiShift['kind'],
  career: Career,
  chance: Random,
  key?: number,
  today = todayKey(),
): TaxiShift {
  career.days++
  if (kind !== 'daily') career.taxiShifts++
  return {
    day: career.days,
    kind,
    ...(kind === 'daily'
      ? dailyCourse(validKey(key) ? key : today, today)
      : ordinaryCourse(STARTS[kind], career, chance)),
    priceK: kind === 'daily' ? 1 : PRICE_K,
    bridgeVersion: 1,
    tunnelVersion: 4,
    ...(shouldEnable(career, { service: 'taxi', daily: kind === 'daily' }) && ENERGY),
  }
}
