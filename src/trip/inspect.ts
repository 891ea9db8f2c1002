// Whether the save's road trips can be read. A refusal stops the saves of all careers, so whoever adds a field to a record
// adds it here.
import { atlas } from '../atlas/atlas'
import { absentOr, isDistinct, isFlag, isOrdinal, type Test, upTo } from '../career/inspecting'
import type { Save } from '../career/record'
import { isCount, isNumber, isRecord } from '../core/checks'
import { CARS } from '../taxi/garage/cars'
import { CHOICES, entryOf, normalize, OPTIONS } from './options'
import { COSTS, isShift, newCareerTrip, SCHEMA } from './record'

/**
 * The code decides what may be done with the save: `recoverable` accepts TRIP_INVALID only.
 */
export type TripInspection = { ok: true } | { ok: false; code: string; reason: string }

type Fields = Record<string, unknown>
/** Each rule may rely on those above it. */
type Rules = readonly (readonly [reason: string, holds: (record: Fields) => unknown])[]

/**
 * `inspect` recognizes a newer save by comparing with this text, so no other rule may use the same
 * words.
 */
const NEWER = '旅程存档来自更新的版本，请更新游戏'
const BAD_RECORD = '旅程记录无法识别'
const BAD_JOURNEY = '旅程进度无法识别'
const BAD_COSTS = '旅程费用无法识别'
const BAD_FOOTPRINT = '旅程足迹无法识别'
export const NOT_READY = '存档未就绪'

const { isCity } = atlas
/** No play comes near it, and below it amounts can still be added up and counted in 0.1 yuan. */
const MOST = 1e13
const isAmount: Test = value => upTo(value, MOST)
const isAmountOrNone: Test = value => absentOr(value, isAmount)
/**
 * Negative numbers pass, unlike with a count.
 */
const isWhole: Test = Number.isSafeInteger
/**
 * False for an id that the atlas doesn't know.
 */
export const isMotorway = (id: unknown): boolean => atlas.road(id)?.kind === 'hw'

/**
 * Refuses unknown fields but doesn't notice missing ones; those must fail in a test of their own.
 */
const only = (record: Fields, fields: readonly string[]): boolean => Object.keys(record).every(f => fields.includes(f))

/** A record of these fields and no others. */
const fits = (value: unknown, tests: Record<string, Test>): value is Fields =>
  isRecord(value) && only(value, Object.keys(tests)) && Object.entries(tests).every(([name, test]) => test(value[name]))

/**
 * An empty list passes unless `least` asks for more.
 */
const distinct =
  (test: Test, least = 0): Test =>
  list =>
    Array.isArray(list) && list.length >= least && isDistinct(list) && list.every(test)

const PLACES = { cities: distinct(isCity), roads: distinct(id => !!atlas.road(id)) }

const isChoices: Test = value =>
  isRecord(value) && only(value, CHOICES) && CHOICES.every(list => entryOf(list, value[list]))

/**
 * Unlike `fits`, it lets additional fields pass and tests only those named here. `costs` has to be
 * known as a record before its sums are read.
 */
function isReceipt(receipt: unknown): boolean {
  if (!isRecord(receipt) || !isRecord(receipt.costs)) return false
  const { schemaVersion, runId, end, origin, costs, spentMinor, maxKmh } = receipt
  const isKnown = schemaVersion === SCHEMA && typeof runId === 'string' && isCity(end) && isCity(origin)
  return (
    isKnown && [...COSTS.map(c => costs[c]), maxKmh].every(isCount) && [costs.totalMinor, spentMinor].every(isWhole)
  )
}

/**
 * The version comes first: a newer record may have fields unknown here, and would otherwise be
 * called damaged instead of newer. The totals must come before the rule that compares them with
 * `nextSeq`, which casts without a check. With a `nextSeq` of 3, at most 2 trips can be counted.
 */
const CAREER: Rules = [
  [NEWER, ({ schemaVersion }) => schemaVersion === SCHEMA],
  [
    BAD_RECORD,
    trip => only(trip, Object.keys(newCareerTrip())) && isOrdinal(trip.nextSeq) && isFlag(trip.firstFreeUsed),
  ],
  [BAD_RECORD, ({ lastOptions }) => lastOptions === null || isChoices(lastOptions)],
  [BAD_RECORD, ({ lastStop }) => lastStop === null || isCity(lastStop)],
  [
    '旅程累计无法识别',
    ({ totals }) => fits(totals, { trips: isCount, km: isAmount, seconds: isAmount, spentMinor: isWhole }),
  ],
  [BAD_FOOTPRINT, ({ footprint }) => fits(footprint, { version: version => version === 1, ...PLACES })],
  ['旅程足迹超出记录', ({ totals, nextSeq }) => Number((totals as Fields).trips) < Number(nextSeq)],
  ['旅程小票无法识别', ({ lastReceipt }) => lastReceipt === null || isReceipt(lastReceipt)],
]

/**
 * A field missing from this list makes each journey that has it unreadable.
 */
const JOURNEY_FIELDS = [
  ...['schemaVersion', 'runId', 'seq', 'seed', 'car', 'options', 'price'],
  ...['milestone', 'odometer', 'costs', 'toll', 'visited', 'weather', 'arrived'],
]

/**
 * The sums are worked out again: 200 for weather and 300 for traffic need a total of 500, and a
 * payment of 500, or of 0 if the trip is free.
 */
