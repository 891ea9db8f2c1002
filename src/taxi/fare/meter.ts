// The meter: what is charged of a ride. It charges the way that was planned, not what the driver makes of it. Detours are
// free, no metre counts twice, and a long stop costs only what an allowance covers that driving earns back.
// Road metres, game minutes; the allowance in seconds of driving.
import { clamp, r1 } from '../../core/math'
import { CLOCK_RATE } from '../../sim/moment'
import { C } from '../../world/constants'
import type { TaxiOrder } from '../types'
import { taxiFare } from './fare'

export interface MeterPoint {
  z: number
  clock: number
}

export interface TimeGuard {
  version: 1
  /** m and s of the planned way */
  length: number
  seconds: number
  /** s that a stop may still cost */
  balance: number
  /** s not charged so far */
  waived: number
  /** the last charge was cut; the driver was told once */
  reduced: boolean
  notified: boolean
}

/** The ledger of a ride. Whoever changes it syncs it first. */
export interface FareRoute {
  /** m to pay for, of each leg of the way; the leg under way, and what is used of it */
  legs: number[]
  leg: number
  used: number
  /** charged so far */
  meters: number
  minutes: number
  /** reached so far: driving never lowers it */
  z: number
  clock: number
  /** off the way to the highway, or past its exit */
  paused: '' | 'on' | 'off'
  /** m of a detour still to be driven for nothing */
  debt: number
  detoured: boolean
  timeGuard?: TimeGuard
}

export interface RouteProgress extends MeterPoint {
  meters: number
  minutes: number
  used: number
  debt: number
  paused: boolean
  timeGuard: TimeGuard
}

/** What phone and bill show. */
export interface MeterView {
  km: number
  mins: number
  fare: number
  stopped: boolean
  paused: boolean
  detoured: boolean
  /** a long stop is not charged in full now */
  timeReduced: boolean
  waivedMins: number
}

/** s: the largest allowance, and how many of them each second of driving to plan earns */
const ALLOWANCE = 60
const EARNED = 3
/** s below which a difference is none */
const NOTHING = 1e-7
/** km and minutes that are billed at least */
const LEAST_KM = 0.5
const LEAST_MINUTES = 1

export const timeGuard = (length: number, seconds: number, balance = ALLOWANCE): TimeGuard => ({
  version: 1,
  length,
  seconds: Math.max(0, seconds),
  balance,
  waived: 0,
  reduced: false,
  notified: false,
})

export const noProgress = (): RouteProgress => ({
  meters: 0,
  minutes: 0,
  used: 0,
  debt: 0,
  paused: false,
  z: 0,
  clock: 0,
  timeGuard: timeGuard(0, 0),
})

type Ride = Pick<TaxiOrder, 'fareRoute' | 'expect'>

/** Seconds of the expected time that are not driven: to start and to stop. */
export const STANDING = 12

const legLeft = ({ legs, leg, used }: FareRoute): number => Math.max(0, (legs[leg] ?? 0) - used)

/** m to pay for that are left of all legs. */
export const budgetLeft = (route: FareRoute): number =>
  route.legs.slice(route.leg + 1).reduce((sum, leg) => sum + leg, legLeft(route))

/** A ledger from before there were allowances gets none for what it has charged. */
const guardOf = (route: FareRoute, expect: number): TimeGuard =>
  route.timeGuard ?? timeGuard(route.meters + budgetLeft(route), expect - STANDING, 0)

/** What the ledger would hold with the car at `z` and the time at `clock`. Fills `out`, and changes nothing else. */
export function readRoute(
  { fareRoute: route, expect }: Ride,
  z: number,
  clock: number,
  out = noProgress(),
): RouteProgress | null {
  if (!route) return null
  const moved = Math.max(0, z - route.z)
  const elapsed = Math.max(0, clock - route.clock)
  const left = legLeft(route)
  let { debt } = route
  let paid = 0
  let minutes = 0
  if (!route.paused) {
    const skipped = Math.min(moved, debt)
    const progress = moved - skipped
    debt -= skipped
    paid = Math.min(left, progress)
    // A step that leaves a detour, or the planned way, costs the share of it that was on the way.
    if (left > 0 && (route.debt === 0 || progress > 0)) minutes = moved > 0 ? (elapsed * paid) / moved : elapsed
  }
  const charged = charge(out.timeGuard, guardOf(route, expect), minutes / CLOCK_RATE, paid, route.meters)
  out.meters = route.meters + paid
  out.minutes = route.minutes + charged * CLOCK_RATE
  out.used = route.used + paid
  out.debt = debt
  out.paused = Boolean(route.paused) || debt > 0
  out.z = Math.max(route.z, z)
  out.clock = clock
  return out
}

/** Writes the allowance after these seconds and metres into `out`, and answers the seconds that it covers. */
function charge(out: TimeGuard, guard: TimeGuard, seconds: number, paid: number, meters: number): number {
  const { length } = guard
  const driven = Math.min(paid, Math.max(0, length - meters))
  const available = guard.balance + (length > 0 ? (EARNED * guard.seconds * driven) / length : 0)
  const charged = Math.min(seconds, available)
  Object.assign(out, guard)
  out.balance = clamp(available - charged, 0, ALLOWANCE)
  out.waived += seconds - charged
  if (seconds > NOTHING) out.reduced = seconds - charged > NOTHING
  return charged
}

/**
 * @param here the car and the shift's clock, for a ride without a ledger
 * @param final as it is billed: rounded, and with a least amount
 */
export function view(
  order: TaxiOrder,
  car: { mult?: number },
  here: MeterPoint,
  final: boolean,
  progress: RouteProgress | null,
): MeterView {
  const { startZ, startClock, meterStop, fareRoute } = order
  const charged = progress && { z: startZ + progress.meters, clock: startClock + progress.minutes }
  const point = meterStop ?? charged ?? here
  let km = ((point.z - startZ) * C.SCALE) / 1000
  let mins = point.clock - startClock
  if (final || meterStop) {
    km = r1(Math.max(LEAST_KM, km))
    mins = Math.max(LEAST_MINUTES, Math.round(mins))
  } else {
    mins = Math.floor(mins)
  }
  const guard = progress?.timeGuard ?? fareRoute?.timeGuard
  return {
    km,
    mins,
    fare: taxiFare(km, mins, car, order),
    stopped: Boolean(meterStop),
    paused: progress?.paused ?? Boolean(fareRoute && (fareRoute.paused || fareRoute.debt > 0)),
    detoured: Boolean(fareRoute?.detoured),
    timeReduced: !meterStop && Boolean(guard?.reduced),
    waivedMins: r1((guard?.waived ?? 0) * CLOCK_RATE),
  }
}
