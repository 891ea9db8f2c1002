/*
 * Mends a taxi shift in place, so that a stored day can go on. The day's record comes first,
 * because unreadable money throws and refuses the whole save; rain, map and price factor follow
 * and cost no more than themselves. Missing sums of an older shift start at zero, and counters
 * that can't be read are dropped. Damaged tasks are drawn anew from the day's number.
 */
import { HOME_CITY } from '../../atlas/cities'
import { isMapSpot } from '../../career/map-spot'
import type { TaxiMapResume, TaxiShift } from '../../career/record'
import { TODAY_COUNTERS } from '../../career/today'
import { isNumber, isRecord } from '../../core/checks'
import { rng } from '../../core/random'
import type { WeatherPlan } from '../../sim/weather-plan'
import { isTaxiCity } from '../../taxi/cities'
import { newTasks } from '../../taxi/tasks'
import { type Fields, isSum, refusal, repaired } from './repair'

/**
 * The rain must end after it starts: from 600 to 540 gives null. A storm, from sa to sb, must lie
 * within it, or only the storm is dropped. Snow goes without a storm, and any other kind loses the
 * whole rain.
 */
function repairRain(rain: unknown): WeatherPlan | null {
  if (!isRecord(rain) || !isNumber(rain.a) || !isNumber(rain.b) || rain.b <= rain.a) return null
  const { sa, sb, kind, ...plan } = rain as Fields & { a: number; b: number }
  if (kind !== undefined) return kind === 'snow' ? { ...plan, kind } : null
  const storm = isNumber(sa) && isNumber(sb) && sa >= plan.a && sb > sa && sb <= plan.b
  return storm ? { ...plan, sa, sb } : plan
}

/** A taxi that can't go on where it stood starts again in its city. */
function repairMap(map: unknown): TaxiMapResume {
  if (!isRecord(map) || !isTaxiCity(map.city)) return { city: HOME_CITY }
  const { at, mapVersion, ...rest } = map as Fields & { city: string }
  // The spot and the map version are kept only together; if either is bad, both go and the city
  // stays.
  const resumes = Number.isInteger(mapVersion) && (mapVersion as number) >= 1 && isMapSpot(at)
  return resumes ? { ...rest, mapVersion: mapVersion as number, at } : rest
}

/**
 * An absent one becomes 0. Negative values pass, except in serviceFees.
 */
const REQUIRED = [
  'gross',
  'comm',
  'tips',
  'fines',
  'serviceFees',
  'repair',
  'energy',
  'bonus',
  'trips',
  'km',
  'cancels',
] as const
/**
 * An absent one stays absent; a negative or unreadable one refuses the save.
 */
const OPTIONAL = ['store', 'meterCost', 'tow', 'toll', 'hotel'] as const
const COUNTS = [
  ...TODAY_COUNTERS,
  'adBuff',
  'commR',
  'grow',
  'regN',
  'hwN',
  'bigN',
  'bigK',
  'maxStreak',
  'realS',
  'funS',
  'famN',
]

const isTask = (task: unknown): boolean =>
  isRecord(task) && typeof task.text === 'string' && [task.goal, task.reward, task.prog].every(isSum)
const isRide = (ride: unknown): boolean => isRecord(ride) && typeof ride.id === 'string' && isSum(ride.ep)

/** What is only counted or told costs nothing when it is dropped. Fields that only a newer game knows stay. */
function repairCounts(today: Fields): void {
  for (const field of COUNTS) if (!isSum(today[field])) delete today[field]
  today.stars = Array.isArray(today.stars) ? today.stars.filter(isSum) : []
  if (today.bk !== undefined) today.bk = repaired(today.bk, sum => (isSum(sum) ? sum : undefined))
  if (today.regLog !== undefined) today.regLog = Array.isArray(today.regLog) ? today.regLog.filter(isRide) : []
}

/** Money that can't be read refuses the save: a guess would cost the player, or the game. */
function checkToday({ today, day }: { today: unknown; day: number }): void {
  if (!isRecord(today)) throw refusal('invalid shift')
  for (const field of REQUIRED) {
    // Filled in before the check, so an old shift passes with only gross stored. A null is not
    // absent and refuses the save.
    if (today[field] === undefined) today[field] = 0
    const value = today[field]
    if (!isSum(value) || (field === 'serviceFees' && value < 0)) throw refusal(`invalid shift ${field}`)
  }
  for (const field of OPTIONAL) {
    const value = today[field]
    if (value !== undefined && !(isSum(value) && value >= 0)) throw refusal(`invalid shift ${field}`)
  }
  repairCounts(today)
  // One bad task replaces the whole list. The day feeds the random source, so the draw depends on
  // the shift itself and not on when it is read.
  if (!Array.isArray(today.tasks) || !today.tasks.every(isTask)) today.tasks = newTasks(rng(day))
}

/** Repairs a taxi shift in place. Throws when its money can't be read. */
export function repairTaxiShift(shift: TaxiShift): void {
  checkToday(shift)
  shift.rain = repairRain(shift.rain)
  if (shift.taxiMap !== undefined) shift.taxiMap = repairMap(shift.taxiMap)
  // A factor of 0 is removed just like one that is no number.
  if (shift.priceK !== undefined && !(isNumber(shift.priceK) && shift.priceK > 0)) delete shift.priceK
}
