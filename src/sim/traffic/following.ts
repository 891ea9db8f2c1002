// How fast one may drive towards something ahead: the one law of everyone on the road. Metres and m/s.
import { inEvent } from '../contact/yielding'
import type { TrafficCar } from './car'

/** Nothing ahead, no limit. A finite number: callers take the smallest of several, and records are stored. */
export const UNLIMITED = 1e9

/** What is further away limits nobody. */
const LOOK = 90
/** A queue stands so far apart; nobody comes nearer than `NEAREST`. */
const GAP = 2.5
const NEAREST = 0.5
/** m/s²: as planned, at most, and of an ordinary car that speeds up */
export const BRAKING = 3.5
export const HARD_BRAKING = 7
export const STARTING = 2.2
/** A queue that starts moves as one up to this speed. */
const CREEPING = 4

/** Who gets out from behind something that stands rolls on at so many m/s, up to so many m behind it. */
export const PULLS_OUT = { v: 0.25, gap: 0.35 }

/** m/s at most over the last metres to a line, so much of it for each metre left, and the metres that stay. */
const ROLLING = 1.5
const ROLL_RATE = 1
const SHORT = 0.05

/** The speed from which braking ends at the leader's own speed, `GAP` behind it. */
export function allowSpeed(gap: number, leaderV: number): number {
  if (gap > LOOK) return UNLIMITED
  if (gap < GAP) return (leaderV * Math.max(0, gap - NEAREST)) / (GAP - NEAREST)
  return Math.sqrt(leaderV * leaderV + 2 * BRAKING * (gap - GAP))
}

/** The same for a stop line or another place where a car's front shall stand: it brakes early, and rolls up to it. */
export const stopSpeed = (gap: number): number =>
  Math.max(allowSpeed(gap, 0), Math.min(ROLLING, Math.max(0, gap - SHORT) * ROLL_RATE))

/** Whoever has a part in an event follows rules of its own. */
export const hasPart = (car: Partial<TrafficCar>): boolean => Boolean(car.rcome || inEvent(car as TrafficCar))

/** The same for a car of the traffic: one that stands close behind another starts together with it. */
export function trafficFollowSpeed(car: Pick<TrafficCar, 'v'> & Partial<TrafficCar>, gap: number, leaderV: number) {
  const pace = allowSpeed(gap, leaderV)
  const starts = car.v < CREEPING && leaderV > 0 && leaderV < CREEPING && gap < GAP
  if (!starts || hasPart(car)) return pace
  const together = leaderV * Math.min(1, Math.max(0, gap - NEAREST) / 0.75)
  return pace + (together - pace) * Math.min(1, CREEPING - Math.max(car.v, leaderV))
}