const isPrice = ({ price }: Fields): boolean =>
  fits(price, { weatherMinor: isCount, trafficMinor: isCount, totalMinor: isCount, free: isFlag, payMinor: isCount }) &&
  price.totalMinor === Number(price.weatherMinor) + Number(price.trafficMinor) &&
  price.payMinor === (price.free ? 0 : price.totalMinor)

/**
 * The milestone was passed earlier on the same trip, so it can't be ahead of the odometer: 120 km
 * there with 119 km here is refused. The milestone's own rule has to run before this one.
 */
const isOdometer = ({ odometer, milestone }: Fields): boolean =>
  fits(odometer, { km: isAmount, seconds: isAmount, maxKmh: isCount }) &&
  ['km', 'seconds'].every(field => Number((milestone as Fields)[field]) <= Number(odometer[field]))

function isToll({ toll, runId }: Fields): boolean {
  // `open` may hold anything at first, just so that the field is allowed; the last line tests it
  // once `passages` is known to be a count.
  if (!fits(toll, { open: () => true, passages: isCount })) return false
  // An open passage carries the number after those completed: for `trip-7` with 1 passage it must
  // be `trip-7-2`.
  const next = `${runId}-${Number(toll.passages) + 1}`
  return toll.open === null || fits(toll.open, { id: id => id === next, roads: distinct(isMotorway, 1) })
}

/**
 * The city of the last milestone has to be among those visited.
 */
const isVisited = ({ visited, milestone }: Fields): boolean =>
  fits(visited, PLACES) && (visited.cities as unknown[]).includes((milestone as Fields).city)

const MILESTONE = { index: isCount, city: isCity, clock: isNumber, km: isAmount, seconds: isAmount }

/**
 * The order matters as in CAREER: the milestone stands above the odometer and the visited places,
 * which both read it. The run's id follows from its number, so `seq` 7 needs `trip-7`.
 */
const JOURNEY: Rules = [
  [NEWER, ({ schemaVersion }) => schemaVersion === SCHEMA],
  [BAD_JOURNEY, journey => only(journey, JOURNEY_FIELDS) && isOrdinal(journey.seq)],
  [BAD_JOURNEY, ({ runId, seq, seed, car }) => runId === `trip-${seq}` && isWhole(seed) && typeof car === 'string'],
  ['旅程车辆无法识别', ({ car }) => CARS.some(({ id }) => id === car)],
  [
    '旅程选项无法识别',
    ({ options, arrived }) => normalize(options) && OPTIONS.every(f => f in (options as Fields)) && isFlag(arrived),
  ],
  ['旅程价格无法识别', isPrice],
  ['旅程里程碑无法识别', ({ milestone }) => fits(milestone, MILESTONE)],
  ['旅程里程无法识别', isOdometer],
  [BAD_COSTS, ({ costs }) => fits(costs, { tollMinor: isCount })],
  ['旅程过路费无法识别', isToll],
  [BAD_FOOTPRINT, isVisited],
  ['旅程天气无法识别', ({ weather }) => fits(weather, { seed: isWhole, window: isCount })],
]

/** All that a receipt is made of: a trip that couldn't be settled has to be one that can be recovered. */
function areSums({ km, energy, fines, repair, store, tow, bk = {} }: Fields): boolean {
  // The default stands in for an undefined `bk` only; null is refused, and before `ins` is read
  // from it. Sums may be missing, since TripSim fills them in when the drive begins.
  return isRecord(bk) && [km, energy, fines, repair, store, tow, bk.ins].every(isAmountOrNone)
}

/**
 * A `today` that isn't a record passes the first rule and is refused by the second, so the third
 * can read its sums without asking again.
 */
const SHIFT: Rules = [
  ['旅程油电费用无法识别', ({ today }) => !isRecord(today) || isAmountOrNone(today.meterCost)],
  [
    '旅程钟点无法识别',
    ({ clock, start, today }) => isNumber(clock) && isNumber(start) && clock >= start && isRecord(today),
  ],
  [BAD_COSTS, ({ today }) => areSums(today as Fields)],
]

/**
 * Stops at the first rule that fails. The later ones don't run, which is why they may cast what
 * the earlier ones have tested.
 */
const broken = (rules: Rules, record: object): string => rules.find(([, holds]) => !holds(record as Fields))?.[0] ?? ''

/** Why the career's record can't be read; empty when it can. */
export function careerFault(trip: unknown): string {
  // A career without any road trip is fine. Null is not the same as undefined here, and is
  // refused.
  if (trip === undefined) return ''
  return isRecord(trip) ? broken(CAREER, trip) : BAD_RECORD
}

function shiftFault(shift: Save['shift']): string {
  // No shift, or one of another kind, has nothing to be tested here.
  if (shift?.kind !== 'trip') return ''
  return isShift(shift) ? broken(JOURNEY, shift.trip) || broken(SHIFT, shift) : BAD_JOURNEY
}

export function inspect(save: Pick<Save, 'career' | 'shift'>): TripInspection {
  // A fault in the career hides one in the shift, as only one reason is given.
  const reason = isRecord(save?.career) ? careerFault(save.career.trip) || shiftFault(save.shift) : NOT_READY
  return reason ? { ok: false, code: reason === NEWER ? 'TRIP_FUTURE' : 'TRIP_INVALID', reason } : { ok: true }
}

/** What is damaged can be ended. What a newer game wrote is left alone. */
export function recoverable(save: Save): boolean {
  const found = inspect(save)
  return !found.ok && found.code === 'TRIP_INVALID'
}
