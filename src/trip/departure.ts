// Buying a ticket: the first one of a trip, or the next one where it ran out. `start` and `renew` work on a candidate of
// the save, and refuse before they change anything.
import { spend } from '../career/ledger'
import type { Career, Save, TripShift } from '../career/record'
import { newToday } from '../career/today'
import { isNumber, isRecord } from '../core/checks'
import { minorOf, plusMinor } from '../core/money'
import { shouldEnable } from '../energy/records'
import { ENERGY } from '../taxi/shift'
import { inspect, NOT_READY } from './inspect'
import { entryOf, normalize } from './options'
import { type Journey, newCareerTrip, SCHEMA, type TripOptions, type TripQuote, type TripReceipt } from './record'
import { raiseSaveVersion } from './rules'
import { syncWeather } from './weather'

interface Refusal {
  ok: false
  code: string
  reason: string
}

/**
 * `ok` tells the two answers apart, so options, price and clock can be read only after a refusal
 * is ruled out.
 */
interface Approval {
  ok: true
  options: TripOptions
  quote: TripQuote
  /** game minute at which the ticket begins */
  clock: number
}

/**
 * Mixed into the trip's seed by XOR: the weather gets a seed of its own, yet the same trip seed
 * gives the same one again.
 */
const WEATHER_SALT = 0x6a09e667
/** game minutes; every shift has an end, but a trip goes by its ticket */
const NOMINAL_LENGTH = 480

const refuse = (code: string, reason: string): Refusal => ({ ok: false, code, reason })
export const refusalError = ({ code, reason }: Refusal): Error => Object.assign(new Error(reason), { code })

/** A negative amount is received. */
export function pay(career: Career, minor: number): void {
  // A free ticket stops here and books nothing in the ledger.
  if (!minor) return
  // First: a ledger that is begun now opens with the cash as it was.
  spend(career, 'trip', minor / 10)
  career.cash = plusMinor(career.cash, -minor)
}

/**
 * Null if the options can't be normalized. A free first trip still shows its full price: clear
 * weather and normal traffic give 730 + 970 = 1700 in `totalMinor`, with `payMinor` 0.
 */
export function quote({ trip }: Pick<Career, 'trip'>, options: unknown): TripQuote | null {
  const sound = normalize(options)
  if (!sound) return null
  const weatherMinor: number = entryOf('weather', sound.weather)!.priceMinor
  const trafficMinor: number = entryOf('traffic', sound.traffic)!.priceMinor
  const totalMinor = weatherMinor + trafficMinor
  const free = trip?.firstFreeUsed !== true
  return { weatherMinor, trafficMinor, totalMinor, free, payMinor: free ? 0 : totalMinor }
}

/**
 * Changes nothing; the first obstacle found is the answer. The price comes last because it needs
 * normalized options.
 */
export function check(save: Save, wanted: unknown): Approval | Refusal {
  if (!isRecord(save?.career)) return refuse('INVALID_SAVE', NOT_READY)
  const { career, shift } = save
  const found = inspect(save)
  if (!found.ok) return found
  if (shift) return refuse('ACTIVE_SHIFT', '收车后再出发')
  const options = normalize(wanted, career)
  if (!options) return refuse('OPTIONS', '出发选项无法识别')
  const price = quote(career, options)!
  const missing = price.payMinor - minorOf(career.cash)
  // The first condition lets a free ticket through even when the cash is below zero. With 1700 to
  // pay and ¥150 in hand, 200 are missing, shown as ¥20.
  if (price.payMinor > 0 && missing > 0) return refuse('CASH', `钱不够，差 ¥${missing / 10}。`)
  return { ok: true, options, quote: price, clock: entryOf('time', options.time)!.clock }
}

/** The same again, from where it ended. */
export function renewalOf({ options, end }: TripReceipt): TripOptions {
  const { weather, traffic, time, prefer } = options
  return { weather, traffic, time, prefer, origin: end, destination: null }
}

/**
 * Only an expired receipt with a numeric end can be renewed. The renewal then passes the same
 * checks as a first ticket, but its clock is replaced: a dusk trip goes on from the minute it
 * ended, not from 1020 again.
 */
export function renewCheck(save: Save): Approval | Refusal {
  if (!isRecord(save?.career)) return refuse('INVALID_SAVE', NOT_READY)
  const receipt = save.career.trip?.lastReceipt
  if (receipt?.expired !== true || !isNumber(receipt.clock?.end) || !isRecord(receipt.options)) {
    return refuse('RENEW', '这张小票不能续票')
  }
  const answer = check(save, renewalOf(receipt))
  return answer.ok ? { ...answer, clock: receipt.clock.end } : answer
}

/**
 * The city of origin counts as visited from the start, and is the first milestone at zero km.
 */
const newJourney = (seq: number, seed: number, car: string, { options, quote, clock }: Approval): Journey => ({
  schemaVersion: SCHEMA,
  runId: `trip-${seq}`,
  seq,
  seed,
  car,
  options,
  price: quote,
  milestone: { index: 0, city: options.origin, clock, km: 0, seconds: 0 },
  odometer: { km: 0, seconds: 0, maxKmh: 0 },
  costs: { tollMinor: 0 },
  toll: { open: null, passages: 0 },
  visited: { cities: [options.origin], roads: [] },
  weather: { seed: seed ^ WEATHER_SALT, window: 0 },
  arrived: false,
})

/**
 * The quote was made before `firstFreeUsed` is set here, so the first ticket stays free and the
 * next one costs. Both throws come before the first change to the save.
 */
function depart(save: Save, answer: Approval | Refusal, seed: number): TripShift {
  if (!answer.ok) throw refusalError(answer)
  if (!Number.isSafeInteger(seed)) throw new Error('旅程种子缺失')
  const { career } = save
  const { options, quote, clock } = answer
  const { weather, traffic, time, prefer } = options
  career.trip ??= newCareerTrip()
  career.trip.firstFreeUsed = true
  career.trip.lastOptions = { weather, traffic, time, prefer }
  pay(career, quote.payMinor)
  // The end isn't wrapped at midnight: from dusk it is 1020 + 480 = 1500, beyond 1440. `seed | 0`
  // cuts the seed to 32 bits, and `nextSeq++` gives each departure its own number.
  const shift: TripShift = {
    kind: 'trip',
    day: career.days || 0,
    clock,
    start: clock,
    end: clock + NOMINAL_LENGTH,
    today: newToday([]),
    rain: null,
    bridgeVersion: 1,
    tunnelVersion: 4,
    trip: newJourney(career.trip.nextSeq++, seed | 0, career.car, answer),
    ...(shouldEnable(career, { service: 'taxi' }) && ENERGY),
  }
  syncWeather(shift)
  save.shift = shift
  raiseSaveVersion(save)
  return shift
}

/**
 * The save is changed in place, so if a later step throws, the candidate may already be charged
 * and has to be dropped.
 */
export const start = (save: Save, options: unknown, seed: number): TripShift => depart(save, check(save, options), seed)

export const renew = (save: Save, seed: number): TripShift => depart(save, renewCheck(save), seed)
