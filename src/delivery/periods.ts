// A shift is one meal period: which one, its surge, and its weather.
import type { Career, DeliveryShift, Save } from '../career/record'
import { isNumber } from '../core/checks'
import { type Random, rng } from '../core/random'
import { deliveryConfig, type MealPeriod } from './constants'
import type { Rider } from './profile'
import type { DeliveryProfile, Weather } from './record'
import { isShift, minutesOf, runOf } from './shift'

const { periods } = deliveryConfig
const DAY = 1440

/** The stream of a seed that was mixed from the rider's own. */
export const streamOf = (seed: number): Random => rng(seed >>> 0 || 1)

export function period(clock: number): MealPeriod | null {
  const minute = ((clock % DAY) + DAY) % DAY
  return periods.find(({ from, to }) => from <= minute && minute < to) ?? null
}

export const periodById = (id: unknown): MealPeriod | null => periods.find(it => it.id === id) ?? null
export const nextPeriod = (profile: Rider): MealPeriod => periodById(profile?.period) ?? periods[0]
export const shiftPeriod = ({ start }: Pick<DeliveryShift, 'start'>): MealPeriod => period(start) ?? periods[0]
export const periodAfter = (it: MealPeriod): MealPeriod => periods[(periods.indexOf(it) + 1) % periods.length]

/** Of the running shift, else of the one to come. */
export const currentPeriod = ({ shift, career }: Save): MealPeriod =>
  isShift(shift) ? shiftPeriod(shift) : nextPeriod(career.delivery)

export const periodOver = ({ shift }: Save): boolean => isShift(shift) && shift.clock >= shiftPeriod(shift).to

export const clockOf = ({ shift, career }: Save): number =>
  isShift(shift) ? shift.clock : nextPeriod(career.delivery).from

/** For receipts and posters. */
export const playMinutes = (seconds: number): number =>
  Math.max(1, Math.round(minutesOf(isNumber(seconds) ? seconds : 0)))

/** Of his shift with this number. */
export const weatherFor = ({ seed }: DeliveryProfile, number: number): Weather =>
  streamOf(seed ^ Math.imul(number, 2246822519))() < deliveryConfig.rainShare ? 'rain' : 'clear'

export function weather(data: Save): Weather {
  const run = runOf(data)
  const profile = data.career.delivery
  if (run) return run.weather ?? 'clear'
  return profile ? weatherFor(profile, profile.nextRun) : 'clear'
}

/** Vehicles need fuel and charge, unless the player has switched that off. */
export const energyOn = ({ energy }: Pick<Career, 'energy'>): boolean => energy?.enabled !== false

/** In game minutes. */
export interface SurgeState {
  name: string
  from: number
  to: number
  active: boolean
  left: number
  startsIn: number | null
}

export function surge({ shift }: Save): SurgeState | null {
  if (!isShift(shift)) return null
  const { clock } = shift
  const { name, surge } = shiftPeriod(shift)
  const [from, to] = surge
  const startsIn = clock < from ? from - clock : null
  return { name, from, to, active: from <= clock && clock < to, left: Math.max(0, to - clock), startsIn }
}
